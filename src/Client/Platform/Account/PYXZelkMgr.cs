/*
 * Connects the account SDK's callbacks to the game. On creation it names its object so that the
 * SDK's texts find it, adds the Zelk component that receives them, and fills the delegate slots of
 * the platform singletons; answers then arrive through those slots. A successful sign-in sets the
 * login state and starts the login, while errors are logged with a meaning from one of two tables.
 * Permission requests can run as coroutines that wait for a flag, and queued tasks move on with
 * the worker in OnFrame.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The game's side of the account SDK: a sign-in there becomes a login at the binder; purchases and permissions become tasks.</summary>
public sealed partial class PYXZelkMgr : SingletonBase<PYXZelkMgr>
{
    public enum eZelkUserAuthorization
    {
        Microphone = 0,
        Read_External_Storage = 1,
        Write_External_Storage = 2,
    }

    /// <summary>The sign-in was refused; a second argument says why.</summary>
    public const string SignInRefused = "41004";

    /// <summary>
    /// Looked up by the second argument, after SignInRefused as the first. It can't be merged with
    /// errors, because the keys overlap: "1" is an account that doesn't exist here, and a missing
    /// sign-in there.
    /// </summary>
    private static readonly Dictionary<string, string> refusals = new()
    {
        ["1"] = "帳號不存在",
        ["2"] = "帳號或密碼錯誤",
        ["3"] = "號已暫時鎖定，請稍後再試",
        ["4"] = "參數格式錯誤",
    };

    private static readonly Dictionary<string, string> errors = new()
    {
        ["36001"] = "綁定資料錯誤",
        ["36003"] = "此社群帳號已有綁定記錄",
        ["36007"] = "已綁定其他社群帳號",
        ["1"] = "尚未登入",
        ["16"] = "登入session過期",
        ["17"] = "登入session錯誤",
        ["19"] = "passkey錯誤",
        ["29"] = "帳號暫時鎖定",
        ["30"] = "SDK版本不符",
    };

    private readonly PyxCoroutineExecuter worker = new();
    /// <summary>
    /// OnPermissionReply sets it and coRequestPermission polls it. A single flag serves them, so
    /// requests have to run one after another: two waiting coroutines would both end on the same
    /// answer.
    /// </summary>
    private bool _permissionReply;

    /// <summary>What the SDK's test screen shows of the last network error.</summary>
    public string DemoStatus { get; set; } = "";

    public string DemoResult { get; set; } = "";

    /// <summary>
    /// A value outside the enum gives an empty name, which CanAsk takes to mean that there is
    /// nothing to ask for.
    /// </summary>
    public static string GetPermissionName(eZelkUserAuthorization auth) => auth switch
    {
        eZelkUserAuthorization.Microphone => "android.permission.RECORD_AUDIO",
        eZelkUserAuthorization.Read_External_Storage => "android.permission.READ_EXTERNAL_STORAGE",
        eZelkUserAuthorization.Write_External_Storage => "android.permission.WRITE_EXTERNAL_STORAGE",
        _ => "",
    };

    /// <summary>
    /// Modes other than BIG5 and CHS end up as English.
    /// </summary>
    public void SetSDKLanguage(VynGlobal.eLanguageMode mode) => ZelkTools.SetSDKLanguage(mode switch
    {
        VynGlobal.eLanguageMode.BIG5 => ZelkTools.TraditionalChinese,
        VynGlobal.eLanguageMode.CHS => ZelkTools.SimplifiedChinese,
        _ => ZelkTools.English,
    });

    public bool CheckPermission(eZelkUserAuthorization auth) => PermissionManager.Instance.CheckPermission(GetPermissionName(auth));

    public void RequestPermission(
        eZelkUserAuthorization auth,
        PermissionCallback.PermissionDelegate confirm,
        PermissionCallback.PermissionDelegate cancel,
        PermissionCallback.PermissionDelegate denied)
    {
        // When CanAsk refuses, none of the three callbacks runs, so a caller must not wait for
        // one.
        if (CanAsk(auth))
            PermissionManager.Instance.RequestPermission(GetPermissionName(auth), new PermissionCallback(confirm, cancel, denied));
    }

    /// <summary>Ends with any answer: <see cref="CheckPermission"/> says which it was.</summary>
    public IEnumerator coRequestPermission(eZelkUserAuthorization auth)
    {
        // RequestPermission would return without a callback in this case, and the loop below would
        // wait for a reply that can't come.
        if (!CanAsk(auth))
            yield break;
        // Cleared before the request goes out. The true left by an earlier answer would end the
        // loop at once, and clearing after the call could wipe an answer that came during it.
        _permissionReply = false;
        RequestPermission(auth, OnPermissionReply, OnPermissionReply, OnPermissionReply);
        while (!_permissionReply)
            yield return null;
    }

    protected override void OnCreated()
    {
        // Zelk.Answer sends to an object of this name, so the two must agree or MsgReceiver isn't
        // reached.
        Object.Name = Zelk.ObjectName;
        Object.GetOrAdd<Zelk>();
        initZelkPlatform();
        initStore();
        initOtherPlatforms();
    }

    /// <summary>
    /// Tasks on the worker, such as payment updates, get their turn here.
    /// </summary>
    protected override void OnFrame() => worker.Update();

    private static bool CanAsk(eZelkUserAuthorization auth)
    {
        // An unnamed permission is refused without a log line; a missing SDK is logged below.
        if (GetPermissionName(auth).Length == 0)
            return false;
        if (!Sdk<IPermissionSdk>.IsThere)
            Log.Warn("not Support!!! ");
        return Sdk<IPermissionSdk>.IsThere;
    }

    /// <summary>
    /// Gives "" for an index past the end and for a null entry, so handlers can read arguments that
    /// the SDK left out. With ["41004"], index 1 gives "".
    /// </summary>
    private static string At(string[] args, int index) => args.ElementAtOrDefault(index) ?? "";

    private void OnPermissionReply(string[] permissions) => _permissionReply = true;

    private void initZelkPlatform()
    {
        var maker = ZelkPlatform.Instance;
        maker.doMsgProcessDelegateSuccess = doMsgProcessSuccess;
        maker.doMsgProcessDelegateError = doMsgProcessError;
        maker.doMsgProcessDelegateNetError = doMsgProcessNetError;
        // The slots in this chain share one delegate that does nothing. To act on one of these
        // answers, take its slot out of the chain and assign it by itself.
        maker.doMsgProcessDelegateTest = maker.doMsgProcessDelegateBindSuccess = maker.doMsgProcessDelegateModifySuccess
            = maker.doMsgProcessDelegateClearUserInfo = maker.doMsgProcessLoginViewClose
            = maker.doMsgProcessVoiceUploadSuccess = maker.doMsgProcessVoicePlayComplete = maker.doMsgProcessVoicePlayError
            = maker.doMsgProcessUserCancelVoicePermission = maker.doMsgProcessVoicePermissionDeny
            = maker.doMsgProcessImagePersonalUploadSuccess = maker.doMsgProcessImagePersonalUploadFail
            = maker.doMsgProcessImageMessageUploadSuccess = maker.doMsgProcessImageMessageUploadFail
            = static _ => { };
    }

    /// <summary>The game does nothing about their answers; the SDK tells the player itself.</summary>
    private static void initOtherPlatforms()
    {
        var (telephone, facebook) = (TelephoneVerifyPlatform.Instance, FacebookPlatform.Instance);
        // Raise logs a warning for a slot that is null, so the empty handlers keep telephone
        // answers from filling the log.
        telephone.doEventHasBinded = telephone.doEventBindSucceeded = telephone.doEventBindFailed
            = telephone.doEventTelephoneNumberRepeat = telephone.doEventVerifyCodeTimeout = telephone.doEventBindFailLock
            = telephone.doEventRequestPassSucceeded = telephone.doEventRequestPassFailed = telephone.doEventVerifyCodeReady
            = static () => { };
        facebook.doMsgProcessCallbackOnSuccess = static _ => { };
        facebook.doMsgProcessCallbackOnCancel = static args => Log.Warn("[{0} OnCancel] ", At(args, 0));
        facebook.doMsgProcessCallbackOnError = static args => Log.Error("[{0} OnError] MSG/Code: {1}", At(args, 0), At(args, 1));
    }

    /// <summary>
    /// The first argument is what the login goes on with; if it is missing, LoginPYX gets an empty
    /// text.
    /// </summary>
    private void doMsgProcessSuccess(string[] args)
    {
        SceneGlobal.LoginState = eLoginState.Account;
        PYXPlugin.Instance.LoginPYX(At(args, 0));
        // Billing is set up after a sign-in as long as IsSupport says no. Once it says yes,
        // further sign-ins skip this.
        if (!IsSupport())
            InitAppBilling();
    }

    private static void doMsgProcessError(string[] args)
    {
        Log.Error("doMsgProcessError,  args.Length: {0},  => [{1}]", args.Length, At(args, 0));
        LogMeaningOfError(args);
    }

    /// <summary>
    /// ["41004", "2"] logs "帳號或密碼錯誤 - 2", and ["16"] logs the meaning of an expired session. A
    /// refusal with an unlisted reason logs that reason behind an empty meaning; another unlisted
    /// first argument logs nothing here.
    /// </summary>
    internal static void LogMeaningOfError(string[] args)
    {
        if (At(args, 0) == SignInRefused)
            Log.Error("{0} - {1}", refusals.GetValueOrDefault(At(args, 1), ""), At(args, 1));
        else if (errors.TryGetValue(At(args, 0), out var meaning))
            Log.Error(meaning);
    }

    /// <summary>
    /// Expects the kind of error at 0, the code at 1 and details from 2 on. DemoStatus changes for
    /// whatever kind arrives, DemoResult just for the two kinds tested below.
    /// </summary>
    internal void doMsgProcessNetError(string[] args)
    {
        var code = At(args, 1);
        DemoStatus = "Network Error";
        if (At(args, 0) == Zelk.NETWORK_ERROR_EXCEPTION)
        {
            // ["1", "-100", "a", "b", "c"] gives "Code = -100 ,couldn't connect to host ,NetError
            // Exception : a , b , c".
            var cause = code == Zelk.NETWORK_CONNECT_HOST_FAIL ? " ,couldn't connect to host" : "";
            DemoResult = $"Code = {code}{cause} ,NetError Exception : {At(args, 2)} , {At(args, 3)} , {At(args, 4)}";
        }
        else if (At(args, 0) == Zelk.NETWORK_ERROR_CODE)
        {
            // ["2", "-1", "x", "y"] gives "Network not found , code : -1, x, y".
            var kind = code == Zelk.NETWORK_NOT_FOUND ? "Network not found" : "Network error";
            DemoResult = $"{kind} , code : {code}, {At(args, 2)}, {At(args, 3)}";
        }
    }
}
