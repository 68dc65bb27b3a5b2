/*
 * Keeps a vertex buffer and an index buffer on the graphics card in step with a Frame. Upload
 * binds the vertex array and sends the changed ranges, or everything after a skipped version or
 * into a new buffer. StartAt relies on that binding: it moves the attributes to a later corner, so
 * that ushort indices also reach corners beyond 65,535.
 */
using Raylib_cs;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>A frame's corners and triangles on the graphics card.</summary>
internal sealed unsafe class CornerBuffers
{
    private const int FloatType = 0x1406;
    private const int ByteType = 0x1401;

    private readonly uint array = Rlgl.LoadVertexArray();
    private uint vertices;
    private uint indices;
    /// <summary>
    /// Counted in corners, and indexRoom in indices, not in bytes.
    /// </summary>
    private int vertexRoom;
    private int indexRoom;
    private Frame? shown;
    private int version;
    private int firstVertex;

    /// <summary>Sends what changed since the frame before, or all when frames were left out.</summary>
    public void Upload(Frame frame)
    {
        // Comes before the early return, because StartAt needs the array bound even when nothing
        // changed.
        Rlgl.EnableVertexArray(array);
        if (frame == shown && frame.Version == version)
            return;
        // The changed ranges only lead from one version to the next. After version 7, version 8
        // goes by ranges, but 9 is sent whole.
        var next = frame == shown && frame.Version == version + 1;
        (shown, version) = (frame, frame.Version);
        var (corners, triangles) = (next ? frame.ChangedVertices : (0, frame.VertexCount), next ? frame.ChangedIndices : (0, frame.IndexCount));
        if (frame.Vertices.Length > vertexRoom)
        {
            MakeVertices(frame.Vertices.Length);
            // The new buffer is empty, so the changed range alone would leave the rest undefined.
            corners = (0, frame.VertexCount);
        }
        if (frame.Indices.Length > indexRoom)
        {
            MakeIndices(frame.Indices.Length);
            triangles = (0, frame.IndexCount);
        }
        Send(frame.Vertices, corners);
        Send(frame.Indices, triangles);
    }

    /// <summary>Makes indices count from this corner on.</summary>
    public void StartAt(int vertex)
    {
        if (vertex != firstVertex)
            Describe(vertex);
    }

    private void Send(Vertex[] corners, (int From, int To) range)
    {
        // An empty range may begin at the array's end, where taking the address of a corner would
        // throw.
        if (range.To <= range.From)
            return;
        fixed (Vertex* first = &corners[range.From])
            Rlgl.UpdateVertexBuffer(vertices, first, (range.To - range.From) * sizeof(Vertex), range.From * sizeof(Vertex));
    }

    private void Send(ushort[] triangles, (int From, int To) range)
    {
        if (range.To <= range.From)
            return;
        fixed (ushort* first = &triangles[range.From])
            Rlgl.UpdateVertexBufferElements(indices, first, (range.To - range.From) * sizeof(ushort), range.From * sizeof(ushort));
    }

    private void MakeVertices(int room)
    {
        if (vertices != 0)
            Rlgl.UnloadVertexBuffer(vertices);
        vertexRoom = room;
        vertices = Rlgl.LoadVertexBuffer(null, room * sizeof(Vertex), true);
        // The attributes still refer to the old buffer until they are described again.
        Describe(0);
    }

    private void MakeIndices(int room)
    {
        if (indices != 0)
            Rlgl.UnloadVertexBuffer(indices);
        indexRoom = room;
        indices = Rlgl.LoadVertexBufferElement(null, room * sizeof(ushort), true);
    }

    private void Describe(int from)
    {
        firstVertex = from;
        var start = from * sizeof(Vertex);
        Rlgl.EnableVertexBuffer(vertices);
        // Three floats fill bytes 0 to 11, two floats 12 to 19, and four bytes follow from 20,
        // scaled to between 0 and 1. This must match the layout of Vertex.
        Rlgl.SetVertexAttribute(0, 3, FloatType, false, sizeof(Vertex), start);
        Rlgl.SetVertexAttribute(1, 2, FloatType, false, sizeof(Vertex), start + 12);
        Rlgl.SetVertexAttribute(2, 4, ByteType, true, sizeof(Vertex), start + 20);
        for (var i = 0u; i < 3; i++)
            Rlgl.EnableVertexAttribute(i);
    }
}
