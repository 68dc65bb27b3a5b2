using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>A world rectangle outside which nothing shows, with edges as soft as asked. The default cuts nothing.</summary>
/// <param name="Rectangle">Left, bottom, right, top.</param>
/// <param name="Softness">Width of the fading edge on the left and right, and at the bottom and top; 0 cuts hard.</param>
public readonly record struct Clip(Vector4 Rectangle, Vector2 Softness, bool IsOn)
{
    public Clip(Vector4 rectangle, Vector2 softness = default)
        : this(rectangle, softness, true)
    {
    }

    /// <summary>What both let through; of two soft edges the softer one stays.</summary>
    public Clip And(in Clip other)
    {
        if (!other.IsOn)
            return this;
        if (!IsOn)
            return other;
        var (a, b) = (Rectangle, other.Rectangle);
        return new Clip(
            new Vector4(MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y), MathF.Min(a.Z, b.Z), MathF.Min(a.W, b.W)),
            Vector2.Max(Softness, other.Softness));
    }

    public bool Holds(Vector3 world) =>
        !IsOn || (world.X >= Rectangle.X && world.X <= Rectangle.Z && world.Y >= Rectangle.Y && world.Y <= Rectangle.W);
}
