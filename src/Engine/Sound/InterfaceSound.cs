namespace Runemarch.Engine;

/// <summary>Clicks and other short sounds of the interface.</summary>
public static class InterfaceSound
{
    private static readonly WorldValue<Voice?> single = new();
    private static readonly WorldValue<float> loudness = new(static () => 1);

    /// <summary>0 to 1, for all that starts from now on.</summary>
    public static float Volume
    {
        get => loudness.Value;
        set => loudness.Value = Math.Clamp(value, 0, 1);
    }

    public static void Play(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        if (clip is not null)
            _ = new Voice(clip, volume, Volume, pitch, false, 0);
    }

    /// <summary>Ends the one that was started this way before.</summary>
    public static void PlaySingle(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        single.Value?.Stop();
        single.Value = clip is null ? null : new Voice(clip, volume, Volume, pitch, false, 0);
    }
}
