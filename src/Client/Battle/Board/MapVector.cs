using System.Numerics;

namespace Runemarch.Client.Battle.Board;

/// <summary>A cell of the board, or a step between cells. Negative and outside values are normal.</summary>
public readonly struct MapVector(int x, int y) : IEquatable<MapVector>
{
    public const int MAP_WIDTH = 6;
    public const int MAP_HEIGHT = 8;

    public static readonly MapVector error = new(-1, -1);
    public static readonly MapVector down = new(0, -1);
    public static readonly MapVector left = new(-1, 0);
    public static readonly MapVector right = new(1, 0);
    public static readonly MapVector up = new(0, 1);
    public static readonly MapVector zero = new(0, 0);
    public static readonly MapVector one = new(1, 1);

    /// <summary>Column, 0 (left) to 5.</summary>
    public readonly int x = x;

    /// <summary>Row, 0 (bottom) to 7.</summary>
    public readonly int y = y;

    /// <summary>On the board.</summary>
    public bool isValid => (uint)x < MAP_WIDTH && (uint)y < MAP_HEIGHT;

    public int magnitude => Math.Abs(x) + Math.Abs(y);

    public static implicit operator Vector3(MapVector cell) => new(cell.x, cell.y, 0);

    public static implicit operator Vector2(MapVector cell) => new(cell.x, cell.y);

    public static implicit operator MapVector(Vector3 point) => new(Nearest(point.X), Nearest(point.Y));

    public static implicit operator MapVector(Vector2 point) => new(Nearest(point.X), Nearest(point.Y));

    public static bool operator ==(MapVector a, MapVector b) => a.x == b.x && a.y == b.y;

    public static bool operator !=(MapVector a, MapVector b) => a.x != b.x || a.y != b.y;

    public static MapVector operator +(MapVector a, MapVector b) => new(a.x + b.x, a.y + b.y);

    public static MapVector operator -(MapVector a, MapVector b) => new(a.x - b.x, a.y - b.y);

    public static MapVector operator -(MapVector a) => new(-a.x, -a.y);

    public static MapVector operator *(MapVector a, int factor) => new(a.x * factor, a.y * factor);

    public static MapVector operator *(int factor, MapVector a) => new(a.x * factor, a.y * factor);

    public static MapVector operator /(MapVector a, int divisor) => new(a.x / divisor, a.y / divisor);

    /// <summary>Steps from cell to cell.</summary>
    public static int MoveDistance(MapVector a, MapVector b) => Math.Abs(a.x - b.x) + Math.Abs(a.y - b.y);

    /// <summary>Steps when diagonal ones count as one.</summary>
    public static int LineDistance(MapVector a, MapVector b) => Math.Max(Math.Abs(a.x - b.x), Math.Abs(a.y - b.y));

    public static MapVector LineDirection(MapVector from, MapVector to) =>
        new(Math.Clamp(to.x - from.x, -1, 1), Math.Clamp(to.y - from.y, -1, 1));

    public bool Equals(MapVector other) => this == other;

    public override bool Equals(object? obj) => obj switch
    {
        MapVector cell => this == cell,
        Vector3 point => this == (MapVector)point,
        Vector2 point => this == (MapVector)point,
        _ => false,
    };

    /// <summary>For a cell of the board, its bit in a board bit set.</summary>
    public override int GetHashCode() => x | (y << 3);

    public override string ToString() => $"[{x}, {y}]";

    private static int Nearest(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);
}
