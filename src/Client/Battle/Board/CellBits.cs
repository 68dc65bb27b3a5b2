using System.Runtime.CompilerServices;

namespace Runemarch.Client.Battle.Board;

/// <summary>Cells as the bits of one number; those off the board have none.</summary>
internal static class CellBits
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ulong Of(MapVector cell) => cell.isValid ? 1UL << cell.GetHashCode() : 0;

    /// <summary>All cells of a unit that stands here.</summary>
    public static ulong Of(MapVector origin, int volume)
    {
        if (volume < 2)
            return Of(origin);
        var bits = 0UL;
        for (var x = 0; x < volume; x++)
        {
            for (var y = 0; y < volume; y++)
                bits |= Of(new MapVector(origin.x + x, origin.y + y));
        }
        return bits;
    }
}
