using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>One layer of a flat figure: a sprite that stands on its object, x to the right and y up. A <see cref="FigureMesh"/> draws it.</summary>
public sealed class FigurePart : Component, IColored
{
    [Saved] private Atlas? atlas;
    [Saved] private string sprite = "";
    [Saved] private Vector2 pivot = new(0.5f, 0.5f);
    [Saved] private Vector2 size;
    [Saved] private Color color = Color.White;
    [Saved] private int order;

    /// <summary>Says where the sprite lies; the picture itself comes from the mesh's material.</summary>
    public Atlas? Atlas
    {
        get => atlas;
        set => Change(ref atlas, value);
    }

    public string Sprite
    {
        get => sprite;
        set => Change(ref sprite, value);
    }

    /// <summary>The point of the sprite that lies on the object: 0..1 from its bottom left.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>In the units of its object; zero takes the sprite's own size at 100 pixels a unit.</summary>
    public Vector2 Size
    {
        get => size;
        set => Change(ref size, value);
    }

    public Color Color
    {
        get => color;
        set => Change(ref color, value);
    }

    /// <summary>Higher lies on top; equal ones as they stand in the hierarchy.</summary>
    public int Order
    {
        get => order;
        set => Change(ref order, value);
    }

    /// <summary>Grows with every change of its look.</summary>
    internal int Version { get; private set; }

    /// <summary>Adds its four corners as they stand in another space.</summary>
    internal void AddTo(Geometry geometry, in Matrix4x4 space)
    {
        if (color.A <= 0 || atlas.OrNull()?.Find(sprite) is not { } data)
            return;
        const float pixelsPerUnit = 100;
        var scale = size == default ? new Vector2(1 / pixelsPerUnit) : size / new Vector2(data.PaddedWidth, data.PaddedHeight);
        var left = (data.Padding.Left - pivot.X * data.PaddedWidth) * scale.X;
        var bottom = (data.Padding.Bottom - pivot.Y * data.PaddedHeight) * scale.Y;
        var (right, top) = (left + data.Width * scale.X, bottom + data.Height * scale.Y);
        var (u0, u1) = ((float)data.X / atlas!.Width, (float)(data.X + data.Width) / atlas.Width);
        var (v0, v1) = ((float)data.Y / atlas.Height, (float)(data.Y + data.Height) / atlas.Height);
        var bits = color.Bits;
        geometry.AddQuad(
            Corner(left, bottom, u0, v1, bits, space),
            Corner(left, top, u0, v0, bits, space),
            Corner(right, top, u1, v0, bits, space),
            Corner(right, bottom, u1, v1, bits, space));
    }

    private static Vertex Corner(float x, float y, float u, float v, uint color, in Matrix4x4 space)
    {
        var place = Vector3.Transform(new Vector3(x, y, 0), space);
        return new Vertex(place.X, place.Y, place.Z, u, v, color);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Version++;
    }
}
