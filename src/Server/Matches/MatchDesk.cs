using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Guilds;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;

namespace Runemarch.Server.Matches;

/// <summary>Brings players together: invitations, rooms, the search, and the way into and out of a match.</summary>
public sealed partial class MatchDesk
{
    /// <summary>Shorter than the minute after which the guest's client would refuse by itself: then both hear the truth from here.</summary>
    private const double InvitationTime = 58;

    /// <summary>A player in a room whose link is cut may come back to it within this time.</summary>
    private const double RoomReturnTime = 30;

    /// <summary>The partner has locked this hero.</summary>
    private const int SameHero = 2;

    /// <summary>Why nobody is invited to a stage for two.</summary>
    private enum LegendRefusal
    {
        NotNow = 1,
        Busy = 2,
        BadData = 3,
        NotEnoughEnergy = 4,
    }

    private static readonly int[] searchTypes =
    [
        ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.FIGHT_FREE_1V1, ManagerMatch.FIGHT_RANK_2V2,
        ManagerMatch.FIGHT_FREE_2V2, ManagerMatch.FIGHT_CHALLENGE_1V1, ManagerMatch.FIGHT_CHALLENGE_2V2,
    ];

    /// <summary>They begin in a room for two.</summary>
    private static readonly int[] roomTypes =
        [ManagerMatch.FIGHT_FRIEND_1V1, ManagerMatch.FIGHT_FRIEND_WEAPON, ManagerMatch.FIGHT_FREE_2V2, ManagerMatch.FIGHT_RANK_2V2];

    private readonly Realm _realm;
    private readonly List<Room> _searching = [];
    private readonly Queue<(double At, bool IsForTeam)> _lately = new();
    private readonly HashSet<Battle> _battles = [];

    /// <summary>Players who have been in a match on this server since it was started.</summary>
    private readonly HashSet<uint> _hosted = [];
    private int _lastBattle;

