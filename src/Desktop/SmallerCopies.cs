using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>
/// A picture in half its size, a quarter and so on, each behind the one before: what a low window draws from. A graphics card
/// makes them by itself, but without one that takes longer than all else that a picture needs.
/// </summary>
internal static class SmallerCopies
{
    private const uint Even = 0xFEFEFEFE;

    public static int LevelsOf(int width, int height) => 1 + int.Log2(Math.Max(width, height));

    /// <summary>The bytes that they take.</summary>
    public static int LengthOf(int width, int height)
    {
        var length = 0;
        for (var level = 1; level < LevelsOf(width, height); level++)
            length += Half(width, level) * Half(height, level);
        return length * 4;
    }

    /// <param name="pixels">Four bytes each, colours multiplied by alpha, and room for the copies.</param>
    public static void Append(byte[] pixels, int width, int height)
    {
        var rest = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        for (var level = 1; level < LevelsOf(width, height); level++)
        {
            var (wide, high) = (Half(width, level - 1), Half(height, level - 1));
            var smaller = rest[(wide * high)..];
            Shrink(rest, wide, high, smaller);
            rest = smaller;
        }
    }

    private static int Half(int side, int level) => Math.Max(1, side >> level);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Shrink(ReadOnlySpan<uint> from, int wide, int high, Span<uint> to)
    {
        var (width, height) = (Half(wide, 1), Half(high, 1));
        var right = wide > 1 ? 1 : 0;
        for (var y = 0; y < height; y++)
        {
            var upper = from.Slice(2 * y * wide, wide);
            var lower = high > 1 ? from.Slice((2 * y + 1) * wide, wide) : upper;
            var row = to.Slice(y * width, width);
            for (var x = 0; x < row.Length; x++)
                row[x] = Above(Middle(upper[2 * x], lower[2 * x + right]), Middle(upper[2 * x + right], lower[2 * x]));
        }
    }

    /// <summary>Of all four bytes at once, rounded down.</summary>
    private static uint Middle(uint a, uint b) => (a & b) + (((a ^ b) & Even) >> 1);

    /// <summary>The same rounded up, so that pictures don't darken from copy to copy.</summary>
    private static uint Above(uint a, uint b) => (a | b) - (((a ^ b) & Even) >> 1);
}
