using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;

namespace Runemarch.Client.Boot;

public abstract class SceneGlobalSingleton : SingletonBase<SceneGlobal>;

/// <summary>
/// The scene that is always there, beside the ones that come and go: message boxes and notes, the loading panels, the
/// picture behind the interface, keys, and the messages of the server.
/// </summary>
public sealed partial class SceneGlobal : SceneBase, INetHost
{
    public static SceneGlobal Instance => SceneGlobalSingleton.Instance;

    /// <summary>Takes what the server sends by itself.</summary>
    public NetReceiverBase netReceiver { get; } = new NetReceiverGlobal();

    protected override bool IsGlobal => true;

    private static SceneBase? CurScene => SceneController.Instance.CurScene;

    /// <summary>One step back: to the sub-scene before, or home.</summary>
    public static void RunBackLastScene()
    {
        if (CurScene is not { } scene)
            return;
        var frame = PanelManager.Instance.GetPanel<ILobbyFrame>("Panel_frame");
        if (scene.BackLastSubScene(false))
        {
            frame?.BackToLastMode();
            return;
        }
        scene.SwitchSubScene("home", null, showLoading: false, setLast: false);
        frame?.BackToHomeMode();
    }

    /// <summary>Opens the shop where it sells for money.</summary>
    public static void Show_Cash()
    {
        const int cashMode = 6;
        CurScene?.SwitchSubScene("shop", new[] { cashMode }, showLoading: false, setLast: true);
        PYXAppsFlyerMgr.Instance.OnClickCashBtn();
    }

    /// <param name="data">A piece of news, or an address.</param>
    public static void Show_News(object data)
    {
        if (!PanelManager.Instance.PanelIsActive("Panel_news"))
            PanelManager.Instance.SetPanelActive("Panel_news", true, data);
    }

    public static void Close_News()
    {
        if (PanelManager.Instance.PanelIsActive("Panel_news"))
            PanelManager.Instance.SetPanelActive("Panel_news", false);
    }

    /// <summary>A page of the web, over whatever screen is shown.</summary>
    public static void Show_Webview(string url) => SceneController.Instance.CurScene?.ShowPanel("Panel_webview", url);

    public static void Close_Webview() => PanelManager.Instance.SetPanelActive("Panel_webview", false);

    public void CloseSubScene(string name)
    {
        if (GetSubScene(name) is { } scene)
            CloseSubScene(scene);
    }

    public void OnNetMessage(FlashResponseBase message) => netReceiver.OnSvrNetEvent(message.prt, message);

    IEnumerator INetHost.RequestMsgbox_Confirm(string text, string button) => RequestMsgbox_Confirm(text, button);

    protected override void OnSceneAwake()
    {
        SceneName = "global";
        NetManager.Instance.NetHost = this;
        SyncValueSystem.Server = new SyncServer();
        Object.Host!.Quitting += SayFarewell;
    }

    protected override void OnSceneStart() =>
        _ = CoroutineWorker + coPingServer() + coBackground() + coPreloadPanels() + coPollKeys();

    protected override void OnSceneUpdate()
    {
    }

    protected override void OnSceneEnabled()
    {
    }

    protected override void OnSceneDisabled()
    {
    }

    protected override void OnSceneDestroy()
    {
    }
}
