using System.Globalization;
using System.Xml.Linq;

namespace Runemarch.Tools.Content.Sound;

/// <summary>
/// A sound as text. "sound" holds tones with their times. "music" holds voices and tracks of notes: "C4" one beat, "F#3:0.5" half a one,
/// "C4+E4+G4:2" a chord, "-" a rest, "|" only for the eye. A track may name a pattern to play: "(verse)" with "pattern" elements.
/// </summary>
internal sealed class Score(XElement root)
{
    public const int Rate = 32000;

    private const string Names = "C D EF G A B";

    private int seed = 1;

    public float[] Play()
    {
        var samples = root.Name.LocalName == "music" ? PlayMusic() : PlaySound();
        var loudest = samples.Length == 0 ? 0 : samples.Max(MathF.Abs);
        var wanted = Number(root, "loudness", 0.8f);
        if (loudest > 0)
        {
            for (var i = 0; i < samples.Length; i++)
                samples[i] *= wanted / loudest;
        }
        return samples;
    }

    private float[] PlaySound()
    {
        var tones = root.Elements("tone").ToArray();
        var end = tones.Max(static tone => Number(tone, "at", 0) + Number(tone, "length", 0.2f) + Number(tone, "release", 0.05f) + (Number(tone, "echo", 0) > 0 ? 0.7f : 0));
        var samples = new float[(int)(end * Rate) + 1];
        foreach (var tone in tones)
        {
            var from = Pitch((string?)tone.Attribute("from") ?? "A4");
            var to = tone.Attribute("to") is { } goal ? Pitch(goal.Value) : from;
            Synthesizer.Add(samples, Rate, VoiceOf(tone), Number(tone, "at", 0), Number(tone, "length", 0.2f), from, to, Number(tone, "volume", 1), seed++);
        }
        return samples;
    }

    private float[] PlayMusic()
    {
        var beat = 60 / Number(root, "tempo", 100);
        var voices = root.Elements("voice").ToDictionary(static voice => (string)voice.Attribute("name")!, VoiceOf);
        var patterns = root.Elements("pattern").ToDictionary(static pattern => (string)pattern.Attribute("name")!, static pattern => pattern.Value);
        var tracks = root.Elements("track").Select(track => (Track: track, Notes: Notes(track, patterns))).ToArray();
        var beats = tracks.Max(static track => track.Notes.Sum(static note => note.Beats));
        var samples = new float[(int)((beats * beat + 1.5f) * Rate)];
        foreach (var (track, notes) in tracks)
        {
            var voice = voices[(string)track.Attribute("voice")!];
            var volume = Number(track, "volume", 0.5f);
            var shift = MathF.Pow(2, Number(track, "transpose", 0) / 12);
            var at = 0f;
            foreach (var (pitches, length) in notes)
            {
                foreach (var pitch in pitches)
                    Synthesizer.Add(samples, Rate, voice, at * beat, length * beat * 0.95f, pitch * shift, pitch * shift, volume, seed++);
                at += length;
            }
        }
        return samples;
    }

    private static List<(float[] Pitches, float Beats)> Notes(XElement track, Dictionary<string, string> patterns)
    {
        var text = track.Value;
        foreach (var (name, notes) in patterns)
            text = text.Replace($"({name})", notes);
        var read = new List<(float[], float)>();
        var repeat = (int)Number(track, "repeat", 1);
        for (var turn = 0; turn < repeat; turn++)
        {
            foreach (var word in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
            {
                if (word == "|")
                    continue;
                var colon = word.IndexOf(':');
                var beats = colon < 0 ? 1 : float.Parse(word[(colon + 1)..], CultureInfo.InvariantCulture);
                var names = colon < 0 ? word : word[..colon];
                read.Add((names == "-" ? [] : [.. names.Split('+').Select(Pitch)], beats));
            }
        }
        return read;
    }

    private static Voice VoiceOf(XElement element) => new()
    {
        Wave = Enum.Parse<Wave>((string?)element.Attribute("wave") ?? "sine", true),
        Attack = Number(element, "attack", 0.005f),
        Decay = Number(element, "decay", 0.2f),
        Sustain = Number(element, "sustain", 0),
        Release = Number(element, "release", 0.05f),
        VibratoRate = Number(element, "vibrato", 0),
        VibratoDepth = Number(element, "depth", 0),
        Low = Number(element, "low", 0),
        High = Number(element, "high", 0),
        Detune = Number(element, "detune", 0),
        Echo = Number(element, "echo", 0),
    };

    /// <summary>A note's name with its octave, or plain hertz.</summary>
    private static float Pitch(string text)
    {
        if (float.TryParse(text, CultureInfo.InvariantCulture, out var hertz))
            return hertz;
        var step = Names.IndexOf(text[0]);
        if (step < 0 || text[0] == ' ')
            throw new FormatException($"{text} is no note");
        var at = 1;
        for (; at < text.Length && text[at] is '#' or 'b'; at++)
            step += text[at] == '#' ? 1 : -1;
        var octave = int.Parse(text.AsSpan(at), CultureInfo.InvariantCulture);
        return 440 * MathF.Pow(2, (step - 9) / 12f + octave - 4);
    }

    private static float Number(XElement element, string name, float missing) =>
        element.Attribute(name) is { } attribute ? float.Parse(attribute.Value, CultureInfo.InvariantCulture) : missing;
}
