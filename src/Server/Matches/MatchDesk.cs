using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

/// <summary>Brings players together: invitations, rooms, the search, and the way into and out of a match.</summary>
public sealed class MatchDesk
{
    private const double InvitationTime = 60;

    /// <summary>A player in a room whose link is cut may come back to it within this time.</summary>
    private const double RoomReturnTime = 30;

    private enum Refusal
    {
        InBattle = 10,
        WrongKind = 11,
        UnknownPlayer = 12,
        PlayerLeft = 13,
        RoomGone = 14,
        SameHero = 2,
    }

    private static readonly int[] searchTypes =
    [
        ManagerMatch.FIGHT_RANK_1V1, ManagerMatch.FIGHT_FREE_1V1, ManagerMatch.FIGHT_RANK_2V2,
        ManagerMatch.FIGHT_FREE_2V2, ManagerMatch.FIGHT_CHALLENGE_1V1, ManagerMatch.FIGHT_CHALLENGE_2V2,
    ];

    /// <summary>Which bit of a player's settings lets an invitation of a kind through.</summary>
    private static readonly Dictionary<int, uint> invitationBits = new()
    {
        [ManagerMatch.FIGHT_FRIEND_1V1] = 4,
        [ManagerMatch.FIGHT_FRIEND_WEAPON] = 8,
        [ManagerMatch.FIGHT_FREE_2V2] = 16,
        [ManagerMatch.FIGHT_RANK_2V2] = 32,
    };

    private readonly Realm _realm;
    private readonly List<Room> _searching = [];
    private readonly HashSet<Battle> _battles = [];
    private int _lastBattle;

