/*
 * Attaches the test screen to the callbacks of the platform classes and shows what they report.
 * initZelkPlatform hands out the handlers by subject. Those for accounts mostly write the shared
 * static pair status and result, while the others mostly log. A few keep something for the rest of
 * the screen: the billing result, the player infos and the download key. Replies arrive as string
 * arrays whose meaning depends on position, and At reads them without failing on short ones.
 */
using System.Text;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

// What comes back: into the two lines at the top, or into the log.
public sealed partial class Demo
{
    /// <summary>
    /// An argument of up to 30 characters is shown whole. A longer one keeps 10 at each end, so 40
    /// characters become 23 with the dots.
    /// </summary>
    private const int LongestArgument = 30;
    private const int ShownEnd = 10;
    private const string UnknownApi = "unknow api error";

    /// <summary>
    /// Keyed by the API name that comes as the first argument of a mail reply. The success handler
    /// reads one half of the pair and the error handler the other, so a new API needs just one
    /// entry here.
    /// </summary>
    private static readonly Dictionary<string, (string Success, string Failure)> mailOutcomes = new()
    {
        [MobileMailPlatform.LOGIN] = ("MobileMail Auth Success logining", "MobileMail Auth fail logining"),
        [MobileMailPlatform.CREATE_ACCOUNT] =
            ("MobileMail Created, please get the auth mail before login", "MobileMail Create failed, please get the auth mail before login"),
        [MobileMailPlatform.MODIFY_PASSWORD] = ("MobileMail passwrod modified, please re-login mail account", "MobileMail password modify failed"),
        [MobileMailPlatform.FORGOT_PASSWORD] =
            ("MobileMail new password sent, please re-login mail account by new password", "MobileMail new password sent failed"),
    };

    /// <summary>
    /// Gives "" for a position that the reply does not have, so handlers can name arguments that
    /// are sometimes missing.
    /// </summary>
    private static string At(string[] args, int index) => args.ElementAtOrDefault(index) ?? "";

    /// <summary>
    /// One line for each argument, numbered from 0 like the array.
    /// </summary>
    private static string Describe(IEnumerable<string> args) => string.Concat(args.Select(static (arg, index) =>
        $"arg{index}: {(arg.Length > LongestArgument ? $"{arg[..ShownEnd]}...{arg[^ShownEnd..]}" : arg)}\n"));

    /// <summary>
    /// Has to run before the first request whose answer should be seen. Apart from the extra
    /// Twitter handler, callbacks are assigned and not added, so whatever was attached to them
    /// before is replaced.
    /// </summary>
    private void initZelkPlatform()
    {
        HearAccounts();
        HearMedia();
        HearNetworks();
        HearStore();
        HearTelephone();
        HearVoiceHosts();
    }

    private void HearAccounts()
    {
        Maker.doMsgProcessDelegateSuccess = doMsgProcessSuccess;
        Maker.doMsgProcessDelegateError = doMsgProcessError;
        Maker.doMsgProcessDelegateNetError = doMsgProcessNetError;
        // Labels count from 1 here, while Describe counts from 0: arg1 in this text is args[0].
        Maker.doMsgProcessDelegateTest = static args => (status, result) = ("Test", $"arg1:{At(args, 0)}\narg2:{At(args, 1)}\narg3:{At(args, 2)}");
        Maker.doMsgProcessDelegateBindSuccess = static args => (status, result) = ($"Bind Success[{args.Length}]", Describe(args));
        Maker.doMsgProcessDelegateModifySuccess = static args => Log.Info("zelk:doMsgProcessModifySuccess:{0}", At(args, 0));
        Maker.doMsgProcessDelegatePasswordHadBeenModified = doMsgProcessPasswordHadBeenModified;
        Maker.doMsgProcessDelegateClearUserInfo = static args => Log.Info("[doMsgProcessClearUserInfo] reply: {0}", At(args, 0));
        Maker.doMsgProcessLoginViewClose = static _ => Log.Info("[doMsgProcessLoginViewClose]");
        MobileMailPlatform.Instance.doMobileMailCallbackOnSuccess = doMobileMailSuccess;
        MobileMailPlatform.Instance.doMobileMailCallbackOnError = doMobileMailError;
    }

