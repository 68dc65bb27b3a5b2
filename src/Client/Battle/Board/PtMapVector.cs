using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

/// <summary>A masked cell.</summary>
public struct PtMapVector(int x, int y) : IEquatable<PtMapVector>, IEquatable<MapVector>
{
    public PtInt32 x = x;
    public PtInt32 y = y;

    public readonly int magnitude => Decrypt().magnitude;

    public readonly bool isValid => Decrypt().isValid;

    public static implicit operator PtMapVector(MapVector cell) => new(cell.x, cell.y);

    public static implicit operator MapVector(PtMapVector cell) => cell.Decrypt();

    public static implicit operator Vector3(PtMapVector cell) => new(cell.x, cell.y, 0);

    public static implicit operator Vector2(PtMapVector cell) => new(cell.x, cell.y);

    public static bool operator ==(PtMapVector a, PtMapVector b) => a.Decrypt() == b.Decrypt();

    public static bool operator !=(PtMapVector a, PtMapVector b) => a.Decrypt() != b.Decrypt();

    public static bool operator ==(PtMapVector a, MapVector b) => a.Decrypt() == b;

    public static bool operator !=(PtMapVector a, MapVector b) => a.Decrypt() != b;

    public static bool operator ==(MapVector a, PtMapVector b) => a == b.Decrypt();

    public static bool operator !=(MapVector a, PtMapVector b) => a != b.Decrypt();

    public readonly MapVector Decrypt() => new(x, y);

    public readonly bool Equals(PtMapVector other) => this == other;

    public readonly bool Equals(MapVector other) => this == other;

    public override readonly bool Equals([NotNullWhen(true)] object? obj) => obj switch
    {
        PtMapVector masked => Equals(masked),
        MapVector cell => Equals(cell),
        Vector3 point => Equals((MapVector)point),
        Vector2 point => Equals((MapVector)point),
        _ => false,
    };

    public override readonly int GetHashCode() => Decrypt().GetHashCode();

    public override readonly string ToString() => Decrypt().ToString();
}
