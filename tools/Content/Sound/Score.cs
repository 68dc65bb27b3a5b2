/*
 * Turns an XML description into a finished clip. Play chooses by the name of the root: PlaySound
 * lays single tones into a mono mix, PlayMusic expands the text of the tracks into notes and lays
 * them into a stereo mix. Both work out the length first, because a Mix can't grow, and then hand
 * every tone to Synthesizer. For music the path is Words, which unfolds patterns, then ReadNote,
 * or Over for tracks with chords, then PlayTrack. The seed is shared and counts up with each tone,
 * so the order of playing shapes the result.
 */
using System.Globalization;
using System.Xml.Linq;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Sound;

/// <summary>
/// A sound as text. "sound" holds tones with their times; "times" and "every" repeat one.
/// "music" holds voices, which may have several layers, and tracks of notes: "C4" one beat, "F#3:0.5" half a one, "C4+E4+G4:2" a chord,
/// "C4!" a loud one, "-" a rest, "x" a drum, "|" only for the eye; "unit" of a track is the length of an unmarked note.
/// "(verse)" plays the pattern of that name, "(verse+5)" five half-tones higher, "(beat)*4" four times.
/// A track with "chords" plays its notes over each of them: "1 5 3+8" are steps of the chord "Dm:4" or "G7:2".
/// </summary>
/// <param name="band">Voices that every piece may use.</param>
internal sealed class Score(XElement root, XElement? band)
{
    private const int SoundRate = 32000;
    private const int MusicRate = 24000;

    /// <summary>
    /// The index of a letter is its distance from C in half-tones: D is 2, F is 5, A is 9. The
    /// blanks hold the places of the black keys.
    /// </summary>
    private const string Names = "C D EF G A B";

    /// <summary>Decibels of a usual effect, and of music, which lies under them.</summary>
    private const float SoundLevel = -17;
    private const float MusicLevel = -21;

    /// <summary>
    /// Starts the same for every Score, so that a score sounds alike in each build. A tone put in
    /// early shifts the seeds of all that follow.
    /// </summary>
    private int seed = 1;

    public SoundClip Play(string name)
    {
        var isMusic = root.Name.LocalName == "music";
        var mix = isMusic ? PlayMusic() : PlaySound();
        // "louder" is in decibels and adds to the usual level: an effect with 3 aims at -14.
        var level = (isMusic ? MusicLevel : SoundLevel) + Number(root, "louder", 0);
        var samples = mix.Finish(Number(root, "room", isMusic ? 0.3f : 0.12f), Number(root, "size", isMusic ? 1.3f : 0.5f), level, isMusic ? 10 : 0.2f);
        return new SoundClip(name, samples, mix.Channels, mix.Rate);
    }

    private Mix PlaySound()
    {
        // At least one tone is needed, as Max throws on an empty list.
        var tones = root.Elements("tone").ToArray();
        // The end of the last repeat: a tone at 0.5 with 3 times and the other defaults ends at
        // 0.5 + 2 * 0.1 + 0.2 + 0.05 = 0.95 seconds. An echo adds 0.7.
        var end = tones.Max(static tone => Number(tone, "at", 0) + (Number(tone, "times", 1) - 1) * Number(tone, "every", 0.1f)
            + Number(tone, "length", 0.2f) + Number(tone, "release", 0.05f) + (Number(tone, "echo", 0) > 0 ? 0.7f : 0));
        var mix = new Mix(SoundRate, 1, end + Number(root, "size", 0.5f) * 0.6f);
        foreach (var tone in tones)
            PlayTone(mix, tone);
        return mix;
    }

