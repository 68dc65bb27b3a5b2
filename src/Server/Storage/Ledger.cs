namespace Runemarch.Server.Storage;

/// <summary>Something stored that is in memory now, where a desk may change it.</summary>
public abstract class Page
{
    internal bool IsOpen { get; set; }

    /// <summary>Writes it into the store when it differs from what is there; false when it doesn't.</summary>
    internal abstract bool Write();

    /// <summary>Drops what is in memory unless the store has the same.</summary>
    internal abstract void Revert(bool wasWritten);

    internal virtual void Close()
    {
    }
}

/// <summary>
/// Makes a step all or nothing. Whatever a desk looks at is an open page; at the step's end the pages that have changed are
/// written, or all is as it was before.
/// </summary>
public sealed class Ledger(Store store)
{
    private readonly List<Page> _open = [];
    private readonly HashSet<Page> _writtenInStep = [];
    private readonly HashSet<Page> _writtenInRound = [];
    private readonly List<Action> _undoing = [];

    public Store Store { get; } = store;

    /// <summary>Takes back a change that lives in memory alone, should this step be undone.</summary>
    public void OnUndo(Action takeBack) => _undoing.Add(takeBack);

    internal void Open(Page page)
    {
        if (page.IsOpen)
            return;
        page.IsOpen = true;
        _open.Add(page);
    }

    /// <summary>Before a search, so that it finds what this step has changed so far.</summary>
    internal void WriteOpenPages()
    {
        for (var i = 0; i < _open.Count; i++)
        {
            if (_open[i].Write())
                _writtenInStep.Add(_open[i]);
        }
    }

    internal void Keep()
    {
        WriteOpenPages();
        Store.KeepStep();
        EndStep();
    }

    internal void Undo()
    {
        Store.UndoStep();
        foreach (var page in _open)
            page.Revert(_writtenInStep.Contains(page));
        for (var i = _undoing.Count - 1; i >= 0; i--)
            _undoing[i]();
        EndStep();
    }

    /// <summary>Null when the round is on the disk. Else the fault, and memory has forgotten the round too.</summary>
    internal Exception? Commit()
    {
        var fault = Store.Commit();
        if (fault is not null)
        {
            foreach (var page in _writtenInRound)
                page.Revert(wasWritten: true);
        }
        _writtenInRound.Clear();
        return fault;
    }

    private void EndStep()
    {
        foreach (var page in _open)
        {
            page.IsOpen = false;
            page.Close();
        }
        _open.Clear();
        _writtenInRound.UnionWith(_writtenInStep);
        _writtenInStep.Clear();
        _undoing.Clear();
    }
}
