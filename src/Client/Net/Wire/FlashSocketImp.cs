using System.Buffers.Binary;
using System.Collections;
using System.Net;
using System.Net.Sockets;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>
/// The one socket to the game server: moves whole frames. Every operation is a routine that does once a frame what the system can do
/// at once, so nothing blocks, no continuation runs game code, and what arrives within a frame waits for the next.
/// </summary>
public sealed class FlashSocketImp : IDisposable
{
    /// <summary>Mixed into every frame header: each side takes only frames of its own kind.</summary>
    public const ushort PACKET_SIZE_MAGIC = 0x5A3C;

    public const int HeaderLength = 4;
    public const int BufferLength = 65536;
    public const int MaxPayload = BufferLength - HeaderLength;

    /// <summary>The link has ended.</summary>
    private const int Gone = -1;

    private const float ResolveTimeout = 10;
    private const float ConnectTimeout = 15;
    private const float FrameTimeout = 30;

    private readonly byte[] _sendBuffer = new byte[BufferLength];
    private readonly byte[] _recvBuffer = new byte[BufferLength];
    private Socket? _rawSocket;
    private Task? _connecting;
    private int _closings;
    private int _sendBufferLen;
    private int _recvBufferLen;
    private float _sendTimeout = FrameTimeout;
    private double _curSendTimeout = double.PositiveInfinity;
    private float _recvTimeout = FrameTimeout;
    private double _curRecvTimeout = double.PositiveInfinity;

    public bool Connected => _rawSocket is { Connected: true };

    /// <summary>A frame is on its way out.</summary>
    public bool IsSending => _sendBufferLen > 0;

    /// <summary>Of the last connection.</summary>
    public Traffic Traffic { get; private set; } = new();

    /// <summary>The next frame finds a connection, a message, bytes, or the end of it.</summary>
    public bool HasNews => _connecting is not { IsCompleted: false }
        && (_rawSocket is not { Connected: true } socket || LookForFrame() == FrameState.Complete || socket.Poll(0, SelectMode.SelectRead));

    public float SendTimeout
    {
        get => _sendTimeout;
        set => _curSendTimeout = EarlierDeadline(_curSendTimeout, _sendTimeout = value);
    }

    public float ReceiveTimeout
    {
        get => _recvTimeout;
        set => _curRecvTimeout = EarlierDeadline(_curRecvTimeout, _recvTimeout = value);
    }

