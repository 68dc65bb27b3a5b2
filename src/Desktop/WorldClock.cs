using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>
/// Seconds since its making, those included in which the machine slept: chests, energy and days go on meanwhile.
/// What .NET measures time with stands still then, except on Windows.
/// </summary>
internal sealed partial class WorldClock
{
    /// <summary>Of the system's clocks the one that counts sleep, by its number.</summary>
    private static readonly int counting = OperatingSystem.IsMacOS() ? 6 : 7;

    private readonly double start = Read();

    public double Seconds => Read() - start;

    private static double Read()
    {
        if (OperatingSystem.IsWindows() || clock_gettime(counting, out var time) != 0)
            return (double)Stopwatch.GetTimestamp() / Stopwatch.Frequency;
        return time.Seconds + time.Nanoseconds / 1e9;
    }

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out TimeValue time);

    private struct TimeValue
    {
        public nint Seconds;
        public nint Nanoseconds;
    }
}
