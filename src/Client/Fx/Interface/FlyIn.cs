using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.AnimateList.ElementAnimation;

namespace Runemarch.Client.Fx;

/// <summary>The usual element of the <see cref="AnimateList"/> above, in one line of a template: it fades in while it comes to its place.</summary>
public sealed class FlyIn : Component
{
    private static readonly Curve swing = new(new CurveKey(0, 0, 3.6f, 3.6f), new CurveKey(1, 1));

    public int group;
    public bool showOnStart;

    /// <summary>Where it comes from, seen from its place.</summary>
    public Vector3 from = new(0, -70, 0);

    public float time = 0.22f;
    public float delay;

    internal AnimateList.Element ToElement() => new()
    {
        group = group,
        showOnStart = showOnStart,
        trans = Object,
        showHideAnim =
        [
            // Through one widget around it all, so that what is meant to be faint stays so.
            new() { type = AnimationType.Fade, time = time, delay = delay, widget = Object.GetOrAdd<Widget>() },
            new()
            {
                type = AnimationType.TranslateOffset, time = time, delay = delay, curve = swing,
                useBeginToEndValue = true, beginValue = Object.LocalPosition + from, endValue = -from,
            },
        ],
    };
}
