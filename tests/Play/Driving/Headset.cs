/*
 * Stands in for the sound hardware of a headless host, so that what is recorded and played can be
 * checked without a device. On installs one new object as both the microphones and the sound
 * output, and Open hands out that same object as the microphone. Read yields a sine wave paced by
 * real time, Play keeps the latest clip shaped like a voice, and Loudness measures one frequency
 * in it.
 */
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>A microphone into which somebody hums one tone, and a speaker that remembers the voice it was given to play.</summary>
public sealed class Headset : IMicrophones, IMicrophone, ISoundOutput
{
    private const int VoiceSeconds = 10;

    private (float[] Samples, int Rate) voice = ([], 1);
    private int rate;
    private double openedAt;
    private long given;

    public double Tone { get; set; } = 440;

    public List<string> Plugged { get; } = ["headset"];

    public int Highest { get; set; }

    public bool IsOpen { get; private set; }

    /// <summary>How often the voice had to be started.</summary>
    public int Starts { get; private set; }

    IReadOnlyList<string> IMicrophones.Names => Plugged;

    public static Headset On(Host host)
    {
        var (headset, device) = (new Headset(), (HeadlessDevice)host.Device);
        (device.Microphones, device.Sound) = (headset, headset);
        return headset;
    }

    /// <summary>How loud a tone is at the start of what was played last, from 0 to 1. What is hummed has 0.5.</summary>
    public double Loudness(double tone, double fromSecond = 0.1, double seconds = 0.1)
    {
        var (samples, speed) = voice;
        var (from, count) = ((int)(fromSecond * speed), (int)(seconds * speed));
        if (samples.Length < from + count)
            return 0;
        // Summing the samples against a cosine and a sine finds the tone whatever its phase.
        // Windows of whole periods measure best: 440 Hz over 0.1 s makes 44 of them.
        double real = 0, imaginary = 0;
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = Math.SinCos(2 * Math.PI * tone * i / speed);
            (real, imaginary) = (real + samples[from + i] * cos, imaginary + samples[from + i] * sin);
        }
        return 2 * Math.Sqrt(real * real + imaginary * imaginary) / count;
    }

    int IMicrophones.HighestRate(string? name) => Highest;

    IMicrophone IMicrophones.Open(string? name, int wanted)
    {
        (IsOpen, rate, openedAt, given) = (true, wanted, Time.RealNow, 0);
        return this;
    }

    int IMicrophone.Read(Span<float> into)
    {
        // Only what was hummed since Open and not yet read is due: at a rate of 16000, half a
        // second after opening with 6000 given, that is 2000 samples.
        var count = (int)Math.Min(into.Length, (long)((Time.RealNow - openedAt) * rate) - given);
        for (var i = 0; i < count; i++)
            into[i] = (float)(0.5 * Math.Sin(2 * Math.PI * Tone * given++ / rate));
        return count;
    }

    void IDisposable.Dispose() => IsOpen = false;

    int ISoundOutput.Play(float[] samples, int channels, int speed, float volume, float pitch, bool looping, double fromSecond)
    {
        // A voice is told from other sounds by being looped, mono and exactly ten seconds long.
        // The array itself is kept, so later writes into it show in Loudness.
        if (looping && channels == 1 && samples.Length == speed * VoiceSeconds)
            (voice, Starts) = ((samples, speed), Starts + 1);
        return -1;
    }

    void ISoundOutput.SetVolume(int number, float volume)
    {
    }

    void ISoundOutput.Stop(int number)
    {
    }
}
