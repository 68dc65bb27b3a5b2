namespace Runemarch.Client.Net;

/// <summary>What carries the passes of a match to the server.</summary>
public interface IRelayWire
{
    bool IsConnected { get; }

    void Send(FlashBaseRequest pass);
}

/// <summary>The client's own connection.</summary>
internal sealed class ServerWire : IRelayWire
{
    public bool IsConnected => NetManager.Instance.IsConnected;

    public void Send(FlashBaseRequest pass) => NetManager.Instance.Send(pass);
}
