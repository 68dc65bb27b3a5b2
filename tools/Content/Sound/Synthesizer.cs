/*
 * Renders one note into a buffer and adds it to a mix. Add has Pluck or Oscillate fill the buffer,
 * then lets Breathe, Speak, Filter and Fade change it in place, in that order, so breath is
 * filtered and faded along with the tone. Calls share nothing but constant tables, and all noise
 * comes from the caller's seed, so the same arguments make the same note.
 */
namespace Runemarch.Tools.Content.Sound;

/// <summary>Makes single notes.</summary>
internal static class Synthesizer
{
    private const int EchoCount = 3;
    private const float EchoSeconds = 0.23f;

    private static readonly (float Ratio, float Volume)[] bellPartials = [(0.5f, 0.35f), (1, 1), (1.19f, 0.3f), (1.5f, 0.25f), (2, 0.55f), (2.74f, 0.3f), (3.76f, 0.18f), (5.4f, 0.1f)];

    /// <summary>The two lowest tones of a throat that says a, e, i, o, u.</summary>
    private static readonly (float First, float Second)[] throats = [(800, 1250), (430, 2100), (290, 2500), (480, 880), (330, 700)];

    /// <summary>Adds a note that glides from one pitch to another.</summary>
    public static void Add(Mix mix, Voice voice, float at, float length, float from, float to, float volume, int seed)
    {
        if (voice.Pitch > 0)
            (from, to) = (voice.Pitch, voice.Pitch);
        var shift = MathF.Pow(2, voice.Shift / 12);
        // The release comes on top of the length: 0.2 s and 0.05 s at 44100 samples a second make
        // 11025 samples.
        var note = new float[(int)((length + voice.Release) * mix.Rate)];
        if (note.Length == 0)
            return;
        if (voice.Wave == Wave.Pluck)
            Pluck(note, mix.Rate, from * shift, seed);
        else
            Oscillate(note, mix.Rate, voice, length, from * shift, to * shift, seed);
        if (voice.Breath > 0)
            Breathe(note, voice.Breath, seed);
        if (voice.Vowel.Length > 0)
            Speak(note, mix.Rate, voice.Vowel);
        Filter(note, mix.Rate, voice);
        Fade(note, mix.Rate, voice, length);
        var loud = volume * voice.Volume;
        mix.Add(note, at, loud, voice.Pan, voice.Room);
        // An Echo of 0.5 repeats the note 0.23, 0.46 and 0.69 s later at 0.5, 0.25 and 0.125 of
        // its volume, right, left, right, whatever the voice's own Pan.
        for (var turn = 1; turn <= EchoCount && voice.Echo > 0; turn++)
            mix.Add(note, at + turn * EchoSeconds, loud * MathF.Pow(voice.Echo, turn), turn % 2 == 0 ? -0.5f : 0.5f, voice.Room);
    }

    private static void Oscillate(float[] note, int rate, Voice voice, float length, float from, float to, int seed)
    {
        var random = new Random(seed);
        var beside = voice.Detune == 0 ? 1 : MathF.Pow(2, voice.Detune / 1200);
        // In octaves a sample, so that the glide sounds even: 220 to 440 Hz over 22050 samples is
        // 1/22050. Both pitches must be above 0. The loop stops the glide at length, so the
        // release keeps the last pitch.
        var glide = MathF.Log2(to / from) / Math.Max(1, length * rate);
        var (phase, second, shaken, held) = (0.0, 0.25, 0.0, 0f);
        var step = 0f;
        for (var i = 0; i < note.Length; i++)
        {
            // Pitch is heard in steps much longer than this.
            if (i % 16 == 0)
                step = PitchAt(voice, from, glide * Math.Min(i, length * rate), (float)i / rate) / rate;
            var moved = step;
            if (voice.Shaker > 0)
            {
                shaken += step * voice.Shaker;
                // The shake fades to e^-3, about 5 %, by the end of the buffer. At a depth above 1
                // the phase can run backwards for a while.
                moved *= 1 + voice.ShakerDepth * MathF.Exp(-3f * i / note.Length) * MathF.Sin(MathF.Tau * (float)(shaken % 1));
            }
            var before = phase;
            phase += moved;
            if (voice.Wave == Wave.Noise)
            {
                if (i == 0 || Math.Floor(phase * 2) != Math.Floor(before * 2))
                    held = random.NextSingle() * 2 - 1;
                note[i] = held;
                continue;
            }
            note[i] = Shape(voice.Wave, phase, step, (float)i / rate);
            if (beside == 1)
                continue;
            second += moved * beside;
            note[i] = (note[i] + Shape(voice.Wave, second, step, (float)i / rate)) * 0.6f;
        }
    }

