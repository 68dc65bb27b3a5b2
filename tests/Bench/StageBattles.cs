/*
 * Plays every stage with several seeds against the computer, then replays each battle and compares
 * the recorded states. Run spreads the battles over threads, Play turns each into a fault text, a
 * winner and a half-turn count, and Run prints them by stage. The exit code is 0 only when no
 * battle has a fault.
 */
using System.Diagnostics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>A player against the computer on every stage of the game, watched again afterwards: both must be one battle.</summary>
internal static class StageBattles
{
    /// <param name="screens">1: battle and replay with all that is seen and heard.</param>
    public static int Run(int rounds, int seed, int screens)
    {
        var complaints = new Complaints();
        var watch = Stopwatch.StartNew();
        var stages = MatchPlan.FindStages();
        var results = new (string Fault, int Winner, int HalfTurns)[stages.Count * rounds];
        // Each battle writes to its own slot, so no lock is needed and the printed order doesn't
        // depend on the threads. With 3 rounds and seed 10, i = 7 is the third stage (7 / 3 = 2)
        // with seed 11 (10 + 7 % 3).
        Parallel.For(0, results.Length, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i =>
            results[i] = Play(stages[i / rounds], seed + i % rounds, screens));
        for (var i = 0; i < stages.Count; i++)
        {
            var own = results[(i * rounds)..((i + 1) * rounds)];
            Console.WriteLine($"stage {stages[i]}: won by {string.Join(' ', own.Select(static result => result.Winner))}, half-turns {string.Join(' ', own.Select(static result => result.HalfTurns))}");
            foreach (var (fault, _, _) in own)
                Console.Write(fault);
        }
        var faults = results.Count(static result => result.Fault.Length > 0);
        Console.WriteLine($"{results.Length} battles on {stages.Count} stages, {faults} with a fault, {watch.Elapsed.TotalSeconds:0.0} s");
        complaints.Print();
        return faults == 0 ? 0 : 1;
    }

    private static (string Fault, int Winner, int HalfTurns) Play(int stage, int seed, int screens)
    {
        using var match = new LockstepMatch(MatchPlan.AgainstComputer(seed, stage, screens));
        var ended = match.Play();
        var played = match.Clients[0];
        var (winner, halfTurns) = (played.Scene.CurBattleResult, played.In(static () => BattleGlobal.Instance.CurSubTurnNumber));
        // The first reason that applies wins: a replay can be compared only if the battle ended
        // and left one. The replay runs with or without a screen, as the battle did.
        var fault = !ended ? $"no end after {match.Now:0} s, at {played.States.LastTurn / 8.0:0.###} {played.Scene.CurBattleState}"
            : played.Replay is not { } replay ? "no replay"
            : played.States.FindDifference(screens == 0 ? ReplayRun.Play(replay, 1) : ReplayRun.PlayOnScreen(replay, 1));
        return (fault.Length == 0 ? "" : $"  seed {seed}: {fault}\n", winner, halfTurns);
    }
}
