namespace Runemarch.Engine;

/// <summary>
/// Plays one state at a time: the clip of that name moves the parts below. The first state starts by itself whenever the object
/// becomes active. What the current clip doesn't move stands as the template has it.
/// </summary>
public sealed class Animator : Component
{
    /// <summary>1 is the clips' own speed, 0 stands still.</summary>
    public float Speed = 1;

    private readonly List<ClipOverride> overrides = [];
    private AnimatedParts? parts;
    private BoundState[] states = [];
    private BoundState? current;
    private BoundState? next;
    private double time;
    private int seenComponents;

    /// <summary>The states that this figure has, in order.</summary>
    public IReadOnlyList<ClipOverride> Overrides
    {
        get
        {
            Bind();
            return overrides;
        }
    }

    /// <summary>Name hash of the state that plays; a new one shows in the frame after <see cref="Play(int)"/>.</summary>
    public int StateHash => current?.Hash ?? 0;

    /// <summary>1 and more once a clip without loop has ended; it counts on. The whole part are the loops done.</summary>
    public float NormalizedTime => current is null ? 0 : (float)(time / current.Clip.Length);

    /// <summary>The same number for the same name everywhere; never 0.</summary>
    public static int Hash(string state)
    {
        var hash = 2166136261;
        foreach (var character in state)
            hash = unchecked((hash ^ character) * 16777619);
        return hash == 0 ? 1 : (int)hash;
    }

    public void Play(string state) => Play(Hash(state));

    /// <summary>Plays a state from its start; one that the figure lacks changes nothing.</summary>
    public void Play(int hash)
    {
        Bind();
        if (Find(hash) is { } found)
            next = found;
    }

    public AnimationClip? ClipOf(int hash)
    {
        Bind();
        return Find(hash)?.Clip;
    }

    /// <summary>Finds its clips and parts again and takes the first pose of the first state.</summary>
    public void Rebind()
    {
        parts?.Restore();
        parts = null;
        Bind();
        Restart();
    }

    protected internal override void OnEnabled()
    {
        Bind();
        if (current is null && next is null)
            Restart();
    }

    protected internal override void OnDisabled()
    {
        // Switched off alone it stands still; with its object it forgets, so that a pooled copy begins anew.
        if (!Object.ActiveInHierarchy)
            (current, next, time) = (null, null, 0);
    }

    protected internal override void OnAnimate()
    {
        if (next is not null)
        {
            (current, next, time) = (next, null, 0);
        }
        else if (current is null)
        {
            Bind();
            Restart();
            return;
        }
        else if (Speed == 0)
        {
            return;
        }
        else
        {
            time += Time.Delta * Speed;
        }
        parts!.Show(current.Tracks, TimeInClip(current.Clip));
    }

    private float TimeInClip(AnimationClip clip) => clip.Loops ? (float)(time % clip.Length) : (float)Math.Min(time, clip.Length);

    private void Restart()
    {
        next = null;
        time = 0;
        current = states.Length == 0 ? null : states[0];
        if (current is not null)
            parts!.Show(current.Tracks, 0);
    }

    private void Bind()
    {
        if (parts is not null && seenComponents == Object.Components.Count)
            return;
        parts?.Restore();
        parts = new AnimatedParts(Object);
        seenComponents = Object.Components.Count;
        overrides.Clear();
        foreach (var component in Object.Components)
        {
            if (component is not Motion { IsDestroyed: false } motion)
                continue;
            // A figure's own motion stands after those that it shares, and replaces the one of its name.
            var state = new ClipOverride(new AnimationClip(motion.Plays, AnimationTracks.None), motion.Clip);
            var shared = overrides.FindIndex(pair => pair.Base.Name == motion.Plays);
            if (shared < 0)
                overrides.Add(state);
            else
                overrides[shared] = state;
        }
        states = overrides.ConvertAll(pair => new BoundState(Hash(pair.Base.Name), pair.Clip!, parts.Bind(pair.Clip!.Tracks))).ToArray();
        (current, next) = (Find(current?.Hash ?? 0), Find(next?.Hash ?? 0));
    }

    private BoundState? Find(int hash)
    {
        foreach (var state in states)
        {
            if (state.Hash == hash)
                return state;
        }
        return null;
    }

    private sealed record BoundState(int Hash, AnimationClip Clip, AnimatedParts.Track[] Tracks);
}
