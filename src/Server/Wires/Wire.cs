using System.Buffers;
using System.Buffers.Binary;
using System.Net.Sockets;
using System.Security.Cryptography;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Server.Wires;

/// <summary>One client's socket: reads on pool threads, writes what the realm has gathered.</summary>
public sealed class Wire : IWire
{
    private const int KeyLength = 16;

    /// <summary>A client that leaves this much unread isn't there any more.</summary>
    private const int MostUnsent = 8 << 20;

    /// <summary>Messages of one client that wait for the realm; its next bytes wait meanwhile.</summary>
    private const int MostUnread = 256;

    private const int SilenceBeforeProbe = 20;
    private const int SecondsBetweenProbes = 5;
    private const int Probes = 4;

    private readonly Socket _socket;
    private readonly Realm _realm;
    private readonly Lock _lock = new();
    private readonly SemaphoreSlim _unread = new(MostUnread);
    private ArrayBufferWriter<byte> _gathered = new(1024);
    private ArrayBufferWriter<byte> _leaving = new(1024);
    private bool _isSending;
    private bool _isClosing;

    public Wire(Socket socket, Realm realm)
    {
        _socket = socket;
        _realm = realm;
        socket.NoDelay = true;
        // A machine that was unplugged says no good-bye: its opponents shall not wait for it half-turn by half-turn.
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, SilenceBeforeProbe);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, SecondsBetweenProbes);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, Probes);
    }

    /// <summary>Greets the client and serves it to the end of the connection.</summary>
    public async Task RunAsync()
    {
        var key = RandomNumberGenerator.GetBytes(KeyLength);
        Greet(key);
        var session = _realm.Open(this);
        using var reader = new FrameReader(key);
        try
        {
            var arrived = new List<byte[]>();
            while (await _socket.ReceiveAsync(reader.Room, SocketFlags.None).ConfigureAwait(false) is > 0 and var count)
            {
                var isWhole = reader.Take(count, arrived.Add);
                foreach (var message in arrived)
                {
                    await _unread.WaitAsync().ConfigureAwait(false);
                    _realm.Receive(session, message);
                }
                arrived.Clear();
                if (!isWhole)
                    break;
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The link is gone: the normal end.
        }
        finally
        {
            _realm.End(session);
            _socket.Dispose();
        }
    }

    public void Send(ReadOnlySpan<byte> message)
    {
        if (message.Length > FlashSocketImp.MaxPayload)
        {
            Log.Error("message {0} of {1} bytes is too long for a frame", BinaryPrimitives.ReadUInt16LittleEndian(message), message.Length);
            return;
        }
        lock (_lock)
        {
            if (_isClosing)
                return;
            WriteFrame(_gathered, message);
            if (_gathered.WrittenCount > MostUnsent)
                _socket.Dispose();
        }
    }

    public void Flush()
    {
        lock (_lock)
        {
            if (_isSending || (_gathered.WrittenCount == 0 && !_isClosing))
                return;
            _isSending = true;
        }
        _ = SendAsync();
    }

    public void Handled() => _unread.Release();

    public void Close()
    {
        lock (_lock)
            _isClosing = true;
    }

    public void Abort()
    {
        lock (_lock)
        {
            _gathered.ResetWrittenCount();
            _socket.Dispose();
        }
    }

    private void Greet(byte[] key)
    {
        var payload = new byte[sizeof(int) + key.Length];
        BinaryPrimitives.WriteInt32LittleEndian(payload, key.Length);
        key.CopyTo(payload, sizeof(int));
        lock (_lock)
            WriteFrame(_gathered, payload);
        Flush();
    }

    private async Task SendAsync()
    {
        try
        {
            while (TakeGathered() is { } bytes)
            {
                for (var sent = 0; sent < bytes.Length;)
                    sent += await _socket.SendAsync(bytes[sent..], SocketFlags.None).ConfigureAwait(false);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Reading ends with the same cause and tells the realm.
        }
    }

    /// <summary>What to send next; null ends the sending, and the connection when that was asked for.</summary>
    private ReadOnlyMemory<byte>? TakeGathered()
    {
        lock (_lock)
        {
            if (_gathered.WrittenCount == 0)
            {
                _isSending = false;
                if (_isClosing)
                    _ = HangUpAsync();
                return null;
            }
            (_gathered, _leaving) = (_leaving, _gathered);
            _gathered.ResetWrittenCount();
            return _leaving.WrittenMemory;
        }
    }

    /// <summary>Says good-bye first: closing at once could tear away what the client hasn't read yet.</summary>
    private async Task HangUpAsync()
    {
        try
        {
            _socket.Shutdown(SocketShutdown.Send);
            await Task.Delay(TimeSpan.FromSeconds(2)).ConfigureAwait(false);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The client was faster.
        }
        _socket.Dispose();
    }

    private static void WriteFrame(ArrayBufferWriter<byte> to, ReadOnlySpan<byte> payload)
    {
        const int plain = 0;
        var length = payload.Length + FlashSocketImp.HeaderLength;
        var frame = to.GetSpan(length)[..length];
        frame[FlashSocketImp.HeaderLength - 1] = plain;
        payload.CopyTo(frame[FlashSocketImp.HeaderLength..]);
        FlashSocketImp.Seal(frame);
        to.Advance(length);
    }
}
