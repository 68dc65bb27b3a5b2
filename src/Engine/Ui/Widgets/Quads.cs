using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>What a widget shows: four corners a quad, in the order bottom left, top left, top right, bottom right.</summary>
public sealed class Quads
{
    public Vertex[] Corners = new Vertex[4];

    /// <summary>Number of corners.</summary>
    public int Count { get; private set; }

    /// <summary>The box around all corners: left, bottom, right, top.</summary>
    public Vector4 Bounds
    {
        get
        {
            var box = new Vector4(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
            for (var i = 0; i < Count; i++)
            {
                ref readonly var corner = ref Corners[i];
                box = Boxes.Union(box, new Vector4(corner.X, corner.Y, corner.X, corner.Y));
            }
            return box;
        }
    }

    public void Clear() => Count = 0;

    /// <summary>Room for four more corners, to be written by the caller.</summary>
    public Span<Vertex> AddQuad()
    {
        if (Count + 4 > Corners.Length)
            Array.Resize(ref Corners, Corners.Length * 2);
        Count += 4;
        return Corners.AsSpan(Count - 4, 4);
    }

    /// <param name="box">Left, bottom, right, top.</param>
    /// <param name="picture">The place in the picture that each of these edges shows, y down.</param>
    public void Add(Vector4 box, Vector4 picture, uint color)
    {
        var quad = AddQuad();
        quad[0] = new Vertex(box.X, box.Y, 0, picture.X, picture.Y, color);
        quad[1] = new Vertex(box.X, box.W, 0, picture.X, picture.W, color);
        quad[2] = new Vertex(box.Z, box.W, 0, picture.Z, picture.W, color);
        quad[3] = new Vertex(box.Z, box.Y, 0, picture.Z, picture.Y, color);
    }
}