    private void HearMedia()
    {
        // The assignment inside the call puts the key into the downloadKey field and hands the
        // same text to the log.
        Maker.doMsgProcessVoiceUploadSuccess = args => Log.Info("[doMsgProcessVoiceUploadSuccess] DownloadKey: {0}", downloadKey.Text = At(args, 0));
        Maker.doMsgProcessVoicePlayComplete = static args => Log.Info("[doMsgProcessVoicePlayComplete] DownloadKey: {0}", At(args, 0));
        Maker.doMsgProcessVoicePlayError = static args =>
            Log.Info("[doMsgProcessVoicePlayError] DownloadKey: {0}, what = {1}, exstra = {2}", At(args, 0), At(args, 1), At(args, 2));
        Maker.doMsgProcessUserCancelVoicePermission = static _ => Log.Info("[doMsgProcessUserCancelVoicePermission]");
        Maker.doMsgProcessVoicePermissionDeny = static _ => Log.Info("[doMsgProcessVoicePermissionDeny]");
        Maker.doMsgProcessImagePersonalUploadSuccess = static args => Log.Info("upload success, downloadKey = {0}", At(args, 0));
        Maker.doMsgProcessImagePersonalUploadFail = static _ => Log.Info("[doMsgProcessImagePersonalUploadFail]");
        // Position {0} is used twice, so the download host stands in front of both paths and the
        // log shows two complete addresses.
        Maker.doMsgProcessImageMessageUploadSuccess = static args =>
            Log.Info("zelk:upload success\n{0}/{1}\n{0}/{2}", ZelkFunction.GetDSSDownloadURL(), At(args, 0), At(args, 1));
        Maker.doMsgProcessImageMessageUploadFail = static _ => Log.Info("[doMsgProcessImageMessageUploadFail]");
    }

    private static void HearNetworks()
    {
        // The common handlers must come first. HearNetwork assigns its callbacks, and would wipe
        // out the additions for Twitter and Facebook below if it ran after them.
        HearNetwork(TwitterPlatform.Instance);
        HearNetwork(InstagramPlatform.Instance);
        HearNetwork(Facebook);
        // Added to the common handler, so a Twitter login logs two lines: the general success and
        // then the uid.
        TwitterPlatform.Instance.doMsgProcessCallbackOnSuccess += static args =>
        {
            if (At(args, 0) == TwitterPlatform.LOGIN_API)
                Log.Info("[{0} OnSuccess] Twitter Uid:{1}", args[0], At(args, 1));
        };
        // Replaces the common success and error handlers, as these log more of the reply; the
        // common one for cancelling stays.
        Facebook.doMsgProcessCallbackOnSuccess = doFacebookSuccess;
        Facebook.doMsgProcessCallbackOnError = static args => Log.Error("[{0} OnError] MSG/Code: {1}", At(args, 0), At(args, 1));
    }

    /// <summary>
    /// The constraint gives access to the callbacks that the networks share, so one body serves
    /// them all. The log tells them apart only by the API name in the first argument.
    /// </summary>
    private static void HearNetwork<T>(T network) where T : SocialPlatform<T>, new()
    {
        network.doMsgProcessCallbackOnSuccess = static args => Log.Info("[{0} OnSuccess]", At(args, 0));
        network.doMsgProcessCallbackOnCancel = static args => Log.Warn("[{0} OnCancel] ", At(args, 0));
        network.doMsgProcessCallbackOnError = static args => Log.Error("[{0} OnError]", At(args, 0));
    }

