using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Chests;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;

namespace Runemarch.Server.Matches;

// From the search to the result.
public sealed partial class MatchDesk
{
    private const int BestForm = 5;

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
            : worst < BestForm ? RuleBook.UsualComputers : RuleBook.CraftyComputers);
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

    private void End(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        body.ReadInt32();
        body.ReadInt32();
        var heroKills = Math.Clamp(body.ReadInt32(), 0, 100);
        var minionKills = Math.Clamp(body.ReadInt32(), 0, 1000);
        if (player is { Battle: null, Glance.FinishedStage: not 0 })
        {
            // The first answer went into a link that had died without a word.
            TellScore(LadderRules.ShownOf(player.Glance).Score);
            return;
        }
        var battle = player.Battle ?? throw new Refusal();
        question.Hold(_realm.Options.GiveUpTime + 3 * _realm.Options.EndTime);
        Refusal.Unless(battle.AskResult(player, result =>
        {
            if (result.Counts)
                CountKills(player.State, battle.SetUp.FightType, heroKills, minionKills);
            if (result.IsOpen)
                player.Send(MatchPushes.Say(RoomNote.ResultLater));
            ShowPay(battle, player, result);
            // Another match may have been booked since this one began: its points are none of this page's.
            TellScore(Math.Max(Ladder.FirstScore, battle.ScoreOf(player) + result.Points));
        }));

        void TellScore(int score) => question.Reply(Question.Answer(Question.Done).I32(PlayerRank.GetRank(score)).I32(score));
    }

    /// <summary>Writes a match into its player's books, the moment that the result stands. Tells what is left of the result there.</summary>
    public MatchResult Book(Player player, MatchOutcome match)
    {
        var state = player.State;
        // A win is claimed against the computer, or handed over by a friend. A loss stays one.
        if (match.IsPaid && !_realm.Stages.IsPossible(player, _realm.Rules.GetStage(match.Stage)))
        {
            if (match.WinType == StageDesk.Win)
                return MatchResult.Void;
            match.IsPaid = false;
        }
        if (match.IsPaid)
            state.OpenPays.Add(match);
        // Whoever comes back to a finished match reads why.
        state.HasFled |= match.IsFlight;
        return new MatchResult(match.WinType, Counts: true, match.IsPaid) { Points = match.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON ? 0 : Record(player, match) };
    }

    /// <summary>The server has ended before these matches had a result.</summary>
    private void BookOpen(Player player)
    {
        foreach (var match in player.Glance.OpenMatches.Where(match => !_battles.Any(battle => battle.SetUp.Name == match.Match)).ToList())
        {
            player.State.OpenMatches.Remove(match);
            Book(player, match);
        }
    }

    /// <summary>Ladder and wins, of which the player hears. Returns the points on the ladder that everybody sees.</summary>
    private int Record(Player player, MatchOutcome match)
    {
        // It may have begun in the old season, and counts for the new one.
        _realm.Desk<SeasonDesk>().Close(player);
        var (type, state) = (match.FightType, player.State);
        var before = LadderRules.ShownOf(state).Score;
        if (IsRanked(type))
            LadderRules.Settle(LadderRules.ShownOf(state), match.ScoreAgainst, match.WinType);
        if (type == ManagerMatch.FIGHT_RANK_1V1)
            LadderRules.Settle(state.OneOnOne, match.DuelScoreAgainst, match.WinType);
        // Who has left never asks for the result.
        _realm.Then(() => TellRecord(player));
        if (TournamentDesk.IsEventMatch(type))
            _realm.Desk<TournamentDesk>().Book(player, match.WinType);
        else if (searchTypes.Contains(type))
            state.Form = Math.Clamp(state.Form + (match.WinType == StageDesk.Win ? 1 : match.WinType == StageDesk.Lose ? -1 : 0), 0, BestForm);
        if (match.WinType == StageDesk.Win)
        {
            CountsOf(state, type).Wins++;
            state.HeroWins[match.Hero] = state.HeroWins.GetValueOrDefault(match.Hero) + 1;
        }
        return LadderRules.ShownOf(state).Score - before;
    }

    /// <summary>All that goes out before the result page opens.</summary>
    private void ShowPay(Battle battle, Player player, MatchResult result)
    {
        if (player.Glance.OpenPays.Find(pay => pay.Match == battle.SetUp.Name) is { } pay)
        {
            PayOut(player, pay, RewardCause.Battle);
            return;
        }
        _realm.Purse.Grant(player, RewardCause.Battle);
        if (battle.SetUp.FightType == ManagerMatch.FIGHT_FRIEND_WEAPON)
            return;
        TellRecord(player);
        player.SendHeroes(battle.HeroOf(player));
        if (result is { Counts: true, WinType: StageDesk.Lose })
            _realm.Deeds.Report(player, DeedKind.BattleLeft, battle.SetUp.Stage);
    }

    /// <summary>
    /// A player is back in the lobby. What the last matches owe is given there if no result page could show it: the player had closed the
    /// game, the result came late, or the server ended before.
    /// </summary>
    public void PayOpen(Player player)
    {
        if (player is not { Session.IsInside: true, Activity: GameDef.PLAYER_STATE_LOBBY, Battle: null })
            return;
        if (player.Glance.MatchEnergy > 0)
        {
            if (!_realm.Options.IsGuest)
                _realm.Purse.Give(player, Reward.Energy(player.State.MatchEnergy));
            player.State.MatchEnergy = 0;
        }
        foreach (var pay in player.Glance.OpenPays.ToList())
            PayOut(player, pay, RewardCause.Prize);
        if (player.Glance.IsResultVoid)
        {
            player.State.IsResultVoid = false;
            player.Send(MatchPushes.Say(RoomNote.ResultVoid));
        }
    }

    private void PayOut(Player player, MatchOutcome pay, RewardCause cause)
    {
        player.State.OpenPays.RemoveAll(other => other.Match == pay.Match);
        var (type, row) = (pay.FightType, _realm.Rules.GetStage(pay.Stage));
        if (row is null)
            _realm.Purse.Grant(player, cause);
        else if (type == ManagerMatch.FIGHT_FRIEND_WEAPON)
            _realm.Stages.SettleShared(player, row, pay.WinType, cause);
        else
            _realm.Stages.PayMatch(player, row, pay.WinType, ChestFor(pay), cause);
        if (type == ManagerMatch.FIGHT_FRIEND_WEAPON)
            return;
        TellRecord(player);
        player.SendHeroes(pay.Hero);
        ReportDeeds(player, type, pay.Hero, pay.WinType == StageDesk.Win);
    }

    /// <summary>Friends could hand each other chests, and events have prizes of their own.</summary>
    private Reward ChestFor(MatchOutcome pay) =>
        pay.WinType == StageDesk.Win && searchTypes.Contains(pay.FightType) && !TournamentDesk.IsEventMatch(pay.FightType) ? _realm.Desk<ChestDesk>().Draw() : default;

    private void ReportDeeds(Player player, int type, int hero, bool isWon)
    {
        _realm.Deeds.Report(player, DeedKind.MatchPlayed, hero, detail: type);
        if (isWon)
            _realm.Deeds.Report(player, DeedKind.MatchWon, hero, detail: type);
        if (IsRanked(type))
            _realm.Deeds.Report(player, DeedKind.RankHeld, PlayerRank.GetRank(LadderRules.ShownOf(player.State).Score), detail: type);
    }

    /// <summary>The client's word, so they are only ever shown, never paid for.</summary>
    private static void CountKills(PlayerState state, int type, int heroes, int minions)
    {
        if (type == ManagerMatch.FIGHT_FRIEND_WEAPON)
            return;
        CountsOf(state, type).HeroKills += heroes;
        CountsOf(state, type).MinionKills += minions;
    }

    private static MatchCounts CountsOf(PlayerState state, int type) => IsRanked(type) ? state.Ranked : state.Free;

    private static bool IsRanked(int type) => type is ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_RANK_2V2;
}
