using Runemarch.Client.Data;

namespace Runemarch.Server.Stages;

/// <summary>
/// Daily, legend and event stages take turns. Groups whose numbers differ only in the last digit are the levels of one
/// place, and of each kind one place is open at a time.
/// </summary>
public static class StageCalendar
{
    private const int LevelsOfPlace = 10;
    private const int DaysOfLegend = 7;

    /// <summary>The ids between two numbers, and for how many days a place stays.</summary>
    private static readonly (int Above, int Below, int Days)[] turns =
    [
        (GameDef.BATTLE_DAILY_STAGEID, GameDef.BATTLE_WEAPON_STAGEID, 1),
        (GameDef.BATTLE_WEAPON_STAGEID, GameDef.BATTLE_EVENT_STAGEID, DaysOfLegend),
        (GameDef.BATTLE_EVENT_STAGEID, GameDef.BATTLE_HERO_NORMAL_STAGEID, 7),
    ];

    /// <param name="now">Seconds since 1970.</param>
    public static long SecondsLeftOfLegend(long now) => DaysOfLegend * Agenda.SecondsOfDay - now % (DaysOfLegend * Agenda.SecondsOfDay);

    /// <param name="day">Days since 1970.</param>
    public static bool HasItsTurn(StageGameData row, int day)
    {
        var (above, below, days) = Array.Find(turns, turn => row.id > turn.Above && row.id < turn.Below);
        if (days == 0 || row.group == 0)
            return true;
        var places = StageDataPacket.Instance.DataList
            .Where(other => other.id > above && other.id < below && other.group != 0)
            .Select(static other => other.group / LevelsOfPlace).Distinct().Order().ToList();
        return places[day / days % places.Count] == row.group / LevelsOfPlace;
    }
}
