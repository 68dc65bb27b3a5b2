using System.Runtime.InteropServices;

namespace Runemarch.Desktop;

/// <summary>
/// Which letter a key has. The window's library names keys by their place on an American keyboard, while the game shows letters that the
/// player looks for on their own.
/// </summary>
/// <param name="signAt">What stands at the place of a scan code: a letter as a capital, another sign as anything else, 0 if that isn't known.</param>
internal sealed partial class KeyLetters(Func<int, int> signAt)
{
    private const string WindowSystem = "libX11.so.6";
    private const string Graphics = "libGL.so.1";
    private const uint CoreKeyboard = 0x100;
    private const int FirstKeyCode = 8;
    private const uint ScanCodeToKey = 1;

    /// <summary>Three rows of keys from left to right, and the scan code of each row's first.</summary>
    private static readonly (int First, string Keys)[] rows = [(0x10, "QWERTYUIOP[]"), (0x1E, "ASDFGHJKL;'"), (0x2C, "ZXCVBNM,./")];

    /// <summary>For the window that has just been opened on this thread.</summary>
    public static KeyLetters Find()
    {
        if (OperatingSystem.IsWindows())
            return new KeyLetters(static code => (int)MapVirtualKeyExW((uint)code, ScanCodeToKey, GetKeyboardLayout(0)));
        var display = OperatingSystem.IsLinux() && NativeLibrary.TryLoad(WindowSystem, out _) && NativeLibrary.TryLoad(Graphics, out _) ? glXGetCurrentDisplay() : 0;
        return new KeyLetters(code => display == 0 ? 0 : SignOf(display, code));
    }

    /// <summary>The key that has this one's letter on an American keyboard, or 0 if none has. Where another script is written, places count.</summary>
    /// <param name="key">As the window's library counts them: where a key has a sign, by that.</param>
    public int Of(int key)
    {
        foreach (var (first, keys) in rows)
        {
            if (keys.IndexOf((char)key, StringComparison.Ordinal) is >= 0 and var place)
                return signAt(first + place) switch
                {
                    0 => key,
                    >= 'A' and <= 'Z' and var letter => letter,
                    _ => 0,
                };
        }
        return key;
    }

    private static unsafe int SignOf(nint display, int code)
    {
        // The first byte is the layout that is chosen among several.
        var state = stackalloc byte[64];
        if (XkbGetState(display, CoreKeyboard, state) != 0)
            return 0;
        var sign = XkbKeycodeToKeysym(display, (byte)(code + FirstKeyCode), state[0], 0);
        return sign > 0xFF ? 0 : char.ToUpperInvariant((char)sign);
    }

    [LibraryImport("user32.dll")]
    private static partial uint MapVirtualKeyExW(uint code, uint kind, nint layout);

    [LibraryImport("user32.dll")]
    private static partial nint GetKeyboardLayout(uint thread);

    [LibraryImport(WindowSystem)]
    private static unsafe partial int XkbGetState(nint display, uint device, byte* state);

    [LibraryImport(WindowSystem)]
    private static partial nuint XkbKeycodeToKeysym(nint display, byte code, uint group, uint level);

    [LibraryImport(Graphics)]
    private static partial nint glXGetCurrentDisplay();
}
