/*
 * Forwards each access to the clock of the world entered on this thread and stores nothing itself.
 * Threads in different worlds read different clocks; with no world entered, an access throws
 * InvalidOperationException.
 */
namespace Runemarch.Engine;

/// <summary>The clocks of the world that is stepping now.</summary>
public static class Time
{
    public static double Now => World.Current.Clock.Now;

    public static double Delta => World.Current.Clock.Delta;

    public static double RealNow => World.Current.Clock.RealNow;

    public static double RealDelta => World.Current.Clock.RealDelta;

    public static int Frame => World.Current.Clock.Frame;

    public static int Ticks => World.Current.Clock.Ticks;

    public static DateTime UtcNow => World.Current.Clock.UtcNow;

    public static DateTime LocalNow => World.Current.Clock.LocalNow;

    public static double Scale
    {
        get => World.Current.Clock.Scale;
        // Negative values are raised to 0: -0.5 reaches the clock as 0.
        set => World.Current.Clock.Scale = Math.Max(0, value);
    }
}
