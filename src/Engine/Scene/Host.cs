using System.Collections.Concurrent;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>
/// One running game: a window steps it with the measured time, a test as fast as it likes.
/// <see cref="Step"/> runs one frame and gives back what there is to draw.
/// </summary>
public sealed partial class Host : World, IDisposable
{
    private readonly ConcurrentQueue<Action> arrivals = new();
    private Preferences? preferences;

    private readonly HookList frames = new(HookSet.Start | HookSet.Frame, static c => c.OnFrame());
    private readonly HookList animators = new(HookSet.Animate, static c => c.OnAnimate());
    private readonly HookList particles = new(HookSet.Particles, static c => c.OnParticles());
    private readonly HookList lates = new(HookSet.Late, static c => c.OnLateFrame());
    private readonly HookList layouts = new(HookSet.Layout, static c => c.OnLayout());

    public Host()
    {
        Routines = new Routines(this);
        Tweens = new Tweens(this);
        Scenes = new Scenes(this);
        Input = new Input(this);
    }

    /// <summary>The host that is stepping now.</summary>
    public static new Host Current => World.Current as Host ?? throw new InvalidOperationException("No host is stepping on this thread.");

    public List<SceneObject> Roots { get; } = [];

    public Routines Routines { get; }

    public Tweens Tweens { get; }

    public Scenes Scenes { get; }

    public Input Input { get; }

    public Errands Errands { get; } = new();

    public DrawingPass Drawing { get; } = new();

    public ScreenSpace Screen { get; } = new();

    /// <summary>What the surroundings offer: window, clipboard, folders, sound. The headless answers unless a program sets its own.</summary>
    public IDevice Device { get; set; } = new HeadlessDevice();

    public Assets Assets { get; set; } = new();

    /// <summary>Lies in the device's data folder; a device without one keeps it in memory.</summary>
    public Preferences Preferences => preferences ??= new Preferences(Device.DataFolder.Length == 0 ? "" : Path.Combine(Device.DataFolder, "preferences.json"));

    /// <summary>The system's safe place for passwords, when a program knows one.</summary>
    public ICredentialStore Credentials { get; set; } = new CredentialsInMemory();

    public int TargetFrameRate { get; set; } = 30;

    /// <summary>Stored only; nothing runs on it.</summary>
    public float FixedStep { get; set; } = 0.02f;

    public event Action<bool>? Paused;

    public event Action? Quitting;

    public bool QuitRequested { get; private set; }

    /// <summary>One frame of <paramref name="dt"/> real seconds.</summary>
    public Frame Step(double dt)
    {
        using var scope = Enter();
        Clock.Advance(dt);
        Tweens.FinishDue();
        Screen.Follow(Device);
        Deliver();
        Input.Dispatch();
        frames.Run();
        Routines.Step();
        animators.Run();
        particles.Run();
        lates.Run();
        Tweens.Step();
        layouts.Run();
        var frame = Drawing.Draw();
        Routines.EndFrame();
        BuryDead();
        preferences?.Pass(dt, Errands);
        return frame;
    }

    /// <summary>Runs an action on the main thread, between frames: results from outside come this way. Any thread may call it.</summary>
    public void Post(Action action) => arrivals.Enqueue(action);

    /// <summary>Sends a text to a method of a component on the first active object of that name, between frames. Any thread may call it.</summary>
    public void Send(string objectName, string method, string text) => Post(() => Messages.Deliver(this, objectName, method, text));

    public void SetPaused(bool paused)
    {
        using var scope = Enter();
        Paused?.Invoke(paused);
    }

    /// <summary>Asks the program to end after this frame.</summary>
    public void Quit() => QuitRequested = true;

    /// <summary>Ends the game: the shutting-down flag first, then every disable and destroy hook.</summary>
    public void Dispose()
    {
        if (IsShuttingDown)
            return;
        using var scope = Enter();
        IsShuttingDown = true;
        Guard(() => Quitting?.Invoke());
        foreach (var root in Roots.ToArray())
            root.Destroy();
        BuryDead();
        preferences?.Save();
        Device.Dispose();
    }

    internal static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Deliver()
    {
        Log.DeliverFromOtherThreads();
        // What an arrival posts in turn waits for the next frame.
        for (var count = arrivals.Count; count > 0 && arrivals.TryDequeue(out var action); count--)
            Guard(action);
        Scenes.Advance();
    }
}
