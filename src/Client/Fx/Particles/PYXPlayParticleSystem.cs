/*
 * Turns what happens to a widget into starts and ends of one particle system. Input calls, drags
 * and toggle changes are tested against the chosen trigger, mostly in Hear and HearClick, and end
 * in Play, which switches emission. OnStart looks for the target, so before it Play does nothing
 * unless one was set. A finish goes another way: OnFinished runs the actions and then the
 * receiver's method, while current names this component.
 */
using System.Reflection;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Lets particles flow, or run out, when the player does something with its widget.</summary>
public sealed class PYXPlayParticleSystem : Component, IInputEvents
{
    /// <summary>"True" only starts them, "False" only ends them.</summary>
    public enum Trigger
    {
        OnClick = 0,
        OnHover = 1,
        OnPress = 2,
        OnHoverTrue = 3,
        OnHoverFalse = 4,
        OnPressTrue = 5,
        OnPressFalse = 6,
        OnActivate = 7,
        OnActivateTrue = 8,
        OnActivateFalse = 9,
        OnDoubleClick = 10,
        OnSelect = 11,
        OnSelectTrue = 12,
        OnSelectFalse = 13,
    }

    private static readonly WorldValue<PYXPlayParticleSystem?> finishing = new();

    /// <summary>The first on the object or below unless set.</summary>
    public ParticleSystem? target;

    public Trigger trigger;
    public bool clearSelection;
    public readonly List<Action> onFinished = [];

    /// <summary>Has its method of the next name called at the first finish.</summary>
    public SceneObject? eventReceiver;

    public string? callWhenFinished;

    private bool mStarted;
    private bool mActivated;
    private bool dragHighlight;

    /// <summary>The one whose finish is being told.</summary>
    public static PYXPlayParticleSystem? current => finishing.Value;

    private bool dualState => trigger is Trigger.OnHover or Trigger.OnPress;

    private Input Input => Object.Host!.Input;

    /// <summary>
    /// A controller passes whatever its touch is; otherwise the right and middle buttons are kept
    /// out of presses and clicks.
    /// </summary>
    private bool IsMainButton => Input.UsesController || Input.CurrentTouch.Id is not (Input.RightButton or Input.MiddleButton);

    public void PlayForward() => Play(true);

    public void PlayReverse() => Play(false);

    /// <summary>
    /// With onlyIfDifferent a repeat of the last direction is dropped. Without it a second click
    /// plays again, and mActivated is neither asked nor changed.
    /// </summary>
    public void Play(bool forward, bool onlyIfDifferent = true)
    {
        if (target is not { IsDestroyed: false } system || (onlyIfDifferent && forward == mActivated))
            return;
        if (onlyIfDifferent)
            mActivated = forward;
        if (clearSelection && Input.Selected == Object)
            Input.Selected = null;
        // Play is called for an end too, with emission off, so that living particles run out.
        system.Emits = forward;
        system.Play();
    }

    public void OnFinished()
    {
        // The value is shared between instances, so a finish raised while another is being told,
        // by one of the actions for example, is dropped.
        if (current is not null)
            return;
        finishing.Value = this;
        // Even when an action throws, the end of this block frees current for the next finish and
        // drops the receiver. The actions stay in their list for later finishes.
        try
        {
            // The copy lets an action change onFinished without breaking the loop.
            foreach (var action in onFinished.ToArray())
                action();
            TellReceiver();
        }
        finally
        {
            (eventReceiver, finishing.Value) = (null, null);
        }
    }

    public void OnHover(bool over) => Hear(over, Trigger.OnHover, Trigger.OnHoverTrue, Trigger.OnHoverFalse);

    public void OnPress(bool pressed)
    {
        if (IsMainButton)
            Hear(pressed, Trigger.OnPress, Trigger.OnPressTrue, Trigger.OnPressFalse);
    }

    public void OnSelect(bool selected) => Hear(selected, Trigger.OnSelect, Trigger.OnSelectTrue, Trigger.OnSelectFalse);

    public void OnClick() => HearClick(Trigger.OnClick);

    public void OnDoubleClick() => HearClick(Trigger.OnDoubleClick);

    public void OnDragOver(SceneObject dragged)
    {
        // A drag of the widget itself counts under both dual triggers, that of another object only
        // under OnPress with a button that highlights while dragging.
        if (Enabled && dualState && (dragged == Object || (dragHighlight && trigger == Trigger.OnPress)))
            Play(true);
    }

    public void OnDragOut(SceneObject dragged)
    {
        if (Enabled && dualState && Input.Hovered != Object)
            Play(false);
    }

    public void OnDrop(SceneObject dropped)
    {
        if (Enabled && trigger == Trigger.OnPress && dropped != Object)
            Play(false);
    }

    protected override void OnCreated()
    {
        dragHighlight = Get<Button>() is { HighlightWhileDragging: true };
        // Actions in the list take the place of the receiver, which is then forgotten.
        if (onFinished.Count > 0)
            (eventReceiver, callWhenFinished) = (null, null);
    }

    protected override void OnStart()
    {
        mStarted = true;
        target ??= Object.GetBelow<ParticleSystem>();
        if (target is { IsPlaying: true })
            target.Stop();
    }

    protected override void OnEnabled()
    {
        // Before OnStart has run the target may be missing, so the hover is caught up with only on
        // later enables.
        if (mStarted)
            OnHover(Input.IsHighlighted(Object));
        if (Input.CurrentTouch is { IsDown: true } touch)
        {
            // Plays nothing and only records where the touch already is. If it was pressed here
            // under OnPress, the release counts as a change and ends the particles.
            mActivated = trigger switch
            {
                Trigger.OnPress or Trigger.OnPressTrue => touch.Pressed == Object,
                Trigger.OnHover or Trigger.OnHoverTrue => touch.Current == Object,
                _ => mActivated,
            };
        }
        Get<Toggle>()?.onChange += OnToggle;
    }

    protected override void OnDisabled() => Get<Toggle>()?.onChange -= OnToggle;

    private void OnToggle(Toggle toggle) => Hear(toggle.Value, Trigger.OnActivate, Trigger.OnActivateTrue, Trigger.OnActivateFalse);

    /// <summary>
    /// Lets through the two-way trigger or the one for this state: under OnHoverFalse only the end
    /// of a hover passes, as Play(false). Repeats are filtered just for OnHover and OnPress,
    /// through dualState.
    /// </summary>
    private void Hear(bool isOn, Trigger both, Trigger on, Trigger off)
    {
        if (Enabled && (trigger == both || trigger == (isOn ? on : off)))
            Play(isOn, dualState);
    }

    private void HearClick(Trigger kind)
    {
        if (Enabled && IsMainButton && trigger == kind)
            Play(true, false);
    }

    private void TellReceiver()
    {
        if (!eventReceiver.IsAlive() || string.IsNullOrEmpty(callWhenFinished))
            return;
        // Components without a parameterless method of that name are skipped; non-public ones are
        // called too. The name is text, so renaming such a method breaks the link without a
        // compile error.
        foreach (var component in eventReceiver.Components.ToArray())
            component.GetType().GetMethod(callWhenFinished, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])?.Invoke(component, null);
    }
}
