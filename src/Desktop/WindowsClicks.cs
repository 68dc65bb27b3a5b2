using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>Clicks on Windows, which shows the first that waits.</summary>
internal sealed partial class WindowsClicks : WaitingClicks
{
    private const uint LeftDown = 0x201;
    private const uint LeftUp = 0x202;
    private const uint RightDown = 0x204;
    private const uint RightUp = 0x205;
    private const uint MiddleDown = 0x207;
    private const uint MiddleUp = 0x208;
    private const uint LeaveInQueue = 0;

    public override IReadOnlyList<Click> Peek()
    {
        if (!PeekMessageW(out var message, 0, LeftDown, MiddleUp, LeaveInQueue))
            return [];
        var button = message.Kind switch
        {
            LeftDown or LeftUp => Left,
            RightDown or RightUp => Right,
            MiddleDown or MiddleUp => Middle,
            _ => 0,
        };
        return button == 0 ? [] : [new Click(button, message.Kind is LeftDown or RightDown or MiddleDown, (short)message.Place, (short)(message.Place >> 16))];
    }

    [LibraryImport("user32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool PeekMessageW(out Message message, nint window, uint first, uint last, uint removes);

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
