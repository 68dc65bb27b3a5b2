using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Runemarch.Client.Net;
using Xunit;

namespace Runemarch.Tests.Client.Net;

/// <summary>The other end of a client's wire, written by hand: it sends what a test tells it and unscrambles what arrives.</summary>
internal sealed class LoopbackServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly List<byte> _received = [];
    private byte[] _key = [];
    private Socket? _peer;

    public LoopbackServer() => _listener.Start();

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    public bool HasPeer => _peer is not null;

    /// <summary>The peer has closed its end.</summary>
    public bool IsPeerGone
    {
        get
        {
            try
            {
                return _peer is null || (_peer.Poll(0, SelectMode.SelectRead) && _peer.Available == 0);
            }
            catch (SocketException)
            {
                return true;
            }
        }
    }

    public bool TryAccept()
    {
        if (!_listener.Pending())
            return false;
        _peer?.Dispose();
        _peer = _listener.AcceptSocket();
        _peer.NoDelay = true;
        _received.Clear();
        return true;
    }

    public void SendHandshake(params byte[] key)
    {
        _key = (byte[])key.Clone();
        SendFrame([.. BitConverter.GetBytes(key.Length), .. key]);
    }

    public void SendFrame(params byte[] payload) => SendRaw(Frame(payload));

    public void SendRaw(ReadOnlySpan<byte> bytes)
    {
        try
        {
            _peer!.Send(bytes);
        }
        catch (SocketException)
        {
            // The client has closed: what a test looks for.
        }
    }

    public void Drop()
    {
        _peer?.Dispose();
        _peer = null;
    }

    public static byte[] Frame(byte[] payload)
    {
        var frame = new byte[payload.Length + 4];
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)(payload.Length ^ FlashSocketImp.PACKET_SIZE_MAGIC));
        frame[2] = (byte)(payload[0] ^ payload.Length);
        frame[3] = (byte)payload.Length;
        payload.CopyTo(frame, 4);
        return frame;
    }

    /// <summary>The next whole message of the client, unscrambled; the key moves on as the client's does.</summary>
    public byte[]? TakeMessage()
    {
        Fill();
        if (_received.Count < 5)
            return null;
        var length = (_received[0] | _received[1] << 8) ^ FlashSocketImp.PACKET_SIZE_MAGIC;
        if (_received.Count < length + 4)
            return null;
        Assert.Equal(_received[4] ^ (byte)length, _received[2]);
        Assert.Equal(1, _received[3] ^ (byte)length);
        var payload = _received.GetRange(4, length).ToArray();
        _received.RemoveRange(0, length + 4);
        for (var i = 0; i < payload.Length; i++)
            payload[i] ^= _key[i % _key.Length];
        for (var i = 0; i < _key.Length; i++)
            _key[i] += (byte)length;
        return payload;
    }

    public void Dispose()
    {
        Drop();
        _listener.Stop();
    }

    private void Fill()
    {
        if (_peer is not { Available: > 0 })
            return;
        var chunk = new byte[_peer.Available];
        var count = _peer.Receive(chunk);
        _received.AddRange(chunk.AsSpan(0, count));
    }
}

/// <summary>Waits for things that need a real socket: as long as no busy machine takes.</summary>
internal static class Patience
{
    // Tests that wait hold their pool threads; sockets need some too.
    static Patience() => ThreadPool.SetMinThreads(64, 64);

    public static void Until(Func<bool> done, Action step)
    {
        var clock = Stopwatch.StartNew();
        while (!done())
        {
            Assert.True(clock.Elapsed < TimeSpan.FromMinutes(10), "waited in vain");
            step();
            Thread.Yield();
        }
    }
}
