using System.Diagnostics;
using System.Globalization;
using Runemarch.Tests.Players;

const string Usage = """
    player PORT ACCOUNT           one client plays a match at a server on this machine; it stops after the first
                                  half-turns until it reads a line
    watch PORT ACCOUNT PLAYER     one client watches that player's match
    matches COUNT [MINUTES]       that many matches at once: what the relay adds, and what it keeps
    """;

switch (args)
{
    case ["player", var port, var account]:
        return Play(Number(port), account, 0);
    case ["watch", var port, var account, var watched]:
        return Play(Number(port), account, Number(watched));
    case ["matches", var count, .. var more]:
        return await MatchLoad.RunAsync(Number(count), more is [var minutes] ? double.Parse(minutes, CultureInfo.InvariantCulture) : 0.5) ? 0 : 1;
    default:
        Console.Error.WriteLine(Usage);
        return 2;
}

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

static int Play(int port, string account, int watched)
{
    using var player = new ScriptedPlayer("127.0.0.1", port, account) { Watched = watched, IsHeld = true };
    var signal = Task.Run(Console.ReadLine);
    var (clock, last, told) = (Stopwatch.StartNew(), 0.0, false);
    while (!player.IsFinished && clock.Elapsed.TotalSeconds < 60)
    {
        var now = clock.Elapsed.TotalSeconds;
        player.IsHeld = !signal.IsCompleted;
        player.Step(now - last);
        last = now;
        if (!told && player.isRunning)
        {
            told = true;
            Console.WriteLine($"plays {player.Id}");
        }
        Thread.Sleep(1);
    }
    Console.WriteLine($"order {player.Order} commands {player.Commands} score {player.Score}");
    return player.IsFinished ? 0 : 1;
}