    /// <summary>Repeated tones come a little unevenly, in "spread" half-tones around their pitch, and fade by "fade".</summary>
    private void PlayTone(Mix mix, XElement tone)
    {
        var voice = VoiceOf(tone);
        var random = new Random(seed);
        var from = Pitch((string?)tone.Attribute("from") ?? "A4");
        var to = tone.Attribute("to") is { } goal ? Pitch(goal.Value) : from;
        var (every, spread) = (Number(tone, "every", 0.1f), Number(tone, "spread", 0));
        var loud = Number(tone, "volume", 1);
        for (var turn = 0; turn < (int)Number(tone, "times", 1); turn++, loud *= Number(tone, "fade", 0.9f))
        {
            var off = MathF.Pow(2, (random.NextSingle() * 2 - 1) * spread / 12);
            // The first turn is on time. Later ones stray by up to a fifth of "every" to either
            // side, and only when there is a spread.
            var late = turn == 0 ? 0 : (random.NextSingle() - 0.5f) * every * 0.4f * (spread > 0 ? 1 : 0);
            // The volume attribute is in "loud" already, so the voice's own is set to 1 or it
            // would count twice. Both ends of the glide take the same factor, which keeps its
            // interval.
            Synthesizer.Add(mix, voice with { Volume = 1 }, Number(tone, "at", 0) + turn * every + late, Number(tone, "length", 0.2f), from * off, to * off, loud, seed++);
        }
    }

    private Mix PlayMusic()
    {
        var beat = 60 / Number(root, "tempo", 100);
        // The piece's own voices come first and DistinctBy keeps the first of a name, so a piece
        // can replace a voice of the band.
        var voices = root.Elements("voice").Concat(band?.Elements("voice") ?? []).DistinctBy(static voice => (string?)voice.Attribute("name")).ToDictionary(static voice => (string)voice.Attribute("name")!, LayersOf);
        var patterns = root.Elements("pattern").ToDictionary(static pattern => (string)pattern.Attribute("name")!, static pattern => pattern.Value);
        var tracks = root.Elements("track").Select(track => (Track: track, Notes: Notes(track, patterns))).ToArray();
        // The longest track sets the length; shorter ones just fall silent. A piece without tracks
        // throws here.
        var beats = tracks.Max(static track => track.Notes.Sum(static note => note.Beats));
        var mix = new Mix(MusicRate, 2, beats * beat + Number(root, "tail", 1.5f));
        foreach (var (track, notes) in tracks)
            PlayTrack(mix, track, notes, voices[(string)track.Attribute("voice")!], beat);
        return mix;
    }

    /// <summary>
    /// Walks through the notes with "at" as the time in beats. Each layer of each pitch becomes a
    /// tone of its own with its own seed.
    /// </summary>
    private void PlayTrack(Mix mix, XElement track, List<Note> notes, Voice[] layers, float beat)
    {
        var random = new Random(seed);
        var volume = Number(track, "volume", 0.5f);
        var held = Number(track, "held", 0.95f);
        var strum = Number(track, "strum", 0);
        var swing = Number(track, "swing", 0);
        var shift = Number(track, "transpose", 0);
        var at = 0f;
        foreach (var (pitches, beats, accent) in notes)
        {
            // Off-beats come late when it swings; and nobody plays like a clock.
            var late = MathF.Abs(at % 1 - 0.5f) < 0.01f ? swing : 0;
            // Up to 8 milliseconds late; the loudness below varies by 8 percent either way.
            var start = (at + late) * beat + random.NextSingle() * 0.008f;
            var loud = volume * accent * (0.92f + random.NextSingle() * 0.16f);
            for (var i = 0; i < pitches.Length; i++)
            {
                var pitch = pitches[i] * MathF.Pow(2, shift / 12);
                // The delay of a swung note is taken off its length, so that it doesn't run into
                // the next. Very short notes still last 0.03 seconds.
                foreach (var layer in layers)
                    Synthesizer.Add(mix, layer, start + i * strum, Math.Max(0.03f, (beats - late) * beat * held), pitch, pitch, loud, seed++);
            }
            // Counts without the swing, so lateness doesn't add up. Rests have no pitches but move
            // the time on here.
            at += beats;
        }
    }

    /// <summary>
    /// Pitches are in hertz and empty for a rest; Beats already include the track's unit.
    /// </summary>
    private readonly record struct Note(float[] Pitches, float Beats, float Accent);

