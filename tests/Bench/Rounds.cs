using System.Collections.Concurrent;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Lets four friends into match after match, and names the seeds in which somebody is stuck or client and server don't agree.</summary>
internal static class Rounds
{
    public const string Help = """
          rounds COUNT [--seed N] [--at-once N]
            Four whole clients, two matches of any kind, and mishaps between room and result page; after each all must find home. One alone tells every step.
        """;

    public static int Run(int count, int seed, int atOnce)
    {
        Log.Output = static _ => { };
        var tales = new ConcurrentBag<RoundTale>();
        var seeds = Partitioner.Create(Enumerable.Range(seed, count), EnumerablePartitionerOptions.NoBuffering);
        seeds.AsParallel().WithDegreeOfParallelism(atOnce).ForAll(next =>
        {
            var tale = Round.Play(next);
            tales.Add(tale with { Steps = [] });
            // The collector doesn't see how much a client holds outside its own memory, and would wait too long.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            if (count == 1)
                Console.WriteLine(string.Join('\n', tale.Steps));
            if ((tale.Stuck ?? tale.Differs) is { } fault)
                Console.WriteLine($"seed {next}, {tale.Kind}, {(tale.Stuck is null ? "differs" : "stuck")}: {fault}\n");
        });
        var (stuck, differ) = (tales.Count(static tale => tale.Stuck is not null), tales.Count(static tale => tale is { Stuck: null, Differs: not null }));
        Console.WriteLine($"{count} rounds, {stuck} stuck, {differ} differ");
        return stuck + differ == 0 ? 0 : 1;
    }
}
