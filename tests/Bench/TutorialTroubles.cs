/*
 * Walks each chosen tutorial once undisturbed to learn its steps, then runs it again for every
 * combination of step, moment and trouble. Both passes run in parallel through ForAll, and the
 * second starts only when the first is done, because it reads the collected walks. Faults are
 * printed as they occur and counted for the exit code.
 */
using System.Collections.Concurrent;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Every trouble at every step of every tutorial, each in a whole client with a server of its own.</summary>
internal static class TutorialTroubles
{
    public const string Help = """
          troubles [TUTORIAL ...] [TROUBLE ...]
            Clicks, keys, pushes, cut links and restarts at every step of every lesson and screen tutorial: the player must be able to go on.
        """;

    public static int Run(string[] only)
    {
        Log.Output = static _ => { };
        // The same names filter both lists separately. Naming only a trouble therefore runs it on
        // all tutorials.
        var courses = Choose(Course.All(), static course => $"{course.Id}", only);
        var troubles = Choose(Troubles.All, static trouble => trouble.Key, only);
        var walks = new ConcurrentDictionary<Course, IReadOnlyList<string>>();
        var faults = 0;
        ForAll(courses, course =>
        {
            try
            {
                // A walk that throws leaves no entry, so the tutorial counts as one fault and is
                // left out of the runs below, while the others go on.
                walks[course] = Trial.Walk(course);
            }
            catch (InvalidOperationException exception)
            {
                Complain($"{course.Id} without any trouble", exception.ToString());
            }
        });
        // Ten steps and five troubles give 100 runs, as each step is tried both before and at it.
        var runs = (
            from course in courses.Where(walks.ContainsKey)
            from step in Enumerable.Range(0, walks[course].Count)
            from isBetween in new[] { false, true }
            from trouble in troubles
            select (course, moment: new Moment(step, isBetween), trouble)).ToList();
        ForAll(runs, run =>
        {
            if (Trial.Meet(run.course, run.moment, run.trouble.Value) is { } fault)
                Complain($"{run.course.Id}, {run.trouble.Key} {(run.moment.IsBetween ? "before" : "at")} step {run.moment.Step}, {walks[run.course][run.moment.Step]}", fault);
        });
        Console.WriteLine($"{courses.Count} tutorials, {walks.Values.Sum(static walk => walk.Count)} steps, {troubles.Count} troubles: {runs.Count} runs, {faults} faults");
        return faults == 0 ? 0 : 1;

        void Complain(string where, string what)
        {
            // Several threads may complain at once, and a plain increment could lose counts.
            Interlocked.Increment(ref faults);
            Console.WriteLine($"{where}: {what}\n");
        }
    }

    /// <summary>All, when none is named.</summary>
    private static List<T> Choose<T>(IEnumerable<T> all, Func<T, string> name, string[] only)
    {
        // Names that match nothing are ignored, and if none matches, everything is taken.
        var named = all.Where(one => only.Contains(name(one))).ToList();
        return named.Count > 0 ? named : [.. all];
    }

    /// <summary>
    /// Without buffering, a thread takes one item at a time, so a slow run doesn't hold up others
    /// already set aside for it. Returns when all are done.
    /// </summary>
    private static void ForAll<T>(IEnumerable<T> items, Action<T> act) =>
        Partitioner.Create(items, EnumerablePartitionerOptions.NoBuffering).AsParallel().WithDegreeOfParallelism(Environment.ProcessorCount).ForAll(act);
}
