using System.Collections.Concurrent;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Lets many wanderers loose, and names the seeds of those who meet a fault.</summary>
internal static class Wanders
{
    public const string Help = """
          wander COUNT [--seed N] [--at-once N]
            Whole clients that act at random for 20 minutes each, with cut links, restarts and new days. One alone tells every step.
        """;

    private const double Minutes = 20;

    public static int Run(int count, int seed, int atOnce)
    {
        Log.Output = static _ => { };
        var wanders = new ConcurrentBag<Wander>();
        var seeds = Partitioner.Create(Enumerable.Range(seed, count), EnumerablePartitionerOptions.NoBuffering);
        seeds.AsParallel().WithDegreeOfParallelism(atOnce).ForAll(next =>
        {
            var wander = Wanderer.Walk(next, Minutes);
            wanders.Add(wander);
            // The collector doesn't see how much a client holds outside its own memory, and would wait too long.
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            if (count == 1)
                Console.WriteLine(string.Join('\n', wander.Steps));
            if (wander.Fault is not null)
                Complain(wander);
        });
        var screens = wanders.SelectMany(static wander => wander.Screens).ToHashSet();
        var missed = screens.Except(wanders.SelectMany(static wander => wander.Seen)).ToList();
        if (missed.Count > 0)
            Console.WriteLine($"not seen: {string.Join(", ", missed)}");
        var (stuck, faults) = (wanders.Count(static wander => wander.IsStuck), wanders.Count(static wander => wander.Fault is not null));
        Console.WriteLine($"{count} wanderers, {stuck} stuck, {faults - stuck} errors, {screens.Count - missed.Count} of {screens.Count} screens seen");
        return faults == 0 ? 0 : 1;
    }

    /// <summary>Threads may let a seed take another way the next time, so the whole way is kept.</summary>
    private static void Complain(Wander wander)
    {
        var file = Path.Combine(Directory.CreateDirectory(Path.Combine(ContentFolder.Find(), "..", "wander")).FullName, $"{wander.Seed}.txt");
        File.WriteAllLines(file, wander.Steps);
        Console.WriteLine($"{wander.Fault}\nall steps: {file}\n");
    }
}