    /// <summary>
    /// Only the two outcomes of the initialisation change the state of the screen; the other events
    /// are just logged.
    /// </summary>
    private void HearStore()
    {
        Store.doEventInitSucceeded = () => OnBillingInit(true);
        Store.doEventInitFailed = () => OnBillingInit(false);
        Store.doEventPurchaseSucceeded = static () => Log.Info("Purchase Succeeded");
        Store.doEventUserCanceled = static () => Log.Info("User Cancel");
        Store.doEventPurchaseFailed = static () => Log.Info("Purchase Failed");
        Store.doEventRequestGold = static () => Log.Info("EventRequestGold");
        Store.doEventMissGoogleAccount = static () => Log.Info("EventMissGoogleAccount");
        Store.doEventRSAKeyNotMatch = static () => Log.Info("EventRSAKeyNotMatch");
        Store.doEventCharacterNotExist = static () => Log.Info("EventCharacterNotExist");
        Store.doEventGooglePlayApiConnected = static () => Log.Info("doEventGooglePlayApiConnected");
        Store.doEventGooglePlayApiConnectionSuspended = static () => Log.Info("doEventGooglePlayApiConnectionSuspended");
    }

    private static void HearTelephone()
    {
        var telephone = TelephoneVerifyPlatform.Instance;
        telephone.doEventHasBinded = static () => Log.Info("zelk:doEventHasBinded");
        telephone.doEventBindSucceeded = static () => Log.Info("zelk:doEventBindSucceeded");
        telephone.doEventBindFailed = static () => Log.Info("zelk:doEventBindFailed");
        telephone.doEventTelephoneNumberRepeat = static () => Log.Info("zelk:doEventTelephoneNumberRepeat");
        telephone.doEventVerifyCodeTimeout = static () => Log.Info("zelk:doEventVerifyCodeTimeout");
        telephone.doEventBindFailLock = static () => Log.Info("zelk:doEventBindFailLock");
        telephone.doEventRequestPassSucceeded = static () => Log.Info("zelk:doEventRequestPassSucceeded");
        telephone.doEventRequestPassFailed = static () => Log.Info("zelk:doEventRequestPassFailed");
        telephone.doEventVerifyCodeReady = static () => Log.Info("zelk:doEventVerifyCodeReady");
    }

    private static void HearVoiceHosts()
    {
        var hosts = RealTimeVoicePlatform.Instance;
        hosts.doEventHostInfoUpdated = static () => Log.Info("zelk:doEventHostInfoUpdated");
        hosts.doEventCommitInfoSuccess = static () => Log.Info("zelk:doEventCommitInfoSuccess");
        hosts.doEventCommitInfoFail = static () => Log.Info("zelk:doEventCommitInfoFail");
        hosts.doEventSyncAllHostInfoDone = static () => Log.Info("zelk:doEventSyncAllHostInfoDone");
        hosts.doEventDeleteRecentImageSuccess = static () => Log.Info("zelk:doEventDeleteRecentImageSuccess");
        hosts.doEventDeleteRecentImageFail = static () => Log.Info("zelk:doEventDeleteRecentImageFail");
    }

    /// <summary>
    /// Both outcomes end here, so the stored flag and the logged line cannot disagree.
    /// </summary>
    private void OnBillingInit(bool succeeded)
    {
        billingInitResult = succeeded;
        Log.Info(succeeded ? "Billing Init Succeeded" : "Billing Init Failed");
    }

    /// <summary>The first argument is the token that opens the binder.</summary>
    private void doMsgProcessSuccess(string[] args)
    {
        // Asked once and used twice: for the two lines of the text and for the decision whether to
        // add the PYXUID.
        var (hasFacebook, hasMail) = (Facebook.IsBindFacebook(), ZelkFunction.IsBindEmail());
        // The first argument is swapped for SceneTest.Hidden before Describe sees it, so the token
        // is not shown even in shortened form. The others keep their numbers.
        var text = new StringBuilder($"Device ID = {ZelkFunction.GetDeviceId()}\n")
            .Append(Describe(args.Select(static (arg, index) => index == 0 ? SceneTest.Hidden : arg)))
            .Append($"*. IsBindFacebook : {hasFacebook}\n*. IsBindEmail : {hasMail}");
        // The PYXUID appears if at least one of the two bindings exists.
        if (hasFacebook || hasMail)
            text.Append("\nPYXUID : ").Append(ZelkFunction.GetPYXUID());
        (status, result) = ($"Success[{args.Length}]", text.ToString());
        // Asks for the player infos with the device and player ids; the answer goes to
        // OnPlayerInfos, which fills playerInfo.
        ZelkFunction.AdditionalZelkProtocol(
            eNetCmd_Extended.RequestPlayerInfos, [ZelkFunction.GetDeviceId(), ZelkFunction.GetPlayerId()], eNetCmd_Extended.RequestPlayerInfos_reply, OnPlayerInfos);
        // Comes last, so that status and result are already written when the pending action
        // starts.
        RunPendingAction();
    }

