namespace Runemarch.Engine.Drawing;

/// <summary>Growing lists of corners and triangles that are kept from frame to frame.</summary>
public sealed class Geometry
{
    public Vertex[] Vertices = new Vertex[4];
    public int[] Indices = new int[6];

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    /// <summary>Grows with every rebuild, so that a copy knows that it is old.</summary>
    public int Version { get; private set; }

    /// <summary>Where each part after the first begins among the indices; without any, all materials draw the whole.</summary>
    public int[] PartStarts = [];

    public Box Bounds => Box.Around(Vertices.AsSpan(0, VertexCount));

    /// <summary>Where a frame has put these corners.</summary>
    internal object? PlacedBy;
    internal int PlacedStamp;
    internal int PlacedAt;

    /// <summary>Says that corners were changed in place.</summary>
    public void MarkChanged() => Version++;

    public void Clear()
    {
        VertexCount = 0;
        IndexCount = 0;
        Version++;
    }

    public int Add(in Vertex vertex)
    {
        if (VertexCount == Vertices.Length)
            Array.Resize(ref Vertices, VertexCount * 2);
        Vertices[VertexCount] = vertex;
        return VertexCount++;
    }

    public void AddTriangle(int a, int b, int c)
    {
        if (IndexCount + 3 > Indices.Length)
            Array.Resize(ref Indices, Indices.Length * 2);
        Indices[IndexCount++] = a;
        Indices[IndexCount++] = b;
        Indices[IndexCount++] = c;
    }

    /// <summary>Four corners in the order bottom left, top left, top right, bottom right.</summary>
    public void AddQuad(in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        var first = Add(a);
        Add(b);
        Add(c);
        Add(d);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }

    /// <summary>The indices that a material draws, by its number on the renderer.</summary>
    internal (int First, int Count) PartOf(int material)
    {
        if (PartStarts.Length == 0 || material > PartStarts.Length)
            return (0, IndexCount);
        var first = material == 0 ? 0 : PartStarts[material - 1];
        var end = material == PartStarts.Length ? IndexCount : PartStarts[material];
        return (first, end - first);
    }
}
