using Runemarch.Client.Data;
using Runemarch.Server.People;

namespace Runemarch.Server.Stages;

/// <summary>
/// The server plays no battle: who fights the computer only says how it ended, and friends can let each other win. What that brings has the
/// bounds that playing has: nobody gets more than a fast player could win, or anything for leaving early.
/// </summary>
public static class BattlePace
{
    /// <summary>A player who gives up before this turn gets nothing: half of all battles are decided by then.</summary>
    public const int FirstPaidFarewell = 12;

    /// <summary>Time that a player has saved up, for some quick wins in a row.</summary>
    private const int MostSaved = 300;

    /// <summary>
    /// Seconds from one end to the next. With the way between them the quickest stage takes a fast player with the best runes 36, and the
    /// quickest match 110: the benchmark's "haste" measures them. Energy bounds stages too.
    /// </summary>
    private const int OfStage = 30, OfMatch = 75;

    /// <summary>Takes the battle's time from what the player has saved. False when there isn't enough: so fast is nobody.</summary>
    public static bool Allows(PlayerState state, StageGameData? row, long now)
    {
        var needed = row is { ap: > 0 } ? OfStage : OfMatch;
        // A clock that was wrong for a while costs nobody a win.
        var saved = state.BattlesTook > now ? MostSaved : Math.Min(MostSaved, now - state.BattlesTook);
        if (saved < needed)
            return false;
        state.BattlesTook = now - saved + needed;
        return true;
    }
}
