/*
 * Puts a server in this process under the load of two clients for each match and judges speed and
 * memory. Each LoadClient logs in and plays matches until the time is up, with a MatchScript
 * deciding what to send. The clients share one Delays, which collects the time from sending a
 * command to hearing it back. Meanwhile RunAsync samples the memory every ten seconds, and at the
 * end it compares the figures with the limits.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>Many matches at once against one server: how long a command takes through it, and whether its memory stays flat.</summary>
public static class MatchLoad
{
    /// <summary>
    /// Both limits are in milliseconds.
    /// </summary>
    private const double MedianLimit = 2;
    private const double HighLimit = 20;

    public static async Task<bool> RunAsync(int matches, double minutes)
    {
        using var server = GameServer.Start(new ServerOptions { AllowsTypedLogin = true, MostConnections = matches * 2 + 10 });
        var delays = new Delays();
        using var end = new CancellationTokenSource(TimeSpan.FromMinutes(minutes));
        var players = Enumerable.Range(0, matches * 2)
            .Select(number => Task.Run(() => new LoadClient(server.EndPoint, $"{100000 + number}", delays).PlayAsync(end.Token)))
            .ToArray();

        var memory = new List<long>();
        var clock = Stopwatch.StartNew();
        // A failed player ends the sampling early; WhenAll below then throws its exception, once
        // the other players have ended too.
        while (!end.IsCancellationRequested && !players.Any(static player => player.IsFaulted))
        {
            // Looking at the memory holds everybody up for a moment, so it is done seldom.
            await Task.Delay(TimeSpan.FromSeconds(10));
            memory.Add(GC.GetTotalMemory(forceFullCollection: true) >> 20);
            Console.WriteLine($"{clock.Elapsed:mm\\:ss}  {delays.Take()}  {memory[^1]} MB held, {Environment.WorkingSet >> 20} MB in all");
        }
        // Both players of a match count it, hence the halving in the report.
        var played = (await Task.WhenAll(players)).Sum();
        // Compares the last sample with the one a third of the way in, which leaves out the
        // warming up. With 30 samples and 100 MB at index 10, up to 128 MB passes. Fewer than 6
        // samples, about a minute, count as flat.
        var isFlat = memory.Count < 6 || memory[^1] <= memory[memory.Count / 3] * 1.2 + 8;
        var (median, high) = delays.Whole;
        Console.WriteLine($"{matches} matches at once, {played / 2} played: median {median:0.00} ms, 99 % within {high:0.00} ms, memory {(isFlat ? "flat" : "grows")}");
        return median < MedianLimit && high < HighLimit && isFlat;
    }

    /// <summary>From the sending of a command to its return.</summary>
    private sealed class Delays
    {
        /// <summary>
        /// Guards both collections, since the players add from many threads while RunAsync takes
        /// the recent ones.
        /// </summary>
        private readonly Lock _lock = new();
        /// <summary>
        /// Counts by hundredths of a millisecond, so its size stays the same however long the run
        /// is. The last slot also takes everything from 999.99 ms up.
        /// </summary>
        private readonly int[] _whole = new int[100_000];
        private readonly List<double> _recent = [];

        /// <summary>
        /// Takes no lock, so it is to be read only when the players have ended.
        /// </summary>
        public (double Median, double High) Whole => (At(0.5), At(0.99));

        public void Add(double milliseconds)
        {
            lock (_lock)
            {
                _recent.Add(milliseconds);
                // 1.237 ms goes into slot 123.
                _whole[Math.Min(_whole.Length - 1, (int)(milliseconds * 100))]++;
            }
        }

        public string Take()
        {
            lock (_lock)
            {
                _recent.Sort();
                // Of 200 sorted values, the median is at index 100 and the 99 % value at index
                // 198.
                var text = _recent.Count == 0 ? "nothing"
                    : $"{_recent.Count} commands, median {_recent[_recent.Count / 2]:0.00} ms, 99 % {_recent[_recent.Count * 99 / 100]:0.00} ms";
                // Each printed line thus covers only the time since the line before.
                _recent.Clear();
                return text;
            }
        }

        private double At(double part)
        {
            // Walks up the slots until more than this many commands are passed. With 4 commands
            // and a part of 0.5, left starts at 2 and falls below 0 in the slot of the third.
            // Without commands the result is 0.
            var left = (long)(_whole.Sum(static count => (long)count) * part);
            for (var i = 0; i < _whole.Length; i++)
            {
                left -= _whole[i];
                if (left < 0)
                    return i / 100.0;
            }
            return 0;
        }
    }

    /// <summary>A client that plays one match after the other, with a person's pauses between its commands.</summary>
    private sealed class LoadClient(IPEndPoint server, string account, Delays delays)
    {
        /// <summary>
        /// Upper bound of the random wait before each command, in milliseconds; the waits are 0 to
        /// 99.
        /// </summary>
        private const int Pause = 100;

        private readonly Socket _socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        private readonly byte[] _buffer = new byte[FlashSocketImp.BufferLength];
        private readonly Queue<byte[]> _arrived = new();
        private int _length;
        private byte[]? _key;
        private long _sentAt;
        private uint _id;

        public async Task<int> PlayAsync(CancellationToken end)
        {
            await _socket.ConnectAsync(server);
            // The first message must be read before anything is sent, because TakeFrames gets the
            // key from it.
            await NextAsync();
            await SendAsync(new FlashBaseRequest(3).U8(1).Text(account).Text("").Text("TryLogin").U16(2000));
            _id = BinaryPrimitives.ReadUInt32LittleEndian((await TakeAsync(Protocol.PRT_SELF)).AsSpan(10));
            await SendAsync(new FlashBaseRequest(342).Text("P" + account));
            await TakeAsync(Protocol.PRT_UPDATEDATA);
            await SendAsync(new FlashBaseRequest(4).U16(0).I32(0));
            await TakeAsync(Protocol.PRT_PAY_STORE);
            var played = 0;
            // The token is looked at only between matches, so a match once begun is played to its
            // end.
            for (; !end.IsCancellationRequested; played++)
                await PlayMatchAsync();
            _socket.Dispose();
            return played;
        }

        private async Task PlayMatchAsync()
        {
            // The script sends synchronously, so its commands queue up here and go out below with
            // their pauses.
            var outbox = new Queue<FlashBaseRequest>();
            var script = new MatchScript(_id, outbox.Enqueue) { HalfTurns = 20, MovesInTurn = 4 };
            await SendAsync(new FlashAsyncRequest(57) { requestId = 0x8001 }.U8(ManagerMatch.FIGHT_RANK_1V1).U16(2).U8(0).U8(0));
            while (!script.IsFinished)
            {
                var message = await NextAsync();
                // Only the player's own command coming back is timed. The script issues no
                // numbered command before the last one is answered, so a single _sentAt is enough.
                if (message[0] == Protocol.PRT_FIGHT_PASS && BinaryPrimitives.ReadUInt32LittleEndian(message.AsSpan(2)) == _id)
                    delays.Add(Stopwatch.GetElapsedTime(_sentAt).TotalMilliseconds);
                script.Hear(message);
                script.Go();
                while (outbox.TryDequeue(out var next))
                {
                    await Task.Delay(Random.Shared.Next(Pause));
                    // Taken after the pause, which is therefore not part of the delay.
                    _sentAt = Stopwatch.GetTimestamp();
                    await SendAsync(next);
                }
            }
            await SendAsync(new FlashAsyncRequest(351) { requestId = 0x8002 }.I32(3).I32(2).I32(0).I32(0));
            // The next match begins only after this answer.
            await TakeAsync(0x8002);
        }

        /// <summary>
        /// Messages with other ids that arrive before the wanted one are dropped.
        /// </summary>
        private async Task<byte[]> TakeAsync(uint id)
        {
            byte[] message;
            do
                message = await NextAsync();
            while ((message[0] | message[1] << 8) != id);
            return message;
        }

        private async Task<byte[]> NextAsync()
        {
            // One receive may bring part of a frame or several at once, so it reads on until at
            // least one whole message is queued.
            while (_arrived.Count == 0)
            {
                var count = await _socket.ReceiveAsync(_buffer.AsMemory(_length));
                if (count == 0)
                    throw new EndOfStreamException("the server has hung up");
                _length += count;
                TakeFrames();
            }
            return _arrived.Dequeue();
        }

        private void TakeFrames()
        {
            var start = 0;
            while (_length - start > FlashSocketImp.HeaderLength)
            {
                var payload = FlashSocketImp.LengthOf(_buffer.AsSpan(start));
                // The rest of this frame hasn't arrived; its beginning stays in the buffer for the
                // next receive.
                if (_length - start < payload + FlashSocketImp.HeaderLength)
                    break;
                var message = _buffer.AsSpan(start + FlashSocketImp.HeaderLength, payload).ToArray();
                start += payload + FlashSocketImp.HeaderLength;
                // Only the first message sets the key, from its fifth byte on.
                _key ??= message[4..];
                _arrived.Enqueue(message);
            }
            // Moves the unfinished rest to the front: if 300 bytes are held and whole frames took
            // 260, the last 40 move to index 0 and the next receive writes from 40.
            _length -= start;
            Buffer.BlockCopy(_buffer, start, _buffer, 0, _length);
        }

        private async Task SendAsync(FlashBaseRequest message)
        {
            var bytes = message.GetBuffer(out var length);
            var stream = new FlashCryptStream(bytes, 0, length) { Key = _key, Flag = FlashCryptStream.PACKET_FLAG_CRYPTED };
            var frame = new byte[length + FlashSocketImp.HeaderLength];
            // Reads one byte more than the message has, starting in the last byte of the header.
            // Seal must follow, as it works on the filled frame.
            _ = stream.Read(frame, FlashSocketImp.HeaderLength - 1, length + 1);
            // The key moves on once for each frame, so sends must not overlap.
            stream.AdvanceKey();
            FlashSocketImp.Seal(frame);
            await _socket.SendAsync(frame);
        }
    }
}
