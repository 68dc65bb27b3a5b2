using System.Diagnostics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>Plays many matches between clients that share nothing but a relay, and names the seeds that fall apart.</summary>
internal static class Matches
{
    private sealed record Result(string Fault, int HalfTurns, int Commands, int SyncPoints);

    /// <param name="screens">So many clients of each match play with all that is seen and heard.</param>
    public static int Run(int count, int seed, int screens)
    {
        var complaints = new Complaints();
        var watch = Stopwatch.StartNew();
        var results = new Result[count];
        Parallel.For(0, count, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, i => results[i] = Play(seed + i, screens));
        var faults = results.Where(static result => result.Fault.Length > 0).ToList();
        foreach (var result in faults)
            Console.WriteLine(result.Fault);
        Console.WriteLine($"{count} matches, {faults.Count} fell apart, {results.Sum(static result => result.HalfTurns)} half-turns, {results.Sum(static result => result.Commands)} commands,"
            + $" {results.Sum(static result => result.SyncPoints)} states compared, {watch.Elapsed.TotalSeconds:0.0} s");
        complaints.Print();
        return faults.Count == 0 ? 0 : 1;
    }

    private static Result Play(int seed, int screens)
    {
        // One against one, two against two, and with a computer beside each player.
        var (humans, computers) = (seed % 4) switch { 2 => (2, 0), 3 => (1, 1), _ => (1, 0) };
        var plan = new MatchPlan(seed, humans, computers) { SleepRate = 0.02, SurrenderRate = 0.005, Screens = screens, MischiefRate = seed % 5 == 0 ? 0.05 : 0 };
        // Every other match with cut links, and half of those go on without a player who stays away.
        var isCut = seed / 4 % 2 == 1;
        using var match = new LockstepMatch(plan, isCut ? 0.01 : 0, patience: isCut && seed / 8 % 2 == 1 ? 3 : double.PositiveInfinity);
        var ended = match.Play();
        var fault = match.FindDifference();
        if (!ended)
        {
            var places = match.Clients.Select(static client => $"{client.States.LastTurn / 8.0:0.###} {client.Scene.CurBattleState}");
            fault = $"no end after {match.Now:0} s, at {string.Join(" and ", places)}; {fault}";
        }
        return new Result(fault.Length == 0 ? "" : $"seed {seed}: {fault}", match.Clients[0].In(static () => BattleGlobal.Instance.CurSubTurnNumber),
            match.Clients.Sum(static client => client.Hand.Commands), match.Clients.Sum(static client => client.States.Count));
    }
}
