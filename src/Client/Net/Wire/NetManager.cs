using System.Buffers.Binary;
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

public enum eNetState
{
    Closed = 0,
    Disconnected = 1,
    Connecting = 2,
    Connected = 3,
    Receiving = 4,
}

/// <summary>
/// The client's one connection to a game server. While the login runs only <see cref="SendLogin"/> writes; what
/// <see cref="Send(FlashBaseRequest)"/> queued flows, in order, from <see cref="ProcessReceive"/> on.
/// </summary>
public sealed class NetManager : SingletonBase<NetManager>
{
    private const int ReasonLost = 0;
    private const int ReasonClosed = 1;
    private const float HandshakeTimeout = 10;
    private const int KeyLengthSize = 4;

    /// <summary>Messages. The others wait for the next frame: the game is drawn, and can be left, however many the server sends.</summary>
    private const int MostInFrame = 500;

    private readonly PyxCoroutineExecuter _executer = new();

    /// <summary>Its turn comes when all news of the frame has been read: an answer belongs to the next one, however fast it is.</summary>
    private readonly PyxCoroutineExecuter _outbox = new();
    private readonly FlashSocketImp _netSocket = new();
    private readonly List<FlashAsyncRequest> _reqPools = [];
    private byte[]? _cryptKey;
    private eNetState _state;
    private int _nextReq;
    private int _connection;

    /// <summary>Hears of the connection. Without one the messages are dropped.</summary>
    public INetHost? NetHost { get; set; }

    public eNetState State => _state;

    public bool IsConnected => _state == eNetState.Receiving;

    /// <summary>A request awaits its reply: screens refuse a second action meanwhile.</summary>
    public bool IsBlocking => _reqPools.Count > 0;

    public Traffic Traffic => _netSocket.Traffic;

    /// <summary>The next frame finds a connection, bytes, or the end of it.</summary>
    public bool HasNews => _netSocket.HasNews;

    public void Connect(string address, int port)
    {
        if (_state is not (eNetState.Closed or eNetState.Disconnected))
            return;
        _state = eNetState.Connecting;
        _executer.AddParalleledTask(coConnection(address, port, ++_connection));
    }

    /// <param name="force">Also drops everything that waits to be sent, and fails every pending request.</param>
    public void Disconnect(bool force = false)
    {
        if (force)
        {
            _executer.Clear();
            _outbox.Clear();
            FailPending();
        }
        Close(ReasonClosed);
    }

    /// <summary>The login is complete: the queue flows.</summary>
    public void ProcessReceive()
    {
        if (_state == eNetState.Connected)
            _state = eNetState.Receiving;
    }

    public void Send(FlashBaseRequest message)
    {
        var bytes = message.GetBuffer(out var length);
        Queue(bytes, length);
    }

    public void Send(FlashRequestWithStr message)
    {
        var bytes = message.getSendBytesArray(out var length);
        Queue(bytes, length);
    }

    /// <summary>Writes a message of the login at once.</summary>
    public void SendLogin(FlashBaseRequest message)
    {
        if (_state != eNetState.Connected)
        {
            Log.Error("not in login state");
            return;
        }
        var bytes = message.GetBuffer(out var length);
        _outbox.AddParalleledTask(coSendDirect(bytes, length));
    }

    public void SendAsync(FlashAsyncRequest request)
    {
        request.timestamp = unchecked(Time.Ticks - 1) | 1;
        request.GetBuffer(out var length);
        if (!Fits(length))
        {
            request.SetResponse(null);
            return;
        }
        _reqPools.Add(request);
        _outbox.AddOrderedTask(coSendRequest(request));
    }

    /// <summary>Gives a request up: it ends without a reply.</summary>
    public void CancelAsync(FlashAsyncRequest request)
    {
        if (request.isDone)
            return;
        _reqPools.Remove(request);
        request.SetResponse(null);
    }

    protected override void OnCreated() => DataSender.Current = new NetDataSender();

    protected override void OnFrame()
    {
        _executer.Update();
        _outbox.Update();
    }

    protected override void OnDestroyed()
    {
        // What was said in the last frame still leaves.
        _outbox.Update();
        _state = eNetState.Closed;
        _netSocket.Close();
    }

