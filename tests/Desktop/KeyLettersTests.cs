using Runemarch.Desktop;
using Xunit;

namespace Runemarch.Tests.Desktop;

public sealed class KeyLettersTests
{
    /// <summary>Each keyboard by its three rows of letters; a blank is a key whose script the game has no keys for.</summary>
    [Theory]
    [InlineData("AZERTYUIOP^$", "QSDFGHJKLMù", "WXCVBN,;:!", "QWEDFBMA", "AZEDFB;Q")]
    [InlineData("QWERTZUIOPÜ+", "ASDFGHJKLÖÄ", "YXCVBNM,.-", "QWEDFBYZ", "QWEDFBZY")]
    [InlineData("',.PYFGCRL/=", "AOEUIDHTNS-", ";QJKXBMWVZ", "QWEDFB", "X,DHYN")]
    [InlineData("            ", "           ", "          ", "QWEDFB", "QWEDFB")]
    public void The_key_that_shows_a_letter_is_the_one_that_works(string upper, string middle, string lower, string letters, string places)
    {
        var signs = new Dictionary<int, char>();
        foreach (var (first, row) in new[] { (0x10, upper), (0x1E, middle), (0x2C, lower) })
        {
            for (var i = 0; i < row.Length; i++)
                signs[first + i] = row[i];
        }
        var keyboard = new KeyLetters(code => signs[code] == ' ' ? 0 : signs[code]);

        Assert.Equal(letters, string.Concat(places.Select(place => (char)keyboard.Of(place))));
        // No second key does the same.
        Assert.All(letters, letter => Assert.Single("QWERTYUIOP[]ASDFGHJKL;'ZXCVBNM,./", place => keyboard.Of(place) == letter));
    }
}
