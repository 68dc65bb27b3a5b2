using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>Builds strips along points that turn their flat side to a camera.</summary>
internal static class Ribbon
{
    /// <summary>Fills geometry with a strip; u runs from 0 at the first point to 1 at the last.</summary>
    public static void Fill(Geometry geometry, ReadOnlySpan<Vector3> points, Vector3 forward, Vector3 origin,
        float startWidth, float endWidth, Color start, Color end)
    {
        geometry.Clear();
        if (points.Length < 2)
            return;
        for (var i = 0; i < points.Length; i++)
        {
            var along = points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)];
            var side = Vector3.Cross(forward, along);
            var part = i / (float)(points.Length - 1);
            var half = (startWidth + (endWidth - startWidth) * part) / 2;
            side = side.LengthSquared() < 1e-12f ? Vector3.Zero : Vector3.Normalize(side) * half;
            var (a, b) = (points[i] - side - origin, points[i] + side - origin);
            var color = Color.Lerp(start, end, part).Bits;
            geometry.Add(new Vertex(a.X, a.Y, a.Z, part, 1, color));
            geometry.Add(new Vertex(b.X, b.Y, b.Z, part, 0, color));
            if (i == 0)
                continue;
            geometry.AddTriangle(2 * i - 2, 2 * i - 1, 2 * i);
            geometry.AddTriangle(2 * i, 2 * i - 1, 2 * i + 1);
        }
    }
}
