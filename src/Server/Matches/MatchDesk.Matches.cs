using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Tournaments;

namespace Runemarch.Server.Matches;

// From the search to the battle.
public sealed partial class MatchDesk
{
    private void BeginSearch(Room room)
    {
        room.State = ManagerMatch.MAP_STATE_LOOK;
        var (from, to) = _realm.Options.SearchTime;
        room.Limit = _realm.Agenda.In(from + (to - from) * _realm.Chance.NextDouble(), () => MeetComputer(room));
        foreach (var _ in room.Seats)
            _lately.Enqueue((_realm.Agenda.Now, MatchPushes.IsTeamFight(room.FightType)));
        Tell(room, Demand());
        Tell(room, Describe(room));
        _searching.Add(room);
        LookForOpponents(room);
    }

    private void LookForOpponents(Room room)
    {
        if (FindOpponents(room.FightType) is { } rooms)
            Begin(rooms, NewSetUp(room), isOneTeam: false);
    }

    /// <summary>
    /// How many searched for each kind within the last hour: clients tell from it how long a search may take. It is never
    /// told as longer than the time after which the computer plays.
    /// </summary>
    public FlashBaseRequest Demand()
    {
        const double hour = 3600;
        var least = (int)(hour / Math.Max(1, _realm.Options.SearchTime.To));
        // More than one a second tell the client nothing new.
        while (_lately.TryPeek(out var first) && (first.At < _realm.Agenda.Now - hour || _lately.Count > hour))
            _lately.Dequeue();
        var forTeams = _lately.Count(static search => search.IsForTeam);
        return new FlashBaseRequest(Protocol.PRT_UPDATE_ONLINE_DATE).I32(Math.Max(least, _lately.Count - forTeams)).I32(Math.Max(least, forTeams));
    }

    /// <summary>Rooms that fill both teams, those of the first team in front; null when there aren't enough.</summary>
    private List<Room>? FindOpponents(int fightType)
    {
        var waiting = _searching.FindAll(room => room.FightType == fightType && room is { HasComputerPartner: false, IsPresent: true });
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

    /// <summary>Not enough others searched: the computer fills the places. Two who are alone fight side by side.</summary>
    private void MeetComputer(Room room)
    {
        if (!room.IsPresent)
        {
            room.Limit = _realm.Agenda.In(1, () => MeetComputer(room));
            return;
        }
        List<Room> rooms = [room];
        if (IsAlone(room) && _searching.Find(other => other != room && other.FightType == room.FightType && IsAlone(other) && other.IsPresent) is { } partner)
            rooms.Add(partner);
        var people = rooms.Sum(static one => one.Seats.Count);
        var needsPartner = people == 1 && MatchPushes.IsTeamFight(room.FightType);
        var setUp = NewSetUp(room) with
        {
            TeamMode = needsPartner ? MatchSetUp.ComputerInBothTeams : MatchSetUp.ComputerInSecondTeam,
            AIId = ComputersFor(rooms),
            AICount = needsPartner ? 3 : people,
            AIScore = LadderRules.ShownOf(room.Seats[0].Player.State).Score,
        };
        Begin(rooms, setUp, isOneTeam: true);
    }

    /// <summary>They play like beginners against who still loses more than they win, and craftily against who hardly ever loses. A cup is the same for all.</summary>
    private int ComputersFor(List<Room> rooms)
    {
        const int seasoned = 3;
        var worst = rooms.SelectMany(static room => room.Seats).Min(static seat => seat.Player.Glance.Form);
        return _realm.Rules.GetComputerGroup(TournamentDesk.IsEventMatch(rooms[0].FightType) ? RuleBook.UsualComputers
            : worst < seasoned ? RuleBook.BeginningComputers
            : worst < ResultDesk.BestForm ? RuleBook.UsualComputers : RuleBook.CraftyComputers);
    }

    private static bool IsAlone(Room room) => room is { Seats.Count: 1, HasComputerPartner: false } && MatchPushes.IsTeamFight(room.FightType);

    private void Begin(List<Room> rooms, MatchSetUp setUp, bool isOneTeam)
    {
        var seats = rooms.SelectMany(static room => room.Seats).ToList();
        for (var i = 0; i < seats.Count; i++)
            seats[i].Team = isOneTeam || i < seats.Count / 2 ? 1 : 2;
        if (SharedStageOf(setUp.FightType, setUp.Stage) is { } row)
        {
            if (setUp.TeamMode == 0)
                setUp = setUp with { TeamMode = MatchSetUp.ComputerInSecondTeam, AICount = 2 };
            seats.ForEach(seat => seat.Player.State.MatchEnergy = _realm.Stages.TakeEnergy(seat.Player, row));
        }
        foreach (var room in rooms)
        {
            room.Limit?.Cancel();
            _searching.Remove(room);
            foreach (var seat in room.Seats)
                seat.Player.Room = null;
        }
        _hosted.UnionWith(seats.Select(static seat => seat.Player.Id));
        _battles.Add(new Battle(_realm, setUp, seats));
    }

    /// <summary>Two players against a stage: they pay for it and win it as one does alone.</summary>
    private StageGameData? SharedStageOf(int fightType, int stage) =>
        fightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? _realm.Rules.GetStage(stage) : null;

    /// <summary>
    /// All who search at the same time hear of one stage: a client may read the answer to its search only when the match
    /// has begun already.
    /// </summary>
    private int PickStage(int fightType) =>
        _searching.Find(room => room.FightType == fightType)?.Stage
        ?? _realm.Rules.PickMatchStage(MatchPushes.IsTeamFight(fightType), _realm.Chance);

    private MatchSetUp NewSetUp(Room room) => new(NewName(), room.FightType, room.Stage, _realm.Chance.Next());

    /// <summary>Begins with the time, by which lists of battles are ordered.</summary>
    private string NewName() =>
        _realm.Agenda.Date.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture) + (++_lastBattle).ToString("D4", CultureInfo.InvariantCulture);

    private void PassOn(Session from, FlashAsyncResponse body)
    {
        const int chatLength = 8;
        const int pingLength = 16;
        uint type = body.ReadUInt16();
        var length = type == Protocol.PASS_TYPE_BATTLE_CHAT ? chatLength : type == Protocol.PASS_TYPE_BATTLE_PINGSPOT ? pingLength : -1;
        if (from.Player!.Battle is not { } battle || body.Left != length || !from.MayDo("battle chat"))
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
            from.Send(MatchPushes.Say(RoomNote.NothingToWatch));
            return;
        }
        question.Reply(Question.Done);
        StopWatching(from.Player!);
        from.Player!.State.FinishedStage = 0;
        battle.Watch(from.Player);
    }

    private void StopWatching(Session from, FlashAsyncResponse body, Question question)
    {
        StopWatching(from.Player!);
        question.Reply(Question.Done);
    }

    public void StopWatching(Player watcher) => watcher.Watched?.StopWatching(watcher);
}
