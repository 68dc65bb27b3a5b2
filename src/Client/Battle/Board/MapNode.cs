namespace Runemarch.Client.Battle.Board;

/// <summary>One cell that a search has found. Ordered by distance alone.</summary>
public sealed class MapNode(MapVector position, int distance) : IComparable<MapNode>
{
    /// <summary>The cell; for a large unit, the origin of its footprint there.</summary>
    public MapVector position = position;

    /// <summary>Steps from the start of the search.</summary>
    public int distance = distance;

    /// <summary>The unit may cross this place but not stop on it.</summary>
    public bool isPassOnly;

    public bool isBlock;

    /// <summary>A skill can be used on this cell, or hits it.</summary>
    public bool isSkillUseable;

    /// <summary>A target on this cell would die.</summary>
    public bool isSkillSkull;

    /// <summary>What a computer player thinks of this cell.</summary>
    public int Attackvalue;

    public MapNode(int x, int y, int distance)
        : this(new MapVector(x, y), distance)
    {
    }

    public int CompareTo(MapNode? other) => other is null ? 1 : distance.CompareTo(other.distance);

    public override string ToString() => isPassOnly ? $"{position} - {distance}" : $"{position} = {distance}";
}
