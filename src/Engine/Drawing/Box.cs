/*
 * Computes bounds by folding points into a running minimum and maximum, from vertices or from
 * another box's transformed corners.
 */
using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>A box along the axes, from its lowest to its highest corner.</summary>
public readonly record struct Box(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => Max - Min;

    public static Box Around(ReadOnlySpan<Vertex> vertices)
    {
        // Without this, an empty span would return the infinite start values, with Min above Max.
        if (vertices.IsEmpty)
            return default;
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (ref readonly var vertex in vertices)
        {
            var point = new Vector3(vertex.X, vertex.Y, vertex.Z);
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return new Box(min, max);
    }

    /// <summary>The box around this one's corners after a turn, a scaling and a move.</summary>
    public Box In(in Matrix4x4 space)
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        for (var i = 0; i < 8; i++)
        {
            // Bits 0, 1 and 2 of i choose X, Y and Z: 5 gives Max.X, Min.Y, Max.Z. A turn can make
            // any corner the extreme, so all eight are tried.
            var corner = new Vector3((i & 1) == 0 ? Min.X : Max.X, (i & 2) == 0 ? Min.Y : Max.Y, (i & 4) == 0 ? Min.Z : Max.Z);
            var point = Vector3.Transform(corner, space);
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return new Box(min, max);
    }

    /// <summary>
    /// The union, not the overlap. A default box counts as a point at the origin and stretches the
    /// result to there.
    /// </summary>
    public Box And(in Box other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));
}
