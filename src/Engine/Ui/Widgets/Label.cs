using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public enum Overflow
{
    /// <summary>The box stays and the rest is cut.</summary>
    Clamp,
    /// <summary>The box follows the text.</summary>
    Grow,
    /// <summary>The width stays, the height follows the text.</summary>
    GrowHeight,
    /// <summary>The letters become smaller until all fits.</summary>
    Shrink,
}

public enum Alignment
{
    /// <summary>As the pivot says.</summary>
    Automatic,
    Left,
    Center,
    Right,
    Justified,
}

public enum TextEffect
{
    None,
    Shadow,
    Outline,
}

/// <summary>A text. Its size is right as soon as text, font or box are set, shown or not.</summary>
public partial class Label : Widget
{
    private const int SmallestFont = 6;

    private readonly TextLayout layout = new();
    private TextLayout? ruler;
    private bool isStale = true;
    private int fontVersion;
    private int finalFontSize;

    [Saved] private string text = "";
    [Saved] private int fontSize = 24;
    [Saved] private bool bold = true;
    [Saved] private bool markup = true;
    [Saved] private TextLanguage? language;
    [Saved] private Overflow overflow = Overflow.Shrink;
    [Saved] private Alignment alignment;
    [Saved] private int letterSpacing;
    [Saved] private int lineSpacing;
    [Saved] private int maxLines;
    [Saved] private TextEffect effect;
    [Saved] private Color effectColor = Color.Black;
    [Saved] private Vector2 effectDistance = Vector2.One;
    [Saved] private bool hasGradient;
    [Saved] private Color gradientTop = Color.White;
    [Saved] private Color gradientBottom = new(0.7f, 0.7f, 0.7f);

    public string Text
    {
        get => text;
        set => Change(ref text, value ?? "");
    }

    public int FontSize
    {
        get => fontSize;
        set => Change(ref fontSize, Math.Clamp(value, 1, 1000));
    }

    /// <summary>Of the letters as they are drawn, after shrinking.</summary>
    public int FinalFontSize
    {
        get
        {
            Arrange();
            return finalFontSize;
        }
    }

    public bool Bold
    {
        get => bold;
        set => Change(ref bold, value);
    }

    /// <summary>Set for a text that isn't in the game's language: the name of another one, say.</summary>
    public TextLanguage? Language
    {
        get => language;
        set => Change(ref language, value);
    }

    /// <summary>False shows marks as text: for everything that a person typed.</summary>
    public bool UsesMarkup
    {
        get => markup;
        set => Change(ref markup, value);
    }

    public Overflow Overflow
    {
        get => overflow;
        set => Change(ref overflow, value);
    }

    public Alignment Alignment
    {
        get => alignment;
        set => Change(ref alignment, value);
    }

    public int LetterSpacing
    {
        get => letterSpacing;
        set => Change(ref letterSpacing, value);
    }

    /// <summary>Added between lines.</summary>
    public int LineSpacing
    {
        get => lineSpacing;
        set => Change(ref lineSpacing, value);
    }

    /// <summary>0 for any number.</summary>
    public int MaxLines
    {
        get => maxLines;
        set => Change(ref maxLines, value);
    }

    public TextEffect Effect
    {
        get => effect;
        set => Paint(ref effect, value);
    }

    public Color EffectColor
    {
        get => effectColor;
        set => Paint(ref effectColor, value);
    }

    /// <summary>How far the outline reaches, or where the shadow lies: right and down.</summary>
    public Vector2 EffectDistance
    {
        get => effectDistance;
        set => Paint(ref effectDistance, value);
    }

    public bool HasGradient
    {
        get => hasGradient;
        set => Paint(ref hasGradient, value);
    }

    public Color GradientTop
    {
        get => gradientTop;
        set => Paint(ref gradientTop, value);
    }

    public Color GradientBottom
    {
        get => gradientBottom;
        set => Paint(ref gradientBottom, value);
    }

    public override int Width
    {
        get
        {
            Arrange();
            return base.Width;
        }
        set => base.Width = value;
    }

    public override int Height
    {
        get
        {
            Arrange();
            return base.Height;
        }
        set => base.Height = value;
    }

    /// <summary>Of what is drawn, without the rest of the box.</summary>
    public Vector2 PrintedSize
    {
        get
        {
            Arrange();
            return new Vector2(MathF.Ceiling(layout.Width), TextHeight(finalFontSize, layout.LineCount));
        }
    }

    public int LineCount
    {
        get
        {
            Arrange();
            return layout.LineCount;
        }
    }

    /// <summary>From line to line.</summary>
    public float LineHeight => LineHeightOf(FinalFontSize);

    /// <summary>Room between two lines, what the font itself leaves included.</summary>
    public float EffectiveLineSpacing => LineHeight - FinalFontSize;

    protected internal override Material? Material => text.Length == 0 && caret < 0 ? null : GlyphAtlas.Current.Material;

    /// <summary>Width of a character at the label's size, with its kerning after another one; 0 when no font has it.</summary>
    public float GlyphWidth(int character, int before = 0)
    {
        return Chain.FaceOf(character).WidthOf(character, before) * FinalFontSize;
    }

