using Runemarch.Engine;
using SDL;
using static SDL.SDL3;

namespace Runemarch.Desktop;

/// <summary>The system's microphones. The library behind them isn't touched before somebody wants to talk.</summary>
internal sealed unsafe class Microphones : IMicrophones, IDisposable
{
    private const long LookAgainMilliseconds = 1000;

    private readonly List<string> names = [];
    private readonly List<SDL_AudioDeviceID> ids = [];
    private bool? isReady;
    private long lookedAt;

    public IReadOnlyList<string> Names
    {
        get
        {
            if ((isReady ??= Begin()) && Environment.TickCount64 - lookedAt >= LookAgainMilliseconds)
                Look();
            return names;
        }
    }

    public int HighestRate(string? name)
    {
        SDL_AudioSpec format;
        return Names.Count > 0 && SDL_GetAudioDeviceFormat(IdOf(name), &format, null) ? format.freq : 0;
    }

    public IMicrophone? Open(string? name, int rate)
    {
        if (Names.Count == 0)
            return null;
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 1, freq = rate };
        var stream = SDL_OpenAudioDeviceStream(IdOf(name), &format, null, 0);
        if (stream is not null && SDL_ResumeAudioStreamDevice(stream))
            return new Line(stream);
        Log.Warn("The microphone can't be opened: {0}", SDL_GetError());
        new Line(stream).Dispose();
        return null;
    }

    public void Dispose()
    {
        if (isReady == true)
            Speaker.Close(static () => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO));
        isReady = false;
    }

    private static bool Begin()
    {
        if (!Speaker.MayHaveDevice && Environment.GetEnvironmentVariable("SDL_AUDIO_DRIVER") is null)
            return false;
        try
        {
            // Ctrl+C stays the program's own.
            SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
            if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
                return true;
            Log.Info("This machine has no microphone: {0}", SDL_GetError());
        }
        catch (DllNotFoundException missing)
        {
            Log.Warn("Microphones can't be used on this machine: {0}", missing.Message);
        }
        return false;
    }

    private void Look()
    {
        lookedAt = Environment.TickCount64;
        // Devices that come and go are noticed only while events are taken.
        SDL_PumpEvents();
        SDL_FlushEvents((uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST);
        names.Clear();
        ids.Clear();
        using var devices = SDL_GetAudioRecordingDevices();
        for (var i = 0; i < (devices?.Count ?? 0); i++)
        {
            ids.Add(devices![i]);
            names.Add(SDL_GetAudioDeviceName(devices[i]) ?? "");
        }
        if (ids.Count < 2)
            return;
        // The game takes the last one: let that be whichever the player has chosen in the system.
        ids.Add(SDL_AUDIO_DEVICE_DEFAULT_RECORDING);
        names.Add("default");
    }

    private SDL_AudioDeviceID IdOf(string? name) => names.LastIndexOf(name ?? "") is >= 0 and var at ? ids[at] : SDL_AUDIO_DEVICE_DEFAULT_RECORDING;

    private sealed class Line(SDL_AudioStream* stream) : IMicrophone
    {
        private SDL_AudioStream* stream = stream;

        public int Read(Span<float> into)
        {
            fixed (float* samples = into)
                return stream is null ? 0 : Math.Max(0, SDL_GetAudioStreamData(stream, (nint)samples, into.Length * sizeof(float))) / sizeof(float);
        }

        public void Dispose()
        {
            var closing = stream;
            stream = null;
            Speaker.Close(() => SDL_DestroyAudioStream(closing));
        }
    }
}
