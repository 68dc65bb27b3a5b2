/*
 * Wraps a text in five comma-separated fields and encodes the whole as trimmed Base64. The fields
 * are a drawn number, the text in Base64, a second drawn number, the key encrypted under that
 * number, and a check number. decrypt takes them apart in the same order and gives the text back
 * only when the key and the sum agree.
 */
using System.Globalization;
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Wraps a text with a check that only the holder of the same key can read past.</summary>
public static class QuHash
{
    private const int Total = 74093;

    public static string encrypt(string s, string key)
    {
        var r1 = PyxRandom.Randrange(0, 1000);
        var r2 = PyxRandom.Randrange(0, 1000);
        // No field can contain a comma, so Split finds five again. With r1 = 100 and r2 = 200 the
        // last is 73793, and the three add up to Total.
        var text = string.Join(',',
            r1,
            Base64Kit.encode(Encoding.UTF8.GetBytes(s)),
            r2,
            Xxtea.Encrypt(key, r2.ToString(CultureInfo.InvariantCulture)),
            Total - r1 - r2);
        return Base64Kit.trimmed_encode(Encoding.UTF8.GetBytes(text));
    }

    /// <summary>The text, or the empty text when it was not wrapped under this key.</summary>
    public static string decrypt(string s, string key)
    {
        // Text that is no Base64 becomes an empty array, which splits into one field and ends as
        // NG1.
        var fields = Encoding.UTF8.GetString(Base64Kit.trimmed_decode(s) ?? []).Split(',');
        if (fields.Length != 5)
            return Refuse("NG1");
        if (!TryRead(fields[0], out var r1) || !TryRead(fields[2], out var r2) || !TryRead(fields[4], out var r3))
            return "";
        if (Xxtea.Decrypt(fields[3], r2.ToString(CultureInfo.InvariantCulture)) != key)
            return Refuse("NG2");
        if (unchecked(r1 + r2 + r3) != Total)
            return Refuse("NG3");
        // A wrapped empty text gives the same result as a refusal.
        return Encoding.UTF8.GetString(Base64Kit.trimmed_decode(fields[1]) ?? []);
    }

    private static bool TryRead(string field, out int value) =>
        int.TryParse(field, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value);

    private static string Refuse(string reason)
    {
        Log.Error(reason);
        return "";
    }
}
