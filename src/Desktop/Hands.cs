using System.Numerics;
using Raylib_cs;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>Hands mouse and keyboard on to the game, and tells it of game controllers.</summary>
internal sealed class Hands(Input input, DesktopDevice device)
{
    /// <summary>In the order in which the window system counts them.</summary>
    private static readonly (MouseButton Button, int Id)[] buttons =
        [(MouseButton.Left, Input.LeftButton), (MouseButton.Middle, Input.MiddleButton), (MouseButton.Right, Input.RightButton)];

    private static readonly Dictionary<KeyboardKey, Key> keys = new()
    {
        [KeyboardKey.Backspace] = Key.Backspace,
        [KeyboardKey.Tab] = Key.Tab,
        [KeyboardKey.Enter] = Key.Return,
        [KeyboardKey.KpEnter] = Key.KeypadEnter,
        [KeyboardKey.Escape] = Key.Escape,
        [KeyboardKey.Space] = Key.Space,
        [KeyboardKey.Grave] = Key.BackQuote,
        [KeyboardKey.Delete] = Key.Delete,
        [KeyboardKey.Insert] = Key.Insert,
        [KeyboardKey.Up] = Key.Up,
        [KeyboardKey.Down] = Key.Down,
        [KeyboardKey.Left] = Key.Left,
        [KeyboardKey.Right] = Key.Right,
        [KeyboardKey.Home] = Key.Home,
        [KeyboardKey.End] = Key.End,
        [KeyboardKey.PageUp] = Key.PageUp,
        [KeyboardKey.PageDown] = Key.PageDown,
        [KeyboardKey.LeftShift] = Key.LeftShift,
        [KeyboardKey.RightShift] = Key.RightShift,
        [KeyboardKey.LeftControl] = Key.LeftControl,
        [KeyboardKey.RightControl] = Key.RightControl,
        [KeyboardKey.LeftAlt] = Key.LeftAlt,
        [KeyboardKey.RightAlt] = Key.RightAlt,
    };

    private readonly WaitingClicks waiting = WaitingClicks.Find();
    private readonly bool[] isDown = new bool[buttons.Length];
    private readonly KeyLetters letters = KeyLetters.Find();

    /// <summary>With what the game was told: the keyboard may be another one when they are let go.</summary>
    private readonly List<(KeyboardKey Place, Key Key)> held = [];
    private Vector2 pointer = new(float.NaN);
    private int controllerButton;

    /// <summary>Takes in the system's events. Nobody else may: each look forgets what the one before has seen.</summary>
    public void Look()
    {
        var notches = 0;
        foreach (var click in waiting.During(Raylib.PollInputEvents))
        {
            if (click.Button <= buttons.Length)
                Tell(click.Button - 1, click.IsDown, device.Size.DotAt(click.X, click.Y));
            else if (click.IsDown)
                notches += click.Button switch { WaitingClicks.WheelAway => 1, WaitingClicks.WheelNear => -1, _ => 0 };
        }
        ReadMouse(notches);
        var text = new Queue<string>();
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            text.Enqueue(char.ConvertFromUtf32(character));
        // Of several keys in one look the library doesn't say whether one went down before another went up. A letter writes nothing while
        // Ctrl is held: where there is text, the held keys were let go before it.
        if (text.Count > 0)
        {
            ReadHeldKeys();
            ReadNewKeys(text);
            if (text.Count > 0)
                input.Typed(string.Concat(text));
        }
        else
        {
            ReadNewKeys(text);
            ReadHeldKeys();
        }
        ReadControllers();
    }

    /// <param name="notches">Of several in one look, the window's library knows only the last.</param>
    private void ReadMouse(int notches)
    {
        var place = device.Size.DotAt(Raylib.GetMouseX(), Raylib.GetMouseY());
        if (place != pointer)
        {
            pointer = place;
            input.PointerMoved(Input.LeftButton, pointer.X, pointer.Y);
        }
        for (var i = 0; i < buttons.Length; i++)
            Tell(i, Raylib.IsMouseButtonDown(buttons[i].Button), pointer);
        var wheel = notches != 0 ? notches : Raylib.GetMouseWheelMove();
        if (wheel != 0)
            input.Scrolled(wheel);
    }

    private void Tell(int button, bool down, Vector2 place)
    {
        if (isDown[button] == down)
            return;
        isDown[button] = down;
        if (down)
            input.PointerDown(buttons[button].Id, place.X, place.Y);
        else
            input.PointerUp(buttons[button].Id, place.X, place.Y);
    }

    private void ReadHeldKeys()
    {
        for (var i = held.Count - 1; i >= 0; i--)
        {
            var (place, key) = held[i];
            if (Raylib.IsKeyDown(place))
            {
                if (Raylib.IsKeyPressedRepeat(place))
                    input.KeyDown(key);
                continue;
            }
            input.KeyUp(key);
            held.RemoveAt(i);
        }
    }

    /// <param name="text">The library keeps it apart from the keys: each one that writes takes the next sign, so that Enter comes after what was typed before it.</param>
    private void ReadNewKeys(Queue<string> text)
    {
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            var place = (KeyboardKey)pressed;
            // Pressed anew, it was let go in between.
            var before = held.FindIndex(other => other.Place == place);
            if (before >= 0)
            {
                input.KeyUp(held[before].Key);
                held.RemoveAt(before);
            }
            var key = KeyOf((KeyboardKey)letters.Of(pressed));
            if (key != Key.None)
            {
                held.Add((place, key));
                input.KeyDown(key);
            }
            if (Writes(place) && text.TryDequeue(out var sign))
                input.Typed(sign);
        }
    }

    private void ReadControllers()
    {
        // The button that is held, of any controller.
        var button = Raylib.GetGamepadButtonPressed();
        if (button > 0 && button != controllerButton)
            input.ControllerUsed();
        controllerButton = button;
    }

    private static bool Writes(KeyboardKey key) => key is (>= KeyboardKey.Space and <= KeyboardKey.Grave) or (>= KeyboardKey.Kp0 and <= KeyboardKey.KpEqual and not KeyboardKey.KpEnter);

    private static Key KeyOf(KeyboardKey key) => key switch
    {
        >= KeyboardKey.A and <= KeyboardKey.Z => Key.A + (key - KeyboardKey.A),
        >= KeyboardKey.Zero and <= KeyboardKey.Nine => Key.Alpha0 + (key - KeyboardKey.Zero),
        >= KeyboardKey.F1 and <= KeyboardKey.F12 => Key.F1 + (key - KeyboardKey.F1),
        _ => keys.GetValueOrDefault(key),
    };
}
