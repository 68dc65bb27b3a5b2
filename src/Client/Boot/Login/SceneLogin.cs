/*
 * Runs the title scene from the moment it starts until a login leaves it. OnSceneStart drops the
 * old connection, loads the shared panel, clears the function states and queues the steps that
 * wait for the plugin, load the panel and film, and show the panel. After that the scene is driven
 * by the plugin's four events: success passes the reply on by its protocol, errors lead back to
 * the login with a text, maintenance leaves the player on the title, and a needed update ends the
 * program. SceneGlobal.LoginState is shared with other code, so each way out has to leave it
 * right.
 */
using System.Collections;
using System.Text.Json.Nodes;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>The title screen, as its scene speaks to it.</summary>
public interface ILoginPanel
{
    /// <summary>Shows a new guest the id and password to keep.</summary>
    void RequireShowPXNAccount();
}

/// <summary>Shows the title screen, and turns what the binder answers into a login at the game server.</summary>
public sealed partial class SceneLogin : StartScene
{
    private const string PanelName = "Panel_login";
    private const string Film = "gui/parts/IntroAnimation";

    // Texts of the login's errors
    private const int MaintenanceText = 9;
    private const int UpdateText = 10;

    protected override void OnSceneStart()
    {
        // What the last player's pages still sent while they were taken down would wait for the next player's login.
        NetManager.Instance.Disconnect(force: true);
        SceneGlobal.Instance.LoadGlobalPanel();
        FunctionStateManager.Instance.Clear();
        _ = CoroutineWorker * coWaitPYXPlugin() * coPreloadAssets() / coEnableScence();
    }

    protected override void OnSceneSwitched() => SceneGlobal.LoginState = eLoginState.Title_Ok;

    protected override void OnSceneDisabled()
    {
        // The worker is cleared before the handlers go. The other way round, a coWaitPYXPlugin
        // that still runs could connect them again after they were removed.
        CoroutineWorker.Clear();
        DisconnectPYXPluginEvent();
    }

    /// <summary>
    /// Values that a text doesn't need stay empty strings, so one call serves texts with none to
    /// three of them.
    /// </summary>
    private static string ErrorText(long number, string first = "", string second = "", string third = "") =>
        GameData.GetUIString(PanelUiDefine.LOGIN_ERROR, (int)number, first, second, third);

    /// <summary>
    /// A number under "info" in the reply picks the text. A null reply, or one without that key,
    /// gets the usual text.
    /// </summary>
    private static PYXKelmMsgbox ShowInfo(JsonObject? reply, int usualText) =>
        SceneGlobal.RequestMsgbox_Confirm(ErrorText(reply?.ContainsKey("info") == true ? reply.Number("info") : usualText));

    private static void ShowMsgboxAndSwitchLogin(string text) => GameGlobal.Instance.SwitchLogin(new LoginReason(LoginReasonType.AccbinderError, text));

    /// <summary>
    /// The arms are tried from the top, so a code above 100 wins whatever the function: 101 gives
    /// text 1 with msg, ret and 101. Code 2 is also the same for each function. Below that the pair
    /// decides: LoginAccountByPXN with 6 gives text 6, while GetLeastSet with 7 fits no arm and
    /// ends as the plain line "msg(GetLeastSet) : code [7]".
    /// </summary>
    private static string TextOfRefusal(string msg, JsonObject reply) => (reply.Text("func"), reply.Number("code")) switch
    {
        (_, > 100 and var code) => ErrorText(1, msg, $"{reply.Number("ret")}", $"{code}"),
        (_, 2) => ErrorText(2),
        ("IsAccountExist" or "IsWebUIDExist", 1) => ErrorText(3),
        ("GetLeastSet", 1) => ErrorText(4),
        ("LoginAccountByExternalAcc", 7) => ErrorText(5),
        ("LoginAccountByPXN", 3 or 6) => ErrorText(6),
        var (function, code) => $"{msg}({function}) : code [{code}]",
    };

    private IEnumerator coWaitPYXPlugin()
    {
        var plugin = PYXPlugin.Instance;
        while (!plugin.isReady)
            yield return null;
        // Connected between the two waits: the plugin has to be ready first, and what it reports
        // while it initialises must already find the handlers.
        ConnectPYXPluginEvent();
        while (!plugin.isInit)
            yield return null;
    }

    private IEnumerator coPreloadAssets()
    {
        Log.Info("========SceneLogin PreloadAssets=========");
        yield return LoadPanel(PanelName);
        yield return PyxAssetManager.Instance.LoadObjectAsync<SceneObject>(Film);
    }

