namespace Runemarch.Engine;

/// <summary>Clicks and other short sounds of the interface.</summary>
public static class InterfaceSound
{
    private static readonly WorldValue<List<Voice>> voices = new(static () => []);
    private static readonly WorldValue<float> loudness = new(static () => 1);

    /// <summary>0 to 1, for all that starts from now on.</summary>
    public static float Volume
    {
        get => loudness.Value;
        set => loudness.Value = Math.Clamp(value, 0, 1);
    }

    public static void Play(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        voices.Value.RemoveAll(static voice => voice.IsOver);
        if (clip is not null)
            voices.Value.Add(new Voice(clip, volume, Volume, pitch, false, 0));
    }

    /// <summary>Cuts off whatever else sounds.</summary>
    public static void PlaySingle(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        voices.Value.ForEach(static voice => voice.Stop());
        Play(clip, volume, pitch);
    }
}
