using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>
/// All there is to draw, as plain data: cameras in their order, each with batches over one shared list of corners.
/// A backend draws it, a test counts it or lets it go. It is filled anew in every frame; keep nothing of it.
/// </summary>
public sealed class Frame
{
    public Vertex[] Vertices = new Vertex[1024];
    public int[] Indices = new int[2048];

    public int VertexCount { get; internal set; }

    public int IndexCount { get; internal set; }

    public List<CameraPass> Cameras { get; } = [];

    public List<Batch> Batches { get; } = [];
}

/// <summary>One camera's share of a frame: its part of the window, what clears it, and its batches.</summary>
public struct CameraPass
{
    /// <summary>In 0..1 of the window, from its bottom left.</summary>
    public Vector4 Viewport;

    public Matrix4x4 ViewProjection;

    public bool Clears;

    public Color ClearColor;

    public Texture? Target;

    public int FirstBatch;

    public int BatchCount;
}

/// <summary>One draw call.</summary>
public struct Batch
{
    public Material Material;

    /// <summary>World rectangle (left, bottom, right, top) outside which nothing shows, and the width of its soft edge.</summary>
    public Vector4 Clip;

    public Vector2 ClipSoftness;

    public bool IsClipped;

    public int FirstIndex;

    public int IndexCount;
}
