using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>Shows the layers of its mask in its part of the window, looking along its object's forward axis.</summary>
public class Camera : Component
{
    /// <summary>Lower is drawn first.</summary>
    public float Depth;

    public bool Orthographic = true;

    /// <summary>Half of what an orthographic camera sees in height, in world units.</summary>
    public float HalfHeight = 1;

    /// <summary>Degrees from the bottom to the top of the picture, for a camera with perspective.</summary>
    public float FieldOfView = 60;

    public float Near = 0.3f;

    public float Far = 1000;

    /// <summary>Keeps to the interface's column instead of <see cref="Viewport"/>.</summary>
    public bool InColumn;

    /// <summary>Shows things in the size that they have in the column, and what lies around it.</summary>
    public bool AroundColumn;

    /// <summary>Left, bottom, width, height in 0..1 of the window.</summary>
    public Vector4 Viewport = new(0, 0, 1, 1);

    /// <summary>One bit a layer that it draws.</summary>
    public uint Mask = uint.MaxValue;

    /// <summary>One bit a layer that takes input through this camera; 0 takes none.</summary>
    public uint InputMask;

    public bool Clears;

    public Color ClearColor = Color.Black;

    /// <summary>Draws into this picture instead of the window.</summary>
    public Texture? Target;

    /// <summary>A snapshot shows all that lies behind this group, what lower cameras draw too, and nothing from it on.</summary>
    [NotSaved] public UiPanel? Behind;

    /// <summary>Gets what is drawn up to this camera, before its effects.</summary>
    [NotSaved] public Texture? Keeps;

    /// <summary>After its picture, everything drawn so far goes through these materials, one after the other.</summary>
    [NotSaved] public List<Material> Effects = [];

    private ScreenSpace Screen => Object.Host!.Screen;

    /// <summary>The part of the window that it fills now.</summary>
    public Vector4 CurrentViewport => InColumn ? Screen.Column : Viewport;

    /// <summary>That part in pixels.</summary>
    public Vector4 PixelViewport
    {
        get
        {
            var (width, height) = Target is null ? (Screen.Width, Screen.Height) : (Target.Width, Target.Height);
            var part = CurrentViewport;
            return new Vector4(part.X * width, part.Y * height, part.Z * width, part.W * height);
        }
    }

    public float Aspect
    {
        get
        {
            var pixels = PixelViewport;
            return pixels.W <= 0 ? 1 : pixels.Z / pixels.W;
        }
    }

    private float SeenHalfHeight => AroundColumn ? HalfHeight / Screen.Column.W : HalfHeight;

    public Matrix4x4 View
    {
        get
        {
            var rotation = Quaternion.Conjugate(Object.Rotation);
            var view = Matrix4x4.CreateFromQuaternion(rotation);
            view.Translation = Vector3.Transform(-Object.Position, rotation);
            return view;
        }
    }

    public Matrix4x4 Projection => Orthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(2 * SeenHalfHeight * Aspect, 2 * SeenHalfHeight, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * Angles.ToRadians, Aspect, Near, Far);

    public Matrix4x4 ViewProjection => View * Projection;

    /// <summary>Takes over all settings of another camera; its place stays.</summary>
    public void CopyFrom(Camera other)
    {
        (Depth, Orthographic, HalfHeight, FieldOfView, Near, Far) = (other.Depth, other.Orthographic, other.HalfHeight, other.FieldOfView, other.Near, other.Far);
        (InColumn, AroundColumn, Viewport, Mask, InputMask) = (other.InColumn, other.AroundColumn, other.Viewport, other.Mask, other.InputMask);
        (Clears, ClearColor, Target) = (other.Clears, other.ClearColor, other.Target);
    }

    /// <summary>Draws once in this frame, enabled or not: with a target, a snapshot.</summary>
    public void DrawOnce() => Object.Host!.Drawing.DrawOnce(this);

    public bool Draws(int layer) => (Mask >> layer & 1) != 0;

    /// <summary>0..1 over its picture, 0.5 the middle; z is the distance along the view.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var distance = Vector3.Transform(world, View).Z;
        var clip = Vector4.Transform(new Vector4(world, 1), ViewProjection);
        var w = clip.W == 0 ? 1 : clip.W;
        return new Vector3(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, distance);
    }

    /// <summary>Takes z as the distance along the view.</summary>
    public Vector3 ViewportToWorld(Vector3 point)
    {
        var half = Orthographic ? SeenHalfHeight : MathF.Tan(FieldOfView / 2 * Angles.ToRadians) * point.Z;
        var seen = new Vector3((point.X * 2 - 1) * half * Aspect, (point.Y * 2 - 1) * half, point.Z);
        return Object.Position + Vector3.Transform(seen, Object.Rotation);
    }

    /// <summary>Pixels from the window's bottom left; z is the distance along the view.</summary>
    public Vector3 WorldToScreen(Vector3 world)
    {
        var point = WorldToViewport(world);
        var pixels = PixelViewport;
        return new Vector3(pixels.X + point.X * pixels.Z, pixels.Y + point.Y * pixels.W, point.Z);
    }

    public Vector3 ScreenToViewport(Vector3 screen)
    {
        var pixels = PixelViewport;
        return new Vector3((screen.X - pixels.X) / pixels.Z, (screen.Y - pixels.Y) / pixels.W, screen.Z);
    }

    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(ScreenToViewport(screen));

    public bool HoldsScreenPoint(Vector2 screen)
    {
        var pixels = PixelViewport;
        return screen.X >= pixels.X && screen.X < pixels.X + pixels.Z && screen.Y >= pixels.Y && screen.Y < pixels.Y + pixels.W;
    }

    /// <summary>From the camera's near plane through a point of the screen.</summary>
    public Ray RayThrough(Vector2 screen)
    {
        var near = ScreenToWorld(new Vector3(screen, Near));
        var far = ScreenToWorld(new Vector3(screen, Near + 1));
        return new Ray(near, Vector3.Normalize(far - near));
    }
}

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}
