using System.Numerics;
using System.Text;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Storage;
using static Runemarch.Client.State.ManagerGuild;
using static Runemarch.Client.State.MsgboxCase;

namespace Runemarch.Server.Guilds;

/// <summary>Guilds: founding and changing them, their ranking, and keeping their members told.</summary>
public sealed partial class GuildDesk
{
    private const int MostListed = 50;
    private const int MostSearched = 500;
    private const uint WaysIn = GUILD_CONFIG_CHECK | GUILD_CONFIG_JOIN | GUILD_CONFIG_CLOSE;

    private readonly Realm _realm;
    private readonly Shelf<Guild> _guilds;
    private readonly Shelf<PlacesNoted> _noted;

    /// <summary>When the members of which guild get their next list.</summary>
    private readonly Dictionary<uint, Appointment> _listsDue = [];

    public GuildDesk(Realm realm)
    {
        _realm = realm;
        _guilds = new Shelf<Guild>(realm.Ledger, "guild");
        _noted = new Shelf<PlacesNoted>(realm.Ledger, "guild places noted");
        realm.Commands.OnAsk(Protocol.CMD_GUILD, Deal);
        realm.Events.Started += FoundMadeUp;
        realm.Events.Started += NotePlaces;
        realm.Events.Midnight += NotePlaces;
        realm.Events.Entered.Tell += Greet;
        realm.Events.NewDay.Tell += TellOfLegend;
        realm.Events.Left += TellMates;
        realm.Events.ProfileChanged += TellMates;
        realm.Deeds.Done += CountDeed;
    }

    private HallDesk Hall => _realm.Desk<HallDesk>();

    public static bool AreMates(Player one, Player other) => one != other && one.Glance.GuildId != 0 && one.Glance.GuildId == other.Glance.GuildId;

    public Guild? Find(uint id) => id == 0 ? null : _guilds.Find(id);

    /// <summary>Null for an applicant too.</summary>
    public Guild? GuildOf(Player player) => Find(player.Glance.GuildId) is { } guild && guild.PlaceOf(player.Id) is not null ? guild : null;

    /// <summary>Asks for no price and checks nothing.</summary>
    public Guild Found(Player chief, string name, string message = "", uint config = GUILD_CONFIG_CHECK | GUILD_CONFIG_RANK_0, int picture = 0)
    {
        var guild = _guilds.Add(new Guild { Name = name, Message = message, Config = config, Picture = picture != 0 ? picture : DefaultSkin });
        Admit(guild, chief, GUILD_GRADE.CHIEF);
        guild.LastPlace = _guilds.PlaceOf(guild);
        return guild;
    }

    /// <summary>To the members who are there.</summary>
    public void Tell(Guild guild, FlashBaseRequest message) => guild.Members().ForEach(member => _realm.People.FindOnline(member.Player)?.Send(message));

    private static int DevotionFor(Deed deed) => deed switch
    {
        { Kind: DeedKind.StageWon, Detail: ManagerMatch.FIGHT_FRIEND_WEAPON } => 10,
        { Kind: DeedKind.DayBegun } => 5,
        { Kind: DeedKind.MatchWon } => 3,
        _ => 0,
    };

    private Player PlayerAt(GuildPlace place) => _realm.People.Find(place.Player)!;

    private void Deal(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        Refusal.Unless(from.IsInside && player.HasName && from.MayDo("guild", 10), Ack.NotNow);
        Action<Player, FlashAsyncResponse> operation = (int)body.ReadUInt8() switch
        {
            GUILD_ACK.GUILD_CMD_CREATE => Create,
            GUILD_ACK.GUILD_CMD_CONFIG => Configure,
            GUILD_ACK.GUILD_CMD_RANK => ShowRanking,
            GUILD_ACK.GUILD_CMD_JOIN => Join,
            GUILD_ACK.GUILD_CMD_LEAVE => Part,
            GUILD_ACK.GUILD_CMD_GRADE => Regrade,
            GUILD_ACK.GUILD_CMD_SEARCH => Search,
            GUILD_ACK.GUILD_CMD_MEMBER => ShowMembers,
            _ => throw new Refusal(),
        };
        operation(player, body);
        question.Reply(Ack.Done);
    }

    private void Create(Player player, FlashAsyncResponse body)
    {
        var name = body.ReadString();
        var (message, config, picture) = ReadSettings(player, body, DefaultSkin);
        var currency = body.ReadInt32();
        Refusal.Unless(player.State.Features.Contains(FunctionStateManager.FUNCTION_TYPE_GUILD), ACK_TYPE_GUILD_PERM_ERROR);
        RequireFree(player);
        Refusal.Unless(Typed.IsName(name, MostNameBytes) && Encoding.UTF8.GetByteCount(name) <= MostNameBytes && _realm.Rules.IsAllowed(name), Ack.ForbiddenLetters);
        Refusal.If(_guilds.FindByKey(name) is not null, ACK_TYPE_GUILD_EXIST_NAME);
        var column = currency switch
        {
            GameDef.REWARD_TYPE_GOLD => UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_GOLD,
            GameDef.REWARD_TYPE_MONEY => UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_MONEY,
            _ => throw new Refusal(Ack.BadData),
        };
        _realm.Purse.Pay(player, currency, _realm.Rules.GetPrice(column, 0));
        Found(player, name, message, config, picture);
    }

