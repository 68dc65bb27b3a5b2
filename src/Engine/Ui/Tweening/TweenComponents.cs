/*
 * Concrete tweens that write one property of their object from an eased factor. The base class
 * keeps time, loops and direction, then calls Apply with the factor; each Apply here computes from
 * + (to - from) * factor or a colour Lerp and writes it at once. None keeps progress of its own,
 * so Apply can be called in any order.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Fades the UI panel or widget on its object.</summary>
public sealed class TweenAlpha : TweenComponent
{
    public float from = 1;
    public float to = 1;

    protected override void Apply(float factor, bool isFinished)
    {
        // From 1 to 0 at factor 0.25 gives 0.75. The panel is asked first, so a widget beside it
        // stays untouched.
        var alpha = from + (to - from) * factor;
        if (Object.Get<UiPanel>() is { } panel)
            panel.Alpha = alpha;
        else if (Object.Get<Widget>() is { } widget)
            widget.Alpha = alpha;
    }
}

public sealed class TweenColor : TweenComponent
{
    public Color from = Color.White;
    public Color to = Color.White;

    protected override void Apply(float factor, bool isFinished)
    {
        if (Object.Get<Widget>() is { } widget)
            widget.Color = Color.Lerp(from, to, factor);
    }
}

public sealed class TweenPosition : TweenComponent
{
    public Vector3 from;
    public Vector3 to;

    protected override void Apply(float factor, bool isFinished) => Object.LocalPosition = from + (to - from) * factor;
}

public sealed class TweenScale : TweenComponent
{
    public Vector3 from = Vector3.One;
    public Vector3 to = Vector3.One;

    protected override void Apply(float factor, bool isFinished) => Object.LocalScale = from + (to - from) * factor;
}

/// <summary>Turns from one set of angles to another, the way the numbers go.</summary>
public sealed class TweenRotation : TweenComponent
{
    public Vector3 from;
    public Vector3 to;

    protected override void Apply(float factor, bool isFinished) => Object.LocalEuler = from + (to - from) * factor;
}
