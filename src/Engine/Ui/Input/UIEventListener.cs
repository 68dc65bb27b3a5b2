/*
 * Forwards input events, received through IInputEvents, to public delegate fields, with the
 * component's own object as first argument. Most calls first ask Hears, so a widget without an
 * enabled collider stays silent even when handlers are installed. The three calls about dragging
 * the widget itself skip that check. An empty field is passed over, so a caller sets only the
 * handlers it needs, usually on the listener that Get returns.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Turns what happens to a widget into calls of its fields; several handlers on one run in the order in which they were added.</summary>
public sealed class UIEventListener : Component, IInputEvents
{
    public delegate void VoidDelegate(SceneObject go);

    public delegate void BoolDelegate(SceneObject go, bool state);

    public delegate void FloatDelegate(SceneObject go, float delta);

    public delegate void VectorDelegate(SceneObject go, Vector2 delta);

    public delegate void ObjectDelegate(SceneObject go, SceneObject obj);

    public delegate void KeyCodeDelegate(SceneObject go, Key key);

    /// <summary>For whoever installed the handlers.</summary>
    [NotSaved] public object? parameter;

    /// <summary>
    /// These are plain delegate fields, not events: += adds a handler, while = drops those that
    /// others installed.
    /// </summary>
    public VoidDelegate? onSubmit;
    public VoidDelegate? onClick;
    public VoidDelegate? onDoubleClick;
    public BoolDelegate? onHover;
    public BoolDelegate? onPress;
    public BoolDelegate? onSelect;
    public FloatDelegate? onScroll;
    public VoidDelegate? onDragStart;
    public VectorDelegate? onDrag;
    public VoidDelegate? onDragOver;
    public VoidDelegate? onDragOut;
    public VoidDelegate? onDragEnd;
    public ObjectDelegate? onDrop;
    public KeyCodeDelegate? onKey;
    public BoolDelegate? onTooltip;
    public VoidDelegate? onLongPress;

    /// <summary>The object's listener; one is added when it has none.</summary>
    public static UIEventListener Get(SceneObject go) => go.GetOrAdd<UIEventListener>();

    public static UIEventListener Get(Component comp) => Get(comp.Object);

    /// <summary>
    /// A tooltip handler alone is enough for a yes here, though OnLongPress then finds no handler
    /// to call.
    /// </summary>
    bool IInputEvents.TakesLongPress => (onLongPress is not null || onTooltip is not null) && Hears;

    /// <summary>
    /// Handlers for drag over, drag out and drop do not count, since they concern another object
    /// dragged onto this one. The collider is not asked either.
    /// </summary>
    bool IInputEvents.TakesDrag => onDragStart is not null || onDrag is not null || onDragEnd is not null;

    /// <summary>
    /// Looked up anew at each question, so adding, removing or disabling the collider takes effect
    /// with the next event. No collider counts the same as a disabled one.
    /// </summary>
    private bool Hears => Object.Get<Collider>() is { Enabled: true };

    void IInputEvents.OnSubmit()
    {
        if (Hears)
            onSubmit?.Invoke(Object);
    }

    void IInputEvents.OnClick()
    {
        if (Hears)
            onClick?.Invoke(Object);
    }

    void IInputEvents.OnDoubleClick()
    {
        if (Hears)
            onDoubleClick?.Invoke(Object);
    }

    void IInputEvents.OnHover(bool over)
    {
        if (Hears)
            onHover?.Invoke(Object, over);
    }

    void IInputEvents.OnPress(bool pressed)
    {
        if (Hears)
            onPress?.Invoke(Object, pressed);
    }

    void IInputEvents.OnSelect(bool selected)
    {
        if (Hears)
            onSelect?.Invoke(Object, selected);
    }

    void IInputEvents.OnScroll(float delta)
    {
        if (Hears)
            onScroll?.Invoke(Object, delta);
    }

    // A drag that has begun is reported to its end, whatever became of the collider.
    void IInputEvents.OnDragStart() => onDragStart?.Invoke(Object);

    void IInputEvents.OnDrag(Vector2 delta) => onDrag?.Invoke(Object, delta);

    void IInputEvents.OnDragEnd() => onDragEnd?.Invoke(Object);

    /// <summary>
    /// The dragged object is not handed on: handlers get only this widget's object. OnDrop does
    /// pass the dropped one.
    /// </summary>
    void IInputEvents.OnDragOver(SceneObject dragged)
    {
        if (Hears)
            onDragOver?.Invoke(Object);
    }

    void IInputEvents.OnDragOut(SceneObject dragged)
    {
        if (Hears)
            onDragOut?.Invoke(Object);
    }

    void IInputEvents.OnDrop(SceneObject dropped)
    {
        if (Hears)
            onDrop?.Invoke(Object, dropped);
    }

    void IInputEvents.OnKey(Key key)
    {
        if (Hears)
            onKey?.Invoke(Object, key);
    }

    void IInputEvents.OnTooltip(bool show)
    {
        if (Hears)
            onTooltip?.Invoke(Object, show);
    }

    void IInputEvents.OnLongPress()
    {
        if (Hears)
            onLongPress?.Invoke(Object);
    }
}
