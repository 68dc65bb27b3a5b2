using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Lets a task wait until the player clicks or holds one of some buttons. The first event counts until it is cleared.</summary>
public sealed class UIEventCollector
{
    [Flags]
    public enum Trigger
    {
        OnClick = 1,
        OnDoubleClick = 2,
        OnLongPress = 4,
        OnPressTrue = 8,
        OnPressFalse = 16,
        Any = -1,
    }

    private readonly List<UIEventListener> _attachedObjs = [];
    private readonly UIEventListener.VoidDelegate _clickTrigger;
    private readonly UIEventListener.VoidDelegate _longPressTrigger;
    private SceneObject? _eventObj;

    public UIEventCollector(params SceneObject[] goes)
    {
        _clickTrigger = go => Record(go, Trigger.OnClick);
        _longPressTrigger = go => Record(go, Trigger.OnLongPress);
        foreach (var go in goes)
            Attach(go);
    }

    /// <summary>The button, also after the collector has left it; null when nothing has happened.</summary>
    public SceneObject? triggeredObject => _eventObj.OrNull();

    public Trigger triggeredEvent { get; private set; }

    public bool IsTriggered() => _eventObj.IsAlive();

    /// <summary>Listens to a button, after whoever listens there already.</summary>
    public UIEventCollector Attach(SceneObject go)
    {
        var listener = UIEventListener.Get(go);
        listener.onClick += _clickTrigger;
        listener.onLongPress += _longPressTrigger;
        _attachedObjs.Add(listener);
        return this;
    }

    /// <summary>Leaves all buttons and gives the number of the one that was used, or -1.</summary>
    public int DetachAll()
    {
        var used = -1;
        for (var i = 0; i < _attachedObjs.Count; i++)
        {
            var listener = _attachedObjs[i];
            listener.onClick -= _clickTrigger;
            listener.onLongPress -= _longPressTrigger;
            if (_eventObj is not null && listener.Object == _eventObj)
                used = i;
        }
        _attachedObjs.Clear();
        return used;
    }

    public void Reset() => _eventObj = null;

    /// <summary>A task that ends with the next matching event and leaves the buttons; its result is the button's number.</summary>
    public IEnumerator WaitOnce(Trigger waitFor)
    {
        Reset();
        yield return null;
        while (!IsTriggered() || (waitFor & triggeredEvent) == 0)
        {
            Reset();
            yield return null;
        }
        yield return PyxCoroutine.Return(DetachAll());
    }

    /// <summary>A task that ends when a matching event is noted. It clears nothing and stays at the buttons.</summary>
    public IEnumerator Wait(Trigger waitFor)
    {
        yield return null;
        while (!IsTriggered() || (waitFor & triggeredEvent) == 0)
            yield return null;
    }

    private void Record(SceneObject go, Trigger trigger)
    {
        if (IsTriggered())
            return;
        _eventObj = go;
        triggeredEvent = trigger;
    }
}
