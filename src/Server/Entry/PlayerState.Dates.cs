using Runemarch.Server.Tournaments;

namespace Runemarch.Server.People;

// The clock may jump: a machine's date was wrong for an evening, or the network sets it right a minute after the start.
public sealed partial class PlayerState
{
    /// <summary>When the player was last known to be here, in seconds since 1970.</summary>
    public long SeenAt { get; set; }

    /// <summary>Every date that is kept of a player is named here. If the clock was ahead, they all come back with it. True if it was.</summary>
    internal bool SetDatesRight(Agenda agenda)
    {
        var then = Math.Max(SeenAt, agenda.StartOf(Today.Day));
        SeenAt = agenda.Seconds;
        if (then <= SeenAt)
            return false;
        Created = agenda.SetRight(Created, then);
        EnergyAt = agenda.SetRight(EnergyAt, then);
        Chests.Done = agenda.SetRight(Chests.Done, then);
        CardTable.NextGame = agenda.SetRight(CardTable.NextGame, then);
        MayJoinGuildAt = agenda.SetRight(MayJoinGuildAt, then);
        ReplayShared = agenda.SetRight(ReplayShared, then);
        BattlesTook = agenda.SetRight(BattlesTook, then);
        Today.Day = agenda.SetRight(Today.Day, then);
        foreach (var calendar in Calendars.Values)
            calendar.TakenOn = agenda.SetRight(calendar.TakenOn, then);
        // A round that hasn't begun yet is the one that runs.
        if (Run is not null && Tournament.Find(Run.Group, agenda) is { } joined)
            Run.Ends = Math.Min(Run.Ends, joined.Ends);
        foreach (var (group, entries) in Entries)
            entries.Ends = Math.Min(entries.Ends, Tournament.Find(group, agenda)?.Ends ?? entries.Ends);
        foreach (var days in new[] { Quests.DealtOn, Hall.TakenOn })
        {
            foreach (var (key, day) in days.ToArray())
                days[key] = agenda.SetRight(day, then);
        }
        return true;
    }
}
