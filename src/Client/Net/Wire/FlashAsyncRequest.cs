using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>
/// A message that awaits a reply. It is a routine: yield it, then look at <see cref="response"/>, which is null when
/// the request failed or was given up.
/// </summary>
public class FlashAsyncRequest : FlashBaseRequest, IEnumerator
{
    public const int ReplyBit = 0x8000;

    private const int RequestIdAt = 2;

    private ushort _requestId;

    public FlashAsyncRequest(uint command) : base(command)
    {
        WriteUInt16(0);
        SetInt16(0, (int)command | ReplyBit);
    }

    /// <summary>0 until the request is first written to a connection.</summary>
    public ushort requestId
    {
        get => _requestId;
        set
        {
            _requestId = value;
            SetInt16(RequestIdAt, value);
        }
    }

    /// <summary>When it was handed to the connection; 0 before that.</summary>
    public int timestamp { get; set; }

    /// <summary>After a lost connection it is sent again instead of failing.</summary>
    public bool autoResend { get; set; }

    public bool isDone { get; private set; }

    /// <summary>Milliseconds from hand-over to completion.</summary>
    public int responseTime { get; private set; }

    public FlashAsyncResponse? response { get; private set; }

    public int duration => unchecked(Time.Ticks - timestamp);

    object? IEnumerator.Current => null;

    bool IEnumerator.MoveNext()
    {
        if (timestamp == 0)
            NetManager.Instance.SendAsync(this);
        return !isDone;
    }

    void IEnumerator.Reset()
    {
    }

    /// <summary>False when another request is pending: nothing was sent.</summary>
    public virtual bool Send()
    {
        if (NetManager.Instance.IsBlocking)
            return false;
        NetManager.Instance.SendAsync(this);
        return true;
    }

    public virtual void SetResponse(FlashAsyncResponse? reply)
    {
        isDone = true;
        response = reply;
        responseTime = Math.Max(0, duration);
    }
}
