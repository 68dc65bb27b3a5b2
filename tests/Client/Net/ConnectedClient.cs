using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Tests.Client.Net;

/// <summary>A client with its connection and nothing above it, and the server that it talks to.</summary>
internal sealed class ConnectedClient : INetHost, IDisposable
{
    private readonly Host _host = new();
    private readonly World.Scope _scope;

    public ConnectedClient()
    {
        _scope = _host.Enter();
        Net.NetHost = this;
    }

    public Host Host => _host;

    public LoopbackServer Server { get; } = new();

    public NetManager Net => NetManager.Instance;

    /// <summary>What the connection reported, in order: "up", "down 0", "message 9".</summary>
    public List<string> Events { get; } = [];

    public Action<FlashResponseBase>? OnMessage { get; set; }

    public void Connect(params byte[] key)
    {
        Open();
        Server.SendHandshake(key.Length > 0 ? key : [1, 2, 3]);
        Until(() => Net.State == eNetState.Connected);
    }

    /// <summary>Up to the server's side of a connection; no handshake yet.</summary>
    public void Open()
    {
        Net.Connect("127.0.0.1", Server.Port);
        Until(() => Server.TryAccept());
    }

    public void Until(Func<bool> done) => Patience.Until(done, () => Step());

    /// <summary>Steps some frames, so that what must not happen had the chance to.</summary>
    public void Rest(int frames = 20)
    {
        for (var i = 0; i < frames; i++)
        {
            Step();
            Thread.Sleep(1);
        }
    }

    public void Step(double seconds = 0.001) => _host.Step(seconds);

    public byte[] NextMessage()
    {
        byte[]? message = null;
        Until(() => (message = Server.TakeMessage()) is not null);
        return message!;
    }

    public void OnNetConneted() => Events.Add("up");

    public void OnNetDisconnected(int reason) => Events.Add($"down {reason}");

    public void OnNetMessage(FlashResponseBase message)
    {
        Events.Add($"message {message.prt}");
        OnMessage?.Invoke(message);
    }

    public IEnumerator RequestMsgbox_Confirm(string text, string button)
    {
        Events.Add("box");
        return PyxCoroutine.Empty;
    }

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
        Server.Dispose();
    }
}
