using Runemarch.Client.Data;

namespace Runemarch.Server.Stages;

/// <summary>
/// Daily, legend and event stages take turns. Groups whose numbers differ only in the last digit are the levels of one
/// place, and of each kind one place is open at a time.
/// </summary>
public static class StageCalendar
{
    private const int LevelsOfPlace = 10;

    /// <summary>The ids between two numbers, and by what their places take turns. The quest for a legend's weapon changes with its place.</summary>
    private static readonly (int Above, int Below, Func<int, int> TurnOf)[] turns =
    [
        (GameDef.BATTLE_DAILY_STAGEID, GameDef.BATTLE_WEAPON_STAGEID, static day => day),
        (GameDef.BATTLE_WEAPON_STAGEID, GameDef.BATTLE_EVENT_STAGEID, Agenda.WeekOf),
        (GameDef.BATTLE_EVENT_STAGEID, GameDef.BATTLE_HERO_NORMAL_STAGEID, Agenda.WeekOf),
    ];

    /// <param name="day">Days since 1970.</param>
    public static bool HasItsTurn(StageGameData row, int day)
    {
        var (above, below, turnOf) = Array.Find(turns, turn => row.id > turn.Above && row.id < turn.Below);
        if (turnOf is null || row.group == 0)
            return true;
        var places = StageDataPacket.Instance.DataList
            .Where(other => other.id > above && other.id < below && other.group != 0)
            .Select(static other => other.group / LevelsOfPlace).Distinct().Order().ToList();
        return places[turnOf(day) % places.Count] == row.group / LevelsOfPlace;
    }
}
