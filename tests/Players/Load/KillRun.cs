/*
 * Tests that a server killed at a random moment keeps every answered change and no half-stored
 * one. In each round RunAsync starts the server on the same database, lets all players check what
 * is stored, lets them work and then kills it. Each Spender sends and reads in two parallel loops
 * until the connection breaks, counting in its tallies what it sent and what was answered. At the
 * next ComeBackAsync, Check compares those counts with what the server reports. The players
 * outlive the rounds, so their tallies carry over.
 */
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>
/// Kills a server program again and again in the middle of its work. After each start every player looks whether all that was
/// answered is there, whole and once.
/// </summary>
public static class KillRun
{
    private const int Players = 8;

    /// <summary>Returns how many answered changes were found again.</summary>
    /// <exception cref="InvalidDataException">One wasn't.</exception>
    public static async Task<long> RunAsync(string folder, int kills)
    {
        var players = Enumerable.Range(0, Players).Select(static i => new Spender($"{500 + i}", readsSlowly: i % 2 == 0)).ToArray();
        // One start more than kills: with three kills there are four starts, and the fourth serves
        // to check what the third kill left.
        for (var start = 0; start <= kills; start++)
        {
            using var server = await ServerProgram.StartAsync(
                Path.Combine(folder, "players.db"), players.SelectMany(static player => new[] { "--game-master", player.Account }));
            await Task.WhenAll(players.Select(player => player.ComeBackAsync(server.EndPoint)));
            var working = players.Select(static player => Task.Run(player.WorkAsync)).ToArray();
            await Task.Delay(start < kills ? Random.Shared.Next(20, 400) : 0);
            server.Kill();
            // Both loops of each player must have ended before the next round, which replaces
            // their client and settles their tallies.
            await Task.WhenAll(working);
        }
        // Found is a running total that each check overwrites, so the last values are enough.
        return players.Sum(static player => player.Found);
    }

    /// <summary>How often a change was asked for, and how often answered: what is stored must lie between.</summary>
    private sealed class Tally(string what)
    {
        public int Sent { get; set; }

        public int Answered { get; set; }

        public void Settle(int stored)
        {
            // With 10 answered and 12 sent, 10 to 12 may be stored, as an unanswered change may or
            // may not have been saved. If 11 are found, both counts go on from 11.
            if (stored < Answered || stored > Sent)
                throw new InvalidDataException($"{what}: {Answered} were answered and {Sent} sent, but {stored} are stored");
            (Sent, Answered) = (stored, stored);
        }
    }

    /// <summary>Sends without waiting: pairs of loadouts with long answers, paid renamings and gifts of stones.</summary>
    private sealed class Spender(string account, bool readsSlowly)
    {
        private const int Padding = 8000;
        private const int StonesAt = 58;
        private const int RenamesAt = 114;
        private const int FreeGoldAt = 19;

        private readonly Tally _loadouts = new("loadouts");
        private readonly Tally _renames = new("renamings");
        private readonly Tally _stones = new("stones");
        /// <summary>
        /// Request numbers still waiting for an answer, with the tally each one belongs to.
        /// SendAsync fills it while ReadAsync empties it, hence the concurrent type.
        /// </summary>
        private readonly ConcurrentDictionary<int, Tally> _open = [];
        private WireClient _client = null!;
        /// <summary>
        /// The latest figures heard from the server; _first holds those from the end of BeginAsync,
        /// against which later ones are measured.
        /// </summary>
        private (int Stones, int Renames, int Gold) _told;
        private (int Stones, int Renames, int Gold) _first;
        /// <summary>
        /// Zero until BeginAsync has measured it, which is how ComeBackAsync recognises the first
        /// visit.
        /// </summary>
        private int _price;

        public string Account => account;

        public long Found { get; private set; }

        public async Task ComeBackAsync(IPEndPoint server)
        {
            _client = await WireClient.ConnectAsync(server);
            // Set before entering, so that the figures sent at login are heard.
            _client.Heard = Hear;
            // Requests of the broken connection will get no more answers, and their numbers must
            // not match new ones.
            _open.Clear();
            var preferences = await _client.EnterAsync(account);
            if (_price == 0)
                await BeginAsync();
            else
                Check(preferences);
        }

        public async Task WorkAsync()
        {
            using (_client)
                await Task.WhenAll(UntilCutAsync(SendAsync), UntilCutAsync(ReadAsync));
        }

        private static async Task UntilCutAsync(Func<Task> step)
        {
            try
            {
                // Only a broken connection ends the loop quietly; any other exception passes on
                // and fails the run.
                while (true)
                    await step();
            }
            catch (Exception cut) when (cut is IOException or SocketException)
            {
                // The kill.
            }
        }

