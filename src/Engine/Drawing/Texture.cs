namespace Runemarch.Engine.Drawing;

/// <summary>A picture in memory: rows from the top, four bytes a pixel (red, green, blue, alpha, not premultiplied).</summary>
public sealed class Texture : EngineObject, IUnloadable
{
    private Func<byte[]>? read;
    private byte[]? pixels;

    public Texture(string name, int width, int height, byte[] pixels)
        : this(name, width, height) => this.pixels = pixels;

    /// <param name="read">Gives the pixels when a backend first asks for them: a game without a window never does.</param>
    public Texture(string name, int width, int height, Func<byte[]> read)
        : this(name, width, height) => this.read = read;

    private Texture(string name, int width, int height)
    {
        Name = name;
        Width = width;
        Height = height;
    }

    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    public byte[] Pixels
    {
        get
        {
            if (pixels is null)
            {
                pixels = read!();
                read = null;
            }
            return pixels;
        }
    }

    /// <summary>Soft between pixels; false keeps them hard.</summary>
    public bool Smooth { get; set; } = true;

    public bool Repeats { get; set; }

    /// <summary>Grows when pixels have changed, so that a backend sends them again.</summary>
    public int Version { get; private set; }

    /// <summary>The rows that changed since a backend last looked.</summary>
    public (int From, int To) ChangedRows { get; private set; }

    public void MarkChanged(int fromRow, int toRow)
    {
        ChangedRows = ChangedRows.To == 0 ? (fromRow, toRow) : (Math.Min(ChangedRows.From, fromRow), Math.Max(ChangedRows.To, toRow));
        Version++;
    }

    public void ForgetChanges() => ChangedRows = default;

    public void Destroy() => IsDestroyed = true;

    void IUnloadable.Unload() => Destroy();
}
