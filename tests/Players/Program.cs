using System.Diagnostics;
using System.Globalization;
using Runemarch.Engine;
using Runemarch.Tests.Players;

const string Usage = """
    player PORT ACCOUNT           one client plays a match at a server on this machine; it gives no orders until it
                                  reads a line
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

// The client's clock runs fast: nobody looks at the battle.
static int Play(int port, string account, int watched)
{
    const double frame = 1 / 30.0;
    using var player = new FightingPlayer("127.0.0.1", port, account, account[0], ContentFolder.Find()) { Watched = watched };
    var signal = Task.Run(Console.ReadLine);
    var clock = Stopwatch.StartNew();
    var halfTurn = 0;
    while (!player.IsFinished && clock.Elapsed.TotalSeconds < 90)
    {
        player.IsHeld = !signal.IsCompleted;
        player.Step(frame);
        if (player.HalfTurn > halfTurn)
        {
            halfTurn = player.HalfTurn;
            Console.WriteLine($"half-turn {halfTurn} of {player.Id}");
        }
        if (!player.IsBusy)
            Thread.Sleep(1);
    }
    Console.WriteLine($"score {player.Score}");
    Console.WriteLine(player.Outcome.ReplaceLineEndings("; "));
    return player.IsFinished ? 0 : 1;
}
