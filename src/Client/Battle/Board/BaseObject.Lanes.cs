using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

// Each queued action has a lane of its own; who waits for whom is decided when it is queued.
public partial class BaseObject
{
    private readonly List<PyxCoroutine> _processors = [];

    /// <summary>No queued action of this object is left.</summary>
    public bool IsActionDone
    {
        get
        {
            foreach (var lane in _processors)
            {
                if (!lane.isDone)
                    return false;
            }
            return true;
        }
    }

    /// <summary>Queues an action that starts when the chain has ended well, or at once without one. Nothing of this object waits for it.</summary>
    public void AddChainAction(PyxCoroutine? chain, QQObjectAction action)
    {
        var lane = NewLane(action);
        if (chain is not null)
            lane.AddOrderedTask(new PyxWaitForComplete(chain));
        lane.AddOrderedTask(action.Start());
        _processors.Add(lane);
    }

    /// <summary>Runs an action now. Whatever else this object is doing stands still until it has ended.</summary>
    public void AddExclusiveAction(QQObjectAction action)
    {
        var lane = NewLane(action);
        lane.AddOrderedTask(action.Start());
        LetLanesWaitFor(lane);
        _processors.Add(lane);
    }

    /// <summary>Lets this object's actions wait for one that is queued elsewhere.</summary>
    public void AddReferenceAction(QQObjectAction action)
    {
        if (action.executor is { } lane)
            LetLanesWaitFor(lane);
    }

    /// <summary>Stops the running actions where they are and drops the queued ones.</summary>
    public void ClearAllAction()
    {
        foreach (var lane in _processors)
            lane.InsertOrderedTask(PyxCoroutine.Break);
    }

    private PyxCoroutine NewLane(QQObjectAction action) => action.executor = chessFactory.processor.NewParalleledTask();

    private void LetLanesWaitFor(PyxCoroutine awaited)
    {
        for (var i = _processors.Count - 1; i >= 0; i--)
        {
            if (_processors[i].isDone)
                _processors.RemoveAt(i);
        }
        if (_processors.Contains(awaited))
            return;
        for (var i = _processors.Count - 1; i >= 0; i--)
            _processors[i].InsertOrderedTask(new PyxWaitForCoroutine(awaited));
    }
}
