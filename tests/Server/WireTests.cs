using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Runemarch.Client.Net;
using Runemarch.Server;
using Runemarch.Server.Web;
using Runemarch.Server.Wires;

namespace Runemarch.Tests.Server;

public sealed class WireTests
{
    [Fact]
    public void Messages_come_out_whole_however_their_bytes_arrive()
    {
        byte[] key = [1, 2, 3];
        var sent = new[] { 1, 255, 256, 300, FlashSocketImp.MaxPayload, 4 }.Select(static length => Enumerable.Range(5, length).Select(static i => (byte)i).ToArray()).ToArray();
        var bytes = sent.SelectMany(message => Frame(message, key)).ToArray();
        foreach (var step in new[] { 1, 7, 4096, bytes.Length })
        {
            using var reader = new FrameReader([1, 2, 3]);
            var received = new List<byte[]>();
            for (var at = 0; at < bytes.Length;)
            {
                var count = Math.Min(Math.Min(step, bytes.Length - at), reader.Room.Length);
                bytes.AsSpan(at, count).CopyTo(reader.Room.Span);
                Assert.True(reader.Take(count, received.Add));
                at += count;
            }
            Assert.Equal(sent, received);
        }
    }

    [Theory]
    [InlineData("3C5A000000")]
    [InlineData("C3A5FFFF00")]
    [InlineData("395A050501")]
    public void A_frame_of_another_kind_is_refused_at_its_head(string bytes)
    {
        using var reader = new FrameReader([1]);
        Convert.FromHexString(bytes).CopyTo(reader.Room);
        Assert.False(reader.Take(bytes.Length / 2, static _ => { }));
    }

    /// <summary>Noise, cut and repeated frames, lengths that lie: the server hangs up or goes on, and others play undisturbed.</summary>
    [Fact]
    public async Task Broken_clients_harm_nobody()
    {
        using var table = new Table();
        var (ada, bob) = (table.Seat("Ada"), table.Seat("Bob"));
        var broken = Task.WhenAll(Enumerable.Range(0, 60).Select(seed => AttackAsync(table.Server, new Random(seed))));
        while (!broken.IsCompleted)
        {
            table.Players.ForEach(static player => player.Step(0.01));
            await Task.Delay(1, TestContext.Current.CancellationToken);
        }
        await broken;
        table.PlayUntil(() => ada.IsFinished && bob.IsFinished);
        Assert.Equal(ada.Order, bob.Order);
    }

    /// <summary>As an old system does with some: a local socket knows none of the network's options.</summary>
    [Fact]
    public async Task A_client_is_served_though_the_system_refuses_its_options()
    {
        using var realm = new TestRealm();
        var place = new UnixDomainSocketEndPoint($"\0{Guid.NewGuid()}");
        using var door = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        using var client = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        door.Bind(place);
        door.Listen();
        await client.ConnectAsync(place, TestContext.Current.CancellationToken);
        var serving = new Wire(await door.AcceptAsync(TestContext.Current.CancellationToken), realm.Realm).RunAsync();

        Assert.NotEqual(0, await client.ReceiveAsync(new byte[64], TestContext.Current.CancellationToken));
        client.Dispose();
        await serving;
    }

    /// <summary>Of both networks, and at both doors: who could sign in there could else not play.</summary>
    [Fact]
    public async Task A_server_on_every_address_meets_everybody()
    {
        Assert.SkipUnless(Socket.OSSupportsIPv6, "This machine has no long addresses.");
        using var server = GameServer.Start(new ServerOptions { Address = IPAddress.IPv6Any });
        using var web = new WebPort(server, 0);
        foreach (var port in new[] { server.EndPoint.Port, web.Address.Port })
        {
            foreach (var address in new[] { IPAddress.Loopback, IPAddress.IPv6Loopback })
            {
                using var player = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
                await player.ConnectAsync(address, port, TestContext.Current.CancellationToken);
            }
        }
    }

    [Fact]
    public async Task Whoever_connects_without_end_is_hung_up_on_and_others_are_greeted()
    {
        var clock = new StillClock();
        using var server = GameServer.Start(new ServerOptions { Time = clock });
        var connected = new List<Socket>();
        for (var i = 0; i < 300; i++)
            Assert.True(await IsGreeted(1));
        Assert.False(await IsGreeted(1));
        Assert.True(await IsGreeted(2));
        clock.Seconds = 10;
        Assert.True(await IsGreeted(1));
        connected.ForEach(static socket => socket.Dispose());

        async Task<bool> IsGreeted(byte from)
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
            connected.Add(socket);
            socket.Bind(new IPEndPoint(new IPAddress([127, 0, 0, from]), 0));
            await socket.ConnectAsync(server.EndPoint, TestContext.Current.CancellationToken);
            return await socket.ReceiveAsync(new byte[1], TestContext.Current.CancellationToken) > 0;
        }
    }

    private static async Task AttackAsync(GameServer server, Random random)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(server.EndPoint);
        var greeting = new byte[24];
        for (var length = 0; length < greeting.Length;)
            length += await socket.ReceiveAsync(greeting.AsMemory(length));
        var key = greeting[8..];
        try
        {
            // Some come in first: the noise goes on behind the door.
            if (random.Next(2) == 0)
            {
                await socket.SendAsync(Frame(new FlashBaseRequest(3).U8(1).Text($"x{random.Next()}").Text("").Text("x"), key));
                await socket.SendAsync(Frame(new FlashBaseRequest(342).Text($"X{random.Next()}"), key));
                await socket.SendAsync(Frame(new FlashBaseRequest(4).U16(0).I32(0), key));
            }
            for (var i = 0; i < 200; i++)
                await socket.SendAsync(Noise(random, key));
        }
        catch (SocketException)
        {
            // Sent away: what should happen.
        }
    }

    private static byte[] Noise(Random random, byte[] key)
    {
        var message = new byte[random.Next(1, 80)];
        random.NextBytes(message);
        // Mostly commands that exist, so that their handlers see the noise too.
        if (message.Length > 1 && random.Next(3) > 0)
            message[1] = (byte)(random.Next(2) * 0x80);
        var frame = Frame(message, key);
        return random.Next(40) switch
        {
            0 => frame[..random.Next(frame.Length)],
            1 => [.. frame, .. frame],
            _ => frame,
        };
    }

    private static byte[] Frame(FlashBaseRequest message, byte[] key) => Frame(message.GetBuffer(out var length)[..length], key);

    private static byte[] Frame(byte[] message, byte[] key)
    {
        var stream = new FlashCryptStream(message) { Key = key, Flag = FlashCryptStream.PACKET_FLAG_CRYPTED };
        var frame = new byte[message.Length + FlashSocketImp.HeaderLength];
        _ = stream.Read(frame, FlashSocketImp.HeaderLength - 1, message.Length + 1);
        stream.AdvanceKey();
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)(message.Length ^ FlashSocketImp.PACKET_SIZE_MAGIC));
        frame[2] = (byte)(frame[FlashSocketImp.HeaderLength] ^ message.Length);
        frame[3] ^= (byte)message.Length;
        return frame;
    }
}
