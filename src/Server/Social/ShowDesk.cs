using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Guilds;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Replays;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Social;

/// <summary>Shows recorded battles: the week's ranked matches of the strongest players, and any other to a player who knows its name.</summary>
public sealed class ShowDesk
{
    public const int MostMasterFights = 10;

    private const int MostNameBytes = 128;

    private const long ShareSeconds = 180;

    /// <summary>A client goes to its home page at the answer, and would end a replay that came before it is there.</summary>
    private const double WayHomeSeconds = 0.5;

    private readonly Realm _realm;
    private readonly Shelf<MasterFight> _fights;

    public ShowDesk(Realm realm)
    {
        _realm = realm;
        _fights = new Shelf<MasterFight>(realm.Ledger, "master fight");
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_REQUEST_MASTER_FIGHT, ListMasterFights);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_STR_CMD1, Protocol.CSIMP_SCMD_GET_BATTLE_LOG, Show);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_SHARE_REPLAY, Share);
        realm.Events.Started += () => Replays.MatchKept += Consider;
        // Not when they are looked at: the clock may be behind for the first minutes.
        realm.Events.Midnight += () => _fights.Best(int.MaxValue).ForEach(fight => fight.Time = realm.Agenda.Past(fight.Time));
        // The list comes without a redraw, so it must be there before the page is first opened.
        realm.Events.Entered.Tell += player => TellMasterFights(player, whenEmpty: false);
    }

    private ReplayDesk Replays => _realm.Desk<ReplayDesk>();

    /// <summary>The strongest first.</summary>
    private List<MasterFight> Current()
    {
        var fights = _fights.Best(int.MaxValue).ToLookup(fight => fight.Time >= _realm.Agenda.Seconds - ReplayDesk.KeptSeconds);
        foreach (var fight in fights[false].Concat(fights[true].Skip(MostMasterFights)))
        {
            _fights.Remove(fight);
            Replays.LetGo(fight.Name);
        }
        return [.. fights[true].Take(MostMasterFights)];
    }

    /// <summary>Only where players sat in every place: a row can't show the computer's.</summary>
    private void Consider(Battle battle, Replay replay)
    {
        if (battle.SetUp is not { FightType: ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_RANK_2V2, TeamMode: 0 })
            return;
        replay.Holders++;
        _fights.Add(new MasterFight
        {
            Name = replay.Name,
            Time = replay.Time,
            Round = Math.Min(battle.HalfTurn, byte.MaxValue),
            Strength = (int)battle.Fighters.Average(static fighter => LadderRules.ShownOf(fighter.Player.Glance).Score),
            Masters = [.. battle.Fighters.OrderBy(static fighter => fighter.Team).Select(MasterOf)],
        });
        Current();
    }

    private Master MasterOf(Fighter fighter) => new(
        fighter.Player.Name,
        Standings.GuildOf(fighter.Player),
        Standings.RankOf(fighter.Player),
        _realm.People.PlaceOf(fighter.Player, LadderRules.Shown) + 1,
        fighter.Player.Glance.MasterCount,
        fighter.Seat.Hero,
        fighter.Seat.Skin);

    private void ListMasterFights(Session from, FlashAsyncResponse body)
    {
        if (from.MayDo("master fights", 3))
            TellMasterFights(from.Player!, whenEmpty: true);
    }

    private void TellMasterFights(Player to, bool whenEmpty)
    {
        var fights = Current();
        if (fights.Count == 0 && !whenEmpty)
            return;
        var list = new FlashBaseRequest(Protocol.PRT_MASTER_FIGHT).I32(fights.Count);
        var views = new FlashBaseRequest(Protocol.PRT_MFIGHT_VIEWS).I32(2 * fights.Count);
        foreach (var fight in fights)
        {
            list.U32(fight.Id).Text(fight.Name).U8(fight.Round).U8(fight.Masters.Count);
            foreach (var master in fight.Masters)
                list.Text(master.Name).U8(master.Rank).I32(master.Hero).U8(master.Skin).I32(master.Place).Text(master.Guild).I32(master.MasterCount);
            views.U32(fight.Id).I32(fight.Views);
        }
        to.Send(list);
        to.Send(views);
    }

    private void Show(Session from, FlashAsyncResponse body, Question question)
    {
        body.ReadInt32();
        var name = body.ReadString();
        var player = from.Player!;
        Refusal.If(IsFighting(player), Ack.InBattle);
        Refusal.Unless(from.MayDo("replay", 2), Ack.NotNow);
        var bytes = (Replays.Find(name) ?? throw new Refusal(MsgboxCase.ACK_TYPE_MATCH_INVAILD)).Bytes;
        if (_fights.FindByKey(name) is { } fight)
            fight.Views++;
        question.Reply(Ack.Done);
        _realm.Agenda.In(WayHomeSeconds, () =>
        {
            var message = new FlashBaseRequest(Protocol.PRT_BATTLE_DOWNLOAD_LOG);
            message.Write(bytes);
            if (!IsFighting(player))
                from.Send(message);
        });
    }

    private static bool IsFighting(Player player) => player.Battle is not null || player.Room is not null;

    private void Share(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, index) = (from.Player!, body.ReadUInt32());
        var header = Replays.HeadersOf(player).Find(header => header.Id == index);
        Refusal.If(header is null || Replays.Find(header.Name) is null, MsgboxCase.ACK_TYPE_MATCH_INVAILD);
        Refusal.If(_realm.Agenda.Seconds < player.State.ReplayShared + ShareSeconds, MsgboxCase.ACK_TYPE_GUILD_COOLDOWN);
        Refusal.Unless(HasCleanNames(header.Bytes), MsgboxCase.ACK_TYPE_GUILD_CHAT_ERROR);
        player.State.ReplayShared = _realm.Agenda.Seconds;
        _realm.Desk<HallDesk>().Share(player, header.Bytes);
        question.Reply(Ack.Done);
    }

    /// <summary>The client has written them, and the whole guild reads them. One that can't be read shows nothing.</summary>
    private bool HasCleanNames(byte[] header) => ManagerReplay.Instance.ParseReplayData(header) is not { } replay
        || replay.PlayerList.TrueForAll(player => IsClean(player.PlayerName) && IsClean(player.GuildName));

    private bool IsClean(string name) => Typed.Clean(name, MostNameBytes) == name && _realm.Rules.IsAllowed(name);

    private sealed class MasterFight : Thing
    {
        public string Name { get; set; } = "";

        /// <summary>Seconds since 1970.</summary>
        public long Time { get; set; }

        public int Round { get; set; }

        /// <summary>The players' mean score.</summary>
        public int Strength { get; set; }

        public int Views { get; set; }

        public List<Master> Masters { get; set; } = [];

        protected internal override string ShelfKey => Name;

        protected internal override long ShelfScore => Strength;
    }

    /// <summary>A player as they were at that time.</summary>
    private sealed record Master(string Name, string Guild, int Rank, int Place, int MasterCount, int Hero, int Skin);
}
