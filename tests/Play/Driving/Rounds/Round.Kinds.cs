using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

// How matches of each kind come about.
public sealed partial class Round
{
    private static readonly Kind[] kinds =
    [
        new("free duel", 2, static all => SearchFor("btnFree1v1Select", all)),
        new("ranked duel", 2, SearchRanked),
        new("four strangers", 4, static all => SearchFor("btnFree2v2Select", all)),
        new("two pairs", 4, static all =>
        {
            InvitePair(all[0], all[1]);
            InvitePair(all[2], all[3]);
        }),
        new("alone against the computer", 1, static all => SearchFor("btnFree1v1Select", all), MeetsComputer: true),
        new("a pair against the computer", 2, static all => InvitePair(all[0], all[1]), MeetsComputer: true),
        new("friends' duel", 2, static all => all[0].SetOut("btnFriend", $"svFriends @{all[1].Name}")),
        new("legend with a friend", 2, static all => all[0].SetOut("btnMenuStage", "btnWeaponHuntSelect", "btnSelectFriendWeaponHunt", $"InviteFriendsv @{all[1].Name}")),
        new("guild legend", 2, static all =>
        {
            CallGuild(all[0]);
            FollowCall(all[1]);
        }),
        new("guild legend for which two come", 3, static all =>
        {
            CallGuild(all[0]);
            Array.ForEach(all[1..], FollowCall);
        }),
        new("guild calls that cross", 4, static all =>
        {
            Array.ForEach(all[..2], CallGuild);
            Array.ForEach(all[2..], FollowCall);
        }),
        new("guild whose chief cleans up", 4, static all =>
        {
            var chief = Array.Find(all, static one => one.OnServer(static (realm, player) => realm.Desk<GuildDesk>().GuildOf(player)!.ChiefId() == player.Id))!;
            var mates = Array.FindAll(all, one => one != chief);
            CallGuild(mates[0]);
            FollowCall(mates[1]);
            chief.SetOut("barGuild", "btnMember", $"svMember @{mates[0].Name}", "btnRemove", "btnMember", $"svMember @{mates[1].Name}", "btnRemove");
        }),
        new("cup", 2, static all => Array.ForEach(all, static fellow => fellow.SetOut("btnMenuPvpEvent", "btnPvpEventStart", "btnJoinFree", "btnEnterStage"))),
        new("a ranked duel with nobody", 1, SearchRanked, MeetsComputer: true),
        new("two strangers against the computer", 2, static all => SearchFor("btnFree2v2Select", all), MeetsComputer: true),
        new("adventures alone", 4, static all => Array.ForEach(all, static fellow => fellow.SetOut("btnMenuStage", "btnAdventure", "btnAdvStart", "btnEnterStage"))),
        new("duels at home", 4, static all => Array.ForEach(all, static fellow => fellow.SetOut("btnHeroPvp", "btnPvpTutorialSelect", "bt1v1AIStart"))),
        new("a pair that meets twice", 2, static all =>
        {
            string[] invitation = ["btnFriendPvp", $"InviteFriendsv @{all[1].Name}"];
            all[0].SetOut(["btnHeroPvp", "btnLadder2v2Select", .. invitation, "Panel_lobby_Match btnExit", .. invitation]);
        }, MeetsComputer: true),
    ];

    private Kind kind;

    /// <param name="Players">Those who take part; the others may watch.</param>
    /// <param name="Begin">Gets the players.</param>
    /// <param name="MeetsComputer">The search is short.</param>
    private sealed record Kind(string Name, int Players, Action<Fellow[]> Begin, bool MeetsComputer = false);

    private static void SearchFor(string row, Fellow[] players) => Array.ForEach(players, fellow => fellow.SetOut("btnHeroPvp", row, "btnFreeStart"));

    /// <summary>No row of the page leads to a ranked duel: quests do.</summary>
    private static void SearchRanked(Fellow[] players)
    {
        foreach (var fellow in players)
        {
            fellow.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1);
            fellow.SetOut("btnHeroPvp", "btRankStart");
        }
    }

    private static void InvitePair(Fellow host, Fellow guest) => host.SetOut("btnHeroPvp", "btnLadder2v2Select", "btnFriendPvp", $"InviteFriendsv @{guest.Name}");

    private static void CallGuild(Fellow host) => host.SetOut("barGuild", "PageChat btnGuildLegend", "Panel_guild_Legend btnBattleStart");

    private static void FollowCall(Fellow guest) => guest.SetOut("barGuild", "inviteHandler btnInvite");

    private static void PrepareGuild(Realm realm, Player player)
    {
        var desk = realm.Desk<GuildDesk>();
        if (desk.GuildOf(player) is not null)
            return;
        if (realm.Online.FirstOrDefault(other => other != player && desk.GuildOf(other) is not null) is { } mate)
            desk.Admit(desk.GuildOf(mate)!, player);
        else
            desk.Found(player, "Wayfarers");
    }

    /// <summary>To another kind of match for which the server's searches are as long.</summary>
    private void Turn()
    {
        var others = Array.FindAll(kinds, other => other != kind && other.MeetsComputer == kind.MeetsComputer);
        kind = others[chance.Next(others.Length)];
        Note($"All turn to: {kind.Name}");
        mishaps.Clear();
        Array.ForEach(fellows, static fellow => fellow.Forget());
        // A chief may have sent some away.
        server.Call(static realm => realm.Online.ToList().ForEach(player => PrepareGuild(realm, player)));
    }

    private void SetOut()
    {
        var (players, others) = (fellows[..kind.Players], fellows[kind.Players..]);
        kind.Begin(players);
        foreach (var fellow in players)
            fellow.LeavesBy = chance.Next(8) switch { < 2 => "btnNextBattle", 2 => "btnReplay", _ => "btnLeave" };
        // The others look on, or stay at home.
        foreach (var fellow in others.Where(_ => chance.Next(2) == 0))
            fellow.Watch(players[chance.Next(players.Length)]);
    }
}
