namespace Runemarch.Engine.Drawing;

/// <summary>A picture in memory: rows from the top, four bytes a pixel (red, green, blue, alpha, not premultiplied).</summary>
public sealed class Texture(string name, int width, int height, byte[] pixels) : EngineObject
{
    public string Name { get; } = name;

    public int Width { get; } = width;

    public int Height { get; } = height;

    public byte[] Pixels { get; } = pixels;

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
}
