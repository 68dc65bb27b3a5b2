using System.Numerics;
using System.Runtime.InteropServices;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>A smooth ribbon that fades behind a blade or a missile. It wears the material of the line renderer on its object.</summary>
public sealed partial class AdvanceTrail : Component
{
    public enum FlattenAxis
    {
        None = 0,
        X = 1,
        Y = 2,
        Z = 3,
    }

    /// <summary>The lowest and the highest count the world's origin in.</summary>
    public enum FlattenPosition
    {
        Center = 0,
        Min = 1,
        Max = 2,
    }

    /// <summary>Flat to the camera, or wide along an axis of its object.</summary>
    public enum RelativeDirection
    {
        Camera = 0,
        X = 1,
        Y = 2,
        Z = 3,
    }

    /// <summary>Seconds in which it grows; 0 or less for ever.</summary>
    public float duration = -1;

    public float delay;

    // Over that time: brightness, opacity, and the colours of head and tail at its start, middle and end
    public Curve rgb = Curve.Flat((0, 1), (1, 1));
    public Curve alpha = Curve.Flat((0, 1), (1, 1));
    public Color startColorA = Color.White, startColorB = Color.White, startColorC = Color.White;
    public Color endColorA = Color.White, endColorB = Color.White, endColorC = Color.White;

    /// <summary>Seconds that a place stays in it.</summary>
    public float lifetime = 1;

    /// <summary>Samples that are nearer on the screen, whose side is 1, are left out.</summary>
    public float cameraWeldDistance = 0.005f;

    public FlattenAxis flattenAxis;
    public FlattenPosition flattenPosition;
    public float startWidth = 1;
    public float endWidth;
    public bool flipUV;
    public RelativeDirection relativeDirection;

    /// <summary>The places where it has been, the oldest first, and until when each of them stays.</summary>
    private readonly List<Vector3> points = [];
    private readonly List<double> deadTimes = [];

    private readonly List<Vector3> smoothed = [];
    private readonly BufferArray<Vector3> pnts = new();
    private readonly Geometry m_mesh = new();
    private Vector3 _position;
    private double startTime;
    private double stopTime;
    private Camera? cam;
    private MeshRenderer? m_renderer;
    private LineRenderer? line;

    public bool CreateTrail => Time.Now >= startTime && (stopTime <= 0 || Time.Now < stopTime);

    public Vector3[] GetPoints() => [.. points];

    protected override void OnCreated() => line = Get<LineRenderer>();

    protected override void OnEnabled()
    {
        startTime = Time.Now + Math.Max(0, delay);
        stopTime = duration > 0 ? Time.Now + duration + delay : -1;
        cam = null;
    }

    protected override void OnDisabled()
    {
        points.Clear();
        deadTimes.Clear();
    }

    /// <summary>After all that moves it, and only for somebody who looks.</summary>
    protected override void OnLayout()
    {
        if (!Object.Host!.Drawing.IsWanted)
            return;
        var t = duration > 0 ? 1 - (float)(stopTime - Time.Now) / duration : 0;
        var (bright, opaque) = (rgb.Evaluate(t), alpha.Evaluate(t));
        if (bright * opaque > 0)
            TakePoint();
        DropDeadPoints();
        if (points.Count < 2 && m_mesh.VertexCount == 0)
            return;
        Flatten(CollectionsMarshal.AsSpan(points));
        Smooth(CollectionsMarshal.AsSpan(points), stepCount, smoothed);
        cam = cam.OrNull() ?? FindCamera();
        Weld();
        var light = new Color(bright, bright, bright, opaque);
        Build(Blend(startColorA, startColorB, startColorC, t) * light, Blend(endColorA, endColorB, endColorC, t) * light);
        Show();
    }

    private static Color Blend(Color a, Color b, Color c, float t) => t <= 0.5f ? Color.Lerp(a, b, 2 * t) : Color.Lerp(b, c, 2 * t - 1);

    private void TakePoint()
    {
        if (Same(Position, _position) || !CreateTrail)
            return;
        _position = Position;
        points.Add(_position);
        deadTimes.Add(Time.Now + lifetime);
    }

