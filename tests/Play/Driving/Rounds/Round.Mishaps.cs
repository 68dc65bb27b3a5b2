namespace Runemarch.Tests.Play;

/// <summary>How far a player has come. A watcher goes the same way, without the first steps.</summary>
public enum Leg
{
    Home,
    Room,
    Search,
    Found,
    Loading,
    HeroPage,
    SetUp,
    Turn,
    Result,
    WayBack,
}

// What happens to players without their doing, or by it.
public sealed partial class Round
{
    private readonly List<Mishap> mishaps = [];

    private sealed record Mishap(Fellow Whom, Leg From, double After, string Name, Action Happen)
    {
        public double? Due { get; set; }
    }

    private void PlanMishaps()
    {
        if (chance.Next(4) == 0)
        {
            PlanLongAbsence();
            return;
        }
        for (var left = chance.Next(1, 3); left > 0; left--)
        {
            // Mostly one of those who play.
            var whom = fellows[chance.Next(chance.Next(5) == 0 ? fellows.Length : kind.Players)];
            var from = (Leg)chance.Next((int)Leg.Room, (int)Leg.WayBack + 1);
            // Two things in the same second are the worst.
            var after = chance.Next(3) switch { 0 => 0, 1 => chance.NextDouble(), _ => 8 * chance.NextDouble() };
            var (name, happen) = Pick(whom);
            mishaps.Add(new Mishap(whom, from, after, name, happen));
            Note($"{whom.Name} will meet: {name}, {after:0.0} s after {from}");
        }
    }

    /// <summary>The server gives up for a player who is away so long, and a partner still plays when that one comes back.</summary>
    private void PlanLongAbsence()
    {
        var (whom, after, length, isAsleep) = (fellows[chance.Next(kind.Players)], 10 * chance.NextDouble(), chance.Next(125, 150), chance.Next(2) == 0);
        lastTurn += 10;
        mishaps.Add(new Mishap(whom, Leg.Turn, after, "a long absence", isAsleep ? () => whom.Sleep(length) : () => whom.Cut(length, losesNews: true)));
        Note($"{whom.Name} will be away for {length} s, {after:0.0} s after {Leg.Turn}");
    }

    private (string Name, Action Happen) Pick(Fellow whom)
    {
        var (losesNews, isKilled, pause) = (chance.Next(2) == 0, chance.Next(2) == 0, chance.Next(3) switch { 0 => 0, 1 => chance.Next(1, 10), _ => chance.Next(10, 150) });
        return chance.Next(27) switch
        {
            < 4 => ("a short cut", () => CutOff(whom, 3, losesNews)),
            < 6 => ("a dead link", whom.Mute),
            < 8 => ("a long cut", () => CutOff(whom, 40, losesNews)),
            < 10 => ("a lost answer", whom.LoseNextAnswer),
            < 15 => ("a closed game", () => whom.Quit(pause, isKilled)),
            < 17 => ("second thoughts", whom.GoHome),
            < 19 => ("a pause", () => whom.Hesitate(60)),
            < 22 => ("a closed lid", () => whom.Sleep(10 + 2 * pause)),
            22 => ("a new server", () => Restart(isKilled)),
            _ => ("restless fingers", () => whom.Fidget(chance.Next(2, 40))),
        };
    }

    private void MeetMishaps()
    {
        foreach (var mishap in mishaps.ToList())
        {
            if (mishap.Due is null && mishap.Whom.Reached >= mishap.From)
                mishap.Due = Now + mishap.After;
            if (mishap.Due > Now || mishap.Due is null)
                continue;
            mishaps.Remove(mishap);
            mishap.Whom.Mishaps++;
            mishap.Happen();
        }
    }

    /// <summary>Who is cut off goes on writing to a friend.</summary>
    private void CutOff(Fellow whom, double seconds, bool losesNews)
    {
        whom.Confidant = fellows[(Array.IndexOf(fellows, whom) + 1) % fellows.Length];
        whom.Cut(seconds, losesNews);
    }

    /// <summary>
    /// After the return both read all that was written during the cut, in its order. No server keeps lines for a friend who is away too, or
    /// begins anew.
    /// </summary>
    private string? CompareLines() => fellows.Where(static fellow => fellow is { Mishaps: 1, Confidant.Mishaps: 0 }).Select(static fellow =>
    {
        var (friend, written) = (fellow.Confidant!, string.Join(' ', fellow.Written));
        var (own, theirs) = (fellow.ReadAgain(friend, fellow.Written), friend.ReadAgain(fellow, fellow.Written));
        return (own, theirs) == (written, written) ? null : $"{fellow.Name} wrote {written}\n  and reads {own}\n  {friend.Name} reads {theirs}";
    }).FirstOrDefault(static difference => difference is not null);

    private void Restart(bool isKilled)
    {
        Note($"the server {(isKilled ? "is killed" : "ends")}, and another starts");
        Array.ForEach(fellows, static fellow => fellow.Settle());
        Array.ForEach(fellows, static fellow => fellow.Mishaps++);
        if (isKilled)
            server.RestartAsIfKilled();
        else
            server.Restart();
        ListenToServer();
    }
}
