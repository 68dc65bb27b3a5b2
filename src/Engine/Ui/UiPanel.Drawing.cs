/*
 * Turns the widgets below a panel's object into a few draw items and keeps their geometry between
 * frames. Collect lists the widgets in hierarchy order, parents before children. Refresh then lets
 * Follow take over each widget's changes, and either rewrites its corners in place or, when
 * orderChanged is set, has Rebuild sort and batch them again. Draw hands out the finished batches
 * with the panel's own matrix, clip and alpha, so moving or fading the whole panel needs no new
 * corners. Nested panels collect their own widgets and are only linked to this one for alpha.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public sealed partial class UiPanel
{
    private const float LeastAlpha = 0.001f;
    /// <summary>
    /// How many batches Assign looks back: it bounds the search for each widget, at the price of
    /// some missed merges.
    /// </summary>
    private const int FarthestBatch = 8;

    private readonly List<Geometry> geometries = [];
    private readonly List<UiBatch> batches = [];
    /// <summary>
    /// In hierarchy order. Follow relies on it: a widget's parent has its AlphaAbove updated before
    /// the widget reads it.
    /// </summary>
    private readonly List<Widget> members = [];
    /// <summary>
    /// The members by depth, filled by Sort. It may be longer than members, so loops go by
    /// members.Count.
    /// </summary>
    private Widget[] ordered = [];
    private long[] orderKeys = [];
    private int glyphVersion;
    /// <summary>
    /// Set whenever batches or corner ranges no longer fit the widgets; the next Refresh then
    /// rebuilds them all.
    /// </summary>
    private bool orderChanged = true;

    /// <summary>Some widgets are drawn earlier than their turn because they touch nothing: a movement may change that.</summary>
    private bool isShuffled;

    private Matrix4x4 resting;
    /// <summary>
    /// What resting was computed for. Pose -1 marks that nothing was seen yet, so the first look
    /// does not count as a movement.
    /// </summary>
    private (int Pose, Camera? Camera, int Width, int Height) restingSeen = (-1, null, 0, 0);

    private UiPanel? panelAbove;
    private Widget? widgetAbove;

    /// <summary>The place of its first batch among all batches of the interface.</summary>
    internal int FirstQueue;

    internal int BatchCount => batches.Count;

    internal void MarkOrderChanged() => orderChanged = true;

    protected internal override void Draw(DrawList list, Camera camera)
    {
        // Comes before batches is read, so that the list and FirstQueue are taken as the stage
        // leaves them.
        PanelStage.Current.Prepare();
        if (batches.Count == 0)
            return;
        var shown = AlphaWithAbove();
        if (shown < LeastAlpha)
            return;
        var clip = WorldClip;
        var toWorld = OnWholePixels(camera);
        for (var i = 0; i < batches.Count; i++)
        {
            var batch = batches[i];
            list.Add(new DrawItem
            {
                Material = batch.Material,
                Geometry = batch.Geometry,
                ToWorld = toWorld,
                FirstIndex = batch.FirstIndex,
                IndexCount = batch.IndexCount,
                Queue = FirstQueue + i,
                Clip = clip,
                Alpha = shown,
            });
            // The listening widgets get the same queue number as the draw item above.
            batch.Announce(FirstQueue + i);
        }
    }

    /// <summary>Its place in the world; a resting group stands on whole pixels of the screen, so that letters stay sharp.</summary>
    private Matrix4x4 OnWholePixels(Camera camera)
    {
        var screen = Object.Host!.Screen;
        var seen = (Object.PoseVersion, camera, screen.Width, screen.Height);
        if (seen == restingSeen)
            return resting;
        // Only a changed pose counts as movement; another camera or screen size leads straight to
        // rounding.
        var moved = restingSeen.Pose != seen.PoseVersion && restingSeen.Pose >= 0;
        restingSeen = seen;
        resting = Object.ToWorld;
        // While moving, the exact matrix is used, since rounding would make the motion jerk. Width
        // 0 makes the next comparison fail; if the pose is then the same, that call rounds the
        // position and keeps it.
        if (moved)
        {
            // Looked at once more in the next frame, when it may have come to rest.
            restingSeen.Width = 0;
        }
        else if (camera.Orthographic)
        {
            var pixel = camera.WorldToScreen(resting.Translation);
            resting.Translation = camera.ScreenToWorld(pixel with { X = MathF.Round(pixel.X), Y = MathF.Round(pixel.Y) });
        }
        return resting;
    }

    /// <summary>Finds its widgets again, after something came, went or moved in the hierarchy.</summary>
    internal void Collect()
    {
        var before = members.Count;
        var same = 0;
        Collect(Object, null, ref same, true);
        if (same < members.Count)
            members.RemoveRange(same, members.Count - same);
        // Catches widgets lost or added at the end of the list, where all earlier slots still
        // match. Changes within the list are noticed by the walk itself.
        if (before != members.Count)
            orderChanged = true;
    }

    /// <summary>
    /// Cuts the links to an outer panel, so its alpha no longer counts. The outer panel's Collect
    /// sets them again when it meets this one.
    /// </summary>
    internal void ForgetAbove()
    {
        panelAbove = null;
        widgetAbove = null;
    }

    /// <summary>Brings the kept geometry up to date; a still group costs one look at each widget.</summary>
    internal void Refresh(int glyphs)
    {
        var glyphsMoved = glyphs != glyphVersion;
        glyphVersion = glyphs;
        var changed = false;
        for (var i = 0; i < members.Count; i++)
        {
            var widget = members[i];
            // A new glyph version means that the places in the atlas may differ, so labels must
            // fill their quads again even if their text is the same.
            if (glyphsMoved && widget is Label)
                widget.IsChanged = true;
            if (!Follow(widget))
                continue;
            changed = true;
            // A rebuild writes all shown corners anyway, and a widget without corners has no range
            // to write to.
            if (orderChanged || widget.ShownCorners == 0)
                continue;
            // In place is possible because the corner count is unchanged: Follow would have set
            // orderChanged otherwise.
            Write(widget);
            widget.Geometry!.MarkChanged();
        }
        if (orderChanged)
            Rebuild();
        if (GeometryRebuilt is { } rebuilt && (changed || orderChanged))
            Host.Guard(rebuilt);
        orderChanged = false;
    }

    /// <summary>
    /// Walks depth first and compares against the old list slot by slot, so an unchanged hierarchy
    /// allocates nothing and sets no flag. The root skips the panel test, or it would find itself
    /// and stop.
    /// </summary>
    private void Collect(SceneObject thing, Widget? above, ref int at, bool isRoot)
    {
        var components = thing.ComponentList;
        for (var i = 0; i < components.Count && !isRoot; i++)
        {
            if (components[i] is not UiPanel inner)
                continue;
            // The inner panel remembers where it hangs, and the walk ends here: widgets on its
            // object and below belong to it.
            inner.panelAbove = this;
            inner.widgetAbove = above;
            return;
        }
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Widget { Enabled: true } widget)
                continue;
            if (at == members.Count)
                members.Add(widget);
            if (members[at] != widget || widget.Above != above)
            {
                members[at] = widget;
                widget.Above = above;
                // -1 makes Follow treat the widget as new: its matrix is compared again and it is
                // not taken for moving.
                widget.SeenPose = -1;
                orderChanged = true;
            }
            at++;
            // The next widget on the same object, and those of the children, hang below this one
            // and take on its alpha.
            above = widget;
        }
        var children = thing.ChildList;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].ActiveInHierarchy)
                Collect(children[i], above, ref at, false);
        }
    }

    /// <summary>Takes over what changed on a widget; tells whether its corners must be written again.</summary>
    private bool Follow(Widget widget)
    {
        var write = false;
        // The product of the alphas of all widgets above: a parent with AlphaAbove 0.5 and colour
        // alpha 0.5 gives 0.25. The panel's alpha is left out, as Draw passes it on separately.
        var above = widget.Above is { } parent ? parent.AlphaAbove * parent.Color.A : 1f;
        if (above != widget.AlphaAbove)
        {
            widget.AlphaAbove = above;
            write = true;
        }
        var pose = widget.Object.PoseVersion;
        if (pose != widget.SeenPose)
        {
            var isNew = widget.SeenPose < 0;
            widget.SeenPose = pose;
            var toPanel = ToPanel(widget.Object);
            // The pose version can change while the place within the panel does not, for instance
            // when the panel itself moves; then the corners stay as they are.
            if (toPanel != widget.ToPanel)
            {
                widget.ToPanel = toPanel;
                widget.IsMoving = !isNew;
                write = true;
            }
            widget.IsChanged |= widget.LooksCoarse;
        }
        else if (widget.IsMoving)
        {
            // First look without a new pose: the widget has come to rest, and one that wants
            // pixels is written once more, now rounded.
            widget.IsMoving = false;
            write |= widget.WantsPixels;
        }
        if (widget.IsChanged || widget.IsAnimated)
        {
            widget.Refill();
            write = true;
        }
        if (!write)
            return false;
        var bounds = widget.Quads.Count == 0 ? default : Boxes.Around(widget.LocalBounds, widget.ToPanel);
        if (bounds != widget.Bounds)
        {
            widget.Bounds = bounds;
            // Bounds matter to the order only if some widget was drawn ahead of its turn; it may
            // now overlap what it was moved past.
            orderChanged |= isShuffled;
        }
        var material = widget.Material;
        // A widget without material or as good as invisible takes no corners, so it drops out of
        // the batches until it shows again.
        var corners = material is null || above * widget.Color.A < LeastAlpha ? 0 : widget.Quads.Count;
        if (corners != widget.ShownCorners || material != widget.ShownWith)
        {
            widget.ShownCorners = corners;
            widget.ShownWith = material;
            orderChanged = true;
        }
        return true;
    }

    /// <summary>
    /// Old batches and geometries are emptied and reused. Widgets are first assigned to batches,
    /// and only then written, because a batch's corners must lie in one unbroken index range.
    /// </summary>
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
        // Batches left over from a fuller build go, since Draw and BatchCount take the whole list.
        batches.RemoveRange(used, batches.Count - used);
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

    /// <summary>
    /// Batches share the last geometry while their corners fit. filled counts the geometries used
    /// in this build; the next one is cleared before use, as it still holds the previous build.
    /// </summary>
    private Geometry RoomFor(UiBatch batch, ref int filled)
    {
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
        // From the latest batch backwards. With a sprite in batch 0 and a text in batch 1, a
        // second sprite clear of the text joins batch 0 and sets isShuffled. If it touches the
        // text the search stops, because it would end up beneath it. Touching its own batch does
        // no harm, as widgets there keep their order.
        for (var i = used - 1; i >= Math.Max(0, used - FarthestBatch); i--)
        {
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
            batches.Add(new UiBatch());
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
            // Depth in the upper half, hierarchy index in the lower: depth 2 at index 5 gives
            // 8589934597. Array.Sort does not keep equal keys in order, so the index has to settle
            // ties.
            orderKeys[i] = ((long)members[i].Depth << 32) + i;
        }
        // Clears the unused tail, so that the array does not keep removed widgets alive.
        Array.Clear(ordered, members.Count, ordered.Length - members.Count);
        Array.Sort(orderKeys, ordered, 0, members.Count);
    }

    /// <summary>
    /// Remembers geometry and first corner, which later let Refresh rewrite this widget alone.
    /// AddQuad makes the room; Write then puts the corners into the panel's space.
    /// </summary>
    private void Append(Widget widget, Geometry geometry)
    {
        widget.Geometry = geometry;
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
        if (widget.WantsPixels && !widget.IsMoving)
        {
            var pixels = Object.Host!.Screen.Height / ScreenSpace.ActiveHeight;
            // Only the copy is rounded; ToPanel stays exact for the comparison in Follow. At 1.5
            // pixels per unit, 10.3 becomes 15.45, then 15, then 10.
            space.M41 = MathF.Round(space.M41 * pixels) / pixels;
            space.M42 = MathF.Round(space.M42 * pixels) / pixels;
        }
        // Alpha in 256ths: 0.5 gives 128, and a corner alpha of 255 becomes 255 * 128 >> 8 = 127.
        // 256 means full and leaves the colour as it is.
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

    /// <summary>
    /// Multiplies from the object upwards and stops before the panel, whose own pose is added by
    /// Draw.
    /// </summary>
    private Matrix4x4 ToPanel(SceneObject thing)
    {
        if (thing == Object)
            return Matrix4x4.Identity;
        // Along the hierarchy rather than through the world: so a moving group gives its widgets the same numbers again.
        var space = LocalSpace(thing);
        for (var at = thing.Parent; at is not null && at != Object; at = at.Parent)
            space *= LocalSpace(at);
        return space;
    }

    /// <summary>
    /// Scale, then rotation, then translation. Unturned and unscaled objects skip the two matrix
    /// products.
    /// </summary>
    private static Matrix4x4 LocalSpace(SceneObject thing)
    {
        if (thing.LocalRotation.IsIdentity && thing.LocalScale == Vector3.One)
            return Matrix4x4.CreateTranslation(thing.LocalPosition);
        var space = Matrix4x4.CreateScale(thing.LocalScale) * Matrix4x4.CreateFromQuaternion(thing.LocalRotation);
        space.Translation = thing.LocalPosition;
        return space;
    }

    /// <summary>
    /// Goes up through all outer panels: alpha 0.5 under a widget showing 0.5 in a panel of 0.8
    /// gives 0.2.
    /// </summary>
    private float AlphaWithAbove()
    {
        var shown = alpha;
        if (widgetAbove is not null)
            shown *= widgetAbove.AlphaAbove * widgetAbove.Color.A;
        return panelAbove is null ? shown : shown * panelAbove.AlphaWithAbove();
    }
}
