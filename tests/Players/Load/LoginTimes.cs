/*
 * Compares login times at two servers that differ in how many accounts they store. StartAsync
 * fills a data file through a server inside this process, then starts a separate ServerProgram on
 * that file. RunAsync alternates timed logins between the two and passes if, in both rounds, the
 * median at the large one is at most twice that at the small one. Memory is printed but not
 * judged.
 */
using System.Diagnostics;
using Runemarch.Engine;
using Runemarch.Server;

namespace Runemarch.Tests.Players;

/// <summary>Whole logins, from connecting to the heroes, at a server with few stored accounts and one with many, in turn.</summary>
public static class LoginTimes
{
    private const int Few = 100;

    public static async Task<bool> RunAsync(string folder, int many)
    {
        using var small = await StartAsync(Path.Combine(folder, "few.db"), Few);
        using var large = await StartAsync(Path.Combine(folder, "many.db"), many);
        var isGood = true;
        // Only the first login of a day writes to the disk, so like is compared with like.
        foreach (var which in new[] { "first login of the day", "second login" })
        {
            var (ofFew, ofMany) = (new Delays(), new Delays());
            for (var i = 0; i < Few; i++)
            {
                await TimeAsync(small, i, ofFew);
                // The step spreads the logins over the whole store: 10000 accounts give 0, 100,
                // 200 and so on up to 9900. It takes at least 100 accounts for a step above 0.
                await TimeAsync(large, i * (many / Few), ofMany);
            }
            Console.WriteLine($"{which}, with {Few} accounts {ofFew}; with {many} accounts {ofMany}");
            isGood &= ofMany.At(0.5) <= 2 * ofFew.At(0.5);
        }
        Console.WriteLine($"memory {small.Megabytes} and {large.Megabytes} MB");
        return isGood;
    }

    private static async Task<ServerProgram> StartAsync(string file, int accounts)
    {
        // Leaving this block disposes the filling server before another process opens the same
        // file.
        using (var server = GameServer.Start(new ServerOptions { DataFile = file, ContentFolder = ContentFolder.Find() }))
            await Task.WhenAll(Enumerable.Range(0, accounts).Select(number => server.Call(realm => Enrol(realm, number))));
        return await ServerProgram.StartAsync(file);
    }

    private static void Enrol(Realm realm, int number)
    {
        var state = realm.People.FindOrMake($"{number}").State;
        state.Name = $"P{number}";
        state.OneOnOne.Score += number % 2000;
    }

    private static async Task TimeAsync(ServerProgram server, int account, Delays delays)
    {
        var began = Stopwatch.GetTimestamp();
        using var client = await WireClient.ConnectAsync(server.EndPoint);
        await client.EnterAsync($"{account}");
        delays.AddSince(began);
    }
}
