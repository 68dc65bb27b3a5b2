using System.Runtime.InteropServices;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>Finds out why no window can open before the window library is asked, which would crash instead of answering.</summary>
public static partial class Surroundings
{
    private const string WindowSystem = "libX11.so.6";

    /// <summary>Null when a window may open.</summary>
    public static string? Obstacle() => OperatingSystem.IsLinux() && Missing() is { } missing ? $"No window opens here: {missing}." : null;

    /// <summary>What a tool that runs the game lacks here, in a sentence; null when nothing.</summary>
    public static string? Lack(bool needsWindow)
    {
        try
        {
            ContentFolder.Find();
        }
        catch (FileNotFoundException exception)
        {
            return exception.Message;
        }
        return needsWindow && Obstacle() is { } obstacle ? obstacle + " Without a display, put \"xvfb-run -a\" before the command." : null;
    }

    private static string? Missing()
    {
        if (!NativeLibrary.TryLoad("libGL.so.1", out _))
            return "OpenGL is missing. ./run brings it (packages libgl1 and libgl1-mesa-dri)";
        var display = Environment.GetEnvironmentVariable("DISPLAY") ?? "";
        if (display.Length == 0)
            return Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 } ? "this desktop lacks Xwayland" : "there is no display";
        if (!NativeLibrary.TryLoad(WindowSystem, out _))
            return "X11 is missing. ./run brings it (package libx11-6)";
        // A display may be there and still not let this user in. The connection stays open: a display whose last guest leaves may start
        // anew, and turn away whoever comes meanwhile, which would be the window.
        return XOpenDisplay(display) == 0 ? $"the display {display} doesn't answer, or lets only its own user in" : null;
    }

    [LibraryImport(WindowSystem, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string name);
}
