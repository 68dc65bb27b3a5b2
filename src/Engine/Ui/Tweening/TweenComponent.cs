namespace Runemarch.Engine;

/// <summary>
/// A change that a template describes and that runs while the component is enabled: from one value to another, once, in a loop or
/// back and forth. When it has finished it disables itself; enabled again it plays on from where it stands.
/// </summary>
public abstract class TweenComponent : Component
{
    public enum Style
    {
        Once = 0,
        Loop = 1,
        BackAndForth = 2,
    }

    public Style style;
    public float duration = 1;

    /// <summary>Before the first step, each time it starts at an end.</summary>
    public float delay;

    public Ease ease = Ease.OutQuad;

    /// <summary>Shapes the way instead of the easing; over its own length, not clamped.</summary>
    public Curve? curve;

    /// <summary>Runs on real time, whatever the game's speed.</summary>
    public bool ignoresTimeScale;

    /// <summary>Called when it finishes; may be emptied.</summary>
    public Action? onFinished;

    // How far it is, 0 at its start and 1 at its end.
    private float factor;
    private float waited;
    private bool backward;

    public void PlayForward() => Play(true);

    public void PlayBackward() => Play(false);

    public void Play(bool forward)
    {
        backward = !forward;
        waited = 0;
        Enabled = true;
        Write(false);
    }

    /// <summary>Writes the value at its start now, or at its end when it runs backward.</summary>
    public void ResetToBeginning()
    {
        factor = backward ? 1 : 0;
        waited = 0;
        Write(false);
    }

    /// <summary>Starts every tween component under an object from its beginning.</summary>
    public static void RestartAll(SceneObject under)
    {
        foreach (var tween in under.GetAllBelow<TweenComponent>(true))
        {
            tween.ResetToBeginning();
            tween.PlayForward();
        }
    }

    /// <param name="factor">The eased way, 0..1 unless a curve leaves that range.</param>
    /// <param name="isFinished">This is the last step.</param>
    protected abstract void Apply(float factor, bool isFinished);

    protected internal override void OnStart() => Write(false);

    protected internal override void OnFrame()
    {
        var clock = Object.Host!.Clock;
        var dt = (float)(ignoresTimeScale ? clock.RealDelta : clock.Delta);
        if (waited < delay)
        {
            waited += dt;
            if (waited < delay)
                return;
            dt = waited - delay;
        }
        var step = duration <= 0 ? 1 : dt / duration;
        factor += backward ? -step : step;
        switch (style)
        {
            case Style.Loop:
                if (factor is > 1 or < 0)
                    factor -= MathF.Floor(factor);
                break;
            case Style.BackAndForth:
                if (factor is > 1 or < 0)
                {
                    backward = factor > 1;
                    factor = Math.Clamp(factor > 1 ? 2 - factor : -factor, 0, 1);
                }
                break;
            default:
                if (backward ? factor <= 0 : factor >= 1)
                {
                    Finish();
                    return;
                }
                break;
        }
        Write(false);
    }

    private void Finish()
    {
        factor = backward ? 0 : 1;
        waited = 0;
        Write(true);
        // Off first: an action may start it again.
        Enabled = false;
        onFinished?.Invoke();
    }

    private void Write(bool isFinished) =>
        Apply(curve is null ? Easing.Evaluate(ease, factor) : curve.Evaluate(factor * curve.LastTime), isFinished);
}
