namespace Runemarch.Tools.Content.Sound;

internal enum Wave
{
    Sine,
    Triangle,
    Square,
    Saw,
    Noise,
    Pluck,
    Bell,
}

/// <summary>How a note sounds: its wave, how it swells and fades, and what is filtered out of it.</summary>
internal sealed record Voice
{
    public Wave Wave { get; init; } = Wave.Sine;

    public float Attack { get; init; } = 0.005f;

    /// <summary>Seconds in which it falls to its sustained part.</summary>
    public float Decay { get; init; } = 0.2f;

    public float Sustain { get; init; }

    public float Release { get; init; } = 0.05f;

    /// <summary>Swings a second and their width in hundredths of a half-tone.</summary>
    public float VibratoRate { get; init; }

    public float VibratoDepth { get; init; }

    /// <summary>Hertz above which it grows dull; 0 keeps all.</summary>
    public float Low { get; init; }

    /// <summary>Hertz below which it grows thin.</summary>
    public float High { get; init; }

    /// <summary>A second voice beside the first, this many hundredths of a half-tone away.</summary>
    public float Detune { get; init; }

    public float Echo { get; init; }
}

/// <summary>Adds notes to samples.</summary>
internal static class Synthesizer
{
    private static readonly (float Ratio, float Volume)[] bellPartials = [(1, 1), (2.76f, 0.5f), (5.4f, 0.25f), (8.93f, 0.12f)];

    public static void Add(float[] samples, int rate, Voice voice, float at, float length, float from, float to, float volume, int seed)
    {
        var first = (int)(at * rate);
        var count = Math.Min(samples.Length - first, (int)((length + voice.Release) * rate));
        if (count <= 0 || first < 0)
            return;
        var note = new float[count];
        if (voice.Wave == Wave.Pluck)
            Pluck(note, rate, from, seed);
        else
            Oscillate(note, rate, voice, length, from, to, seed);
        Filter(note, rate, voice.Low, voice.High);
        for (var i = 0; i < count; i++)
            samples[first + i] += note[i] * volume * Loudness(voice, (float)i / rate, length);
        if (voice.Echo > 0)
            Echo(samples, first, note, rate, voice, length, volume);
    }

    private static void Oscillate(float[] note, int rate, Voice voice, float length, float from, float to, int seed)
    {
        var random = new Random(seed);
        var (phase, second, held, heldUntil) = (0.0, 0.0, 0f, 0.0);
        for (var i = 0; i < note.Length; i++)
        {
            var time = (float)i / rate;
            var way = Math.Min(1, time / Math.Max(0.001f, length));
            var pitch = from * MathF.Pow(to / from, way);
            if (voice.VibratoDepth > 0)
                pitch *= MathF.Pow(2, voice.VibratoDepth / 1200 * MathF.Sin(MathF.Tau * voice.VibratoRate * time));
            phase += pitch / rate;
            if (voice.Wave == Wave.Noise)
            {
                // The pitch of noise is how often it takes a new value.
                if (phase >= heldUntil)
                {
                    held = random.NextSingle() * 2 - 1;
                    heldUntil = Math.Floor(phase * 2 + 1) / 2;
                }
                note[i] = held;
                continue;
            }
            note[i] = Shape(voice.Wave, phase, time);
            if (voice.Detune != 0)
            {
                second += pitch * MathF.Pow(2, voice.Detune / 1200) / rate;
                note[i] = (note[i] + Shape(voice.Wave, second, time)) * 0.6f;
            }
        }
    }

    private static float Shape(Wave wave, double phase, float time)
    {
        var x = (float)(phase - Math.Floor(phase));
        switch (wave)
        {
            case Wave.Triangle:
                return 4 * MathF.Abs(x - 0.5f) - 1;
            case Wave.Square:
                return x < 0.5f ? 0.7f : -0.7f;
            case Wave.Saw:
                return (2 * x - 1) * 0.7f;
            case Wave.Bell:
                var sum = 0f;
                foreach (var (ratio, volume) in bellPartials)
                    sum += volume * MathF.Exp(-time * ratio * 1.5f) * MathF.Sin((float)(Math.Tau * (phase * ratio % 1)));
                return sum * 0.7f;
            default:
                return MathF.Sin(MathF.Tau * x);
        }
    }

    /// <summary>A string: a burst of noise that runs round and round through a soft filter.</summary>
    private static void Pluck(float[] note, int rate, float pitch, int seed)
    {
        var random = new Random(seed);
        var ring = new float[Math.Max(2, (int)(rate / pitch))];
        for (var i = 0; i < ring.Length; i++)
            ring[i] = random.NextSingle() * 2 - 1;
        var at = 0;
        for (var i = 0; i < note.Length; i++)
        {
            var next = (at + 1) % ring.Length;
            note[i] = ring[at];
            ring[at] = (ring[at] + ring[next]) * 0.498f;
            at = next;
        }
    }

    private static float Loudness(Voice voice, float time, float length)
    {
        if (time < voice.Attack)
            return time / voice.Attack;
        var faded = MathF.Exp(-(time - voice.Attack) * 4 / Math.Max(0.001f, voice.Decay));
        var loud = voice.Sustain + (1 - voice.Sustain) * faded;
        return time <= length ? loud : loud * Math.Max(0, 1 - (time - length) / Math.Max(0.001f, voice.Release));
    }

    private static void Filter(float[] note, int rate, float low, float high)
    {
        if (low > 0)
        {
            var keep = MathF.Exp(-MathF.Tau * low / rate);
            var held = 0f;
            for (var i = 0; i < note.Length; i++)
                note[i] = held = note[i] + (held - note[i]) * keep;
        }
        if (high > 0)
        {
            var keep = MathF.Exp(-MathF.Tau * high / rate);
            var held = 0f;
            for (var i = 0; i < note.Length; i++)
            {
                held = note[i] + (held - note[i]) * keep;
                note[i] -= held;
            }
        }
    }

    private static void Echo(float[] samples, int first, float[] note, int rate, Voice voice, float length, float volume)
    {
        var loud = voice.Echo;
        for (var turn = 1; turn <= 3 && loud > 0.02f; turn++, loud *= voice.Echo)
        {
            var shift = first + (int)(turn * 0.23f * rate);
            for (var i = 0; i < note.Length && shift + i < samples.Length; i++)
                samples[shift + i] += note[i] * volume * loud * Loudness(voice, (float)i / rate, length);
        }
    }
}
