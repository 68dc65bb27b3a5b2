using System.Diagnostics;
using System.Globalization;
using Runemarch.Engine;
using Runemarch.Tests.Players;

const string Usage = """
    player PORT ACCOUNT           one client plays a match at a server on this machine; it gives no orders until it
                                  reads a line
    watch PORT ACCOUNT PLAYER     one client watches that player's match
    crowd PLAYERS MATCHES MINUTES players who each store a change a second, beside matches: delays, memory and files
    kills COUNT                   kills a server at work that often, and looks for every change that was answered
    season PLAYERS                how long others wait while a season of that many ranked players ends
    logins ACCOUNTS               how long a login takes with that many stored accounts, and with 100
    player and watch need a server that was started with --developer.
    """;

switch (args)
{
    case ["player", var port, var account]:
        return Play(Number(port), account, 0);
    case ["watch", var port, var account, var watched]:
        return Play(Number(port), account, Number(watched));
    case ["crowd", var players, var matches, var minutes]:
        return await Measure(new CrowdLoad(Number(players), Number(matches), double.Parse(minutes, CultureInfo.InvariantCulture)).RunAsync);
    case ["kills", var count]:
        return await Measure(async folder =>
        {
            Console.WriteLine($"{count} kills: all {await KillRun.RunAsync(folder, Number(count))} answered changes are there, whole and once");
            return true;
        });
    case ["season", var players]:
        return await Measure(folder => SeasonEnd.RunAsync(folder, Number(players)));
    case ["logins", var accounts]:
        return await Measure(folder => LoginTimes.RunAsync(folder, Number(accounts)));
    default:
        Console.Error.WriteLine(Usage);
        return 2;
}

static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

static async Task<int> Measure(Func<string, Task<bool>> inFolder)
{
    var folder = Directory.CreateTempSubdirectory("runemarch-load");
    try
    {
        return await inFolder(folder.FullName) ? 0 : 1;
    }
    finally
    {
        folder.Delete(recursive: true);
    }
}

// The client's clock runs fast: nobody looks at the battle.
static int Play(int port, string account, int watched)
{
    const double frame = 1 / 30.0;
    var longestMatch = TimeSpan.FromMinutes(10);
    using var player = new FightingPlayer("127.0.0.1", port, account, account[0], ContentFolder.Find()) { Watched = watched };
    var signal = Task.Run(Console.ReadLine);
    var clock = Stopwatch.StartNew();
    var halfTurn = 0;
    while (!player.IsFinished && clock.Elapsed < longestMatch)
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
