/*
 * Runs a purchase as a coroutine that waits on a status field, which the store's callbacks change.
 * coPurchase notes the trade ID, sets PURCHASING and starts the store; the handlers that initStore
 * hooks up move the status on, and that ends the wait. When the store asks for the gold, a payment
 * update for the noted trade is queued on the worker.
 */
using System.Collections;
using System.Globalization;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

// The store's side of a purchase for money.
public sealed partial class PYXZelkMgr
{
    public enum eBillingStatus
    {
        NONE = 0,
        PURCHASING = 1,

        /// <summary>The store says that it is paid.</summary>
        TP_SUCCEEDED = 2,

        /// <summary>An order waits, and the game server was asked for its gold.</summary>
        SUCCEEDED = 3,

        FAILED = 4,
        USERCANCELED = 5,
    }

    private eBillingStatus _billingStatus;

    public static eBillingStatus billingStatus => Instance._billingStatus;

    /// <summary>The game server's name for the purchase that is under way.</summary>
    public string _curPYXTradeID { get; set; } = "";

    public bool IsSupport() => GooglePlatform.Instance.IsSupplied();

    /// <summary>Only an answer of the store ends it.</summary>
    public IEnumerator coPurchase(int payItemID, string tradeID)
    {
        // Ends without touching the status or the trade ID, so billingStatus still tells of the
        // time before this call.
        if (!IsSupport())
        {
            Log.Warn(" Not Support Purcahse...");
            yield break;
        }
        // Set before the store is called. An answer that came during DoPurchase would otherwise be
        // overwritten, and the loop below would go on waiting.
        _billingStatus = eBillingStatus.PURCHASING;
        _curPYXTradeID = tradeID;
        GooglePlatform.Instance.DoPurchase(payItemID.ToString(CultureInfo.InvariantCulture));
        while (_billingStatus == eBillingStatus.PURCHASING)
            yield return null;
    }

    public void RequestUpdatePayment(string tradeID) => worker.AddParalleledTask(ManagerPayStore.Instance.coRequestUpdateZelkPayment(tradeID));

    public void ClearOrder() => _curPYXTradeID = "";

    private static void InitAppBilling()
    {
        if (Sdk<IStoreSdk>.IsThere)
            GooglePlatform.Instance.InitGoogleIAB(VynGlobal.Instance.Setup.storePublicKey);
    }

    private void initStore()
    {
        var store = GooglePlatform.Instance;
        store.doEventInitSucceeded = store.doEventInitFailed = static () => { };
        store.doEventPurchaseSucceeded = OnPurchaseSucceeded;
        store.doEventUserCanceled = () => GiveUpPurchase(eBillingStatus.USERCANCELED);
        store.doEventPurchaseFailed = () => GiveUpPurchase(eBillingStatus.FAILED);
        store.doEventRequestGold = OnRequestGold;
        store.doEventMissGoogleAccount = static () => Log.Warn("EventMissGoogleAccount");
        store.doEventRSAKeyNotMatch = static () => Log.Warn("EventRSAKeyNotMatch");
        store.doEventCharacterNotExist = static () => Log.Warn("EventCharacterNotExist");
        store.doEventGooglePlayApiConnected = static () => Log.Warn("doEventGooglePlayApiConnected");
        store.doEventGooglePlayApiConnectionSuspended = static () => { };
    }

    private void OnPurchaseSucceeded()
    {
        _billingStatus = eBillingStatus.TP_SUCCEEDED;
        PYXAppsFlyerMgr.Instance.OnPaymentInfoAvailable(true);
    }

    /// <summary>
    /// Cancel and failure share these steps and differ in the status alone. Dropping the trade ID
    /// keeps a later request for gold from carrying it.
    /// </summary>
    private void GiveUpPurchase(eBillingStatus status)
    {
        _billingStatus = status;
        ClearOrder();
        PYXAppsFlyerMgr.Instance.OnPaymentInfoAvailable(false);
    }

    private void OnRequestGold()
    {
        _billingStatus = eBillingStatus.SUCCEEDED;
        // The ID has to be passed on before ClearOrder empties it. In the other order the update
        // would ask about an empty trade.
        RequestUpdatePayment(_curPYXTradeID);
        ClearOrder();
    }
}
