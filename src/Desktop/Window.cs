using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>The game's window: steps a host at its frame rate with the measured time and shows what it draws.</summary>
public sealed class Window : IDisposable
{
    private const double NarrowestShape = 9 / 16.0;
    private const double SettleSeconds = 0.3;

    /// <summary>A picture that stays the same is shown again only this often, in case another window lay over it.</summary>
    private const double StillSeconds = 0.5;

    /// <summary>A picture stays so long while the game rests.</summary>
    private const double RestingSeconds = 0.25;

    /// <summary>Between frames the system is asked this often, so that no quick click falls between two looks.</summary>
    private const double SecondsBetweenLooks = 0.004;

    /// <summary>Where drawing takes all the time, work for later is done this often all the same.</summary>
    private const double SecondsBetweenPieces = 0.25;

    /// <summary>
    /// The system lacks OpenGL, or this version of it, or pictures of this kind. Or, in the library's last words, there is no screen or no
    /// window. Other errors may pass.
    /// </summary>
    private static readonly string[] noWindow =
        ["Error: 65542 ", "Error: 65543 ", "Error: 65545 ", "Failed to initialize GLFW", "Failed to get primary monitor", "Failed to initialize Window", "Failed to initialize graphic"];

    private readonly WorldClock clock = new();
    private readonly DesktopDevice device;
    private readonly Painter painter;

    /// <summary>They last as long as the program: to take them back would wait for <see cref="End"/>.</summary>
    private readonly List<PosixSignalRegistration> signals = [];

    private WindowSize size;
    private double sizeSince;
    private Hands? hands;
    private double frameStart;
    private double aheadAt;
    private double usedAt;
    private int shownLook;
    private double shownAt;
    private double shownUntil;
    private bool minimized;
    private volatile bool closed;

