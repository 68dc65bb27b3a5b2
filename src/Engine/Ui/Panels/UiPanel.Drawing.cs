/*
 * Keeps the panel's widgets and their geometry from frame to frame, so that a still interface
 * costs little to draw. Collect walks the hierarchy into members, parents before children. Refresh
 * compares each member with what was last seen of it and either writes its corners in place or
 * rebuilds the batches, and Draw hands the batches over with one matrix, clip and alpha. The flag
 * orderChanged ties them together: it is set when the kept layout no longer fits, and Refresh acts
 * on it and clears it.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public sealed partial class UiPanel
{
    private const float LeastAlpha = 0.001f;

    private readonly List<UiBatch> batches = [];
    private readonly List<Widget> members = [];
    private int glyphVersion;
    private bool orderChanged = true;

    private Matrix4x4 resting;
    /// <summary>
    /// What resting was computed for. Pose -1 stands for not yet seen, so the first look doesn't
    /// count as a movement.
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
                LeadsQueue = true,
                Clip = clip,
                Alpha = shown,
            });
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
        // With pose 7 seen before and 8 now, the group is moving and is drawn unrounded, since
        // rounding each step would make it jerk. The zeroed width then makes the next comparison
        // fail; if the pose is still 8 by then, the place is rounded and kept.
        var moved = restingSeen.Pose != seen.PoseVersion && restingSeen.Pose >= 0;
        restingSeen = seen;
        resting = Object.ToWorld;
        if (moved)
        {
            // Looked at once more in the next frame, when it may have come to rest.
            restingSeen.Width = 0;
        }
        else if (camera.Orthographic)
        {
            // Only X and Y are rounded, say 100.4 to 100; the depth stays, so the point comes back
            // at its old distance from the camera.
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
        // The walk itself misses widgets dropped from or added at the end, as the other places
        // still match; the count shows them.
        if (before != members.Count)
            orderChanged = true;
    }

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
            if (glyphsMoved && widget is Label)
                widget.IsChanged = true;
            if (!Follow(widget))
                continue;
            changed = true;
            // Writing in place relies on the widget having the same number of corners and the same
            // material as before; Follow sets orderChanged otherwise. Follow still runs for the
            // remaining widgets, as the rebuild needs their current state.
            if (orderChanged || widget.ShownCorners == 0)
                continue;
            Write(widget);
            widget.Geometry!.MarkChanged();
        }
        if (orderChanged)
            Rebuild();
        if (GeometryRebuilt is { } rebuilt && (changed || orderChanged))
            Host.Guard(rebuilt);
        orderChanged = false;
    }

    private void Collect(SceneObject thing, Widget? above, ref int at, bool isRoot)
    {
        var components = thing.ComponentList;
        // Checked before the widgets, so a widget on the same object as an inner panel belongs to
        // that panel, with everything below it. The root skips this, or the panel would find
        // itself and stop.
        for (var i = 0; i < components.Count && !isRoot; i++)
        {
            if (components[i] is not UiPanel inner)
                continue;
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
            // If B goes from A, B, C, then C now meets B's place, takes it and is treated as new:
            // the pose of -1 makes Follow work out its place again.
            if (members[at] != widget || widget.Above != above)
            {
                members[at] = widget;
                widget.Above = above;
                widget.SeenPose = -1;
                orderChanged = true;
            }
            at++;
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
        // Parents come first in members, so their AlphaAbove is already current here. A parent
        // with 0.5 above it and 0.5 of its own gives 0.25.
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
            // A pose also changes when the whole panel moves, but then this matrix stays equal and
            // no corners need writing.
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
            widget.IsMoving = false;
            write |= widget.WantsPixels;
        }
        // Refilled before the bounds and corner count below, which are read from the quads.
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
            orderChanged |= isShuffled;
        }
        var material = widget.Material;
        // A clear widget that only marks the place of an effect in the order needs that place.
        var corners = material is null || above * (widget.HearsDrawing ? 1 : widget.Color.A) < LeastAlpha ? 0 : widget.Quads.Count;
        if (corners != widget.ShownCorners || material != widget.ShownWith)
        {
            widget.ShownCorners = corners;
            widget.ShownWith = material;
            orderChanged = true;
        }
        return true;
    }

    private Matrix4x4 ToPanel(SceneObject thing)
    {
        if (thing == Object)
            return Matrix4x4.Identity;
        // Along the hierarchy rather than through the world: so a moving group gives its widgets the same numbers again.
        var space = LocalSpace(thing);
        // Multiplies from the widget outwards and stops short of the panel, whose own place is
        // applied in Draw.
        for (var at = thing.Parent; at is not null && at != Object; at = at.Parent)
            space *= LocalSpace(at);
        return space;
    }

    private static Matrix4x4 LocalSpace(SceneObject thing)
    {
        if (thing.LocalRotation.IsIdentity && thing.LocalScale == Vector3.One)
            return Matrix4x4.CreateTranslation(thing.LocalPosition);
        // Scale, then rotation, then place. The product of the first two has no translation, so
        // setting it equals multiplying by a third matrix.
        var space = Matrix4x4.CreateScale(thing.LocalScale) * Matrix4x4.CreateFromQuaternion(thing.LocalRotation);
        space.Translation = thing.LocalPosition;
        return space;
    }

    /// <summary>
    /// AlphaAbove holds widget alphas only, so each panel's own alpha enters once, through the
    /// recursion: 0.8 here, 0.5 from the widget above and 0.5 from the outer panel give 0.2.
    /// </summary>
    private float AlphaWithAbove()
    {
        var shown = alpha;
        if (widgetAbove is not null)
            shown *= widgetAbove.AlphaAbove * widgetAbove.Color.A;
        return panelAbove is null ? shown : shown * panelAbove.AlphaWithAbove();
    }
}
