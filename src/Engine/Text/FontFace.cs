using System.Collections.Concurrent;
using HarfBuzzSharp;
using SkiaSharp;

namespace Runemarch.Engine;

/// <summary>One font of the system: shapes text and gives outlines. It never changes, so all games of a process share it.</summary>
internal sealed class FontFace
{
    private static readonly ConcurrentDictionary<(string, bool), FontFace?> known = new();

    private readonly Font shaper;

    private FontFace(SKTypeface typeface)
    {
        Typeface = typeface;
        UnitsPerEm = Math.Max(1, typeface.UnitsPerEm);
        // Tables are fetched one by one: a collection for all of East Asia is never read whole.
        using var face = new Face((_, tag) => ReadTable(typeface, tag));
        face.UnitsPerEm = UnitsPerEm;
        shaper = new Font(face);
        shaper.SetScale(UnitsPerEm, UnitsPerEm);
        shaper.SetFunctionsOpenType();
    }

    public SKTypeface Typeface { get; }

    public int UnitsPerEm { get; }

    /// <summary>The font of a family, or null when the system has none of that name.</summary>
    public static FontFace? Find(string family, bool bold) => known.GetOrAdd((family, bold), static key =>
    {
        var style = key.Item2 ? SKFontStyle.Bold : SKFontStyle.Normal;
        var typeface = SKFontManager.Default.MatchFamily(key.Item1, style);
        return typeface is not null && string.Equals(typeface.FamilyName, key.Item1, StringComparison.OrdinalIgnoreCase)
            ? new FontFace(typeface)
            : null;
    });

    /// <summary>Any font of the system with this character.</summary>
    public static FontFace? FindFor(int codePoint, bool bold)
    {
        var style = bold ? SKFontStyle.Bold : SKFontStyle.Normal;
        var typeface = SKFontManager.Default.MatchCharacter(null, style, null, codePoint);
        return typeface is null ? null : known.GetOrAdd((typeface.FamilyName, bold), _ => new FontFace(typeface));
    }

    public bool Has(int codePoint) => shaper.TryGetNominalGlyph((uint)codePoint, out var glyph) && glyph != 0;

    /// <summary>Width of a character in parts of the font's size, with its kerning after another one; 0 when the font lacks it.</summary>
    public float WidthOf(int codePoint, int before)
    {
        if (!shaper.TryGetNominalGlyph((uint)codePoint, out var glyph) || glyph == 0)
            return 0;
        var width = shaper.GetHorizontalGlyphAdvance(glyph);
        if (before > 0 && shaper.TryGetNominalGlyph((uint)before, out var previous))
            width += shaper.GetHorizontalGlyphKerning(previous, glyph);
        return (float)width / UnitsPerEm;
    }

    public void Shape(HarfBuzzSharp.Buffer buffer) => shaper.Shape(buffer);

    private static Blob ReadTable(SKTypeface typeface, Tag tag)
    {
        if (!typeface.TryGetTableData(tag, out var data))
            return Blob.Empty;
        var pinned = System.Runtime.InteropServices.GCHandle.Alloc(data, System.Runtime.InteropServices.GCHandleType.Pinned);
        return new Blob(pinned.AddrOfPinnedObject(), data.Length, MemoryMode.ReadOnly, pinned.Free);
    }
}