    private void Configure(Player player, FlashAsyncResponse body)
    {
        var (guild, _) = RequireRight(player, GUILD_PERM_UPDATE_SETTING);
        var settings = ReadSettings(player, body, guild.Picture);
        if (settings == (guild.Message, guild.Config, guild.Picture))
            return;
        (guild.Message, guild.Config, guild.Picture) = settings;
        TellMembers(guild);
        Hall.Notify(guild, GuildNotifyType.GUILD_NOTIFY_TYPE_CONFIG, player);
    }

    /// <param name="givenPicture">A picture that may be chosen although the player doesn't own it.</param>
    private (string Message, uint Config, int Picture) ReadSettings(Player player, FlashAsyncResponse body, int givenPicture)
    {
        var (message, config, picture) = (Typed.Clean(body.ReadString(), MostMessageBytes), body.ReadUInt32(), body.ReadInt32());
        Refusal.Unless(_realm.Rules.IsAllowed(message), Ack.ForbiddenLetters);
        Refusal.Unless(BitOperations.IsPow2(config & WaysIn) && (config & ~WaysIn) is <= GUILD_CONFIG_RANK_4 and var grade && BitOperations.IsPow2(grade), Ack.BadData);
        Refusal.Unless(picture == givenPicture || (GameData.Instance.GetSkinData(picture) is { } skin && player.Glance.OwnsHero(skin.HeroID) && player.Glance.MayWear(skin)), Ack.HeroNotBought);
        return (message, config, picture);
    }

    private void ShowRanking(Player player, FlashAsyncResponse body)
    {
        var first = Math.Max(0, body.ReadInt32());
        player.Send(GuildPushes.Ranking(_guilds.Best(MostListed, first), first));
    }

    private void Search(Player player, FlashAsyncResponse body)
    {
        var (name, fewest, most, power, rules) = (MadeUpNames.WithoutMark(body.ReadString()), body.ReadUInt32(), body.ReadUInt32(), body.ReadUInt32(), body.ReadUInt32());
        var found = _guilds.Search(name, MostSearched)
            .Where(guild => guild.Members().Count is var count && count >= fewest && count <= most && guild.Power >= power && (guild.Config & rules) == rules);
        player.Send(GuildPushes.Found([.. found.Take(MostListed)]));
    }

    private void ShowMembers(Player player, FlashAsyncResponse body) =>
        player.Send(GuildPushes.Members(Find(body.ReadUInt32()) ?? throw new Refusal(ACK_TYPE_GUILD_NOT_EXIST), _realm.People));

    private void Greet(Player player)
    {
        var guild = GuildOf(player);
        TellMembership(player, guild);
        TellMates(player);
        TellIfRemoved(player);
        if (guild is not null)
            Hall.TellChat(player, guild);
        else
            InviteIfLonely(player);
    }

    /// <summary>Without a guild the message would turn the page that the player is on.</summary>
    private void TellOfLegend(Player player)
    {
        if (GuildOf(player) is { } guild)
            TellMembership(player, guild);
    }

    private void TellMembership(Player player, Guild? guild) => player.Send(GuildPushes.Membership(player.Glance, guild, _realm.Agenda));

    private void TellMates(Player player)
    {
        if ((GuildOf(player) ?? Find(player.Glance.AppliedTo)) is { } guild)
            TellMembers(guild);
    }

    /// <summary>Weighs the guild anew, too: scores change elsewhere.</summary>
    private void TellMembers(Guild guild)
    {
        guild.Power = guild.Members().Sum(member => LadderRules.ShownOf(PlayerAt(member).Glance).Score);
        Tell(guild, GuildPushes.Inside(guild, _guilds.PlaceOf(guild), _realm.People));
    }

    private void CountDeed(Player player, Deed deed)
    {
        if ((DevotionFor(deed) == 0 && deed.Kind != DeedKind.RankHeld) || GuildOf(player) is not { } guild)
            return;
        guild.PlaceOf(player.Id)!.Devotion += DevotionFor(deed);
        if (player.Session is not { IsInside: true })
            return;
        // At midnight it is everybody's deed.
        if (deed.Kind == DeedKind.DayBegun)
            TellSoon(guild);
        else
            TellMembers(guild);
    }

    /// <summary>Once a day: a server that was off at midnight does it when it starts.</summary>
    private void NotePlaces()
    {
        var noted = _noted.Only(static () => new PlacesNoted());
        if (noted.Day == _realm.Agenda.Day)
            return;
        noted.Day = _realm.Agenda.Day;
        foreach (var (place, guild) in _guilds.Best(MostSearched).Index())
            guild.LastPlace = place;
    }

    private sealed class PlacesNoted : Thing
    {
        public int Day { get; set; }
    }
}
