using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

// The result: what both sides say. Who has given up or isn't there any more has no say.
public sealed partial class Battle
{
    private const int Undecided = -1;

    private Appointment? _endLimit;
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

    /// <summary>The other side's mean score at the beginning, by which a win is weighed.</summary>
    public int ScoreAgainst(Player player, Func<Fighter, int> scoreOf)
    {
        var team = Find(player)?.Team;
        return (int)_fighters.Where(fighter => fighter.Team != team).Select(scoreOf).DefaultIfEmpty(SetUp.AIScore).Average();
    }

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
        CallLast(_realm.Options.EndTime);
        foreach (var (from, content) in _heldEnds)
            Append(from.Player.Id, content);
        Judge(isLastCall: false);
    }

    /// <summary>The result goes into the books of all in one step: a cut link saves nobody from a loss.</summary>
    private void Judge(bool isLastCall)
    {
        var silent = _fighters.FindAll(static fighter => fighter.IsAwaited && fighter.Player.IsOnline);
        if (_isJudged || (silent.Count > 0 && !isLastCall))
            return;
        if (AwaitsSomebody())
        {
            LetGo();
            return;
        }
        _isJudged = true;
        _endLimit?.Cancel();
        _limit?.Cancel();
        _limit = _realm.Agenda.In(_fighters.Max(fighter => fighter.IsGone ? 0 : fighter.Player.IsOnline ? _realm.Options.GiveUpTime : TimeLeft(fighter)), Dissolve);
        var winner = AgreedWinner(silent);
        foreach (var fighter in _fighters)
        {
            fighter.HasFled |= fighter.IsAwaited && IsLost(fighter);
            Book(fighter, winner is null ? MatchResult.Void : new MatchResult(WinTypeOf(fighter, winner.Value), Counts: true, HasLasted));
        }
        _fighters.ForEach(HandOver);
        foreach (var fighter in _fighters.FindAll(static fighter => fighter.IsGone))
            _realm.Then(() => _realm.Matches.PayOpen(fighter.Player));
    }

    /// <summary>A cut link is no assent: who may still come back is asked then who has won.</summary>
    private bool AwaitsSomebody()
    {
        var away = _fighters.FindAll(fighter => fighter.IsAwaited && !fighter.Player.IsOnline && !IsLost(fighter)
            && !_fighters.Exists(mate => mate.Team == fighter.Team && mate.Winner is not null));
        if (away.Count == 0)
            return false;
        CallLast(away.Max(TimeLeft));
        return true;
    }

    /// <summary>Nobody is kept on the board until somebody whose link is cut has come back, or hasn't: the pay follows.</summary>
    private void LetGo()
    {
        if (_fighters.Exists(fighter => fighter.IsAwaited && !IsAway(fighter)))
            return;
        foreach (var fighter in _fighters.FindAll(static fighter => fighter.TellResult is not null))
            HandOver(fighter, MatchResult.Open);
    }

    /// <summary>Who has come back hears of the named winner only now.</summary>
    private void AskAgain()
    {
        if (_isReleased && !_isJudged && !IsOver)
            CallLast(_realm.Options.EndTime);
    }

    private void CallLast(double wait)
    {
        _endLimit?.Cancel();
        _endLimit = _realm.Agenda.In(wait, () => Judge(isLastCall: true));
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

    /// <summary>Once for each: who gave up has lost at that moment, whatever follows.</summary>
    private void Book(Fighter fighter, MatchResult result)
    {
        if (fighter.Result is not null)
            return;
        // A win is claimed against the computer, or handed over by a friend. A loss stays one.
        if (result.Pays && !_realm.Stages.IsPossible(fighter.Player, _realm.Rules.GetStage(SetUp.Stage)))
            result = result.WinType == StageDesk.Win ? MatchResult.Void : result with { Pays = false };
        var state = fighter.Player.State;
        // Who has won by then may stay away as well.
        if (fighter.HasFled && result is { Counts: true, WinType: StageDesk.Lose })
        {
            result = result with { Pays = false };
            // Whoever comes back to a finished match reads why.
            state.HasFled = true;
        }
        fighter.Result = result;
        // Who was let go may have begun another one.
        if (fighter.Player.Battle == this)
            state.MatchEnergy = 0;
        if (result.Pays)
            state.OpenPays.Add(new OpenPay { Match = SetUp.Name, FightType = SetUp.FightType, Stage = SetUp.Stage, Hero = fighter.Seat.Hero, WinType = result.WinType });
        _realm.Matches.Book(this, fighter.Player, result);
    }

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
}
