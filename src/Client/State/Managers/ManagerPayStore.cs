using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The player's gold. None is sold yet, so no shop opens for those who lack it.</summary>
public sealed class ManagerPayStore : IRevivalDesk
{
    private static readonly WorldValue<ManagerPayStore> _instance = new(static () => new ManagerPayStore());

    public static ManagerPayStore Instance => _instance.Value;

    /// <summary>Bought.</summary>
    public int nStorePoint { get; set; }

    /// <summary>Given by the game.</summary>
    public int nFreePoint { get; set; }

    /// <summary>What every price in gold is compared with.</summary>
    public int nTotalPoint => nStorePoint + nFreePoint;

    int IRevivalDesk.TotalPoint => nTotalPoint;

    IEnumerator IRevivalDesk.ShowBattleShop()
    {
        yield return PyxCoroutine.Return(false);
    }

    FlashAsyncRequest IRevivalDesk.PayReborn(int stageID, int forMonsterID, int rebornTime) =>
        StageManager.Instance.coPayReborn(stageID, forMonsterID, rebornTime);
}
