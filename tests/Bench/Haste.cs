/*
 * Plays battles in parallel at 30 frames a second with a strong first side and prints the names
 * whose wins cost the fewest seconds. Run makes two series, one over adventure stages and one over
 * match grounds, and hands each to Measure as a function from battle number to pairing and name.
 * Each parallel body writes just its own slot of the results, which are grouped after all have
 * ended.
 */
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>How soon a battle against the computer can be won: the server counts no wins that come faster.</summary>
internal static class Haste
{
    public const string Help = """
          haste COUNT [--seed N]
            COUNT battles on adventures and as many matches, at the speed of the screen, by a player who has the best runes, plays well
            and never hesitates: the seconds that a win takes where it comes soonest.
        """;

    private const double FrameLength = 1 / 30.0;
    /// <summary>
    /// The limit given to each battle: 108,000 frames of 1/30 s are 3,600 s.
    /// </summary>
    private const int FramesOfAnHour = 108_000;
    private const int PlaysWell = 7;
    private const int Shown = 5;

    /// <summary>26 points: six large ones and seven small ones.</summary>
    private static readonly int[][] runes = [[.. Enumerable.Repeat(303, 6), .. Enumerable.Repeat(2, 7)], [.. Enumerable.Repeat(304, 6), .. Enumerable.Repeat(3, 7)]];

    private static readonly int[] grounds = [101, 102, 103, 104];

    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var roads = Adventures.Roads();
        Measure("stage", count, i => (roads[i % roads.Count].Pairing(seed, i), $"{roads[i % roads.Count].Stage.id}"));
        Measure("match of", count, i =>
        {
            var road = roads[i % roads.Count];
            // As 7 and 11 share no factor, eleven battles in a row meet eleven different skins
            // from 10 to 110: i = 0, 1, 2 give 10, 80, 40.
            return (road.Pairing(seed, i) with { Stage = grounds[i % grounds.Length], SecondSkin = 10 * (1 + i * 7 % 11) }, road.Hero);
        });
        return 0;
    }

    private static void Measure(string kind, int count, Func<int, (Pairing Pairing, string Name)> choose)
    {
        var battles = new (string Name, bool IsWon, double Seconds)[count];
        Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            var (pairing, name) = choose(i);
            using var battle = new BattleRun(pairing with { FirstSkin = pairing.FirstSkin + PlaysWell }) { FrameLength = FrameLength };
            foreach (var hero in battle.Scene.chessFactory.CharList.Where(static unit => unit.isHero() && unit.IsInTeam(1)))
            {
                runes[pairing.Seed % runes.Length].CopyTo(hero.equipRune, 0);
                hero.MarkUpdateCharAbility();
            }
            var outcome = battle.Play(FramesOfAnHour);
            battles[i] = (name, outcome.Winner == 1, outcome.Frames * FrameLength);
        });
        // Time lost in battles without a win counts too: 300, 400 and 500 s with two wins make 600
        // s a win. A name without wins is divided by 1.
        var soonest = battles.GroupBy(static battle => battle.Name)
            .Select(static own => (Name: own.Key, Seconds: own.Sum(static battle => battle.Seconds) / Math.Max(1, own.Count(static battle => battle.IsWon))))
            .OrderBy(static own => own.Seconds).Take(Shown);
        foreach (var (name, seconds) in soonest)
            Console.WriteLine($"{seconds,4:0} s a win  {kind} {name}");
    }
}
