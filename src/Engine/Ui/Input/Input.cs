using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>
/// Hands pointer and keys to what they hit, between frames. A window (or a test) feeds it raw events at any time;
/// places are pixels from the window's bottom left. The left mouse button and fingers press things; the other buttons are only known,
/// unless a game controller is in use.
/// </summary>
public sealed partial class Input
{
    public const int LeftButton = -1;
    public const int RightButton = -2;
    public const int MiddleButton = -3;

    private readonly List<RawEvent> arrived = [];
    private readonly List<RawEvent> handled = [];
    private readonly Host host;
    private SceneObject? hovered;

    internal Input(Host host) => this.host = host;

    private enum RawKind
    {
        Moved,
        Down,
        Up,
        Scrolled,
        KeyDown,
        KeyUp,
        Typed,
        Controller,
    }

    /// <summary>The finger whose event is being handled, or was last.</summary>
    public Touch CurrentTouch { get; private set; } = new(LeftButton);

    /// <summary>The interface camera through which the last event came.</summary>
    public Camera? CurrentCamera { get; set; }

    public Vector2 LastEventPosition { get; set; }

    public Vector3 LastWorldPosition { get; set; }

    /// <summary>Under the resting mouse.</summary>
    public SceneObject? Hovered
    {
        get => hovered.OrNull();
        private set => hovered = value;
    }

    /// <summary>Takes the keys: a text input that is being edited, say.</summary>
    public SceneObject? Selected
    {
        get => selected.OrNull();
        set => Select(value);
    }

    /// <summary>The object whose tooltip shows.</summary>
    public SceneObject? TooltipObject { get; private set; }

    /// <summary>False keeps tooltips away, not long presses.</summary>
    public bool TooltipsOn { get; set; } = true;

    /// <summary>Fingers and mouse buttons that are down.</summary>
    public int PointersDown { get; private set; }

    /// <summary>A game controller was used last, and neither keys nor fingers nor the mouse since, but for its other buttons.</summary>
    public bool UsesController { get; private set; }

    /// <summary>Something has come in that the next frame hands on.</summary>
    public bool HasNews => arrived.Count > 0;

    public void PointerMoved(int id, float x, float y)
    {
        // Only the last place before a frame counts, but never across a press or release.
        if (arrived.Count > 0 && arrived[^1] is { Kind: RawKind.Moved } last && last.Id == id)
            arrived[^1] = last with { Place = new Vector2(x, y) };
        else
            arrived.Add(new RawEvent(RawKind.Moved, id, new Vector2(x, y)));
    }

    public void PointerDown(int id, float x, float y) => arrived.Add(new RawEvent(RawKind.Down, id, new Vector2(x, y)));

    public void PointerUp(int id, float x, float y) => arrived.Add(new RawEvent(RawKind.Up, id, new Vector2(x, y)));

    /// <param name="notches">Positive away from the player.</param>
    public void Scrolled(float notches) => arrived.Add(new RawEvent(RawKind.Scrolled, 0, new Vector2(0, notches)));

    /// <summary>A key went down, or repeats while it is held.</summary>
    public void KeyDown(Key key) => arrived.Add(new RawEvent(RawKind.KeyDown, (int)key, default));

    public void KeyUp(Key key) => arrived.Add(new RawEvent(RawKind.KeyUp, (int)key, default));

    /// <summary>Finished characters from the keyboard or the system's input method.</summary>
    public void Typed(string text) => arrived.Add(new RawEvent(RawKind.Typed, 0, default, text));

    /// <summary>A button of a game controller went down.</summary>
    public void ControllerUsed() => arrived.Add(new RawEvent(RawKind.Controller, 0, default));

    /// <summary>Tells an object something, as if the pointer had done it.</summary>
    public static void Send<T>(SceneObject? to, T value, Action<IInputEvents, T> tell)
    {
        if (to is not { IsDestroyed: false, ActiveInHierarchy: true })
            return;
        var components = to.ComponentList;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IInputEvents hears || components[i].IsDestroyed)
                continue;
            try
            {
                tell(hears, value);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    public static void SendPress(SceneObject? to, bool pressed) => Send(to, pressed, static (hears, down) => hears.OnPress(down));

    public static void SendHover(SceneObject? to, bool over) => Send(to, over, static (hears, inside) => hears.OnHover(inside));

    public static void SendClick(SceneObject? to) => Send(to, 0, static (hears, _) => hears.OnClick());

    internal void Dispatch()
    {
        ForgetLastFrame();
        if (arrived.Count > 0)
        {
            handled.AddRange(arrived);
            arrived.Clear();
            foreach (var raw in handled)
                TryHandle(raw);
            handled.Clear();
        }
        FollowPointers();
    }

    private void TryHandle(in RawEvent raw)
    {
        try
        {
            Handle(raw);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    private void Handle(in RawEvent raw)
    {
        UsesController = raw.Kind == RawKind.Controller || (UsesController && raw.Id is RightButton or MiddleButton);
        switch (raw.Kind)
        {
            case RawKind.Moved:
                Move(raw.Id, raw.Place);
                break;
            case RawKind.Down:
                Press(raw.Id, raw.Place);
                break;
            case RawKind.Up:
                Release(raw.Id, raw.Place);
                break;
            case RawKind.Scrolled:
                Wheel += raw.Place.Y;
                if (Hovered is { IsDestroyed: false } thing)
                    DragScrollView.Ensure(thing);
                Send(Hovered, raw.Place.Y, static (hears, notches) => hears.OnScroll(notches));
                break;
            case RawKind.KeyDown:
                PressKey((Key)raw.Id);
                break;
            case RawKind.KeyUp:
                ReleaseKey((Key)raw.Id);
                break;
            case RawKind.Typed:
                Selected?.Get<TextInput>()?.Type(raw.Text);
                break;
        }
    }

    private readonly record struct RawEvent(RawKind Kind, int Id, Vector2 Place, string Text = "");
}
