using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Runemarch.Engine;

namespace Runemarch.Tests.Bench;

/// <summary>What the game logs as a fault while thousands of battles run, each kind once with its number.</summary>
internal sealed partial class Complaints
{
    private readonly ConcurrentDictionary<string, int> counts = new();

    public Complaints() => Log.Output = line =>
    {
        if (line.Type is LogType.Error or LogType.Exception or LogType.Assert)
            counts.AddOrUpdate(Numbers().Replace(line.Text, "#") + (line.Trace.Length > 0 ? "\n" + line.Trace : ""), 1, static (_, count) => count + 1);
    };

    public void Print()
    {
        foreach (var (text, count) in counts.OrderByDescending(static entry => entry.Value))
            Console.WriteLine($"logged {count} times: {text}");
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Numbers();
}
