/*
 * Runs a camera in step with the board's main camera, with a private copy of a material among its
 * effects, and puts the texture that camera keeps on a mesh. A frame first copies the board
 * camera, then fits the quad to the screen, applies the animated values and last decides whether
 * the quad shows. That order matters, because an animation can switch the quad on or off through
 * renderMeshEnabled, which ShowPicture reads at the end. The material copies and the kept texture
 * belong to this component and are destroyed with it.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>On a camera that looks where the board's does: passes the picture through a material that changes, and shows it again on a quad.</summary>
public sealed class FxDrawQuad : Component
{
    public enum PropType
    {
        Float = 0,
        Vector = 1,
        Color = 2,
        TextureOffset = 3,
        TextureScale = 4,
        RenderMeshEnabled = 5,
    }

    public Material? material;
    public MatAnim[] anim = [];
    public Material? renderMeshMaterial;
    public MaterialRenderer? renderMesh;
    public SceneObject? renderMeshTrans;

    /// <summary>Of the quad at scale 1.</summary>
    public Vector3 originSize = new(1, 2, 1);

    public float scaleFactor = 1;

    private Camera cam = null!;
    private Camera? refCam;
    private Material? m_material;
    private Material? m_renderMeshMaterial;
    private double startTime;
    private bool renderMeshEnabled = true;

    protected override void OnCreated()
    {
        cam = Object.GetOrAdd<Camera>();
        // The animations write into this copy, so the material set from outside keeps its own
        // values.
        m_material = material?.Copy() ?? new Material("copy");
        m_renderMeshMaterial = renderMeshMaterial?.Copy();
        if (renderMesh is MeshRenderer { Mesh: null } bare)
            bare.Mesh = NewQuad(originSize.X / 2, originSize.Y / 2);
    }

    protected override void OnEnabled()
    {
        // The animations count from here, so they start over whenever the component is enabled.
        startTime = Time.Now;
        cam.Effects.Add(m_material!);
    }

    protected override void OnFrame()
    {
        FollowBoardCamera();
        var screen = Object.Host!.Screen;
        // A size of 0 or less in any axis counts as 1, which keeps the division below finite.
        var size = Vector3.ConditionalSelect(Vector3.GreaterThan(originSize, Vector3.Zero), originSize, Vector3.One);
        // Gives the quad the screen's shape at a height of scaleFactor: on 1920 x 1080 with the
        // default size the scale is (1.78, 0.5, 1), which makes the 1 x 2 quad 1.78 wide and 1
        // high.
        renderMeshTrans?.LocalScale = new Vector3((float)screen.Width / screen.Height, 1, 1) * scaleFactor / size;
        foreach (var change in anim)
            Apply(change, m_material!, (float)(Time.Now - startTime));
        ShowPicture(screen);
    }

    protected override void OnDisabled() => cam.Effects.Remove(m_material!);

    protected override void OnDestroyed()
    {
        m_material?.Destroy();
        m_renderMeshMaterial?.Destroy();
        cam.Keeps?.Destroy();
    }

    private static Geometry NewQuad(float x, float y)
    {
        var (quad, white) = (new Geometry(), Color.White.Bits);
        quad.AddQuad(new Vertex(-x, -y, 0, 0, 1, white), new Vertex(-x, y, 0, 0, 0, white), new Vertex(x, y, 0, 1, 0, white), new Vertex(x, -y, 0, 1, 1, white));
        return quad;
    }

    private void FollowBoardCamera()
    {
        var cameras = Object.Host!.Drawing.Cameras;
        // The search runs only while no living camera is held, so the first match is kept until it
        // dies. If none matches, this camera stays as it is for the frame.
        for (var i = 0; i < cameras.Count && !refCam.IsAlive(); i++)
        {
            if (cameras[i] != cam && cameras[i].Object is { Layer: Layers.Game, Tag: "MainCamera" })
                refCam = cameras[i];
        }
        if (!refCam.IsAlive())
            return;
        cam.CopyFrom(refCam);
        // Right after it, or that one would draw over the effect.
        cam.Depth = MathF.BitIncrement(cam.Depth);
        (Object.Position, Object.Rotation) = (refCam.Position, refCam.Object.Rotation);
    }

    private void Apply(MatAnim change, Material to, float time)
    {
        switch (change.type)
        {
            case PropType.Float:
                to.SetFloat(change.name, change.GetFloat(time));
                break;
            case PropType.Vector or PropType.Color:
                to.SetVector(change.name, change.GetVector(time));
                break;
            case PropType.TextureOffset:
                to.TextureOffset = change.GetVector2(time);
                break;
            case PropType.TextureScale:
                to.TextureScale = change.GetVector2(time);
                break;
            // Leaves the material alone: the curve's x is read as a switch, on from 0.5 up.
            case PropType.RenderMeshEnabled:
                renderMeshEnabled = change.GetFloat(time) >= 0.5f;
                break;
        }
    }

    private void ShowPicture(ScreenSpace screen)
    {
        if (renderMesh is null || m_renderMeshMaterial is null)
            return;
        // A missing texture or a changed screen size leads to a new one, and the old one is
        // destroyed first. The quad is hidden for that frame and follows renderMeshEnabled again
        // from the next, if the size holds.
        if (cam.Keeps is not { } kept || kept.Width != screen.Width || kept.Height != screen.Height)
        {
            cam.Keeps?.Destroy();
            m_renderMeshMaterial.MainTexture = cam.Keeps = Texture.ForCamera("seen", screen.Width, screen.Height);
            renderMesh.Material = m_renderMeshMaterial;
            // Until the camera has drawn into it there is nothing to show.
            renderMesh.IsShown = false;
            return;
        }
        renderMesh.IsShown = renderMeshEnabled;
    }

    /// <summary>One value of the material over time; the curves run from 0 to 1 in its duration.</summary>
    [SavedRecord]
    public sealed class MatAnim
    {
        public string name = "";
        public float duration = 1;
        public PropType type;
        public Curve x = new(), y = new(), z = new(), w = new();

        public float GetFloat(float time) => GetVector(time).X;

        public Vector2 GetVector2(float time) => GetVector(time).AsVector2();

        public Vector4 GetVector(float time)
        {
            // With a duration of 2, a time of 0.5 reads the curves at 0.25. A duration of 0 holds
            // them at their start instead of dividing by zero.
            var u = duration == 0 ? 0 : time / duration;
            return new Vector4(x.Evaluate(u), y.Evaluate(u), z.Evaluate(u), w.Evaluate(u));
        }

        public Color GetColor(float time)
        {
            var v = GetVector(time);
            return new Color(v.X, v.Y, v.Z, v.W);
        }
    }
}
