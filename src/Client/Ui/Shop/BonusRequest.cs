using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>
/// A move in a game of chance. Its reply is all that the client ever hears of it, so it is taken in also when the player has left the
/// screen meanwhile.
/// </summary>
internal sealed class BonusRequest(uint command, int operation, int value)
{
    /// <summary>The server's result code; null as long as there is none.</summary>
    public int? Ack { get; private set; }

    /// <param name="warning">For the log, when the request can't leave or gets no reply.</param>
    /// <param name="take">Reads a good reply.</param>
    public IEnumerator coSend(string warning, Action<FlashAsyncResponse>? take = null)
    {
        if (!NetManager.Instance.IsBlocking)
        {
            var request = new FlashAsyncRequest(command);
            request.WriteUInt8(operation);
            request.WriteUInt8(value);
            NetManager.Instance.SendAsync(request);
            yield return new PyxWaitForCoroutine(SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(coReceive(request, take)));
        }
        if (Ack is null)
            Log.Warn(warning);
    }

    private IEnumerator coReceive(FlashAsyncRequest request, Action<FlashAsyncResponse>? take)
    {
        yield return request;
        Ack = request.response?.ReadUInt8();
        if (Ack == 0)
            take?.Invoke(request.response!);
    }
}