    public MatchDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_BATTLE_MATCH, Search);
        realm.Commands.OnAsk(Protocol.CMD_BATTLE_FRIEND, Invite);
        realm.Commands.OnAsk(Protocol.CMD_BATTLE_4P_INVITE, Invite);
        realm.Commands.OnAsk(Protocol.CMD_LEGEND_INVITE, InviteToLegend);
        realm.Commands.OnAsk(Protocol.CMD_BATTLE_REPLY, Accept);
        realm.Commands.OnAsk(Protocol.CMD_REJECT_INVITE, Reject);
        realm.Commands.OnAsk(Protocol.CMD_CHOICE_HERO, ChooseHero);
        realm.Commands.OnAsk(Protocol.CMD_LOCK_HERO, LockHero);
        realm.Commands.OnAsk(Protocol.CMD_CANCEL_FRIEND, Leave);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_CANCEL_BATTLE, Leave);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_BATTLE_NG, ReportFault);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_VIEW_BATTLE, Watch);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_BACK_LOBBY, StopWatching);
        realm.Commands.OnTell(Protocol.CMD_FIGHT_PASS, static (from, body) => from.Player!.Battle?.Relay(from.Player, body.Whole));
        realm.Commands.OnTell(Protocol.CMD_MAP_PASS, PassOn);
        realm.Commands.OnTell(Protocol.CMD_LOGOUT, SayFarewell);
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_BATTLE_LOADING,
            static (from, body) => from.Player!.Battle?.SetLoading(from.Player, body.ReadInt32()));
        realm.Events.Entered.Tell += player => player.Send(Demand());
        realm.Events.Left += Disconnected;
        realm.Events.Ending += EndWithGame;
    }

    public int BattleCount => _battles.Count;

    /// <summary>Its players have searched for each other.</summary>
    public static bool IsSearched(int fightType) => searchTypes.Contains(fightType);

    public bool IsOn(string match) => _battles.Any(battle => battle.SetUp.Name == match);

    public void Forget(Battle battle) => _battles.Remove(battle);

    /// <summary>An event's match of the player has no result yet, though the player may have left it.</summary>
    public bool AwaitsEventResult(Player player) => _battles.Any(battle => TournamentDesk.IsEventMatch(battle.SetUp.FightType) && battle.Owes(player));

    private void Disconnected(Player player)
    {
        player.Battle?.Disconnected(player);
        if (player.Room is not { } room || room.SeatOf(player) is not { AbsentSince: null } seat)
            return;
        var since = _realm.Agenda.Now;
        seat.AbsentSince = since;
        WhenStillAway(_realm.Options.AbsentTime, () => SayToOthers(room, player, RoomNote.PartnerAway));
        WhenStillAway(RoomReturnTime, () => Leave(room, player));

        void WhenStillAway(double wait, Action then) => _realm.Agenda.In(wait, () =>
        {
            if (seat.AbsentSince == since && player.Room == room)
                then();
        });
    }

    /// <summary>A client has entered its map again: it hears where it stands.</summary>
    public void Returned(Player player, int stage, uint passes)
    {
        var session = player.Session!;
        if (player.Watched is { } watched)
        {
            if (stage != 0)
            {
                watched.Return(player, passes);
                return;
            }
            watched.StopWatching(player);
        }
        if (player.Battle is { } battle)
        {
            if (stage != 0 || battle.IsNewsTo(player))
            {
                battle.Return(player, passes);
                if (player.Glance.HasFled)
                    TellEnd(player);
                return;
            }
            battle.GiveUp(player);
            // Alone against the computer the client has left by itself, and said so.
            if (battle.IsShared && EndOf(player) is null)
                session.Send(MatchPushes.Leave(ManagerMatch.LEAVE_BATTLE_BREAK));
        }
        else if (player.Room is { } room)
        {
            // A client that names another stage knows nothing of the room: its answer was lost, or the program has begun anew.
            if (stage != room.Stage)
            {
                Leave(room, player);
                return;
            }
            room.SeatOf(player)!.AbsentSince = null;
            // A player who waited on another page may not know yet that the partner has come.
            if (room.State == ManagerMatch.MAP_STATE_CHAR)
                session.Send(MatchPushes.Join(room.State));
            session.Send(Describe(room));
            // The other one may still read that this one is away.
            Tell(room, MatchPushes.Room(2, room.Seats));
            GoOn(room);
        }
        else if (stage != 0 && stage != player.Glance.FinishedStage)
        {
            // Without a command of a battle there was only a room.
            RoomNote? reason = EndOf(player) is not null ? null
                : passes == 0 ? RoomNote.Lost
                : !_hosted.Contains(player.Id) && player.Glance.OpenPays.Count == 0 ? RoomNote.ServerEnded
                : null;
            session.Send(MatchPushes.Leave((reason ?? EndOf(player)) is not null ? ManagerMatch.LEAVE_BATTLE_DONE : ManagerMatch.LEAVE_BATTLE_BREAK));
            if (reason is { } note)
                session.Send(MatchPushes.Say(note));
        }
        // The result page has said it.
        if (stage == 0 || stage != player.Glance.FinishedStage)
            TellEnd(player);
        // The client has dropped its invitations, for it can't know which still stand.
        foreach (var host in _realm.Online.Where(host => host.Room?.Invited == player))
            session.Send(MatchPushes.Invite(host.Room!, host.Room!.Seats[0]));
    }

    /// <summary>A server inside the game ends because its player has closed that: no way out of a match that looks bad.</summary>
    private void EndWithGame()
    {
        if (_realm.Options.IsGuest)
            _battles.ToList().ForEach(static battle => battle.EndForsaken());
    }

    /// <summary>How the last match ended for a player who wasn't there; null when nothing of it is left to tell.</summary>
    private static RoomNote? EndOf(Player player) =>
        player.Glance.HasFled ? RoomNote.YouLeft
        : player.Glance.OpenPays.Exists(static pay => pay.WinType == StageDesk.Win) ? RoomNote.WonWhileAway
        : null;

    public static void TellEnd(Player player)
    {
        if (EndOf(player) is not { } note)
            return;
        player.State.HasFled = false;
        player.Send(MatchPushes.Say(note));
    }

    /// <summary>
    /// A battle against the computer ends with the link, and costs nothing then; but a player who is about to lose could pull the plug again and
    /// again. The player reads which it is.
    /// </summary>
    public static bool ForgivesCut(Player player)
    {
        const int mostOfDay = 3;
        var isForgiven = ++player.State.Today.CutMatches <= mostOfDay;
        player.Send(MatchPushes.Say(isForgiven ? RoomNote.CutForgiven : RoomNote.CutTooOften));
        return isForgiven;
    }

    private static bool IsBusy(Player player) => player.Battle is not null || player.Room is not null;

    private void Search(Session from, FlashAsyncResponse body, Question question)
    {
        int fightType = body.ReadUInt8();
        var player = from.Player!;
        Refusal.Unless(searchTypes.Contains(fightType), Ack.WrongFightType);
        Refusal.If(IsBusy(player), Ack.InBattle);
        var (hero, skin) = ReadHero(player, fightType, body);
        if (TournamentDesk.IsEventMatch(fightType))
            _realm.Desk<TournamentDesk>().Admit(player, fightType, hero);
        var room = OpenRoom(fightType, PickStage(fightType), player);
        (room.Seats[0].Hero, room.Seats[0].Skin, room.Seats[0].IsLocked) = (hero, skin, true);
        question.Reply(Question.Answer(Question.Done).I32(room.Stage));
        BeginSearch(room);
    }

    /// <summary>Refuses a hero that the player may not play here, and a look that isn't the player's.</summary>
    private (int Hero, int Skin) ReadHero(Player player, int fightType, FlashAsyncResponse body)
    {
        var (hero, skin) = (body.ReadUInt16(), body.ReadUInt8());
        var state = player.Glance;
        var mayPlay = state.MayPlay(hero, isMatch: fightType != ManagerMatch.FIGHT_FRIEND_WEAPON)
            && (skin == 0 || (SkinDataPacket.Instance.GetHeroSkin(hero, skin) is { } look && state.MayWear(look)));
        Refusal.Unless(hero > 0 && (mayPlay || !_realm.Rules.HasTables), Ack.HeroNotBought);
        return (hero, skin);
    }

    private void Invite(Session from, FlashAsyncResponse body, Question question)
    {
        int fightType = body.ReadUInt8();
        var guest = _realm.People.Find(body.ReadUInt32());
        if (FindCrossed(from.Player!, guest, fightType) is { } room)
        {
            Meet(room, from.Player!, question);
            return;
        }
        if ((fightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? Ack.WrongFightType : Refuse(from.Player!, guest, fightType)) is { } refusal)
            throw new Refusal(refusal);
        var stage = PickStage(fightType);
        question.Reply(Question.Answer(Question.Done).I32(stage));
        Ask(from.Player!, guest!, fightType, stage);
    }

    /// <summary>
    /// Where somebody already waits for this player. Two who ask each other mean the same match, and so does who asks a mate that has called
    /// the whole guild.
    /// </summary>
    public static Room? FindCrossed(Player host, Player? other, int fightType) =>
        other is { IsOnline: true, Room: { } room } && room.FightType == fightType && !IsBusy(host)
        && (room.Invited == host || (room.Call != 0 && GuildDesk.AreMates(host, other))) ? room : null;

    public void Meet(Room room, Player guest, Question question)
    {
        question.Reply(Question.Answer(Question.Done).I32(room.Stage));
        guest.Send(new FlashBaseRequest(Protocol.PRT_MATCH_CANCEL).U32(room.Seats[0].Player.Id));
        LetIn(room, guest);
    }

    private void InviteToLegend(Session from, FlashAsyncResponse body, Question question)
    {
        int fightType = body.ReadUInt8();
        var stage = body.ReadInt32();
        var guest = _realm.People.Find(body.ReadUInt32());
        var refusal = RefuseLegend(from.Player!, guest, fightType, stage);
        if (refusal == LegendRefusal.Busy && FindCrossed(from.Player!, guest, fightType) is { } room && room.Stage == stage)
        {
            Meet(room, from.Player!, question);
            return;
        }
        // The page reads the stage even from a refusal.
        question.Reply(Question.Answer((int?)refusal ?? Question.Done).I32(stage));
        if (refusal is null)
            Ask(from.Player!, guest!, fightType, stage);
    }

    private LegendRefusal? RefuseLegend(Player host, Player? guest, int fightType, int stage)
    {
        if (fightType != ManagerMatch.FIGHT_FRIEND_WEAPON || !StageKinds.Fits(stage, fightType))
            return LegendRefusal.BadData;
        if (_realm.Rules.GetStage(stage) is not { } row || !StageDesk.IsOpen(host.State, row))
            return LegendRefusal.BadData;
        if (!_realm.Stages.HasEnergyFor(host, row))
            return LegendRefusal.NotEnoughEnergy;
        if (Refuse(host, guest, fightType) is null)
            return null;
        return guest is { IsOnline: true } && !MayBeAsked(guest) ? LegendRefusal.Busy : LegendRefusal.NotNow;
    }

    private int? Refuse(Player host, Player? guest, int fightType)
    {
        if (!roomTypes.Contains(fightType))
            return Ack.WrongFightType;
        if (IsBusy(host))
            return Ack.InBattle;
        if (guest is null || !FriendDesk.MayReach(host, guest))
            return Ack.UnknownPlayer;
        if (!host.Session!.MayDo("invite"))
            return Ack.NotNow;
        if (guest.IsMadeUp)
            return null;
        if (!guest.IsOnline || (guest.Glance.InviteBits & ManagerMatch.InviteBitOf(fightType)) == 0)
            return Ack.InvitationRefused;
        return MayBeAsked(guest) ? null : Ack.PlayerBusy;
    }

    /// <summary>Outside the lobby, in a battle against the computer too, a client drops invitations without a word.</summary>
    private static bool MayBeAsked(Player guest) => !IsBusy(guest) && guest.Activity == GameDef.PLAYER_STATE_LOBBY;

    private void Ask(Player host, Player guest, int fightType, int stage)
    {
        var room = OpenRoom(fightType, stage, host);
        room.Invited = guest;
        host.Send(Describe(room));
        guest.Send(MatchPushes.Invite(room, room.Seats[0]));
        if (guest.IsMadeUp)
            AwaitMadeUp(room, guest);
        else
            AwaitAnswer(room);
    }

    private void AwaitAnswer(Room room) => room.Limit = _realm.Agenda.In(InvitationTime, () => TurnAway(room, RoomNote.NoAnswer));

    private void Accept(Session from, FlashAsyncResponse body, Question question)
    {
        var guest = from.Player!;
        var room = FindInvitation(guest, body);
        Refusal.If(room is null || IsBusy(guest), Ack.RoomGone);
        if (SharedStageOf(room.FightType, room.Stage) is { } row && !_realm.Stages.HasEnergyFor(guest, row))
        {
            question.Reply(Ack.NotEnoughEnergy);
            TurnAway(room, RoomNote.GuestTired);
            return;
        }
        question.Reply(Question.Done);
        LetIn(room, guest);
    }

    /// <summary>An invited player has begun something else: tells everybody who waits for the answer.</summary>
    public void TurnAway(Player guest, RoomNote reason)
    {
        foreach (var room in _realm.Online.Select(static host => host.Room).Where(room => room?.Invited == guest).ToList())
            TurnAway(room!, reason);
    }

    private void TurnAway(Room room, RoomNote reason)
    {
        Tell(room, MatchPushes.Say(reason));
        CloseRoom(room);
    }

    private Seat Admit(Room room, Player guest)
    {
        var seat = new Seat(guest) { Team = room.FightType == ManagerMatch.FIGHT_FRIEND_1V1 ? 2 : 1 };
        room.Limit?.Cancel();
        room.Invited = null;
        EndCall(room);
        room.State = ManagerMatch.MAP_STATE_CHAR;
        room.Seats.Add(seat);
        Tell(room, MatchPushes.Join(room.State));
        Tell(room, MatchPushes.Room(2, room.Seats));
        return seat;
    }

    private void Reject(Session from, FlashAsyncResponse body, Question question)
    {
        if (FindInvitation(from.Player!, body) is { } room)
        {
            Tell(room, new FlashBaseRequest(Protocol.PRT_MATCH_REJECT));
            CloseRoom(room);
        }
        question.Reply(Question.Done);
    }

    private Room? FindInvitation(Player guest, FlashAsyncResponse body)
    {
        int fightType = body.ReadUInt8();
        body.ReadInt32();
        return _realm.People.Find(body.ReadUInt32())?.Room is { } room && room.Invited == guest && room.FightType == fightType ? room : null;
    }

    /// <summary>A hero that can't be played may be looked at; the partner doesn't see it.</summary>
    private void ChooseHero(Session from, FlashAsyncResponse body, Question question)
    {
        const int mostInSecond = 20;
        if (from.Player!.Room is { } room && room.SeatOf(from.Player) is { IsLocked: false } seat && from.MayDo("choose hero", mostInSecond))
        {
            var choice = ReadHero(from.Player, room.FightType, body);
            // A client repeats its choice with each word about the room as long as its partner has none.
            if (choice != (seat.Hero, seat.Skin))
            {
                (seat.Hero, seat.Skin) = choice;
                Tell(room, MatchPushes.Room(2, room.Seats));
            }
        }
        question.Reply(Question.Done);
    }

    private void LockHero(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        if (player.Room is not { State: ManagerMatch.MAP_STATE_CHAR } room || room.SeatOf(player) is not { } seat)
            throw new Refusal(Ack.RoomGone);
        var (hero, skin) = ReadHero(player, room.FightType, body);
        Refusal.If(room.Seats.Exists(other => other != seat && other.Team == seat.Team && other.IsLocked && other.Hero == hero), SameHero);
        question.Reply(Question.Done);
        if (!seat.IsLocked)
            Lock(room, seat, hero, skin);
    }

    private void Lock(Room room, Seat seat, int hero, int skin)
    {
        (seat.Hero, seat.Skin, seat.IsLocked) = (hero, skin, true);
        Tell(room, MatchPushes.Room(2, room.Seats));
        GoOn(room);
    }

    /// <summary>When everybody is there and ready, the room goes on to its search or its battle.</summary>
    private void GoOn(Room room)
    {
        if (!room.IsPresent || !room.Seats.TrueForAll(static seat => seat.IsLocked))
            return;
        if (room.IsSearching)
            LookForOpponents(room);
        else if (room.Seats[1].Player.IsMadeUp)
            BeginWithComputer(room);
        else if (searchTypes.Contains(room.FightType))
            BeginSearch(room);
        else
            Begin([room], NewSetUp(room), room.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON);
    }

    private void Leave(Session from, FlashAsyncResponse body, Question question)
    {
        if (from.Player!.Room is { } room)
            Leave(room, from.Player);
        question.Reply(Question.Done);
    }

    private void SayFarewell(Session from, FlashAsyncResponse body)
    {
        from.Player!.Battle?.LeaveForGood(from.Player);
        TurnAway(from.Player, RoomNote.GuestLeft);
        if (from.Player.Room is { } room)
            Leave(room, from.Player);
    }

    /// <summary>When one player goes, the room ends for both, and the other is told why.</summary>
    private void Leave(Room room, Player who)
    {
        SayToOthers(room, who, RoomNote.PartnerLeft);
        CloseRoom(room);
    }

    private static void SayToOthers(Room room, Player who, RoomNote note)
    {
        foreach (var seat in room.Seats.Where(seat => seat.Player != who))
            seat.Player.Send(MatchPushes.Say(note));
    }

    private Room OpenRoom(int fightType, int stage, Player host)
    {
        TurnAway(host, RoomNote.GuestBusy);
        var room = new Room(fightType, stage);
        room.Seats.Add(new Seat(host));
        (host.Room, host.State.FinishedStage) = (room, 0);
        _realm.Ledger.OnUndo(() =>
        {
            _searching.Remove(room);
            host.Room = null;
        });
        return room;
    }

    public void CloseRoom(Room room)
    {
        EndCall(room);
        room.Limit?.Cancel();
        _searching.Remove(room);
        room.Invited?.Send(new FlashBaseRequest(Protocol.PRT_MATCH_CANCEL).U32(room.Seats[0].Player.Id));
        Tell(room, MatchPushes.StateOnly(ManagerMatch.MAP_STATE_NONE));
        foreach (var seat in room.Seats)
            seat.Player.Room = null;
    }

    private static void Tell(Room room, FlashBaseRequest message)
    {
        foreach (var seat in room.Seats)
            seat.Player.Send(message);
    }

    private FlashBaseRequest Describe(Room room)
    {
        if (!room.IsSearching)
            return MatchPushes.Room(2, room.Seats).State(room.State);
        return MatchPushes.Room(MatchPushes.IsTeamFight(room.FightType) ? 4 : 2, room.Seats).Searching(_realm.Options.SearchTime.To);
    }
}
