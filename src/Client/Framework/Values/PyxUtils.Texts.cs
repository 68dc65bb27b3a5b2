using System.Globalization;
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static partial class PyxUtils
{
    private static readonly WorldValue<StringBuilder> _cvSb = new(static () => new StringBuilder());

    /// <summary>The text in double quotes, escaped for a script.</summary>
    public static string EncodeJsString(string s)
    {
        var text = new StringBuilder(s.Length + 2).Append('"');
        foreach (var character in s)
        {
            _ = character switch
            {
                '\b' => text.Append("\\b"),
                '\t' => text.Append("\\t"),
                '\n' => text.Append("\\n"),
                '\f' => text.Append("\\f"),
                '\r' => text.Append("\\r"),
                '"' or '\\' or '\'' => text.Append('\\').Append(character),
                < ' ' or > '\x7F' => text.Append("\\u").Append(((int)character).ToString("X4")),
                _ => text.Append(character),
            };
        }
        return text.Append('"').ToString();
    }

    /// <summary>Turns \u and four hexadecimal digits into the character. Surrogates stay as they are written.</summary>
    public static string ConvertHexStringToUnicode(string textStore)
    {
        const int escapeLength = 6;
        var text = _cvSb.Value.Clear();
        for (var i = 0; i < textStore.Length; i++)
        {
            if (TryReadEscape(textStore.AsSpan(i), out var character))
            {
                text.Append(character);
                i += escapeLength - 1;
            }
            else
            {
                text.Append(textStore[i]);
            }
        }
        return text.ToString();

        static bool TryReadEscape(ReadOnlySpan<char> text, out char character)
        {
            character = default;
            // The length is tested first, so that the indexes and the slice stay in range.
            if (text.Length < escapeLength || text[0] != '\\' || text[1] != 'u' ||
                !ushort.TryParse(text[2..escapeLength], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var code))
                return false;
            character = (char)code;
            return !char.IsSurrogate(character);
        }
    }
}
