using System.Collections.Concurrent;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>The cells of a range in their order, and the same as bits.</summary>
internal sealed class CellSet
{
    public readonly MapVector[] Cells;
    public readonly ulong Bits;

    public CellSet(List<MapVector> cells)
    {
        Cells = [.. cells];
        foreach (var cell in Cells)
            Bits |= CellBits.Of(cell);
    }
}

/// <summary>
/// A range shape from everywhere on the board. Geometry is the same in every battle, so each answer is worked out
/// once for the whole program; computer players ask for thousands of them.
/// </summary>
internal sealed class RangeTable
{
    public const int BaseOnly = 1;
    private const int Cells = 64;

    private static readonly ConcurrentDictionary<(int Shape, int Max, int Min, int Volume), RangeTable> tables = new();

    private readonly CellSet?[] known = new CellSet?[Cells * Cells];
    private readonly int shape;
    private readonly int max;
    private readonly int min;
    private readonly int volume;

    // Around a small unit most shapes look the same wherever it stands.
    private readonly bool isRound;

    private RangeTable(int shape, int max, int min, int volume)
    {
        (this.shape, this.max, this.min, this.volume) = (shape, max, min, volume);
        isRound = volume < 2 && shape is not (5 or 11 or 13);
    }

    public static RangeTable Get(int shape, int max, int min, int volume) =>
        tables.GetOrAdd((shape, max, min, volume), static key => new RangeTable(key.Shape, key.Max, key.Min, key.Volume));

    /// <summary>The cells around an aimed cell, for a caster that stands at the origin. Both lie on the board.</summary>
    public CellSet this[MapVector start, MapVector origin]
    {
        get
        {
            if (isRound)
                origin = start;
            ref var set = ref known[start.GetHashCode() * Cells + origin.GetHashCode()];
            return set ?? (set = Find(start, origin));
        }
    }

    private CellSet Find(MapVector start, MapVector origin)
    {
        var cells = new List<MapVector>();
        // Without the direction that it needs a shape is its base alone; a real cast says so in the log.
        RangeShape.Fill(cells, start, origin, volume, HasDirection(start, origin) ? shape : BaseOnly, max, min);
        return new CellSet(cells);
    }

    private bool HasDirection(MapVector start, MapVector origin)
    {
        var dir = new Footprint(origin, volume).DirectionTo(start).magnitude;
        return shape switch
        {
            5 or 13 => dir == 1,
            11 => dir > 0,
            _ => true,
        };
    }
}
