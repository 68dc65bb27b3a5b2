using System.Security.Cryptography;
using System.Text;

namespace Runemarch.Client.Framework;

public static class SimpleMd5
{
    /// <summary>The MD5 digest of a text in lower-case hexadecimal. Not for secrets.</summary>
    public static string Convert(string input) =>
        System.Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(input)));
}