    /// <summary>
    /// Expects the reply as JSON in the first argument, with the three values under the names "0",
    /// "1" and "2".
    /// </summary>
    private void OnPlayerInfos(string[] args)
    {
        var reply = JsonMembers.Parse(args[0])!;
        // Any status but 0 is an error: it is logged, and playerInfo keeps what it held before.
        if (reply.Number("status") is not 0 and var error)
            Log.Error("Error: {0}", error);
        else
            playerInfo = (reply.Text("0"), reply.Text("1"), reply.Text("2"));
    }

    /// <summary>
    /// A refused sign-in shows its code from the second argument beside the message; any other
    /// error shows the first argument alone. The whole array then goes to LogMeaningOfError, which
    /// may need more than the line shows.
    /// </summary>
    private static void doMsgProcessError(string[] args)
    {
        (status, result) = ("Error", At(args, 0) == PYXZelkMgr.SignInRefused ? $"{args[0]}, ErrorCode: {At(args, 1)}" : At(args, 0));
        PYXZelkMgr.LogMeaningOfError(args);
    }

    private static void doMsgProcessNetError(string[] args)
    {
        // The manager handles the error first, so the log line below shows result as it stands
        // afterwards.
        PYXZelkMgr.Instance.doMsgProcessNetError(args);
        Log.Info("[Zelk SDK] doMsgProcessNetError, {0}, {1}", At(args, 0), result);
    }

    private void doMsgProcessPasswordHadBeenModified(string[] args)
    {
        Log.Info("zelk:doMsgProcessPasswordHadBeenModified:");
        // The stored login data and the password in the field both belong to the old password, so
        // both are emptied before the player is told to sign in again.
        ZelkFunction.ClearInfoForLogin();
        mailPassword.Text = "";
        Log.Warn("密碼已被修改，請重新進行登入");
    }

    private static void doFacebookSuccess(string[] args)
    {
        Log.Info("[{0} OnSuccess] Result: {1}", args[0], At(args, 1));
        // Only the reply to a friend list request goes on to print the list; other APIs are
        // finished after the line above.
        if (args[0] != FacebookPlatform.FRIENDLIST_API)
            return;
        Log.Info("FriendList =");
        // The list holds ids, so each name is looked up separately and printed before its id.
        foreach (var friend in Facebook.GetFriendList())
            Log.Info("{0}:{1}", Facebook.GetFriendName(friend), friend);
    }

    private static void doMobileMailSuccess(string[] args)
    {
        Log.Info("[{0} OnSuccess] code:{1}", At(args, 0), At(args, 1));
        Log.Info("Mobile Mail Account : {0}", ZelkFunction.GetMobileMailAccount());
        // The account is logged whichever API answered. A name that the table lacks is logged as
        // an error, although the reply itself was a success.
        if (mailOutcomes.TryGetValue(At(args, 0), out var outcome))
            Log.Info(outcome.Success);
        else
            Log.Error(UnknownApi);
    }

    private static void doMobileMailError(string[] args)
    {
        Log.Error("[{0} OnError] code:{1} , message:{2}", At(args, 0), At(args, 1), At(args, 2));
        // Same lookup as for a success, but with the failure half; an API without an entry gets
        // the general message.
        Log.Error(mailOutcomes.TryGetValue(At(args, 0), out var outcome) ? outcome.Failure : UnknownApi);
    }
}
