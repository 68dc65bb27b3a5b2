using System.Collections.Concurrent;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Lets players pack their heroes evening after evening, and names the seeds of those who found something else the next time.</summary>
internal static class EveningRuns
{
    public const string Help = """
          evenings COUNT [--seed N] [--at-once N]
            Players gain, break, refine, lend and choose, ten evenings each, with restarts, other accounts and second machines in between.
            What was chosen must fight the next match. Ten evenings or fewer tell every step.
        """;

    private const int OfOneLife = 10;

    public static int Run(int count, int seed, int atOnce)
    {
        Log.Output = static _ => { };
        var tales = new ConcurrentBag<EveningsTale>();
        var lives = Partitioner.Create(Enumerable.Range(0, (count + OfOneLife - 1) / OfOneLife), EnumerablePartitionerOptions.NoBuffering);
        lives.AsParallel().WithDegreeOfParallelism(atOnce).ForAll(life =>
        {
            var tale = Evenings.Live(seed + life, Math.Min(OfOneLife, count - life * OfOneLife));
            tales.Add(tale with { Steps = [] });
            // The collector doesn't see how much a client holds outside its own memory, and would wait too long.
            GC.Collect();
            if (count <= OfOneLife)
                Console.WriteLine(string.Join('\n', tale.Steps));
            if (tale.Fault is { } fault)
                Console.WriteLine($"{fault}\n");
        });
        var faults = tales.Count(static tale => tale.Fault is not null);
        Console.WriteLine($"{count} evenings of {tales.Count} players, {faults} of whom lost something");
        return faults == 0 ? 0 : 1;
    }
}
