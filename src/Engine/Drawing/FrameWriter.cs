/*
 * Builds the frame's vertex, index, batch and camera lists and writes again only what differs from
 * the frame before. A frame runs Begin, then BeginCamera, Add for the items and EndCamera for each
 * camera, then End; Wipe adds a pass that clears. Add has Place put the corners and WriteIndices
 * the indices, then extends the last batch or opens a new one. Both helpers compare with the lists
 * of the frame before, entry by entry in drawing order, and widen the changed ranges that End
 * hands over with a new Version.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Runemarch.Engine.Drawing;

/// <summary>
/// Writes draw items into the frame's shared lists. What stands at the same place as in the frame before isn't written again,
/// so a still screen costs a comparison an item.
/// </summary>
internal sealed class FrameWriter
{
    private const int MostVertices = ushort.MaxValue + 1;

    /// <summary>
    /// The first placementCount entries belong to this frame, those behind them still to the one
    /// before, until they are compared and replaced.
    /// </summary>
    private readonly List<Placement> placements = [];
    private readonly List<Run> runs = [];

    private int placementCount;
    private int runCount;
    private int chunk;
    private int stamp;
    private (int From, int To) changedVertices;
    private (int From, int To) changedIndices;

    public Frame Frame { get; } = new();

    public void Begin()
    {
        Frame.Cameras.Clear();
        Frame.Batches.Clear();
        Frame.VertexCount = 0;
        Frame.IndexCount = 0;
        placementCount = 0;
        runCount = 0;
        chunk = 0;
        // Makes the marks that earlier frames left on geometries stale without visiting them.
        stamp++;
        // An empty range that Min and Max can widen; To stays 0 while nothing is written.
        changedVertices = changedIndices = (int.MaxValue, 0);
    }

    public void Wipe(Texture? target) =>
        Frame.Cameras.Add(new CameraPass { Viewport = new Vector4(0, 0, 1, 1), Clears = true, ClearColor = Color.Black, Target = target.OrNull() });

    public void BeginCamera(Camera camera, Texture? target, in Matrix4x4 viewProjection) => Frame.Cameras.Add(new CameraPass
    {
        Viewport = camera.CurrentViewport,
        ViewProjection = viewProjection,
        Clears = camera.Clears,
        ClearColor = camera.ClearColor,
        Target = target.OrNull(),
        Effects = camera.Effects.Count > 0 ? camera.Effects : null,
        Keeps = camera.Keeps.OrNull(),
        FirstBatch = Frame.Batches.Count,
    });

    public void EndCamera()
    {
        ref var pass = ref CollectionsMarshal.AsSpan(Frame.Cameras)[^1];
        pass.BatchCount = Frame.Batches.Count - pass.FirstBatch;
    }

    public void Add(in DrawItem item)
    {
        var geometry = item.Geometry;
        // A negative IndexCount takes all from FirstIndex on, and one that is too large is cut: of
        // 12 indices, FirstIndex 6 and IndexCount 100 give 6.
        var count = item.IndexCount < 0 ? geometry.IndexCount - item.FirstIndex : Math.Min(item.IndexCount, geometry.IndexCount - item.FirstIndex);
        if (count <= 0 || item.Alpha <= 0 || geometry.VertexCount > MostVertices)
            return;
        var placement = Place(item);
        var first = Frame.IndexCount;
        WriteIndices(geometry, item.FirstIndex, count, placement.FirstVertex - placement.Chunk);

        var batches = CollectionsMarshal.AsSpan(Frame.Batches);
        // A batch from before this camera is left alone, as it lies outside the pass. Within a
        // camera the new indices lie right behind those of the last batch, so a longer count
        // covers them.
        if (batches.Length > Frame.Cameras[^1].FirstBatch)
        {
            ref var last = ref batches[^1];
            if (last.Material == item.Material && last.FirstVertex == placement.Chunk && last.Clip == item.Clip)
            {
                last.IndexCount += count;
                return;
            }
        }
        Frame.Batches.Add(new Batch
        {
            Material = item.Material,
            Clip = item.Clip,
            FirstVertex = placement.Chunk,
            FirstIndex = first,
            IndexCount = count,
        });
    }

    public void End()
    {
        // What isn't drawn any more may be written over: it is new when it comes back.
        placements.RemoveRange(placementCount, placements.Count - placementCount);
        runs.RemoveRange(runCount, runs.Count - runCount);
        // Without a write Version stays, and the two ranges keep their values from the last
        // change, so they tell something only when Version is new.
        if (changedVertices.To == 0 && changedIndices.To == 0)
            return;
        Frame.Version++;
        Frame.ChangedVertices = changedVertices.To == 0 ? default : changedVertices;
        Frame.ChangedIndices = changedIndices.To == 0 ? default : changedIndices;
    }

    /// <summary>Where the item's corners stand in the frame; several items of one geometry share them.</summary>
    private Placement Place(in DrawItem item)
    {
        var geometry = item.Geometry;
        // Only the latest placing of a geometry in this frame is remembered: drawn at A, at B and
        // at A again, it takes up room three times.
        if (geometry.PlacedBy == this && geometry.PlacedStamp == stamp)
        {
            var known = placements[geometry.PlacedAt];
            if (known.ToWorld == item.ToWorld && known.Alpha == item.Alpha)
                return known;
        }
        var from = Frame.VertexCount;
        // Indices count from the chunk's start, so a new chunk begins before they would pass
        // 65535. With chunk 0, from 60000 and 10000 corners, 70000 is too many: the chunk moves to
        // 60000 and this geometry's shift is 0.
        if (from + geometry.VertexCount - chunk > MostVertices)
            chunk = from;
        var placement = new Placement(geometry, geometry.Version, item.ToWorld, item.Alpha, from, chunk);
        if (placementCount == placements.Count)
        {
            placements.Add(placement);
            WriteVertices(placement);
        }
        else
        {
            ref var before = ref CollectionsMarshal.AsSpan(placements)[placementCount];
            // FirstVertex is compared too: when an earlier geometry grows by 4 corners, those
            // placed behind it move by 4 and are written again.
            if (!before.Equals(placement))
            {
                before = placement;
                WriteVertices(placement);
            }
        }
        (geometry.PlacedBy, geometry.PlacedStamp, geometry.PlacedAt) = (this, stamp, placementCount++);
        Frame.VertexCount = from + geometry.VertexCount;
        return placement;
    }

    private void WriteVertices(in Placement placement)
    {
        var geometry = placement.Geometry;
        var (from, to) = (placement.FirstVertex, placement.FirstVertex + geometry.VertexCount);
        // Resizing keeps the corners already there, which unchanged items rely on.
        if (to > Frame.Vertices.Length)
            Array.Resize(ref Frame.Vertices, Math.Max(to, Frame.Vertices.Length * 2));
        changedVertices = (Math.Min(changedVertices.From, from), Math.Max(changedVertices.To, to));
        var source = geometry.Vertices.AsSpan(0, geometry.VertexCount);
        var target = Frame.Vertices.AsSpan(from, geometry.VertexCount);
        var m = placement.ToWorld;
        for (var i = 0; i < source.Length; i++)
        {
            ref readonly var v = ref source[i];
            target[i] = new Vertex(
                v.X * m.M11 + v.Y * m.M21 + v.Z * m.M31 + m.M41,
                v.X * m.M12 + v.Y * m.M22 + v.Z * m.M32 + m.M42,
                v.X * m.M13 + v.Y * m.M23 + v.Z * m.M33 + m.M43,
                v.U, v.V, v.Color);
        }
        if (placement.Alpha < 1)
            Fade(target, placement.Alpha);
    }

    private static void Fade(Span<Vertex> vertices, float alpha)
    {
        // Alpha is the top byte and is rounded: 255 at 0.5 gives 128. The lower three bytes stay.
        foreach (ref var vertex in vertices)
            vertex.Color = vertex.Color & 0xFFFFFF | (uint)((vertex.Color >> 24) * alpha + 0.5f) << 24;
    }

    private void WriteIndices(Geometry geometry, int first, int count, int shift)
    {
        var from = Frame.IndexCount;
        Frame.IndexCount += count;
        var run = new Run(geometry, geometry.Version, first, count, shift, from);
        if (runCount == runs.Count)
        {
            runs.Add(run);
        }
        else
        {
            // Shift and position are part of the run, so an equal one means that the indices in
            // the frame still hold.
            ref var before = ref CollectionsMarshal.AsSpan(runs)[runCount];
            if (before.Equals(run))
            {
                runCount++;
                return;
            }
            before = run;
        }
        runCount++;
        if (from + count > Frame.Indices.Length)
            Array.Resize(ref Frame.Indices, Math.Max(from + count, Frame.Indices.Length * 2));
        changedIndices = (Math.Min(changedIndices.From, from), Math.Max(changedIndices.To, from + count));
        var source = geometry.Indices.AsSpan(first, count);
        var target = Frame.Indices.AsSpan(from, count);
        // Fits 16 bits because Place keeps shift plus VertexCount within MostVertices, provided
        // that the geometry's own indices stay below its VertexCount.
        for (var i = 0; i < source.Length; i++)
            target[i] = (ushort)(source[i] + shift);
    }

    /// <summary>Corners of one geometry at one place; indices count from the start of their chunk.</summary>
    private readonly record struct Placement(Geometry Geometry, int Version, Matrix4x4 ToWorld, float Alpha, int FirstVertex, int Chunk);

    private readonly record struct Run(Geometry Geometry, int Version, int First, int Count, int Shift, int FirstIndex);
}
