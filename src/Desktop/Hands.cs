using Raylib_cs;
using Runemarch.Engine;

namespace Runemarch.Desktop;

/// <summary>Hands mouse and keyboard on to the game, and tells it of game controllers.</summary>
internal sealed class Hands(Input input)
{
    private static readonly (MouseButton Button, int Id)[] buttons = [(MouseButton.Left, -1), (MouseButton.Right, -2), (MouseButton.Middle, -3)];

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

    private readonly List<KeyboardKey> held = [];
    private (float X, float Y) pointer = (float.NaN, float.NaN);
    private int controllerButton;

    /// <summary>After every look at the system's events: each look forgets what the one before has seen.</summary>
    public void Read()
    {
        ReadMouse();
        ReadKeys();
        ReadControllers();
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            input.Typed(char.ConvertFromUtf32(character));
    }

    private void ReadMouse()
    {
        var place = (Raylib.GetMouseX() + 0.5f, Raylib.GetScreenHeight() - Raylib.GetMouseY() - 0.5f);
        if (place != pointer)
        {
            pointer = place;
            input.PointerMoved(-1, pointer.X, pointer.Y);
        }
        foreach (var (button, id) in buttons)
        {
            if (Raylib.IsMouseButtonPressed(button))
                input.PointerDown(id, pointer.X, pointer.Y);
            if (Raylib.IsMouseButtonReleased(button))
                input.PointerUp(id, pointer.X, pointer.Y);
        }
        var wheel = Raylib.GetMouseWheelMove();
        if (wheel != 0)
            input.Scrolled(wheel);
    }

    private void ReadKeys()
    {
        for (var i = held.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown(held[i]))
            {
                if (Raylib.IsKeyPressedRepeat(held[i]))
                    input.KeyDown(KeyOf(held[i]));
                continue;
            }
            input.KeyUp(KeyOf(held[i]));
            held.RemoveAt(i);
        }
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            var key = (KeyboardKey)pressed;
            if (KeyOf(key) == Key.None || held.Contains(key))
                continue;
            held.Add(key);
            input.KeyDown(KeyOf(key));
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

    private static Key KeyOf(KeyboardKey key) => key switch
    {
        >= KeyboardKey.A and <= KeyboardKey.Z => Key.A + (key - KeyboardKey.A),
        >= KeyboardKey.Zero and <= KeyboardKey.Nine => Key.Alpha0 + (key - KeyboardKey.Zero),
        >= KeyboardKey.F1 and <= KeyboardKey.F12 => Key.F1 + (key - KeyboardKey.F1),
        _ => keys.GetValueOrDefault(key),
    };
}