        /// <summary>From the second renaming on the price stays the same.</summary>
        private async Task BeginAsync()
        {
            await _client.SendAsync(new FlashBaseRequest(Protocol.CMD_STRCMD).U8(0).Text("addgold 900000000"));
            // This first renaming takes the price to its lasting level; the second is measured by
            // the gold before and after it.
            await _client.AskAsync(Renaming(-1));
            var before = _told.Gold;
            await _client.AskAsync(Renaming(0));
            (_first, _price) = (_told, before - _told.Gold);
        }

        private void Check(byte[] preferences)
        {
            var renames = _told.Renames - _first.Renames;
            // The second number lies 8010 bytes behind the first: 4 of the number, 8000 of
            // padding, then 4 and 2 of the next entry's head. Shorter preferences mean that no
            // pair is stored yet, which counts as 0.
            var (one, other) = preferences.Length > Padding ? (Number(preferences, 10), Number(preferences, 20 + Padding)) : (0, 0);
            // Both loadouts, the name and the gold must tell the same story. At a price of 100,
            // three renamings mean a name ending in x3 and 300 gold less than at first.
            if (one != other || _client.Name != NameAfter(renames) || _told.Gold != _first.Gold - renames * _price)
                throw new InvalidDataException($"half a change: loadouts {one} and {other}, {_client.Name} has {_told.Gold} gold after {renames} renamings");
            // Summed before the Settle calls, which overwrite Answered with what is stored.
            Found = (long)_loadouts.Answered + _renames.Answered + _stones.Answered;
            _loadouts.Settle(one);
            _renames.Settle(renames);
            _stones.Settle(_told.Stones - _first.Stones);
        }

        private async Task SendAsync()
        {
            // Counted before sending, so that a change cut off on its way still lies within the
            // upper bound.
            var loadouts = new FlashAsyncRequest(Protocol.CMD_SYNC_DATA).U16(2).I32(258).U16(4 + Padding).I32(++_loadouts.Sent);
            loadouts.Write(new byte[Padding]);
            // Entered before the request goes out, because the reading loop may meet the answer at
            // once.
            _open[_client.NextRequest] = _loadouts;
            // The second loadout carries the same number as the first, so a pair stored by half
            // shows up as two different numbers.
            await _client.RequestAsync(loadouts.I32(259).U16(4).I32(_loadouts.Sent));
            _open[_client.NextRequest] = _renames;
            await _client.RequestAsync(Renaming(++_renames.Sent));
            _stones.Sent++;
            await _client.SendAsync(new FlashBaseRequest(Protocol.CMD_STRCMD).U8(0).Text("addupgradestone 1"));
            await Task.Delay(Random.Shared.Next(3));
        }

        private async Task ReadAsync()
        {
            var message = await _client.NextAsync();
            if (_open.TryRemove(WireClient.IdOf(message), out var tally))
                tally.Answered++;
            // The gifts have no request number to look up, so the stones reported since the start
            // serve as their answers.
            _stones.Answered = _told.Stones - _first.Stones;
            // Now and then a slow reader stops taking messages for 40 ms, so answers wait while
            // more requests go out.
            if (readsSlowly && Random.Shared.Next(60) == 0)
                await Task.Delay(40);
        }

        private void Hear(byte[] message)
        {
            // Stones and renamings come in one message and gold in another, so each branch leaves
            // the other's figures as they are.
            if (WireClient.IdOf(message) == Protocol.PRT_PLAYER_SYNC_STATE && Number(message, 6) > 1)
                _told = (Number(message, StonesAt), Number(message, RenamesAt), _told.Gold);
            else if (WireClient.IdOf(message) == Protocol.PRT_PAY_STORE && Number(message, 10) == 1)
                _told.Gold = Number(message, FreeGoldAt);
        }

        private FlashAsyncRequest Renaming(int count) =>
            new FlashAsyncRequest(Protocol.CMD_RCB_SIMP_STR_CMD1).U32(Protocol.CSIMP_SCMD_GET_EDIT_NAME).I32(0).Text(NameAfter(count));

        /// <summary>
        /// The count is part of the name, which lets Check tell from the name alone which renaming
        /// was stored last.
        /// </summary>
        private string NameAfter(int renames) => FormattableString.Invariant($"K{account}x{renames}");

        private static int Number(byte[] message, int at) => BinaryPrimitives.ReadInt32LittleEndian(message.AsSpan(at));
    }
}
