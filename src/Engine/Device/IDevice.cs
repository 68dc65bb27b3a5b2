using System.Numerics;

namespace Runemarch.Engine;

/// <summary>What surrounds a game: its window, clipboard, folders and sound. A program gives the real one, a test none.</summary>
public interface IDevice : IDisposable
{
    int Width { get; }

    int Height { get; }

    /// <summary>0 when unknown.</summary>
    float DotsPerInch { get; }

    string Clipboard { get; set; }

    /// <summary>Folder for everything that the game writes.</summary>
    string DataFolder { get; }

    /// <summary>Storage that all programs share, where an installer leaves large files; empty without one.</summary>
    string ExternalStorage => "";

    /// <summary>The system's language by name, "English".</summary>
    string Language { get; }

    IReadOnlyList<string> CommandLine => Environment.GetCommandLineArgs();

    ISoundOutput Sound { get; }

    IMicrophones Microphones { get; }

    /// <summary>Keeps the screen awake during matches and downloads.</summary>
    bool KeepAwake { get; set; }

    bool FullScreen { get; set; }

    /// <summary>Data costs money here: a phone away from home, say.</summary>
    bool IsMetered => false;

    /// <summary>Pixels that an on-screen keyboard covers now; 0 without one.</summary>
    int KeyboardHeight => 0;

    /// <summary>None on a device that doesn't feel how it is held.</summary>
    DeviceMotion? Motion => null;

    void OpenBrowser(string address);

    /// <summary>Gives back at once what nobody uses any more. A game that shares its process with others leaves that to the runtime.</summary>
    void FreeMemory()
    {
    }

    /// <summary>A picture instead of the system's pointer; null brings that back. The hot spot is in pixels from its top left.</summary>
    void SetCursor(Drawing.Texture? picture, Vector2 hotSpot);

    /// <summary>Saves the next drawn picture of the window; the file appears later.</summary>
    void SaveScreenshot(string path);
}

/// <summary>Along the device's own axes: which way is down, and how the hand pushes it, in multiples of gravity.</summary>
public readonly record struct DeviceMotion(Vector3 Down, Vector3 Acceleration);

/// <summary>Plays samples; a machine without a sound device gives the silent one.</summary>
public interface ISoundOutput
{
    /// <summary>Starts a sound and gives its voice, or -1.</summary>
    int Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond);

    void SetVolume(int voice, float volume);

    void Stop(int voice);
}

public sealed class SilentSound : ISoundOutput
{
    public int Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond) => -1;

    public void SetVolume(int voice, float volume)
    {
    }

    public void Stop(int voice)
    {
    }
}

/// <summary>A device without window and sound, of any size.</summary>
public sealed class HeadlessDevice : IDevice
{
    public int Width { get; set; } = 720;

    public int Height { get; set; } = 1280;

    public float DotsPerInch { get; set; }

    public string Clipboard { get; set; } = "";

    public string DataFolder { get; set; } = "";

    public string ExternalStorage { get; set; } = "";

    public string Language { get; set; } = "English";

    public IReadOnlyList<string> CommandLine { get; set; } = [];

    public ISoundOutput Sound { get; set; } = new SilentSound();

    public IMicrophones Microphones { get; set; } = new NoMicrophones();

    public bool KeepAwake { get; set; }

    public bool FullScreen { get; set; }

    public bool IsMetered { get; set; }

    public int KeyboardHeight { get; set; }

    public DeviceMotion? Motion { get; set; }

    /// <summary>Addresses that the game wanted to open.</summary>
    public List<string> Opened { get; } = [];

    public void OpenBrowser(string address) => Opened.Add(address);

    public void SetCursor(Drawing.Texture? picture, Vector2 hotSpot)
    {
    }

    public void SaveScreenshot(string path)
    {
    }

    public void Dispose()
    {
    }
}
