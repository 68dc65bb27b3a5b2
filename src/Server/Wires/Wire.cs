using System.Buffers;
using System.Buffers.Binary;
using System.Net.Sockets;
using System.Security.Cryptography;
using Runemarch.Client.Net;

namespace Runemarch.Server.Wires;

/// <summary>One client's socket: reads on pool threads, writes what the realm has stored. Both ways it holds only so much.</summary>
public sealed class Wire : IWire
{
    private const int KeyLength = 16;

    /// <summary>A client that leaves this much unread isn't there any more. A whole match must fit, for one who comes back to it.</summary>
    private const int MostUnsent = 2 << 20;

    /// <summary>Bytes of one client that wait for the realm; its next ones stay in the socket meanwhile.</summary>
    private const int MostUnhandled = 16 << 10;

    /// <summary>What a waiting message costs besides its bytes.</summary>
    private const int MessageCost = 64;

    private const int FirstRoom = 1024;
    private const int LargestKeptRoom = 16 << 10;

    private const int SilenceBeforeProbe = 20;
    private const int SecondsBetweenProbes = 5;
    private const int Probes = 4;

    /// <summary>For a client that is sent away, to read why.</summary>
    private static readonly TimeSpan lastWords = TimeSpan.FromSeconds(2);

    private readonly Socket _socket;
    private readonly Realm _realm;
    private readonly Lock _lock = new();
    private readonly Session _session;
    private readonly byte[] _key = RandomNumberGenerator.GetBytes(KeyLength);
    private ArrayBufferWriter<byte> _gathered = new(FirstRoom);
    private ArrayBufferWriter<byte> _leaving = new(FirstRoom);
    private TaskCompletionSource? _roomToRead;
    private int _unhandled;
    private volatile int _unsent;
    private bool _isSending;
    private bool _isClosing;

    public Wire(Socket socket, Realm realm)
    {
        _socket = socket;
        _realm = realm;
        socket.SendBufferSize = Session.MostUnderWay;
        Prefer(SocketOptionName.NoDelay, 1);
        // A machine that was unplugged says no good-bye: its opponents shall not wait for it half-turn by half-turn.
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        Prefer(SocketOptionName.TcpKeepAliveTime, SilenceBeforeProbe);
        Prefer(SocketOptionName.TcpKeepAliveInterval, SecondsBetweenProbes);
        Prefer(SocketOptionName.TcpKeepAliveRetryCount, Probes);
        Traffic.MarkBy(_key);
        _session = realm.Open(this);
    }

    public int Unsent => _unsent;

    public Traffic Traffic { get; } = new();

    /// <summary>Greets the client and serves it to the end of the connection.</summary>
    public async Task RunAsync()
    {
        Greet();
        using var reader = new FrameReader(_key);
        try
        {
            while (await _socket.ReceiveAsync(reader.Room, SocketFlags.None).ConfigureAwait(false) is > 0 and var count && reader.Take(count, Deliver))
                await RoomToRead().ConfigureAwait(false);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The link is gone: the normal end.
        }
        finally
        {
            Abort();
            _realm.End(_session);
        }
    }

    public void Send(ReadOnlySpan<byte> message)
    {
        lock (_lock)
        {
            if (_isClosing)
                return;
            _unsent += WriteFrame(_gathered, message);
            Traffic.CountSent();
            if (_unsent > MostUnsent)
                Abort();
        }
    }

    public void Flush()
    {
        lock (_lock)
        {
            if (_isSending)
                return;
            _isSending = true;
        }
        _ = SendAsync();
    }

    public void Handled(int length)
    {
        Traffic.CountTaken();
        lock (_lock)
        {
            _unhandled -= length + MessageCost;
            if (_unhandled <= MostUnhandled / 2)
                ReadOn();
        }
    }

    public void Close()
    {
        lock (_lock)
            _isClosing = true;
        _ = Task.Delay(lastWords).ContinueWith(_ => Abort(), TaskScheduler.Default);
    }

    public void Abort()
    {
        lock (_lock)
        {
            _isClosing = true;
            _gathered = new ArrayBufferWriter<byte>();
            _unsent = 0;
            ReadOn();
        }
        _socket.Dispose();
    }

    /// <summary>Older systems don't know every option: there the client is served all the same.</summary>
    private void Prefer(SocketOptionName option, int value)
    {
        try
        {
            _socket.SetSocketOption(SocketOptionLevel.Tcp, option, value);
        }
        catch (SocketException)
        {
        }
    }

    private void Greet()
    {
        var payload = new byte[sizeof(int) + _key.Length];
        BinaryPrimitives.WriteInt32LittleEndian(payload, _key.Length);
        _key.CopyTo(payload, sizeof(int));
        Send(payload);
        Flush();
    }

    private void Deliver(byte[] message)
    {
        lock (_lock)
            _unhandled += message.Length + MessageCost;
        _realm.Receive(_session, message);
    }

    private Task RoomToRead()
    {
        lock (_lock)
        {
            return _unhandled <= MostUnhandled || _isClosing
                ? Task.CompletedTask
                : (_roomToRead = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously)).Task;
        }
    }

    private void ReadOn()
    {
        _roomToRead?.SetResult();
        _roomToRead = null;
    }

    private async Task SendAsync()
    {
        try
        {
            while (TakeGathered() is { } bytes)
            {
                for (var sent = 0; sent < bytes.Length;)
                    sent += await _socket.SendAsync(bytes[sent..], SocketFlags.None).ConfigureAwait(false);
                lock (_lock)
                    _unsent -= bytes.Length;
                if (!_session.Inbox.IsEmpty)
                    _realm.Wake(_session);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Abort();
        }
    }

    /// <summary>What to send next; null ends the sending, with a good-bye when the connection is to close.</summary>
    private ReadOnlyMemory<byte>? TakeGathered()
    {
        lock (_lock)
        {
            if (_leaving.Capacity > LargestKeptRoom)
                _leaving = new ArrayBufferWriter<byte>(FirstRoom);
            if (_gathered.WrittenCount == 0)
            {
                _isSending = false;
                if (_isClosing)
                    _socket.Shutdown(SocketShutdown.Send);
                return null;
            }
            (_gathered, _leaving) = (_leaving, _gathered);
            _gathered.ResetWrittenCount();
            return _leaving.WrittenMemory;
        }
    }

    private static int WriteFrame(ArrayBufferWriter<byte> to, ReadOnlySpan<byte> payload)
    {
        const int plain = 0;
        var length = payload.Length + FlashSocketImp.HeaderLength;
        var frame = to.GetSpan(length)[..length];
        frame[FlashSocketImp.HeaderLength - 1] = plain;
        payload.CopyTo(frame[FlashSocketImp.HeaderLength..]);
        FlashSocketImp.Seal(frame);
        to.Advance(length);
        return length;
    }
}
