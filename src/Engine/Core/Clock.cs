namespace Runemarch.Engine;

/// <summary>The clocks of one world. They stand still within a frame and move only when the host steps.</summary>
public sealed class Clock
{
    /// <summary>A frame adds at most this much to the scaled clock, so that animations go on after a stall instead of jumping.</summary>
    public double LongestStep { get; set; } = 0.25;

    public double Scale { get; set; } = 1;

    /// <summary>Scaled seconds since start-up.</summary>
    public double Now { get; private set; }

    /// <summary>Scaled length of this frame.</summary>
    public double Delta { get; private set; }

    public double RealNow { get; private set; }

    public double RealDelta { get; private set; }

    /// <summary>1 in the first frame; 0 means "never".</summary>
    public int Frame { get; private set; }

    /// <summary>Real milliseconds in 32 bits; wraps, so take differences in 32-bit arithmetic.</summary>
    public int Ticks => unchecked((int)(long)(RealNow * 1000.0 + TicksAtStart));

    public long TicksAtStart { get; set; }

    /// <summary>UTC at start-up; a test sets it as it likes.</summary>
    public DateTime UtcAtStart { get; set; } = DateTime.UnixEpoch.AddYears(56);

    public DateTime UtcNow => UtcAtStart.AddTicks((long)(RealNow * TimeSpan.TicksPerSecond));

    public TimeZoneInfo TimeZone { get; set; } = TimeZoneInfo.Utc;

    public DateTime LocalNow => TimeZoneInfo.ConvertTimeFromUtc(UtcNow, TimeZone);

    public void Advance(double dt)
    {
        RealDelta = dt;
        RealNow += dt;
        Delta = Math.Min(dt, LongestStep) * Scale;
        Now += Delta;
        Frame++;
    }
}
