using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>Widgets of one material that are drawn in one call.</summary>
internal sealed class UiBatch
{
    private readonly List<Widget> listeners = [];
    private Material? announced;

    public Material Material { get; private set; } = null!;

    public int FirstIndex { get; private set; }

    public int IndexCount { get; private set; }

    public void Clear() => listeners.Clear();

    public void Begin(Material material, int firstIndex)
    {
        if (Material != material)
            announced = null;
        Material = material;
        FirstIndex = firstIndex;
        IndexCount = 0;
    }

    public void Add(Widget widget)
    {
        IndexCount += widget.ShownCorners / 4 * 6;
        if (widget.HearsDrawing)
            listeners.Add(widget);
    }

    /// <summary>Tells those who hang something on a widget at which place it is drawn.</summary>
    public void Announce(int queue)
    {
        if (listeners.Count == 0)
            return;
        // The material is shared by many batches; its copy carries this one's number.
        announced ??= Material.Copy();
        announced.Queue = queue;
        foreach (var widget in listeners)
            widget.RaiseDrawn(announced);
    }
}
