namespace Runemarch.Engine;

/// <summary>Tweens and calls on one time line. An entry belongs to its sequence: stopping the tweens of its target doesn't reach it.</summary>
public sealed class Sequence : Tween
{
    private readonly List<(float At, Tween Entry)> entries = [];
    private float lastAt;

    internal Sequence()
        : base(TweenKind.Sequence, null, 0, null, null) => SetEase(Ease.Linear);

    /// <summary>Starts an entry at a time; entries may overlap.</summary>
    public Sequence Insert(float at, Tween entry)
    {
        entry.IsInSequence = true;
        var place = entries.Count;
        while (place > 0 && entries[place - 1].At > at)
            place--;
        entries.Insert(place, (at, entry));
        lastAt = at;
        Duration = Math.Max(Duration, at + (float)Math.Min(entry.Length, 1e9));
        return this;
    }

    /// <summary>After everything so far.</summary>
    public Sequence Append(Tween entry) => Insert(Duration, entry);

    /// <summary>Together with the entry added last.</summary>
    public Sequence Join(Tween entry) => Insert(lastAt, entry);

    public Sequence AppendInterval(float seconds)
    {
        Duration += Math.Max(0, seconds);
        return this;
    }

    public Sequence AppendCallback(Action action) => InsertCallback(Duration, action);

    public Sequence InsertCallback(float at, Action action) =>
        Insert(at, new Tween(TweenKind.Call, null, 0, null, null).OnComplete(action));

    internal override void Rewind()
    {
        base.Rewind();
        NextLoop();
    }

    private protected override void NextLoop()
    {
        Write(1);
        foreach (var (_, entry) in entries)
            entry.Rewind();
    }

    private protected override void Write(float factor)
    {
        var now = factor * Duration;
        for (var i = 0; i < entries.Count && IsRunning; i++)
        {
            var (at, entry) = entries[i];
            if (entry.TargetIsGone || (factor >= 1 && entry.IsEndless))
                entry.Stop();
            if (now >= at)
                entry.Advance(factor >= 1 ? double.MaxValue : now - at);
        }
    }
}
