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
    private readonly int number;
    private bool stopped;

    public Voice(SoundClip clip, float volume, float scale, float pitch, bool looping, double fromSecond)
    {
        this.clip = clip;
        this.scale = scale;
        this.pitch = pitch;
        this.looping = looping;
        startedAt = Time.RealNow - fromSecond / pitch;
        // What nobody hears needn't be read.
        number = output is SilentSound ? -1 : output.Play(clip.Samples, clip.Channels, clip.Rate, volume * scale, pitch, looping, fromSecond);
    }

    public bool IsOver => stopped || (!looping && Elapsed >= clip.Length);

    public double Seconds => looping && clip.Length > 0 ? Elapsed % clip.Length : Elapsed;

    private double Elapsed => (Time.RealNow - startedAt) * pitch;

    public void SetVolume(float volume)
    {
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
}