    /// <summary>Completes the header of a frame that holds its flag byte and its payload.</summary>
    public static void Seal(Span<byte> frame)
    {
        var payload = frame.Length - HeaderLength;
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)(payload ^ PACKET_SIZE_MAGIC));
        frame[2] = (byte)(frame[HeaderLength] ^ payload);
        frame[3] ^= (byte)payload;
    }

    /// <summary>Whether bytes begin a frame of this kind; the header and one more byte must be there.</summary>
    public static bool IsSealed(ReadOnlySpan<byte> bytes) =>
        LengthOf(bytes) is > 0 and <= MaxPayload and var payload && bytes[HeaderLength] == (byte)(bytes[2] ^ payload);

    /// <summary>Length of the payload of the frame that begins here.</summary>
    public static int LengthOf(ReadOnlySpan<byte> bytes) => BinaryPrimitives.ReadUInt16LittleEndian(bytes) ^ PACKET_SIZE_MAGIC;

    public void Close() => _InternalClose();

    public void Dispose() => _InternalClose();

    public IEnumerator ConnectAsync(string host, int port)
    {
        if (_rawSocket is not null)
            yield break;
        if (IPAddress.TryParse(host, out var address))
        {
            yield return ConnectAsync(address, port);
            yield break;
        }
        var deadline = Time.Now + ResolveTimeout;
        var closings = _closings;
        var lookup = Attempt(() => Dns.GetHostAddressesAsync(host));
        do
            yield return null;
        while (!lookup.IsCompleted && Time.Now <= deadline && closings == _closings);
        // Closed meanwhile: the socket may be another connection's by now.
        if (closings != _closings)
            yield break;
        if (!Succeeded(lookup) || lookup.Result.Length == 0)
            Abort("Resolve");
        else
            yield return ConnectAsync(lookup.Result[0], port);
    }

    public IEnumerator ConnectAsync(IPAddress address, int port)
    {
        if (_rawSocket is not null)
            yield break;
        Socket socket;
        try
        {
            socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        }
        catch (SocketException)
        {
            Abort("Connect");
            yield break;
        }
        _rawSocket = socket;
        Traffic = new Traffic();
        var deadline = Time.Now + ConnectTimeout;
        var connect = Attempt(async () =>
        {
            await socket.ConnectAsync(address, port).ConfigureAwait(false);
            return 0;
        });
        _connecting = connect;
        do
            yield return null;
        while (!connect.IsCompleted && Time.Now <= deadline);
        if (_rawSocket != socket)
            yield break;
        if (Succeeded(connect) && socket.Connected)
            socket.Blocking = false;
        else
            Abort("Connect");
    }

    /// <summary>Sends the rest of the stream as one frame, after the frame that is under way.</summary>
    public IEnumerator SendAsync(Stream stream)
    {
        while (_sendBufferLen > 0)
            yield return null;
        if (_rawSocket is not { } socket)
            yield break;
        var count = stream.Length - stream.Position;
        if (count < 2)
            yield break;
        if (count - 1 > MaxPayload)
        {
            Log.Error("message of {0} bytes is too long for a frame", count - 1);
            yield break;
        }
        FillFrame(stream, (int)count - 1);
        _curSendTimeout = Time.Now + _sendTimeout;
        var sent = 0;
        while (sent < _sendBufferLen)
        {
            var step = Outcome(socket.Send(_sendBuffer.AsSpan(sent, _sendBufferLen - sent), SocketFlags.None, out var error), error);
            if (step == Gone || Time.Now > _curSendTimeout)
            {
                Abort("Send");
                yield break;
            }
            sent += step;
            if (step > 0)
                continue;
            yield return null;
            // Somebody else closed the socket; the buffer may serve the next connection by now.
            if (_rawSocket != socket)
                yield break;
        }
        Traffic.CountSent();
        _sendBufferLen = 0;
    }

    /// <summary>Receives one frame into the stream: flag byte, then payload. A time-out of 0 waits without limit for a new frame.</summary>
    public IEnumerator ReceiveAsync(Stream stream, float timeout)
    {
        if (_rawSocket is not { } socket)
            yield break;
        _curRecvTimeout = timeout > 0 ? Time.Now + timeout
            : _recvBufferLen == 0 ? double.PositiveInfinity
            : Time.Now + _recvTimeout;
        while (true)
        {
            var frame = LookForFrame();
            if (frame == FrameState.Broken)
            {
                Abort("Receive");
                yield break;
            }
            if (frame == FrameState.Complete)
            {
                DeliverFrame(stream);
                yield break;
            }
            var count = socket.Receive(_recvBuffer.AsSpan(_recvBufferLen), SocketFlags.None, out var error);
            var step = count == 0 && error == SocketError.Success ? Gone : Outcome(count, error);
            if (step == Gone || Time.Now > _curRecvTimeout)
            {
                Abort("Receive");
                yield break;
            }
            _recvBufferLen += step;
            if (step > 0)
                continue;
            yield return null;
            if (_rawSocket != socket)
                yield break;
        }
    }

    /// <summary>The bytes that went; 0 when the system has to wait.</summary>
    private static int Outcome(int count, SocketError error) => error switch
    {
        SocketError.Success => count,
        SocketError.WouldBlock or SocketError.IOPending or SocketError.Interrupted => 0,
        _ => Gone,
    };

    private void FillFrame(Stream stream, int payload)
    {
        _ = stream.Read(_sendBuffer, HeaderLength - 1, payload + 1);
        _sendBufferLen = payload + HeaderLength;
        Seal(_sendBuffer.AsSpan(0, _sendBufferLen));
    }

    private enum FrameState
    {
        Partial,
        Complete,
        Broken,
    }

    private int PayloadLength => LengthOf(_recvBuffer);

    private FrameState LookForFrame()
    {
        if (_recvBufferLen <= HeaderLength)
            return FrameState.Partial;
        if (!IsSealed(_recvBuffer))
            return FrameState.Broken;
        return _recvBufferLen >= PayloadLength + HeaderLength ? FrameState.Complete : FrameState.Partial;
    }

    private void DeliverFrame(Stream stream)
    {
        Traffic.CountTaken();
        var payload = PayloadLength;
        _recvBuffer[3] ^= (byte)payload;
        stream.Write(_recvBuffer, HeaderLength - 1, payload + 1);
        _recvBufferLen -= payload + HeaderLength;
        Buffer.BlockCopy(_recvBuffer, payload + HeaderLength, _recvBuffer, 0, _recvBufferLen);
    }

    private void Abort(string step)
    {
        _InternalClose();
        Log.Warn("FlashSocket aborted in " + step + ".");
    }

    private void _InternalClose()
    {
        _closings++;
        _rawSocket?.Dispose();
        _rawSocket = null;
        _sendBufferLen = 0;
        _recvBufferLen = 0;
    }

    private static double EarlierDeadline(double current, float seconds) =>
        seconds <= 0 ? double.PositiveInfinity : Math.Min(current, Time.Now + seconds);

    /// <summary>Starts a system call; what it throws at once becomes its outcome.</summary>
    private static Task<T> Attempt<T>(Func<Task<T>> call)
    {
        try
        {
            return call();
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException or ArgumentException or InvalidOperationException)
        {
            return Task.FromException<T>(e);
        }
    }

    private static bool Succeeded(Task task)
    {
        // Reading the exception marks it as seen.
        _ = task.Exception;
        return task.IsCompletedSuccessfully;
    }
}
