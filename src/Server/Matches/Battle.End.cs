using Runemarch.Client.Net;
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
        // Who doesn't ask for the result in time has gone.
        _limit?.Cancel();
        _limit = _realm.Agenda.In(_realm.Options.GiveUpTime, () =>
        {
            foreach (var fighter in _fighters)
                Release(fighter);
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

    /// <summary>Takes the player out of the finished match. Null while it isn't finished; else the result for this player.</summary>
    public int? TakeResult(Player player)
    {
        if (Find(player) is not { IsGone: false } fighter || !(_isReleased || fighter.HasLost || fighter.HasEnded))
            return null;
        // Who gave up needn't wait for the partner's end.
        var winner = _isReleased ? Winner : fighter.HasLost ? OtherTeam(fighter.Team) : 0;
        Release(fighter);
        player.FinishedStage = SetUp.Stage;
        LeaveIfEmpty();
        return winner is null or 0 ? 0 : winner == fighter.Team ? StageDesk.Win : StageDesk.Lose;
    }

    private static int OtherTeam(int team) => team == 1 ? 2 : 1;

    public int HeroOf(Player player) => Find(player)?.Seat.Hero ?? 0;

    /// <summary>The other side's mean score, by which a win is weighed.</summary>
    public int ScoreAgainst(Player player)
    {
        var team = Find(player)?.Team;
        var scores = _fighters.Where(fighter => fighter.Team != team)
            .Select(fighter => MatchPushes.LadderOf(fighter.Player.State, SetUp.FightType).Score)
            .DefaultIfEmpty(SetUp.AIScore);
        return (int)scores.Average();
    }
}
