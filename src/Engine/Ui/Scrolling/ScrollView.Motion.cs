/*
 * Turns press, drag, wheel and time into movements of the panel. Press records the point that Drag
 * measures from, and Drag moves the content and builds up Momentum, which Glide spends after the
 * release. The wheel and content left outside its bounds use a spring instead. OnLateFrame
 * advances one of these a frame, a spring before a held finger and that before a glide.
 */
using System.Numerics;

namespace Runemarch.Engine;

public partial class ScrollView
{
    private Vector3 springTarget;
    private float springStrength;
    private Action? springFinished;

    public bool IsSpringing { get; private set; }

    /// <summary>Where a running spring takes the panel; may be shifted on the way.</summary>
    public Vector3 SpringTarget
    {
        get => springTarget;
        set => springTarget = value;
    }

    /// <summary>Moves the panel to a local position; the end is reported once, when it stands there exactly.</summary>
    public void SpringTo(Vector3 target, float strength, Action? finished = null)
    {
        // Replaces a running spring, whose callback is dropped uncalled. Momentum is cleared, or a
        // glide would go on once the spring has ended.
        springTarget = target;
        springStrength = strength;
        springFinished = finished;
        IsSpringing = true;
        Momentum = Vector2.Zero;
    }

    public void StopSpring()
    {
        IsSpringing = false;
        springFinished = null;
    }

    /// <summary>A finger took hold of the content, or let it go.</summary>
    public void Press(bool pressed)
    {
        // Only a press is refused while inactive; a release must still get through to end the
        // hold.
        if (!IsActiveAndEnabled && pressed)
            return;
        IsPressed = pressed;
        if (pressed)
        {
            StopSpring();
            Momentum = Vector2.Zero;
            UpdateScrollbars();
            lastPoint = Input.LastWorldPosition;
            return;
        }
        // A mere tap may have stopped a spring halfway, so content left outside is sent back here
        // too.
        if (!IsDragging)
        {
            RestrictWithinBounds(false);
            return;
        }
        // The state is cleared and the way back begun before the callback, so a handler can
        // replace that spring with its own.
        IsDragging = false;
        RestrictWithinBounds(false);
        onDragFinished?.Invoke();
    }

    /// <summary>Follows the finger that pressed it.</summary>
    public void Drag()
    {
        if (!IsPressed || !IsActiveAndEnabled || !ShouldMove || PointOfFinger() is not { } point)
            return;
        if (!IsDragging)
        {
            // The way within the click threshold doesn't count, else the content jumps.
            IsDragging = true;
            lastPoint = point - WorldOf(Input.CurrentTouch.Delta);
            onDragStarted?.Invoke();
        }
        var way = point - lastPoint;
        lastPoint = point;
        var local = Object.Parent is { } parent ? parent.ToLocalVector(way) : way;
        var (x, y) = (CanMoveHorizontally ? local.X : 0, CanMoveVertically ? local.Y : 0);
        // Outside its bounds the content follows at half the way: 40 units of finger move it 20.
        if (WayIntoBounds().Length() > 0.1f)
            (x, y) = (x / 2, y / 2);
        var moved = new Vector2(CanMoveHorizontally ? way.X : 0, CanMoveVertically ? way.Y : 0);
        // Adds 0.67 * 0.01 * momentumAmount of the way: with an amount of 35, a way of 0.1 adds
        // about 0.023.
        Momentum = Vector2.Lerp(Momentum, Momentum + moved * (0.01f * momentumAmount), 0.67f);
        MoveRelative(new Vector2(x, y));
    }

