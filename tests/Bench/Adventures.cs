using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Server.Stages;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>How often a player of usual skill wins each stage of each hero's adventure.</summary>
internal static class Adventures
{
    public const string Help = """
          adventures ROUNDS [--seed N]
            A player of usual skill fights every stage of every hero's adventure, and its challenge, ROUNDS times; a table says how often it wins.
            A beginner does the same with the first three stages of all, and every hero with matches against computers and legends.
        """;

    public const int FirstStage = 4000;
    private const int LastStage = 9999;
    public const int FirstChallenge = 16000;
    private const int LastChallenge = 16999;

    /// <summary>Who begins has Corin and nobody else, and plays no better than the computer's beginners.</summary>
    private static readonly int[] firstOfAll = [4021, 4022, 4023];
    private const int CorinTheBeginner = 24;

    /// <summary>From this place in the order on, a hero is only announced.</summary>
    private const int FirstAnnounced = 50;

    /// <summary>A stage with the hero who walks it, or with several who take turns.</summary>
    public sealed record Road(StageGameData Stage, int[] Skins, string Hero)
    {
        /// <summary>Neighbouring seeds begin with nearly the same draws, so they are stirred.</summary>
        public Pairing Pairing(int seed, int round) =>
            new(Skins[round % Skins.Length], Stage.showboss[0], (int)(unchecked(((uint)seed * 100_003 + (uint)round) * 2_654_435_761) >> 1), Stage.id, IsPlayer: true);
    }

