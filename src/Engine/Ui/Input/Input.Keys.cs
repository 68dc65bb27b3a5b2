namespace Runemarch.Engine;

public sealed partial class Input
{
    private readonly HashSet<Key> held = [];
    private readonly HashSet<Key> down = [];
    private readonly HashSet<Key> up = [];
    private SceneObject? selected;

    /// <summary>
    /// The key that went down in this frame and that screens may act on; of several the first of Escape, Space, Tab, Return, the letters
    /// and the function keys. While a text is being written, letters and the space stay there.
    /// </summary>
    public Key FirstKey { get; private set; }

    /// <summary>Notches turned in this frame, positive away from the player.</summary>
    public float Wheel { get; private set; }

    public bool IsWriting => Selected?.Get<TextInput>() is { Enabled: true };

    public bool IsHeld(Key key) => held.Contains(key);

    public bool WentDown(Key key) => down.Contains(key);

    public bool WentUp(Key key) => up.Contains(key);

    private static bool IsCharacter(Key key) => key is Key.Space or (>= Key.A and <= Key.Z);

    /// <summary>The lower the more important; -1 for keys that mean nothing to screens.</summary>
    private static int RankOf(Key key) => key switch
    {
        Key.Escape => 0,
        Key.Space => 1,
        Key.Tab => 2,
        Key.Return => 3,
        Key.KeypadEnter => 4,
        >= Key.A and <= Key.Z or >= Key.F1 and <= Key.F12 => (int)key,
        _ => -1,
    };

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
            var isCommand = RankOf(key) >= 0 && !(writing && IsCharacter(key));
            if (isCommand && (FirstKey == Key.None || RankOf(key) < RankOf(FirstKey)))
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
