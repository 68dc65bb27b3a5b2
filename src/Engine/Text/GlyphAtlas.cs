using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Runemarch.Engine.Drawing;
using SkiaSharp;

namespace Runemarch.Engine;

/// <summary>A glyph's picture in the atlas, in pixels: its place there, and where its left and bottom lie from the pen.</summary>
internal readonly record struct GlyphPicture(int X, int Y, int Width, int Height, int Left, int Bottom);

/// <summary>All glyphs that a game has shown, in one picture: white, with their shape as alpha. When it is full it starts anew.</summary>
internal sealed class GlyphAtlas
{
    /// <summary>Font sizes are kept in parts of a pixel.</summary>
    public const int SizeSteps = 16;

    private const int FirstSide = 2048;
    private const int LargestSide = 8192;
    private const int Gap = 1;
    private const int WhiteSide = 4;

    private static readonly WorldValue<GlyphAtlas> current = new(static () => new GlyphAtlas());

    private readonly Dictionary<(FontFace Face, ushort Glyph, int Size, int Outline), GlyphPicture> pictures = [];
    private readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.White };
    private SKBitmap? scratch;
    private SKCanvas? canvas;
    private byte[] shape = [];
    private int side = FirstSide;
    private readonly List<Shelf> shelves = [];
    private int shelvesEnd;
    private int clearedAt = int.MinValue / 2;
    private bool filledUp;

    private GlyphAtlas()
    {
        Material = new Material("glyph") { Name = "glyphs" };
        Clear();
    }

    public static GlyphAtlas Current => current.Value;

    public Material Material { get; }

    /// <summary>Changes when glyphs have lost their places.</summary>
    public int Version { get; private set; }

    public float Side => side;

    /// <summary>A white spot, for lines.</summary>
    public float White => WhiteSide / 2f / side;

    /// <param name="size">Of the font, in 1/16 pixels.</param>
    /// <param name="outline">How far its outline reaches out, in quarters of a pixel; 0 is the glyph itself.</param>
    public GlyphPicture Get(FontFace face, ushort glyph, int size, int outline)
    {
        var key = (face, glyph, size, outline);
        if (!pictures.TryGetValue(key, out var picture))
            pictures[key] = picture = outline == 0 ? Draw(face, glyph, size) : DrawOutline(Get(face, glyph, size, 0), outline / 4f);
        return picture;
    }

    /// <summary>Makes room when the last drawing found none; true when everything must be drawn again.</summary>
    public bool MakeRoom()
    {
        if (!filledUp)
            return false;
        Clear();
        return true;
    }

    private void Clear()
    {
        // A second flood within a few frames means that this many glyphs are on the screen at once.
        var frame = Time.Frame;
        if (filledUp && side < LargestSide && frame - clearedAt < 30)
            side *= 2;
        clearedAt = frame;
        filledUp = false;
        pictures.Clear();
        Version++;
        shelves.Clear();
        shelvesEnd = WhiteSide + Gap;
        Material.MainTexture?.Destroy();
        Material.MainTexture = new Texture("glyphs", side, side, NewPixels(side)) { StartsEmpty = true };
        Material.MainTexture.MarkChanged(0, shelvesEnd);
    }

    /// <summary>Made when the first glyph is drawn: a game without texts on a screen never needs them.</summary>
    private static Func<int, byte[]> NewPixels(int side) => room =>
    {
        var pixels = new byte[side * side * 4 + room];
        for (var y = 0; y < WhiteSide; y++)
            pixels.AsSpan(y * side * 4, WhiteSide * 4).Fill(255);
        return pixels;
    };

    private GlyphPicture Draw(FontFace face, ushort glyph, int size)
    {
        using var font = new SKFont(face.Typeface, (float)size / SizeSteps) { Subpixel = true, Hinting = SKFontHinting.None };
        using var path = font.GetGlyphPath(glyph);
        if (path is null || path.IsEmpty)
            return default;
        var bounds = path.TightBounds;
        var left = (int)MathF.Floor(bounds.Left) - 1;
        var top = (int)MathF.Floor(bounds.Top) - 1;
        var width = (int)MathF.Ceiling(bounds.Right) + 1 - left;
        var height = (int)MathF.Ceiling(bounds.Bottom) + 1 - top;
        if (!Place(width, height, out var x, out var y))
            return default;
        Rasterize(path, left, top, width, height);
        Take(scratch!.GetPixelSpan(), scratch.RowBytes, x, y, width, height);
        return new GlyphPicture(x, y, width, height, left, -(top + height));
    }

    /// <summary>The outline is the glyph's own picture, grown.</summary>
    private GlyphPicture DrawOutline(in GlyphPicture glyph, float reach)
    {
        var rim = (int)MathF.Ceiling(reach);
        var (width, height) = (glyph.Width + 2 * rim, glyph.Height + 2 * rim);
        if (glyph.Width == 0 || !Place(width, height, out var x, out var y))
            return default;
        if (shape.Length < width * height)
            shape = new byte[width * height];
        shape.AsSpan(0, width * height).Clear();
        var pixels = Material.MainTexture!.Pixels;
        for (var row = 0; row < glyph.Height; row++)
        {
            var from = ((glyph.Y + row) * side + glyph.X) * 4 + 3;
            var to = (row + rim) * width + rim;
            for (var i = 0; i < glyph.Width; i++)
                shape[to + i] = pixels[from + i * 4];
        }
        Take(Outline.Widen(shape, width, width, height, reach), width, x, y, width, height);
        return new GlyphPicture(x, y, width, height, glyph.Left - rim, glyph.Bottom - rim);
    }

    private void Rasterize(SKPath path, int left, int top, int width, int height)
    {
        if (scratch is null || scratch.Width < width || scratch.Height < height)
        {
            var info = new SKImageInfo(Math.Max(scratch?.Width ?? 128, width), Math.Max(scratch?.Height ?? 128, height), SKColorType.Alpha8, SKAlphaType.Premul);
            canvas?.Dispose();
            scratch?.Dispose();
            scratch = new SKBitmap(info);
            canvas = new SKCanvas(scratch);
        }
        scratch.GetPixelSpan()[..(scratch.RowBytes * height)].Clear();
        canvas!.ResetMatrix();
        canvas.Translate(-left, -top);
        canvas.DrawPath(path, paint);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Take(ReadOnlySpan<byte> from, int rowLength, int x, int y, int width, int height)
    {
        var texture = Material.MainTexture!;
        var to = MemoryMarshal.Cast<byte, uint>(texture.Pixels.AsSpan());
        for (var row = 0; row < height; row++)
        {
            var source = from.Slice(row * rowLength, width);
            var target = to.Slice((y + row) * side + x, width);
            for (var i = 0; i < width; i++)
                target[i] = (uint)source[i] << 24 | 0xFFFFFF;
        }
        texture.MarkChanged(y, y + height);
    }

    /// <summary>Into the lowest shelf that is high enough, without wasting much; else onto a new one.</summary>
    private bool Place(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (shelf.Height >= height && shelf.Height <= height + 8 + height / 4 && shelf.End + width + Gap <= side && (best < 0 || shelf.Height < shelves[best].Height))
                best = i;
        }
        if (best < 0)
        {
            var high = (height + 7) / 8 * 8;
            if (shelvesEnd + high + Gap > side || width + Gap > side)
            {
                filledUp = true;
                return false;
            }
            best = shelves.Count;
            shelves.Add(new Shelf(shelvesEnd, high, 0));
            // The empty space around glyphs is seen with them.
            Material.MainTexture!.MarkChanged(shelvesEnd, shelvesEnd + high + Gap);
            shelvesEnd += high + Gap;
        }
        (x, y) = (shelves[best].End, shelves[best].Top);
        shelves[best] = shelves[best] with { End = x + width + Gap };
        return true;
    }

    private readonly record struct Shelf(int Top, int Height, int End);
}
