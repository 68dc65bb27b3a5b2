using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Plays a short sound when something happens to its widget, or when a screen says so.</summary>
public sealed class PYXUIPlaysound : Component, IInputEvents
{
    public enum Trigger
    {
        OnClick = 0,
        OnMouseOver = 1,
        OnMouseOut = 2,
        OnPress = 3,
        OnRelease = 4,

        /// <summary>Only when a screen calls <see cref="Play"/>.</summary>
        Custom = 5,

        OnEnable = 6,
        OnDisable = 7,
    }

    public SoundClip? audioClip;
    public Trigger trigger;
    public float volume = 1;
    public float pitch = 1;

    private bool mIsOver;

    /// <summary>Switched on, and no button on the object says otherwise.</summary>
    public bool canPlay => Enabled && Get<Button>() is null or { Enabled: true };

    public void Play() => InterfaceSound.Play(audioClip, volume, pitch);

    /// <summary>Cuts off whatever else sounds in the interface.</summary>
    public void PlaySingle() => InterfaceSound.PlaySingle(audioClip, volume, pitch);

    void IInputEvents.OnClick() => PlayOn(Trigger.OnClick);

    void IInputEvents.OnHover(bool over)
    {
        if (trigger == Trigger.OnMouseOver && !Changes(over))
            return;
        PlayOn(over ? Trigger.OnMouseOver : Trigger.OnMouseOut);
    }

    void IInputEvents.OnPress(bool pressed)
    {
        if (trigger == Trigger.OnPress && !Changes(pressed))
            return;
        PlayOn(pressed ? Trigger.OnPress : Trigger.OnRelease);
    }

    void IInputEvents.OnSelect(bool selected)
    {
        // With a game controller things are chosen, not pointed at.
        if (canPlay && (!selected || Object.Host!.Input.UsesController))
            ((IInputEvents)this).OnHover(selected);
    }

    protected override void OnEnabled()
    {
        if (trigger == Trigger.OnEnable)
            Play();
    }

    protected override void OnDisabled()
    {
        if (trigger == Trigger.OnDisable)
            Play();
    }

    private void PlayOn(Trigger happened)
    {
        if (trigger == happened && canPlay)
            Play();
    }

    private bool Changes(bool state)
    {
        var changes = mIsOver != state;
        mIsOver = state;
        return changes;
    }
}
