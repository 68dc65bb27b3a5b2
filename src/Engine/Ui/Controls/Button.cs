/*
 * Gives a target widget another colour and sprite as pointer events and enabling move the button
 * between its states. Events lead to Show, which notes what the widget looks like by itself, then
 * changes the state, then lets Apply write the look of that state. Changing a look or the target
 * leads to Refresh, which notes and applies without changing the state. The noted look is what the
 * button returns to and what unset looks are derived from, so it has to be noted while the old
 * state still stands.
 */
namespace Runemarch.Engine;

public enum ButtonState
{
    Normal,
    Hover,
    Pressed,
    Disabled,
}

/// <summary>
/// Gives a widget another look while it is hovered, pressed or switched off. Only the look: who wants no clicks switches the collider off.
/// Unset looks follow the widget's own colour and sprite.
/// </summary>
public sealed class Button : Component, IInputEvents
{
    private static readonly Color pressedShade = new(0.8f, 0.8f, 0.8f);
    private static readonly Color disabledShade = new(0.5f, 0.5f, 0.5f);

    [Saved] private Widget? target;
    [Saved] private Color? normalColor;
    [Saved] private Color? hoverColor;
    [Saved] private Color? pressedColor;
    [Saved] private string? normalSprite;
    [Saved] private string? pressedSprite;
    [Saved] private string? disabledSprite;

    private ButtonState state;
    private Color restingColor;
    private string restingSprite = "";
    /// <summary>
    /// What Apply wrote last. A widget that differs from it was changed by other code, which is how
    /// NoteOwnLook tells a new colour of the widget from the button's own shade.
    /// </summary>
    private Color shownColor;
    private string shownSprite = "";
    private bool hovered;

    /// <summary>Takes the pressed look also when a drag brings the pointer back over it.</summary>
    public bool HighlightWhileDragging = true;

    /// <summary>The widget that shows the looks; its own unless set.</summary>
    public Widget? Target
    {
        get => target.OrNull() ?? Object?.GetBelow<Widget>(true);
        set
        {
            target = value;
            Refresh();
        }
    }

    public ButtonState Look => state;

    public Color NormalColor
    {
        // At rest the widget itself is asked, since it may have been recoloured after the last
        // note. In the other states it wears the look of that state, so the noted colour answers.
        get => normalColor ?? (state == ButtonState.Normal ? Target?.Color ?? Color.White : restingColor);
        set => Set(ref normalColor, value);
    }

    public Color HoverColor
    {
        get => hoverColor ?? NormalColor;
        set => Set(ref hoverColor, value);
    }

    public Color PressedColor
    {
        get => pressedColor ?? NormalColor * pressedShade;
        set => Set(ref pressedColor, value);
    }

    public string NormalSprite
    {
        get => normalSprite ?? (state == ButtonState.Normal ? (Target as Sprite)?.SpriteName ?? "" : restingSprite);
        set => Set(ref normalSprite, value);
    }

    public string PressedSprite
    {
        get => pressedSprite ?? NormalSprite;
        set => Set(ref pressedSprite, value);
    }

    public string DisabledSprite
    {
        get => disabledSprite ?? NormalSprite;
        set => Set(ref disabledSprite, value);
    }

    void IInputEvents.OnHover(bool over)
    {
        // Noted even while pressed or disabled, so that a release in OnPress can choose between
        // Hover and Normal.
        hovered = over;
        if (state is ButtonState.Normal or ButtonState.Hover)
            Show(over ? ButtonState.Hover : ButtonState.Normal);
    }

    void IInputEvents.OnPress(bool pressed)
    {
        if (state != ButtonState.Disabled)
            Show(pressed ? ButtonState.Pressed : hovered ? ButtonState.Hover : ButtonState.Normal);
    }

    void IInputEvents.OnDragOver(SceneObject dragged)
    {
        if (HighlightWhileDragging && state != ButtonState.Disabled)
            Show(ButtonState.Pressed);
    }

    void IInputEvents.OnDragOut(SceneObject dragged)
    {
        if (state != ButtonState.Disabled)
            Show(ButtonState.Normal);
    }

    protected internal override void OnCreated()
    {
        if (!Enabled)
            Show(ButtonState.Disabled);
    }

    protected internal override void OnEnabled()
    {
        hovered = false;
        Show(ButtonState.Normal);
    }

    protected internal override void OnDisabled()
    {
        // A sleeping object wakes up at rest; a button that was switched off shows it.
        if (!IsDestroyed)
            Show(Enabled ? ButtonState.Normal : ButtonState.Disabled);
    }

    private void Set(ref Color? field, Color value)
    {
        field = value;
        Refresh();
    }

    private void Set(ref string? field, string value)
    {
        field = value;
        Refresh();
    }

    private void Refresh()
    {
        if (Object?.Host is null || Target is not { } widget)
            return;
        NoteOwnLook(widget);
        Apply();
    }

    private void Show(ButtonState next)
    {
        // Repeating a state ends here, except for Normal, which goes on so that the widget's
        // present look is noted again.
        if (Target is not { } widget || (state == next && next != ButtonState.Normal))
            return;
        NoteOwnLook(widget);
        var wasNormal = state == ButtonState.Normal;
        state = next;
        // Going from Normal to Normal with no normal look set writes nothing, so the widget keeps
        // whatever it wears.
        if (next != ButtonState.Normal || !wasNormal || normalColor is not null || normalSprite is not null)
            Apply();
    }

    /// <summary>Remembers the widget's own colour and sprite, to which the button returns it. A screen may change them at any time.</summary>
    private void NoteOwnLook(Widget widget)
    {
        var (color, sprite) = (widget.Color, (widget as Sprite)?.SpriteName ?? "");
        // Colours are compared without alpha first, so that a fade isn't taken for a new colour.
        // Say a white widget is shown grey while pressed. If a screen paints it red meanwhile, red
        // becomes the resting colour. If a screen only fades it to alpha 0.5, the resting colour
        // stays white and takes the 0.5, so the fade outlasts the release.
        if (state == ButtonState.Normal || color.WithAlpha(1) != shownColor.WithAlpha(1))
            restingColor = color;
        else if (color.A != shownColor.A)
            restingColor = restingColor.WithAlpha(color.A);
        if (state == ButtonState.Normal || sprite != shownSprite)
            restingSprite = sprite;
    }

    private void Apply()
    {
        if (Target is not { } widget)
            return;
        widget.Color = shownColor = state switch
        {
            ButtonState.Hover => HoverColor,
            ButtonState.Pressed => PressedColor,
            ButtonState.Disabled => NormalColor * disabledShade,
            _ => normalColor ?? restingColor,
        };
        if (widget is not Sprite sprite)
            return;
        sprite.SpriteName = shownSprite = state switch
        {
            ButtonState.Hover => NormalSprite,
            ButtonState.Pressed => PressedSprite,
            ButtonState.Disabled => DisabledSprite,
            _ => normalSprite ?? restingSprite,
        };
    }
}
