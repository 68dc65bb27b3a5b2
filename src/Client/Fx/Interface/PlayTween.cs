using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Plays tweens from their start whenever its object is shown, and may hide it again after a while.</summary>
public sealed class PlayTween : Component
{
    /// <summary>All on the object and below unless set.</summary>
    public TweenComponent?[]? tweeners;

    /// <summary>Seconds until the object hides; 0 or less for never.</summary>
    public float time = -1;

    private double enabledTime;

    protected override void OnCreated() => tweeners ??= Object.GetAllBelow<TweenComponent>(true) is { Count: > 0 } found ? [.. found] : null;

    protected override void OnEnabled()
    {
        if (tweeners is null)
        {
            Enabled = false;
            return;
        }
        // Of several on one value the earliest writes last, so that its start is what shows.
        foreach (var tween in tweeners.OfType<TweenComponent>().Where(static tween => tween.IsAlive()).OrderByDescending(static tween => tween.delay))
        {
            tween.PlayForward();
            tween.ResetToBeginning();
        }
        enabledTime = Time.Now + time;
    }

    protected override void OnFrame()
    {
        if (time > 0 && Time.Now > enabledTime)
            Object.Active = false;
    }
}
