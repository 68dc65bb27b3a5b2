/*
 * Turns a text into ciphered, trimmed Base64 and back. Encrypt packs the UTF-8 bytes into 32-bit
 * words, adds their length as a last word, and mixes all words in place under a key of four words.
 * Decrypt goes the same way backwards, then uses the recovered length to judge whether the result
 * can be a text. Both private loops must use the same Rounds and Mix, or nothing can be read back.
 */
using System.Buffers.Binary;
using System.Text;

namespace Runemarch.Client.Framework;

/// <summary>The XXTEA block cipher over texts. It hides a text from a glance, no more.</summary>
public static class Xxtea
{
    private const uint Delta = 0x9E3779B9;

    public static string Encrypt(string data, string key)
    {
        var words = ToWords(Encoding.UTF8.GetBytes(data), withLength: true);
        Encrypt(words, ToKey(key));
        return Base64Kit.trimmed_encode(ToBytes(words));
    }

    /// <summary>The text, or null when the data was not written under this key.</summary>
    public static string? Decrypt(string data, string key)
    {
        // Encrypt writes two whole words at least, so anything shorter or uneven can't be its
        // output.
        if (Base64Kit.trimmed_decode(data) is not { Length: >= 8 } bytes || bytes.Length % sizeof(uint) != 0)
            return null;

        var words = ToWords(bytes, withLength: false);
        Decrypt(words, ToKey(key));
        var length = words[^1];
        var room = (uint)(words.Length - 1) * sizeof(uint);
        // The length must end within the last data word: 5 bytes lie in 8, and 3 are padding. A
        // difference of 4 is allowed for the empty text. The first test also keeps the unsigned
        // subtraction from wrapping.
        return length <= room && room - length <= sizeof(uint)
            ? Encoding.UTF8.GetString(ToBytes(words), 0, (int)length)
            : null;
    }

    private static void Encrypt(uint[] words, uint[] key)
    {
        var last = words.Length - 1;
        var sum = 0u;
        // The words form a ring: the first has the last as its neighbour. From then on this holds
        // the word just written.
        var previous = words[last];
        for (var round = Rounds(words); round > 0; round--)
        {
            sum = unchecked(sum + Delta);
            for (var i = 0; i <= last; i++)
            {
                var next = words[i == last ? 0 : i + 1];
                previous = words[i] = unchecked(words[i] + Mix(sum, previous, next, i, key));
            }
        }
    }

    private static void Decrypt(uint[] words, uint[] key)
    {
        var last = words.Length - 1;
        var next = words[0];
        // Starts at the sum that encryption ended with and steps back to 0; the wrapping product
        // equals the repeated additions.
        for (var sum = unchecked((uint)Rounds(words) * Delta); sum != 0; sum = unchecked(sum - Delta))
        {
            // Runs from the last word to the first, so that each word sees the same neighbours as
            // when it was encrypted.
            for (var i = last; i >= 0; i--)
            {
                var previous = words[i == 0 ? last : i - 1];
                next = words[i] = unchecked(words[i] - Mix(sum, previous, next, i, key));
            }
        }
    }

    /// <summary>
    /// Short data gets more rounds: two words get 32, more than 52 words get 6.
    /// </summary>
    private static int Rounds(uint[] words) => 6 + 52 / words.Length;

    private static uint Mix(uint sum, uint previous, uint next, int position, uint[] key)
    {
        // Shifts bind tighter than &, so this takes two bits of the sum; with the position they
        // choose one of the four key words.
        var choice = sum >> 2 & 3;
        return unchecked(((previous >> 5 ^ next << 2) + (next >> 3 ^ previous << 4))
            ^ ((sum ^ next) + (key[(position & 3) ^ choice] ^ previous)));
    }

    private static uint[] ToKey(string key)
    {
        var bytes = new byte[16];
        var text = Encoding.UTF8.GetBytes(key);
        // Only the first 16 bytes of the key count; a shorter one is filled up with zeros.
        Array.Copy(text, bytes, Math.Min(text.Length, bytes.Length));
        return ToWords(bytes, withLength: false);
    }

    // The cipher needs two words at least; an empty text has its length word and one of padding.
    private static uint[] ToWords(byte[] bytes, bool withLength)
    {
        // Rounds up: 5 bytes need two words, and the length makes it three.
        var count = (bytes.Length + sizeof(uint) - 1) / sizeof(uint);
        var words = new uint[withLength ? Math.Max(2, count + 1) : count];
        // The first byte goes into the lowest bits, which matches the little-endian order in
        // ToBytes.
        for (var i = 0; i < bytes.Length; i++)
            words[i / sizeof(uint)] |= (uint)bytes[i] << 8 * (i % sizeof(uint));
        if (withLength)
            words[^1] = (uint)bytes.Length;
        return words;
    }

    private static byte[] ToBytes(uint[] words)
    {
        var bytes = new byte[words.Length * sizeof(uint)];
        for (var i = 0; i < words.Length; i++)
            BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(i * sizeof(uint)), words[i]);
        return bytes;
    }
}
