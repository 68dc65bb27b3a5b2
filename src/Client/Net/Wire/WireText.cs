using System.Text;

namespace Runemarch.Client.Net;

/// <summary>Rules of text that the codecs share.</summary>
public static class WireText
{
    /// <summary>The longest start of a text whose UTF-8 form has at most that many bytes.</summary>
    public static string Fit(string? text, int maxBytes)
    {
        if (string.IsNullOrEmpty(text))
            return "";
        if (text.Length * 3L <= maxBytes || Encoding.UTF8.GetByteCount(text) <= maxBytes)
            return text;
        var bytes = 0;
        var end = 0;
        foreach (var rune in text.EnumerateRunes())
        {
            bytes += rune.Utf8SequenceLength;
            if (bytes > maxBytes)
                break;
            end += rune.Utf16SequenceLength;
        }
        return text[..end];
    }

    /// <summary>Text of a field of fixed size: what stands before the first zero byte.</summary>
    public static string BeforeZero(ReadOnlySpan<byte> bytes, Encoding encoding)
    {
        var end = bytes.IndexOf((byte)0);
        return encoding.GetString(end < 0 ? bytes : bytes[..end]);
    }
}
