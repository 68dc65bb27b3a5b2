using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Raylib_cs;
using Runemarch.Engine;
using Texture = Runemarch.Engine.Drawing.Texture;

namespace Runemarch.Desktop;

/// <summary>What the game's window and the system around it offer.</summary>
internal sealed class DesktopDevice(string dataFolder) : IDevice
{
    private const float MillimetresPerInch = 25.4f;

    private readonly ISoundOutput sound = Speaker.Open();
    private readonly Microphones microphones = new();
    private StayAwake? awake;
    private WindowSize size = new(1, 1, 1);

    public int Width => Size.DotsAcross;

    public int Height => Size.DotsDown;

    /// <summary>On some systems a minimised window has none: then the last one counts on, or everything would be laid out for a point.</summary>
    public WindowSize Size
    {
        get
        {
            var (width, height) = (Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
            return width > 0 && height > 0 ? size = new WindowSize(width, height, Fineness) : size;
        }
    }

    public float DotsPerInch
    {
        get
        {
            var monitor = Raylib.GetCurrentMonitor();
            var millimetres = Raylib.GetMonitorPhysicalWidth(monitor);
            return millimetres <= 0 ? 0 : Raylib.GetMonitorWidth(monitor) * Fineness / (millimetres / MillimetresPerInch);
        }
    }

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public string DataFolder => dataFolder;

    public string Language { get; } = NameOf(CultureInfo.CurrentUICulture);

    public ISoundOutput Sound => sound;

    public IMicrophones Microphones => microphones;

    public bool KeepAwake
    {
        get => awake is not null;
        set
        {
            if (value == KeepAwake)
                return;
            awake?.Dispose();
            awake = value ? new StayAwake() : null;
        }
    }

    public bool FullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (value != FullScreen)
                Raylib.ToggleBorderlessWindowed();
        }
    }

    /// <summary>Where the next drawn picture goes; empty when nobody asked.</summary>
    public string Screenshot { get; private set; } = "";

    public void OpenBrowser(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http"))
        {
            Log.Warn("Not an address that a browser opens: {0}", address);
            return;
        }
        try
        {
            // The system's opener gets it as one argument, and nobody waits for it: some openers last as long as their browser.
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception missing)
        {
            Log.Warn("No browser opens {0}: {1}", uri.AbsoluteUri, missing.Message);
        }
    }

    /// <summary>What the window draws at the pointer's place.</summary>
    public (Texture? Picture, Vector2 HotSpot) Cursor { get; private set; }

    public void SetCursor(Texture? picture, Vector2 hotSpot)
    {
        Cursor = (picture, hotSpot);
        if (picture is null)
            Raylib.ShowCursor();
        else
            Raylib.HideCursor();
    }

    public void FreeMemory() => GC.Collect();

    public void SaveScreenshot(string path) => Screenshot = path;

    public void ForgetScreenshot() => Screenshot = "";

    public void Dispose()
    {
        KeepAwake = false;
        microphones.Dispose();
        (sound as IDisposable)?.Dispose();
    }

    /// <summary>Other systems count a window in dots, whatever scaling they name.</summary>
    private static float Fineness => OperatingSystem.IsMacOS() ? Raylib.GetWindowScaleDPI().X : 1;

    private static string NameOf(CultureInfo culture)
    {
        if (culture.Name.Length == 0)
            return "English";
        if (culture.TwoLetterISOLanguageName == "zh")
            return culture.Name.Contains("Hant") || culture.Name is "zh-TW" or "zh-HK" or "zh-MO" ? "ChineseTraditional" : "ChineseSimplified";
        while (!culture.IsNeutralCulture && culture.Parent.Name.Length > 0)
            culture = culture.Parent;
        return culture.EnglishName;
    }
}
