namespace Runemarch.Client.Platform;

/// <summary>The native libraries of the PC hall. Blocks are addresses of native memory.</summary>
public interface IHallClientSdk
{
    /// <summary>Each callback gets the block of handlers and the message object first, as a native method would.</summary>
    delegate void ConnectionCallback(nint handlers, nint handle);

    delegate void FailureCallback(nint handlers, nint handle, uint errorCode);

    delegate void MessageCallback(nint handlers, nint handle, int length, nint block);

    /// <summary>0 when there is none.</summary>
    nint CreateClientProcMsgObject();

    void ReleaseClientProcMsgObject(nint handle);

    bool ClientInitialize(nint handle);

    bool ClientConnect(nint handle, string connectionName);

    void ClientDisconnect(nint handle);

    bool ClientIsConnected(nint handle);

    /// <summary>0 on success.</summary>
    uint ClientSendMessage(nint handle, int length, nint block);

    /// <param name="handlers">Its first word is the address of four callbacks: connected, failed, destroyed, message.</param>
    void ClientAddEventHandler(nint handle, nint handlers);

    void ClientRemoveEventHandler(nint handle, nint handlers);
}
