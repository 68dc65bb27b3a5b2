/*
 * Connects the game to the store's plug-ins: purchases, prices and orders go to IStoreSdk,
 * achievements and notifications to IGameServicesSdk. The calls that start something return
 * nothing; results come back as numbered messages, which the constructor ties to events.
 * InitGoogleIAB comes first, and its answer sets isSupplied, which IsSupplied shows to callers. A
 * failed start or a key mismatch clears it again, after which InitGoogleIAB may be repeated.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The store that sells for money.</summary>
public sealed class GooglePlatform : SdkPlatform<GooglePlatform>
{
    /// <summary>
    /// Keys of the Messages table. They must differ from one another, since a second handler under
    /// the same key would replace the first.
    /// </summary>
    public const string GOOGLE_PLATFORM_INIT_FINISHED_MSG = "1";
    public const string GOOGLE_PLATFORM_PURCHASE_FINISHED_MSG = "2";
    public const string GOOGLE_PLATFORM_CANCEL_PURCHASE_MSG = "3";
    public const string GOOGLE_PLATFORM_PURCHASE_FAIL_MSG = "4";
    public const string GOOGLE_PLATFORM_GOOGLE_PLAY_SERVICE_NOT_SUPPORTED_MSG = "5";
    public const string GOOGLE_PLATFORM_MISS_GOOGLE_ACCOUNT_MSG = "6";
    public const string GOOGLE_PLATFORM_GOOGLE_RSA_KEY_NOT_MATCH = "7";
    public const string GOOGLE_PLATFORM_CHARACTER_NOT_EXIST_MSG = "8";
    public const string GOOGLE_PLATFORM_VERIFY_FAIL_MSG = "9";
    public const string GOOGLE_PLATFORM_SEND_PYX_ORDER_LIST = "10";
    public const string GOOGLE_PLATFORM_GOOGLE_PLAY_API_INIT_RESULT_MSG = "11";

    /// <summary>
    /// In bytes, 2 × 1024 × 1024. A picture of exactly this size is still accepted.
    /// </summary>
    private const int LargestImage = 2_097_152;

    public dEventProcess? doEventInitSucceeded;
    public dEventProcess? doEventInitFailed;
    public dEventProcess? doEventPurchaseSucceeded;
    public dEventProcess? doEventUserCanceled;
    public dEventProcess? doEventPurchaseFailed;
    public dEventProcess? doEventRequestGold;
    public dEventProcess? doEventDeviceNotSupportGooglePlayService;
    public dEventProcess? doEventMissGoogleAccount;
    public dEventProcess? doEventRSAKeyNotMatch;
    public dEventProcess? doEventCharacterNotExist;
    public dEventProcess? doEventVerifyFail;
    public dEventProcess? doEventGooglePlayApiConnected;
    public dEventProcess? doEventGooglePlayApiConnectionSuspended;

    /// <summary>
    /// Set by the store's answer, not by InitGoogleIAB itself.
    /// </summary>
    private bool isSupplied;

    /// <summary>
    /// The lambdas read the event fields when a message arrives, not now, so a listener may be set
    /// at any time after construction. The two failure messages also pass on their arguments and
    /// the name of the event.
    /// </summary>
    public GooglePlatform()
    {
        Messages[GOOGLE_PLATFORM_INIT_FINISHED_MSG] = MsgProcessInitFinished;
        Messages[GOOGLE_PLATFORM_PURCHASE_FINISHED_MSG] = _ => Raise(doEventPurchaseSucceeded);
        Messages[GOOGLE_PLATFORM_CANCEL_PURCHASE_MSG] = _ => Raise(doEventUserCanceled);
        Messages[GOOGLE_PLATFORM_PURCHASE_FAIL_MSG] = args => RaiseFailure(doEventPurchaseFailed, nameof(doEventPurchaseFailed), args);
        Messages[GOOGLE_PLATFORM_GOOGLE_PLAY_SERVICE_NOT_SUPPORTED_MSG] = _ => Raise(doEventDeviceNotSupportGooglePlayService);
        Messages[GOOGLE_PLATFORM_MISS_GOOGLE_ACCOUNT_MSG] = _ => Raise(doEventMissGoogleAccount);
        Messages[GOOGLE_PLATFORM_GOOGLE_RSA_KEY_NOT_MATCH] = MsgProcessRSAKeyNotMatch;
        Messages[GOOGLE_PLATFORM_CHARACTER_NOT_EXIST_MSG] = _ => Raise(doEventCharacterNotExist);
        Messages[GOOGLE_PLATFORM_VERIFY_FAIL_MSG] = args => RaiseFailure(doEventVerifyFail, nameof(doEventVerifyFail), args);
        Messages[GOOGLE_PLATFORM_SEND_PYX_ORDER_LIST] = MsgProcessPYXOrderListCount;
        Messages[GOOGLE_PLATFORM_GOOGLE_PLAY_API_INIT_RESULT_MSG] = MsgProcessGooglePlayApiInitResult;
    }

    /// <summary>
    /// Both plug-ins are looked up at each call, and one that isn't installed throws
    /// InvalidOperationException. A device may thus have the one without the other.
    /// </summary>
    private static IStoreSdk Store => Sdk<IStoreSdk>.Current;

    private static IGameServicesSdk Services => Sdk<IGameServicesSdk>.Current;

    public bool IsSupplied() => isSupplied;

    /// <summary>
    /// Does nothing once the store has reported success. Until that answer is here, a further call
    /// reaches the plug-in again.
    /// </summary>
    public void InitGoogleIAB(string publicKey)
    {
        if (!isSupplied)
            Store.InitGoogleIAB(publicKey);
    }

    /// <summary>
    /// Goes to the store whatever isSupplied says; a caller that cares asks IsSupplied first.
    /// </summary>
    public void DoPurchase(string designID) => Store.DoPurchase(designID);

    public void DoPurchaseMultiChar(string designID, string serverID, string characterID) => Store.DoPurchaseMultiChar(designID, serverID, characterID);

    public void RequestPYXOrderList() => Store.RequestPYXOrderList();

    public void RequestPYXOrderListMultiChar(string serverID, string characterID) => Store.RequestPYXOrderListMultiChar(serverID, characterID);

    public string GetSkuPrice(string sku) => Store.GetSkuPrice(sku);

    public string GetSkuCurrency(string sku) => Store.GetSkuCurrency(sku);

    public string GetSkuFormatPrice(string sku) => Store.GetSkuFormatPrice(sku);

    public void ConsumeAllForTest() => Store.ConsumeAllForTest();

    public void InitGooglePlayApi() => Services.InitGooglePlayApi();

    public void ShowArchievemet() => Services.ShowArchievemet();

    public void UnlockAchievement(string achievementId, bool showsCompletionNotification) => Services.UnlockAchievement(achievementId, showsCompletionNotification);

    public void IncrementAchievements(string achievementId, int steps) => Services.IncrementAchievements(achievementId, steps);

    public void Notify(string iconName, int notifyID, string title, string msg, long time) => Services.Notify(iconName, notifyID, title, msg, time);

    /// <summary>
    /// With too large a picture the whole notification is dropped without a log entry, not just its
    /// picture.
    /// </summary>
    public void NotifyWithImage(string iconName, int notifyID, string title, string msg, long time, byte[] imageData)
    {
        if (imageData.Length <= LargestImage)
            Services.NotifyWithImage(iconName, notifyID, title, msg, time, imageData);
    }

    public void NotifyWithURL(string iconName, int notifyID, string title, string msg, long time, string url) =>
        Services.NotifyWithURL(iconName, notifyID, title, msg, time, url);

    public void CancelNotify(int notifyID) => Services.CancelNotify(notifyID);

    public void CancelAllNotify() => Services.CancelAllNotify();

    private void MsgProcessInitFinished(string[] args)
    {
        // Any number but 1 is a failure, and it also takes back an earlier success. The field is
        // set before the event, so a listener sees the new state.
        isSupplied = NumberAt(args, 0) == 1;
        if (isSupplied)
            Raise(doEventInitSucceeded);
        else
            Raise(doEventInitFailed);
    }

    private void MsgProcessRSAKeyNotMatch(string[] args)
    {
        Log.Error("Google RSA Key is not match between server and client.");
        // Cleared before the event is raised, so that a listener can call InitGoogleIAB again at
        // once; with the flag still set that call would do nothing.
        isSupplied = false;
        Raise(doEventRSAKeyNotMatch);
    }

    /// <summary>
    /// The first argument is the number of orders. The event is raised once for the whole list: 3
    /// orders give one call, 0 gives none. The listener is checked before the number is read.
    /// </summary>
    private void MsgProcessPYXOrderListCount(string[] args)
    {
        if (IsFilled(doEventRequestGold) && NumberAt(args, 0) > 0)
            doEventRequestGold!();
    }

    /// <summary>
    /// Tells the listeners only: 1 means connected, any other number suspended. It leaves
    /// isSupplied alone, which belongs to the store.
    /// </summary>
    private void MsgProcessGooglePlayApiInitResult(string[] args)
    {
        if (NumberAt(args, 0) == 1)
            Raise(doEventGooglePlayApiConnected);
        else
            Raise(doEventGooglePlayApiConnectionSuspended);
    }
}
