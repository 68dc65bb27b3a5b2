/*
 * Dresses a label, a sprite and a button in one of two looks, and greys them out while the
 * component is off. SetToggle stores the value and applies its colours and sprites. Switch follows
 * the component's own enabling and passes it on to button and collider. Both call FindParts first,
 * as they may run before any part was looked up, and end in ShowEnabled, which sets the fading.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>
/// A button with two looks, on and off. A click alone changes nothing: the screen that handles it calls <see cref="SetToggle"/>.
/// Switched off as a component it is faded and takes no clicks.
/// </summary>
public sealed class UISwitch : Component
{
    private const float Faded = 0.5f;

    public Label? label;
    public Sprite? sprite;

    // Sprites of the two states
    public string toggleOn = "";
    public string toggleOn_Pressed = "";
    public string toggleOff = "";
    public string toggleOff_Pressed = "";

    public Color textColorOn = new(1, 0.92156863f, 0.015686275f);
    public Color textColorOff = Color.White;
    public Button? button;

    [Saved] private bool m_value;
    /// <summary>
    /// True while the collider is off because of this switch. One that was off already is not
    /// noted, and so isn't turned on later.
    /// </summary>
    private bool hasTakenCollider;

    public bool Value => m_value;

    public void SetToggle(bool val)
    {
        m_value = val;
        FindParts();
        if (label is not null)
            label.Color = val ? textColorOn : textColorOff;
        var look = val ? toggleOn : toggleOff;
        if (sprite is not null)
            sprite.SpriteName = look;
        button!.NormalSprite = look;
        button.PressedSprite = val ? toggleOn_Pressed : toggleOff_Pressed;
        ShowEnabled(Enabled);
    }

    protected override void OnCreated()
    {
        FindParts();
        // A component that starts switched off still needs its faded look and a dead button.
        if (!Enabled)
            Switch(false);
    }

    protected override void OnEnabled() => Switch(true);

    protected override void OnDisabled()
    {
        // A sleeping object isn't a forbidden one.
        if (!Enabled && !IsDestroyed)
            Switch(false);
    }

    private void Switch(bool on)
    {
        FindParts();
        button!.Enabled = on;
        if (Get<Collider>() is { } collider && (on ? hasTakenCollider : collider.Enabled))
        {
            collider.Enabled = on;
            hasTakenCollider = !on;
        }
        ShowEnabled(on);
    }

    private void FindParts()
    {
        // Parts set beforehand win over found ones. The sprite comes before the button, since
        // AddButton makes it the target; afterwards the button is never null.
        label ??= Object.GetBelow<Label>(true);
        sprite ??= Object.GetBelow<Sprite>(true);
        button = button.OrNull() ?? Get<Button>() ?? AddButton();
    }

    private Button AddButton()
    {
        var added = Object.Add<Button>();
        added.Target = sprite;
        // Equal colours leave the sprite as the only thing that changes under the pointer.
        added.NormalColor = added.HoverColor = added.PressedColor = Color.White;
        added.NormalSprite = toggleOff;
        added.PressedSprite = toggleOff_Pressed;
        return added;
    }

    private void ShowEnabled(bool isEnabled)
    {
        if (label is null)
            return;
        // What lies below a faded widget fades with it.
        var isSpriteBelow = sprite is not null && IsBelow(sprite.Object, label.Object);
        // Only the upper of the two is faded if the sprite hangs below the label; fading both
        // would leave the sprite at 0.25 instead of 0.5. Otherwise the sprite alone fades.
        label.Alpha = isEnabled || !isSpriteBelow ? 1 : Faded;
        if (sprite is not null)
            sprite.Alpha = isEnabled || isSpriteBelow ? 1 : Faded;
    }

    private static bool IsBelow(SceneObject thing, SceneObject above)
    {
        // Begins at the parent, so a sprite on the label's own object doesn't count as below it.
        for (var at = thing.Parent; at is not null; at = at.Parent)
        {
            if (at == above)
                return true;
        }
        return false;
    }
}
