namespace Runemarch.Engine;

public sealed partial class Input
{
    private readonly HashSet<Key> held = [];
    private readonly HashSet<Key> down = [];
    private readonly HashSet<Key> up = [];
    private SceneObject? selected;

    /// <summary>
    /// The first key that went down in this frame and that screens may act on: Escape, Space, Tab, Return, letters and function keys.
    /// While a text is being written, letters and the space stay there.
    /// </summary>
    public Key FirstKey { get; private set; }

    /// <summary>Notches turned in this frame, positive away from the player.</summary>
    public float Wheel { get; private set; }

    public bool IsWriting => Selected?.Get<TextInput>() is { Enabled: true };

    public bool IsHeld(Key key) => held.Contains(key);

    public bool WentDown(Key key) => down.Contains(key);

    public bool WentUp(Key key) => up.Contains(key);

    private static bool IsCharacter(Key key) => key is Key.Space or (>= Key.A and <= Key.Z);

    private static bool IsCommand(Key key) =>
        IsCharacter(key) || key is Key.Escape or Key.Tab or Key.Return or Key.KeypadEnter or (>= Key.F1 and <= Key.F12);

    private void ForgetKeys()
    {
        if (down.Count > 0)
            down.Clear();
        if (up.Count > 0)
            up.Clear();
        FirstKey = Key.None;
    }

    private void PressKey(Key key)
    {
        // A held key repeats: text inputs want that, commands don't.
        var isNew = held.Add(key);
        var writing = IsWriting;
        if (isNew)
        {
            down.Add(key);
            if (FirstKey == Key.None && IsCommand(key) && !(writing && IsCharacter(key)))
                FirstKey = key;
        }
        Send(Selected, key, static (hears, pressed) => hears.OnKey(pressed));
        if (isNew && key is Key.Return or Key.KeypadEnter)
            Send(Selected, 0, static (hears, _) => hears.OnSubmit());
    }

    private void ReleaseKey(Key key)
    {
        if (held.Remove(key))
            up.Add(key);
    }

    private void Select(SceneObject? thing)
    {
        if (selected == thing)
            return;
        var old = selected;
        selected = thing;
        Send(old, false, static (hears, on) => hears.OnSelect(on));
        Send(thing, true, static (hears, on) => hears.OnSelect(on));
    }
}
