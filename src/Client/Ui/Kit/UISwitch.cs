/*
 * Shows an on or off state through the colour of a label and the pictures of a sprite and a
 * button. SetToggle and OnEnabled both begin with FindParts, so a screen may set the state before
 * the switch was ever enabled. ShowEnabled fades the switch when it is disabled.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A button with two states. A click alone doesn't change it: the screen that hears the click sets it.</summary>
public sealed class UISwitch : Component
{
    private const float FadedAlpha = 0.5f;

    /// <summary>The first one below unless the template names one, like the sprite.</summary>
    public Label? label;
    public Sprite? sprite;

    public string toggleOn = "";
    public string toggleOn_Pressed = "";
    public string toggleOff = "";
    public string toggleOff_Pressed = "";
    public Color textColorOn = new(1, 0.92156863f, 0.015686275f);
    public Color textColorOff = Color.White;

    private Button? button;

    public bool Value { get; private set; }

    public void SetToggle(bool val)
    {
        Value = val;
        FindParts();
        if (label is not null)
            label.Color = val ? textColorOn : textColorOff;
        if (sprite is not null)
            sprite.SpriteName = val ? toggleOn : toggleOff;
        // The button holds pictures of its own, so it gets the same one as the sprite; otherwise
        // its normal state could bring back the picture of the old value.
        button!.NormalSprite = val ? toggleOn : toggleOff;
        button.PressedSprite = val ? toggleOn_Pressed : toggleOff_Pressed;
        // This comes last because the new label colour may have replaced the faded alpha of a
        // disabled switch.
        ShowEnabled(Enabled);
    }

    protected override void OnEnabled()
    {
        FindParts();
        button!.Enabled = true;
        ShowEnabled(true);
    }

    protected override void OnDisabled()
    {
        // If the component still counts as enabled here, it wasn't switched off itself, and its
        // look stays.
        if (IsDestroyed || Enabled)
            return;
        button!.Enabled = false;
        ShowEnabled(false);
    }

    private void FindParts()
    {
        label ??= Object.GetBelow<Label>(true);
        sprite ??= Object.GetBelow<Sprite>(true);
        if (button is not null)
            return;
        // A button from the template keeps its own target and tints. One added here gets white for
        // all three states, so that just the pictures change.
        button = Get<Button>();
        if (button is not null)
            return;
        button = Object.Add<Button>();
        button.Target = sprite;
        button.NormalColor = button.HoverColor = button.PressedColor = Color.White;
        button.NormalSprite = toggleOff;
        button.PressedSprite = toggleOff_Pressed;
    }

    // A sprite below the label fades with it.
    private void ShowEnabled(bool enabled)
    {
        if (label is null)
            return;
        // Fading both would dim a sprite below the label twice, to 0.25 instead of 0.5, so then
        // just the label is faded.
        var fadesTogether = sprite is not null && IsBelow(sprite.Object, label.Object);
        label.Alpha = enabled || !fadesTogether ? 1 : FadedAlpha;
        if (sprite is not null)
            sprite.Alpha = enabled || fadesTogether ? 1 : FadedAlpha;
    }

    private static bool IsBelow(SceneObject thing, SceneObject above)
    {
        // The walk starts at the thing itself, so a sprite on the label's own object counts as
        // below it.
        for (var at = thing; at is not null; at = at.Parent)
        {
            if (at == above)
                return true;
        }
        return false;
    }
}
