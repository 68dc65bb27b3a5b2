using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Every hero against every other, from both sides with the same luck, and what came of it as a table.</summary>
internal static class Balance
{
    public const string Help = """
          balance ROUNDS [--seed N]
            Who is too strong? Computers play every hero against every other, ROUNDS times from each side, on half of the cores.
            After a change of content/design build the content (dotnet run --project tools/Content) and run it again with
            the same seed. 4 rounds take seconds and show gross faults; below 40 a pair's figure is mostly luck.
        """;

    private const int LastTurn = 30;

    private sealed record Hero(int Skin, string Name);

    private readonly record struct Played(Hero First, Hero Second, Outcome Outcome)
    {
        /// <summary>As the screen counts them: one for each team.</summary>
        public int Turns => Outcome.SubTurns;

        public Hero? Winner => Outcome.Winner switch { 1 => First, 2 => Second, _ => null };

        public bool Has(Hero hero) => First == hero || Second == hero;
    }

    public static int Run(int rounds, int seed)
    {
        Log.Output = static _ => { };
        var heroes = Heroes();
        var pairs = (from round in Enumerable.Range(0, rounds) from a in heroes from b in heroes where a != b select (round, a, b)).ToList();
        var battles = new Played[pairs.Count];
        Parallel.For(0, pairs.Count, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            var (round, a, b) = pairs[i];
            using var battle = new BattleRun(new Pairing(a.Skin, b.Skin, Luck(seed, round, a.Skin, b.Skin)));
            battles[i] = new Played(a, b, battle.Play());
        });
        Print(heroes, battles, $"balance {rounds} --seed {seed}");
        return 0;
    }

    private static void Print(List<Hero> heroes, Played[] battles, string command)
    {
        Console.WriteLine($"{battles.Length} battles: `{command}`. Rates are parts of the battles that somebody won.");
        Console.WriteLine();
        Console.WriteLine("| Hero | Won | ± | moving first | moving second | Turns | Worst against | Best against |");
        Console.WriteLine("|---|---|---|---|---|---|---|---|");
        foreach (var (hero, own) in heroes.Select(hero => (hero, battles.Where(battle => battle.Has(hero)).ToList())).OrderByDescending(entry => Rate(entry.hero, entry.Item2)))
        {
            var against = heroes.Where(other => other != hero).Select(other => (other.Name, Rate: Rate(hero, own.Where(battle => battle.Has(other))))).OrderBy(static entry => entry.Rate).ToList();
            Console.WriteLine($"| {hero.Name} | {Rate(hero, own):0 %} | {1 / Math.Sqrt(own.Count):0 %}"
                + $" | {Rate(hero, own.Where(battle => battle.First == hero)):0 %} | {Rate(hero, own.Where(battle => battle.Second == hero)):0 %} | {Turns(own, 0.5)}"
                + $" | {against[0].Name} {against[0].Rate:0 %} | {against[^1].Name} {against[^1].Rate:0 %} |");
        }
        var won = battles.Count(static battle => battle.Winner is not null);
        Console.WriteLine();
        Console.WriteLine($"- The side that moves first won {(double)battles.Count(static battle => battle.Outcome.Winner == 1) / won:0.0 %}; {battles.Length - won} battles had no winner.");
        Console.WriteLine($"- Half of the battles are over after {Turns(battles, 0.5)} turns, 9 of 10 last {Turns(battles, 0.05)} to {Turns(battles, 0.95)}. {(double)battles.Count(battle => battle.Turns >= LastTurn) / battles.Length:0 %} go to the last one.");
    }

    private static double Rate(Hero hero, IEnumerable<Played> battles)
    {
        var winners = battles.Select(static battle => battle.Winner).OfType<Hero>().ToList();
        return winners.Count == 0 ? 0 : (double)winners.Count(winner => winner == hero) / winners.Count;
    }

    /// <summary>So many turns are enough for this part of the battles.</summary>
    private static int Turns(IReadOnlyCollection<Played> battles, double part) =>
        battles.Select(static battle => battle.Turns).Order().ElementAt((int)(part * (battles.Count - 1)));

    /// <summary>The same for both sides of a pair.</summary>
    private static int Luck(int seed, int round, int a, int b) => unchecked((((seed * 31) + round) * 1009 + Math.Min(a, b)) * 1009 + Math.Max(a, b));

    private static List<Hero> Heroes()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        return [.. SkinDataPacket.Instance.DataList.Where(static skin => skin is { HeroID: > 0, IndexInHero: 0 }).Select(static skin => new Hero(skin.id, skin.SkinName))];
    }
}
