using System.Diagnostics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Plays many matches between clients that share nothing but a relay, and names the seeds that fall apart.</summary>
internal static class Matches
{
    public static int Run(int count, int seed)
    {
        Log.Output = static _ => { };
        var watch = Stopwatch.StartNew();
        var (failed, turns, commands) = (0, 0L, 0L);
        for (var i = seed; i < seed + count; i++)
        {
            // One against one, two against two, and with a computer beside each player.
            var (humans, computers) = (i % 4) switch { 2 => (2, 0), 3 => (1, 1), _ => (1, 0) };
            var plan = new MatchPlan(i, humans, computers) { SleepRate = 0.02, SurrenderRate = 0.005 };
            using var match = new LockstepMatch(plan, breakRate: i % 2 * 0.01);
            var ended = match.Play();
            var difference = match.FindDifference();
            turns += match.Clients[0].In(static () => BattleGlobal.Instance.CurSubTurnNumber);
            commands += match.Clients.Sum(static client => client.Hand.Commands);
            if (ended && difference.Length == 0)
                continue;
            failed++;
            Console.WriteLine($"seed {i}: {(ended ? "" : $"no end after {match.Now:0} s, at {string.Join(" and ", match.Clients.Select(static client => $"{client.States.LastTurn / 8.0:0.###} {client.Scene.CurBattleState}"))}; ")}{difference}");
        }
        Console.WriteLine($"{count} matches, {failed} fell apart, {turns} half-turns, {commands} commands, {watch.Elapsed.TotalSeconds:0.0} s");
        return failed == 0 ? 0 : 1;
    }
}
