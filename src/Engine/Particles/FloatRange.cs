using System.Globalization;

namespace Runemarch.Engine;

/// <summary>A number drawn anew each time. In templates "2" or "1 3".</summary>
public readonly record struct FloatRange(float From, float To)
{
    public static implicit operator FloatRange(float value) => new(value, value);

    public float Draw(Chance chance) => From == To ? From : chance.Range(From, To);

    public static FloatRange? Read(string text)
    {
        var blank = text.Trim().IndexOf(' ');
        var (from, to) = blank < 0 ? (text, text) : (text.Trim()[..blank], text.Trim()[blank..]);
        return float.TryParse(from, CultureInfo.InvariantCulture, out var a) && float.TryParse(to, CultureInfo.InvariantCulture, out var b) ? new FloatRange(a, b) : null;
    }
}
