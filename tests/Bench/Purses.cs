using Runemarch.Client.Data;
using Runemarch.Server.Stages;

namespace Runemarch.Tests.Bench;

/// <summary>Finds the coins that make each adventure, challenge, daily stage, event and match against computers as hard as its place asks, after heroes have changed.</summary>
internal static class Purses
{
    public const string Help = """
          purses ROUNDS [--seed N]
            The coins in stage.xml with which a player of usual skill wins each of those stages as often as it should. Stages that are
            within 10 in 100 of that keep theirs.
        """;

    private const int Step = 100;
    private const int Most = 1400;
    private const int Usual = 300;
    private const double Fair = 0.1;

    /// <summary>The third stages of heroes who come in the first days, when nobody knows the game yet: Corin, Pim and Ansa.</summary>
    private static readonly int[] firstThirds = [4023, 4033, 4053];
    private const double FirstThirdRate = 0.8;
    private const double ChallengeRate = 0.45;

    /// <summary>A level's three stages, from easy to hard.</summary>
    private static readonly double[][] rates = [[0.97, 0.85, 0.62], [0.92, 0.72, 0.5], [0.86, 0.66, 0.48]];

    /// <summary>Of a daily place or an event, by its level.</summary>
    private static readonly double[] placeRates = [0.92, 0.7, 0.5];

    /// <summary>Of a match against computers, by its level.</summary>
    private static readonly double[] matchRates = [0.97, 0.65, 0.45];

    public static int Run(int rounds, int seed)
    {
        var roads = Adventures.Roads().Concat(Adventures.Places()).Concat(Adventures.Matches()).ToList();
        var found = new string[roads.Count];
        Parallel.For(0, roads.Count, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i => found[i] = Fit(roads[i], rounds, seed));
        foreach (var line in found.Where(static line => line.Length > 0))
            Console.WriteLine(line);
        return 0;
    }

    private static string Fit(Adventures.Road road, int rounds, int seed)
    {
        var wanted = WantedOf(road.Stage);
        var present = RateWith(road, road.Stage.money_f - road.Stage.money, rounds, seed);
        if (Math.Abs(present - wanted) <= Fair)
            return "";
        // What the player has more than the opponent, in steps: more of it wins more often.
        var (low, high) = (-Most / Step, Most / Step);
        while (low < high)
        {
            var middle = (int)Math.Floor((low + high) / 2.0);
            if (RateWith(road, middle * Step, rounds, seed) < wanted)
                low = middle + 1;
            else
                high = middle;
        }
        var rate = RateWith(road, low * Step, rounds, seed + 1);
        var (own, other) = PursesWith(low * Step);
        return $"{road.Stage.id} money_f=\"{own}\" money=\"{other}\" wins {rate * 100:0} % instead of {present * 100:0} %, wanted {wanted * 100:0} %";
    }

    /// <summary>Who lags behind still has what every stage gives.</summary>
    private static (int Own, int Other) PursesWith(int lead) => (Usual + Math.Max(0, lead), Usual + Math.Max(0, -lead));

    private static double WantedOf(StageGameData stage) => stage.id switch
    {
        _ when firstThirds.Contains(stage.id) => FirstThirdRate,
        < Adventures.FirstStage => placeRates[stage.event_difficulty],
        >= GameDef.BATTLE_1V1_AI_1 => matchRates[(stage.id - GameDef.BATTLE_1V1_AI_1) / StageKinds.LineUps],
        >= Adventures.FirstChallenge => ChallengeRate,
        _ => rates[stage.event_difficulty][(stage.sortid - 1) % 3],
    };

    /// <summary>Rows are shared by all battles, but only one search reads this one.</summary>
    private static double RateWith(Adventures.Road road, int lead, int rounds, int seed)
    {
        (road.Stage.money_f, road.Stage.money) = PursesWith(lead);
        var wins = 0;
        for (var round = 0; round < rounds; round++)
        {
            using var battle = Adventures.Start(road, seed, round);
            wins += battle.Play().Winner == 1 ? 1 : 0;
        }
        return (double)wins / rounds;
    }
}
