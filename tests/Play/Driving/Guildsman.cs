using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Guild;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

/// <summary>A player's hands and eyes on the guild's screens. The rest of the party sees what follows.</summary>
public sealed class Guildsman(GameRun game, Party party)
{
    public GameRun Game => game;

    public uint Id => game.In(static () => PlayerGlobal.Instance.playerID);

    public PanelGuild Hall => game.Find(PanelGuild.PanelName).Get<PanelGuild>()!;

    /// <summary>"Name: grade" of each row in sight, from the top.</summary>
    public string[] Members => game.In(() => Rows<GuildMemberHandler>("svMember").Select(static row => $"{row.lbPlayerName.Text}: {row.lbJob.Text}").ToArray());

    /// <summary>What the bubbles of the chat say, the oldest first.</summary>
    public string[] Lines => game.In(() =>
        Rows<GuildChatHandler>("vhiChat").Where(static row => row.charHandler.Object.Active).Select(static row => row.charHandler.lbContent.Text).ToArray());

    /// <summary>A guild of the player and that many strangers.</summary>
    public static Guild Seed(Realm realm, Player chief, string name, int strangers = 0)
    {
        var desk = realm.Desk<GuildDesk>();
        var guild = desk.Found(chief, name);
        Company.Strangers(realm, strangers).ForEach(other => desk.Admit(guild, other));
        return guild;
    }

    /// <summary>Shows the guild a battle of two against two.</summary>
    public static void ShareReplay(Realm realm, Player speaker)
    {
        var players = realm.People.MadeUp.Take(4).Select(static (one, index) =>
        {
            var player = new MatchPlayer { PlayerID = one.Id, PlayerName = one.Name, TeamID = 1 + index / 2, Rank = 20 * index };
            player.HeroID[0] = 2 + index;
            return player;
        });
        realm.Desk<HallDesk>().Share(speaker, ManagerReplay.PackHeader("202601010900000001", 14, realm.Agenda.Date.UtcDateTime, 0, [.. players]));
    }

    /// <summary>From the camp, by its first letters in any case.</summary>
    public void SearchFor(string guild)
    {
        Click("barGuild", "btnMagnifier");
        Write("InputName_Search", guild.ToLowerInvariant());
        Click("btnSearch");
    }

    /// <summary>Each in its turn; see <see cref="Party.Click(string, GameRun?)"/>.</summary>
    public void Click(params string[] names)
    {
        foreach (var name in names)
        {
            // The server takes only a few requests a second.
            game.Server.Pass(TimeSpan.FromSeconds(0.3));
            party.Click(name, game);
        }
    }

    public void Click(Func<PanelGuild, Component> find) => party.Click(() => find(Hall), game);

    /// <summary>The row of a member or of a guild, or a button on it.</summary>
    public void ClickRow(string name, string button = "")
    {
        party.Until(one => one != game || RowOf(name) is not null, what: $"the row of {name}");
        party.Click(() => (button.Length == 0 ? RowOf(name)! : RowOf(name)!.Children.First(child => child.Name == button && child.Active)).Get<Widget>()!, game);
        game.HearServer();
        party.Wait(0.5);
    }

    /// <summary>Puts the text in the place of what the field held.</summary>
    public void Write(string field, string text)
    {
        game.In(() => game.Find(field).Get<TextInput>()!.Text = "");
        game.Click(field);
        game.Type(text);
    }

    public void Say(string text)
    {
        Write("InputChat", text);
        Click("btnSend");
    }

    private SceneObject? RowOf(string name) =>
        Rows<GuildMemberHandler>("svMember").Concat(Rows<GuildMemberHandler>("InviteFriendsv")).FirstOrDefault(row => row.lbPlayerName.Text == name)?.Object
        ?? Rows<GuildHandler>("svGuild").FirstOrDefault(row => row.lbGuildName.Text == name)?.Object;

    private IEnumerable<T> Rows<T>(string list)
        where T : Component => game.Host.FindObject(list)?.GetAllBelow<T>().OrderByDescending(static row => row.Object.LocalPosition.Y) ?? Enumerable.Empty<T>();
}
