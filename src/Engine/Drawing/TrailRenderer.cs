/*
 * Keeps a list of places the object has passed, each with the time at which it expires, and draws
 * them as one ribbon. OnLayout drops expired places and adds new ones, and Draw turns what is left
 * into geometry. Both lists run from oldest to newest and must change together, since one index
 * stands for the same place in each.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Runemarch.Engine.Drawing;

/// <summary>A ribbon along the way that its object has gone.</summary>
public sealed class TrailRenderer : MaterialRenderer
{
    public float StartWidth = 1;

    public float EndWidth;

    public Color StartColor = Color.White;

    public Color EndColor = new(1, 1, 1, 0);

    /// <summary>Seconds that a place stays in the trail.</summary>
    public float Lifetime = 1;

    /// <summary>Way between two places that are kept.</summary>
    public float LeastDistance = 0.05f;

    private readonly List<Vector3> points = [];
    private readonly List<double> ends = [];
    private readonly Geometry geometry = new();

    public override Box Bounds
    {
        get
        {
            var box = base.Bounds;
            foreach (var point in points)
                box = box.And(new Box(point, point));
            return box;
        }
    }

    public void Clear()
    {
        points.Clear();
        ends.Clear();
    }

    protected internal override void OnDisabled() => Clear();

    protected internal override void OnLayout()
    {
        var now = Time.Now;
        var gone = 0;
        while (gone < ends.Count && ends[gone] <= now)
            gone++;
        points.RemoveRange(0, gone);
        ends.RemoveRange(0, gone);
        var place = Object.Position;
        // Measured from the last kept place, so slow steps add up: at 0.05, steps of 0.02 add a
        // place on the third.
        if (points.Count > 0 && Vector3.Distance(points[^1], place) < LeastDistance)
            return;
        points.Add(place);
        ends.Add(now + Lifetime);
    }

    protected internal override void Draw(DrawList list, Camera camera)
    {
        if (points.Count < 2)
            return;
        // Places run oldest first, so the end width and colour go before the start ones.
        Ribbon.Fill(geometry, CollectionsMarshal.AsSpan(points), camera.Object.Forward, points[^1], EndWidth, StartWidth, EndColor, StartColor);
        Add(list, geometry, Matrix4x4.CreateTranslation(points[^1]));
    }
}
