using System.Numerics;

namespace Runemarch.Engine;

// Many people tap everything twice. The second tap belongs to what the first one closed or covered, not to what has appeared in its place.
public sealed partial class Input
{
    private const float EchoShare = 0.03f;

    private const double LateSeconds = 0.8;

    private Tap? tap;
    private (SceneObject Thing, Vector2 Low, Vector2 High, double Until)? leaving;

    /// <summary>This goes by itself. A press that comes a moment too late was meant for it, not for what lies below.</summary>
    public void Leave(SceneObject thing)
    {
        if (thing.Get<Collider>() is not { } collider || host.Drawing.CameraOf(thing.Layer) is not { } camera)
            return;
        var box = collider.LocalBox;
        var (one, other) = (OnScreen(box.X, box.Y), OnScreen(box.Z, box.W));
        leaving = (thing, Vector2.Min(one, other), Vector2.Max(one, other), host.Clock.RealNow + LateSeconds);

        Vector2 OnScreen(float x, float y) => camera.WorldToScreen(thing.ToWorldPoint(new Vector3(x, y, 0))).AsVector2();
    }

    private bool IsEcho(Vector2 place, SceneObject? hit)
    {
        if (leaving is { } late && host.Clock.RealNow < late.Until && hit != late.Thing && Vector2.Distance(place, Vector2.Clamp(place, late.Low, late.High)) <= DragThreshold)
            return true;
        // What was pressed while a long frame went on was meant for the picture before it.
        if (tap is null || (host.Clock.RealNow - tap.At > DoubleClickSeconds && host.Clock.Frame - tap.Frame > 1))
            return false;
        return IsNear(place, tap.Place) && tap.IsMissedBy(hit);
    }

    private bool IsNear(Vector2 place, Vector2 other) => Vector2.Distance(place, other) <= Math.Max(DragThreshold, host.Screen.Height * EchoShare);

    private sealed class Tap(SceneObject thing, Vector2 place, double at, int frame)
    {
        private SceneObject? thing = thing;

        public Vector2 Place => place;

        public double At => at;

        public int Frame => frame;

        /// <summary>A box may be open again with another question, and with the same button.</summary>
        public void Look()
        {
            if (thing is not { IsDestroyed: false, ActiveInHierarchy: true })
                thing = null;
        }

        public bool IsMissedBy(SceneObject? hit)
        {
            Look();
            return thing is null || (hit != thing && hit?.GetAbove<UiPanel>() != thing.GetAbove<UiPanel>());
        }
    }
}
