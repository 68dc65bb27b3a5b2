using System.Numerics;

namespace Runemarch.Engine;

/// <summary>A widget that shows a picture, or a part of one, in one of several ways.</summary>
public abstract partial class UIBasicSprite : Widget
{
    public enum Type
    {
        /// <summary>The whole picture over the whole box.</summary>
        Simple = 0,
        /// <summary>Corners keep their size, edges and centre stretch.</summary>
        Sliced = 1,
        /// <summary>Repeated at its own size.</summary>
        Tiled = 2,
        /// <summary>A part of it, by <see cref="fillAmount"/>.</summary>
        Filled = 3,
        Advanced = 4,
        /// <summary>Only what lies inside the borders, over the whole box.</summary>
        Inner = 5,
        /// <summary>The centre keeps its size, the borders stretch.</summary>
        SlicedBorder = 6,
        /// <summary>A grid that bends with bones.</summary>
        GridFill = 7,
        /// <summary>The middle of the inner area lies on the middle of the box; what stands over is cut.</summary>
        SimpleCenter = 8,
    }

    public enum FillDirection
    {
        Horizontal = 0,
        Vertical = 1,
        Radial90 = 2,
        Radial180 = 3,
        Radial360 = 4,
        HorizontalSliced = 5,
    }

    public enum Flip
    {
        Nothing = 0,
        Horizontally = 1,
        Vertically = 2,
        Both = 3,
    }

    [Saved] private Type kind;
    [Saved] private FillDirection direction;
    [Saved] private float amount = 1;
    [Saved] private bool inverted;
    [Saved] private Flip mirrored;

    public Type type
    {
        get => kind;
        set => Change(ref kind, value);
    }

    public FillDirection fillDirection
    {
        get => direction;
        set => Change(ref direction, value);
    }

    /// <summary>0..1.</summary>
    public float fillAmount
    {
        get => amount;
        set => Change(ref amount, Math.Clamp(value, 0, 1));
    }

    /// <summary>Fills from the other end.</summary>
    public bool fillInverted
    {
        get => inverted;
        set => Change(ref inverted, value);
    }

    public Flip flip
    {
        get => mirrored;
        set => Change(ref mirrored, value);
    }

    /// <summary>The picture's place in its texture, the inner one without its borders: left, top, right, bottom in 0..1.</summary>
    protected abstract Vector4 OuterPicture { get; }

    protected virtual Vector4 InnerPicture => OuterPicture;

    /// <summary>Inset of the picture's left, top, right and bottom, so that no neighbour shines in.</summary>
    protected virtual Vector4 drawingUVsBleed => Vector4.Zero;

    /// <summary>Left, right, top, bottom, in interface units.</summary>
    protected virtual Edges Border => default;

    /// <summary>Size of the picture with all that was cut away around it.</summary>
    protected virtual Vector2 PictureSize => new(Width, Height);

    /// <summary>Where the picture is drawn: left, bottom, right, top.</summary>
    protected virtual Vector4 DrawingBox => LocalBox;

    public static bool IsColorSame(Color c1, Color c2) => c1.Bits == c2.Bits;

    private bool FlipsX => (mirrored & Flip.Horizontally) != 0;

    private bool FlipsY => (mirrored & Flip.Vertically) != 0;
}