    private static float PitchAt(Voice voice, float from, float octaves, float time)
    {
        // A Drop of 12 starts an octave up; after DropTime e^-4 of it, about 2 %, is left.
        if (voice.Drop != 0)
            octaves += voice.Drop / 12 * MathF.Exp(-time * 4 / voice.DropTime);
        // Players let a note stand before they make it swing.
        if (voice.VibratoDepth > 0)
            octaves += voice.VibratoDepth / 1200 * MathF.Sin(MathF.Tau * voice.VibratoRate * time) * Math.Min(1, time * 5);
        return from * MathF.Pow(2, octaves);
    }

    private static float Shape(Wave wave, double phase, float step, float time)
    {
        var x = (float)(phase - Math.Floor(phase));
        switch (wave)
        {
            case Wave.Triangle:
                return 4 * MathF.Abs(x - 0.5f) - 1;
            case Wave.Square:
                // The wave jumps up at 0 and down at 0.5, so one rounding is added and the other,
                // half a turn on, taken away. At x = 0 this gives 1 - 1 = 0, the middle of the
                // jump.
                return ((x < 0.5f ? 1 : -1) + Smooth(x, step) - Smooth((x + 0.5f) % 1, step)) * 0.6f;
            case Wave.Pulse:
                return ((x < 0.2f ? 1.4f : -0.35f) + Smooth(x, step) - Smooth((x + 0.8f) % 1, step)) * 0.6f;
            case Wave.Saw:
                return (2 * x - 1 - Smooth(x, step)) * 0.7f;
            case Wave.Bell:
                var sum = 0f;
                foreach (var (ratio, volume) in bellPartials)
                {
                    // Needs the phase with its whole turns: taken from x, a ratio such as 1.19
                    // would jump whenever the note begins a new turn.
                    var turns = phase * ratio;
                    sum += volume * MathF.Exp(-time * ratio * 1.4f) * MathF.Sin(MathF.Tau * (float)(turns - Math.Floor(turns)));
                }
                return sum * 0.5f;
            default:
                return MathF.Sin(MathF.Tau * x);
        }
    }

    /// <summary>Rounds the jump of a wave, which would else ring with tones that nobody plays.</summary>
    private static float Smooth(float x, float step)
    {
        // Climbs from -1 to 0 in the one step after the jump, and below from 0 to 1 in the one
        // step before it.
        if (x < step)
            return 2 * x / step - x * x / (step * step) - 1;
        if (x <= 1 - step)
            return 0;
        x = (x - 1) / step;
        return x * x + 2 * x + 1;
    }

    /// <summary>A string: a burst of noise that runs round and round through a soft filter.</summary>
    private static void Pluck(float[] note, int rate, float pitch, int seed)
    {
        var random = new Random(seed);
        // Averaging two samples in the loop delays by half a sample, which is taken off here to
        // keep the pitch. 441 Hz at a rate of 44100 gives 99.5: the loop reads between 99 and 100
        // samples back, and the average makes it 100.
        var length = rate / pitch - 0.5f;
        var ring = new float[Math.Max(2, (int)length + 2)];
        var soft = 0f;
        for (var i = 0; i < ring.Length; i++)
            ring[i] = soft += (random.NextSingle() * 2 - 1 - soft) * 0.6f;
        // What lies off the middle would hum on below the tone.
        var middle = ring.Average();
        for (var i = 0; i < ring.Length; i++)
            ring[i] -= middle;
        var (whole, part) = ((int)length, length - (int)length);
        var last = 0f;
        for (var i = 0; i < note.Length; i++)
        {
            var near = ring[(i + ring.Length - whole) % ring.Length];
            var far = ring[(i + ring.Length - whole - 1) % ring.Length];
            var sample = near + (far - near) * part;
            // Twice 0.4985 is 0.997, so even the lowest tones lose 0.3 % a round and the string
            // dies away; high ones are averaged out sooner.
            note[i] = ring[i % ring.Length] = (sample + last) * 0.4985f;
            last = sample;
        }
    }

