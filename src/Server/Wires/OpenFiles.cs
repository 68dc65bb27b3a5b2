using System.Runtime.InteropServices;

namespace Runemarch.Server.Wires;

/// <summary>
/// The system lets a process hold only so many files open, and each connection is one. A server that had used them up could neither
/// store anything nor let anybody in, so its limits fit under that one.
/// </summary>
internal static partial class OpenFiles
{
    /// <summary>Of the program, the data and the log.</summary>
    private const int OwnFiles = 200;

    /// <summary>What all connections come to where the system is generous.</summary>
    private const int AllConnections = 6000;

    private const int FewestOfAKind = 4;
    private const int KindOnLinux = 7, KindElsewhere = 8;

    /// <summary>At the start the runtime has raised it as far as the system allows.</summary>
    private static readonly long most = ReadLimit();

    /// <summary>This limit's share of the files that there are.</summary>
    public static int Fit(int limit) => (int)Math.Clamp(limit * (most - OwnFiles) / AllConnections, FewestOfAKind, limit);

    private static long ReadLimit()
    {
        if (OperatingSystem.IsWindows() || GetLimit(OperatingSystem.IsLinux() ? KindOnLinux : KindElsewhere, out var limit) != 0)
            return int.MaxValue;
        return (long)Math.Min(limit.Now, int.MaxValue);
    }

    [LibraryImport("libc", EntryPoint = "getrlimit")]
    private static partial int GetLimit(int kind, out Limit limit);

    private struct Limit
    {
        public ulong Now;
        public ulong Highest;
    }
}