    private void DropDeadPoints()
    {
        for (var i = points.Count - 1; i >= 0; i--)
        {
            if (Time.Now <= deadTimes[i])
                continue;
            points.RemoveAt(i);
            deadTimes.RemoveAt(i);
        }
    }

    private void Flatten(Span<Vector3> places)
    {
        if (flattenAxis == FlattenAxis.None)
            return;
        var (axis, plane) = (flattenAxis - FlattenAxis.X, 0f);
        foreach (var place in places)
        {
            plane = flattenPosition switch
            {
                FlattenPosition.Min => Math.Min(plane, place[axis]),
                FlattenPosition.Max => Math.Max(plane, place[axis]),
                _ => plane + place[axis] / places.Length,
            };
        }
        foreach (ref var place in places)
            place[axis] = plane;
    }

    private Camera? FindCamera()
    {
        var drawing = Object.Host!.Drawing;
        // A figure in a screen is seen by the interface's camera, whatever looks at the board meanwhile.
        return Object.GetAbove<Camera>()
            ?? (drawing.MainCamera is { } main && main.Draws(Object.Layer) ? main : drawing.CameraOf(Object.Layer) ?? drawing.MainCamera);
    }

    /// <summary>Keeps both ends, and what has room to its nearer neighbour.</summary>
    private void Weld()
    {
        pnts.Clear();
        pnts.Add(smoothed[0]);
        var before = ScreenDistance(smoothed[0], smoothed[1]);
        for (var i = 1; i < smoothed.Count - 1; i++)
        {
            var after = ScreenDistance(smoothed[i], smoothed[i + 1]);
            if (before != after && Math.Min(before, after) > cameraWeldDistance)
                pnts.Add(smoothed[i]);
            before = after;
        }
        pnts.Add(smoothed[^1]);
    }

    private float ScreenDistance(Vector3 a, Vector3 b) => cam is null ? 0 : Vector2.Distance(cam.WorldToViewport(a).AsVector2(), cam.WorldToViewport(b).AsVector2());

    private void Build(Color head, Color tail)
    {
        m_mesh.Clear();
        if (points.Count < 2 || !Matrix4x4.Invert(Object.ToWorld, out var toLocal))
            return;
        var count = pnts.Length;
        for (var i = 0; i < count; i++)
        {
            var share = (float)i / count;
            var side = SideAt(i) * Mix(startWidth, endWidth, share) / 2;
            var (a, b) = (Vector3.Transform(pnts[i] - side, toLocal), Vector3.Transform(pnts[i] + side, toLocal));
            var (u, color) = (flipUV ? 1 - share : share, Color.Lerp(head, tail, share).Bits);
            m_mesh.Add(new Vertex(a.X, a.Y, a.Z, u, 1, color));
            m_mesh.Add(new Vertex(b.X, b.Y, b.Z, u, 0, color));
            if (i == 0)
                continue;
            m_mesh.AddTriangle(2 * i - 2, 2 * i - 1, 2 * i);
            m_mesh.AddTriangle(2 * i + 1, 2 * i, 2 * i - 1);
        }
    }

    private Vector3 SideAt(int i) => relativeDirection switch
    {
        RelativeDirection.X => Object.Right,
        RelativeDirection.Y => Object.Up,
        RelativeDirection.Z => Object.Forward,
        _ => cam is null ? Vector3.Zero : Vector3.Cross(cam.Object.Forward, Unit(pnts[Math.Min(i + 1, pnts.Length - 1)] - pnts[Math.Max(i - 1, 0)])),
    };

    private void Show()
    {
        if (m_renderer is null)
        {
            m_renderer = Object.GetOrAdd<MeshRenderer>();
            m_renderer.Mesh = m_mesh;
            m_renderer.SharedMaterial = line?.SharedMaterial ?? m_renderer.SharedMaterial;
            line?.Enabled = false;
        }
        m_renderer.Queue = line?.Queue ?? m_renderer.Queue;
    }
}
