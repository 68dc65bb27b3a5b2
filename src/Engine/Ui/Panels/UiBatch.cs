using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>Widgets of one material that are drawn in one call.</summary>
internal sealed class UiBatch
{
    /// <summary>Corners of one geometry are counted with 16 bits.</summary>
    public const int MostCorners = 1 << 16;

    private readonly List<Widget> members = [];
    private Vector4 around;
    private bool hasListeners;
    private Material? announced;
    private Material? announcedFor;

    public Material Material { get; private set; } = null!;

    public Geometry Geometry { get; private set; } = null!;

    public int FirstIndex { get; private set; }

    public int IndexCount { get; private set; }

    public int CornerCount { get; private set; }

    public List<Widget> Members => members;

    public void Begin(Material material)
    {
        Material = material;
        hasListeners = false;
    }

    public void Clear()
    {
        members.Clear();
        CornerCount = 0;
    }

    public bool HasRoomFor(Widget widget) => CornerCount + widget.ShownCorners <= MostCorners;

    public void Add(Widget widget)
    {
        var box = widget.Bounds;
        around = members.Count == 0 ? box : Boxes.Union(around, box);
        members.Add(widget);
        CornerCount += widget.ShownCorners;
        hasListeners |= widget.HearsDrawing;
    }

    /// <summary>Something in it lies under or over that box.</summary>
    public bool Touches(Vector4 box)
    {
        if (!Boxes.Overlap(around, box))
            return false;
        foreach (var member in members)
        {
            if (Boxes.Overlap(member.Bounds, box))
                return true;
        }
        return false;
    }

    public void Place(Geometry geometry, int firstIndex, int indexCount) =>
        (Geometry, FirstIndex, IndexCount) = (geometry, firstIndex, indexCount);

    /// <summary>Tells those who hang something on a widget at which place it is drawn.</summary>
    public void Announce(int queue)
    {
        if (!hasListeners)
            return;
        // The material is shared by many batches; its copy carries this one's number.
        if (announcedFor != Material)
            (announced, announcedFor) = (Material.Copy(), Material);
        announced!.Queue = queue;
        foreach (var widget in members)
            widget.RaiseDrawn(announced);
    }
}
