using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>
/// Draws the figures, particles and meshes on its object and below right after a widget, so that what lies above that widget covers them
/// too. Without it they would lie under the whole interface.
/// </summary>
public sealed class DrawWithWidget : Component
{
    /// <summary>The one on the object or the nearest above unless set.</summary>
    public Widget? widget;

    private int queue = -1;

    /// <summary>For renderers that were added since.</summary>
    public void Refresh()
    {
        foreach (var renderer in Object.GetAllBelow<MaterialRenderer>(true))
            renderer.Queue = queue;
    }

    protected override void OnCreated()
    {
        widget = widget.OrNull() ?? Object.GetAbove<Widget>();
        if (widget is not null)
            widget.Drawn += Follow;
    }

    protected override void OnDestroyed()
    {
        if (widget is not null)
            widget.Drawn -= Follow;
    }

    private void Follow(Material batch)
    {
        if (queue == batch.Queue)
            return;
        queue = batch.Queue;
        Refresh();
    }
}
