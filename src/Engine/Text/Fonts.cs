using System.Collections.Concurrent;

namespace Runemarch.Engine;

public enum TextLanguage
{
    TraditionalChinese,
    English,
    Japanese,
    SimplifiedChinese,
    Korean,
    Indonesian,
    Thai,
}

/// <summary>The language that texts are written in: it decides which shapes shared characters take.</summary>
public static class Fonts
{
    private sealed class Choice
    {
        public TextLanguage Language = TextLanguage.English;
        public int Version;
    }

    private static readonly WorldValue<Choice> choice = new(static () => new Choice());

    public static TextLanguage Language
    {
        get => World.CurrentOrNull is null ? TextLanguage.English : choice.Value.Language;
        set
        {
            if (choice.Value.Language == value)
                return;
            choice.Value.Language = value;
            choice.Value.Version++;
        }
    }

    /// <summary>Changes with the language, so that texts know that they must be laid out again.</summary>
    internal static int Version => World.CurrentOrNull is null ? 0 : choice.Value.Version;
}

/// <summary>Fonts in the order in which they are asked for a character.</summary>
internal sealed class FontChain
{
    // The families of the usual systems: free ones first, then what Windows and macOS bring.
    private static readonly string[] traditional = ["Noto Sans CJK TC", "Microsoft JhengHei", "PingFang TC"];
    private static readonly string[] simplified = ["Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC"];
    private static readonly string[] japanese = ["Noto Sans CJK JP", "Yu Gothic", "Hiragino Sans"];
    private static readonly string[] korean = ["Noto Sans CJK KR", "Malgun Gothic", "Apple SD Gothic Neo"];
    private static readonly string[] thai = ["Garuda", "Loma", "Noto Sans Thai", "Leelawadee UI", "Thonburi"];
    private static readonly string[] rest = ["DejaVu Sans", "Segoe UI", "Helvetica"];

    // Glyphs are drawn as outlines, which fonts of coloured emoji lack.
    private static readonly string[] emoji = ["Symbola", "Segoe UI Symbol", "Apple Symbols"];

    private static readonly ConcurrentDictionary<(TextLanguage, bool), FontChain> known = new();

    private readonly FontFace[] faces;
    private readonly bool bold;
    private readonly ConcurrentDictionary<int, FontFace> faceOf = new();

    private FontChain(TextLanguage language, bool bold)
    {
        this.bold = bold;
        var found = new List<FontFace>();
        foreach (var family in Families(language))
        {
            if (FontFace.Find(family, bold) is { } face)
                found.Add(face);
        }
        if (found.Count == 0 && FontFace.FindFor('A', bold) is { } any)
            found.Add(any);
        faces = found.Count > 0 ? [.. found] : throw new InvalidOperationException("This system has no fonts: install fonts-noto-cjk and fonts-thai-tlwg.");
    }

    public FontFace First => faces[0];

    public static FontChain Of(TextLanguage language, bool bold) =>
        known.GetOrAdd((language, bold), static key => new FontChain(key.Item1, key.Item2));

    /// <summary>The font that shows a character; one that lacks it too when none has it.</summary>
    public FontFace FaceOf(int codePoint)
    {
        if (faceOf.TryGetValue(codePoint, out var known))
            return known;
        foreach (var face in faces)
        {
            if (face.Has(codePoint))
                return faceOf[codePoint] = face;
        }
        return faceOf[codePoint] = FontFace.FindFor(codePoint, bold) ?? First;
    }

    private static IEnumerable<string> Families(TextLanguage language)
    {
        string[][] order = language switch
        {
            TextLanguage.SimplifiedChinese => [simplified, traditional, japanese, korean],
            TextLanguage.Japanese => [japanese, traditional, simplified, korean],
            TextLanguage.Korean => [korean, traditional, simplified, japanese],
            _ => [traditional, simplified, japanese, korean],
        };
        return order.SelectMany(static families => families).Concat(thai).Concat(rest).Concat(emoji);
    }
}

public static class SystemFonts
{
    /// <summary>They are found once for the process. On another thread this spares the first label the wait.</summary>
    public static void Find()
    {
        FontChain.Of(default, bold: true);
        FontChain.Of(default, bold: false);
    }
}
