using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>Keeps the screen from going dark as long as it lives. A system that knows no way does as it likes.</summary>
internal sealed partial class StayAwake : IDisposable
{
    private const uint Continuous = 0x80000000;
    private const uint DisplayNeeded = 0x2;

    private readonly Process? helper;

    public StayAwake()
    {
        // The helpers end with the game, also when it crashes.
        if (OperatingSystem.IsWindows())
            SetThreadExecutionState(Continuous | DisplayNeeded);
        else if (OperatingSystem.IsMacOS())
            helper = Start("caffeinate", "-d", "-w", $"{Environment.ProcessId}");
        else
            helper = Start("systemd-inhibit", "--what=idle", "--who=Runemarch", "--why=A match runs", "cat");
    }

    public void Dispose()
    {
        if (OperatingSystem.IsWindows())
            SetThreadExecutionState(Continuous);
        // "cat" ends with its input. To end a process and its children, .NET would look at every one of the machine.
        helper?.StandardInput.Close();
        if (OperatingSystem.IsMacOS() && helper is { HasExited: false })
            helper.Kill();
        helper?.Dispose();
    }

    private static Process? Start(string program, params string[] arguments)
    {
        try
        {
            return Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardInput = true, RedirectStandardError = true, RedirectStandardOutput = true });
        }
        catch (Win32Exception)
        {
            Log.Info("The screen may go dark during a match: {0} is missing", program);
            return null;
        }
    }

    [LibraryImport("kernel32.dll")]
    private static partial uint SetThreadExecutionState(uint state);
}
