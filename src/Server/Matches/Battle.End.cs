using Runemarch.Client.Net;
using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

// The result is what both sides' clients report. Players who have given up or have gone aren't asked.
public sealed partial class Battle
{
    private const int Undecided = -1;

    private Appointment? _endLimit;
    private double _lastWordDue;
    private bool _isReleased;
    private bool _isJudged;

    /// <summary>A client has announced a winner.</summary>
    private bool IsDecided => _heldEnds.Count > 0 || _isReleased;

    /// <summary>Nobody beats the computer in less, and nobody is paid for less.</summary>
    private bool HasLasted => _realm.Agenda.Now - _began >= _realm.Options.ShortestWin;

    /// <summary>
    /// Takes the player out of the finished match and tells the result: now, or when the other side has been heard. False when the
    /// player's match isn't finished. Whose link was cut meanwhile asks again.
    /// </summary>
    public bool AskResult(Player player, Action<MatchResult> tell)
    {
        if (Find(player) is not { IsGone: false } fighter || !(fighter.HasLost || IsDecided))
            return false;
        fighter.TellResult = tell;
        HandOver(fighter);
        FollowEnd();
        return true;
    }

    public int HeroOf(Player player) => Find(player)?.Seat.Hero ?? 0;

    /// <summary>When the match began.</summary>
    public int ScoreOf(Player player) => Find(player)?.Score ?? 0;

    /// <summary>The player's result is still to come, also when the player has gone on to something else.</summary>
    public bool Owes(Player player) => Find(player) is { Result: null };

    /// <summary>
    /// Holds an announcement back until the others have decided too: their rules may need some seconds more, and a winner that
    /// they don't know yet would look like a fault to them.
    /// </summary>
    private void AnnounceEnd(Fighter from, Pass pass)
    {
        int winner = (sbyte)pass.Body[0];
        from.HasEnded = true;
        if (winner != Undecided)
            from.Winner = winner;
        if (winner == Undecided || _isReleased)
            Append(from.Player.Id, pass.Content);
        else
            _heldEnds.Add((from, pass.Content.ToArray()));
        // To leave a battle that isn't decided is to give it up.
        if (winner == Undecided)
            Surrender(from);
        FollowEnd();
    }

    private void FollowEnd()
    {
        if (!IsDecided)
            return;
        _endLimit ??= _realm.Agenda.In(_realm.Options.EndTime, ReleaseEnd);
        if (_isReleased)
            Judge(isLastCall: false);
        else if (!_fighters.Exists(fighter => fighter.IsAwaited && !IsAway(fighter)))
            ReleaseEnd();
    }

    private void ReleaseEnd()
    {
        _isReleased = true;
        _thinking?.Cancel();
        _search?.Cancel();
        _lastWordDue = _realm.Agenda.Now + _realm.Options.GiveUpTime + _realm.Options.EndTime;
        CallLast(_realm.Options.EndTime);
        foreach (var (from, content) in _heldEnds)
            Append(from.Player.Id, content);
        Judge(isLastCall: false);
    }

    /// <summary>The result goes into the books of all in one step: a cut link saves nobody from a loss.</summary>
    private void Judge(bool isLastCall)
    {
        var silent = _fighters.FindAll(static fighter => fighter is { IsAwaited: true, IsAbsent: false });
        if (_isJudged || (silent.Count > 0 && !isLastCall))
            return;
        if (AwaitsSomebody())
        {
            ExpectEnd(AgreedWinner(silent));
            LetGo();
            return;
        }
        _isJudged = true;
        _fighters.ForEach(fighter => fighter.HeardAt = _realm.Agenda.Now);
        _endLimit?.Cancel();
        AwaitRest();
        var winner = AgreedWinner(silent);
        foreach (var fighter in _fighters)
        {
            fighter.HasFled |= fighter.IsAwaited && IsLost(fighter);
            Book(fighter, winner is null ? MatchResult.Void : new MatchResult(WinTypeOf(fighter, winner.Value), Counts: true, HasLasted));
        }
        _fighters.ForEach(HandOver);
        foreach (var fighter in _fighters.FindAll(static fighter => fighter.IsGone))
            _realm.Then(() => _realm.Results.PayOpen(fighter.Player));
    }

