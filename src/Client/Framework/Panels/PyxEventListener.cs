using System.Collections;
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// Brings what happens to a widget to its screen: at once to a plain handler, or as a task on the screen's chain. While
/// that chain is busy everything is dropped, so that a screen does one thing at a time.
/// </summary>
public sealed class PyxEventListener : Component, IInputEvents
{
    public delegate void VoidDelegate(SceneObject go);

    public delegate IEnumerator VoidDelegateCoroutine(SceneObject go);

    public delegate void BoolDelegate(SceneObject go, bool state);

    public delegate IEnumerator BoolDelegateCoroutine(SceneObject go, bool state);

    public delegate void VectorDelegate(SceneObject go, Vector2 delta);

    public delegate IEnumerator VectorDelegateCoroutine(SceneObject go, Vector2 delta);

    public delegate void ObjectDelegate(SceneObject go, SceneObject obj);

    public delegate IEnumerator ObjectDelegateCoroutine(SceneObject go, SceneObject obj);

    /// <summary>For whoever sets the handlers.</summary>
    [NotSaved] public object? parameter;

    public VoidDelegate? onClick;
    public VoidDelegateCoroutine? runClick;
    public VoidDelegate? onLongPress;
    public VoidDelegateCoroutine? runLongPress;
    public BoolDelegate? onPress;
    public BoolDelegateCoroutine? runPress;
    public BoolDelegate? onHover;
    public BoolDelegateCoroutine? runHover;
    public VoidDelegate? onDoubleClick;
    public VoidDelegateCoroutine? runDoubleClick;
    public VectorDelegate? onDrag;
    public VectorDelegateCoroutine? runDrag;
    public ObjectDelegate? onDrop;
    public ObjectDelegateCoroutine? runDrop;
    public VoidDelegate? onDragStart;
    public VoidDelegateCoroutine? runDragStart;
    public VoidDelegate? onDragEnd;
    public VoidDelegateCoroutine? runDragEnd;
    public VoidDelegate? onDragOver;
    public VoidDelegateCoroutine? runDragOver;
    public VoidDelegate? onDragOut;
    public VoidDelegateCoroutine? runDragOut;

    /// <summary>More than 1 where clicks are frequent and hasty, and things large.</summary>
    public float dragSlack = 1;

    private PyxCoroutine? _coWorker;

    bool IInputEvents.TakesLongPress => onLongPress is not null || runLongPress is not null;

    bool IInputEvents.TakesDrag =>
        onDrag is not null || runDrag is not null || onDragStart is not null || runDragStart is not null ||
        onDragEnd is not null || runDragEnd is not null;

    float IInputEvents.DragSlack => dragSlack;

    private bool Hears => _coWorker is { isDone: true };

    /// <summary>The object's listener; one is added when it has none.</summary>
    public static PyxEventListener Get(SceneObject go) => go.GetOrAdd<PyxEventListener>();

    public static PyxEventListener Get(Component comp) => Get(comp.Object);

    /// <summary>Binds the listener to the chain that its tasks run on, and whose work silences it.</summary>
    public void SetWorker(PyxCoroutine worker) => _coWorker = worker;

    void IInputEvents.OnClick() => Forward(onClick, runClick);

    void IInputEvents.OnLongPress() => Forward(onLongPress, runLongPress);

    void IInputEvents.OnDoubleClick() => Forward(onDoubleClick, runDoubleClick);

    void IInputEvents.OnDragStart() => Forward(onDragStart, runDragStart);

    void IInputEvents.OnDragEnd() => Forward(onDragEnd, runDragEnd);

    void IInputEvents.OnDragOver(SceneObject dragged) => Forward(onDragOver, runDragOver);

    void IInputEvents.OnDragOut(SceneObject dragged) => Forward(onDragOut, runDragOut);

    void IInputEvents.OnPress(bool pressed) => Forward(onPress, runPress, pressed);

    void IInputEvents.OnHover(bool over) => Forward(onHover, runHover, over);

    void IInputEvents.OnDrag(Vector2 delta)
    {
        if (!Hears)
            return;
        if (onDrag is not null)
            onDrag(Object, delta);
        else if (runDrag is not null)
            _coWorker!.AddOrderedTask(runDrag(Object, delta));
    }

    void IInputEvents.OnDrop(SceneObject dropped)
    {
        if (!Hears)
            return;
        if (onDrop is not null)
            onDrop(Object, dropped);
        else if (runDrop is not null)
            _coWorker!.AddOrderedTask(runDrop(Object, dropped));
    }

    protected override void OnStart() => _coWorker ??= Object.GetAbove<PanelBase>()?.GetWorker();

    private void Forward(VoidDelegate? handler, VoidDelegateCoroutine? routine)
    {
        if (!Hears)
            return;
        if (handler is not null)
            handler(Object);
        else if (routine is not null)
            _coWorker!.AddOrderedTask(routine(Object));
    }

    private void Forward(BoolDelegate? handler, BoolDelegateCoroutine? routine, bool state)
    {
        if (!Hears)
            return;
        if (handler is not null)
            handler(Object, state);
        else if (routine is not null)
            _coWorker!.AddOrderedTask(routine(Object, state));
    }
}
