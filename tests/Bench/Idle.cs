/*
 * Lets a player who does nothing fight on every road and counts how often he wins all the same.
 * Run joins the stages with the pairings from Matches into one list of names and pairing
 * functions, plays each entry the same number of times in parallel, and sorts the rates. The
 * highest rate alone decides the exit code.
 */
using System.Globalization;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>How often each stage is won by somebody who does nothing.</summary>
internal static class Idle
{
    public const string Help = """
          idle ROUNDS [--seed N]
            Somebody who only ends turns goes to every adventure, challenge, daily stage and event ROUNDS times, and meets each of the computer's
            heroes on each match ground as often. None may be won in more than 15 % of them.
        """;

    private const double Most = 0.15;

    /// <summary>Nobody meets him but at practice.</summary>
    private const int StrawSam = 105;

    public static int Run(int rounds, int seed)
    {
        var roads = Adventures.Roads().Concat(Adventures.Places())
            .Select(road => (Name: $"{road.Stage.id} {road.Stage.name}", Pairing: (Func<int, Pairing>)(i => road.Pairing(seed, i))))
            .Concat(Matches(seed)).ToList();
        var wins = new int[roads.Count];
        // One flat loop over all battles: with 20 rounds, i = 45 belongs to entry 45 / 20 = 2. The
        // pairing gets the running number 45, not the round within the entry.
        Parallel.For(0, roads.Count * rounds, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            using var battle = new BattleRun(roads[i / rounds].Pairing(i)) { Think = static _ => false };
            if (battle.Play().Winner == 1)
                Interlocked.Increment(ref wins[i / rounds]);
        });
        // Wins are matched to roads by position, so both must keep their order until here. Sorting
        // puts the worst entry at index 0, which the last lines rely on.
        var rates = roads.Zip(wins, (road, won) => (road.Name, Rate: (double)won / rounds)).OrderByDescending(static entry => entry.Rate).ToList();
        foreach (var (name, rate) in rates.Where(static entry => entry.Rate > 0))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{rate * 100,3:0} %  {name}"));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"worst: {rates[0].Name} {rates[0].Rate * 100:0} %, on average {rates.Average(static entry => entry.Rate) * 100:0.0} %"));
        // Exactly 15 % still passes.
        return rates[0].Rate > Most ? 1 : 0;
    }

    /// <summary>Every hero takes turns at doing nothing before each that the computer plays, clumsy and crafty ones too.</summary>
    private static IEnumerable<(string Name, Func<int, Pairing> Pairing)> Matches(int seed) =>
        from road in Adventures.Grounds()
        from foe in Battles.Skins(everyLevel: true).Where(static skin => skin != StrawSam)
        select ($"{road.Stage.id} {road.Stage.name}, against skin {foe}", (Func<int, Pairing>)(i => road.Pairing(seed, i) with { SecondSkin = foe }));
}
