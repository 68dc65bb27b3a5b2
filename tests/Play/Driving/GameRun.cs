using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Server;
using Runemarch.Server.Web;

namespace Runemarch.Tests.Play;

/// <summary>
/// A whole client without a window, driven as a player would: it steps frames, finds what is shown by name, clicks, drags and types.
/// </summary>
public sealed partial class GameRun : IDisposable
{
    private const double FrameLength = 1 / 30.0;

    private const string SignedIn = "login";

    private readonly HeadlessDevice device;
    private TestServer? testServer;
    private bool isServerShared;

    /// <param name="firstScene">"login" signs a new player in at a server of its own and begins in the lobby; other scenes begin alone.</param>
    /// <param name="server">Changes how that server runs.</param>
    public GameRun(int width = 720, int height = 1280, string firstScene = SignedIn, Func<ServerOptions, ServerOptions>? server = null)
        : this(new HeadlessDevice { Width = width, Height = height, DataFolder = Directory.CreateTempSubdirectory("runemarch").FullName }, firstScene, server)
    {
    }

    /// <summary>One of several players of the same server.</summary>
    /// <param name="isSeen">Frames that nobody looks at cost much less.</param>
    public GameRun(TestServer server, int? port = null, Action? getIn = null, bool isSeen = true, HeadlessDevice? device = null)
        : this(device ?? new HeadlessDevice { Width = 720, Height = 1280, DataFolder = Directory.CreateTempSubdirectory("runemarch").FullName }, server)
    {
        Host.Drawing.IsWanted = isSeen;
        SignUp(HomeDoor.DoorOf(() => server.Game, port), getIn);
    }

    public GameRun(HeadlessDevice device, string firstScene, Func<ServerOptions, ServerOptions>? server = null)
        : this(device)
    {
        if (firstScene != SignedIn)
        {
            GameStart.Begin(Host, ContentFolder.Find(), firstScene);
            return;
        }
        testServer = new TestServer(server, waitsForClient: true);
        SignUp(HomeDoor.DoorOf(() => testServer.Game));
    }

    private GameRun(HeadlessDevice device, TestServer? sharedServer = null)
    {
        this.device = device;
        Host.Device = device;
        (testServer, isServerShared) = (sharedServer, sharedServer is not null);
    }

    /// <summary>Called with every frame of every client.</summary>
    public static Action<Frame>? AnyShown { get; set; }

    public Host Host { get; } = new();

    /// <summary>Called before every frame.</summary>
    public Action? Stepping { get; set; }

    /// <summary>Called with every frame: a gallery draws it.</summary>
    public Action<Frame>? Shown { get; set; }

