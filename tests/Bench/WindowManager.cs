using System.Runtime.InteropServices;

namespace Runemarch.Tests.Bench;

/// <summary>Does to a window what a desktop's own program would: a virtual screen has none.</summary>
internal sealed unsafe partial class WindowManager
{
    private const string Library = "libX11.so.6";
    private const int Normal = 1;
    private const int Iconic = 3;

    private readonly nint display = XOpenDisplay(0);
    private readonly nint window;

    public WindowManager(string title)
    {
        XQueryTree(display, XDefaultRootWindow(display), out _, out _, out var children, out var count);
        window = new ReadOnlySpan<nint>((void*)children, (int)count).ToArray().First(one => XFetchName(display, one, out var name) != 0 && Marshal.PtrToStringUTF8(name) == title);
    }

    public void PutAway()
    {
        SetState(Iconic);
        XUnmapWindow(display, window);
        XFlush(display);
    }

    public void BringBack()
    {
        XMapWindow(display, window);
        SetState(Normal);
        XFlush(display);
    }

    private void SetState(long state)
    {
        const int wordBits = 32;
        var property = XInternAtom(display, "WM_STATE", 0);
        var value = stackalloc long[] { state, 0 };
        XChangeProperty(display, window, property, property, wordBits, 0, value, 2);
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfKnown);

    [LibraryImport(Library)]
    private static partial int XChangeProperty(nint display, nint window, nint property, nint type, int format, int mode, long* data, int count);

    [LibraryImport(Library)]
    private static partial int XMapWindow(nint display, nint window);

    [LibraryImport(Library)]
    private static partial int XUnmapWindow(nint display, nint window);

    [LibraryImport(Library)]
    private static partial int XFlush(nint display);

    [LibraryImport(Library)]
    private static partial int XFetchName(nint display, nint window, out nint name);

    [LibraryImport(Library)]
    private static partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint children, out uint count);

    [LibraryImport(Library)]
    private static partial nint XDefaultRootWindow(nint display);
}
