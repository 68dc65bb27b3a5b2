using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>One thing to draw: kept geometry with its place in the world and in the order.</summary>
public struct DrawItem()
{
    public required Material Material;

    public required Geometry Geometry;

    /// <summary>From the space of the geometry to the world.</summary>
    public Matrix4x4 ToWorld = Matrix4x4.Identity;

    /// <summary>The part of the geometry's indices to draw; a count of -1 takes all from there on.</summary>
    public int FirstIndex = 0;

    public int IndexCount = -1;

    /// <summary>Lower first. Interface panels number their batches from 3000 upward; equal numbers go by distance.</summary>
    public int Queue = 3000;

    /// <summary>Comes before everything else of its queue: an effect with an interface batch's number follows that batch.</summary>
    public bool LeadsQueue = false;

    public Clip Clip = default;

    /// <summary>Multiplies the corners' alpha, so that a fade rebuilds nothing.</summary>
    public float Alpha = 1;
}

/// <summary>What one camera shall show in this frame.</summary>
public sealed class DrawList
{
    internal DrawItem[] Items = new DrawItem[64];

    public int Count { get; private set; }

    public void Add(in DrawItem item)
    {
        if (Count == Items.Length)
            Array.Resize(ref Items, Count * 2);
        Items[Count++] = item;
    }

    public void Add(Material material, Geometry geometry, in Matrix4x4 toWorld, int queue, in Clip clip = default) =>
        Add(new DrawItem { Material = material, Geometry = geometry, ToWorld = toWorld, Queue = queue, Clip = clip });

    internal void Clear() => Count = 0;
}
