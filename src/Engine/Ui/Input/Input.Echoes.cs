using System.Numerics;

namespace Runemarch.Engine;

// Many people tap everything twice. The second tap belongs to what the first one closed or covered, not to what has appeared in its place.
public sealed partial class Input
{
    private const float EchoShare = 0.03f;

    private const double LateSeconds = 0.8;

    private Tap? tap;
    private (SceneObject Thing, Vector2 Place, double Until)? leaving;

    /// <summary>This goes by itself. A press that comes a moment too late was meant for it, not for what lies below.</summary>
    public void Leave(SceneObject thing)
    {
        if (host.Drawing.CameraOf(thing.Layer)?.WorldToScreen(thing.Position) is { } place)
            leaving = (thing, new Vector2(place.X, place.Y), host.Clock.RealNow + LateSeconds);
    }

    private bool IsEcho(Vector2 place, SceneObject? hit)
    {
        if (leaving is { } late && host.Clock.RealNow < late.Until && hit != late.Thing && IsNear(place, late.Place))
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
