/*
 * Keeps a line's points and, at each Draw, has Ribbon build a strip from them that faces the
 * asking camera; fewer than two points show nothing.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Runemarch.Engine.Drawing;

/// <summary>A line through points in the world that always shows its width.</summary>
public sealed class LineRenderer : MaterialRenderer
{
    public float StartWidth = 1;

    public float EndWidth = 1;

    public Color StartColor = Color.White;

    public Color EndColor = Color.White;

    private readonly List<Vector3> points = [];
    private readonly Geometry geometry = new();

    /// <summary>New points lie anywhere until they are set.</summary>
    public int PointCount
    {
        get => points.Count;
        set => CollectionsMarshal.SetCount(points, value);
    }

    /// <summary>
    /// Looks straight into the list: don't hold it while PointCount changes.
    /// </summary>
    public ReadOnlySpan<Vector3> Points => CollectionsMarshal.AsSpan(points);

    public void SetPoint(int index, Vector3 place) => points[index] = place;

    public void SetColors(Color start, Color end) => (StartColor, EndColor) = (start, end);

    protected internal override void Draw(DrawList list, Camera camera)
    {
        if (points.Count < 2)
            return;
        // Built anew for each camera, as the sides depend on its Forward. Corners are kept
        // relative to the first point, and the translation below puts them back.
        Ribbon.Fill(geometry, Points, camera.Object.Forward, points[0], StartWidth, EndWidth, StartColor, EndColor);
        Add(list, geometry, Matrix4x4.CreateTranslation(points[0]));
    }
}
