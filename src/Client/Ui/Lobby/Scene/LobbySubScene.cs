using Runemarch.Client.Framework;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A sub-scene that is one panel: it opens the first of its panels, and hides them all when it is left.</summary>
/// <param name="handsOn">The panel gets the value of the switch.</param>
public abstract class LobbySubScene(string name, bool handsOn, params string[] panels) : SceneBase
{
    /// <summary>The value of a switch that was left before its panel had come; the way back brings none.</summary>
    private object? _owed;

    /// <summary>What the panel gets when the screen to which it leads is left again.</summary>
    public object? WayBackValue { get; set; }

    /// <summary>All that it shows. None of them belongs over another sub-scene.</summary>
    public IReadOnlyList<string> PanelNames => panels;

    protected static PanelManager Panels => PanelManager.Instance;

    protected override void OnSceneAwake()
    {
        SceneName = name;
        _uiCamera ??= Parent?.UICamera;
    }

    protected override void OnSceneStart()
    {
    }

    protected override void OnSceneUpdate()
    {
    }

    protected override void OnSceneEnabled()
    {
        if (IsWayBack)
            paramValue ??= WayBackValue ?? _owed;
        WayBackValue = null;
        _ = CoroutineWorker / ShowPanel(panels[0], handsOn ? paramValue : null) / SceneReady();
    }

    // Also a panel that still loads hears that it isn't wanted any more.
    protected override void OnSceneDisabled()
    {
        _owed = Array.Exists(panels, Panels.PanelIsActive) ? null : paramValue;
        foreach (var panel in panels)
            Panels.SetPanelActive(panel, false);
    }

    protected override void OnSceneDestroy()
    {
    }
}
