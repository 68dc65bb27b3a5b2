namespace Runemarch.Desktop;

/// <summary>A press or release of the mouse, in the desktop's units from the window's top left.</summary>
/// <param name="Button">1 is the left one, 2 the middle one, 3 the right one; the wheel's notches count as buttons too.</param>
internal readonly record struct Click(int Button, bool IsDown, int X, int Y);

/// <summary>
/// Presses and releases that still wait in the system's queue. The window's library tells only how a button stands after a look, so
/// that a click within one long frame, or a touchpad's short one, would be lost.
/// </summary>
internal abstract class WaitingClicks
{
    public const int Left = 1;
    public const int Middle = 2;
    public const int Right = 3;
    public const int WheelAway = 4;
    public const int WheelNear = 5;

    /// <summary>For the window that has just been opened on this thread.</summary>
    public static WaitingClicks Find() =>
        OperatingSystem.IsWindows() ? new WindowsClicks()
        : OperatingSystem.IsMacOS() ? new MacClicks()
        : new X11Clicks();

    /// <summary>Has the window take in its events, and says which clicks were among them, in their order.</summary>
    public virtual IReadOnlyList<Click> During(Action takeEvents)
    {
        var waiting = Peek();
        takeEvents();
        return waiting;
    }

    /// <summary>
    /// They stay in the queue for the window. Some systems show only the first one, which is enough for a click that begins and ends
    /// between two looks.
    /// </summary>
    protected virtual IReadOnlyList<Click> Peek() => [];
}