    private static List<Note> Notes(XElement track, Dictionary<string, string> patterns)
    {
        var unit = Number(track, "unit", 1);
        if ((string?)track.Attribute("chords") is not { } chords)
            return [.. Words(track.Value, patterns, 0).Select(word => ReadNote(word.Text, word.Shift, unit, Pitch))];
        // Kept as an array because Over goes round it again for every chord.
        var figure = Words(track.Value, patterns, 0).ToArray();
        return [.. Words(chords, patterns, 0).SelectMany(chord => Over(chord.Text, chord.Shift, figure, unit))];
    }

    /// <summary>The words of a text, with its patterns in place.</summary>
    private static IEnumerable<(string Text, int Shift)> Words(string text, Dictionary<string, string> patterns, int shift)
    {
        foreach (var word in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
                continue;
            // Anything without a bracket is a note or chord for the caller to read.
            if (word[0] != '(')
            {
                yield return (word, shift);
                continue;
            }
            var end = word.IndexOf(')');
            var sign = word.AsSpan(0, end).IndexOfAny('+', '-');
            // The sign is part of what is parsed: "(verse+5)" gives 5, "(verse-5)" gives -5.
            var higher = sign < 0 ? 0 : int.Parse(word.AsSpan(sign, end - sign), CultureInfo.InvariantCulture);
            // Skips the bracket and the star behind it, so "(beat)*4" reads 4.
            var times = end + 1 < word.Length ? int.Parse(word.AsSpan(end + 2), CultureInfo.InvariantCulture) : 1;
            for (; times > 0; times--)
            {
                // Shifts add up through nested patterns: "(riff+5)" inside a pattern called with
                // +2 sounds seven half-tones higher.
                foreach (var inner in Words(patterns[word[1..(sign < 0 ? end : sign)]], patterns, shift + higher))
                    yield return inner;
            }
        }
    }

    /// <summary>A figure again and again, as long as the chord lasts.</summary>
    private static IEnumerable<Note> Over(string chord, int shift, (string Text, int Shift)[] figure, float unit)
    {
        // A chord without a length lasts four beats. The figure begins anew with each chord.
        var colon = chord.IndexOf(':');
        var name = colon < 0 ? chord : chord[..colon];
        var left = colon < 0 ? 4 : float.Parse(chord.AsSpan(colon + 1), CultureInfo.InvariantCulture);
        // The small margin keeps rounding from adding a last note of almost no length.
        for (var i = 0; left > 0.001f; i++)
        {
            var note = ReadNote(figure[i % figure.Length].Text, shift, unit, step => StepOf(name, int.Parse(step, CultureInfo.InvariantCulture)));
            // The last note is cut to fit: with steps of 1.5 beats, "G7:2" gives one of 1.5 and
            // one of 0.5.
            yield return note with { Beats = Math.Min(note.Beats, left) };
            left -= note.Beats;
        }
    }

    /// <summary>1, 3, 5 and 7 of a chord around the third octave; 8 and more lie higher, 0 and less lower.</summary>
    private static float StepOf(string chord, int step)
    {
        // The root is a letter with an optional sign, so "F#m" is minor over F#. Anything else in
        // the name is passed over: step 7 is ten half-tones up in "G" as in "G7".
        var rootLength = chord.Length > 1 && chord[1] is '#' or 'b' ? 2 : 1;
        var isMinor = chord.Length > rootLength && chord[rootLength] == 'm';
        // Rounds down, also below zero: step 8 is the root an octave up, and step 0 is octave -1
        // with a rest of 6, the seventh below the root.
        var octave = (int)MathF.Floor((step - 1) / 7f);
        var tones = (step - 1 - octave * 7) switch
        {
            0 => 0,
            1 => 2,
            2 => isMinor ? 3 : 4,
            3 => 5,
            4 => 7,
            5 => 9,
            _ => 10,
        };
        return Pitch(chord[..rootLength] + "3") * MathF.Pow(2, octave + tones / 12f);
    }

