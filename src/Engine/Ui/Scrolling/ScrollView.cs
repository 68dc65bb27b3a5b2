using System.Numerics;

namespace Runemarch.Engine;

/// <summary>
/// Moves a clipped UI panel under its window: by drags with momentum, by the wheel, by scroll bars and by springs.
/// Moving the panel by d moves its clip offset by -d, so the window stays where it is.
/// </summary>
public partial class ScrollView : Component
{
    public enum Movement
    {
        Horizontal = 0,
        Vertical = 1,
        Unrestricted = 2,
    }

    /// <summary>Way in all, in world units, for a momentum and a momentum amount of 1.</summary>
    public const float TravelFactor = 0.33179176f;

    private const float DampStrength = 9;
    private const float OutsideStrength = 13;
    private const float WheelStep = 100;
    private const float LeastMomentum = 0.0001f;

    public Movement movement = Movement.Vertical;

    /// <summary>How far a swipe carries.</summary>
    public float momentumAmount = 35;

    public ScrollBar? horizontalScrollBar;
    public ScrollBar? verticalScrollBar;

    public Action? onDragStarted;
    public Action? onDragFinished;

    private UiPanel? panel;
    private Vector4 bounds;
    private Vector3 lastPoint;

    public UiPanel Panel => panel.OrNull() ?? (panel = Object.GetOrAdd<UiPanel>());

    /// <summary>World units; clear it to stop the view.</summary>
    public Vector2 Momentum { get; set; }

    public bool IsPressed { get; private set; }

    public bool IsDragging { get; private set; }

    /// <summary>The content's box in the panel's space: left, bottom, right, top. Setting it counts as computed.</summary>
    public Vector4 Bounds
    {
        get
        {
            if (!AreBoundsComputed)
            {
                bounds = Measure();
                AreBoundsComputed = true;
            }
            return bounds;
        }
        set
        {
            bounds = value;
            AreBoundsComputed = true;
        }
    }

    /// <summary>False has the content measured when it is next needed.</summary>
    public bool AreBoundsComputed { get; set; }

    public bool CanMoveHorizontally => movement != Movement.Vertical;

    public bool CanMoveVertically => movement != Movement.Horizontal;

    /// <summary>The content is larger than the window.</summary>
    public virtual bool ShouldMove
    {
        get
        {
            var (content, window) = (Bounds, Window);
            return (CanMoveHorizontally && content.Z - content.X > window.Z - window.X + 0.5f)
                || (CanMoveVertically && content.W - content.Y > window.W - window.Y + 0.5f);
        }
    }

    /// <summary>The part of the panel that shows content: left, bottom, right, top.</summary>
    protected Vector4 Window
    {
        get
        {
            var box = Panel.LocalBox;
            if (Panel is not { Clipping: Clipping.Soft, PadBySoftness: true } padded)
                return box;
            var softness = padded.ClipSoftness;
            return box + new Vector4(softness.X, softness.Y, -softness.X, -softness.Y);
        }
    }

    /// <summary>Shows in the scroll bars how much lies before and behind the window. Runs after every movement.</summary>
    public virtual void UpdateScrollbars(bool recalculateBounds = true)
    {
        if (recalculateBounds)
            AreBoundsComputed = false;
        if (horizontalScrollBar is null && verticalScrollBar is null)
            return;
        var (content, window) = (Bounds, Window);
        Show(horizontalScrollBar, window.X - content.X, content.Z - window.Z, window.Z - window.X);
        Show(verticalScrollBar, content.W - window.W, window.Y - content.Y, window.W - window.Y);
    }

    /// <summary>Shows a place of the scrollable part: 0 its start, 1 its end. What lies beyond counts as the end.</summary>
    public virtual void SetDragAmount(float x, float y, bool updateScrollbars)
    {
        StopSpring();
        var (content, window) = (Bounds, Window);
        var way = Vector2.Zero;
        var room = new Vector2(content.Z - content.X - (window.Z - window.X), content.W - content.Y - (window.W - window.Y));
        if (CanMoveHorizontally && room.X > 0)
            way.X = window.X - (content.X + Math.Clamp(x, 0, 1) * room.X);
        if (CanMoveVertically && room.Y > 0)
            way.Y = window.W - (content.W - Math.Clamp(y, 0, 1) * room.Y);
        MovePanel(way);
        if (updateScrollbars)
            UpdateScrollbars(false);
    }

