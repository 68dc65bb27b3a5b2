/*
 * A range of numbers that draws its value from the caller's Chance or is read from template text.
 */
using System.Globalization;

namespace Runemarch.Engine;

/// <summary>A number drawn anew each time. In templates "2" or "1 3".</summary>
public readonly record struct FloatRange(float From, float To)
{
    public static implicit operator FloatRange(float value) => new(value, value);

    /// <summary>
    /// Equal ends return at once and take nothing from chance.
    /// </summary>
    public float Draw(Chance chance) => From == To ? From : chance.Range(From, To);

    public static FloatRange? Read(string text)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        // With one part, parts[^1] is parts[0], so "2" gives 2 to 2.
        return parts.Length is 1 or 2 && float.TryParse(parts[0], CultureInfo.InvariantCulture, out var a) && float.TryParse(parts[^1], CultureInfo.InvariantCulture, out var b) ? new FloatRange(a, b) : null;
    }
}