    private static void Breathe(float[] note, float breath, int seed)
    {
        // With the tone's own seed the breath would draw the same numbers as Oscillate or Pluck.
        var random = new Random(seed + 1);
        var soft = 0f;
        for (var i = 0; i < note.Length; i++)
        {
            soft += (random.NextSingle() * 2 - 1 - soft) * 0.5f;
            note[i] = note[i] * (1 - breath) + soft * breath;
        }
    }

    private static void Speak(float[] note, int rate, string vowels)
    {
        // Only the first and last letters count: "ai" moves from 800 and 1250 Hz to 290 and 2500,
        // and a single letter stays put. A letter outside "aeiou" gives the index -1, which
        // throws.
        var from = throats["aeiou".IndexOf(vowels[0])];
        var to = throats["aeiou".IndexOf(vowels[^1])];
        var (first, second, whole) = (new StateFilter(), new StateFilter(), new StateFilter());
        for (var i = 0; i < note.Length; i++)
        {
            var way = (float)i / note.Length;
            if (i % 32 == 0)
            {
                first.Tune(from.First + (to.First - from.First) * way, 0.9f, rate);
                second.Tune(from.Second + (to.Second - from.Second) * way, 0.93f, rate);
                whole.Tune(500, 0, rate);
            }
            var sample = note[i];
            note[i] = first.Step(sample).Band * 1.2f + second.Step(sample).Band * 0.8f + whole.Step(sample).Low * 0.25f;
        }
    }

    private static void Filter(float[] note, int rate, Voice voice)
    {
        if (voice.Low > 0)
        {
            var filter = new StateFilter();
            for (var i = 0; i < note.Length; i++)
            {
                // A border that stands still is tuned once. A moving one is tuned again every 32
                // samples, which leaves the filter's memory as it is.
                if (i % 32 == 0 && (i == 0 || voice.LowTo > 0))
                    filter.Tune(BorderAt(voice, (float)i / rate, (float)note.Length / rate), voice.Ring, rate);
                note[i] = filter.Step(note[i]).Low;
            }
        }
        if (voice.High > 0)
        {
            var filter = new StateFilter();
            filter.Tune(voice.High, 0, rate);
            for (var i = 0; i < note.Length; i++)
                note[i] = filter.Step(note[i]).High;
        }
    }

    private static float BorderAt(Voice voice, float time, float length)
    {
        var seconds = voice.SweepTime > 0 ? voice.SweepTime : length;
        // Moves evenly in octaves: from 400 to 1600 Hz it passes 800 at half time, then stays at
        // LowTo.
        return voice.LowTo <= 0 ? voice.Low : voice.Low * MathF.Pow(voice.LowTo / voice.Low, Math.Min(1, time / seconds));
    }

    private static void Fade(float[] note, int rate, Voice voice, float length)
    {
        var fall = 1 - voice.Sustain;
        // What lies above Sustain shrinks by this factor each sample, to e^-4 or about 2 % after
        // Decay seconds. It starts only when the attack is over.
        var keeps = MathF.Exp(-4 / Math.Max(0.001f, voice.Decay) / rate);
        for (var i = 0; i < note.Length; i++)
        {
            var time = (float)i / rate;
            var loud = voice.Sustain + fall;
            if (time < voice.Attack)
                loud *= time / voice.Attack;
            else
                fall *= keeps;
            // Falls in a straight line from the level reached: with a length of 0.2 s and a
            // release of 0.05 s, half is left at 0.225 s.
            if (time > length)
                loud *= Math.Max(0, 1 - (time - length) / Math.Max(0.001f, voice.Release));
            note[i] *= loud;
        }
    }
}
