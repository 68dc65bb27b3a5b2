using System.Text;

namespace Runemarch.Desktop;

internal static class NativeText
{
    /// <summary>Ends in a zero, as native code wants it.</summary>
    public static byte[] Of(string text) => Encoding.UTF8.GetBytes(text + '\0');
}
