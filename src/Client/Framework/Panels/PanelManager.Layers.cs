using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public sealed partial class PanelManager
{
    private readonly Dictionary<int, List<PanelBase>> _layerActivePanels = [];
    private bool _started;

    /// <summary>Notes the panel as the last one shown on its layer; a top panel is lifted above the one before.</summary>
    public void AddTopPanelWhenActive(PanelBase panel, bool TopPanel)
    {
        if (!_started)
            return;
        var layer = panel.Object.Layer;
        if (!_layerActivePanels.TryGetValue(layer, out var shown))
            _layerActivePanels[layer] = shown = [];
        shown.Remove(panel);
        var adjustment = CalculateTopPanelDepthAdjustment(layer, panel);
        if (TopPanel && adjustment > 0)
            UiPanel.Raise(panel.Object, adjustment);
        shown.Add(panel);
    }

    public void RemoveTopPanelWhenInactive(PanelBase panel)
    {
        if (!_started)
            return;
        if (_layerActivePanels.TryGetValue(panel.Object.Layer, out var shown))
            shown.Remove(panel);
        if (panel == TopPanel)
            TopPanel = null;
    }

    /// <summary>How far the panel has to rise to lie above everything of the panel that was shown last.</summary>
    public int CalculateTopPanelDepthAdjustment(int layer, PanelBase topPanel)
    {
        if (!_layerActivePanels.TryGetValue(layer, out var shown) || shown.Count == 0)
            return 0;
        var highest = UiPanel.HighestDepth(shown[^1].Object);
        var own = topPanel.Get<UiPanel>()?.Depth ?? 0;
        return highest >= own ? highest - own + 1 : 0;
    }
}