    /// <summary>Back to the start of the content.</summary>
    public void ResetPosition()
    {
        StopSpring();
        Momentum = Vector2.Zero;
        // Asked through the bars' update, a view that keeps its own bounds keeps them.
        UpdateScrollbars();
        MovePanel(WayIntoBounds());
        SetDragAmount(0, 0, false);
        UpdateScrollbars(false);
    }

    /// <summary>Brings content that left its bounds back, at once or by a spring; true when it was outside.</summary>
    public bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true)
    {
        var way = WayIntoBounds();
        if (!horizontal)
            way.X = 0;
        if (!vertical)
            way.Y = 0;
        if (way.Length() < 0.1f)
            return false;
        if (instant)
        {
            StopSpring();
            Momentum = Vector2.Zero;
            MoveRelative(way);
        }
        else
        {
            SpringTo(Object.LocalPosition + new Vector3(way, 0), OutsideStrength);
        }
        return true;
    }

    /// <summary>Takes over changed content: measures it and brings it back into the window.</summary>
    public void UpdatePosition()
    {
        UpdateScrollbars();
        RestrictWithinBounds(true);
    }

    /// <summary>Moves content by a way in the panel's parent's space.</summary>
    public void MoveRelative(Vector2 way)
    {
        MovePanel(way);
        UpdateScrollbars(false);
    }

    protected internal override void OnStart()
    {
        Follow(horizontalScrollBar);
        Follow(verticalScrollBar);
        UpdateScrollbars();
    }

    private void Follow(ScrollBar? bar)
    {
        if (bar is not null)
            bar.onChange += () => SetDragAmount(horizontalScrollBar?.Value ?? 0, verticalScrollBar?.Value ?? 0, false);
    }

    private void MovePanel(Vector2 way)
    {
        if (way == Vector2.Zero)
            return;
        Object.LocalPosition += new Vector3(way, 0);
        Panel.ClipOffset -= way;
    }

    private void Show(ScrollBar? bar, float before, float behind, float window)
    {
        if (bar is null || !bar.IsAlive())
            return;
        var hidden = Math.Max(0, before) + Math.Max(0, behind);
        // Pulled beyond its end the content looks smaller, so that the bar gives way too.
        var pulled = Math.Max(0, -before) + Math.Max(0, -behind);
        bar.Object.Active = hidden + pulled > 0.5f && before + behind > 0.5f;
        if (!bar.Object.Active)
            return;
        bar.Show(hidden <= 0 ? 0 : Math.Clamp(before / hidden, 0, 1), Math.Max(0, window - pulled) / Math.Max(1, window + hidden));
    }

    /// <summary>How far content must move to fill the window again; smaller content stands at the start.</summary>
    private Vector2 WayIntoBounds()
    {
        var (content, window) = (Bounds, Window);
        return new Vector2(
            CanMoveHorizontally ? Inwards(content.X, content.Z, window.X, window.Z, window.X - content.X) : 0,
            CanMoveVertically ? Inwards(content.Y, content.W, window.Y, window.W, window.W - content.W) : 0);
    }

    private static float Inwards(float low, float high, float windowLow, float windowHigh, float toStart)
    {
        if (high - low <= windowHigh - windowLow + 0.5f)
            return toStart;
        return low > windowLow ? windowLow - low : high < windowHigh ? windowHigh - high : 0;
    }

    private Vector4 Measure()
    {
        var box = new Vector4(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        Measure(Object, Matrix4x4.Identity, ref box);
        return box.X > box.Z ? Window : box;
    }

    private static void Measure(SceneObject at, Matrix4x4 toPanel, ref Vector4 box)
    {
        foreach (var child in at.Children)
        {
            if (!child.Active)
                continue;
            var space = Matrix4x4.CreateScale(child.LocalScale) * Matrix4x4.CreateFromQuaternion(child.LocalRotation);
            space.Translation = child.LocalPosition;
            space *= toPanel;
            if (child.Get<Widget>() is { Enabled: true } widget)
                box = Boxes.Union(box, Boxes.Around(widget.LocalBox, space));
            Measure(child, space, ref box);
        }
    }
}
