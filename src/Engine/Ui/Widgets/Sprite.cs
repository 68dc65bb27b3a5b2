using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>Shows a sprite of an atlas by its name.</summary>
public sealed class Sprite : UIBasicSprite
{
    [Saved] private Atlas? atlas;
    [Saved] private string spriteName = "";

    /// <summary>None draws nothing; the name may come first.</summary>
    public Atlas? Atlas
    {
        get => atlas.OrNull();
        set => Change(ref atlas, value);
    }

    public string SpriteName
    {
        get => spriteName;
        set => Change(ref spriteName, value ?? "");
    }

    public bool HasAtlas => atlas.IsAlive();

    /// <summary>Where the sprite lies in its atlas; null when the atlas has none of that name.</summary>
    public SpriteData? Data => spriteName.Length == 0 ? null : Atlas?.Find(spriteName);

    protected internal override Material? Material => Data is null ? null : atlas!.Material;

    protected override Vector4 OuterPicture => PictureOf(default);

    protected override Vector4 InnerPicture => PictureOf(Border);

    protected override Edges Border => Data?.Border ?? default;

    protected override Vector2 PictureSize => Data is { } data ? new Vector2(data.PaddedWidth, data.PaddedHeight) : Vector2.Zero;

    protected override Vector4 drawingUVsBleed
    {
        get
        {
            if (Data is not { } data)
                return Vector4.Zero;
            var bleed = data.Bleed;
            return new Vector4(bleed.Left / (float)atlas!.Width, bleed.Top / (float)atlas.Height, -bleed.Right / (float)atlas.Width, -bleed.Bottom / (float)atlas.Height);
        }
    }

    /// <summary>The box less the empty rim that was cut away from the sprite.</summary>
    protected override Vector4 DrawingBox
    {
        get
        {
            var box = LocalBox;
            if (Data is not { } data || type is Type.Tiled or Type.Inner || data.Padding == default)
                return box;
            var padding = data.Padding;
            if (type is not (Type.Simple or Type.Filled or Type.GridFill or Type.SimpleCenter))
                return box + new Vector4(padding.Left, padding.Bottom, -padding.Right, -padding.Top);
            var (right, top) = ((float)padding.Right, (float)padding.Top);
            var (width, height) = ((float)data.PaddedWidth, (float)data.PaddedHeight);
            // An odd size counts one more, so that halves fall on whole units.
            if (data.PaddedWidth % 2 != 0)
                (right, width) = (right + 1, width + 1);
            if (data.PaddedHeight % 2 != 0)
                (top, height) = (top + 1, height + 1);
            var scale = new Vector2((box.Z - box.X) / width, (box.W - box.Y) / height);
            return box + new Vector4(padding.Left * scale.X, padding.Bottom * scale.Y, -right * scale.X, -top * scale.Y);
        }
    }

    /// <summary>Takes the sprite's own size, a scale of 1 and a whole place.</summary>
    public void MakePixelPerfect()
    {
        if (Data is not { } data)
            return;
        SetSize(data.PaddedWidth, data.PaddedHeight);
        Object.LocalScale = Vector3.One;
        var place = Object.LocalPosition;
        Object.LocalPosition = new Vector3(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z));
    }

    /// <summary>How far the middle of the inner area lies from the middle of the padded sprite, in its pixels, y up.</summary>
    public Vector3 GetInnerCenterOffset()
    {
        if (Data is not { } data)
            return Vector3.Zero;
        var (border, padding) = (data.Border, data.Padding);
        var x = border.Left + padding.Left + (data.Width - border.Left - border.Right) / 2f;
        var y = border.Top + padding.Top + (data.Height - border.Top - border.Bottom) / 2f;
        return new Vector3(x - data.PaddedWidth / 2f, data.PaddedHeight / 2f - y, 0);
    }

    private Vector4 PictureOf(Edges inset)
    {
        if (Data is not { } data)
            return Vector4.Zero;
        return new Vector4(
            (data.X + inset.Left) / (float)atlas!.Width,
            (data.Y + inset.Top) / (float)atlas.Height,
            (data.X + data.Width - inset.Right) / (float)atlas.Width,
            (data.Y + data.Height - inset.Bottom) / (float)atlas.Height);
    }
}