    /// <summary>The wheel: one notch is 100 units.</summary>
    public void Scroll(float notches)
    {
        if (!IsActiveAndEnabled)
            return;
        UpdateScrollbars();
        if (!ShouldMove)
            return;
        var way = CanMoveVertically ? new Vector2(0, -notches * WheelStep) : new Vector2(notches * WheelStep, 0);
        // Starts from the target of a running spring, so that quick notches add up: with 100 still
        // to go, another notch the same way makes it 200.
        var from = IsSpringing ? springTarget : Object.LocalPosition;
        var ahead = new Vector2(from.X - Object.LocalPosition.X, from.Y - Object.LocalPosition.Y) + way;
        var (content, window) = (Bounds, Window);
        // For a window from -150 to 150 and content from -150 to 450, the way may be -300 to 0.
        // Including 0 keeps the lower limit from passing the upper one, on which Math.Clamp would
        // throw.
        ahead.X = Math.Clamp(ahead.X, Math.Min(0, window.Z - content.Z), Math.Max(0, window.X - content.X));
        ahead.Y = Math.Clamp(ahead.Y, Math.Min(0, window.W - content.W), Math.Max(0, window.Y - content.Y));
        SpringTo(Object.LocalPosition + new Vector3(ahead, 0), OutsideStrength);
    }

    /// <summary>
    /// Momentum fades under a held finger, so a swipe that rests before the release carries less
    /// far.
    /// </summary>
    protected internal override void OnLateFrame()
    {
        var dt = (float)Object.Host!.Clock.RealDelta;
        if (IsSpringing)
            FollowSpring(dt);
        else if (IsPressed)
            Momentum = Spring.Damp(Momentum, DampStrength, dt);
        else if (Momentum != Vector2.Zero)
            Glide(dt);
    }

    protected internal override void OnDisabled()
    {
        IsPressed = false;
        IsDragging = false;
        Momentum = Vector2.Zero;
    }

    private Input Input => Object.Host!.Input;

    private void FollowSpring(float dt)
    {
        var from = Object.LocalPosition;
        var to = Spring.Interpolate(from, springTarget, springStrength, dt);
        var arrived = Vector3.Distance(to, springTarget) < 0.1f;
        if (arrived)
            to = springTarget;
        // Taken before StopSpring clears it. Stopping comes before the call, so the callback can
        // start a new spring without losing it.
        var finished = springFinished;
        if (arrived)
            StopSpring();
        MovePanel(new Vector2(to.X - from.X, to.Y - from.Y));
        // The last step lands on the target itself, not on a sum of steps.
        if (arrived)
            Object.LocalPosition = to;
        UpdateScrollbars(false);
        if (arrived)
            finished?.Invoke();
    }

    private void Glide(float dt)
    {
        var outside = WayIntoBounds().Length();
        var left = Spring.Damp(Momentum, outside > 0.1f ? DampStrength * 3 : DampStrength, dt);
        // The way is the momentum lost in this frame, so the sum depends on neither the frame rate
        // nor the damping: momentum 1 at an amount of 35 travels about 11.6 in all.
        var way = new Vector3((Momentum - left) * (momentumAmount * TravelFactor), 0);
        Momentum = left.Length() < LeastMomentum ? Vector2.Zero : left;
        var local = Object.Parent is { } parent ? parent.ToLocalVector(way) : way;
        MoveRelative(new Vector2(local.X, local.Y));
        // Outside, the spring takes over once the glide is spent, slower than 1 unit a frame or
        // more than 100 units out.
        if (outside > 0.1f && (Momentum == Vector2.Zero || outside > 100 || local.Length() < 1))
            RestrictWithinBounds(false);
    }

    /// <summary>On the plane of the content, through the camera that shows it.</summary>
    private Vector3? PointOfFinger()
    {
        if (Input.CurrentCamera is not { } camera)
            return null;
        var ray = camera.RayThrough(Input.CurrentTouch.Position);
        var facing = Object.Forward;
        // Meets the ray with the plane through lastPoint that faces along Forward. A ray almost
        // parallel to it has no usable meeting point, and Drag then ignores the event.
        var slope = Vector3.Dot(ray.Direction, facing);
        return MathF.Abs(slope) < 1e-6f ? null : ray.At(Vector3.Dot(lastPoint - ray.Origin, facing) / slope);
    }

    private Vector3 WorldOf(Vector2 pixels)
    {
        var camera = Input.CurrentCamera!;
        // Both points lie at the same depth, so the camera's own position cancels out and only the
        // way remains.
        return camera.ScreenToWorld(new Vector3(pixels, 10)) - camera.ScreenToWorld(new Vector3(0, 0, 10));
    }
}
