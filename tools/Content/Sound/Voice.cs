namespace Runemarch.Tools.Content.Sound;

internal enum Wave
{
    Sine,
    Triangle,
    Square,
    /// <summary>Narrow like a reed's.</summary>
    Pulse,
    Saw,
    /// <summary>Its pitch is how often it takes a new value.</summary>
    Noise,
    /// <summary>A plucked string.</summary>
    Pluck,
    Bell,
}

/// <summary>How a note sounds: its wave, how it swells and fades, what is filtered out of it, and where it stands.</summary>
internal sealed record Voice
{
    public Wave Wave { get; init; } = Wave.Sine;

    public float Volume { get; init; } = 1;

    /// <summary>Hertz, whatever the note says: for drums.</summary>
    public float Pitch { get; init; }

    /// <summary>Half-tones above or below the note.</summary>
    public float Shift { get; init; }

    public float Attack { get; init; } = 0.005f;

    /// <summary>Seconds in which it falls to its sustained part.</summary>
    public float Decay { get; init; } = 0.2f;

    public float Sustain { get; init; }

    public float Release { get; init; } = 0.05f;

    /// <summary>It begins this many half-tones higher and falls within <see cref="DropTime"/>: drums, drops, bubbles.</summary>
    public float Drop { get; init; }

    public float DropTime { get; init; } = 0.05f;

    /// <summary>Swings a second and their width in hundredths of a half-tone.</summary>
    public float VibratoRate { get; init; }

    public float VibratoDepth { get; init; }

    /// <summary>Its pitch is shaken by a second wave of this many times its own pitch: metal, growls. Fades with the note.</summary>
    public float Shaker { get; init; }

    public float ShakerDepth { get; init; } = 1;

    /// <summary>Noise mixed in: breath, bow, skin.</summary>
    public float Breath { get; init; }

    /// <summary>Hertz above which it grows dull; 0 keeps all.</summary>
    public float Low { get; init; }

    /// <summary>Where that border has moved to after <see cref="SweepTime"/>.</summary>
    public float LowTo { get; init; }

    public float SweepTime { get; init; }

    /// <summary>How much it rings at that border, 0..1.</summary>
    public float Ring { get; init; }

    /// <summary>Hertz below which it grows thin.</summary>
    public float High { get; init; }

    /// <summary>A throat: one of "aeiou", or two to go from one to the other.</summary>
    public string Vowel { get; init; } = "";

    /// <summary>A second voice beside the first, this many hundredths of a half-tone away.</summary>
    public float Detune { get; init; }

    public float Echo { get; init; }

    /// <summary>How much of it goes into the room.</summary>
    public float Room { get; init; } = 1;

    /// <summary>-1 left, 1 right.</summary>
    public float Pan { get; init; }
}
