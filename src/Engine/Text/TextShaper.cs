/*
 * Cuts text into runs that one font can draw, has HarfBuzz shape them and gathers the results in
 * one growing array, of which only the first Count entries are valid. The public Shape starts
 * afresh at each call and alternates between EndOfRun, which picks the face, and the private
 * Shape, which adds the glyphs. Clusters index the whole text, so a glyph leads back to its
 * character.
 */
using System.Globalization;
using System.Text;
using HarfBuzzSharp;

namespace Runemarch.Engine;

/// <summary>A glyph as its font wants it; lengths in parts of the font's size.</summary>
internal struct ShapedGlyph
{
    public FontFace Face;
    public ushort Glyph;

    /// <summary>The first plain character that it stands for.</summary>
    public int Cluster;
    public float Advance;
    public float X;
    public float Y;
}

/// <summary>Turns characters into glyphs: picks fonts, joins, stacks and kerns.</summary>
internal sealed class TextShaper
{
    [ThreadStatic] private static HarfBuzzSharp.Buffer? buffer;

    public ShapedGlyph[] Glyphs = [];

    public int Count { get; private set; }

    public void Shape(ReadOnlySpan<char> text, FontChain fonts)
    {
        Count = 0;
        var at = 0;
        while (at < text.Length)
        {
            if (text[at] == '\n')
            {
                // A line break is not shaped; it leaves a glyph without advance, so that the
                // layout can find it by its cluster.
                Add(new ShapedGlyph { Face = fonts.First, Cluster = at++ });
                continue;
            }
            var end = EndOfRun(text, at, fonts, out var face);
            Shape(text, at, end, face);
            at = end;
        }
    }

    /// <summary>As far as one font goes: what may belong to any script stays with its neighbours.</summary>
    private static int EndOfRun(ReadOnlySpan<char> text, int from, FontChain fonts, out FontFace face)
    {
        face = null!;
        var at = from;
        while (at < text.Length && text[at] != '\n')
        {
            Rune.DecodeFromUtf16(text[at..], out var rune, out var length);
            // The first rune has no face yet and so takes one, which means a run is at least one
            // rune long and the caller's loop moves on.
            if (!Joins(rune) || face is null || !face.Has(rune.Value))
            {
                var wanted = fonts.FaceOf(rune.Value);
                if (face is not null && wanted != face && !IsInvisible(rune))
                    break;
                face ??= wanted;
            }
            at += length;
        }
        return at;
    }

    private static bool Joins(Rune rune) => Rune.GetUnicodeCategory(rune) is
        UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.SpaceSeparator;

    private static bool IsInvisible(Rune rune) => rune.Value is 0x200B or 0x200C or 0x200D or (>= 0xFE00 and <= 0xFE0F);

    private unsafe void Shape(ReadOnlySpan<char> text, int from, int to, FontFace face)
    {
        var work = buffer ??= new HarfBuzzSharp.Buffer();
        work.ClearContents();
        // Passing the text from its beginning, with an offset, makes clusters count from there
        // instead of from the run.
        work.AddUtf16(text[..to], from, to - from);
        work.GuessSegmentProperties();
        // Overrides the guess, which may be right to left, so clusters don't run backwards through
        // a line.
        work.Direction = Direction.LeftToRight;
        face.Shape(work);
        var infos = work.GetGlyphInfoSpan();
        var places = work.GetGlyphPositionSpan();
        // An advance of 1024 in a font of 2048 units becomes 0.5.
        var em = 1f / face.UnitsPerEm;
        for (var i = 0; i < infos.Length; i++)
        {
            Add(new ShapedGlyph
            {
                Face = face,
                Glyph = (ushort)infos[i].Codepoint,
                Cluster = (int)infos[i].Cluster,
                Advance = places[i].XAdvance * em,
                X = places[i].XOffset * em,
                Y = places[i].YOffset * em,
            });
        }
    }

    private void Add(in ShapedGlyph glyph)
    {
        if (Count == Glyphs.Length)
            Array.Resize(ref Glyphs, Math.Max(16, Count * 2));
        Glyphs[Count++] = glyph;
    }
}