    public MatchDesk(Realm realm, CommandTable commands)
    {
        _realm = realm;
        commands.OnAsk(Protocol.CMD_BATTLE_MATCH, Search);
        commands.OnAsk(Protocol.CMD_BATTLE_FRIEND, Invite);
        commands.OnAsk(Protocol.CMD_BATTLE_4P_INVITE, Invite);
        commands.OnAsk(Protocol.CMD_LEGEND_INVITE, InviteToLegend);
        commands.OnAsk(Protocol.CMD_BATTLE_REPLY, Accept);
        commands.OnAsk(Protocol.CMD_REJECT_INVITE, Reject);
        commands.OnAsk(Protocol.CMD_CHOICE_HERO, ChooseHero);
        commands.OnAsk(Protocol.CMD_LOCK_HERO, LockHero);
        commands.OnAsk(Protocol.CMD_CANCEL_FRIEND, Leave);
        commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_CANCEL_BATTLE, Leave);
        commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_BATTLE_NG, ReportFault);
        commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_VIEW_BATTLE, Watch);
        commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_BACK_LOBBY, StopWatching);
        commands.OnAsk(Protocol.CMD_PVP_BATTLE_END, End);
        commands.OnTell(Protocol.CMD_FIGHT_PASS, static (from, body) => from.Player!.Battle?.Relay(from.Player, body.Whole));
        commands.OnTell(Protocol.CMD_MAP_PASS, PassOn);
        commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_BATTLE_LOADING,
            static (from, body) => from.Player!.Battle?.SetLoading(from.Player, body.ReadInt32()));
    }

    public int BattleCount => _battles.Count;

    public void Forget(Battle battle) => _battles.Remove(battle);

    public void Disconnected(Player player)
    {
        player.Battle?.Disconnected(player);
        if (player.Room is { } room)
        {
            _realm.Agenda.In(RoomReturnTime, () =>
            {
                if (!player.IsOnline && player.Room == room)
                    CloseRoom(room);
            });
        }
    }

    /// <summary>A client has entered its map again: it hears where it stands.</summary>
    public void Returned(Player player, int stage, uint passes)
    {
        var session = player.Session!;
        if (player.Battle is { } battle)
        {
            if (stage != 0)
            {
                battle.Return(session, passes);
                return;
            }
            battle.GiveUp(player);
            session.Send(MatchPushes.Leave(ManagerMatch.LEAVE_BATTLE_BREAK));
        }
        else if (player.Room is { } room)
        {
            session.Send(Describe(room));
        }
        else if (stage != 0 && stage != player.FinishedStage)
        {
            session.Send(MatchPushes.Leave(ManagerMatch.LEAVE_BATTLE_BREAK));
        }
    }

    private bool IsBusy(Player player) => player.Battle is not null || player.Room is not null;

    private void Search(Session from, FlashAsyncResponse body, Question question)
    {
        int fightType = body.ReadUInt8();
        int hero = body.ReadUInt16();
        int skin = body.ReadUInt8();
        var player = from.Player!;
        if (Array.IndexOf(searchTypes, fightType) < 0 || !_realm.Rules.HasHero(hero))
        {
            question.Reply((int)Refusal.WrongKind);
            return;
        }
        if (IsBusy(player))
        {
            question.Reply((int)Refusal.InBattle);
            return;
        }
        var room = OpenRoom(fightType, PickStage(fightType), player);
        (room.Seats[0].Hero, room.Seats[0].Skin, room.Seats[0].IsLocked) = (hero, skin, true);
        question.Reply(Question.Answer(Question.Done).I32(room.Stage));
        BeginSearch(room);
    }

    private void Invite(Session from, FlashAsyncResponse body, Question question)
    {
        int fightType = body.ReadUInt8();
        var guest = _realm.People.Find(body.ReadUInt32());
        if (Refuse(from.Player!, guest, fightType) is { } refusal)
        {
            question.Reply((int)refusal);
            return;
        }
        var stage = PickStage(fightType);
        question.Reply(Question.Answer(Question.Done).I32(stage));
        Ask(from.Player!, guest!, fightType, stage);
    }

    private void InviteToLegend(Session from, FlashAsyncResponse body, Question question)
    {
        int fightType = body.ReadUInt8();
        var stage = body.ReadInt32();
        var guest = _realm.People.Find(body.ReadUInt32());
        var isOpen = _realm.Rules.GetStage(stage) is not null && fightType == ManagerMatch.FIGHT_FRIEND_WEAPON;
        var refusal = isOpen ? Refuse(from.Player!, guest, fightType) : Refusal.WrongKind;
        // The page reads the stage even from a refusal.
        question.Reply(Question.Answer(refusal is null ? Question.Done : Question.Failed).I32(stage));
        if (refusal is null)
            Ask(from.Player!, guest!, fightType, stage);
    }

    private Refusal? Refuse(Player host, Player? guest, int fightType)
    {
        if (!invitationBits.TryGetValue(fightType, out var bit))
            return Refusal.WrongKind;
        if (IsBusy(host))
            return Refusal.InBattle;
        // Everybody who plays on this server knows everybody.
        if (guest is null || guest == host)
            return Refusal.UnknownPlayer;
        return !guest.IsOnline || IsBusy(guest) || (guest.State.InviteBits & bit) == 0 ? Refusal.PlayerLeft : null;
    }

    private void Ask(Player host, Player guest, int fightType, int stage)
    {
        var room = OpenRoom(fightType, stage, host);
        room.Invited = guest;
        room.Limit = _realm.Agenda.In(InvitationTime, () => CloseRoom(room));
        host.Session?.Send(Describe(room));
        guest.Session!.Send(MatchPushes.Invite(room, room.Seats[0]));
    }

    private void Accept(Session from, FlashAsyncResponse body, Question question)
    {
        var guest = from.Player!;
        if (FindInvitation(guest, body) is not { } room || IsBusy(guest))
        {
            question.Reply((int)Refusal.RoomGone);
            return;
        }
        room.Limit?.Cancel();
        room.Invited = null;
        room.State = ManagerMatch.MAP_STATE_CHAR;
        room.Seats.Add(new Seat(guest) { Team = room.FightType == ManagerMatch.FIGHT_FRIEND_1V1 ? 2 : 1 });
        guest.Room = room;
        question.Reply(Question.Done);
        Tell(room, MatchPushes.Join(room.State));
        Tell(room, MatchPushes.Room(2, room.Seats, room.FightType));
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

    private void ChooseHero(Session from, FlashAsyncResponse body, Question question)
    {
        if (from.Player!.Room is { } room && room.SeatOf(from.Player) is { IsLocked: false } seat)
        {
            seat.Hero = body.ReadUInt16();
            seat.Skin = body.ReadUInt8();
            Tell(room, MatchPushes.Room(2, room.Seats, room.FightType));
        }
        question.Reply(Question.Done);
    }

    private void LockHero(Session from, FlashAsyncResponse body, Question question)
    {
        int hero = body.ReadUInt16();
        int skin = body.ReadUInt8();
        var player = from.Player!;
        if (player.Room is not { State: ManagerMatch.MAP_STATE_CHAR } room || room.SeatOf(player) is not { } seat || !_realm.Rules.HasHero(hero))
        {
            question.Reply((int)Refusal.RoomGone);
            return;
        }
        if (room.Seats.Exists(other => other != seat && other.Team == seat.Team && other.IsLocked && other.Hero == hero))
        {
            question.Reply((int)Refusal.SameHero);
            return;
        }
        (seat.Hero, seat.Skin, seat.IsLocked) = (hero, skin, true);
        question.Reply(Question.Done);
        Tell(room, MatchPushes.Room(2, room.Seats, room.FightType));
        if (!room.Seats.TrueForAll(static other => other.IsLocked))
            return;
        if (Array.IndexOf(searchTypes, room.FightType) >= 0)
            BeginSearch(room);
        else
            Begin([room], new MatchSetUp(NewName(), room.FightType, room.Stage, _realm.Chance.Next()), room.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON);
    }

    private void Leave(Session from, FlashAsyncResponse body, Question question)
    {
        if (from.Player!.Room is { } room)
            CloseRoom(room);
        question.Reply(Question.Done);
    }

    private Room OpenRoom(int fightType, int stage, Player host)
    {
        var room = new Room(fightType, stage);
        room.Seats.Add(new Seat(host));
        host.Room = room;
        return room;
    }

    private void CloseRoom(Room room)
    {
        room.Limit?.Cancel();
        _searching.Remove(room);
        if (room.Invited is { IsOnline: true } guest)
            guest.Session!.Send(new FlashBaseRequest(Protocol.PRT_MATCH_CANCEL).U32(room.Seats[0].Player.Id));
        Tell(room, MatchPushes.StateOnly(ManagerMatch.MAP_STATE_NONE));
        foreach (var seat in room.Seats)
            seat.Player.Room = null;
    }

    private static void Tell(Room room, FlashBaseRequest message)
    {
        foreach (var seat in room.Seats)
            seat.Player.Session?.Send(message);
    }

    private FlashBaseRequest Describe(Room room)
    {
        if (!room.IsSearching)
            return MatchPushes.Room(2, room.Seats, room.FightType).State(room.State);
        return MatchPushes.Room(MatchPushes.IsTeamFight(room.FightType) ? 4 : 2, room.Seats, room.FightType).Searching(_realm.Options.SearchTime.To);
    }

    private void BeginSearch(Room room)
    {
        room.State = ManagerMatch.MAP_STATE_LOOK;
        var (from, to) = _realm.Options.SearchTime;
        room.Limit = _realm.Agenda.In(from + (to - from) * _realm.Chance.NextDouble(), () => MeetComputer(room));
        Tell(room, Describe(room));
        _searching.Add(room);
        if (FindOpponents(room.FightType) is { } rooms)
            Begin(rooms, new MatchSetUp(NewName(), room.FightType, room.Stage, _realm.Chance.Next()), isOneTeam: false);
    }

    /// <summary>Rooms that fill both teams, those of the first team in front; null when there aren't enough.</summary>
    private List<Room>? FindOpponents(int fightType)
    {
        var waiting = _searching.FindAll(room => room.FightType == fightType && room.IsPresent);
        if (!MatchPushes.IsTeamFight(fightType))
            return waiting.Count >= 2 ? waiting[..2] : null;
        var pairs = waiting.FindAll(static room => room.Seats.Count == 2);
        var singles = waiting.FindAll(static room => room.Seats.Count == 1);
        if (pairs.Count + singles.Count / 2 < 2)
            return null;
        return pairs.Count switch
        {
            0 => singles[..4],
            1 => [pairs[0], .. singles[..2]],
            _ => pairs[..2],
        };
    }

    /// <summary>Nobody else searched: the computer fills the places.</summary>
    private void MeetComputer(Room room)
    {
        const int othersInSecondTeam = 2;
        const int partnerAndOpponents = 3;
        var isAlone = room.Seats.Count == 1 && MatchPushes.IsTeamFight(room.FightType);
        var opponents = _realm.Rules.ComputerGroup;
        var setUp = new MatchSetUp(NewName(), room.FightType, room.Stage, _realm.Chance.Next())
        {
            TeamMode = isAlone ? partnerAndOpponents : othersInSecondTeam,
            AIId = opponents,
            AICount = isAlone ? 3 : room.Seats.Count,
            AIScore = MatchPushes.LadderOf(room.Seats[0].Player.State, room.FightType).Score,
        };
        Begin([room], setUp, isOneTeam: true);
    }

    private void Begin(List<Room> rooms, MatchSetUp setUp, bool isOneTeam)
    {
        const int bossesInSecondTeam = 2;
        var seats = rooms.SelectMany(static room => room.Seats).ToList();
        for (var i = 0; i < seats.Count; i++)
            seats[i].Team = isOneTeam || i < seats.Count / 2 ? 1 : 2;
        if (setUp.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON)
            setUp = setUp with { TeamMode = bossesInSecondTeam, AICount = 2 };
        foreach (var room in rooms)
        {
            room.Limit?.Cancel();
            _searching.Remove(room);
            foreach (var seat in room.Seats)
                seat.Player.Room = null;
        }
        _battles.Add(new Battle(_realm, setUp, seats));
    }

    /// <summary>
    /// All who search at the same time hear of one stage: a client may read the answer to its search only when the match
    /// has begun already.
    /// </summary>
    private int PickStage(int fightType) =>
        _searching.Find(room => room.FightType == fightType)?.Stage
        ?? _realm.Rules.PickMatchStage(MatchPushes.IsTeamFight(fightType), _realm.Chance);

    /// <summary>Begins with the time, by which lists of battles are ordered.</summary>
    private string NewName() =>
        DateTimeOffset.UtcNow.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture) + (++_lastBattle).ToString("D4", CultureInfo.InvariantCulture);

    private void PassOn(Session from, FlashAsyncResponse body)
    {
        const int chatLength = 8;
        const int pingLength = 16;
        uint type = body.ReadUInt16();
        var length = type == Protocol.PASS_TYPE_BATTLE_CHAT ? chatLength : type == Protocol.PASS_TYPE_BATTLE_PINGSPOT ? pingLength : -1;
        if (from.Player!.Battle is not { } battle || body.Left != length || !from.MaySpeak(_realm.Agenda.Now))
            return;
        var message = new FlashBaseRequest(Protocol.PRT_MAP_PASS).U32(from.Player.Id).U16((int)type);
        message.Write(body.ReadBytes(length)!);
        battle.Tell(message);
    }

    private void ReportFault(Session from, FlashAsyncResponse body, Question question)
    {
        from.Player!.Battle?.Void(from.Player);
        question.Reply(Question.Done);
    }

    private void Watch(Session from, FlashAsyncResponse body, Question question)
    {
        if (_realm.People.Find(body.ReadUInt32())?.Battle is not { } battle || IsBusy(from.Player!))
        {
            question.Reply(Question.Failed);
            return;
        }
        question.Reply(Question.Done);
        StopWatching(from);
        battle.Watch(from);
    }

    private void StopWatching(Session from, FlashAsyncResponse body, Question question)
    {
        StopWatching(from);
        question.Reply(Question.Done);
    }

    public void StopWatching(Session watcher)
    {
        foreach (var battle in _battles)
        {
            if (battle.StopWatching(watcher))
                return;
        }
    }

    private void End(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        body.ReadInt32();
        body.ReadInt32();
        var heroKills = Math.Clamp(body.ReadInt32(), 0, 100);
        var minionKills = Math.Clamp(body.ReadInt32(), 0, 1000);
        if (player.Battle is not { } battle || battle.TakeResult(player) is not { } result)
        {
            question.Reply(Question.Failed);
            return;
        }
        var type = battle.SetUp.FightType;
        var ladder = MatchPushes.LadderOf(player.State, type);
        if (type is ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_RANK_2V2)
            LadderRules.Settle(ladder, battle.ScoreAgainst(player), result);
        var counts = type is ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_RANK_2V2 ? player.State.Ranked : player.State.Free;
        counts.Wins += result == StageDesk.Win ? 1 : 0;
        counts.HeroKills += heroKills;
        counts.MinionKills += minionKills;
        _realm.People.Touch(player);
        if (_realm.Rules.GetStage(battle.SetUp.Stage) is { } row)
            _realm.Stages.Pay(from, row, result, isFirst: false);
        from.Send(PlayerPushes.MatchRecord(player.State));
        question.Reply(Question.Answer(Question.Done).I32(PlayerRank.GetRank(ladder.Score)).I32(ladder.Score));
    }
}
