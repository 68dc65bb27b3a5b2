using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>
/// A craft or a break on its way to the server. The player has seen it done, so it waits for a free line and outlives the screen that
/// gave it. A task that yields it goes on when it is answered, and a refusal read.
/// </summary>
public sealed class WorkshopOrder : IEnumerator
{
    private bool isOver;

    private WorkshopOrder(EquipmentKind kind, int operation, int itemID, int count)
    {
        var request = new FlashAsyncRequest(kind.Command);
        request.WriteUInt8((byte)operation);
        request.WriteUInt32((uint)itemID);
        request.WriteUInt8((byte)Math.Min(count, byte.MaxValue));
        // A game that ends has no further frame, and nobody waits for the answer.
        if (World.Current.IsShuttingDown)
            NetManager.Instance.SendAsync(request);
        else
            _ = SceneGlobal.Instance.CoroutineWorker + coSend(request, SceneGlobal.Instance.Stay);
    }

    /// <summary>The server has said so.</summary>
    public bool IsDone { get; private set; }

    object? IEnumerator.Current => null;

    // Weapons and runes have the same numbers for both.
    public static WorkshopOrder Craft(EquipmentKind kind, int itemID) => new(kind, WEAPON_ACK.WEAPON_CMD_ADD, itemID, 1);

    public static WorkshopOrder Break(EquipmentKind kind, int itemID, int count) => new(kind, WEAPON_ACK.WEAPON_CMD_DESTORY, itemID, count);

    bool IEnumerator.MoveNext() => !isOver;

    void IEnumerator.Reset()
    {
    }

    private IEnumerator coSend(FlashAsyncRequest request, int stay)
    {
        while (NetManager.Instance.IsBlocking)
            yield return null;
        // Who has signed out can't give orders: it would be the next player's things.
        if (stay == SceneGlobal.Instance.Stay)
            yield return MsgboxCase.coAskServer(request, () => IsDone = true);
        isOver = true;
    }
}