    /// <summary>
    /// Splits a word into names and length: "C4+E4+G4:2" with unit 0.5 gives three pitches for one
    /// beat. The "!" must stand before the colon and makes the whole chord louder. A drum has pitch
    /// 1, which the shift leaves alone.
    /// </summary>
    private static Note ReadNote(string word, int shift, float unit, Func<string, float> pitchOf)
    {
        var colon = word.IndexOf(':');
        var beats = colon < 0 ? 1 : float.Parse(word.AsSpan(colon + 1), CultureInfo.InvariantCulture);
        var names = colon < 0 ? word : word[..colon];
        float[] pitches = names == "-" ? [] : [.. names.TrimEnd('!').Split('+').Select(name => name == "x" ? 1 : pitchOf(name) * MathF.Pow(2, shift / 12f))];
        return new Note(pitches, beats * unit, names.EndsWith('!') ? 1.35f : 1);
    }

    /// <summary>A voice's own volume counts for all its layers.</summary>
    private static Voice[] LayersOf(XElement voice) => voice.Elements("layer").Any()
        ? [.. voice.Elements("layer").Select(VoiceOf).Select(layer => layer with { Volume = layer.Volume * Number(voice, "volume", 1) })]
        : [VoiceOf(voice)];

    /// <summary>
    /// Missing attributes take the defaults given here. The wave's name may be in any case, but an
    /// unknown one throws.
    /// </summary>
    private static Voice VoiceOf(XElement element) => new()
    {
        Wave = Enum.Parse<Wave>((string?)element.Attribute("wave") ?? "sine", true),
        Volume = Number(element, "volume", 1),
        Pitch = Number(element, "pitch", 0),
        Shift = Number(element, "shift", 0),
        Attack = Number(element, "attack", 0.005f),
        Decay = Number(element, "decay", 0.2f),
        Sustain = Number(element, "sustain", 0),
        Release = Number(element, "release", 0.05f),
        Drop = Number(element, "drop", 0),
        DropTime = Number(element, "dropTime", 0.05f),
        VibratoRate = Number(element, "vibrato", 0),
        VibratoDepth = Number(element, "depth", 0),
        Shaker = Number(element, "shaker", 0),
        ShakerDepth = Number(element, "shakerDepth", 1),
        Breath = Number(element, "breath", 0),
        Low = Number(element, "low", 0),
        LowTo = Number(element, "lowTo", 0),
        SweepTime = Number(element, "sweep", 0),
        Ring = Number(element, "ring", 0),
        High = Number(element, "high", 0),
        Vowel = (string?)element.Attribute("vowel") ?? "",
        Detune = Number(element, "detune", 0),
        Echo = Number(element, "echo", 0),
        Room = Number(element, "send", 1),
        Pan = Number(element, "pan", 0),
    };

    /// <summary>A note's name with its octave, or plain hertz.</summary>
    private static float Pitch(string text)
    {
        if (float.TryParse(text, CultureInfo.InvariantCulture, out var hertz))
            return hertz;
        // A blank would be found in Names too, so it is refused apart.
        var step = Names.IndexOf(text[0]);
        if (step < 0 || text[0] == ' ')
            throw new FormatException($"{text} is no note");
        var at = 1;
        for (; at < text.Length && text[at] is '#' or 'b'; at++)
            step += text[at] == '#' ? 1 : -1;
        var octave = int.Parse(text.AsSpan(at), CultureInfo.InvariantCulture);
        // A is step 9, so "A4" gives 440 and "C4" about 261.6. A flat may go below the octave:
        // "Cb4" is step -1, the same as "B3".
        return 440 * MathF.Pow(2, (step - 9) / 12f + octave - 4);
    }

    /// <summary>
    /// Numbers are read with a decimal point whatever the machine's language. A malformed one
    /// throws instead of taking the default.
    /// </summary>
    private static float Number(XElement element, string name, float missing) =>
        element.Attribute(name) is { } attribute ? float.Parse(attribute.Value, CultureInfo.InvariantCulture) : missing;
}
