/*
 * Checks where ScrollLabel.Wrap breaks lines, with each character measured as 10 wide, so that 80
 * holds eight.
 */
using Runemarch.Client.Ui.Kit;
using Xunit;

namespace Runemarch.Tests.Client.Ui.Kit;

public sealed class ScrollLabelTests
{
    /// <summary>
    /// A word of fifteen letters stays whole though too wide, and a comma takes the character
    /// before it to the next line.
    /// </summary>
    [Theory]
    [InlineData("one two three four", "one two |three |four")]
    [InlineData("unbreakableword and", "unbreakableword|and")]
    [InlineData("龍龍龍龍龍龍龍龍龍龍", "龍龍龍龍龍龍龍龍|龍龍")]
    [InlineData("龍龍龍龍龍龍龍龍，龍。", "龍龍龍龍龍龍龍|龍，龍。")]
    [InlineData("龍龍龍龍龍龍龍「龍」", "龍龍龍龍龍龍龍|「龍」")]
    [InlineData("first\n\nthird\n", "first||third|")]
    [InlineData("eight888 x", "eight888|x")]
    public void A_text_breaks_where_its_script_allows(string text, string expected) =>
        Assert.Equal(expected.Split('|'), ScrollLabel.Wrap(text, 80, static (_, _) => 10));
}