    private IEnumerator coEnableScence()
    {
        // Set whether or not the panel exists, so a missing panel doesn't hold the progress back.
        Progress = 1;
        if (PanelManager.Instance.PanelIsExist(PanelName))
            PanelManager.Instance.SetPanelActive(PanelName, true);
        yield break;
    }

    private void ConnectPYXPluginEvent()
    {
        var plugin = PYXPlugin.Instance;
        plugin.OnSuccess += OnPYXPluginSuccess;
        plugin.OnError += OnLoginError;
        plugin.OnMaintenance += OnMaintenance;
        plugin.OnNeedUpdate += OnNeedUpdate;
    }

    /// <summary>
    /// Mirrors ConnectPYXPluginEvent and has to be kept in step with it. OnNeedUpdate belongs to
    /// the instance, so a handler left behind would run on a scene that is already disabled.
    /// </summary>
    private void DisconnectPYXPluginEvent()
    {
        var plugin = PYXPlugin.Instance;
        plugin.OnSuccess -= OnPYXPluginSuccess;
        plugin.OnError -= OnLoginError;
        plugin.OnMaintenance -= OnMaintenance;
        plugin.OnNeedUpdate -= OnNeedUpdate;
    }

    private static void OnPYXPluginSuccess(string msg, JsonObject? reply)
    {
        if (reply is null)
            return;
        if (PYXLoginBase.IsReplyTo(ePYXLoginProtocol.SERVICE_LOGIN_USE_TOKEN, reply))
            OnLoginSuccess(reply);
        else if (PYXLoginBase.IsReplyTo(ePYXLoginProtocol.SERVICE_ASKING_APK_VERSION, reply))
            OnAskVersionSuccess(reply);
    }

    private static void OnAskVersionSuccess(JsonObject reply)
    {
        // Blank or missing values are skipped, so the plugin keeps the address and module it has.
        if (reply.Text("base_url").Trim() is { Length: > 0 } address)
            PYXPlugin.Instance.SetAccbinderURL(address);
        if (reply.Text("binder").Trim() is { Length: > 0 } module)
            PYXPlugin.Instance.SetLoadGameModule(module);
    }

    /// <summary>
    /// A null reply has only msg to show. A refused token login gets its text from TextOfRefusal.
    /// Errors of the Steam and version requests are only logged and leave the player on the title;
    /// other protocols lead back to the login with msg.
    /// </summary>
    private static void OnLoginError(string msg, JsonObject? reply)
    {
        SceneGlobal.Instance.HideLoadingRabbit();
        Log.Warn("TokenType:{0} error! {1}", PYXPlugin.CurrentTokenType, msg);
        if (reply is null)
            ShowMsgboxAndSwitchLogin(msg);
        else if (PYXLoginBase.IsReplyTo(ePYXLoginProtocol.SERVICE_LOGIN_USE_TOKEN, reply))
            ShowMsgboxAndSwitchLogin(TextOfRefusal(msg, reply));
        else if (!PYXLoginBase.IsReplyTo(ePYXLoginProtocol.SERVICE_STEAM_API, reply) && !PYXLoginBase.IsReplyTo(ePYXLoginProtocol.SERVICE_ASKING_APK_VERSION, reply))
            ShowMsgboxAndSwitchLogin(msg);
    }

    private static void OnMaintenance(string msg, JsonObject? reply)
    {
        SceneGlobal.Instance.HideLoadingRabbit();
        // No login is under way any more: the player may try again later.
        SceneGlobal.LoginState = eLoginState.Title_Ok;
        // The panel has to be drawn anew, because the login state has just gone back under it.
        PanelManager.Instance.MarkPanelDirty(PanelName);
        ShowInfo(reply, MaintenanceText);
    }

    private void OnNeedUpdate(string msg, JsonObject? reply)
    {
        SceneGlobal.Instance.HideLoadingRabbit();
        CoroutineWorker.AddParalleledTask(coNeedUpdate(reply));
    }

    /// <summary>
    /// Waits until the box is answered, then opens the store page if the set-up names one. The
    /// program quits in either case.
    /// </summary>
    private IEnumerator coNeedUpdate(JsonObject? reply)
    {
        yield return ShowInfo(reply, UpdateText);
        if (VynGlobal.Instance.Setup.storePageUrl is { Length: > 0 } store)
            WebView.OpenOutside(store + Product.BundleID);
        Object.Host!.Quit();
    }
}
