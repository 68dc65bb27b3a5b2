/*
 * Starts logins through the binder and passes their results to the game. A Login method notes the
 * token type and hands the token to PYXLogin_AccBinder; the outcome comes back through the
 * internal Raise methods, which fire the public events. Success keeps the token type, while an
 * error, a needed update or maintenance sets it back to -1. The class also feeds PYXPluginDefine:
 * InitPlugin writes the defaults there, so SetAccbinderURL, SetLoadGameModule and
 * coGetLaunchAppNotice have to run after it, or their values are overwritten.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Extras = System.Collections.Generic.IEnumerable<System.Collections.Generic.KeyValuePair<string, string>>;

namespace Runemarch.Client.Platform;

/// <summary>
/// Listeners have to cope with null data.
/// </summary>
public delegate void AccBinderApiEvent(string msg, JsonObject? data);

/// <summary>The maker's plug-in: starts logins at the binder, raises what comes of them, and keeps the launch notice.</summary>
public sealed partial class PYXPlugin : SingletonBase<PYXPlugin>
{
    public const int TOKEN_TYPE_NONE = -1;
    public const int TOKEN_TYPE_GUEST = 0;
    public const int TOKEN_TYPE_PYX = 2;
    public const int TOKEN_TYPE_INPUT = 3;
    public const int TOKEN_TYPE_PXN = 4;
    public const int TOKEN_TYPE_QQ_GAME = 5;
    public const int TOKEN_TYPE_LINE_GAME = 6;
    public const int TOKEN_TYPE_STEAM_GAME = 7;
    public const int TOKEN_TYPE_MORVANE_STEAM = 8;

    private const string NotSupported = "Not Support!!!";

    public readonly PyxCoroutineExecuter CoroutineWorker = new();

    private bool debugMsg = true;
    /// <summary>
    /// Picks the test value of a setting in PYXPluginDefine.Define, and is on until
    /// SetTestMode(false) is called.
    /// </summary>
    private bool testMode = true;
    /// <summary>
    /// Added before the cut to whole seconds: a clock at 100.6 with 0.5 here gives 101, not 100.
    /// </summary>
    private double systemAdjTimeSeconds;
    private int currentTokenType = TOKEN_TYPE_NONE;
    private PYXLogin_AccBinder? login_AccBinder;

    public event AccBinderApiEvent? OnSuccess;

    public event AccBinderApiEvent? OnError;

    public event AccBinderApiEvent? OnNeedUpdate;

    public event AccBinderApiEvent? OnMaintenance;

    public static bool DebugMsg => Instance.debugMsg;

    public static bool TestMode => Instance.testMode;

    /// <summary>Of the login that runs or has succeeded; none after anything else.</summary>
    public static int CurrentTokenType => Instance.currentTokenType;

    public bool isReady { get; private set; }

    public bool isInit { get; internal set; }

    /// <summary>The last launch notice.</summary>
    public LaunchAppNotice? LAN { get; set; }

    public PYXLogin_AccBinder Login_AccBinder => login_AccBinder ??= new PYXLogin_AccBinder(this);

    /// <summary>Seconds since 1970 on the clock that the player sees.</summary>
    public static long GetNowTimeStamp() => (long)((Time.LocalNow - DateTime.UnixEpoch).TotalSeconds + Instance.systemAdjTimeSeconds);

    /// <summary>The arguments are for editions that have them.</summary>
    public void InitPlugin(string? gameID, string clientID, string clientSecret)
    {
        PYXPluginDefine.ImportDefine();
        isInit = true;
    }

    /// <summary>
    /// Logging and test values are switched together; neither can be set alone.
    /// </summary>
    public void SetTestMode(bool on) => testMode = debugMsg = on;

    /// <summary>
    /// Sets the real and the test value alike, so test mode makes no difference to the address
    /// afterwards.
    /// </summary>
    public void SetAccbinderURL(string url) => PYXPluginDefine.AddDefnie(PYXPluginDefine.BinderAddress, url);

    public void SetLoadGameModule(string name) => PYXPluginDefine.AddDefnie(PYXPluginDefine.GameName, name);

    public void SetSystemAdjTime(double seconds) => systemAdjTimeSeconds = seconds;

    public int GetLoginDeviceID() => PYXLogin_AccBinder.GetLoginDeviceID();

    public string GetGuestDeviceToken() => PYXLogin_AccBinder.GetGuestDeviceToken();

    public void ClearData() => Host.Current.Preferences.DeleteAll();

    /// <summary>Nothing is paid through the binder.</summary>
    public void Pay(int socialType, string accountID, int itemID, int count)
    {
    }

    public IEnumerator coGetLaunchAppNotice()
    {
        yield return Login_AccBinder.coLaunchAppNotice();
        // LAN is read only after the inner coroutine has ended. A missing notice, or a null or
        // empty baseURL, leaves the address as it was; the module below is treated the same way.
        if (LAN is { baseURL.Length: > 0 })
            SetAccbinderURL(LAN.baseURL);
        if (LAN is { module.Length: > 0 })
            SetLoadGameModule(LAN.module);
    }

    public void LoginPYX(string token, Extras? args = null) => Login(TOKEN_TYPE_PYX, token, args);

    /// <summary>
    /// The token is empty, so whatever tells the binder who is signing in has to be in args.
    /// </summary>
    public void LoginInput(Extras? args) => Login(TOKEN_TYPE_INPUT, "", args);

    public void LoginQQGame(string openID, Extras? args = null) => Login(TOKEN_TYPE_QQ_GAME, openID, args);

    public void LoginLineGame(string lineAccessToken, Extras? args = null) => Login(TOKEN_TYPE_LINE_GAME, lineAccessToken, args);

    public void LoginSteamGame(string steamTicket, Extras? args = null) => Login(TOKEN_TYPE_STEAM_GAME, steamTicket, args);

    public void LoginMorvaneSteamGame(string ticket, Extras? args = null) => Login(TOKEN_TYPE_MORVANE_STEAM, ticket, args);

    /// <summary>
    /// Raises no event and leaves the token type alone; the log is the only sign of the call.
    /// </summary>
    public void LoginGuest(Extras? args = null) => Log.Warn(NotSupported);

    public void LoginPXN(Extras? args = null) => Log.Warn(NotSupported);

    /// <param name="bindToken">What the game server gave for it.</param>
    public void BindGameIDToCustomAccount(uint nPlayerID, string customAcc, string llAccount, ulong bindToken)
    {
        // A binding counts as an input login, so CurrentTokenType reads 3 until an outcome other
        // than success resets it.
        currentTokenType = TOKEN_TYPE_INPUT;
        Login_AccBinder.RunBindGameIDInCustomID(llAccount,
        [
            new("szSocialWebUID", customAcc),
            new("social_type", "0"),
            new("game_account_id", nPlayerID.ToString(CultureInfo.InvariantCulture)),
            new("bind_token", bindToken.ToString(CultureInfo.InvariantCulture)),
        ]);
    }

    internal void RaiseSuccess(string msg, JsonObject? data) => OnSuccess?.Invoke(msg, data);

    internal void RaiseNeedUpdate(string msg, JsonObject? data) => EndLogin(OnNeedUpdate, msg, data);

    internal void RaiseMaintenance(string msg, JsonObject? data) => EndLogin(OnMaintenance, msg, data);

    internal void RaiseError(string msg, JsonObject? data)
    {
        if (debugMsg)
            Log.Info("_currentTokenType = -1");
        EndLogin(OnError, msg, data);
    }

    protected override void OnStart() => isReady = true;

    protected override void OnFrame() => CoroutineWorker.Update();

    private void Login(int tokenType, string token, Extras? args)
    {
        // Set before the request starts: a failure raised during the call resets it to -1, and
        // setting it afterwards would undo that.
        currentTokenType = tokenType;
        Login_AccBinder.UseTokenLogin(tokenType, token, args);
    }

    private void EndLogin(AccBinderApiEvent? listeners, string msg, JsonObject? data)
    {
        // Reset before the listeners run, so a listener that starts another login at once keeps
        // the type of that new login.
        currentTokenType = TOKEN_TYPE_NONE;
        listeners?.Invoke(msg, data);
    }
}
