/*
 * Measures how long one client's small requests wait while the server ends a season for many
 * players. RunAsync enrols the players, moves the server's clock on by 30 days, and keeps asking
 * until the mail holds one more letter for each player. It passes if no answer took longer than
 * LongestWait, in milliseconds.
 */
using System.Diagnostics;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>A season ends for many ranked players at once, while somebody else asks for something small again and again.</summary>
public static class SeasonEnd
{
    private const double LongestWait = 250;

    public static async Task<bool> RunAsync(string folder, int players)
    {
        var clock = new MovedClock();
        using var server = GameServer.Start(new ServerOptions
        {
            DataFile = Path.Combine(folder, "players.db"),
            ContentFolder = ContentFolder.Find(),
            AllowsTypedLogin = true,
            Time = clock,
        });
        // At most 1000 calls are pending at a time.
        foreach (var some in Enumerable.Range(0, players).Chunk(1000))
            await Task.WhenAll(some.Select(number => server.Call(realm => Enrol(realm, number))));
        using var client = await WireClient.ConnectAsync(server.EndPoint);
        await client.EnterAsync("watcher");
        // Counted before the clock moves, so that only later letters bring the loop to its end.
        var letters = await server.Call(static realm => realm.Mail.Letters.Count);

        var delays = new Delays();
        var watch = Stopwatch.StartNew();
        clock.Moved = TimeSpan.FromDays(30);
        while (await server.Call(static realm => realm.Mail.Letters.Count) < letters + players)
        {
            // Stopwatch reads real time; the 30 days are added only in the clock handed to the
            // server.
            var began = Stopwatch.GetTimestamp();
            await client.AskAsync(new FlashAsyncRequest(Protocol.CMD_SYNC_DATA).U16(1).I32(258).U16(4).I32(7));
            delays.AddSince(began);
            await Task.Delay(1);
        }
        Console.WriteLine($"the season of {players} players ended within {watch.Elapsed.TotalSeconds:0.0} s; answers meanwhile {delays}, the longest after {delays.Longest:0} ms");
        return delays.Longest <= LongestWait;
    }

    private static bool Enrol(Realm realm, int number)
    {
        var state = realm.People.FindOrMake($"{number}").State;
        state.Name = $"P{number}";
        // Scores run from 501 to 1400, and the season is that of the realm's day at enrolment,
        // before the clock moves.
        foreach (var ladder in new[] { state.OneOnOne, state.TwoOnTwo })
            (ladder.Score, ladder.LifeHigh, ladder.WasPlayed, ladder.Season) = (501 + number % 900, 501 + number % 900, true, LadderRules.SeasonAt(realm.Agenda.Day));
        return true;
    }

    private sealed class MovedClock : TimeProvider
    {
        public TimeSpan Moved { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Moved;

        /// <summary>
        /// Seconds become ticks, so intervals measured by timestamps jump as far as the date does.
        /// </summary>
        public override long GetTimestamp() => base.GetTimestamp() + (long)(Moved.TotalSeconds * TimestampFrequency);
    }
}
