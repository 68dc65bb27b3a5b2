/*
 * Puts a server program under steady load and judges it by answer times and by the growth of its
 * memory and files. The first clients run ChangeAsync and the remaining ones FightAsync, two for
 * each match, all until the shared token is cancelled. Both kinds record their delays in one
 * Delays each, while RunAsync takes samples at even intervals. The result is true only if both
 * sample series stay flat and 99 % of both kinds of answers come within the limit.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>
/// Many players who each store a change a second, beside many matches, against a server program: how long answers take, and whether
/// its memory and its files stay flat.
/// </summary>
public sealed class CrowdLoad(int players, int matches, double minutes)
{
    /// <summary>
    /// Milliseconds, applied to the 99 % value and not to the slowest answer.
    /// </summary>
    private const double HighLimit = 50;
    private const int Looks = 20;

    /// <summary>Milliseconds at most before a fighter's next command.</summary>
    private const int Pause = 500;

    private readonly Delays _changes = new();
    private readonly Delays _commands = new();

    public async Task<bool> RunAsync(string folder)
    {
        using var server = await ServerProgram.StartAsync(Path.Combine(folder, "players.db"));
        var clients = new WireClient[players + 2 * matches];
        await Parallel.ForAsync(0, clients.Length, async (i, _) =>
        {
            // Gives each client its own loopback address by splitting the index into two bytes:
            // 300 becomes 1 and 44.
            clients[i] = await WireClient.ConnectAsync(server.EndPoint, new IPAddress([127, 1, (byte)(i >> 8), (byte)i]));
            await clients[i].EnterAsync($"{100000 + i}");
        });
        using var end = new CancellationTokenSource();
        var playing = clients.Select((client, i) => Task.Run(() => i < players ? ChangeAsync(client, end.Token) : FightAsync(client, end.Token))).ToArray();

        var looks = new List<(long Memory, long Files)>();
        while (looks.Count < Looks)
        {
            await Task.Delay(TimeSpan.FromMinutes(minutes / Looks));
            // Awaiting the failed tasks throws their exception here, so a broken client ends the
            // run instead of quietly lowering the load. With none failed it completes at once.
            await Task.WhenAll(playing.Where(static task => task.IsFaulted));
            // The shift by 20 turns bytes into whole megabytes, rounded down.
            looks.Add((server.Megabytes, Directory.GetFiles(folder).Sum(static file => new FileInfo(file).Length) >> 20));
            Console.WriteLine($"changes {_changes}; commands {_commands}; memory {looks[^1].Memory} MB, files {looks[^1].Files} MB");
        }
        await end.CancelAsync();
        // The last of 20 looks is compared with the highest of the first 15, plus 5 % and 1 MB: a
        // peak of 100 allows up to 106.
        var isFlat = IsFlat(looks.ConvertAll(static look => look.Memory)) && IsFlat(looks.ConvertAll(static look => look.Files));
        Console.WriteLine($"{players} players and {matches} matches for {minutes} minutes: memory and files {(isFlat ? "are flat" : "grow")}");
        return isFlat && _changes.At(0.99) <= HighLimit && _commands.At(0.99) <= HighLimit;
    }

    /// <summary>In the last quarter: until then the fighters fill their lists of replays.</summary>
    private static bool IsFlat(List<long> megabytes) => megabytes[^1] <= megabytes[..^(Looks / 4)].Max() * 1.05 + 1;

    /// <summary>In turn a loadout, and something of the player's own state.</summary>
    private async Task ChangeAsync(WireClient client, CancellationToken end)
    {
        // Spreads the clients over a second, so that their changes don't arrive in one burst.
        await Task.Delay(Random.Shared.Next(1000), end);
        using var second = new PeriodicTimer(TimeSpan.FromSeconds(1));
        // A random start mixes both kinds of change at any moment. Cancelling throws out of the
        // wait, which ends the task as cancelled, not as failed.
        for (var turn = Random.Shared.Next(2); await second.WaitForNextTickAsync(end); turn++)
        {
            var began = Stopwatch.GetTimestamp();
            if (turn % 2 == 0)
            {
                await client.AskAsync(new FlashAsyncRequest(Protocol.CMD_SYNC_DATA).U16(1).I32(258).U16(4).I32(turn));
            }
            else
            {
                // Every odd turn gets the next value from 0 to 31: turns 1, 3 and 63 give 0, 1 and
                // 31, and 65 gives 0 again.
                await client.SendAsync(new FlashBaseRequest(Protocol.CMD_SIMP_CMD2).U8(0).U32(Protocol.CSIMP_CMD_SET_PLAYER_INFO).I32(PLAYER_INFO_ACK.CONFIG).I32(turn / 2 % 32));
                await client.TakeAsync(Protocol.PRT_PLAYER_SYNC_STATE);
            }
            _changes.AddSince(began);
        }
    }

    private async Task FightAsync(WireClient client, CancellationToken end)
    {
        while (true)
        {
            // Outbox and script belong to one match, so each match starts afresh.
            var outbox = new Queue<FlashBaseRequest>();
            var script = new MatchScript(client.Id, outbox.Enqueue) { HalfTurns = 20, MovesInTurn = 4 };
            await client.RequestAsync(new FlashAsyncRequest(Protocol.CMD_BATTLE_MATCH).U8(ManagerMatch.FIGHT_RANK_1V1).U16(2).U8(0).U8(0));
            for (var sentAt = 0L; !script.IsFinished;)
            {
                var message = await client.NextAsync();
                // Only the fighter's own command coming back is timed, not the opponent's, and not
                // the message that ends the battle.
                if (WireClient.IdOf(message) == Protocol.PRT_FIGHT_PASS && BinaryPrimitives.ReadUInt32LittleEndian(message.AsSpan(2)) == client.Id
                    && message[10] != ProtocolFight.FIGHT_PASS_BATTLE_END)
                    _commands.AddSince(sentAt);
                script.Hear(message);
                script.Go();
                while (outbox.TryDequeue(out var next))
                {
                    // The pause lies before the timestamp, so it isn't counted as delay.
                    await Task.Delay(Random.Shared.Next(Pause), end);
                    sentAt = Stopwatch.GetTimestamp();
                    await client.SendAsync(next);
                }
            }
            // Reports the end and waits for the answer before the next search begins.
            await client.AskAsync(new FlashAsyncRequest(Protocol.CMD_PVP_BATTLE_END).I32(3).I32(2).I32(0).I32(0));
        }
    }
}
