using Runemarch.Server.Storage;

namespace Runemarch.Server;

/// <summary>The server's clock and calendar, and what it has to do later.</summary>
public sealed class Agenda(TimeProvider time, Ledger ledger)
{
    public const int SecondsOfDay = 86400;

    private const int DaysOfWeek = 7;

    /// <summary>Days are counted from a Thursday.</summary>
    private const int DaysSinceMonday = 3;

    private readonly long _start = time.GetTimestamp();

    /// <summary>Days change at the machine's own midnight, so many seconds before that of Greenwich.</summary>
    private readonly long _ahead = (long)time.LocalTimeZone.GetUtcOffset(time.GetUtcNow()).TotalSeconds;

    private readonly PriorityQueue<Appointment, (double Due, long Order)> _waiting = new();
    private long _order;
    private int _countAfterWeeding;

    /// <summary>Seconds since the server's start.</summary>
    public double Now => time.GetElapsedTime(_start).TotalSeconds;

    public DateTimeOffset Date => time.GetUtcNow();

    /// <summary>Seconds since 1970.</summary>
    public long Seconds => Date.ToUnixTimeSeconds();

    /// <summary>Days since 1970.</summary>
    public int Day => DayOf(Seconds);

    /// <summary>Weeks begin on Mondays, for all that takes turns by them.</summary>
    public static int WeekOf(int day) => (day + DaysSinceMonday) / DaysOfWeek;

    public static DayOfWeek WeekdayOf(int day) => (DayOfWeek)((day + DaysSinceMonday + 1) % DaysOfWeek);

    /// <param name="date">Seconds since 1970.</param>
    public int DayOf(long date) => (int)((date + _ahead) / SecondsOfDay);

    /// <summary>In seconds since 1970.</summary>
    public long StartOf(int day) => (long)day * SecondsOfDay - _ahead;

    public long SecondsOfWeekLeft => StartOf((WeekOf(Day) + 1) * DaysOfWeek - DaysSinceMonday) - Seconds;

    public double SecondsOfDayLeft => StartOf(Day + 1) - (double)Date.ToUnixTimeMilliseconds() / 1000;

    /// <summary>
    /// A date that was stored when the clock showed <paramref name="then"/>. If that lies ahead, the clock was wrong: what had happened
    /// counts as now, and what was to come is as far away as it was.
    /// </summary>
    public long SetRight(long date, long then) => Math.Min(date, then) <= Seconds ? date : Math.Max(Seconds, date - (then - Seconds));

    /// <summary>The same for a day.</summary>
    public int SetRight(int day, long then) => DayOf(SetRight(StartOf(day), then));

    /// <summary>When something has happened: it counts as now if the clock was ahead then.</summary>
    public long Past(long date) => Math.Min(date, Seconds);

    /// <summary>When the next entry is due; infinite when there is none.</summary>
    public double NextDue
    {
        get
        {
            while (_waiting.TryPeek(out var first, out var when))
            {
                if (!first.IsCancelled)
                    return when.Due;
                _waiting.Dequeue();
            }
            return double.PositiveInfinity;
        }
    }

    /// <summary>A step of its own, later. It doesn't outlive the server: what must, is stored as a date.</summary>
    public Appointment In(double seconds, Action action)
    {
        var appointment = new Appointment(action, ledger);
        _waiting.Enqueue(appointment, (Now + seconds, _order++));
        ledger.OnUndo(() => appointment.Action = null);
        return appointment;
    }

    /// <summary>The next entry that is due.</summary>
    internal bool TryTake(out Action action)
    {
        Weed();
        if (NextDue <= Now)
        {
            action = _waiting.Dequeue().Action!;
            return true;
        }
        action = static () => { };
        return false;
    }

    /// <summary>Cancelled entries go when the queue has doubled: nobody fills it by making and cancelling them.</summary>
    private void Weed()
    {
        const int few = 1024;
        if (_waiting.Count < few + 2 * _countAfterWeeding)
            return;
        var wanted = _waiting.UnorderedItems.Where(static entry => !entry.Element.IsCancelled).ToArray();
        _waiting.Clear();
        _waiting.EnqueueRange(wanted);
        _countAfterWeeding = wanted.Length;
    }
}

public sealed class Appointment(Action action, Ledger ledger)
{
    /// <summary>A cancelled one waits in the queue until its time, so it lets go of all that it would have needed.</summary>
    internal Action? Action { get; set; } = action;

    public bool IsCancelled => Action is null;

    public void Cancel()
    {
        if (Action is not { } planned)
            return;
        Action = null;
        ledger.OnUndo(() => Action = planned);
    }
}
