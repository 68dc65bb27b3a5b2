using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public enum AspectLock
{
    None,
    ByWidth,
    ByHeight,
}

/// <summary>A box of the interface: size, colour and order. By itself it shows nothing.</summary>
public class Widget : Component, IColored
{
    public const int SmallestSize = 2;

    internal readonly Quads Quads = new();

    /// <summary>From its own space to its panel's, and the fading by widgets above it, as they were last drawn.</summary>
    internal Matrix4x4 ToPanel = Matrix4x4.Identity;
    internal float AlphaAbove = 1;
    internal int SeenPose = -1;

    /// <summary>What its corners cover, in its own and in its panel's space.</summary>
    internal Vector4 LocalBounds;
    internal Vector4 Bounds;
    internal Widget? Above;
    internal Geometry? Geometry;
    internal int FirstCorner;
    internal int ShownCorners;
    internal Material? ShownWith;
    internal bool IsChanged = true;

    /// <summary>Moved in the last frame; what rests is laid on whole pixels.</summary>
    internal bool IsMoving;

    [Saved] private int width = 100;
    [Saved] private int height = 100;
    [Saved] private int depth;
    [Saved] private Pivot pivot = Pivot.Center;
    [Saved] private Color color = Color.White;
    [Saved] private AspectLock aspectLock;

    /// <summary>Width over height that an aspect lock keeps; 0 takes that of the first size.</summary>
    [Saved] private float aspectRatio;

    /// <summary>The size changed, also by a text that grew.</summary>
    public event Action? SizeChanged;

    /// <summary>Geometry was filled anew; a handler may move and colour the corners.</summary>
    public event Action<Widget, Quads>? Filled;

    /// <summary>The widget is about to be drawn with this material, whose queue is its batch's.</summary>
    public event Action<Material>? Drawn;

    public virtual int Width
    {
        get => width;
        set => SetSize(value, aspectLock == AspectLock.ByWidth && Ratio is > 0 and var ratio ? (int)MathF.Round(value / ratio) : Height);
    }

    public virtual int Height
    {
        get => height;
        set => SetSize(aspectLock == AspectLock.ByHeight && Ratio is > 0 and var ratio ? (int)MathF.Round(value * ratio) : Width, value);
    }

    /// <summary>Higher is drawn later within the UI panel; equal ones in the order of the hierarchy.</summary>
    public int Depth
    {
        get => depth;
        set
        {
            if (depth == value)
                return;
            depth = value;
            NeedsNewOrder();
        }
    }

    /// <summary>Setting it keeps the object's place: the box moves around it.</summary>
    public Pivot Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>In 0..1 from the bottom left.</summary>
    public Vector2 PivotOffset => pivot.Offset();

    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            ColorChanged();
        }
    }

    /// <summary>Counts for every widget below in the hierarchy too.</summary>
    public float Alpha
    {
        get => color.A;
        set => Color = color.WithAlpha(value);
    }

    /// <summary>Which side the other one follows. Sizes given together, before the widget stands in a scene, are taken as they are.</summary>
    public AspectLock AspectLock
    {
        get => aspectLock;
        set => aspectLock = value;
    }

    /// <summary>The group that draws it: the nearest one above.</summary>
    public UiPanel? Panel => Object?.GetAbove<UiPanel>();

    public UiRoot? Root => Object?.GetAbove<UiRoot>();

    /// <summary>Its own alpha times that of all widgets and UI panels above it.</summary>
    public float FinalAlpha
    {
        get
        {
            var alpha = 1f;
            for (var at = Object; at is not null; at = at.Parent)
            {
                if (at.Get<Widget>() is { Enabled: true } widget)
                    alpha *= widget.color.A;
                if (at.Get<UiPanel>() is { } panel)
                    alpha *= panel.Alpha;
            }
            return alpha;
        }
    }

    public bool IsVisible => IsActiveAndEnabled && FinalAlpha > 0.001f;

    /// <summary>Left, bottom, right, top in its own space.</summary>
    public Vector4 LocalBox
    {
        get
        {
            var offset = PivotOffset;
            var (w, h) = (Width, Height);
            return new Vector4(-offset.X * w, -offset.Y * h, (1 - offset.X) * w, (1 - offset.Y) * h);
        }
    }

    /// <summary>Bottom left, top left, top right, bottom right.</summary>
    public Vector3[] WorldCorners => Boxes.Corners(LocalBox, Object.ToWorld);

    public Vector3 WorldCenter
    {
        get
        {
            var box = LocalBox;
            return Object.ToWorldPoint(new Vector3((box.X + box.Z) / 2, (box.Y + box.W) / 2, 0));
        }
    }

    /// <summary>The material that draws it; none draws nothing.</summary>
    protected internal virtual Material? Material => null;

    public virtual void SetSize(int newWidth, int newHeight)
    {
        if (TakeSize(newWidth, newHeight))
            MarkChanged();
    }

    /// <summary>Has the widget drawn anew.</summary>
    public virtual void MarkChanged() => IsChanged = true;

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    /// <summary>Its hand-out of corners, in its own space.</summary>
    protected virtual void Fill(Quads into)
    {
    }

    protected virtual void ColorChanged() => IsChanged = true;

    protected internal override void OnEnabled()
    {
        IsChanged = true;
        SeenPose = -1;
        if (Panel is null)
            PanelStage.Current.AddStray(this);
    }

    /// <summary>Notes a size and tells those who follow it; false when it is the old one.</summary>
    protected bool TakeSize(int newWidth, int newHeight)
    {
        newWidth = Math.Max(SmallestSize, newWidth);
        newHeight = Math.Max(SmallestSize, newHeight);
        if (newWidth == width && newHeight == height)
            return false;
        width = newWidth;
        height = newHeight;
        IsChanged = true;
        SizeChanged?.Invoke();
        return true;
    }

    protected void NeedsNewOrder() => Panel?.MarkOrderChanged();

    private float Ratio
    {
        get
        {
            if (Object?.Host is null)
                return 0;
            if (aspectRatio <= 0)
                aspectRatio = (float)width / height;
            return aspectRatio;
        }
    }

    /// <summary>A fault here costs this widget's picture, not the screen's.</summary>
    internal void Refill()
    {
        IsChanged = false;
        Quads.Clear();
        try
        {
            Fill(Quads);
            Filled?.Invoke(this, Quads);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
        LocalBounds = Quads.Bounds;
    }

    internal void RaiseDrawn(Material material) => Drawn?.Invoke(material);

    internal bool HearsDrawing => Drawn is not null;

    /// <summary>Its corners were made for another size on the screen.</summary>
    internal virtual bool LooksCoarse => false;

    /// <summary>Something that it follows has moved.</summary>
    internal virtual bool IsAnimated => false;

    /// <summary>Fine lines that want to lie on whole pixels: letters.</summary>
    internal virtual bool WantsPixels => false;

    private protected bool HasSizeFollowers => SizeChanged is not null;
}
