using System.Globalization;
using System.Text;
using System.Xml;
using System.Xml.Linq;
using MemoryPack;
using Runemarch.Engine;
using SkiaSharp;
using Svg.Skia;

namespace Runemarch.Tools.Content.Art;

/// <summary>
/// Vector pictures. Each folder under content/art is an atlas, each file in it a sprite of that name; content/textures holds whole pictures.
/// An svg's width and height are interface units. "data-border" (left right top bottom) says what a frame keeps when it stretches.
/// </summary>
public sealed class ArtSource : IContentSource
{
    /// <summary>Pixels to an interface unit, so that art stays sharp in a tall window.</summary>
    private const int Fineness = 2;

    /// <summary>Wide enough for the smaller copies by which a window shows a shrunk sprite: they mustn't catch its neighbour.</summary>
    private const int Gap = 4;

    public void Build(ContentBuild build)
    {
        var art = Path.Combine(build.SourceFolder, "art");
        var atlases = Directory.Exists(art) ? Directory.GetDirectories(art) : [];
        var works = atlases.Select(static folder => Directory.GetFiles(folder, "*.svg")).OrderByDescending(static files => files.Length)
            .Select(files => (Action)(() => BuildAtlas(build, files)))
            .Concat(build.Files("textures", "*.svg").Select(file => (Action)(() => BuildPicture(build, file))));
        ContentBuild.OnAllCores(works, static work => work());
    }

    private static void BuildPicture(ContentBuild build, string file)
    {
        var name = Path.GetRelativePath(Path.Combine(build.SourceFolder, "textures"), file).Replace('\\', '/')[..^4];
        var png = build.Cached("texture 1", [File.ReadAllBytes(file)], () => Draw(build, file) is { } drawn ? Png(drawn.Bitmap) : []);
        if (png.Length > 0)
            build.Add("gui/textures/" + name, AssetKinds.Picture, png);
    }

    private static void BuildAtlas(ContentBuild build, string[] files)
    {
        if (files.Length == 0)
            return;
        Array.Sort(files, StringComparer.Ordinal);
        var name = "atlas/" + Path.GetFileName(Path.GetDirectoryName(files[0]));
        var inputs = files.SelectMany(static file => new[] { Encoding.UTF8.GetBytes(Path.GetFileName(file)), File.ReadAllBytes(file) }).ToArray();
        build.Add(name, AssetKinds.Atlas, build.Cached("atlas 4", inputs, () => Pack(build, files)));
        build.Add(name + "_gray", AssetKinds.GrayAtlas, Encoding.UTF8.GetBytes(name));
    }

    private static byte[] Pack(ContentBuild build, string[] files)
    {
        var sprites = files.AsParallel().AsOrdered().Select(file => Draw(build, file)).OfType<Drawn>().OrderByDescending(static sprite => sprite.Height).ToList();
        var data = Paint(Lay(sprites));
        sprites.ForEach(static sprite => sprite.Bitmap.Dispose());
        return MemoryPackSerializer.Serialize(data);
    }

    /// <summary>Puts sprites into rows, the highest first.</summary>
    private static Sheet Lay(List<Drawn> sprites)
    {
        var area = sprites.Sum(static sprite => (long)(sprite.Width + Gap) * (sprite.Height + Gap));
        var width = 256;
        while (width < 2048 && (long)width * width < area * 5 / 4)
            width *= 2;
        width = Math.Max(width, sprites.Count == 0 ? 0 : sprites.Max(static sprite => sprite.Width) + Gap * 2);
        var (x, y, row) = (Gap, Gap, 0);
        foreach (var sprite in sprites)
        {
            if (x + sprite.Width + Gap > width)
                (x, y, row) = (Gap, y + row + Gap, 0);
            (sprite.X, sprite.Y) = (x, y);
            x += sprite.Width + Gap;
            row = Math.Max(row, sprite.Height);
        }
        return new Sheet(sprites, width, y + row + Gap);
    }

