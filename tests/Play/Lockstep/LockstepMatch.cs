namespace Runemarch.Tests.Play;

/// <summary>A whole match: every player's client at once, with a relay between them.</summary>
public sealed class LockstepMatch : IDisposable
{
    private const double LongestMatch = 3600;

    private readonly PriorityQueue<MatchClient, double> _frames = new();

    public LockstepMatch(MatchPlan plan, double breakRate = 0, double longestDelay = 0.3, double patience = double.PositiveInfinity)
    {
        Relay = new StandInRelay(plan.Seed) { BreakRate = breakRate, LongestDelay = longestDelay, Patience = patience, HasComputers = plan.HasComputers };
        foreach (var player in plan.Players)
            Relay.Join(player, plan.TeamOf(player));
        Clients = [.. plan.Players.Select((player, index) => new MatchClient(plan, player, Relay, index < plan.Screens))];
        foreach (var client in Clients)
            _frames.Enqueue(client, 0);
    }

    public StandInRelay Relay { get; }

    public IReadOnlyList<MatchClient> Clients { get; }

    /// <summary>Called after every frame of a client.</summary>
    public Action<MatchClient>? Stepped { get; set; }

    public double Now { get; private set; }

    /// <summary>Plays until every client has its result or has left. False when that doesn't come.</summary>
    public bool Play()
    {
        while (_frames.TryDequeue(out var client, out var now) && now < LongestMatch)
        {
            Now = now;
            var next = client.Step(now);
            Stepped?.Invoke(client);
            if (!client.IsOver)
                _frames.Enqueue(client, next);
            else if (Clients.All(static other => other.IsOver))
                return true;
        }
        return Clients.All(static client => client.IsOver);
    }

    /// <summary>Where the clients' battles part for the first time; empty when they are one battle.</summary>
    public string FindDifference()
    {
        var comparable = Clients.Where(client => !Relay.LeftFromBehind.Contains(client.Me)).ToList();
        var first = comparable.Find(static client => !client.HasGivenUp) ?? comparable.FirstOrDefault();
        foreach (var other in comparable)
        {
            if (other != first && first!.States.FindDifference(other.States, other.HasGivenUp) is { Length: > 0 } difference)
                return $"clients {first.Me} and {other.Me}: {difference}";
        }
        return "";
    }

    public void Dispose()
    {
        foreach (var client in Clients)
            client.Dispose();
    }
}
