using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>A socket that speaks the game's frames and nothing more: thousands of them fit into one program.</summary>
public sealed class WireClient : IDisposable
{
    private readonly Socket _socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
    private readonly byte[] _header = new byte[FlashSocketImp.HeaderLength];
    private BufferedStream _reading = null!;
    private byte[] _key = [];
    private ushort _lastRequest;

    public uint Id { get; private set; }

    public string Name { get; private set; } = "";

    /// <summary>The id that the next request will have.</summary>
    public ushort NextRequest => (ushort)(_lastRequest + 1 | FlashAsyncRequest.ReplyBit);

    /// <summary>Sees every message that is read.</summary>
    public Action<byte[]>? Heard { get; set; }

    /// <param name="from">An address of this machine; the server lets only so many a second come from each.</param>
    public static async Task<WireClient> ConnectAsync(IPEndPoint server, IPAddress? from = null)
    {
        var client = new WireClient();
        if (from is not null)
            client._socket.Bind(new IPEndPoint(from, 0));
        await client._socket.ConnectAsync(server);
        client._reading = new BufferedStream(new NetworkStream(client._socket));
        client._key = (await client.NextAsync())[4..];
        return client;
    }

    public static int IdOf(byte[] message) => BinaryPrimitives.ReadUInt16LittleEndian(message);

    /// <summary>Logs in by the account alone, takes a name if there is none, and reads up to the heroes. Returns the stored preferences.</summary>
    public async Task<byte[]> EnterAsync(string account)
    {
        await SendAsync(new FlashBaseRequest(Protocol.CMD_ACCOUNT_LOGIN).U8(1).Text(account).Text("").Text("TryLogin").U16(2000));
        var self = await TakeAsync(Protocol.PRT_SELF);
        Id = BinaryPrimitives.ReadUInt32LittleEndian(self.AsSpan(10));
        Name = System.Text.Encoding.UTF8.GetString(self, 26, BinaryPrimitives.ReadUInt16LittleEndian(self.AsSpan(22)));
        if (Name.Length == 0)
            await SendAsync(new FlashBaseRequest(Protocol.CMD_CREATE_CHAR).Text(Name = "P" + account));
        await SendAsync(new FlashBaseRequest(Protocol.CMD_LOGIN).U16(0).I32(0));
        // On a busy machine the heroes come before the answer.
        var request = await RequestAsync(new FlashAsyncRequest(Protocol.CMD_SYNC_DATA).U16(0));
        var (preferences, hasHeroes) = (Array.Empty<byte>(), false);
        while (preferences.Length == 0 || !hasHeroes)
        {
            var message = await NextAsync();
            hasHeroes |= IdOf(message) == Protocol.PRT_HERO;
            if (IdOf(message) == request)
                preferences = message;
        }
        return preferences;
    }

    public async Task<byte[]> AskAsync(FlashAsyncRequest request) => await TakeAsync(await RequestAsync(request));

    /// <summary>Doesn't wait for the answer; returns its id.</summary>
    public async Task<ushort> RequestAsync(FlashAsyncRequest request)
    {
        request.requestId = _lastRequest = NextRequest;
        await SendAsync(request);
        return request.requestId;
    }

    public async Task SendAsync(FlashBaseRequest message)
    {
        var bytes = message.GetBuffer(out var length);
        var stream = new FlashCryptStream(bytes, 0, length) { Key = _key, Flag = FlashCryptStream.PACKET_FLAG_CRYPTED };
        var frame = new byte[length + FlashSocketImp.HeaderLength];
        _ = stream.Read(frame, FlashSocketImp.HeaderLength - 1, length + 1);
        stream.AdvanceKey();
        FlashSocketImp.Seal(frame);
        await _socket.SendAsync(frame);
    }

    /// <summary>Reads up to the next message with that id.</summary>
    public async Task<byte[]> TakeAsync(uint id)
    {
        byte[] message;
        do
            message = await NextAsync();
        while (IdOf(message) != id);
        return message;
    }

    /// <exception cref="IOException">The connection has ended.</exception>
    public async Task<byte[]> NextAsync()
    {
        await _reading.ReadExactlyAsync(_header);
        var message = new byte[FlashSocketImp.LengthOf(_header)];
        await _reading.ReadExactlyAsync(message);
        Heard?.Invoke(message);
        return message;
    }

    public void Dispose() => _socket.Dispose();
}
