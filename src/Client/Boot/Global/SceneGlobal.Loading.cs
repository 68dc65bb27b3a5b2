/*
 * Keeps two panels: one for scene switches, reached through _panelLoading, and one that blocks
 * input. coPreloadPanels loads both; until it has finished, ShowTransitionsPanel gives null and
 * ShowLoadingBar does nothing. Requests to block or unblock don't touch the panel at once but
 * queue on a worker of their own, so a quick show and hide run one after the other.
 */
using System.Collections;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Boot;

/// <summary>The loading panel, which can show a tip.</summary>
public interface ILoadingPanel : ILoadingBehavior
{
    void ShowLoadingTip(bool show);
}

public sealed partial class SceneGlobal
{
    private const string LoadingPanelName = "Panel_loading";
    private const string BlockPanelName = "Panel_loading_block";

    private ILoadingPanel? _panelLoading;
    private PyxCoroutine? _RabbitWorker;

    /// <summary>The panel for a switch to this scene; null until it has been loaded.</summary>
    public ILoadingBehavior? ShowTransitionsPanel(string sceneName)
    {
        _panelLoading?.LoadScene(sceneName);
        return _panelLoading;
    }

    public void DoShowTransitionsPanel(out ILoadingBehavior? panel, string sceneName) => panel = ShowTransitionsPanel(sceneName);

    public void ShowLoadingBar(bool show) => _panelLoading?.ShowLoadingTip(show);

    /// <summary>Blocks all input until <see cref="HideLoadingRabbit"/>. Requests take effect in their order.</summary>
    public void ShowLoadingRabbit(string tip) => Block(true, tip);

    public void HideLoadingRabbit() => Block(false, "");

    private void Block(bool active, string tip)
    {
        _RabbitWorker ??= CoroutineWorker.NewParalleledTask();
        _RabbitWorker.AddOrderedTask(coBlock(active, tip));
    }

    private static IEnumerator coBlock(bool active, string tip)
    {
        var panels = PanelManager.Instance;
        // Requests are not counted: after two shows the first tip stays, and a single hide takes
        // the panel away. While the panel doesn't exist, a request is dropped.
        if (panels.PanelIsActive(BlockPanelName) == active || !panels.PanelIsExist(BlockPanelName))
            yield break;
        panels.SetPanelActive(BlockPanelName, active, new LoadingBlockPram { LoadingTip = tip });
        // The next queued request compares itself with the panel's state, so this one ends only
        // when its change has taken effect.
        while (panels.PanelIsActive(BlockPanelName) != active)
            yield return null;
    }

    private IEnumerator coPreloadPanels()
    {
        yield return LoadPanel(BlockPanelName);
        yield return LoadPanel(LoadingPanelName);
        _panelLoading = PanelManager.Instance.GetPanel<ILoadingPanel>(LoadingPanelName);
    }
}