    private static AtlasData Paint(Sheet sheet)
    {
        using var picture = new SKBitmap(new SKImageInfo(sheet.Width * Fineness, sheet.Height * Fineness, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(picture))
        {
            canvas.Clear(SKColors.Transparent);
            foreach (var sprite in sheet.Sprites)
                DrawInto(canvas, sprite);
        }
        return new AtlasData
        {
            Width = sheet.Width,
            Height = sheet.Height,
            Picture = Png(picture),
            Sprites = [.. sheet.Sprites.Select(static sprite => new SpriteData
            {
                Name = sprite.Name, X = sprite.X, Y = sprite.Y, Width = sprite.Width, Height = sprite.Height,
                Border = sprite.Border, Padding = sprite.Padding,
            })],
        };
    }

    /// <summary>What fills its whole rectangle goes on into the gap: laid side by side, walls and planks show no seams in a low window.</summary>
    private static void DrawInto(SKCanvas canvas, Drawn sprite)
    {
        var (bitmap, x, y) = (sprite.Bitmap, sprite.X * Fineness, sprite.Y * Fineness);
        if (IsFilled(bitmap))
        {
            const int beyond = Gap * Fineness / 2;
            using var paint = new SKPaint();
            paint.Shader = bitmap.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKMatrix.CreateTranslation(x, y));
            canvas.DrawRect(x - beyond, y - beyond, bitmap.Width + beyond * 2, bitmap.Height + beyond * 2, paint);
        }
        canvas.DrawBitmap(bitmap, x, y, SKSamplingOptions.Default);
    }

    private static bool IsFilled(SKBitmap bitmap)
    {
        var (right, bottom) = (bitmap.Width - 1, bitmap.Height - 1);
        return (bitmap.GetPixel(0, 0).Alpha & bitmap.GetPixel(right, 0).Alpha & bitmap.GetPixel(0, bottom).Alpha & bitmap.GetPixel(right, bottom).Alpha) == byte.MaxValue;
    }

    private static Drawn? Draw(ContentBuild build, string file)
    {
        var name = build.NameOf(file);
        try
        {
            var root = XDocument.Load(file).Root!;
            using var svg = new SKSvg();
            if (svg.Load(file) is not { } picture)
            {
                build.Error(name, 1, "this is no picture");
                return null;
            }
            var width = (int)MathF.Ceiling(picture.CullRect.Width);
            var height = (int)MathF.Ceiling(picture.CullRect.Height);
            if (width is < 1 or > 4096 || height is < 1 or > 4096)
            {
                build.Error(name, 1, "width and height must lie between 1 and 4096");
                return null;
            }
            var bitmap = new SKBitmap(new SKImageInfo(width * Fineness, height * Fineness, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var canvas = new SKCanvas(bitmap);
            canvas.Clear(SKColors.Transparent);
            canvas.Scale(Fineness);
            canvas.DrawPicture(picture);
            return new Drawn(Path.GetFileNameWithoutExtension(file), width, height, bitmap, EdgesOf(root, "data-border"), EdgesOf(root, "data-padding"));
        }
        catch (Exception exception) when (exception is XmlException or IOException or ArgumentException or FormatException)
        {
            build.Error(name, (exception as XmlException)?.LineNumber ?? 1, exception.Message);
            return null;
        }
    }

    private static Edges EdgesOf(XElement root, string name)
    {
        var numbers = ((string?)root.Attribute(name) ?? "0").Split(' ').Select(static part => int.Parse(part, CultureInfo.InvariantCulture)).ToArray();
        return numbers.Length == 4 ? new Edges(numbers[0], numbers[1], numbers[2], numbers[3]) : new Edges(numbers[0], numbers[0], numbers[0], numbers[0]);
    }

    private static byte[] Png(SKBitmap bitmap)
    {
        // Packing harder makes files 7 % smaller and takes three times as long.
        using var pixels = bitmap.PeekPixels();
        using var data = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 2))!;
        return data.ToArray();
    }

    private sealed record Sheet(List<Drawn> Sprites, int Width, int Height);

    private sealed class Drawn(string name, int width, int height, SKBitmap bitmap, Edges border, Edges padding)
    {
        public string Name => name;

        public int Width => width;

        public int Height => height;

        public SKBitmap Bitmap => bitmap;

        public Edges Border => border;

        public Edges Padding => padding;

        public int X { get; set; }

        public int Y { get; set; }
    }
}
