/*
 * Finds the object under a screen point or along a ray. Colliders sit in one list, and each keeps
 * its index there in Slot. HitTest asks the cameras from the last to the first; within a camera
 * Meets decides what the ray touches and Hit.IsAbove which of two touched things wins. On the way
 * it writes LastEventPosition, CurrentCamera and LastWorldPosition. Removal just blanks an entry,
 * and CloseGaps must run before a search to pack the list again.
 */
using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

public sealed partial class Input
{
    /// <summary>
    /// An entry is null once its collider has been removed; until CloseGaps runs, the indices of
    /// the others stay as they were.
    /// </summary>
    private readonly List<Collider?> colliders = [];
    private int gaps;

    internal void Add(Collider collider)
    {
        collider.Slot = colliders.Count;
        colliders.Add(collider);
    }

    /// <summary>
    /// Takes the same time however long the list is, because nothing moves up. A Slot of -1 marks a
    /// collider as not listed, so a second removal does nothing.
    /// </summary>
    internal void Remove(Collider collider)
    {
        if (collider.Slot < 0)
            return;
        colliders[collider.Slot] = null;
        collider.Slot = -1;
        gaps++;
    }

    /// <summary>What a press at this place of the screen would reach: of the highest camera that has something there, what is drawn last.</summary>
    public SceneObject? HitTest(Vector2 place)
    {
        CloseGaps();
        LastEventPosition = place;
        var cameras = host.Drawing.Cameras;
        Camera? first = null;
        for (var i = cameras.Count - 1; i >= 0; i--)
        {
            var camera = cameras[i];
            if (camera.InputMask == 0 || !camera.HoldsScreenPoint(place))
                continue;
            // Kept even when this camera has no hit: if none of the others has one either, the
            // world position below is worked out from it.
            first ??= camera;
            if (HitTest(camera, place) is not { } hit)
                continue;
            CurrentCamera = camera;
            return hit;
        }
        if (first is not null)
        {
            CurrentCamera = first;
            // A camera at Z -10 passes a depth of 10.
            LastWorldPosition = first.ScreenToWorld(new Vector3(place, -first.Object.Position.Z));
        }
        return null;
    }

    /// <summary>A press in its middle would reach it: nothing covers it there.</summary>
    public bool Reaches(SceneObject thing)
    {
        if (!thing.ActiveInHierarchy || thing.Get<Collider>() is not { IsActiveAndEnabled: true } || host.Drawing.CameraOf(thing.Layer) is not { } camera)
            return false;
        var middle = camera.WorldToScreen(thing.Get<Widget>()?.WorldCenter ?? thing.Position);
        // Looking must not move the pointer.
        var pointer = LastEventPosition;
        var reached = HitTest(new Vector2(middle.X, middle.Y));
        LastEventPosition = pointer;
        return reached == thing;
    }

    /// <summary>Whether a press that meets both reaches the first.</summary>
    public static bool LiesOver(SceneObject one, SceneObject other) => new Hit(one).IsAbove(new Hit(other));

    /// <summary>The nearest collider that a ray meets.</summary>
    public SceneObject? Cast(Ray ray, float farthest = float.MaxValue)
    {
        // The limit shrinks with each accepted hit. With hits at 5, 3 and 4 in list order, 5 and
        // then 3 are taken and 4 is refused as farther than 3. A negative distance lies behind the
        // ray's origin.
        CloseGaps();
        Collider? nearest = null;
        foreach (var collider in colliders)
        {
            if (collider is null || !Meets(collider, ray, out var world))
                continue;
            var distance = Vector3.Dot(world - ray.Origin, ray.Direction);
            if (distance < 0 || distance > farthest)
                continue;
            farthest = distance;
            nearest = collider;
        }
        return nearest?.Object;
    }

    private SceneObject? HitTest(Camera camera, Vector2 place)
    {
        var ray = camera.RayThrough(place);
        var top = default(Hit);
        foreach (var collider in colliders)
        {
            // The mask has one bit per layer: 32 shifted right by 5 leaves 1, so a camera with
            // that mask hears layer 5.
            if (collider is null || (camera.InputMask >> collider.Object.Layer & 1) == 0 || !Meets(collider, ray, out var world))
                continue;
            var panel = collider.Object.GetAbove<UiPanel>();
            // The part of a collider that its panel doesn't show at this point can't be pressed.
            if (panel is not null && !panel.IsVisible(world))
                continue;
            var hit = new Hit(collider.Object, panel, world);
            // A default Hit has no Thing and stands for nothing found yet.
            if (top.Thing is null || hit.IsAbove(top))
                top = hit;
        }
        if (top.Thing is not null)
            LastWorldPosition = top.World;
        return top.Thing;
    }

    /// <summary>
    /// Works in the collider's own space, where its box is flat: the ray is cut with the plane at
    /// Center.Z and the point compared with the box. From Z -10 with a direction Z of 2, a plane at
    /// 0 is met after 5 steps. Points behind the origin count too; Cast sorts them out itself.
    /// </summary>
    private static bool Meets(Collider collider, in Ray ray, out Vector3 world)
    {
        world = default;
        if (collider.IsDestroyed || !collider.TryGetToLocal(out var toLocal))
            return false;
        var origin = Vector3.Transform(ray.Origin, toLocal);
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        // A ray parallel to the plane would divide by zero.
        if (MathF.Abs(direction.Z) < 1e-9f)
            return false;
        var point = origin + direction * ((collider.Center.Z - origin.Z) / direction.Z);
        if (!Boxes.Holds(collider.LocalBox, new Vector2(point.X, point.Y)))
            return false;
        world = Vector3.Transform(point, collider.Object.ToWorld);
        return true;
    }

    private void CloseGaps()
    {
        if (gaps == 0)
            return;
        gaps = 0;
        colliders.RemoveAll(static collider => collider is null);
        // Packing moves entries down, and a stale Slot would make Remove blank another collider.
        for (var i = 0; i < colliders.Count; i++)
            colliders[i]!.Slot = i;
    }

    private readonly record struct Hit(SceneObject Thing, UiPanel? Panel, Vector3 World)
    {
        public Hit(SceneObject thing)
            : this(thing, thing.GetAbove<UiPanel>(), default)
        {
        }

        /// <summary>
        /// Panels decide first, and a thing in a panel lies above one without. Within the same
        /// panel the greater depth wins, and at equal depth the hierarchy order.
        /// </summary>
        public bool IsAbove(in Hit other)
        {
            if (Panel != other.Panel)
            {
                if (Panel is null || other.Panel is null)
                    return other.Panel is null;
                return PanelStage.Compare(Panel, other.Panel) > 0;
            }
            var (mine, its) = (DepthOf(Thing), DepthOf(other.Thing));
            return mine != its ? mine > its : HierarchyOrder.Compare(Thing, other.Thing) > 0;
        }

        /// <summary>
        /// A thing without a widget ranks as the highest widget below it: children at depths 3 and
        /// 7 give 7, none at all gives 0.
        /// </summary>
        private static int DepthOf(SceneObject thing) => thing.Get<Widget>() is { } own ? own.Depth : HighestBelow(thing) ?? 0;

        private static int? HighestBelow(SceneObject thing)
        {
            int? highest = null;
            foreach (var child in thing.ChildList)
            {
                // An inactive child is skipped with its whole branch.
                if (!child.Active)
                    continue;
                var depth = child.Get<Widget>()?.Depth;
                if (HighestBelow(child) is { } below && (depth is null || below > depth))
                    depth = below;
                if (depth is not null && (highest is null || depth > highest))
                    highest = depth;
            }
            return highest;
        }
    }
}
