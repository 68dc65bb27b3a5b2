/*
 * Keeps the running tweens in order of their start and drives them by the host's clock. Start
 * stamps a tween and adds it; Step advances the list and then drops what has ended. Tweens put
 * into a sequence are skipped and dropped here, since the sequence advances them itself. Callbacks
 * may start tweens during a pass, so the loops that can run them go by index, and only Step
 * removes entries.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>The running tweens of a host, and the calls that start, find and stop them.</summary>
public sealed class Tweens
{
    private readonly List<Tween> running = [];
    private readonly Host host;

    internal Tweens(Host host) => this.host = host;

    /// <summary>
    /// Entries of a sequence count too until the next Step drops them.
    /// </summary>
    public int Count => running.Count(static tween => tween.IsRunning);

    public T Start<T>(T tween) where T : Tween
    {
        // Nothing is read or written yet, so settings can still be chained before the tween is
        // first advanced.
        tween.StartedAt = host.Clock.Now;
        running.Add(tween);
        return tween;
    }

    public Tween Value(object? target, Func<float> get, Action<float> set, float to, float duration, TweenKind kind = TweenKind.Value)
    {
        var from = 0f;
        // Writes the exact target at 1; other factors may lie outside 0 to 1 when an easing
        // overshoots. Tweens already running on the same target are not stopped.
        return Start(new Tween(kind, target, duration, () => from = get(), x => set(x == 1 ? to : from + (to - from) * x)));
    }

    public Tween Value(object? target, Func<Vector3> get, Action<Vector3> set, Vector3 to, float duration, TweenKind kind = TweenKind.Value)
    {
        var from = Vector3.Zero;
        return Start(new Tween(kind, target, duration, () => from = get(), x => set(x == 1 ? to : from + (to - from) * x)));
    }

    public Tween Value(object? target, Func<Color> get, Action<Color> set, Color to, float duration)
    {
        var from = Color.White;
        return Start(new Tween(TweenKind.Color, target, duration, () => from = get(), x => set(x == 1 ? to : Color.Lerp(from, to, x))));
    }

    /// <summary>Whole numbers, rounded on the way.</summary>
    public Tween Value(object? target, Func<int> get, Action<int> set, int to, float duration)
    {
        var from = 0;
        // Widening to double first keeps the difference of two distant integers from overflowing.
        return Start(new Tween(TweenKind.Value, target, duration, () => from = get(), x => set(x == 1 ? to : (int)Math.Round(from + ((double)to - from) * x))));
    }

    /// <summary>Runs an action after some scaled seconds.</summary>
    public Tween Call(double seconds, Action action, object? target = null) =>
        Start(new Tween(TweenKind.Call, target, (float)seconds, null, null)).OnComplete(action);

    /// <summary>
    /// Fill it before the next Step: while empty its length is zero, so it would finish there.
    /// </summary>
    public Sequence Sequence() => Start(new Sequence());

    /// <summary>Stops what a target or id runs, where it is.</summary>
    public int Stop(object key, TweenKind? kind = null) => ForEach(key, kind, static tween => tween.Stop());

    /// <summary>Brings what a target or id runs to its end at once.</summary>
    public int Complete(object key) => ForEach(key, null, static tween => tween.Complete());

    public bool IsRunning(object key)
    {
        key = KeyOf(key);
        foreach (var tween in running)
        {
            if (tween.IsRunning && !tween.IsInSequence && tween.Matches(key))
                return true;
        }
        return false;
    }

    public void StopAll()
    {
        foreach (var tween in running)
            tween.Stop();
    }

    /// <summary>Finishes what ends at or before now, so that a task that waits as long as a tween lasts finds it finished.</summary>
    internal void FinishDue()
    {
        var now = host.Clock.Now;
        // Tweens that callbacks add during this pass are left for later.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (!tween.IsInSequence && tween.EndsAt <= now)
                Advance(tween, now);
        }
    }

    internal void Step()
    {
        if (running.Count == 0)
            return;
        var now = host.Clock.Now;
        // Count is read anew on each round, so a tween started by a callback gets its first
        // advance in this same pass.
        for (var i = 0; i < running.Count; i++)
        {
            if (!running[i].IsInSequence)
                Advance(running[i], now);
        }
        // Removing after the loop keeps its indices valid.
        running.RemoveAll(static tween => tween.IsInSequence || !tween.IsRunning);
    }

    private static void Advance(Tween tween, double now)
    {
        if (tween.TargetIsGone)
            tween.Stop();
        if (!tween.IsRunning)
            return;
        try
        {
            tween.Advance(now - tween.StartedAt);
        }
        catch (Exception exception)
        {
            // A tween that throws would throw in every frame.
            tween.Stop();
            Log.Exception(exception);
        }
    }

    private int ForEach(object key, TweenKind? kind, Action<Tween> action)
    {
        key = KeyOf(key);
        var found = 0;
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            // Tested at its turn, so a tween that an earlier callback stopped is neither counted
            // nor touched.
            if (!tween.IsRunning || tween.IsInSequence || !tween.Matches(key) || (kind is not null && tween.Kind != kind))
                continue;
            found++;
            action(tween);
        }
        return found;
    }

    /// <summary>
    /// Tweens store their target and id through this as well, so a component and its object find
    /// the same tweens.
    /// </summary>
    internal static object KeyOf(object key) => key is Component component ? component.Object : key;
}