    /// <summary>Whether a line may end between two characters.</summary>
    public static bool MayBreak(char before, char next) => TextLayout.CanBreak(before, next);

    /// <summary>Width that a text would take in one line, in this label's letters.</summary>
    public float WidthOf(ReadOnlySpan<char> other)
    {
        ruler ??= new TextLayout();
        ruler.Read(other.ToString(), false, Chain);
        ruler.Wrap(FinalFontSize, letterSpacing, float.PositiveInfinity);
        return ruler.FullWidth(FinalFontSize, letterSpacing);
    }

    /// <summary>What a person typed, to be put into a text with marks: it shows as it stands.</summary>
    public static string Literally(string typed) => typed.Replace("[", "[[").Replace("\\", "\\[/link]");

    public override void MarkChanged()
    {
        isStale = true;
        base.MarkChanged();
        // Those who follow the size hear of it now, not when somebody asks.
        if (overflow is Overflow.Grow or Overflow.GrowHeight && HasSizeFollowers)
            Arrange();
    }

    /// <summary>For what changes the look and not the place of letters.</summary>
    private void Paint<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        IsChanged = true;
    }

    private FontChain Chain => FontChain.Of(language ?? Fonts.Language, bold);

    private float LineHeightOf(int size) => MathF.Ceiling(size * 1.25f) + lineSpacing;

    /// <summary>From the top of the first line's letters to the bottom of the last one's.</summary>
    private float TextHeight(int size, int lines) => lines == 0 ? 0 : LineHeightOf(size) * (lines - 1) + size;

    private void Arrange()
    {
        var version = Fonts.Version;
        if (!isStale && fontVersion == version)
            return;
        isStale = false;
        fontVersion = version;
        IsChanged = true;
        layout.Read(text, markup, Chain);
        finalFontSize = fontSize;
        switch (overflow)
        {
            case Overflow.Grow:
                Wrap(float.PositiveInfinity);
                TakeSize(Even(layout.Width), BoxHeight());
                break;
            case Overflow.GrowHeight:
                Wrap(base.Width);
                TakeSize(base.Width, BoxHeight());
                break;
            case Overflow.Shrink:
                Shrink(base.Width, base.Height);
                break;
            case Overflow.Clamp when IsOneLine:
                Wrap(float.PositiveInfinity);
                layout.CutWidth(finalFontSize, letterSpacing, base.Width);
                break;
            default:
                Wrap(base.Width);
                layout.CutLines(LinesThatFit(base.Height));
                break;
        }
    }

    private void Wrap(float room)
    {
        layout.Wrap(finalFontSize, letterSpacing, room);
        Balance(room);
        if (maxLines > 0)
            layout.CutLines(maxLines);
    }

    /// <summary>Centred lines are made alike, so that no single word is left for the last one.</summary>
    private void Balance(float room)
    {
        var lines = layout.LineCount;
        if (lines < 2 || layout.HasSplitWord || float.IsInfinity(room) || !IsCentered)
            return;
        var (low, high) = (layout.Width / 2, layout.Width);
        while (high - low > finalFontSize / 4f)
        {
            var middle = (low + high) / 2;
            layout.Wrap(finalFontSize, letterSpacing, middle);
            if (layout.LineCount > lines || layout.HasSplitWord)
                low = middle;
            else
                high = middle;
        }
        layout.Wrap(finalFontSize, letterSpacing, high);
    }

    private bool IsCentered => alignment == Alignment.Center || (alignment == Alignment.Automatic && PivotOffset.X == 0.5f);

    private int BoxHeight() => (int)MathF.Ceiling(LineHeightOf(finalFontSize) * Math.Max(1, layout.LineCount) - lineSpacing);

    /// <summary>A middle on a whole unit keeps letters sharp.</summary>
    private static int Even(float width) => ((int)MathF.Ceiling(width) + 1) / 2 * 2;

    private int LinesThatFit(float height)
    {
        var lines = 1;
        while (lines < layout.LineCount && TextHeight(finalFontSize, lines + 1) <= height)
            lines++;
        return lines;
    }

    /// <summary>The largest size at which all lines fit and no word is split.</summary>
    private void Shrink(float width, float height)
    {
        if (Fits(fontSize, width, height))
        {
            Balance(width);
            return;
        }
        var (low, high) = (Math.Min(SmallestFont, fontSize), fontSize);
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (Fits(middle, width, height))
                low = middle;
            else
                high = middle;
        }
        if (Fits(low, width, height))
            Balance(width);
        else
            layout.CutLines(LinesThatFit(height));
    }

    private bool Fits(int size, float width, float height)
    {
        finalFontSize = size;
        layout.Wrap(size, letterSpacing, width);
        return !layout.HasSplitWord && (maxLines == 0 || layout.LineCount <= maxLines) && (layout.LineCount <= 1 || TextHeight(size, layout.LineCount) <= height)
            && (size <= height || size <= SmallestFont);
    }
}
