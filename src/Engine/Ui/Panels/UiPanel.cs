using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public enum Clipping
{
    None = 0,
    /// <summary>Cut by a picture; without one by the region's hard edge.</summary>
    Texture = 1,
    /// <summary>Cut at the region, fading over its softness.</summary>
    Soft = 3,
    /// <summary>Has a region, cuts nothing.</summary>
    Bounds = 4,
}

/// <summary>
/// A group of widgets with its own place in the order, its own alpha and its own window that cuts them off.
/// It draws all widgets below it that no other group holds, in as few batches as their pictures allow, and keeps them until something changes.
/// </summary>
public sealed partial class UiPanel : Renderer
{
    [Saved] private float alpha = 1;
    [Saved] private int depth;
    [Saved] private Clipping clipping;
    [Saved] private Vector4 clipRegion = new(0, 0, 300, 200);
    [Saved] private Vector2 clipOffset;
    [Saved] private Vector2 clipSoftness;

    /// <summary>Contents keep off the soft edge.</summary>
    public bool PadBySoftness;

    /// <summary>The mask of <see cref="Clipping.Texture"/>.</summary>
    public Texture? ClipTexture;

    /// <summary>The window that cuts was moved or resized.</summary>
    public event Action<UiPanel>? ClipMoved;

    public event Action? GeometryRebuilt;

    /// <summary>Multiplies everything below.</summary>
    public float Alpha
    {
        get => alpha;
        set => alpha = value;
    }

    /// <summary>Higher ones lie above lower ones of the same camera.</summary>
    public int Depth
    {
        get => depth;
        set
        {
            if (depth == value)
                return;
            depth = value;
            if (Object?.Host is not null)
                PanelStage.Current.OrderChanged();
        }
    }

    public Clipping Clipping
    {
        get => clipping;
        set
        {
            if (clipping == value)
                return;
            clipping = value;
            ClipMoved?.Invoke(this);
        }
    }

    public bool Clips => clipping is Clipping.Texture or Clipping.Soft;

    /// <summary>Centre and size in the group's own space, before the offset.</summary>
    public Vector4 ClipRegion
    {
        get => clipRegion;
        set
        {
            if (clipRegion == value)
                return;
            clipRegion = value;
            ClipMoved?.Invoke(this);
        }
    }

    /// <summary>How far the window stands off its place: scrolling moves the group by d and this by -d.</summary>
    public Vector2 ClipOffset
    {
        get => clipOffset;
        set
        {
            if (clipOffset == value)
                return;
            clipOffset = value;
            ClipMoved?.Invoke(this);
        }
    }

    /// <summary>Width of the fading edges: left and right, bottom and top.</summary>
    public Vector2 ClipSoftness
    {
        get => clipSoftness;
        set
        {
            if (clipSoftness == value)
                return;
            clipSoftness = value;
            ClipMoved?.Invoke(this);
        }
    }

    public float Width => clipRegion.Z;

    public float Height => clipRegion.W;

    /// <summary>The window in the group's own space: left, bottom, right, top. Without clipping the whole interface.</summary>
    public Vector4 LocalBox
    {
        get
        {
            if (clipping == Clipping.None)
                return ScreenBox();
            var (x, y) = (clipRegion.X + clipOffset.X, clipRegion.Y + clipOffset.Y);
            return new Vector4(x - clipRegion.Z / 2, y - clipRegion.W / 2, x + clipRegion.Z / 2, y + clipRegion.W / 2);
        }
    }

    /// <summary>Bottom left, top left, top right, bottom right of the window.</summary>
    public Vector3[] WorldCorners => Boxes.Corners(LocalBox, Object.ToWorld);

    public UiRoot? Root => Object.GetAbove<UiRoot>();

    /// <summary>The camera that draws it.</summary>
    public Camera? AnchorCamera => Object.Host?.Drawing.CameraOf(Object.Layer);

    /// <summary>What this group and those above it let through, in the world.</summary>
    public Clip WorldClip
    {
        get
        {
            var clip = default(Clip);
            for (var at = this; at is not null; at = at.Object.Parent?.GetAbove<UiPanel>())
            {
                if (at.Clips)
                    clip = at.OwnClip.And(clip);
            }
            return clip;
        }
    }

    /// <summary>Nothing cuts the point off.</summary>
    public bool IsVisible(Vector3 world) => WorldClip.Holds(world);

    /// <summary>Lifts all groups under an object, sleeping ones too.</summary>
    public static void Raise(SceneObject under, int by)
    {
        foreach (var panel in under.GetAllBelow<UiPanel>(true))
            panel.Depth += by;
    }

    public static int HighestDepth(SceneObject under)
    {
        var highest = int.MinValue;
        foreach (var panel in under.GetAllBelow<UiPanel>(true))
            highest = Math.Max(highest, panel.depth);
        return highest == int.MinValue ? 0 : highest;
    }

    /// <summary>A widget that stands in no group gets one on the top object above it.</summary>
    internal static void AddAbove(Widget widget)
    {
        if (!widget.IsActiveAndEnabled || widget.Panel is not null)
            return;
        var thing = widget.Object;
        while (thing.Parent is { } parent && parent.Get<Camera>() is null)
            thing = parent;
        thing.GetOrAdd<UiPanel>();
    }

    protected internal override void OnEnabled() => PanelStage.Current.Add(this);

    protected internal override void OnDisabled() => PanelStage.Current.Remove(this);

    private Clip OwnClip
    {
        get
        {
            var scale = Object.WorldScale;
            var softness = clipping == Clipping.Soft ? clipSoftness * new Vector2(MathF.Abs(scale.X), MathF.Abs(scale.Y)) : Vector2.Zero;
            return new Clip(Boxes.Around(LocalBox, Object.ToWorld), softness);
        }
    }

    private Vector4 ScreenBox()
    {
        var screen = Object.Host?.Screen;
        var (w, h) = ((screen?.ActiveWidth ?? 720) / 2, ScreenSpace.ActiveHeight / 2);
        return new Vector4(-w, -h, w, h);
    }
}