    public static List<Road> Roads()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        return [..
            from stage in StageDataPacket.Instance.DataList
            where stage.id is (>= FirstStage and <= LastStage) or (>= FirstChallenge and <= LastChallenge) && stage.ifopen != StageGameData.STAGE_ACTIVE_STAGE_BUY
            let skin = SkinDataPacket.Instance.GetHeroSkin(stage.needhero[0], 0)!
            orderby skin.id, stage.id >= FirstChallenge, stage.event_difficulty, stage.sortid
            select new Road(stage, [skin.id], skin.SkinName)];
    }

    /// <summary>Daily places and events, to which any hero may go: all do.</summary>
    public static List<Road> Places() => Places(static stage => stage is (> 1000 and < 2000) or (> 3000 and < FirstStage));

    /// <summary>Against the computer, beside one of its heroes.</summary>
    public static List<Road> Matches() => Places(static stage => stage is >= GameDef.BATTLE_1V1_AI_1 and < GameDef.BATTLE_1V1_AI_3 + StageKinds.LineUps);

    /// <summary>Where players meet, one against one.</summary>
    public static List<Road> Grounds() => Places(static stage => stage is > 100 and < 105);

    private static List<Road> Places(Func<int, bool> isWanted)
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        int[] skins = [.. HeroDataPacket.Instance.DataList.Where(static hero => hero.Sort < FirstAnnounced).Select(static hero => SkinDataPacket.Instance.GetHeroSkin(hero.id, 0)!.id)];
        return [.. StageDataPacket.Instance.DataList.Where(stage => isWanted(stage.id)).Select(stage => new Road(stage, skins, "anybody"))];
    }

    public static int Run(int rounds, int seed)
    {
        var complaints = new Complaints();
        var roads = Roads();
        var outcomes = new Outcome[roads.Count * rounds];
        Parallel.For(0, outcomes.Length, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            using var battle = new BattleRun(roads[i / rounds].Pairing(seed, i));
            outcomes[i] = battle.Play();
        });
        var rates = outcomes.Chunk(rounds).Select(static own => own.Average(static outcome => outcome.Winner == 1 ? 1.0 : 0)).ToList();

        Console.WriteLine($"`adventures {rounds} --seed {seed}`: won, in percent, stage by stage.");
        Console.WriteLine("\n| Hero | Easy | Normal | Hard | Challenge |\n|---|---|---|---|---|");
        foreach (var hero in roads.Zip(rates).GroupBy(static entry => entry.First.Hero))
        {
            var levels = hero.GroupBy(static entry => (entry.First.Stage.id >= FirstChallenge, entry.First.Stage.event_difficulty), static entry => $"{entry.Second * 100:0}");
            Console.WriteLine($"| {hero.Key} | {string.Join(" | ", levels.Select(static level => string.Join(", ", level)))} |");
        }
        Console.WriteLine($"\nHalf of the battles are over after {outcomes.Select(static outcome => outcome.SubTurns).Order().ElementAt(outcomes.Length / 2)} turns;"
            + $" {outcomes.Count(static outcome => outcome.Winner is not (1 or 2))} of {outcomes.Length} have no winner.");
        var beginner = roads.Where(static road => firstOfAll.Contains(road.Stage.id)).Select(road => Begin(road with { Skins = [CorinTheBeginner] }, rounds, seed)).ToList();
        Console.WriteLine($"\nA beginner wins the first three stages of all {string.Join(", ", beginner.Select(static stage => $"{stage.Wins * 100:0}"))} times in 100."
            + $" The worst turn costs {string.Join(", ", beginner.Select(static stage => $"{stage.Loss * 100:0}"))} % of the hero's life on average.");
        Tell("Matches against computers", Matches(), static stage => stage / StageKinds.LineUps, rounds, seed);
        Tell("Legends alone", Places(static stage => stage is > 2000 and < 3000), static stage => stage, rounds, seed);
        complaints.Print();
        return 0;
    }

    /// <param name="level">Stages of one level are told as one.</param>
    private static void Tell(string kind, List<Road> roads, Func<int, int> level, int rounds, int seed)
    {
        var wins = roads.GroupBy(road => level(road.Stage.id), road => Try(road, rounds, seed)).Select(static stages => Mean([.. stages])).ToList();
        Console.WriteLine($"\n{kind} are won {Percent(Enumerable.Average)} times in 100, and by the hero to whom they come hardest {Percent(Enumerable.Min)} times.");

        string Percent(Func<IEnumerable<double>, double> choose) => string.Join(", ", wins.Select(heroes => $"{choose(heroes) * 100:0}"));
    }

    private static double[] Mean(List<double[]> stages) => [.. stages[0].Select((_, hero) => stages.Average(wins => wins[hero]))];

    /// <summary>How often each hero wins, beside the stage's partner where there is one.</summary>
    private static double[] Try(Road road, int rounds, int seed)
    {
        var wins = new int[road.Skins.Length];
        Parallel.For(0, wins.Length * rounds, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            using var battle = Start(road, seed, i);
            if (battle.Play().Winner == 1)
                Interlocked.Increment(ref wins[i % wins.Length]);
        });
        return [.. wins.Select(won => (double)won / rounds)];
    }

    public static BattleRun Start(Road road, int seed, int round)
    {
        var pairing = road.Pairing(seed, round);
        return new BattleRun(road.Stage.showboss is [var partner, > 0 and var first, var second] ? pairing with { FirstPartner = partner, SecondSkin = first, SecondPartner = second } : pairing);
    }

    /// <summary>How often the stage is won, and what share of its life the hero loses in the worst turn of a battle.</summary>
    private static (double Wins, double Loss) Begin(Road road, int rounds, int seed)
    {
        var battles = new (bool IsWon, double Loss)[rounds];
        Parallel.For(0, rounds, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
        {
            using var battle = new BattleRun(road.Pairing(seed, i));
            var hero = battle.Scene.chessFactory.CharList.First(static unit => unit.isHero() && unit.IsInTeam(1));
            var (turn, most, worst) = (0, 0, 0);
            while (battle.Scene.CurBattleState > PhaseState.SetCamera)
            {
                battle.Step();
                var life = hero.isDead ? 0 : hero.hpBase;
                most = turn == BattleGlobal.Instance.CurSubTurnNumber ? Math.Max(most, life) : life;
                turn = BattleGlobal.Instance.CurSubTurnNumber;
                worst = Math.Max(worst, most - life);
            }
            battles[i] = (battle.Scene.CurBattleResult == 1, (double)worst / hero.maxHp);
        });
        return (battles.Average(static battle => battle.IsWon ? 1.0 : 0), battles.Average(static battle => battle.Loss));
    }
}
