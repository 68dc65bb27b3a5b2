using System.Collections;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

/// <summary>Something that takes time on the board. It is queued on a unit and steps once every battle frame.</summary>
public class QQObjectAction
{
    protected CharObject? _actor;

    /// <summary>The lane that the action runs on, from the moment it is queued.</summary>
    public PyxCoroutine? executor;

    /// <summary>The record of the battle's log that takes the action's effects; -1 for none.</summary>
    protected int _recordID = -1;

    public QQObjectAction()
    {
    }

    public QQObjectAction(CharObject? actor) => _actor = actor;

    public CharObject? actor => _actor;

    public void SetActor(CharObject? obj) => _actor = obj;

    public void SetRecordID(int id) => _recordID = id;

    /// <summary>What is put on a lane. An action whose unit has been deleted does nothing.</summary>
    public IEnumerator Start()
    {
        if (_actor?.IsDestroyed() == true)
            yield break;
        V_Start();
        yield return Action();
        V_Complete();
    }

    public virtual void V_Start()
    {
    }

    public virtual void V_Complete()
    {
    }

    public virtual IEnumerator Action() => PyxCoroutine.Empty;

    /// <summary>A copy that shares whatever the fields refer to.</summary>
    public QQObjectAction Clone() => (QQObjectAction)MemberwiseClone();
}
