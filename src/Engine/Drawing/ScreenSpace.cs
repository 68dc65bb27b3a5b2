using System.Numerics;

namespace Runemarch.Engine.Drawing;

/// <summary>
/// The window's size and how the interface stands in it: 1280 units high, in a centred column of 3 : 4 when the window is wider,
/// and with bars above and below when it is slimmer than any phone.
/// Screen points are pixels from the window's bottom left.
/// </summary>
public sealed class ScreenSpace
{
    public const float ActiveHeight = 1280;
    public const float DesignWidth = 770;
    public const float UnitsPerWorld = 640;

    private const float WidestColumn = 0.75f;
    private const float Phone = 9 / 16f;

    public int Width { get; private set; } = 720;

    public int Height { get; private set; } = 1280;

    /// <summary>Between frames, before input, when the window has another size.</summary>
    public event Action? Changed;

    /// <summary>The column's part of the window: left, bottom, width, height in 0..1.</summary>
    public Vector4 Column
    {
        get
        {
            var shape = (float)Width / Height;
            var width = Math.Min(1, WidestColumn / shape);
            var height = Math.Min(1, shape / Phone);
            return new Vector4((1 - width) / 2, (1 - height) / 2, width, height);
        }
    }

    /// <summary>Width of the column in interface units.</summary>
    public float ActiveWidth => Column.Z * Width * PixelAdjustment;

    /// <summary>Interface units a pixel.</summary>
    public float PixelAdjustment => ActiveHeight / (Column.W * Height);

    /// <summary>A column so slim that bars stand off its ends.</summary>
    public bool IsLong
    {
        get
        {
            var (width, height) = (Column.Z * Width, Column.W * Height);
            return Math.Min(width, height) / Math.Max(width, height) <= 0.5f;
        }
    }

    internal void Follow(IDevice device)
    {
        var (width, height) = (Math.Max(1, device.Width), Math.Max(1, device.Height));
        if (width == Width && height == Height)
            return;
        (Width, Height) = (width, height);
        foreach (var handler in Changed?.GetInvocationList() ?? [])
            Host.Guard((Action)handler);
    }
}
