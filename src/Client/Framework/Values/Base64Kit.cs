/*
 * Converts bytes to Base64 text and back in three spellings, each built on the one before: the
 * standard one, one with '-' and '_' for '+' and '/', and that one without its '=' padding.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Base64 in its standard form, and in the one that may stand in an address.</summary>
public static class Base64Kit
{
    public static string encode(byte[] input) => Convert.ToBase64String(input);

    public static byte[] decode(string input) => Convert.FromBase64String(input);

    public static string urlsafe_encode(byte[] bytes) => encode(bytes).Replace('+', '-').Replace('/', '_');

    public static byte[] urlsafe_decode(string UrlEncoded) => decode(ToStandard(UrlEncoded));

    public static string trimmed_encode(byte[] bytes) => urlsafe_encode(bytes).TrimEnd('=');

    /// <summary>The bytes, or null when the text is no Base64.</summary>
    public static byte[]? trimmed_decode(string UrlEncoded)
    {
        // Stands outside the try so that the log can show how far the text got; it is still empty
        // when the input was null.
        var base64EncodedText = "";
        try
        {
            base64EncodedText = ToStandard(UrlEncoded).TrimEnd();
            // Rounds the length up to a multiple of four: 6 characters give (6 + 3) / 4 * 4 = 8,
            // so two '=' are added, while 8 stay 8.
            base64EncodedText = base64EncodedText.PadRight((base64EncodedText.Length + 3) / 4 * 4, '=');
            return decode(base64EncodedText);
        }
        catch (Exception e) when (e is FormatException or NullReferenceException)
        {
            Log.Error("e = {0}, UrlEncoded = {1}, base64EncodedText = {2}", e.Message, UrlEncoded, base64EncodedText);
            return null;
        }
    }

    private static string ToStandard(string text) => text.Replace('-', '+').Replace('_', '/');
}
