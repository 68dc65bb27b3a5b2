using System.Runtime.CompilerServices;

namespace Runemarch.Client.Battle.Board;

/// <summary>The square of cells that a unit covers: its lowest column and row, and the length of its side.</summary>
internal readonly struct Footprint(MapVector origin, int volume)
{
    private readonly int x = origin.x;
    private readonly int y = origin.y;
    private readonly int volume = volume;

    public bool Covers(MapVector cell) => Touches(x, volume, cell.x, 1) && Touches(y, volume, cell.y, 1);

    public bool Overlaps(Footprint other) => Touches(x, volume, other.x, other.volume) && Touches(y, volume, other.y, other.volume);

    /// <summary>Steps from a cell to the nearest cell of the square.</summary>
    public int StepsTo(MapVector cell) => Gap(x, volume, cell.x, 1) + Gap(y, volume, cell.y, 1);

    public int StepsTo(Footprint other) => Gap(x, volume, other.x, other.volume) + Gap(y, volume, other.y, other.volume);

    public int SightTo(Footprint other) => Math.Max(Gap(x, volume, other.x, other.volume), Gap(y, volume, other.y, other.volume));

    public MapVector DirectionTo(MapVector cell) => DirectionTo(new Footprint(cell, 1));

    public MapVector DirectionTo(Footprint other) => new(Side(x, volume, other.x, other.volume), Side(y, volume, other.y, other.volume));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Touches(int a, int aLength, int b, int bLength) => b < a + aLength && a < b + bLength;

    // Along one axis: 0 when the ranges overlap, 1 when they touch.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static int Gap(int a, int aLength, int b, int bLength) => Math.Max(0, Math.Max(b - (a + aLength - 1), a - (b + bLength - 1)));

    private static int Side(int a, int aLength, int b, int bLength) => b + bLength <= a ? -1 : b >= a + aLength ? 1 : 0;
}
