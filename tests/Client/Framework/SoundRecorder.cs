using Runemarch.Engine;

namespace Runemarch.Tests.Client.Framework;

/// <summary>Notes what is played.</summary>
internal sealed class SoundRecorder : ISoundOutput
{
    public List<string> Played { get; } = [];

    public List<int> Stopped { get; } = [];

    public float Volume { get; private set; }

    public int Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond)
    {
        Played.Add($"{(double)samples.Length / rate} s");
        Volume = volume;
        return Played.Count;
    }

    public void SetVolume(int voice, float volume) => Volume = volume;

    public void Stop(int voice) => Stopped.Add(voice);
}
