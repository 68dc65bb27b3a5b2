using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Runemarch.Engine;

/// <summary>Letters grown by a round brush: many times faster than drawing their stroked outlines, and as smooth.</summary>
internal static class Outline
{
    [ThreadStatic] private static byte[]? buffer;

    /// <param name="shape">One byte of coverage a pixel, with a rim as wide as the reach.</param>
    /// <returns>The widened shape in rows of the same length; good until the next call.</returns>
    public static ReadOnlySpan<byte> Widen(ReadOnlySpan<byte> shape, int row, int width, int height, float reach)
    {
        var length = row * height;
        if (buffer is null || buffer.Length < length)
            buffer = new byte[length];
        var wide = buffer.AsSpan(0, length);
        wide.Clear();
        var far = (int)MathF.Ceiling(reach);
        for (var dy = -far; dy <= far; dy++)
        {
            for (var dx = -far; dx <= far; dx++)
            {
                // The brush's rim covers its pixels in part.
                var weight = Math.Clamp(reach + 1 - MathF.Sqrt(dx * dx + dy * dy), 0, 1);
                if (weight > 0)
                    Stamp(shape, wide, row, width, height, dx, dy, (int)(weight * 256));
            }
        }
        return wide;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Stamp(ReadOnlySpan<byte> shape, Span<byte> wide, int row, int width, int height, int dx, int dy, int weight)
    {
        var count = width - Math.Abs(dx);
        for (var y = Math.Max(0, dy); y < Math.Min(height, height + dy); y++)
        {
            var from = shape.Slice((y - dy) * row + Math.Max(0, -dx), count);
            var to = wide.Slice(y * row + Math.Max(0, dx), count);
            var i = 0;
            if (weight == 256)
            {
                var fromBlocks = MemoryMarshal.Cast<byte, Vector<byte>>(from);
                var toBlocks = MemoryMarshal.Cast<byte, Vector<byte>>(to);
                for (var block = 0; block < toBlocks.Length; block++)
                    toBlocks[block] = Vector.Max(fromBlocks[block], toBlocks[block]);
                i = toBlocks.Length * Vector<byte>.Count;
            }
            for (; i < count; i++)
                to[i] = (byte)Math.Max(to[i], from[i] * weight >> 8);
        }
    }
}
