/*
 * Turns the panel's widgets into batches and vertices. Rebuild sorts the members, lets Assign
 * spread them over batches, then packs the batches into shared geometries through RoomFor and
 * Append. Append records where a widget's corners start, and Write relies on that record to fill
 * in positions and colours. Batches and geometries are kept and reused between rebuilds.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public sealed partial class UiPanel
{
    private const int FarthestBatch = 8;

    private readonly List<Geometry> geometries = [];

    /// <summary>Widgets that fly over others need a batch more in one frame and one less in the next.</summary>
    private readonly Stack<UiBatch> spareBatches = [];

    private Widget[] ordered = [];
    private long[] orderKeys = [];

    /// <summary>Some widgets are drawn earlier than their turn because they touch nothing: a movement may change that.</summary>
    private bool isShuffled;

    private void Rebuild()
    {
        Sort();
        foreach (var batch in batches)
            batch.Clear();
        var used = 0;
        isShuffled = false;
        for (var i = 0; i < members.Count; i++)
        {
            if (ordered[i].ShownCorners > 0)
                Assign(ordered[i], ref used);
        }
        // Surplus batches were cleared above, so the spares hold no widgets.
        for (; batches.Count > used; batches.RemoveAt(batches.Count - 1))
            spareBatches.Push(batches[^1]);
        var filled = 0;
        foreach (var batch in batches)
        {
            var geometry = RoomFor(batch, ref filled);
            var first = geometry.IndexCount;
            foreach (var widget in batch.Members)
                Append(widget, geometry);
            batch.Place(geometry, first, geometry.IndexCount - first);
        }
    }

    private Geometry RoomFor(UiBatch batch, ref int filled)
    {
        // Batches share a geometry while their corners fit: 40,000 and 30,000 exceed 65,536, so
        // the second starts another. A geometry is cleared only when first taken in this rebuild.
        if (filled > 0 && geometries[filled - 1].VertexCount + batch.CornerCount <= UiBatch.MostCorners)
            return geometries[filled - 1];
        if (filled == geometries.Count)
            geometries.Add(new Geometry());
        geometries[filled].Clear();
        return geometries[filled++];
    }

    /// <summary>
    /// Texts and sprites take turns in most screens. A widget joins an earlier batch of its material when nothing drawn since lies under it,
    /// so a screen full of buttons is two batches instead of hundreds.
    /// </summary>
    private void Assign(Widget widget, ref int used)
    {
        for (var i = used - 1; i >= Math.Max(0, used - FarthestBatch); i--)
        {
            // Material is tested before contact because a widget may join a batch it touches: it
            // is added last and drawn on top. Going past a touched batch would put it underneath,
            // so the search stops there and a new batch opens.
            if (batches[i].Material == widget.ShownWith && batches[i].HasRoomFor(widget))
            {
                isShuffled |= i < used - 1;
                batches[i].Add(widget);
                return;
            }
            if (batches[i].Touches(widget.Bounds))
                break;
        }
        if (used == batches.Count)
            batches.Add(spareBatches.TryPop(out var spare) ? spare : new UiBatch());
        batches[used].Begin(widget.ShownWith!);
        batches[used++].Add(widget);
    }

    /// <summary>By depth, and equal ones as they stand in the hierarchy.</summary>
    private void Sort()
    {
        if (ordered.Length < members.Count)
        {
            ordered = new Widget[members.Capacity];
            orderKeys = new long[members.Capacity];
        }
        for (var i = 0; i < members.Count; i++)
        {
            ordered[i] = members[i];
            // Depth fills the high half and the index breaks ties, which Array.Sort alone would
            // not keep in order. Depth -1 with index 3 still sorts before depth 0 with index 0.
            orderKeys[i] = ((long)members[i].Depth << 32) + i;
        }
        // Drops references to widgets that have left the panel.
        Array.Clear(ordered, members.Count, ordered.Length - members.Count);
        Array.Sort(orderKeys, ordered, 0, members.Count);
    }

    private void Append(Widget widget, Geometry geometry)
    {
        widget.Geometry = geometry;
        // Must be read before the quads are added, as they move the count.
        widget.FirstCorner = geometry.VertexCount;
        var corners = widget.Quads.Corners;
        for (var i = 0; i + 4 <= widget.ShownCorners; i += 4)
            geometry.AddQuad(corners[i], corners[i + 1], corners[i + 2], corners[i + 3]);
        Write(widget);
    }

    private void Write(Widget widget)
    {
        var from = widget.Quads.Corners.AsSpan(0, widget.ShownCorners);
        var to = widget.Geometry!.Vertices.AsSpan(widget.FirstCorner, widget.ShownCorners);
        var space = widget.ToPanel;
        // Shifts the origin to a whole pixel: at 1.5 pixels a unit, 10.3 becomes 15.45, rounds to
        // 15 and gives 10. A moving widget is left out, as it would advance in jumps.
        if (widget.WantsPixels && !widget.IsMoving)
        {
            var pixels = Object.Host!.Screen.Height / ScreenSpace.ActiveHeight;
            space.M41 = MathF.Round(space.M41 * pixels) / pixels;
            space.M42 = MathF.Round(space.M42 * pixels) / pixels;
        }
        // Runs from 0 to 256, so full alpha leaves colours untouched. At 0.5 it is 128, and a
        // corner alpha of 200 becomes 100.
        var fade = (uint)(Math.Clamp(widget.AlphaAbove, 0, 1) * 256 + 0.5f);
        for (var i = 0; i < from.Length; i++)
        {
            ref readonly var corner = ref from[i];
            var place = Vector3.Transform(new Vector3(corner.X, corner.Y, corner.Z), space);
            var color = corner.Color;
            if (fade < 256)
                color = color & 0xFFFFFF | (color >> 24) * fade >> 8 << 24;
            to[i] = new Vertex(place.X, place.Y, place.Z, corner.U, corner.V, color);
        }
    }
}
