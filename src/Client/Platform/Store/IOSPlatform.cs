/*
 * Turns the answers of the iOS store and Game Center into events for the game. The constructor
 * fills the inherited Messages table with a handler for each code; a handler reads its text
 * arguments and raises the matching doEvent delegate. The request methods have empty bodies and
 * the price queries return a constant, so isSupplied and the achievement list change only when a
 * message arrives.
 */
namespace Runemarch.Client.Platform;

/// <summary>The store and the achievements of the iOS edition. This edition understands their answers, and asks them nothing.</summary>
public sealed class IOSPlatform : SdkPlatform<IOSPlatform>
{
    /// <summary>
    /// These texts are the keys of the Messages table, so a code that is changed on one side alone
    /// no longer reaches its handler. Nothing is registered here for 5 to 7.
    /// </summary>
    public const string IOS_PLATFORM_INIT_FINISHED_MSG = "1";
    public const string IOS_PLATFORM_PURCHASE_FINISHED_MSG = "2";
    public const string IOS_PLATFORM_CANCEL_PURCHASE_MSG = "3";
    public const string IOS_PLATFORM_PURCHASE_FAIL_MSG = "4";
    public const string IOS_PLATFORM_CHARACTER_NOT_EXIST_MSG = "8";
    public const string IOS_PLATFORM_VERIFY_FAIL_MSG = "9";
    public const string IOS_PLATFORM_SEND_PYX_ORDER_LIST = "10";
    public const string IOS_PLATFORM_GAME_CENTER_AUTHENTICATE_RESULT_MSG = "11";
    public const string IOS_PLATFORM_LOAD_ACHIEVEMENTS_MSG = "12";

    private const string UnknownProduct = "-1";

    public dEventProcess? doEventInitSucceeded;
    public dEventProcess? doEventInitFailed;
    public dEventProcess? doEventPurchaseSucceeded;
    public dEventProcess? doEventUserCanceled;
    public dEventProcess? doEventPurchaseFailed;
    public dEventProcess? doEventRequestGold;
    public dEventProcess? doEventVerifyFail;
    public dEventProcess? doEventCharacterNotExist;
    public dEventProcess? doEventGameCenterAuthenticateSucceeded;
    public dEventProcess? doEventGameCenterAuthenticateFailed;
    public dEventProcess? doEventLoadAchievementsDone;

    /// <summary>
    /// Replaced as a whole by each successful load, never filled in place: whoever keeps the
    /// dictionary from an earlier GetAchievementDataList call doesn't see later progress.
    /// </summary>
    private Dictionary<string, double> achievementDataList = [];

    public IOSPlatform()
    {
        Messages[IOS_PLATFORM_INIT_FINISHED_MSG] = MsgProcessInitFinished;
        // The lambda reads the delegate when the message arrives. Passing the field's value here
        // would fix it at null, since nobody can have subscribed yet.
        Messages[IOS_PLATFORM_PURCHASE_FINISHED_MSG] = _ => Raise(doEventPurchaseSucceeded);
        Messages[IOS_PLATFORM_CANCEL_PURCHASE_MSG] = _ => Raise(doEventUserCanceled);
        Messages[IOS_PLATFORM_PURCHASE_FAIL_MSG] = args => RaiseFailure(doEventPurchaseFailed, nameof(doEventPurchaseFailed), args);
        Messages[IOS_PLATFORM_CHARACTER_NOT_EXIST_MSG] = _ => Raise(doEventCharacterNotExist);
        Messages[IOS_PLATFORM_VERIFY_FAIL_MSG] = args => RaiseFailure(doEventVerifyFail, nameof(doEventVerifyFail), args);
        Messages[IOS_PLATFORM_SEND_PYX_ORDER_LIST] = MsgProcessPYXOrderListCount;
        Messages[IOS_PLATFORM_GAME_CENTER_AUTHENTICATE_RESULT_MSG] = MsgProcessAuthenticateResult;
        Messages[IOS_PLATFORM_LOAD_ACHIEVEMENTS_MSG] = MsgProcessLoadAchievements;
    }

    /// <summary>
    /// False until an init answer of 1 has come; a later answer with another number sets it back.
    /// </summary>
    public bool isSupplied { get; private set; }

    public string initMsg { get; } = "儲值服務初始化中";

    /// <summary>How far each achievement has come, in percent.</summary>
    public Dictionary<string, double> GetAchievementDataList() => achievementDataList;

    public string GetProductPrice(string productID) => UnknownProduct;

    public string GetProductFormatPrice(string productID) => UnknownProduct;

    public string GetProductCurrency(string productID) => UnknownProduct;

    public void StoreKitPluginInit()
    {
    }

    public void DoPurchase(string designID)
    {
    }

    public void DoPurchaseMultiChar(string designID, string serverID, string characterID)
    {
    }

    public void RequestPYXOrderList()
    {
    }

    public void RequestPYXOrderListMultiChar(string serverID, string characterID)
    {
    }

    public void GameCenterAuthenticate()
    {
    }

    public void LoadAchievements()
    {
    }

    public void ShowGameCenter()
    {
    }

    public void ResetAllAchievement()
    {
    }

    public void SetAchievement(string achievementID, double percentComplete, bool showCompletionBanner)
    {
    }

    public void Notify(string title, string msg, long time)
    {
    }

    public void CancelNotify(string title)
    {
    }

    public void CancelAllNotify()
    {
    }

    private void MsgProcessInitFinished(string[] args)
    {
        // Stored before the event is raised, so that a subscriber already reads the new value.
        isSupplied = NumberAt(args, 0) == 1;
        if (isSupplied)
            Raise(doEventInitSucceeded);
        else
            Raise(doEventInitFailed);
    }

    private void MsgProcessPYXOrderListCount(string[] args)
    {
        // The argument is a count, but the event is raised once for it: 3 raises it once, 0 not at
        // all.
        if (NumberAt(args, 0) > 0)
            Raise(doEventRequestGold);
    }

    private void MsgProcessAuthenticateResult(string[] args)
    {
        if (NumberAt(args, 0) == 1)
            Raise(doEventGameCenterAuthenticateSucceeded);
        else
            Raise(doEventGameCenterAuthenticateFailed);
    }

    private void MsgProcessLoadAchievements(string[] args)
    {
        // The argument is a JSON object in a text: {"a":50,"b":"12.5"} gives a = 50 and b = 12.5.
        // A value that is no number, or a name that comes twice, throws before the assignment, so
        // the former list stays and no event is raised.
        achievementDataList = Strictly.Object(TextAt(args, 0)).ToDictionary(static entry => entry.Key, static entry => Strictly.Fraction(entry.Value));
        Raise(doEventLoadAchievementsDone);
    }
}
