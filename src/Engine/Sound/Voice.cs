namespace Runemarch.Engine;

/// <summary>One clip while it sounds.</summary>
internal sealed class Voice
{
    private readonly ISoundOutput output = Host.Current.Device.Sound;
    private readonly SoundClip clip;
    private readonly float scale;
    private readonly float pitch;
    private readonly bool looping;
    private readonly double startedAt;
    private float volume;
    private int number = -1;
    private bool stopped;

    public Voice(SoundClip clip, float volume, float scale, float pitch, bool looping, double fromSecond)
    {
        this.clip = clip;
        this.volume = volume;
        this.scale = scale;
        this.pitch = pitch;
        this.looping = looping;
        startedAt = Time.RealNow - fromSecond / pitch;
        // What nobody hears needn't be read.
        if (output is SilentSound)
            return;
        if (clip.IsAtHand)
            Begin();
        else
            BeginOnceRead(Host.Current);
    }

    public bool IsOver => stopped || (!looping && Elapsed >= clip.Length);

    public double Seconds => looping && clip.Length > 0 ? Elapsed % clip.Length : Elapsed;

    private double Elapsed => (Time.RealNow - startedAt) * pitch;

    public void SetVolume(float volume)
    {
        this.volume = volume;
        if (number >= 0 && !IsOver)
            output.SetVolume(number, volume * scale);
    }

    public void Stop()
    {
        // Also when it should have ended: after a sleep of the machine it sounds on where it was.
        if (number >= 0)
            output.Stop(number);
        stopped = true;
    }

    private void Begin()
    {
        if (!IsOver)
            number = output.Play(clip.Samples, clip.Channels, clip.Rate, volume * scale, pitch, looping, Seconds);
    }

    /// <summary>To read a piece of music would halt a frame. It sets in where it would be by then.</summary>
    private void BeginOnceRead(Host host) => host.Errands.Note(Task.Run(() =>
    {
        _ = clip.Samples;
        host.Post(Begin);
    }));
}