    /// <param name="dataFolder">For everything that the game writes.</param>
    public unsafe Window(string title, string dataFolder, int width = 720, int height = 1280)
    {
        if (Surroundings.Obstacle() is { } obstacle)
            throw new InvalidOperationException(obstacle);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        // Without a window the library goes on, and crashes on the graphics card that it doesn't have.
        Raylib.SetTraceLogCallback(&EndWithoutWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(270, 480);
        FitMonitor(width, height);
        device = new DesktopDevice(dataFolder);
        painter = new Painter();
    }

    /// <summary>What a host needs from its first moment on.</summary>
    public IDevice Device => device;

    /// <summary>The window's picture is saved here, and then the game ends.</summary>
    public string PicturePath { get; set; } = "";

    public double PictureAfter { get; set; }

    public bool HasSavedPicture { get; private set; }

    /// <summary>Frames that were drawn for the player to see.</summary>
    public int ShownFrames { get; private set; }

    /// <summary>Pictures that the game's own thread had to unpack while a frame waited.</summary>
    public int PicturesUnpackedInFrames => painter.PicturesUnpackedInFrames;

    /// <summary>Pictures on the graphics card.</summary>
    public int PicturesHeld => painter.PicturesHeld;

    /// <summary>Loading goes one step a frame. While this holds, the game takes further steps between the frames that are shown.</summary>
    public Func<bool> IsLoading { get; set; } = static () => false;

    /// <summary>So many seconds after the last input the game begins to rest.</summary>
    public double RestAfter { get; set; } = 180;

    /// <summary>A game that rests shows itself only a few times a second. The frame that takes in the next input is shown at once.</summary>
    public Func<bool> MayRest { get; set; } = static () => false;

    /// <summary>Does a small piece of work that will be needed soon, and says whether there was any.</summary>
    public Func<bool> WorkAhead { get; set; } = static () => false;

    /// <summary>What the system shows for the window in its lists.</summary>
    public unsafe void SetIcon(Engine.Drawing.Texture picture)
    {
        fixed (byte* pixels = picture.Pixels)
            Raylib.SetWindowIcon(new Image { Data = pixels, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
    }

    /// <summary>A picture that is shown soon goes to the graphics card while nobody waits.</summary>
    public void Expect(Engine.Drawing.Texture picture, Task<byte[]> pixels) => painter.Expect(picture, pixels);

    /// <summary>Whether a picture can be shown at once. One that can't is unpacked from now on, beside the game.</summary>
    public bool Prepare(Engine.Drawing.Texture? picture) => painter.IsReady(picture);

    /// <summary>Runs the game until it quits or the window is closed.</summary>
    public void Run(Host host)
    {
        host.Device = device;
        foreach (var signal in new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP })
            signals.Add(PosixSignalRegistration.Create(signal, End));
        frameStart = clock.Seconds - 1.0 / host.TargetFrameRate;
        while (!closed && !host.QuitRequested && !(PicturePath.Length > 0 && ShownFrames > 0 && shownAt >= PictureAfter))
            EndFrame(host, host.Step(BeginFrame(host)));
    }

    /// <summary>Says how long the last frame was.</summary>
    public double BeginFrame(Host host)
    {
        var before = frameStart;
        frameStart = clock.Seconds;
        if (host.Input.HasNews)
            usedAt = frameStart;
        KeepShape(frameStart);
        FollowMinimizing(host);
        return frameStart - before;
    }

    /// <summary>Shows a frame, as far as anybody sees it, and waits until the next one is due.</summary>
    public void EndFrame(Host host, Engine.Drawing.Frame frame)
    {
        hands ??= new Hands(host.Input, device);
        Look(hands);
        painter.Quality = host.Drawing.Quality;
        var (isLoading, frameSeconds) = (IsLoading(), 1.0 / Math.Max(1, host.TargetFrameRate));
        var leastShown = LeastShown(isLoading, frameSeconds);
        if (frameStart < shownUntil + leastShown)
            TakeSnapshots(frame);
        else
            Show(frame);
        // Work for later. A wait of half a frame more isn't felt.
        while (!isLoading && (clock.Seconds < frameStart + frameSeconds / 2 || clock.Seconds > aheadAt + SecondsBetweenPieces) && (painter.SendExpected() || WorkAhead()))
            aheadAt = clock.Seconds;
        Wait(hands, frameStart + (isLoading ? SecondsBetweenLooks : frameSeconds), leastShown > frameSeconds ? frameSeconds : SecondsBetweenLooks);
    }

    /// <summary>Told to end by the system, the game still says good-bye and saves.</summary>
    private void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        closed = true;
        // Windows ends a program whose terminal is closed as soon as this returns. It should have ended by itself before.
        if (OperatingSystem.IsWindows())
            Thread.Sleep(TimeSpan.FromSeconds(4));
    }

    /// <summary>The sound device ends with the host, which owns it; the window ends here.</summary>
    public void Dispose() => Raylib.CloseWindow();

    /// <summary>Draws one frame that somebody else stepped.</summary>
    public void Draw(Engine.Drawing.Frame frame)
    {
        Raylib.BeginDrawing();
        painter.Draw(frame, device.Width, device.Height);
        Raylib.EndDrawing();
    }

    /// <summary>Saves a frame as a picture of any size, whatever the window's own is.</summary>
    public void SavePicture(Engine.Drawing.Frame frame, string path, int width, int height)
    {
        var canvas = Engine.Drawing.Texture.ForCamera("picture", width, height);
        painter.Draw(frame, width, height, canvas);
        SavePicture(painter.Read(canvas), path);
        canvas.Destroy();
    }

    /// <summary>For who shows only some frames: a snapshot that cameras take in this one is needed by those that follow.</summary>
    public void TakeSnapshots(Engine.Drawing.Frame frame)
    {
        if (frame.Cameras.Exists(static pass => pass.Keeps is not null))
            painter.Draw(frame, device.Width, device.Height);
        else if (frame.Cameras.Exists(static pass => pass.Target is not null))
            painter.DrawTargets(frame);
    }

    /// <summary>A picture stays at least so long. Nobody sees a window that is put away; the game itself goes on.</summary>
    private double LeastShown(bool isLoading, double frameSeconds) =>
        minimized && PicturePath.Length == 0 ? double.PositiveInfinity
        : isLoading ? frameSeconds
        : frameStart > usedAt + RestAfter && MayRest() ? RestingSeconds
        : 0;

    private void Show(Engine.Drawing.Frame frame)
    {
        var now = clock.Seconds;
        var savesPicture = device.Screenshot.Length > 0 || (PicturePath.Length > 0 && now >= PictureAfter);
        var look = HashCode.Combine(FrameLook.Of(frame), size, device.Cursor.Picture is null ? default : Raylib.GetMousePosition());
        if (look == shownLook && now - shownAt < StillSeconds && !savesPicture)
            return;
        // What is on the screen stays there until the new pictures are unpacked. The game goes on meanwhile.
        if (!painter.IsReady(frame) && !savesPicture)
        {
            TakeSnapshots(frame);
            return;
        }
        (shownLook, shownAt) = (look, now);
        ShownFrames++;
        Raylib.BeginDrawing();
        painter.Draw(frame, device.Width, device.Height);
        if (device.Cursor is ({ IsDestroyed: false } pointer, var hotSpot))
            painter.DrawOver(pointer, Raylib.GetMousePosition() - hotSpot, device.Size);
        if (device.Screenshot.Length > 0)
        {
            SavePicture(ReadScreen(), device.Screenshot);
            device.ForgetScreenshot();
        }
        if (PicturePath.Length > 0 && now >= PictureAfter)
            HasSavedPicture = SavePicture(ReadScreen(), PicturePath);
        // Not EndDrawing, which would also take the system's events from the hands.
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();
        shownUntil = clock.Seconds;
    }

    /// <summary>Takes in events until the next frame is due.</summary>
    private void Wait(Hands hands, double until, double betweenLooks)
    {
        Look(hands);
        while (!closed && clock.Seconds < until)
        {
            Thread.Sleep(TimeSpan.FromSeconds(Math.Clamp(until - clock.Seconds, 0, betweenLooks)));
            Look(hands);
        }
    }

    private void Look(Hands hands)
    {
        hands.Look();
        closed |= Raylib.WindowShouldClose();
    }

    /// <summary>The library's own way takes a display's scaling for further dots, and leaves black margins.</summary>
    private unsafe Image ReadScreen() => new()
    {
        Data = Rlgl.ReadScreenPixels(device.Width, device.Height),
        Width = device.Width,
        Height = device.Height,
        Mipmaps = 1,
        Format = PixelFormat.UncompressedR8G8B8A8,
    };

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void EndWithoutWindow(int level, sbyte* format, sbyte* values)
    {
        var text = Logging.GetLogMessage((nint)format, (nint)values);
        if (!Array.Exists(noWindow, error => text.Contains(error, StringComparison.Ordinal)))
            return;
        Console.Error.WriteLine($"No window opens here: the game needs a display and a graphics driver with OpenGL 3.3. ({text})");
        Environment.Exit(1);
    }

    /// <summary>The library itself finds no folder on Windows whose name has letters from elsewhere.</summary>
    private static unsafe bool SavePicture(Image picture, string path)
    {
        var size = 0;
        byte* file;
        fixed (byte* kind = ".png"u8)
            file = Raylib.ExportImageToMemory(picture, (sbyte*)kind, &size);
        Raylib.UnloadImage(picture);
        try
        {
            File.WriteAllBytes(path, new ReadOnlySpan<byte>(file, size));
            return true;
        }
        catch (Exception obstacle) when (obstacle is IOException or UnauthorizedAccessException)
        {
            Log.Error("The picture can't be written: {0}", obstacle.Message);
            return false;
        }
        finally
        {
            Raylib.MemFree(file);
        }
    }

    /// <summary>Widens a window that was pulled too narrow, once the hand rests.</summary>
    private void KeepShape(double now)
    {
        var current = device.Size;
        if (current != size)
        {
            size = current;
            sizeSince = now;
        }
        else if (now - sizeSince > SettleSeconds && !device.FullScreen && size.Width < Math.Floor(size.Height * NarrowestShape))
        {
            sizeSince = double.PositiveInfinity;
            Raylib.SetWindowSize((int)Math.Ceiling(size.Height * NarrowestShape), size.Height);
        }
    }

    private void FollowMinimizing(Host host)
    {
        if (minimized == Raylib.IsWindowMinimized())
            return;
        minimized = !minimized;
        host.SetPaused(minimized);
    }

    private static void FitMonitor(int width, int height)
    {
        var monitor = Raylib.GetCurrentMonitor();
        var corner = Raylib.GetMonitorPosition(monitor);
        if (WindowSize.Fit(width, height, ((int)corner.X, (int)corner.Y, Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor))) is not { } place)
            return;
        Raylib.SetWindowSize(place.Width, place.Height);
        // The library has centred the size that didn't fit.
        Raylib.SetWindowPosition(place.Left, place.Top);
    }
}
