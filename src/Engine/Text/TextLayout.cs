namespace Runemarch.Engine;

/// <summary>A line of laid out glyphs, with its width without the spaces at its end.</summary>
internal struct TextLine
{
    public int First;
    public int End;
    public float Width;

    /// <summary>Ends where the text has a line break, or at the text's end.</summary>
    public bool EndsParagraph;
}

/// <summary>
/// Breaks shaped text into lines. Text wraps at white space, between characters of the wide scripts and before the leading vowels of Thai;
/// a word that is longer than a line is split between glyphs.
/// </summary>
internal sealed class TextLayout
{
    // These never begin a line, those never end one.
    private const string Closing = "、。，．・：；？！ー…—～”’）〕］｝〉》」』】ぁぃぅぇぉっゃゅょァィゥェォッャュョ々%)]}!?,.:;";
    private const string Opening = "“‘（〔［｛〈《「『【([{";

    public readonly Markup Markup = new();
    public readonly TextShaper Shaper = new();

    public TextLine[] Lines = new TextLine[4];

    public int LineCount { get; private set; }

    /// <summary>Width of the longest line.</summary>
    public float Width { get; private set; }

    /// <summary>A word had to be split because it is longer than a line.</summary>
    public bool HasSplitWord { get; private set; }

    public void Read(string text, bool marks, FontChain fonts)
    {
        Markup.Read(text, marks);
        Shaper.Shape(Markup.Plain.AsSpan(0, Markup.Length), fonts);
    }

    public float AdvanceOf(int glyph, float size, float spacing)
    {
        var advance = Shaper.Glyphs[glyph].Advance;
        return advance == 0 ? 0 : advance * size + spacing;
    }

    /// <param name="room">Longest line; infinite never wraps.</param>
    public void Wrap(float size, float spacing, float room)
    {
        LineCount = 0;
        Width = 0;
        HasSplitWord = false;
        var glyphs = Shaper.Glyphs;
        var (start, breakAt, x) = (0, -1, 0f);
        for (var i = 0; i < Shaper.Count; i++)
        {
            var c = CharacterOf(i);
            if (c == '\n')
            {
                AddLine(start, i, size, spacing, true);
                (start, breakAt, x) = (i + 1, -1, 0);
                continue;
            }
            if (i > start && glyphs[i].Cluster != glyphs[i - 1].Cluster && CanBreak(CharacterOf(i - 1), c))
                breakAt = i;
            var advance = AdvanceOf(i, size, spacing);
            if (x + advance - spacing <= room + 0.01f || char.IsWhiteSpace(c) || advance == 0)
            {
                x += advance;
                continue;
            }
            var next = breakAt > start ? breakAt : StartOfCluster(i);
            if (next <= start)
            {
                x += advance;
                continue;
            }
            HasSplitWord |= breakAt <= start;
            AddLine(start, next, size, spacing, false);
            (start, breakAt, x) = (next, -1, 0);
            i = next - 1;
        }
        AddLine(start, Shaper.Count, size, spacing, true);
    }

    public void CutLines(int most) => LineCount = Math.Min(LineCount, most);

    /// <summary>Keeps as much of a single line as fits.</summary>
    public void CutWidth(float size, float spacing, float room)
    {
        ref var line = ref Lines[0];
        while (line.End > line.First && line.Width > room + 0.01f)
            line.Width -= AdvanceOf(--line.End, size, spacing);
        LineCount = 1;
        Width = line.Width;
    }

    /// <summary>Of all glyphs in one row, spaces at the end too.</summary>
    public float FullWidth(float size, float spacing)
    {
        var width = 0f;
        for (var i = 0; i < Shaper.Count; i++)
            width += AdvanceOf(i, size, spacing);
        return width;
    }

    public char CharacterOf(int glyph) => Markup.Plain[Shaper.Glyphs[glyph].Cluster];

    public static bool CanBreak(char before, char next)
    {
        if (char.IsWhiteSpace(before) || before == '\u200B')
            return !char.IsWhiteSpace(next);
        if (char.IsWhiteSpace(next))
            return false;
        if (before >= 0x3000 || next >= 0x3000)
            return !Closing.Contains(next) && !Opening.Contains(before);
        return IsThai(before) && IsThai(next) && (IsLeadingVowel(next) || EndsSyllable(before)) && !IsLeadingVowel(before);
    }

    private static bool IsThai(char c) => c is >= '\u0E01' and <= '\u0E5B';

    private static bool IsLeadingVowel(char c) => c is >= '\u0E40' and <= '\u0E44';

    private static bool EndsSyllable(char c) => c is '\u0E30' or '\u0E33' or '\u0E46' or '\u0E2F';

    private int StartOfCluster(int glyph)
    {
        while (glyph > 0 && Shaper.Glyphs[glyph - 1].Cluster == Shaper.Glyphs[glyph].Cluster)
            glyph--;
        return glyph;
    }

    private void AddLine(int first, int end, float size, float spacing, bool endsParagraph)
    {
        var last = end;
        while (last > first && char.IsWhiteSpace(CharacterOf(last - 1)))
            last--;
        var width = 0f;
        for (var i = first; i < last; i++)
            width += AdvanceOf(i, size, spacing);
        width = Math.Max(0, width - spacing);
        if (LineCount == Lines.Length)
            Array.Resize(ref Lines, LineCount * 2);
        Lines[LineCount++] = new TextLine { First = first, End = last, Width = width, EndsParagraph = endsParagraph };
        Width = Math.Max(Width, width);
    }
}