    /// <summary>
    /// The result stands, but a player who was away first plays the battle to its end. That may take long; so each player who has been silent
    /// for too long is sent home.
    /// </summary>
    private void AwaitRest()
    {
        if (IsOver || !_isJudged)
            return;
        _limit?.Cancel();
        if (_fighters.Where(static fighter => !fighter.IsGone).MinBy(EndOfRest) is { } next)
            _limit = _realm.Agenda.In(Math.Max(0, EndOfRest(next) - _realm.Agenda.Now), () => SendHome(next));
    }

    /// <summary>A player whose absence has decided the match may still come back to see the end.</summary>
    private double EndOfRest(Fighter fighter) => Math.Max(fighter.HeardAt, fighter.AbsentSince ?? 0) + _realm.Options.GiveUpTime;

    private void SendHome(Fighter fighter)
    {
        if (!fighter.IsAbsent)
        {
            fighter.Send(MatchPushes.Leave(ManagerMatch.LEAVE_BATTLE_DONE));
            MatchDesk.TellEnd(fighter.Player);
        }
        Release(fighter);
        LeaveIfEmpty();
        AwaitRest();
    }

    /// <summary>Absent players who may still come back are waited for, since they could name another winner.</summary>
    private bool AwaitsSomebody()
    {
        var away = _fighters.FindAll(fighter => fighter is { IsAwaited: true, IsAbsent: true } && !IsLost(fighter)
            && !_fighters.Exists(mate => mate.Team == fighter.Team && mate.Winner is not null));
        if (away.Count == 0 || _realm.Agenda.Now >= _lastWordDue)
            return false;
        CallLast(away.Max(TimeLeft));
        return true;
    }

    /// <summary>The players who have reported go home while an absent one is waited for; their pay follows.</summary>
    private void LetGo()
    {
        if (_fighters.Exists(fighter => fighter.IsAwaited && !IsAway(fighter)))
            return;
        foreach (var fighter in _fighters.FindAll(static fighter => fighter.TellResult is not null))
        {
            fighter.IsPromised = true;
            HandOver(fighter, MatchResult.Open);
        }
    }

    /// <summary>A player who has come back learns only now that a winner was named, and gets some time to report one.</summary>
    private void AskAgain()
    {
        if (_isReleased && !_isJudged && !IsOver)
            CallLast(_realm.Options.EndTime);
    }

    /// <summary>A link that comes and goes puts it off for as long as one absence may last, and no longer.</summary>
    private void CallLast(double wait)
    {
        _endLimit?.Cancel();
        _endLimit = _realm.Agenda.In(Math.Clamp(_lastWordDue - _realm.Agenda.Now, 0, wait), () => Judge(isLastCall: true));
    }

    /// <summary>The winning team, 0 for a draw. Null when they disagree, or a side that still plays has said nothing.</summary>
    private int? AgreedWinner(List<Fighter> silent)
    {
        var heard = _fighters.FindAll(static fighter => fighter is { HasLost: false, Winner: not null });
        var isUnopposed = silent.TrueForAll(one => one.MissedHalfTurn >= _halfTurn - 1 || heard.Exists(mate => mate.Team == one.Team));
        var isPossible = HasLasted || (HasHumans(1) && HasHumans(2));
        return isUnopposed && isPossible && heard.Select(static fighter => fighter.Winner).Distinct().ToArray() is [var winner] ? winner : null;
    }

    private static int WinTypeOf(Fighter fighter, int winner) => winner == 0 ? StageDesk.Draw : winner == fighter.Team ? StageDesk.Win : StageDesk.Lose;

