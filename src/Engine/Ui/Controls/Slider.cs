/*
 * Turns a press or drag into a share of the inherited track and hands it to Value, which clamps
 * it, rounds it to a step and reports a change.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>A bar whose value the player sets by pressing and dragging along it.</summary>
public class Slider : ProgressBar, IInputEvents
{
    public Action? onDragFinished;

    bool IInputEvents.TakesDrag => Enabled;

    void IInputEvents.OnPress(bool pressed)
    {
        if (!Enabled)
            return;
        if (pressed)
            Follow(Object.Host!.Input.LastWorldPosition, true);
        else
            onDragFinished?.Invoke();
    }

    void IInputEvents.OnDrag(Vector2 delta)
    {
        var input = Object.Host!.Input;
        if (!Enabled || input.CurrentCamera is not { } camera)
            return;
        // The touch has no depth, so it borrows that of the slider to become a point of the world.
        var depth = camera.WorldToScreen(Object.Position).Z;
        Follow(camera.ScreenToWorld(new Vector3(input.CurrentTouch.Position, depth)), false);
    }

    /// <summary>The pointer is at this point of the world.</summary>
    protected virtual void Follow(Vector3 world, bool isPress)
    {
        var track = Track;
        var point = Object.ToLocalPoint(world);
        var share = vertical ? (point.Y - track.Y) / (track.W - track.Y) : (point.X - track.X) / (track.Z - track.X);
        // A track without length divides by zero, and clamping would let NaN through. On a track
        // from -100 to 100, a point at 50 gives 150 / 200 = 0.75.
        if (float.IsFinite(share))
            Value = share;
    }
}
