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
    [Saved] private Vector4 hole;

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

    /// <summary>
    /// Left, bottom, right and top, 0..1 from its bottom left, of a middle that is left out: there is nothing in it, or something lies over it.
    /// Large empty surfaces cost much where no graphics card helps.
    /// </summary>
    public Vector4 Hole
    {
        get => hole;
        set => Change(ref hole, value);
    }

    /// <summary>Grows with every change of its look.</summary>
    internal int Version { get; private set; }

    /// <summary>Adds its corners as they stand in another space.</summary>
    internal void AddTo(Geometry geometry, in Matrix4x4 space)
    {
        if (color.A <= 0 || atlas.OrNull()?.Find(sprite) is not { } data)
            return;
        const float pixelsPerUnit = 100;
        var whole = new Vector2(data.PaddedWidth, data.PaddedHeight);
        var sheet = new Sheet(space, color.Bits, pivot * whole, size == default ? new Vector2(1 / pixelsPerUnit) : size / whole,
            new Vector2(data.X - data.Padding.Left, data.Y + data.Height + data.Padding.Bottom), new Vector2(atlas!.Width, atlas.Height));
        var (left, bottom) = ((float)data.Padding.Left, (float)data.Padding.Bottom);
        var (right, top) = (left + data.Width, bottom + data.Height);
        if (hole == default)
        {
            sheet.Add(geometry, left, bottom, right, top);
            return;
        }
        var (holeLeft, holeBottom, holeRight, holeTop) = (hole.X * whole.X, hole.Y * whole.Y, hole.Z * whole.X, hole.W * whole.Y);
        sheet.Add(geometry, left, bottom, right, holeBottom);
        sheet.Add(geometry, left, holeBottom, holeLeft, holeTop);
        sheet.Add(geometry, holeRight, holeBottom, right, holeTop);
        sheet.Add(geometry, left, holeTop, right, top);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Version++;
    }

    /// <summary>Where the pixels of the sprite lie: in space, counted up from its bottom left, and in the atlas, which counts down.</summary>
    private readonly record struct Sheet(Matrix4x4 Space, uint Color, Vector2 Pivot, Vector2 Scale, Vector2 InAtlas, Vector2 Atlas)
    {
        public void Add(Geometry geometry, float left, float bottom, float right, float top) =>
            geometry.AddQuad(Corner(left, bottom), Corner(left, top), Corner(right, top), Corner(right, bottom));

        private Vertex Corner(float x, float y)
        {
            var place = Vector3.Transform(new Vector3((new Vector2(x, y) - Pivot) * Scale, 0), Space);
            var (u, v) = ((InAtlas.X + x) / Atlas.X, (InAtlas.Y - y) / Atlas.Y);
            return new Vertex(place.X, place.Y, place.Z, u, v, Color);
        }
    }
}
