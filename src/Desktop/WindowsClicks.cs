using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>Clicks on Windows, which shows each message to a hook as the window takes it. A look into the queue before would miss some.</summary>
internal sealed unsafe partial class WindowsClicks : WaitingClicks
{
    private const int TakenMessages = 3;
    private const nint IsTaken = 1;
    private const uint LeftDown = 0x201;
    private const uint LeftUp = 0x202;
    private const uint RightDown = 0x204;
    private const uint RightUp = 0x205;
    private const uint MiddleDown = 0x207;
    private const uint MiddleUp = 0x208;

    /// <summary>What the system calls has no object. A program has one window at a time.</summary>
    private static readonly List<Click> noted = [];

    /// <summary>The hook ends with the thread.</summary>
    public WindowsClicks() => SetWindowsHookExW(TakenMessages, &Note, 0, GetCurrentThreadId());

    public override IReadOnlyList<Click> During(Action takeEvents)
    {
        takeEvents();
        Click[] taken = [.. noted];
        noted.Clear();
        return taken;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Note(int code, nint how, Message* message)
    {
        var button = message->Kind switch
        {
            LeftDown or LeftUp => Left,
            RightDown or RightUp => Right,
            MiddleDown or MiddleUp => Middle,
            _ => 0,
        };
        if (code >= 0 && how == IsTaken && button != 0)
            noted.Add(new Click(button, message->Kind is LeftDown or RightDown or MiddleDown, (short)message->Place, (short)(message->Place >> 16)));
        return CallNextHookEx(0, code, how, message);
    }

    [LibraryImport("user32.dll")]
    private static partial nint SetWindowsHookExW(int kind, delegate* unmanaged[Stdcall]<int, nint, Message*, nint> hook, nint module, uint thread);

    [LibraryImport("user32.dll")]
    private static partial nint CallNextHookEx(nint hook, int code, nint how, Message* message);

    [LibraryImport("kernel32.dll")]
    private static partial uint GetCurrentThreadId();

    [StructLayout(LayoutKind.Sequential)]
    private struct Message
    {
        public nint Window;
        public uint Kind;
        public nint Detail;
        public nint Place;
        public uint Time;
        public int PointerX;
        public int PointerY;
        public uint Reserved;
    }
}
