using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>
/// All there is to draw, as plain data: cameras in their order, each with batches over one shared list of corners.
/// A backend draws it, a test counts it or lets it go. The next frame writes over it; keep nothing of it.
/// </summary>
public sealed class Frame
{
    public Vertex[] Vertices = new Vertex[1024];

    /// <summary>Counted from the first vertex of their batch, so that 16 bits reach.</summary>
    public ushort[] Indices = new ushort[2048];

    /// <summary>A frame that always shows the same.</summary>
    public static Frame Of(Vertex[] vertices, ushort[] indices) => new()
    {
        Vertices = vertices,
        Indices = indices,
        VertexCount = vertices.Length,
        IndexCount = indices.Length,
        Version = 1,
        ChangedVertices = (0, vertices.Length),
        ChangedIndices = (0, indices.Length),
    };

    public int VertexCount { get; internal set; }

    public int IndexCount { get; internal set; }

    /// <summary>Grows whenever vertices or indices differ from the frame before: a still screen needs no upload.</summary>
    public int Version { get; internal set; }

    /// <summary>What differs from <see cref="Version"/> - 1.</summary>
    public (int From, int To) ChangedVertices { get; internal set; }

    public (int From, int To) ChangedIndices { get; internal set; }

    public List<CameraPass> Cameras { get; } = [];

    public List<Batch> Batches { get; } = [];
}

/// <summary>One camera's share of a frame: its part of the window, what clears it, its batches, and what happens to its picture.</summary>
public struct CameraPass
{
    /// <summary>In 0..1 of the window, from its bottom left: left, bottom, width, height.</summary>
    public Vector4 Viewport;

    public Matrix4x4 ViewProjection;

    public bool Clears;

    public Color ClearColor;

    /// <summary>The picture that is drawn into; none is the window.</summary>
    public Texture? Target;

    public int FirstBatch;

    public int BatchCount;

    /// <summary>What is drawn so far goes through each of these in turn.</summary>
    public List<Material>? Effects;

    /// <summary>Takes a copy before the effects.</summary>
    public Texture? Keeps;
}

/// <summary>One draw call.</summary>
public struct Batch
{
    public Material Material;

    public Clip Clip;

    public int FirstVertex;

    public int FirstIndex;

    public int IndexCount;
}
