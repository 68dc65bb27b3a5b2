using System.Diagnostics;

namespace Runemarch.Tests.Players;

/// <summary>Times from a command to its answer, in steps of a hundredth of a millisecond.</summary>
internal sealed class Delays
{
    private readonly int[] _counts = new int[200_000];

    public void AddSince(long timestamp) =>
        Interlocked.Increment(ref _counts[Math.Min(_counts.Length - 1, (int)(Stopwatch.GetElapsedTime(timestamp).TotalMilliseconds * 100))]);

    /// <summary>Milliseconds within which that part of the answers came.</summary>
    public double At(double part)
    {
        var left = (long)(_counts.Sum(static count => (long)count) * part);
        return Math.Max(0, Array.FindIndex(_counts, count => (left -= count) < 0)) / 100.0;
    }

    public double Longest => Array.FindLastIndex(_counts, static count => count > 0) / 100.0;

    public override string ToString() => $"{_counts.Sum()}: median {At(0.5):0.00} ms, 99 % within {At(0.99):0.00} ms";
}
