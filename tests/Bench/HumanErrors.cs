/*
 * Runs two series of simulated human play, first matches and then replayed battles, and counts
 * those that report a fault. Count does the parallel work for both; Run adds up the faults and
 * turns them into the exit code, 0 only if there were none.
 */
using System.Diagnostics;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Matches and recorded battles of players who hesitate, change their minds and shop at any time.</summary>
internal static class HumanErrors
{
    public const string Help = """
          habits COUNT [--seed N] [--at-once N]
            Matches of players who hesitate, change their minds and shop at any time, and half as many battles against
            the computer that are watched again: no match may fall apart, no replay take another course.
        """;

    public static int Run(int count, int seed, int atOnce)
    {
        var complaints = new Complaints();
        var watch = Stopwatch.StartNew();
        var parted = Count(count, atOnce, i => HumanBattles.PlayMatch(seed + i), "match", seed);
        // Half of the matches, rounded up: 5 matches bring 3 replays.
        var replays = (count + 1) / 2;
        var other = Count(replays, atOnce, i => HumanBattles.PlayAndWatch(seed + i), "replay", seed);
        complaints.Print();
        Console.WriteLine($"{count} matches, {parted} fell apart, {replays} replays, {other} took another course, {watch.Elapsed.TotalSeconds:0} s");
        return parted + other == 0 ? 0 : 1;
    }

    private static int Count(int count, int atOnce, Func<int, string> play, string kind, int seed)
    {
        var faults = 0;
        Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = atOnce }, i =>
        {
            // A null or empty text means that nothing went wrong.
            if (play(i) is not { Length: > 0 } fault)
                return;
            Interlocked.Increment(ref faults);
            // The printed number is the seed that was played, so a run with COUNT 1 and this seed
            // repeats the case alone.
            Console.WriteLine($"{kind} {seed + i}: {fault}");
        });
        return faults;
    }
}
