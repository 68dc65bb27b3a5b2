using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>Clicks on most desktops of Linux. Where there is no such window system, the list stays empty.</summary>
internal sealed unsafe partial class X11Clicks : WaitingClicks
{
    private const string WindowSystem = "libX11.so.6";
    private const string Graphics = "libGL.so.1";
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int EventWords = 24;

    /// <summary>The connection through which the window itself hears.</summary>
    private readonly nint display = NativeLibrary.TryLoad(WindowSystem, out _) && NativeLibrary.TryLoad(Graphics, out _) ? glXGetCurrentDisplay() : 0;

    private readonly List<Click> clicks = [];

    protected override IReadOnlyList<Click> Peek()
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
