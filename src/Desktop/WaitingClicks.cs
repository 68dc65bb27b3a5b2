using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>A press or release of the mouse, in pixels from the window's top left.</summary>
/// <param name="Button">1 is the left one, 2 the middle one, 3 the right one; the wheel's notches count as buttons too.</param>
internal readonly record struct Click(int Button, bool IsDown, int X, int Y);

/// <summary>
/// Presses and releases that still wait in the system's queue. The window's library tells only how a button stands after a look, so
/// that a click within one long frame would be lost. Other systems than X11 have no such queue to look into: there the list stays empty.
/// </summary>
internal sealed unsafe partial class WaitingClicks
{
    public const int WheelAway = 4;
    public const int WheelNear = 5;

    private const string WindowSystem = "libX11.so.6";
    private const string Graphics = "libGL.so.1";
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int EventWords = 24;

    /// <summary>The connection through which the window itself hears.</summary>
    private readonly nint display = OperatingSystem.IsLinux() && NativeLibrary.TryLoad(WindowSystem, out _) && NativeLibrary.TryLoad(Graphics, out _)
        ? glXGetCurrentDisplay()
        : 0;

    private readonly List<Click> clicks = [];

    /// <summary>In their order. They stay in the queue for the window.</summary>
    public IReadOnlyList<Click> Peek()
    {
        clicks.Clear();
        if (display == 0)
            return clicks;
        var taken = stackalloc long[EventWords];
        var list = GCHandle.Alloc(clicks);
        XCheckIfEvent(display, taken, &Note, GCHandle.ToIntPtr(list));
        list.Free();
        return clicks;
    }

    /// <summary>Is shown every event, and takes none.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Note(nint display, ButtonEvent* waiting, nint list)
    {
        if (waiting->Type is ButtonPress or ButtonRelease)
            ((List<Click>)GCHandle.FromIntPtr(list).Target!).Add(new Click((int)waiting->Button, waiting->Type == ButtonPress, waiting->X, waiting->Y));
        return 0;
    }

    [LibraryImport(WindowSystem)]
    private static partial int XCheckIfEvent(nint display, void* taken, delegate* unmanaged[Cdecl]<nint, ButtonEvent*, nint, int> predicate, nint argument);

    [LibraryImport(Graphics)]
    private static partial nint glXGetCurrentDisplay();

    [StructLayout(LayoutKind.Explicit)]
    private struct ButtonEvent
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(64)]
        public int X;

        [FieldOffset(68)]
        public int Y;

        [FieldOffset(84)]
        public uint Button;
    }
}
