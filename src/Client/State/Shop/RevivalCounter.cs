/*
 * Opens the cash shop as a panel over a battle, waits until the shop's mode changes, and tells the
 * caller whether it ended in a purchase; the revival's own payment is handed on to StageManager.
 */
using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>Where a battle pays for a revival, and gets the gold that it lacks for one.</summary>
public sealed class RevivalCounter : IRevivalDesk
{
    private const string CashShop = "Panel_shop_cash";

    public int TotalPoint => ManagerPayStore.Instance.nTotalPoint;

    public IEnumerator ShowBattleShop()
    {
        if (SceneController.Instance.CurScene is { } scene)
            yield return scene.ShowPanel(CashShop, eShopCashMode.Battle);
        // With no panel to wait for, the coroutine ends without a result, which is not the same as
        // false.
        if (!PanelManager.Instance.PanelIsExist(CashShop))
            yield break;
        while (ShopState.Instance.CashMode == eShopCashMode.Battle)
            yield return null;
        yield return PyxCoroutine.Return(ShopState.Instance.CashMode == eShopCashMode.Close);
    }

    public FlashAsyncRequest PayReborn(int stageID, int forMonsterID, int rebornTime) =>
        StageManager.Instance.coPayReborn(stageID, forMonsterID, rebornTime);
}
