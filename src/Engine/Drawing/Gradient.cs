/*
 * Keeps colour keys in order of time and blends between the two that enclose a given time; Read
 * builds a gradient from text.
 */
using System.Globalization;

namespace Runemarch.Engine.Drawing;

public readonly record struct GradientKey(float Time, Color Color);

/// <summary>A colour over 0..1, straight between its keys. In templates "0 FFFFFF00, 0.2 FFFFFF, 1 FFFFFF00".</summary>
public sealed class Gradient
{
    private readonly GradientKey[] keys;

    public Gradient(params GradientKey[] keys) => this.keys = [.. keys.OrderBy(static key => key.Time)];

    public IReadOnlyList<GradientKey> Keys => keys;

    public Color Evaluate(float time)
    {
        if (keys.Length == 0)
            return Color.White;
        if (time <= keys[0].Time)
            return keys[0].Color;
        for (var i = 1; i < keys.Length; i++)
        {
            var (from, to) = (keys[i - 1], keys[i]);
            // The strict comparison keeps the divisor above zero, as two keys at one time are
            // passed over. Between keys at 0 and 0.2, time 0.1 gives an even blend.
            if (time < to.Time)
                return Color.Lerp(from.Color, to.Color, (time - from.Time) / (to.Time - from.Time));
        }
        return keys[^1].Color;
    }

    /// <summary>
    /// One bad part refuses the whole text with null, while empty text gives a gradient without
    /// keys, which is white.
    /// </summary>
    public static Gradient? Read(string text)
    {
        var keys = new List<GradientKey>();
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var blank = part.IndexOf(' ');
            if (blank < 0 || !float.TryParse(part.AsSpan(0, blank), CultureInfo.InvariantCulture, out var time) || !Color.TryParse(part.AsSpan(blank + 1).Trim(), out var color))
                return null;
            keys.Add(new GradientKey(time, color));
        }
        return new Gradient([.. keys]);
    }
}
