using System.Collections;

namespace Runemarch.Client.Net;

/// <summary>What the connection tells and asks the game above it. The global scene is one.</summary>
public interface INetHost
{
    /// <summary>The handshake is done: the login request goes out now.</summary>
    void OnNetConneted();

    /// <summary>A connection that had been started has closed. 0: it failed or was lost, 1: the client closed it.</summary>
    void OnNetDisconnected(int reason);

    void OnNetMessage(FlashResponseBase message);

    /// <summary>Queues a box with one button.</summary>
    IEnumerator RequestMsgbox_Confirm(string text, string button);
}
