using Runemarch.Server.People;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

// The result: what the clients' rules agree on.
public sealed partial class Battle
{
    private const int Undecided = -1;

    private Appointment? _endLimit;
    private bool _isReleased;

    /// <summary>A client has announced a winner.</summary>
    private bool IsDecided => _heldEnds.Count > 0 || _isReleased;

    /// <summary>
    /// Holds the first announcement back until the others have decided too: their rules may need some seconds more, and a
    /// winner that they don't know yet would look like a fault to them. False when it goes on at once.
    /// </summary>
    private bool AnnounceEnd(Fighter from, Pass pass)
    {
        int winner = (sbyte)pass.Body[0];
        from.HasEnded = true;
        if (winner == Undecided)
            return false;
        from.Winner ??= winner;
        if (_isReleased)
            return false;
        _heldEnds.Add((from, pass.Content.ToArray()));
        _endLimit ??= _realm.Agenda.In(_realm.Options.EndTime, ReleaseEnd);
        if (!_fighters.Exists(static fighter => fighter.IsAwaited))
            ReleaseEnd();
        return true;
    }

    private void ReleaseEnd()
    {
        if (_isReleased)
            return;
        _isReleased = true;
        _endLimit?.Cancel();
        _thinking?.Cancel();
        _search?.Cancel();
        foreach (var (from, content) in _heldEnds)
            Append(from.Player.Id, content);
        // Who doesn't ask for the result in time has gone, but not without it: a cut link saves nobody from a loss.
        _limit?.Cancel();
        _limit = _realm.Agenda.In(_realm.Options.GiveUpTime, () =>
        {
            foreach (var fighter in _fighters.Where(static fighter => !fighter.IsGone))
            {
                _realm.Matches.Count(this, fighter.Player, ResultOf(fighter));
                Release(fighter);
            }
            Close();
        });
    }

    /// <summary>The winning team; 0 for a draw, null when the clients disagree or none has decided.</summary>
    private int? Winner
    {
        get
        {
            int? winner = null;
            foreach (var fighter in _fighters)
            {
                if (fighter.Winner is not { } found)
                    continue;
                if (winner is not null && winner != found)
                    return null;
                winner = found;
            }
            return winner;
        }
    }

    /// <summary>Takes the player out of the finished match. Null while it isn't finished.</summary>
    public MatchResult? TakeResult(Player player)
    {
        // Who gave up needn't wait for the partner's end.
        if (Find(player) is not { IsGone: false } fighter || !(_isReleased || fighter.HasLost || fighter.HasEnded))
            return null;
        var result = ResultOf(fighter);
        Release(fighter);
        player.FinishedStage = SetUp.Stage;
        LeaveIfEmpty();
        return result;
    }

    private MatchResult ResultOf(Fighter fighter)
    {
        if (fighter.HasLost)
            return MatchResult.Loss;
        if (Winner is not { } winner || (!IsShared && _realm.Agenda.Now - _began < _realm.Options.ShortestWin))
            return MatchResult.Void;
        return new MatchResult(winner == 0 ? StageDesk.Draw : winner == fighter.Team ? StageDesk.Win : StageDesk.Lose, Counts: true);
    }

    public int HeroOf(Player player) => Find(player)?.Seat.Hero ?? 0;

    /// <summary>The other side's mean score at the beginning, by which a win is weighed.</summary>
    public int ScoreAgainst(Player player)
    {
        var team = Find(player)?.Team;
        return (int)_fighters.Where(fighter => fighter.Team != team).Select(static fighter => fighter.Score).DefaultIfEmpty(SetUp.AIScore).Average();
    }
}

/// <summary>What a match was for one player. One on which the clients disagree counts for nothing.</summary>
public readonly record struct MatchResult(int WinType, bool Counts)
{
    public static MatchResult Loss => new(StageDesk.Lose, true);

    public static MatchResult Void => new(StageDesk.Draw, false);
}
