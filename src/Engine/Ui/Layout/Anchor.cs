using System.Numerics;

namespace Runemarch.Engine;

/// <summary>What one edge of a widget hangs from.</summary>
[SavedRecord]
public sealed class AnchorEdge
{
    /// <summary>A widget or UI panel counts as its rectangle, anything else as a point, seen through the camera that draws it.</summary>
    public SceneObject? target;

    /// <summary>Place between the target's left and right, or bottom and top: 0..1.</summary>
    public float relative;

    /// <summary>Added, in interface units.</summary>
    public int offset;
}

/// <summary>Keeps edges of its widget at other things, every frame. An edge without a target leaves the size alone.</summary>
public sealed class Anchor : Component
{
    public AnchorEdge left = new();
    public AnchorEdge bottom = new();
    public AnchorEdge right = new() { relative = 1 };
    public AnchorEdge top = new() { relative = 1 };

    /// <summary>Hangs all four edges from one thing: offsets from its left, bottom, right and top.</summary>
    public void Set(SceneObject? target, int left = 0, int bottom = 0, int right = 0, int top = 0)
    {
        (this.left.target, this.left.relative, this.left.offset) = (target, 0, left);
        (this.bottom.target, this.bottom.relative, this.bottom.offset) = (target, 0, bottom);
        (this.right.target, this.right.relative, this.right.offset) = (target, 1, right);
        (this.top.target, this.top.relative, this.top.offset) = (target, 1, top);
    }

    /// <summary>Places the widget now.</summary>
    public void Refresh()
    {
        if (Object.Get<Widget>() is not { } widget)
            return;
        var (width, height) = (widget.Width, widget.Height);
        var pivot = widget.PivotOffset;
        var place = Object.LocalPosition;
        Fit(left, right, 0, ref width, ref place.X, pivot.X);
        Fit(bottom, top, 1, ref height, ref place.Y, pivot.Y);
        if (width != widget.Width || height != widget.Height)
            widget.SetSize(width, height);
        Object.LocalPosition = place;
    }

    protected internal override void OnLayout() => Refresh();

    /// <summary>One direction: both edges give size and place, one gives the place.</summary>
    private void Fit(AnchorEdge low, AnchorEdge high, int axis, ref int size, ref float place, float pivot)
    {
        var (from, to) = (EdgeAt(low, axis), EdgeAt(high, axis));
        if (from is { } a && to is { } b)
        {
            var wanted = (int)MathF.Round(b - a);
            if (wanted >= Widget.SmallestSize)
            {
                size = wanted;
                place = a + (b - a) * pivot;
            }
            else
            {
                // The edges meet or cross: a smallest box in their middle.
                size = Widget.SmallestSize;
                place = (a + b) / 2 + (pivot - 0.5f) * size;
            }
        }
        else if (from is { } start)
        {
            place = start + size * pivot;
        }
        else if (to is { } end)
        {
            place = end - size * (1 - pivot);
        }
    }

    /// <summary>In the space of the widget's parent; null for an edge that hangs from nothing.</summary>
    private float? EdgeAt(AnchorEdge edge, int axis)
    {
        if (edge.target is not { IsDestroyed: false, Host: not null } target)
            return null;
        if (Box(target) is { } box)
        {
            var corner = ToParent(target.ToWorldPoint(new Vector3(box.X, box.Y, 0)), target);
            var opposite = ToParent(target.ToWorldPoint(new Vector3(box.Z, box.W, 0)), target);
            var (low, high) = (Math.Min(corner[axis], opposite[axis]), Math.Max(corner[axis], opposite[axis]));
            return low + (high - low) * edge.relative + edge.offset;
        }
        return ToParent(target.Position, target)[axis] + edge.offset;
    }

    private static Vector4? Box(SceneObject target) =>
        target.Get<Widget>() is { } widget ? widget.LocalBox : target.Get<UiPanel>()?.LocalBox;

    private Vector3 ToParent(Vector3 world, SceneObject target)
    {
        if (target.Layer != Object.Layer)
        {
            var drawing = Object.Host!.Drawing;
            if (drawing.CameraOf(target.Layer) is { } seenBy && drawing.CameraOf(Object.Layer) is { } own && seenBy != own)
            {
                var screen = seenBy.WorldToScreen(world);
                world = own.ScreenToWorld(screen with { Z = own.WorldToScreen(Object.Position).Z });
            }
        }
        return Object.Parent is { } parent ? parent.ToLocalPoint(world) : world;
    }
}
