using System.Globalization;

namespace Runemarch.Client.Framework;

public static class StringKit
{
    /// <summary>Plain digits, whatever the machine's language.</summary>
    public static string ToText(this int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Characters with the codes 1 to 127.</summary>
    public static string random_string(int length) =>
        string.Create(length, 0, static (text, _) =>
        {
            for (var i = 0; i < text.Length; i++)
                text[i] = (char)PyxRandom.Randrange(1, 128);
        });
}
