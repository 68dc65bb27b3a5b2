/*
 * Tests a text field by typing, pressing keys and clicking, then reading the field's text and the
 * label it writes to. The constructor puts the field on a button with the label below it and steps
 * once, so that a test starts with the placeholder showing. Press sends its keys in order and
 * steps once; a modifier is held by a KeyDown before it and stays down until its KeyUp.
 */
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class TextInputTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly TextInput input;
    private readonly Label label;

    public TextInputTests()
    {
        var box = stage.AddButton("name", width: 200, height: 40);
        label = stage.Add<Label>("label", box.Object);
        (label.FontSize, label.Alignment) = (20, Alignment.Left);
        label.SetSize(100, 30);
        input = box.Object.Add<TextInput>();
        input.Placeholder = "Your name";
        stage.Step();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// A limit of 0 is none. In bytes é counts 2 and the dragon 4: with 10, "héllo " takes 7 and
    /// the dragon would make 11, so it stays out whole. In characters the dragon counts 2, so a
    /// limit of 7 stops at 6 and 8 lets it in.
    /// </summary>
    [Theory]
    [InlineData(4, 0, "héll")]
    [InlineData(0, 5, "héll")]
    [InlineData(0, 2, "h")]
    [InlineData(7, 0, "héllo ")]
    [InlineData(8, 0, "héllo 🐉")]
    [InlineData(0, 10, "héllo ")]
    public void Limits_cut_a_text_between_characters(int characters, int bytes, string expected)
    {
        (input.characterLimit, input.byteLimit) = (characters, bytes);
        input.Text = "héllo 🐉!";
        Assert.Equal(expected, input.Text);
        input.Text = "";
        foreach (var part in new[] { "hé", "llo", " ", "🐉", "!" })
            input.Type(part);
        // Typed in parts, a later "!" can still fit after the dragon was refused, so just the
        // start is compared.
        Assert.StartsWith(expected, input.Text);
    }

    [Fact]
    public void Keys_move_select_cut_and_paste()
    {
        var changes = 0;
        input.onChange += () => changes++;
        Assert.Equal("Your name", label.Text);
        stage.Click(0, 0);
        stage.Input.Typed("ab🐉c");
        Press(Key.Left, Key.Backspace);
        Assert.Equal("abc", input.Text);
        stage.Input.KeyDown(Key.LeftShift);
        Press(Key.Home);
        stage.Input.KeyUp(Key.LeftShift);
        Assert.Equal("ab", input.SelectedText);
        stage.Input.KeyDown(Key.LeftControl);
        Press(Key.X, Key.End, Key.V, Key.V);
        // Five changes: the typing, the backspace, the cut and two pastes.
        Assert.Equal(("cabab", "ab", 5), (input.Text, stage.Host.Device.Clipboard, changes));
        // Control is still held, so A selects the whole text.
        Press(Key.A, Key.Delete);
        Assert.Equal("", input.Text);
        stage.Click(300, 300);
        Assert.Equal("Your name", label.Text);
    }

    [Fact]
    public void Tab_leads_through_the_fields_as_they_are_read()
    {
        // Created against the reading order, which goes from higher y to lower and then from left
        // to right.
        foreach (var (name, x, y) in new[] { ("last", 0, -100), ("right", 150, -50), ("left", -50, -50) })
            stage.AddButton(name, x, y, 40, 20).Object.Add<TextInput>();
        stage.Click(0, 0);
        var seen = new List<string>();
        for (var i = 0; i < 4; i++)
        {
            Press(Key.Tab);
            seen.Add(stage.Input.Selected!.Name);
        }
        stage.Input.KeyDown(Key.LeftShift);
        Press(Key.Tab);
        stage.Input.KeyUp(Key.LeftShift);
        Assert.Equal(["left", "right", "last", "name", "last"], [.. seen, stage.Input.Selected!.Name]);
    }

    [Fact]
    public void A_long_text_slides_so_that_the_caret_shows()
    {
        stage.Click(0, 0);
        stage.Input.Typed("a rather long name");
        stage.Step();
        Assert.EndsWith("name", label.Text);
        Assert.True(label.WidthOf(label.Text) <= label.Width);
        Press(Key.Home);
        Assert.StartsWith("a rather", label.Text);
        input.isPassword = true;
        input.Text = "key";
        Assert.Equal("•••", label.Text);
    }

    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            stage.Input.KeyDown(key);
            stage.Input.KeyUp(key);
        }
        stage.Step();
    }
}
