/*
 * Rebuilds a ribbon mesh every frame in which the bar is visible or has just become invisible.
 * Measure cuts the path into world points and notes the distance of each from the start; Build and
 * PlaceIndicator read those two lists, so it has to succeed before them. Setting Value or Alpha
 * merely stores a clamped number, which the next frame turns into colours. If the path can't be
 * measured, the mesh and the indicator stay as they were.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>A progress bar along a path that may bend: one colour before its value, one around it, one after it.</summary>
public sealed class MeshProgress : Component
{
    /// <summary>The path, two points or more.</summary>
    public SceneObject[] points = [];

    /// <summary>In the bar's own space.</summary>
    public float width = 1;

    /// <summary>How finely the path is cut, in world units.</summary>
    public float stepDistance = 0.1f;

    public Color less = Color.Clear;
    public Color near = new(1, 0, 0);
    public Color greater = Color.Gray;

    /// <summary>Rides on the path where the value stands; its particles come only between empty and full.</summary>
    public SceneObject? indicator;
    public ParticleSystem[] indicatorParticles = [];

    [Saved] private float m_value = 1;
    [Saved] private float m_alpha = 1;

    private readonly List<Vector3> worlds = [];
    private readonly List<float> distances = [];
    private readonly Geometry mesh = new();
    private MeshRenderer? mr;

    public float Value
    {
        get => m_value;
        set => m_value = Math.Clamp(value, 0, 1);
    }

    public float Alpha
    {
        get => m_alpha;
        set => m_alpha = Math.Clamp(value, 0, 1);
    }

    /// <summary>
    /// Valid only once Measure has filled the distances; on an empty list it throws.
    /// </summary>
    private float Length => distances[^1];

    protected override void OnFrame()
    {
        mr ??= FindRenderer();
        // The last picture of a bar that fades away is a clear one.
        var wasShown = mr.IsShown;
        mr.IsShown = m_alpha > 0;
        if (!wasShown && !mr.IsShown)
            return;
        if (!Measure())
            return;
        Build();
        PlaceIndicator();
    }

    protected override void OnDisabled() => mesh.Clear();

    private MeshRenderer FindRenderer()
    {
        var renderer = Object.GetOrAdd<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial ??= new Material("sprite");
        return renderer;
    }

    /// <summary>Cuts the path into steps; false when there is none.</summary>
    private bool Measure()
    {
        if (points.Length < 2 || Array.Exists(points, static point => !point.IsAlive()))
            return false;
        worlds.Clear();
        distances.Clear();
        for (var i = 0; i + 1 < points.Length; i++)
            Cut(points[i].Position, points[i + 1].Position);
        worlds.Add(points[^1].Position);
        // With a stepDistance of 0 or less Cut adds nothing, so the last point stands alone and
        // there is no bar.
        if (worlds.Count < points.Length)
            return false;
        distances.Add(0);
        for (var i = 1; i < worlds.Count; i++)
            distances.Add(distances[i - 1] + Vector3.Distance(worlds[i], worlds[i - 1]));
        // Build and ColorAt divide by this length, so it must be above 0.
        return Length > 0;
    }

    /// <summary>
    /// Leaves out the end, which the next stretch adds as its start, or Measure after the last one.
    /// A stretch of 0.25 with steps of 0.1 gives points at 0, 0.1 and 0.2.
    /// </summary>
    private void Cut(Vector3 from, Vector3 to)
    {
        var length = Vector3.Distance(from, to);
        if (length == 0 || stepDistance <= 0)
            return;
        // Rounding must not add a step at the very end.
        var steps = (int)MathF.Ceiling(length / stepDistance - 1e-4f);
        var step = Math.Min(1, stepDistance / length);
        for (var i = 0; i < steps; i++)
            worlds.Add(Vector3.Lerp(from, to, step * i));
    }

    private void Build()
    {
        mesh.Clear();
        for (var i = 0; i < worlds.Count; i++)
        {
            var place = Object.ToLocalPoint(worlds[i]);
            var ahead = i + 1 < worlds.Count ? Direction(place, worlds[i + 1]) : Vector3.Zero;
            var behind = i > 0 ? Direction(place, worlds[i - 1]) : Vector3.Zero;
            // Square to the path in the xy plane, halfway between both directions at a bend. Going
            // along +x, ahead (1, 0, 0) and behind (-1, 0, 0) give (0, 2, 0), which becomes half
            // the width upwards. At either end one direction is zero and the other decides alone.
            var side = Normalize(new Vector3(behind.Y - ahead.Y, ahead.X - behind.X, ahead.Z + behind.Z)) * (width / 2);
            var along = distances[i] / Length;
            var color = ColorAt(along).Bits;
            var (low, high) = (place - side, place + side);
            mesh.Add(new Vertex(low.X, low.Y, low.Z, along, 0, color));
            mesh.Add(new Vertex(high.X, high.Y, high.Z, along, 1, color));
            if (i == 0)
                continue;
            // Point i owns vertices 2i and 2i + 1, so for i = 1 the triangles are 0, 1, 2 and 2,
            // 1, 3, joined to the pair before.
            var last = 2 * i;
            mesh.AddTriangle(last - 2, last - 1, last);
            mesh.AddTriangle(last, last - 1, last + 1);
        }
    }

    private Vector3 Direction(Vector3 from, Vector3 toWorld) => Normalize(Object.ToLocalPoint(toWorld) - from);

    private static Vector3 Normalize(Vector3 way) => way.Length() > 0.00001f ? Vector3.Normalize(way) : Vector3.Zero;

    private Color ColorAt(float along)
    {
        // Makes the near band one step wide. With a length of 2, steps of 0.1 and a value of 0.5,
        // it runs from 0.475 up to 0.525. At exactly 0 or 1 the band is gone and the bar has one
        // colour.
        var half = stepDistance / Length / 2;
        var color = m_value == 0 || (m_value < 1 && along >= m_value + half) ? greater
            : m_value == 1 || along < m_value - half ? less
            : near;
        return new Color(color.R * m_alpha, color.G * m_alpha, color.B * m_alpha, color.A * m_alpha);
    }

    private void PlaceIndicator()
    {
        foreach (var particles in indicatorParticles)
            particles.Emits = m_value is > 0 and < 1;
        if (indicator is null)
            return;
        var at = m_value * Length;
        var next = 0;
        // Stops at the first point at or past the value. For distances 0, 0.1, 0.2, 0.25 and a
        // value of 0.5, at is 0.125, so the indicator stands a quarter of the way from the second
        // point to the third.
        while (next < distances.Count - 1 && distances[next] < at)
            next++;
        var last = Math.Max(0, next - 1);
        var room = distances[next] - distances[last];
        indicator.Position = room <= 0 ? worlds[next] : Vector3.Lerp(worlds[last], worlds[next], (at - distances[last]) / room);
    }
}
