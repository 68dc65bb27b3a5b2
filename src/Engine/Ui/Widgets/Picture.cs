using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>Shows a picture of its own: a downloaded one, a background, a camera's view.</summary>
public sealed class Picture : UIBasicSprite
{
    [Saved] private Texture? texture;
    [Saved] private Material? material;
    [Saved] private Vector4 part = new(0, 0, 1, 1);
    private Material? own;

    /// <summary>None draws nothing.</summary>
    public Texture? Texture
    {
        get => texture.OrNull();
        set
        {
            texture = value;
            MarkChanged();
        }
    }

    /// <summary>Draws with this instead of the plain sprite material.</summary>
    public Material? CustomMaterial
    {
        get => material.OrNull();
        set => Change(ref material, value);
    }

    /// <summary>The part to show: x, y, width, height in 0..1 from the bottom left. Beyond 1 the picture repeats, if it does.</summary>
    public Vector4 Part
    {
        get => part;
        set => Change(ref part, value);
    }

    protected internal override Material? Material
    {
        get
        {
            if (CustomMaterial is { } custom)
                return custom;
            if (Texture is not { } shown)
                return null;
            own ??= new Material("sprite");
            own.MainTexture = shown;
            return own;
        }
    }

    protected override Vector4 OuterPicture => new(part.X, 1 - part.Y - part.W, part.X + part.Z, 1 - part.Y);

    protected override Vector2 PictureSize => Texture is { } shown ? new Vector2(shown.Width, shown.Height) : Vector2.Zero;

    /// <summary>Takes the picture away and frees it at once.</summary>
    public void DestroyTexture()
    {
        texture?.Destroy();
        Texture = null;
    }

    /// <summary>Takes the picture's own size.</summary>
    public void MakePixelPerfect()
    {
        if (Texture is { } shown)
            SetSize(shown.Width, shown.Height);
    }
}
