using System.Numerics;

namespace Runemarch.Client.State;

/// <summary>G.711 A-law: a sample in a byte of sign, three bits of exponent and four of mantissa.</summary>
internal static class ALaw
{
    private const int Positive = 0x80;

    /// <summary>Every other bit travels inverted.</summary>
    private const int Inverted = 0x55;

    public static byte Encode(short sample)
    {
        var size = sample >= 0 ? sample : ~sample;
        var exponent = Math.Max(0, BitOperations.Log2((uint)size) - 7);
        var mantissa = size >> (Math.Max(exponent, 1) + 3) & 0xF;
        return (byte)(((sample >= 0 ? Positive : 0) | exponent << 4 | mantissa) ^ Inverted);
    }

    public static short Decode(byte code)
    {
        var bits = code ^ Inverted;
        var exponent = bits >> 4 & 7;
        var middle = (bits & 0xF) << 4 | 8;
        var size = exponent == 0 ? middle : (middle | 0x100) << (exponent - 1);
        return (short)((bits & Positive) != 0 ? size : -size);
    }
}
