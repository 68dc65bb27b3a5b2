/*
 * Adds notes into one buffer per channel, along with a second set of buffers that feeds the room.
 * Add may be called in any order, as it only sums. Finish comes once at the end: it writes the
 * room into the dry buffers, measures the result, scales and presses it, and fades the end.
 */
namespace Runemarch.Tools.Content.Sound;

/// <summary>Collects notes in one or two channels, gives them a room, and brings everything to one loudness.</summary>
internal sealed class Mix(int rate, int channels, float seconds)
{
    /// <summary>Samples are pressed together softly above this.</summary>
    private const float Knee = 0.7f;

    private readonly float[][] dry = Make(channels, seconds, rate);
    private readonly float[][] sent = Make(channels, seconds, rate);

    public int Rate => rate;

    public int Channels => channels;

    public void Add(float[] note, float at, float volume, float pan, float room)
    {
        // A note that would begin before zero is moved to the start, not cut.
        var first = Math.Max(0, (int)(at * rate));
        for (var channel = 0; channel < channels; channel++)
        {
            // Panning keeps the summed power: at 0 both channels have the plain volume, at 1 the
            // left has none and the right 1.41 times as much.
            var loud = channels == 1 ? volume : volume * MathF.Sqrt(1 + (channel == 0 ? -pan : pan));
            var (into, roomInto) = (dry[channel], sent[channel]);
            // What runs past the end is dropped; a note that starts behind it gives a negative
            // count and adds nothing.
            var count = Math.Min(note.Length, into.Length - first);
            for (var i = 0; i < count; i++)
            {
                var sample = note[i] * loud;
                into[first + i] += sample;
                roomInto[first + i] += sample * room;
            }
        }
    }

    /// <param name="room">How much of the room is heard, 0..1.</param>
    /// <param name="size">Seconds until it is still.</param>
    /// <param name="loudness">Wanted level in decibels.</param>
    public float[] Finish(float room, float size, float loudness, float window)
    {
        var samples = new float[dry[0].Length * channels];
        for (var channel = 0; channel < channels; channel++)
        {
            if (room > 0)
                new Room(rate, size, channel).AddTo(dry[channel], sent[channel], room);
            for (var i = 0; i < dry[channel].Length; i++)
                samples[i * channels + channel] = dry[channel][i];
        }
        var level = Loudness.Of(samples, channels, rate, window);
        // Decibels become a factor, so -20 asks for a level of 0.1. Silence gets no gain, which
        // avoids a division by zero.
        var gain = level <= 0 ? 0 : MathF.Pow(10, loudness / 20) / level;
        for (var i = 0; i < samples.Length; i++)
            samples[i] = Press(samples[i] * gain);
        FadeOut(samples);
        return samples;
    }

    private static float[][] Make(int channels, float seconds, int rate)
    {
        var made = new float[channels][];
        for (var i = 0; i < channels; i++)
            made[i] = new float[(int)(seconds * rate) + 1];
        return made;
    }

    /// <summary>
    /// Up to the knee samples pass unchanged; above it they bend towards 0.97 without a jump in
    /// slope. A sample of 1 comes out near 0.917.
    /// </summary>
    private static float Press(float sample)
    {
        var size = MathF.Abs(sample);
        return size <= Knee ? sample : MathF.CopySign(Knee + (0.97f - Knee) * MathF.Tanh((size - Knee) / (0.97f - Knee)), sample);
    }

    /// <summary>Nothing ends with a click.</summary>
    private void FadeOut(float[] samples)
    {
        // A fiftieth of a second over all channels: 960 samples for stereo at 24000. The very last
        // is multiplied by zero.
        var count = Math.Min(samples.Length, rate / 50 * channels);
        for (var i = 0; i < count; i++)
            samples[^(i + 1)] *= (float)i / count;
    }
}
