/*
 * Checks how a label measures, wraps, colours and shrinks its text. AddLabel makes a label of font
 * size 20, and most checks read its size or line count straight after a change, without a step of
 * the stage, because a label has to know its measurements before it is drawn. Only the colours
 * need a step, since they are read from the quads that drawing fills.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class LabelTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    public static TheoryData<TextLanguage, string> Sentences => new()
    {
        { TextLanguage.TraditionalChinese, "戰鬥開始！請選擇一位英雄。" },
        { TextLanguage.English, "The battle begins! Choose a hero." },
        { TextLanguage.Japanese, "戦闘開始！ヒーローを選んでください。" },
        { TextLanguage.SimplifiedChinese, "战斗开始！请选择一位英雄。" },
        { TextLanguage.Korean, "전투 시작! 영웅을 선택하세요." },
        { TextLanguage.Indonesian, "Pertempuran dimulai! Pilih pahlawan." },
        { TextLanguage.Thai, "การต่อสู้เริ่มขึ้นแล้ว! เลือกฮีโร่ที่กล้าหาญ" },
    };

    [Theory]
    [MemberData(nameof(Sentences))]
    public void A_text_has_its_size_at_once_and_every_letter_a_shape(TextLanguage language, string sentence)
    {
        Fonts.Language = language;
        // With the panel asleep nothing is drawn, so the width can't come from a frame.
        stage.Panel.Object.Active = false;
        var label = AddLabel(sentence, Overflow.Grow);
        // The bounds allow 8 to 25 pixels for each UTF-16 unit at font size 20, wide enough for
        // both narrow letters and full-width characters.
        Assert.InRange(label.Width, sentence.Length * 8, sentence.Length * 25);
        foreach (var rune in sentence.EnumerateRunes())
            Assert.True(label.GlyphWidth(rune.Value) > 0 || IsMark(rune), $"{rune} has no shape");

        var one = label.Width;
        label.Text = sentence + sentence;
        Assert.InRange(label.Width, 2 * one - 4, 2 * one + 4);
        label.Overflow = Overflow.GrowHeight;
        // The doubled text is twice "one" wide and gets a little over half of "one" per line. If
        // "one" is 300, that is 600 in lines of 180, so at least 4 lines; a fifth is allowed for
        // room lost at breaks. The height of 1 must grow by itself.
        label.SetSize(one / 2 + 30, 1);
        Assert.InRange(label.LineCount, 4, 5);
        Assert.InRange(label.PrintedSize.X, 1, label.Width);
    }

    /// <summary>
    /// The first row has well-formed marks and "[[", which stands for a single bracket. The second
    /// leaves its colours open. The third holds only malformed marks, which have to stay visible as
    /// plain text.
    /// </summary>
    [Theory]
    [InlineData("[FFBC00]gold[-] [[x] [s]old[/s] [link=2,7]tip[/link]", "gold [x] old tip")]
    [InlineData("[FFBC00]open [00FF00]to the end", "open to the end")]
    [InlineData("[12] [b] [FFBC0] [link=] ] [", "[12] [b] [FFBC0] [link=] ] [")]
    public void Marks_take_no_room(string marked, string plain)
    {
        var label = AddLabel(marked, Overflow.Grow);
        var other = AddLabel(plain, Overflow.Grow);
        other.UsesMarkup = false;
        Assert.Equal(other.Width, label.Width);
        label.UsesMarkup = false;
        // With markup off the marks take room, except in the third row, where both texts are the
        // same.
        Assert.Equal(marked != plain, label.Width > other.Width);
    }

    [Fact]
    public void Colours_are_nested_and_may_stay_open()
    {
        var label = stage.Add<Label>("label");
        var colors = new List<string>();
        // Each letter is a quad of four corners, so every fourth corner gives one letter's colour;
        // the mask drops the topmost byte.
        label.Filled += (_, quads) => colors.AddRange(Enumerable.Range(0, quads.Count / 4).Select(i => $"{quads.Corners[4 * i].Color & 0xFFFFFF:x6}"));
        label.Text = "a[FF0000]b[00FF00]c[-]d[-]e[0000FF]f";
        stage.Step();
        // Red stands in the lowest byte.
        Assert.Equal(["ffffff", "0000ff", "00ff00", "0000ff", "ffffff", "ff0000"], colors);
    }

    [Fact]
    public void A_link_is_found_under_its_letters()
    {
        var label = AddLabel("see [link=2,7]this[/link]", Overflow.Grow);
        Assert.Null(label.LinkAt(label.WorldCorners[0]));
        // A point 0.01 inside the right edge lies on the link's last letter; 0.2 higher is well
        // above the line.
        Assert.Equal("2,7", label.LinkAt(new Vector3(label.WorldCorners[2].X - 0.01f, 0, 0)));
        Assert.Null(label.LinkAt(new Vector3(label.WorldCorners[2].X - 0.01f, 0.2f, 0)));
    }

    [Fact]
    public void Letters_shrink_until_whole_words_fit()
    {
        var label = AddLabel("Extraordinary weapons", Overflow.Shrink);
        label.SetSize(120, 60);
        Assert.InRange(label.FinalFontSize, 12, 19);
        Assert.Equal(2, label.LineCount);
        label.SetSize(400, 60);
        // Given more room, the label returns to its full size of 20 instead of keeping the
        // shrunken one.
        Assert.Equal((20, 1), (label.FinalFontSize, label.LineCount));
        label.Overflow = Overflow.Clamp;
        label.Text = "one\ntwo\nthree\nfour";
        // Four lines of size 20 don't fit into the height of 60 left from before, so the rest is
        // cut off.
        Assert.Equal(2, label.LineCount);
    }

    [Fact]
    public void A_growing_text_tells_those_who_follow_it()
    {
        var label = AddLabel("a", Overflow.Grow);
        var sizes = new List<int>();
        label.SizeChanged += () => sizes.Add(label.Width);
        label.Text = "a longer text";
        // One change of text gives one call, and the new width can already be read during it.
        Assert.Equal([label.Width], sizes);
    }

    private Label AddLabel(string text, Overflow overflow)
    {
        var label = stage.Add<Label>("label");
        label.FontSize = 20;
        label.Overflow = overflow;
        label.Text = text;
        return label;
    }

    /// <summary>
    /// Thai vowel and tone marks sit above or below a letter and may have no width of their own.
    /// </summary>
    private static bool IsMark(System.Text.Rune rune) =>
        System.Text.Rune.GetUnicodeCategory(rune) == System.Globalization.UnicodeCategory.NonSpacingMark;
}
