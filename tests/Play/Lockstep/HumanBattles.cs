namespace Runemarch.Tests.Play;

/// <summary>Battles of people with all their <see cref="Habits"/>. Each answer is what went wrong; empty when nothing did.</summary>
public static class HumanBattles
{
    private static readonly Lazy<List<int>> stages = new(MatchPlan.FindStages);

    /// <summary>A match of its seed: against each other or together against computers, on good, slow and broken links.</summary>
    public static string PlayMatch(int seed)
    {
        var isCompany = seed % 2 == 1;
        var (humans, computers) = (seed / 2 % 4) switch { 2 => (2, 0), 3 => (1, 1), _ => (1, 0) };
        var plan = isCompany ? MatchPlan.Company(seed / 2) : new MatchPlan(seed, humans, computers);
        plan.HasHabits = true;
        var isCut = seed / 8 % 2 == 1;
        var patience = isCut && seed / 16 % 2 == 1 ? 3 : double.PositiveInfinity;
        using var match = new LockstepMatch(plan, isCut ? 0.005 : 0, longestDelay: seed / 32 % 2 == 1 ? 2.5 : 0.3, patience);
        if (!match.Play())
            return Tell(match, $"no end after {match.Now:0} s, at {Places(match)}; {match.FindDifference()}");
        var fault = match.FindDifference();
        // Computers that a test has put in by itself are in no recording.
        return Tell(match, fault.Length > 0 || (!isCompany && computers > 0) ? fault : WatchAgain(match));
    }

    /// <summary>A battle against the computer on any stage, and its replay.</summary>
    public static string PlayAndWatch(int seed)
    {
        var plan = MatchPlan.AgainstComputer(seed, stages.Value[seed % stages.Value.Count]);
        plan.HasHabits = true;
        using var match = new LockstepMatch(plan);
        if (!match.Play())
            return Tell(match, $"no end after {match.Now:0} s, at {Places(match)}");
        var played = match.Clients[0];
        return Tell(match, played.Replay is { } replay ? played.States.FindDifference(ReplayRun.Play(replay, 1 + seed % 2, seed % 3 == 0 ? 0.1 : 1 / 30.0)) : "no replay");
    }

    /// <summary>The replay of somebody who stayed to the end. Where a farewell ends the battle, its player may have drawn for the next sync point already.</summary>
    private static string WatchAgain(LockstepMatch match)
    {
        var played = match.Clients.FirstOrDefault(client => client is { HasGivenUp: false, HasLeft: false, Replay: not null } && !match.Relay.LeftFromBehind.Contains(client.Me));
        if (played is null)
            return "";
        var fault = played.States.FindDifference(ReplayRun.Play(played.Replay!, 1), mayEnd: match.Clients.Any(static client => client.Hand.HasSurrendered));
        return fault.Length == 0 ? "" : $"the replay of {played.Me}: {fault}";
    }

    private static string Places(LockstepMatch match) =>
        string.Join(" and ", match.Clients.Select(static client => $"{client.States.LastTurn / 8.0:0.###} {client.Scene.CurBattleState}"));

    private static string Tell(LockstepMatch match, string fault) => fault.Length == 0 ? ""
        : $"{string.Join("; ", match.Clients.Select(static client => $"{client.Me} {string.Join(", ", client.Habits!.Shown.Select(static habit => $"{habit.Key} {habit.Value}"))}"))}: {fault}";
}
