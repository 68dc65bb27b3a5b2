using System.Numerics;

namespace Runemarch.Desktop;

/// <summary>
/// A window's size in the units in which the desktop places windows and tells of the pointer, and in the dots that are drawn. On a fine
/// screen a Mac draws several dots for each unit; elsewhere they are one.
/// </summary>
/// <param name="Fineness">Dots for each unit, across and down.</param>
internal readonly record struct WindowSize(int Width, int Height, float Fineness)
{
    private const double MostOfMonitor = 0.9;

    public int DotsAcross => (int)MathF.Round(Width * Fineness);

    public int DotsDown => (int)MathF.Round(Height * Fineness);

    /// <summary>The middle of the dot that the pointer is on, from the window's bottom left.</summary>
    /// <param name="across">In units from its left.</param>
    /// <param name="down">In units from its top.</param>
    public Vector2 DotAt(float across, float down) => new(across * Fineness + 0.5f, DotsDown - down * Fineness - 0.5f);

    /// <summary>Where a new window of the same shape stands on a monitor, when it is too high for that. The title bar lies above it.</summary>
    public static (int Left, int Top, int Width, int Height)? Fit(int width, int height, (int Left, int Top, int Width, int Height) monitor)
    {
        var room = (int)(monitor.Height * MostOfMonitor);
        if (room <= 0 || height <= room)
            return null;
        // Rounded down it would be too slim, and a line of the bars would show above and below.
        var fitting = (int)Math.Ceiling((double)width * room / height);
        return (monitor.Left + (monitor.Width - fitting) / 2, monitor.Top + (monitor.Height - room) / 2, fitting, room);
    }
}
