/*
 * Plays adventures frame by frame and measures the time between two moves of the player, split by
 * what the battle was doing. Run plays the battles one after another and passes the same list of
 * waits and table of shares to Measure, which labels every waiting frame through WaitsFor. Run
 * then prints the average share of each cause, the median and the ninth decile.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>How long a player waits from "End turn" to the next own move, and for what.</summary>
internal static class Pace
{
    public const string Help = """
          pace COUNT [--seed N]
            COUNT of the first adventures at the speed of the screen: how long the player waits between two own turns, and for what.
        """;

    private const double FrameLength = 1 / 30.0;

    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var roads = Adventures.Roads().FindAll(static road => road.Stage.event_difficulty == 0);
        var waits = new List<double>();
        var shares = new Dictionary<string, double>();
        for (var i = 0; i < count; i++)
        {
            using var battle = new BattleRun(roads[i % roads.Count].Pairing(seed, i)) { FrameLength = FrameLength };
            Measure(battle, waits, shares);
        }
        // No wait means that nothing was measured, which counts as a failure and also avoids
        // dividing by zero below.
        if (waits.Count == 0)
            return 1;
        // The positions below need the order: of 40 waits, index 20 is the median and index 36 the
        // ninth decile.
        waits.Sort();
        Console.WriteLine($"{waits.Count} waits in {count} battles. One of them, on average:");
        foreach (var (what, seconds) in shares.OrderByDescending(static share => share.Value))
            Console.WriteLine($"{seconds / waits.Count,5:0.0} s  {what}");
        Console.WriteLine($"wait: median {waits[waits.Count / 2]:0.0} s, 9 of 10 under {waits[waits.Count * 9 / 10]:0.0} s");
        return 0;
    }

    /// <summary>The wait at whose end the battle is over isn't one.</summary>
    private static void Measure(BattleRun battle, List<double> waits, Dictionary<string, double> shares)
    {
        var frames = new List<string>();
        var hasMoved = false;
        // Relies on the order of PhaseState: the loop ends as soon as the state is SetCamera or a
        // lower one.
        while (battle.Scene.CurBattleState > PhaseState.SetCamera)
        {
            battle.Step();
            if (!BattleGlobal.Instance.IsMyControl || BattleGlobal.Instance.IsMyPlayerSync())
            {
                // Labels are held back until the player moves again. If the battle ends first,
                // they are dropped with the list and reach neither the waits nor the shares.
                frames.Add(WaitsFor(battle.Scene));
                continue;
            }
            // The time before the first own move isn't a wait between two turns. Later, 90
            // labelled frames make a wait of 3 s, and each adds 1/30 s to its cause, so the shares
            // add up to the waits.
            if (hasMoved && frames.Count > 0)
            {
                waits.Add(frames.Count * FrameLength);
                foreach (var what in frames)
                    shares[what] = shares.GetValueOrDefault(what) + FrameLength;
            }
            hasMoved = true;
            frames.Clear();
        }
    }

    /// <summary>
    /// The first arm that fits wins, so the general ones must stay last. HeroBeforeTurn with
    /// something moving has no arm of its own and falls to the arrivals.
    /// </summary>
    private static string WaitsFor(SceneBattle scene) => (scene.CurBattleState, Moves: !scene.chessFactory.processor.isIdle) switch
    {
        (PhaseState.Hero, true) => "the computer's hero acts",
        (PhaseState.Hero, false) => "the computer's hero thinks (fixed for each of its actions)",
        (PhaseState.HeroBeforeTurn, false) => "the pause before each side's heroes (fixed)",
        (PhaseState.Minion, true) => "minions walk and strike",
        (PhaseState.Minion, false) => "minions are shown one by one (fixed for each)",
        (PhaseState.TowerBefore or PhaseState.TowerAfter, true) => "towers shoot",
        (PhaseState.TowerBefore or PhaseState.TowerAfter, false) => "towers are shown one by one (fixed for each)",
        (_, true) => "arrivals, revivals and effects at a turn's start and end",
        _ => "changes of phase (fixed)",
    };
}
