using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>Collects what the cameras of a host see into its frame.</summary>
public sealed class DrawingPass
{
    private readonly FrameWriter writer = new();
    private readonly DrawList list = new();
    private readonly List<Camera> cameras = [];
    private readonly List<Camera> once = [];
    private readonly List<Renderer?> renderers = [];
    private DrawOrder[] order = new DrawOrder[64];
    private int gaps;

    public Quality Quality { get; set; } = Quality.Fast;

    /// <summary>False lets frames stay empty: for a game that nobody looks at.</summary>
    public bool IsWanted { get; set; } = true;

    /// <summary>Grows whenever objects or components come, go, sleep, wake or change their order.</summary>
    public int HierarchyVersion { get; private set; }

    /// <summary>The enabled cameras in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras
    {
        get
        {
            SortCameras();
            return cameras;
        }
    }

    /// <summary>The first enabled camera that draws a layer.</summary>
    public Camera? CameraOf(int layer)
    {
        SortCameras();
        // The list itself: asked for often, and walked without a new object.
        foreach (var camera in cameras)
        {
            if (!camera.IsDestroyed && camera.Draws(layer))
                return camera;
        }
        return null;
    }

    /// <summary>The first enabled camera whose object is tagged "MainCamera".</summary>
    public Camera? MainCamera
    {
        get
        {
            SortCameras();
            foreach (var camera in cameras)
            {
                if (!camera.IsDestroyed && camera.Object.Tag == "MainCamera")
                    return camera;
            }
            return null;
        }
    }

    internal void DrawOnce(Camera camera) => once.Add(camera);

    internal void HierarchyChanged() => HierarchyVersion++;

    internal void Enabled(Component component)
    {
        if (component is Renderer renderer)
        {
            renderer.DrawingSlot = renderers.Count;
            renderers.Add(renderer);
        }
        else if (component is Camera camera)
        {
            cameras.Add(camera);
        }
    }

    internal void Disabled(Component component)
    {
        if (component is Renderer { DrawingSlot: >= 0 } renderer)
        {
            renderers[renderer.DrawingSlot] = null;
            renderer.DrawingSlot = -1;
            gaps++;
        }
        else if (component is Camera camera)
        {
            cameras.Remove(camera);
        }
    }

    internal Frame Draw()
    {
        writer.Begin();
        if (IsWanted && cameras.Count + once.Count > 0)
        {
            CloseGaps();
            SortCameras();
            foreach (var camera in once)
            {
                if (!camera.IsDestroyed && !cameras.Contains(camera))
                    Snapshot(camera);
            }
            for (var i = 0; i < cameras.Count; i++)
            {
                if (!cameras[i].IsDestroyed)
                    Draw(cameras[i], cameras[i].Target);
            }
        }
        once.Clear();
        writer.End();
        return writer.Frame;
    }

    private void Snapshot(Camera camera)
    {
        if (camera.Behind.OrNull() is not { } front)
        {
            Draw(camera, camera.Target);
            return;
        }
        writer.Wipe(camera.Target);
        for (var i = 0; i < cameras.Count && cameras[i].Depth < camera.Depth; i++)
        {
            if (cameras[i] is { IsDestroyed: false, Target: null } lower)
                Draw(lower, camera.Target);
        }
        Draw(camera, camera.Target, front);
    }

    private void Draw(Camera camera, Texture? target, UiPanel? front = null)
    {
        list.Clear();
        for (var i = 0; i < renderers.Count; i++)
        {
            if (renderers[i] is { IsDestroyed: false, IsShown: true } renderer && camera.Draws(renderer.Object.Layer))
                Ask(renderer, camera);
        }
        var view = camera.View;
        Sort(view);
        writer.BeginCamera(camera, target, view * camera.Projection);
        for (var i = 0; i < list.Count && (front is null || order[i].Queue < front.FirstQueue); i++)
            writer.Add(list.Items[order[i].Index]);
        writer.EndCamera();
    }

    private void Ask(Renderer renderer, Camera camera)
    {
        try
        {
            renderer.Draw(list, camera);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Sort(in Matrix4x4 view)
    {
        if (order.Length < list.Count)
            order = new DrawOrder[list.Items.Length];
        var sorted = true;
        for (var i = 0; i < list.Count; i++)
        {
            ref var item = ref list.Items[i];
            var seen = Vector3.Transform(item.ToWorld.Translation, view);
            order[i] = new DrawOrder(item.Queue, item.LeadsQueue ? float.PositiveInfinity : Rounded(seen.Z), Rounded(seen.Y), i);
            sorted &= i == 0 || order[i - 1].CompareTo(order[i]) < 0;
        }
        if (!sorted)
            order.AsSpan(0, list.Count).Sort();
    }

    /// <summary>Or the last bits of equal places would decide. What stands nowhere must not upset the sorting.</summary>
    private static float Rounded(float place) => float.IsNaN(place) ? 0 : MathF.Round(place, 3);

    private void SortCameras()
    {
        // Few and nearly always in order already; equal depths keep the order in which they were enabled.
        for (var i = 1; i < cameras.Count; i++)
        {
            for (var at = i; at > 0 && cameras[at - 1].Depth > cameras[at].Depth; at--)
                (cameras[at - 1], cameras[at]) = (cameras[at], cameras[at - 1]);
        }
    }

    private void CloseGaps()
    {
        if (gaps == 0)
            return;
        gaps = 0;
        var to = 0;
        for (var i = 0; i < renderers.Count; i++)
        {
            if (renderers[i] is not { } renderer)
                continue;
            renderer.DrawingSlot = to;
            renderers[to++] = renderer;
        }
        renderers.RemoveRange(to, renderers.Count - to);
    }

    /// <summary>By queue; then the farther first; then the one higher on the screen, so that a figure covers the feet behind it.</summary>
    private readonly record struct DrawOrder(int Queue, float Distance, float Height, int Index) : IComparable<DrawOrder>
    {
        public int CompareTo(DrawOrder other)
        {
            if (Queue != other.Queue)
                return Queue < other.Queue ? -1 : 1;
            if (Distance != other.Distance)
                return Distance > other.Distance ? -1 : 1;
            if (Height != other.Height)
                return Height > other.Height ? -1 : 1;
            return Index.CompareTo(other.Index);
        }
    }
}
