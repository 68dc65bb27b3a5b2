namespace Runemarch.Engine;

/// <summary>How a stretch of text looks and what it links to.</summary>
internal readonly record struct TextStyle(uint Color, bool HasColor, bool IsStruck, string? Link);

/// <summary>
/// Marks in texts: [RRGGBB] … [-] for colour, [s] … [/s] struck through, [link=…] … [/link], [[ for a bracket,
/// and a backslash with an n for a new line. Anything else in brackets is plain text. Marks may stay open to the end.
/// </summary>
internal sealed class Markup
{
    private readonly Stack<uint> colors = new();

    /// <summary>The text without marks.</summary>
    public char[] Plain = [];

    /// <summary>The number of each plain character's style.</summary>
    public short[] StyleOf = [];

    public int Length { get; private set; }

    public List<TextStyle> Styles { get; } = [];

    public void Read(string text, bool marks)
    {
        Length = 0;
        Styles.Clear();
        Styles.Add(default);
        colors.Clear();
        if (Plain.Length < text.Length)
        {
            Array.Resize(ref Plain, text.Length);
            Array.Resize(ref StyleOf, text.Length);
        }
        var style = default(TextStyle);
        for (var at = 0; at < text.Length; at++)
        {
            var c = text[at];
            if (c == '\r')
                continue;
            if (marks && c == '[')
            {
                var next = ReadMark(text, at, ref style);
                if (next > at)
                {
                    if (Styles[^1] != style)
                        Styles.Add(style);
                    at = next - 1;
                    continue;
                }
                // "[[" is one bracket.
                if (at + 1 < text.Length && text[at + 1] == '[')
                    at++;
            }
            if (marks && c == '\\' && at + 1 < text.Length && text[at + 1] == 'n')
            {
                c = '\n';
                at++;
            }
            Plain[Length] = c;
            StyleOf[Length] = (short)Math.Min(Styles.Count - 1, short.MaxValue);
            Length++;
        }
    }

    /// <summary>Takes over a mark; gives the place behind it, or the same place when there is none.</summary>
    private int ReadMark(string text, int at, ref TextStyle style)
    {
        var close = text.IndexOf(']', at);
        if (close < 0)
            return at;
        var mark = text.AsSpan(at + 1, close - at - 1);
        if (mark.Length == 6 && Color.TryParse(mark, out var color) && mark[0] != '#')
        {
            colors.Push(color.Bits);
            style = style with { Color = color.Bits, HasColor = true };
        }
        else if (mark is "-")
        {
            if (colors.Count > 0)
                colors.Pop();
            style = style with { Color = colors.Count > 0 ? colors.Peek() : 0, HasColor = colors.Count > 0 };
        }
        else if (mark is "s" or "/s")
        {
            style = style with { IsStruck = mark is "s" };
        }
        else if (mark.StartsWith("link=") && mark.Length > 5)
        {
            style = style with { Link = mark[5..].ToString() };
        }
        else if (mark is "/link")
        {
            style = style with { Link = null };
        }
        else
        {
            return at;
        }
        return close + 1;
    }
}
