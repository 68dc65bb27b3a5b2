namespace Runemarch.Client.Net;

/// <summary>Takes the messages that the server pushes: one handler an id, registered when the receiver is made.</summary>
public class NetReceiverBase
{
    public delegate void ResponseFun(FlashResponseBase prt);

    private readonly HandlerTable<ResponseFun> _responseFunc = new();

    public NetReceiverBase() => OnInit();

    public virtual void OnInit()
    {
    }

    public virtual void OnFinal()
    {
    }

    public void SetNetCallbackFunc(uint recvType, ResponseFun cbFun) => _responseFunc.Add(recvType, cbFun);

    public void OnSvrNetEvent(uint recvType, FlashResponseBase prt) => _responseFunc.Find(recvType)?.Invoke(prt);

    /// <summary>Ends the receiver: no id has a handler afterwards.</summary>
    public void Final()
    {
        _responseFunc.Clear();
        OnFinal();
    }
}