    public void Dispose()
    {
        Close();
        if (!isServerShared)
            testServer?.Dispose();
        if (!keepsFolder && device.DataFolder.Length > 0 && Directory.Exists(device.DataFolder))
            Directory.Delete(device.DataFolder, true);
    }

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            StepOnce(FrameLength);
    }

    /// <summary>One picture, on a machine that takes as long for it.</summary>
    public void StepOnce(double seconds)
    {
        for (var left = seconds; left > 0;)
        {
            var length = Pace(left);
            left -= length;
            Stepping?.Invoke();
            var frame = Host.Step(length);
            AnyShown?.Invoke(frame);
            Shown?.Invoke(frame);
        }
    }

    public void Wait(double seconds) => Step((int)Math.Ceiling(seconds / FrameLength));

    /// <summary>Steps until something holds; false when it doesn't come in time.</summary>
    public bool WaitUntil(Func<bool> holds, double seconds = 10)
    {
        for (var left = (int)(seconds / FrameLength); left > 0; left--)
        {
            if (In(holds))
                return true;
            Step();
        }
        return In(holds);
    }

    /// <summary>Runs code as the game would: its statics are this client's.</summary>
    public T In<T>(Func<T> read)
    {
        using var scope = Host.Enter();
        return read();
    }

    public void In(Action act)
    {
        using var scope = Host.Enter();
        act();
    }

    /// <summary>An active object by its name or path.</summary>
    public SceneObject Find(string name) => In(() => Host.FindObject(name)) ?? throw new InvalidOperationException($"Nothing active is called {name}.\n{Read()}");

    public bool Shows(string name) => In(() => Host.FindObject(name) is not null);

    public string Text(string name) => In(() => Find(name).GetBelow<Label>()?.Text ?? "");

    /// <summary>Presses and lets go in the middle of what is called so, whatever lies on top of it there.</summary>
    public void Click(string name) => Click(PlaceOf(name));

    public void Click(Vector2 pixels, double held = 0)
    {
        Host.Input.PointerMoved(Input.LeftButton, pixels.X, pixels.Y);
        Step();
        Host.Input.PointerDown(Input.LeftButton, pixels.X, pixels.Y);
        Step();
        Wait(held);
        Host.Input.PointerUp(Input.LeftButton, pixels.X, pixels.Y);
        Step(2);
    }

    public void Drag(Vector2 from, Vector2 to, int steps = 12)
    {
        Host.Input.PointerMoved(Input.LeftButton, from.X, from.Y);
        Step();
        Host.Input.PointerDown(Input.LeftButton, from.X, from.Y);
        for (var i = 1; i <= steps; i++)
        {
            var at = Vector2.Lerp(from, to, (float)i / steps);
            Host.Input.PointerMoved(Input.LeftButton, at.X, at.Y);
            Step();
        }
        Host.Input.PointerUp(Input.LeftButton, to.X, to.Y);
        Step(2);
    }

    /// <summary>Presses on the first place, and lets go on the last.</summary>
    public void Drag(Vector2[] way)
    {
        Host.Input.PointerMoved(Input.LeftButton, way[0].X, way[0].Y);
        Step();
        Host.Input.PointerDown(Input.LeftButton, way[0].X, way[0].Y);
        foreach (var at in way.Zip(way[1..]).SelectMany(static leg => new[] { Vector2.Lerp(leg.First, leg.Second, 0.25f), leg.Second }))
        {
            Host.Input.PointerMoved(Input.LeftButton, at.X, at.Y);
            Step();
        }
        Host.Input.PointerUp(Input.LeftButton, way[^1].X, way[^1].Y);
        Step(2);
    }

    /// <summary>It is shown, and nothing lies over its middle.</summary>
    public bool CanPress(string name) => Shows(name) && In(() => Host.Input.HitTest(PlaceOf(name)) == Find(name));

    public void Press(Key key)
    {
        Host.Input.KeyDown(key);
        Step();
        Host.Input.KeyUp(key);
        Step();
    }

    public void Type(string text)
    {
        Host.Input.Typed(text);
        Step();
    }

    /// <summary>Pixels of an interface point: origin in the middle, 1280 units high.</summary>
    public Vector2 Pixels(float x, float y) =>
        new Vector2(device.Width, device.Height) / 2 + new Vector2(x, y) / Host.Screen.PixelAdjustment;

    public Vector2 PlaceOf(string name) => In(() => PlaceOf(Host, Find(name)));

    public static Vector2 PlaceOf(Host host, SceneObject thing)
    {
        var camera = host.Drawing.CameraOf(thing.Layer) ?? throw new InvalidOperationException($"No camera draws {thing.Name}.");
        var widget = thing.Get<Widget>() ?? thing.GetBelow<Widget>();
        var screen = camera.WorldToScreen(widget?.WorldCenter ?? thing.Position);
        return new Vector2(screen.X, screen.Y);
    }

    /// <summary>What a player can read and press now: texts in the order of the hierarchy, buttons with their names.</summary>
    public string Read() => In(() =>
    {
        var lines = new List<string>();
        foreach (var root in Host.Roots)
        {
            foreach (var widget in root.GetAllBelow<Widget>())
            {
                if (!widget.IsVisible)
                    continue;
                if (widget is Label { Text.Length: > 0 } label)
                    lines.Add($"  \"{label.Text}\" ({Path(label.Object)})");
                else if (widget.Object.Get<Collider>() is { IsActiveAndEnabled: true })
                    lines.Add($"[{Path(widget.Object)}]");
            }
        }
        return string.Join('\n', lines);
    });

    private static string Path(SceneObject thing)
    {
        var path = thing.Name;
        for (var (above, steps) = (thing.Parent, 0); above is not null && steps < 2; above = above.Parent, steps++)
            path = above.Name + "/" + path;
        return path;
    }
}
