using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>Hears what really leaves the game.</summary>
public sealed class Loudspeaker : ISoundOutput
{
    private int last;

    /// <summary>The voices that were started and not stopped, each with its length in seconds.</summary>
    public Dictionary<int, double> Playing { get; } = [];

    /// <summary>A signed-in game that sounds through this.</summary>
    public GameRun StartGame() =>
        new(new HeadlessDevice { Width = 720, Height = 1280, Sound = this, DataFolder = Directory.CreateTempSubdirectory("runemarch").FullName }, "login");

    int ISoundOutput.Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond)
    {
        Playing[++last] = (double)samples.Length / channels / rate;
        return last;
    }

    void ISoundOutput.SetVolume(int voice, float volume)
    {
    }

    void ISoundOutput.Stop(int voice) => Playing.Remove(voice);
}
