/*
 * Carries a purchase from the choice of a product to the arrival of the gold. Both ways in first
 * ask the manager for a payment request and stop if none comes back. On mobile, coPayAndSettle
 * then charges the store and lets the server settle, while the loading screen stays up. What
 * follows depends on Mode: over a battle the panel closes, otherwise a message names the gold
 * received.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// A purchase: the server makes a payment, the store is paid, the server settles.
public sealed partial class PanelShopCash
{
    private const int YouGot = 3;
    private const int NoStore = 14;

    /// <summary>In the edition of the game hall the payment is completed on the hall's page.</summary>
    public static IEnumerator coQQGamePurchase(int payItemID)
    {
        var created = Store.coCreatePayment(payItemID);
        yield return created;
        // Without a payment request the page is not opened. Product 3 opens it with "buyG3".
        if (PyxCoroutine.GetResult<ManagerPayStore.PaymentRequest>(created) is not null)
            PYXQQGame.ShowAppFrame("buyG" + payItemID.ToText());
    }

    private IEnumerator coMobilePurchase(int payItemID)
    {
        if (!PYXZelkMgr.Instance.IsSupport())
        {
            Log.Warn(" Not Support Google play Purcahse...");
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(NoStore));
            yield break;
        }
        var created = Store.coCreatePayment(payItemID);
        yield return created;
        if (PyxCoroutine.GetResult<ManagerPayStore.PaymentRequest>(created) is not { } payment)
            yield break;

        SceneGlobal.Instance.ShowLoadingRabbit("");
        var paid = coPayAndSettle(payment);
        yield return paid;
        // Hidden before the result is looked at, so that it goes away after a failed payment too.
        SceneGlobal.Instance.HideLoadingRabbit();
        if (!PyxCoroutine.GetResult<bool>(paid))
            yield break;

        if (Mode == eShopCashMode.Battle)
        {
            // Must be set before HideUI, because OnPanelDisable turns any other mode into Cancel.
            Mode = eShopCashMode.Close;
            HideUI();
            yield break;
        }
        PYXAppsFlyerMgr.Instance.OnPuchaseSuccess(payment.payitem.PriceNT);
        yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(YouGot, GoldName, payment.payitem.Totalcount.ToText()));
    }

    /// <summary>Result: true when the gold has come.</summary>
    private static IEnumerator coPayAndSettle(ManagerPayStore.PaymentRequest payment)
    {
        yield return PYXZelkMgr.Instance.coPurchase(payment.payitem.ID, payment.tradeId);
        // coPurchase leaves its outcome in this static field. After a failure or a cancellation
        // the payment request is withdrawn and settling is skipped.
        if (PYXZelkMgr.billingStatus is PYXZelkMgr.eBillingStatus.FAILED or PYXZelkMgr.eBillingStatus.USERCANCELED)
        {
            Log.Warn("coZelkPurchase : {0}", PYXZelkMgr.billingStatus);
            NetManager.Instance.CancelAsync(payment.request);
            yield break;
        }
        var settled = Store.coSettledPayment(payment);
        yield return settled;
        // Passes the result of the settlement on as this coroutine's own.
        yield return PyxCoroutine.ReturnResult<bool>(settled);
    }
}
