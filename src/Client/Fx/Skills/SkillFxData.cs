using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>What a skill shows and sounds like when a cast begins, and when it lands.</summary>
public sealed class SkillFxData : Component
{
    public Condition start = new();

    public Condition hit = new();

    /// <summary>A word for whoever edits it.</summary>
    public string description = "";

    /// <summary>Every sound that it names.</summary>
    public string[] GetSFXNames() => [.. GetSFXNamesStart(), .. GetSFXNamesHit()];

    public string[] GetSFXNamesStart() => Array.ConvertAll(start.audios, static track => track.audioId);

    public string[] GetSFXNamesHit() => Array.ConvertAll(hit.audios, static track => track.audioId);
}

/// <summary>The tracks that begin together.</summary>
[SavedRecord]
public sealed class Condition
{
    public EffectTrack[] effects = [];

    public AudioTrack[] audios = [];
}
