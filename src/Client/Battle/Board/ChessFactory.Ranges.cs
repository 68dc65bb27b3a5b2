using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

public sealed partial class ChessFactory
{
    private const int UsualRange = 24;

    /// <summary>
    /// The cells of a range shape around an aimed cell. Some shapes point from the caster's cells (their lowest corner
    /// and the length of their side) toward it.
    /// </summary>
    public List<MapVector> FindAttackPosition(MapVector start, MapVector origin, int volume, int rangeType, int maxRange, int minRange)
    {
        var cells = new List<MapVector>(UsualRange);
        FindAttackPosition(cells, start, origin, volume, rangeType, maxRange, minRange);
        return cells;
    }

    /// <summary>The same, added to a list that the caller keeps.</summary>
    public void FindAttackPosition(List<MapVector> cells, MapVector start, MapVector origin, int volume, int rangeType, int maxRange, int minRange) =>
        RangeShape.Fill(cells, start, origin, volume, rangeType, maxRange, minRange);

    /// <summary>The shapes that need no direction.</summary>
    public List<MapVector> FindAttackPosition(MapVector start, int volume, int rangeType, int maxRange, int minRange)
    {
        if (rangeType is not (1 or 5 or 11 or 13))
            return FindAttackPosition(start, start, volume, rangeType, maxRange, minRange);
        Log.Error("invalid range type.");
        return minRange < 1 && start.isValid ? [start] : [];
    }
}
