namespace Runemarch.Engine;

/// <summary>Moves named parts below an animator for a while.</summary>
public sealed class AnimationClip(string name, AnimationTracks tracks, float length = 0, bool loops = false)
{
    private const float Shortest = 1 / 60f;

    public string Name { get; } = name;

    public AnimationTracks Tracks { get; } = tracks;

    /// <summary>Seconds at speed 1.</summary>
    public float Length { get; } = MathF.Max(Shortest, length > 0 ? length : tracks.Length);

    public bool Loops { get; } = loops;
}

/// <summary>A state's own clip, named like the state, and what the figure plays instead of it.</summary>
public readonly record struct ClipOverride(AnimationClip Base, AnimationClip? Clip);

/// <summary>In a template: a state of the animator on the same object, with the tracks of its clip as its text.</summary>
public sealed class Motion : Component
{
    /// <summary>Name of the state.</summary>
    public string Plays = "";

    /// <summary>0 is the time of the last key.</summary>
    public float Length;

    public bool Loops;

    public AnimationTracks Text = AnimationTracks.None;

    private AnimationClip? clip;

    public AnimationClip Clip => clip ??= new AnimationClip(Plays, Text, Length, Loops);
}