    /// <summary>The last of a side leaves the win to the other one, even if clients there have just found something else.</summary>
    private void BookFarewell(Fighter fighter)
    {
        Book(fighter, new MatchResult(StageDesk.Lose, Counts: true, HasLasted && _halfTurn >= BattlePace.FirstPaidFarewell));
        if (_fighters.Exists(mate => mate.Team == fighter.Team && !mate.HasLost))
            return;
        foreach (var opponent in _fighters.FindAll(other => other.Team != fighter.Team && !other.HasLost))
            Book(opponent, new MatchResult(StageDesk.Win, Counts: true, HasLasted));
    }

    /// <summary>Once for each fighter: a player who gave up has lost at that moment, whatever follows.</summary>
    private void Book(Fighter fighter, MatchResult result)
    {
        if (fighter.Result is not null)
            return;
        // A player who was sent home early may be in another battle by now; its energy isn't ours.
        if (fighter.Player.Battle == this)
            fighter.Player.State.MatchEnergy = 0;
        ExpectNothing(fighter);
        // Staying away counts as flight only for the losers.
        fighter.Result = result.Counts ? _realm.Results.Book(fighter.Player, OutcomeOf(fighter, result, fighter.HasFled && result.WinType == StageDesk.Lose)) : result;
    }

    /// <summary>
    /// What will be booked if the server ends while an absent player is waited for: the others' result. The absent player doesn't lose then,
    /// having no match any more to come back to.
    /// </summary>
    private void ExpectEnd(int? winner)
    {
        foreach (var fighter in _fighters.Where(static fighter => fighter.Result is null))
        {
            ExpectNothing(fighter);
            if (winner is { } team && !(fighter.IsAwaited && WinTypeOf(fighter, team) == StageDesk.Lose))
                Expect(fighter, new MatchResult(WinTypeOf(fighter, team), Counts: true, HasLasted));
        }
    }

    private void Expect(Fighter fighter, MatchResult result, bool isFlight = false) => fighter.Player.State.OpenMatches.Add(OutcomeOf(fighter, result, isFlight));

    private void ExpectNothing(Fighter fighter)
    {
        if (fighter.Player.Glance.OpenMatches.Count > 0)
            fighter.Player.State.OpenMatches.RemoveAll(match => match.Match == SetUp.Name);
    }

    private MatchOutcome OutcomeOf(Fighter fighter, MatchResult result, bool isFlight) => new()
    {
        Match = SetUp.Name,
        FightType = SetUp.FightType,
        Stage = SetUp.Stage,
        Hero = fighter.Seat.Hero,
        WinType = result.WinType,
        IsPaid = result.Pays && !isFlight,
        IsFlight = isFlight,
        ScoreAgainst = ScoreAgainst(fighter, static other => other.Score),
        DuelScoreAgainst = ScoreAgainst(fighter, static other => other.DuelScore),
    };

    /// <summary>The other side's mean score at the beginning, by which a win is weighed.</summary>
    private int ScoreAgainst(Fighter fighter, Func<Fighter, int> scoreOf) =>
        (int)_fighters.Where(other => other.Team != fighter.Team).Select(scoreOf).DefaultIfEmpty(SetUp.AIScore).Average();

    private void HandOver(Fighter fighter)
    {
        if (fighter is { Result: { } result, TellResult: not null })
            HandOver(fighter, result);
    }

    private void HandOver(Fighter fighter, MatchResult result)
    {
        var tell = fighter.TellResult!;
        fighter.TellResult = null;
        fighter.Player.State.FinishedStage = SetUp.Stage;
        _realm.Then(() => tell(result));
        Release(fighter);
        LeaveIfEmpty();
    }
}

/// <summary>What a match was for one player. One on which the sides don't agree counts for nothing; one that hardly began pays nothing.</summary>
public readonly record struct MatchResult(int WinType, bool Counts, bool Pays)
{
    public static MatchResult Void => new(StageDesk.Draw, Counts: false, Pays: false);

    /// <summary>Not known yet: somebody who could object is away.</summary>
    public static MatchResult Open => new(StageDesk.Draw, Counts: false, Pays: false) { IsOpen = true };

    public bool IsOpen { get; private init; }

    /// <summary>What it has changed on the ladder that everybody sees.</summary>
    public int Points { get; init; }
}
