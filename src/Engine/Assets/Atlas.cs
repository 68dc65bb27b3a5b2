using MemoryPack;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>
/// Where a sprite lies in its atlas, in interface units from the top left: its rectangle, the border that a frame keeps when it
/// stretches, the empty padding that was cut away around it, and how far its colours bleed over its edge.
/// </summary>
[MemoryPackable]
public sealed partial record SpriteData
{
    public string Name { get; init; } = "";

    public int X { get; init; }

    public int Y { get; init; }

    public int Width { get; init; }

    public int Height { get; init; }

    public Edges Border { get; init; }

    public Edges Padding { get; init; }

    public Edges Bleed { get; init; }

    [MemoryPackIgnore]
    public int PaddedWidth => Width + Padding.Left + Padding.Right;

    [MemoryPackIgnore]
    public int PaddedHeight => Height + Padding.Top + Padding.Bottom;
}

[MemoryPackable]
public readonly partial record struct Edges(int Left, int Right, int Top, int Bottom);

[MemoryPackable]
public sealed partial class AtlasData
{
    /// <summary>Size in interface units; the picture may be finer.</summary>
    public int Width { get; set; }

    public int Height { get; set; }

    public SpriteData[] Sprites { get; set; } = [];

    public byte[] Picture { get; set; } = [];
}

/// <summary>Many sprites in one picture.</summary>
public sealed class Atlas : EngineObject, IUnloadable
{
    private readonly Dictionary<string, SpriteData> sprites;

    public Atlas(string name, Texture texture, int width, int height, IEnumerable<SpriteData> sprites)
    {
        Name = name;
        Texture = texture;
        Width = width;
        Height = height;
        Material = new Material("sprite", texture) { Name = name };
        this.sprites = sprites.ToDictionary(static sprite => sprite.Name);
    }

    public string Name { get; }

    public Texture Texture { get; }

    public Material Material { get; }

    /// <summary>In the units of its sprites, whatever the picture's own size.</summary>
    public int Width { get; }

    public int Height { get; }

    public IReadOnlyCollection<SpriteData> Sprites => sprites.Values;

    public SpriteData? Find(string name) => sprites.GetValueOrDefault(name);

    public static Atlas? Read(string name, ReadOnlyMemory<byte> bytes, bool isGray)
    {
        if (ReadUpToPicture(bytes.Span) is not var (data, length) || Pictures.Read(name, bytes[^length..], isGray) is not { } texture)
            return null;
        return new Atlas(name[(name.LastIndexOf('/') + 1)..], texture, data.Width, data.Height, data.Sprites);
    }

    /// <summary>The picture comes last, and is by far the largest part: who holds the bytes needs no copy of it.</summary>
    private static (AtlasData Data, int PictureLength)? ReadUpToPicture(ReadOnlySpan<byte> bytes)
    {
        using var state = MemoryPackReaderOptionalStatePool.Rent(null);
        using var reader = new MemoryPackReader(bytes, state);
        if (!reader.TryReadObjectHeader(out _))
            return null;
        var data = new AtlasData { Width = reader.ReadUnmanaged<int>(), Height = reader.ReadUnmanaged<int>(), Sprites = reader.ReadArray<SpriteData>()! };
        return reader.TryReadCollectionHeader(out var length) ? (data, length) : null;
    }

    void IUnloadable.Unload()
    {
        IsDestroyed = true;
        Texture.Destroy();
    }
}
