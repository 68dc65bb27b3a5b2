using System.Runtime.InteropServices;
using Raylib_cs;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>Mixes all voices for the system's sound device, which asks for samples on a thread of its own.</summary>
internal sealed unsafe class Speaker : ISoundOutput, IDisposable
{
    private const int Rate = 44100;

    private readonly Lock door = new();
    private readonly List<Sounding> voices = [];
    private readonly Filler fill;
    private readonly AudioStream stream;
    private int lastVoice;

    private Speaker()
    {
        fill = Fill;
        stream = Raylib.LoadAudioStream(Rate, 32, 2);
        Raylib.SetAudioStreamCallback(stream, (delegate* unmanaged[Cdecl]<void*, uint, void>)Marshal.GetFunctionPointerForDelegate(fill));
        Raylib.PlayAudioStream(stream);
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate void Filler(void* samples, uint count);

    /// <summary>A silent one when the machine has no sound device.</summary>
    public static ISoundOutput Open()
    {
        if (MayHaveDevice)
        {
            Raylib.InitAudioDevice();
            if (Raylib.IsAudioDeviceReady())
                return new Speaker();
        }
        Log.Info("This machine has no sound device: the game stays silent");
        return new SilentSound();
    }

    /// <summary>Asking a Linux machine without any for its sound device only fills the terminal with the library's complaints.</summary>
    public static bool MayHaveDevice => !OperatingSystem.IsLinux()
        || Directory.Exists("/dev/snd")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") is not null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run", "pulse/native"));

    public int Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond)
    {
        lock (door)
        {
            voices.Add(new Sounding(++lastVoice, samples, channels, (double)rate / Rate * pitch, looping, fromSecond * rate) { Volume = volume });
            return lastVoice;
        }
    }

    public void SetVolume(int voice, float volume)
    {
        lock (door)
        {
            foreach (var sounding in voices)
            {
                if (sounding.Number == voice)
                    sounding.Volume = volume;
            }
        }
    }

    public void Stop(int voice)
    {
        lock (door)
            voices.RemoveAll(sounding => sounding.Number == voice);
    }

    public void Dispose() => Close(() =>
    {
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        GC.KeepAlive(fill);
    });

    /// <summary>To close anything the libraries wait for the system's sound server, for ever if it has ended since. The game waits a second.</summary>
    public static void Close(Action close)
    {
        var closing = new Thread(() => close()) { IsBackground = true, Name = "Closing sound" };
        closing.Start();
        closing.Join(TimeSpan.FromSeconds(1));
    }

    private void Fill(void* samples, uint count)
    {
        var output = new Span<float>(samples, (int)count * 2);
        output.Clear();
        lock (door)
        {
            for (var i = voices.Count - 1; i >= 0; i--)
            {
                if (!voices[i].AddTo(output))
                    voices.RemoveAt(i);
            }
        }
        foreach (ref var sample in output)
            sample = Math.Clamp(sample, -1, 1);
    }

    private sealed class Sounding(int number, float[] samples, int channels, double step, bool looping, double position)
    {
        public int Number => number;

        public float Volume;

        /// <summary>Adds its samples to left and right in turn; false once it has ended.</summary>
        public bool AddTo(Span<float> output)
        {
            var length = samples.Length / channels;
            for (var i = 0; i < output.Length; i += 2)
            {
                if (position >= length)
                {
                    if (!looping || length == 0)
                        return false;
                    position %= length;
                }
                var at = (int)position;
                var next = at + 1 < length ? at + 1 : looping ? 0 : at;
                var between = (float)(position - at);
                output[i] += Read(at, next, between, 0);
                output[i + 1] += Read(at, next, between, channels - 1);
                position += step;
            }
            return true;
        }

        private float Read(int at, int next, float between, int channel)
        {
            var (a, b) = (samples[at * channels + channel], samples[next * channels + channel]);
            return (a + (b - a) * between) * Volume;
        }
    }
}
