/*
 * Computes corners, bounds and hit tests for flat rectangles packed into a Vector4, without
 * keeping state. Union, Holds and Overlap expect X <= Z and Y <= W and do not check it; Around
 * returns its result in that order.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Rectangles as left, bottom, right, top.</summary>
internal static class Boxes
{
    /// <summary>
    /// Runs bottom left, top left, top right, bottom right, at depth 0.
    /// </summary>
    public static Vector3[] Corners(Vector4 box) =>
    [
        new(box.X, box.Y, 0),
        new(box.X, box.W, 0),
        new(box.Z, box.W, 0),
        new(box.Z, box.Y, 0),
    ];

    public static Vector3[] Corners(Vector4 box, in Matrix4x4 space)
    {
        var corners = Corners(box);
        for (var i = 0; i < corners.Length; i++)
            corners[i] = Vector3.Transform(corners[i], space);
        return corners;
    }

    /// <summary>The upright rectangle around a box in another space.</summary>
    public static Vector4 Around(Vector4 box, in Matrix4x4 space)
    {
        // All four corners are needed once the space rotates: for the box 0, 0, 1, 1 turned by 45
        // degrees, this diagonal alone would give width 0 instead of about 1.41.
        var a = Vector3.Transform(new Vector3(box.X, box.Y, 0), space);
        var b = Vector3.Transform(new Vector3(box.X, box.W, 0), space);
        var c = Vector3.Transform(new Vector3(box.Z, box.W, 0), space);
        var d = Vector3.Transform(new Vector3(box.Z, box.Y, 0), space);
        var low = Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d));
        var high = Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d));
        return new Vector4(low.X, low.Y, high.X, high.Y);
    }

    public static Vector4 Union(Vector4 a, Vector4 b) =>
        new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.Z, b.Z), Math.Max(a.W, b.W));

    /// <summary>
    /// Points on the edge count as inside.
    /// </summary>
    public static bool Holds(Vector4 box, Vector2 point) =>
        point.X >= box.X && point.X <= box.Z && point.Y >= box.Y && point.Y <= box.W;

    /// <summary>
    /// Strict, so boxes that only share an edge do not overlap: 0..1 and 1..2 give false.
    /// </summary>
    public static bool Overlap(Vector4 a, Vector4 b) => a.X < b.Z && b.X < a.Z && a.Y < b.W && b.Y < a.W;
}