    private IEnumerator coConnection(string address, int port, int connection)
    {
        var stream = new FlashCryptStream(FlashSocketImp.BufferLength);
        yield return _netSocket.ConnectAsync(address, port);
        if (IsOver(connection))
            yield break;
        yield return _netSocket.ReceiveAsync(stream, HandshakeTimeout);
        if (IsOver(connection))
            yield break;
        if (!TakeKeys(stream))
        {
            Log.Warn("handshake without a usable key");
            Close(ReasonLost);
            yield break;
        }
        RenewPending();
        _state = eNetState.Connected;
        NetHost?.OnNetConneted();
        var (frame, taken) = (Time.Frame, 0);
        while (!IsOver(connection))
        {
            if (frame != Time.Frame)
                (frame, taken) = (Time.Frame, 0);
            if (taken++ >= MostInFrame)
            {
                yield return null;
                continue;
            }
            stream.Position = -1;
            yield return _netSocket.ReceiveAsync(stream, 0);
            if (connection == _connection && stream.Position > 0)
                Deliver(stream.ToArray());
        }
    }

    /// <summary>True when the routine's connection has ended. One that broke by itself is closed here.</summary>
    private bool IsOver(int connection)
    {
        if (connection != _connection || _state == eNetState.Closed)
            return true;
        if (_netSocket.Connected)
            return false;
        Close(ReasonLost);
        return true;
    }

    /// <summary>The handshake frame carries the length of the key and the key.</summary>
    private bool TakeKeys(FlashCryptStream stream)
    {
        var payload = stream.ToArray();
        if (payload.Length <= KeyLengthSize)
            return false;
        var length = BinaryPrimitives.ReadInt32LittleEndian(payload);
        if (length < 1 || length > payload.Length - KeyLengthSize)
            return false;
        _cryptKey = payload.AsSpan(KeyLengthSize, length).ToArray();
        Traffic.MarkBy(_cryptKey);
        stream.Key = (byte[])_cryptKey.Clone();
        return true;
    }

    /// <summary>What was written to the old connection gets no reply any more.</summary>
    private void RenewPending()
    {
        for (var i = _reqPools.Count - 1; i >= 0; i--)
        {
            var request = _reqPools[i];
            if (request.requestId == 0)
                continue;
            if (request.autoResend)
            {
                // Unwritten again: another lost connection must not queue it a second time.
                request.requestId = 0;
                _outbox.AddOrderedTask(coSendRequest(request));
                continue;
            }
            _reqPools.RemoveAt(i);
            request.SetResponse(null);
        }
    }

    private void Deliver(byte[] payload)
    {
        try
        {
            if (payload.Length > 1 && (payload[1] & FlashAsyncRequest.ReplyBit >> 8) != 0)
                Answer(new FlashAsyncResponse(payload));
            else
                NetHost?.OnNetMessage(new FlashResponseBase(payload, payload.Length));
        }
        catch (Exception exception)
        {
            // One message that nobody can digest must not silence the connection.
            Log.Exception(exception);
        }
    }

    private void Answer(FlashAsyncResponse reply)
    {
        for (var i = 0; i < _reqPools.Count; i++)
        {
            var request = _reqPools[i];
            if (request.requestId != reply.responseId)
                continue;
            _reqPools.RemoveAt(i);
            request.SetResponse(reply);
            return;
        }
    }

    private void FailPending()
    {
        var pending = _reqPools.ToArray();
        _reqPools.Clear();
        foreach (var request in pending)
            request.SetResponse(null);
    }

    private void Queue(byte[] bytes, int length)
    {
        if (Fits(length))
            _outbox.AddOrderedTask(coSendQueued(bytes, length));
    }

    private static bool Fits(int length)
    {
        if (length <= FlashSocketImp.MaxPayload)
            return true;
        Log.Error("message of {0} bytes is too long for a frame: not sent", length);
        return false;
    }

    private IEnumerator coSendRequest(FlashAsyncRequest request)
    {
        while (!CanWriteQueued)
            yield return null;
        if (!_reqPools.Contains(request))
            yield break;
        _nextReq = unchecked(_nextReq + 1);
        request.requestId = (ushort)(_nextReq | FlashAsyncRequest.ReplyBit);
        var bytes = request.GetBuffer(out var length);
        yield return coSendDirect(bytes, length);
    }

    private IEnumerator coSendQueued(byte[] bytes, int length)
    {
        while (!CanWriteQueued)
            yield return null;
        yield return coSendDirect(bytes, length);
    }

    // A frame is scrambled with the key that the frame before it left behind.
    private bool CanWriteQueued => _state == eNetState.Receiving && !_netSocket.IsSending;

    private IEnumerator coSendDirect(byte[] bytes, int length)
    {
        var stream = new FlashCryptStream(bytes, 0, length) { Key = _cryptKey, Flag = FlashCryptStream.PACKET_FLAG_CRYPTED };
        yield return _netSocket.SendAsync(stream);
        stream.AdvanceKey();
    }

    private void Close(int reason)
    {
        if (_state == eNetState.Closed)
            return;
        _state = eNetState.Closed;
        _netSocket.Close();
        NetHost?.OnNetDisconnected(reason);
    }
}
