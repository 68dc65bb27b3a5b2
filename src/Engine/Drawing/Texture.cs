namespace Runemarch.Engine.Drawing;

/// <summary>A picture in memory: rows from the top, four bytes a pixel (red, green, blue, alpha, not premultiplied).</summary>
public sealed class Texture : EngineObject, IUnloadable
{
    private readonly Func<int, byte[]>? read;
    private byte[]? pixels;

    public Texture(string name, int width, int height, byte[] pixels)
        : this(name, width, height) => this.pixels = pixels;

    /// <param name="read">Gives the pixels, and so many bytes of room behind them, when a backend first asks: a game without a window never does.</param>
    public Texture(string name, int width, int height, Func<int, byte[]> read)
        : this(name, width, height) => this.read = read;

    private Texture(string name, int width, int height)
    {
        Name = name;
        Width = width;
        Height = height;
    }

    /// <summary>A picture that cameras draw into; its pixels live with the backend alone.</summary>
    public static Texture ForCamera(string name, int width, int height, bool isSoft = false) =>
        new(name, width, height, Array.Empty<byte>()) { IsForCamera = true, IsSoft = isSoft };

    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    public byte[] Pixels => pixels ??= read!(0);

    /// <summary>
    /// While nobody holds or has changed its pixels: gives them anew, on any thread, for the caller to keep or to spoil, with as many
    /// bytes of room behind them as the caller names.
    /// </summary>
    public Func<int, byte[]>? Reader => pixels is null ? read : null;

    public bool IsForCamera { get; private init; }

    /// <summary>What cameras draw into it is blurred, so that a tiny picture shows no stairs when it is stretched.</summary>
    public bool IsSoft { get; private init; }

    /// <summary>Nothing is in it but the rows that were marked as changed: a backend needn't send the others.</summary>
    public bool StartsEmpty { get; init; }

    /// <summary>Soft between pixels; false keeps them hard.</summary>
    public bool Smooth { get; set; } = true;

    public bool Repeats { get; set; }

    /// <summary>Grows when pixels have changed, so that a backend sends them again.</summary>
    public int Version { get; private set; }

    /// <summary>The rows that changed since a backend last looked.</summary>
    public (int From, int To) ChangedRows { get; private set; }

    public void MarkChanged(int fromRow, int toRow)
    {
        (fromRow, toRow) = (Math.Max(0, fromRow), Math.Min(Height, toRow));
        ChangedRows = ChangedRows.To == 0 ? (fromRow, toRow) : (Math.Min(ChangedRows.From, fromRow), Math.Max(ChangedRows.To, toRow));
        Version++;
    }

    public void ForgetChanges() => ChangedRows = default;

    /// <summary>Frees pixels that a backend holds now and that can be read again.</summary>
    public void ReleasePixels()
    {
        if (read is not null && Version == 0)
            pixels = null;
    }

    public void Destroy() => IsDestroyed = true;

    void IUnloadable.Unload() => Destroy();
}
