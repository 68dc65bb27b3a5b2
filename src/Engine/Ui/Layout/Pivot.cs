using System.Numerics;

namespace Runemarch.Engine;

/// <summary>The point of a widget's box that lies on its object.</summary>
public enum Pivot
{
    TopLeft = 0,
    Top = 1,
    TopRight = 2,
    Left = 3,
    Center = 4,
    Right = 5,
    BottomLeft = 6,
    Bottom = 7,
    BottomRight = 8,
}

public static class Pivots
{
    /// <summary>Where it lies in the box, 0..1 from the bottom left.</summary>
    public static Vector2 Offset(this Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);
}
