using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;

namespace Runemarch.Client.Boot;

/// <summary>Asks the binder how things stand, brings the content up to date, and reads it.</summary>
public sealed partial class ScenePrelogin : StartScene
{
    private const int AutomaticRetries = 3;

    private static readonly string[] preloaded =
        ["Panel_battle_main", "Panel_battle_info", "Panel_battlefield", "Panel_hero_prepare", "Panel_battle_store", "Panel_battle_sub", "Panel_login"];

    /// <summary>The panels that are loaded before the title screen.</summary>
    public static IEnumerable<string> FirstPanels => preloaded;

    private PanelInit _panel = null!;

    /// <summary>The last pass has failed in a way that another one may mend.</summary>
    private bool isDownloadAborted;
    private uint checkingTimes;

    public void OnContinueDownload()
    {
        if (!isDownloadAborted || !CoroutineWorker.isDone)
            return;
        isDownloadAborted = false;
        _panel.UpdateText(SystemText.Starting.Read());
        BeginPass();
    }

    // The player may have chosen another language since the start.
    protected override void OnSceneAwake() => GameDataInternal.Instance.LoadDesignDataFromAsset(GameStart.Language);

    protected override void OnSceneStart()
    {
        Progress = 1;
        CoroutineWorker.AddOrderedTask(coWaitPanel());
        BeginPass();
    }

    protected override void OnSceneSwitched() => SceneGlobal.LoginState = eLoginState.Title;

    protected override void OnSceneUpdate() => CheckReContinueDownload();

    private void CheckReContinueDownload()
    {
        if (checkingTimes <= AutomaticRetries && isDownloadAborted && CoroutineWorker.isDone && ++checkingTimes <= AutomaticRetries)
            OnContinueDownload();
    }

    private void BeginPass() => _ = CoroutineWorker / coSdkStartup() / coCheckAndDownloadBundle() / coProcessingWhenSceneAwake() / coPreloadAssets();

    /// <summary>Yield it: the pass ends here.</summary>
    private object Stop(string why, bool mayRetry)
    {
        isDownloadAborted = mayRetry;
        _panel.ShowFailure(why, mayRetry);
        return PyxCoroutine.Break;
    }

    private IEnumerator coWaitPanel()
    {
        while ((_panel = Object.GetBelow<PanelInit>()!) is null)
            yield return null;
        _panel.UpdateText(SystemText.Starting.Read());
        yield return null;
        yield return null;
    }

    /// <summary>One notice is enough for the whole run; until there is one, every pass asks.</summary>
    private IEnumerator coSdkStartup()
    {
        var plugin = PYXPlugin.Instance;
        if (!plugin.isInit)
            VynGlobal.Instance.ImportPluginDefine();
        if (plugin.LAN is not { IsImported: true })
            yield return plugin.coGetLaunchAppNotice();
        if (plugin.LAN is not { IsImported: true })
            yield return Stop(SystemText.NoServices.Read(""), mayRetry: true);
    }

    private static IEnumerator coProcessingWhenSceneAwake()
    {
        PyxConfigAsset.PlayerSetupPatch();
        GameStart.LoadTables();
        PyxAssetManager.Touch();
        AudioManager.Touch();
        SceneGlobalSingleton.Touch();
        PYXNotificationMgr.Touch();
        PYXAppsFlyerMgr.Touch();
        yield break;
    }

    private IEnumerator coPreloadAssets()
    {
        foreach (var panel in preloaded)
            yield return PreloadPanel(panel);
        SceneController.Instance.SwitchScene("login", paramValue, showLoading: false);
    }
}
