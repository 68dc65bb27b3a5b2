namespace Runemarch.Engine;

/// <summary>Clicks and other short sounds of the interface.</summary>
public static class InterfaceSound
{
    private static readonly WorldValue<Voice?> single = new();

    public static void Play(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        if (clip is not null)
            _ = new Voice(clip, volume, 1, pitch, false, 0);
    }

    /// <summary>Ends the one that was started this way before.</summary>
    public static void PlaySingle(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        single.Value?.Stop();
        single.Value = clip is null ? null : new Voice(clip, volume, 1, pitch, false, 0);
    }
}
