namespace Runemarch.Engine;

public enum TweenKind
{
    Value,
    Move,
    Scale,
    Turn,
    Alpha,
    Color,
    Call,
    Sequence,
}

/// <summary>
/// One running change of a value on the scaled clock. Settings are chained on the call that starts it.
/// It goes on when whoever started it is hidden or gone, and ends silently when its target is destroyed.
/// </summary>
public class Tween : IOperation
{
    private readonly Action? readStart;
    private readonly Action<float>? write;

    private float delay;
    private int loops = 1;
    private bool backAndForth;
    private Func<float, float>? shape;
    private Action? onStart;
    private Action? onUpdate;
    private Action? onComplete;
    private int loopsDone;

    /// <param name="readStart">Notes the start value, at the first update after the delay.</param>
    /// <param name="write">Writes the value at a factor, 0 the start and 1 the end.</param>
    internal Tween(TweenKind kind, object? target, float duration, Action? readStart, Action<float>? write)
    {
        Kind = kind;
        Target = target is null ? null : Tweens.KeyOf(target);
        Duration = Math.Max(0, duration);
        this.readStart = readStart;
        this.write = write;
    }

    public TweenKind Kind { get; }

    public object? Target { get; private set; }

    public object? Id { get; private set; }

    public float Duration { get; private protected set; }

    public bool IsEndless => loops < 0;

    /// <summary>Neither stopped nor at its end.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <summary>Came to its end, by itself or by being completed.</summary>
    public bool IsComplete { get; private set; }

    public bool IsDone => !IsRunning;

    internal bool HasStarted { get; private set; }

    internal double StartedAt { get; set; }

    internal bool IsInSequence { get; set; }

    /// <summary>Length with delay and all loops; endless when it never ends.</summary>
    internal double Length => IsEndless ? double.PositiveInfinity : delay + (double)Duration * loops;

    internal double EndsAt => StartedAt + Length;

    internal bool TargetIsGone => Target is EngineObject { IsDestroyed: true };

    public Tween SetDelay(float seconds)
    {
        delay = Math.Max(0, seconds);
        return this;
    }

    public Tween SetEase(Ease ease)
    {
        shape = x => Easing.Evaluate(ease, x);
        return this;
    }

    /// <summary>Eases along a curve over its own length; it may leave 0..1.</summary>
    public Tween SetEase(Curve curve)
    {
        shape = x => curve.Evaluate(x * curve.LastTime);
        return this;
    }

    /// <param name="times">How often; -1 for ever.</param>
    public Tween SetLoops(int times, bool backAndForth = false)
    {
        loops = times == 0 ? 1 : times;
        this.backAndForth = backAndForth;
        return this;
    }

    /// <summary>Any object, found again by equality: boxed numbers match by value. A component stands for its object.</summary>
    public Tween SetId(object id)
    {
        Id = Tweens.KeyOf(id);
        return this;
    }

    public Tween SetTarget(object target)
    {
        Target = Tweens.KeyOf(target);
        return this;
    }

    public Tween OnStart(Action action)
    {
        onStart += action;
        return this;
    }

    public Tween OnUpdate(Action action)
    {
        onUpdate += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        onComplete += action;
        return this;
    }

    /// <summary>Stays where it is; no on-complete.</summary>
    public void Stop() => IsRunning = false;

    /// <summary>Writes the end value now and runs on-complete; an endless loop is only stopped.</summary>
    public void Complete()
    {
        if (!IsRunning)
            return;
        if (IsEndless)
            Stop();
        else
            Finish();
    }

    internal bool Matches(object key) => (Target is not null && Target.Equals(key)) || (Id is not null && Id.Equals(key));

    /// <summary>Takes its value at a time since its start.</summary>
    internal void Advance(double elapsed)
    {
        if (!IsRunning || elapsed < delay)
            return;
        if (elapsed >= Length)
        {
            Finish();
            return;
        }
        Begin();
        if (!IsRunning)
            return;
        var run = elapsed - delay;
        var loop = Duration <= 0 ? 0 : (int)(run / Duration);
        WriteAt(loop, Duration <= 0 ? 1 : (float)(run / Duration - loop));
        onUpdate?.Invoke();
    }

    /// <summary>Back to before its start, for a sequence that runs again.</summary>
    internal virtual void Rewind()
    {
        IsRunning = true;
        IsComplete = false;
        HasStarted = false;
        loopsDone = 0;
    }

    private protected virtual void Write(float factor) => write?.Invoke(factor);

    private protected virtual void NextLoop()
    {
    }

    private void Begin()
    {
        if (HasStarted)
            return;
        HasStarted = true;
        readStart?.Invoke();
        onStart?.Invoke();
    }

    private void WriteAt(int loop, float x)
    {
        for (; loopsDone < loop; loopsDone++)
            NextLoop();
        if (backAndForth && (loop & 1) == 1)
            x = 1 - x;
        Write(shape is null ? Easing.Evaluate(Ease.OutQuad, x) : shape(x));
    }

    private void Finish()
    {
        Begin();
        if (!IsRunning)
            return;
        // A curve as easing may end away from 1, so the end goes through it too.
        WriteAt(loops - 1, 1);
        IsRunning = false;
        IsComplete = true;
        onUpdate?.Invoke();
        onComplete?.Invoke();
    }
}
