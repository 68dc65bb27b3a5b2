using System.Runtime.InteropServices;
using Raylib_cs;

namespace Runemarch.Desktop;

/// <summary>Clicks on a Mac, which shows the first that waits.</summary>
internal sealed partial class MacClicks : WaitingClicks
{
    private const string Objects = "/usr/lib/libobjc.A.dylib";
    private const string Foundation = "/System/Library/Frameworks/Foundation.framework/Foundation";

    /// <summary>The system's numbers of the events, each with the button.</summary>
    private static readonly Dictionary<nint, (int Button, bool IsDown)> kinds = new()
    {
        [1] = (Left, true),
        [2] = (Left, false),
        [3] = (Right, true),
        [4] = (Right, false),
        [25] = (Middle, true),
        [26] = (Middle, false),
    };

    private static readonly ulong anyKind = kinds.Keys.Aggregate(0UL, static (mask, kind) => mask | 1UL << (int)kind);

    private readonly nint application = Send(objc_getClass("NSApplication"), sel_registerName("sharedApplication"));
    private readonly nint atOnce = Send(Send(objc_getClass("NSDate"), sel_registerName("distantPast")), sel_registerName("retain"));
    private readonly nint usualMode = Marshal.ReadIntPtr(NativeLibrary.GetExport(NativeLibrary.Load(Foundation), "NSDefaultRunLoopMode"));
    private readonly nint nextEvent = sel_registerName("nextEventMatchingMask:untilDate:inMode:dequeue:");
    private readonly nint type = sel_registerName("type");
    private readonly nint window = sel_registerName("window");
    private readonly nint place = sel_registerName("locationInWindow");

    protected override IReadOnlyList<Click> Peek()
    {
        var pool = objc_autoreleasePoolPush();
        var waiting = AskForEvent(application, nextEvent, anyKind, atOnce, usualMode, 0);
        var click = waiting == 0 ? default : Read(waiting);
        objc_autoreleasePoolPop(pool);
        return click.Button == 0 ? [] : [click];
    }

    /// <summary>None for the menu, which has no window, and for the title bar, which lies above the window's content.</summary>
    private Click Read(nint waiting)
    {
        var (at, height) = (AskForPlace(waiting, place), Raylib.GetScreenHeight());
        if (!kinds.TryGetValue(Send(waiting, type), out var kind) || Send(waiting, window) == 0 || at.X < 0 || at.X >= Raylib.GetScreenWidth() || at.Y < 0 || at.Y >= height)
            return default;
        return new Click(kind.Button, kind.IsDown, (int)at.X, (int)(height - at.Y));
    }

    [LibraryImport(Objects, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint objc_getClass(string name);

    [LibraryImport(Objects, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint sel_registerName(string name);

    [LibraryImport(Objects)]
    private static partial nint objc_autoreleasePoolPush();

    [LibraryImport(Objects)]
    private static partial void objc_autoreleasePoolPop(nint pool);

    [LibraryImport(Objects, EntryPoint = "objc_msgSend")]
    private static partial nint Send(nint target, nint message);

    [LibraryImport(Objects, EntryPoint = "objc_msgSend")]
    private static partial nint AskForEvent(nint target, nint message, ulong kinds, nint until, nint mode, byte takes);

    [LibraryImport(Objects, EntryPoint = "objc_msgSend")]
    private static partial Place AskForPlace(nint target, nint message);

    private readonly record struct Place(double X, double Y);
}
