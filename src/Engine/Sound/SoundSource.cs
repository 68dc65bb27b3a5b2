namespace Runemarch.Engine;

/// <summary>
/// Plays one clip, and any number of short ones over it. On a machine without sound it stays silent but keeps the time,
/// so that whoever waits for the end of a clip goes on.
/// </summary>
public sealed class SoundSource : Component
{
    /// <summary>What <see cref="Play"/> plays.</summary>
    public SoundClip? Clip;

    public bool Looping;

    /// <summary>Starts as soon as the source is enabled.</summary>
    public bool PlaysOnEnable;

    [Saved] private float volume = 1;

    private readonly List<Voice> shots = [];
    private Voice? main;

    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Clamp(value, 0, 1);
            main?.SetVolume(volume);
            foreach (var shot in shots)
                shot.SetVolume(volume);
        }
    }

    public bool IsPlaying => main is { IsOver: false };

    /// <summary>Seconds from the start of the clip.</summary>
    public double Seconds => IsPlaying ? main!.Seconds : 0;

    public void Play(double fromSecond = 0)
    {
        main?.Stop();
        main = Clip is null || !IsActiveAndEnabled ? null : new Voice(Clip, volume, 1, 1, Looping, fromSecond);
    }

    /// <summary>Plays a clip once, beside everything else that sounds here.</summary>
    public void PlayOneShot(SoundClip clip, float scale = 1)
    {
        shots.RemoveAll(static shot => shot.IsOver);
        if (IsActiveAndEnabled)
            shots.Add(new Voice(clip, volume, scale, 1, false, 0));
    }

    /// <summary>Silence, the short ones too.</summary>
    public void Stop()
    {
        main?.Stop();
        main = null;
        foreach (var shot in shots)
            shot.Stop();
        shots.Clear();
    }

    protected internal override void OnEnabled()
    {
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled() => Stop();
}
