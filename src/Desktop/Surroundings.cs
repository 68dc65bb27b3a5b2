using System.Runtime.InteropServices;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>Finds out why no window can open before the window library is asked, which would crash instead of answering.</summary>
public static class Surroundings
{
    /// <summary>Null when a window may open.</summary>
    public static string? Obstacle() => OperatingSystem.IsLinux() && Missing() is { } missing ? $"No window opens here: {missing}. ./run brings what it needs." : null;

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
            return "OpenGL is missing (packages libgl1 and libgl1-mesa-dri)";
        var display = Environment.GetEnvironmentVariable("DISPLAY") ?? "";
        if (display.Length == 0)
            return Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 } ? null : "there is no display";
        // ":1.0" is the first screen of this machine's display 1.
        var number = display.TrimStart(':').Split('.')[0];
        return !display.StartsWith(':') || File.Exists($"/tmp/.X11-unix/X{number}") ? null : $"nothing answers at the display {display}";
    }
}
