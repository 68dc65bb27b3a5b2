using System.Collections;

namespace Runemarch.Client.Framework;

/// <summary>
/// Steps routines: one chain of its own, and any number of chains beside it. Its owner calls <see cref="Update"/> once
/// a frame.
/// </summary>
public sealed class PyxCoroutineExecuter : PyxCoroutine
{
    private PyxCoroutine _last;

    public PyxCoroutineExecuter() => _last = this;

    internal bool HasPostWaits { get; set; }

    /// <summary>Nothing on the own chain, and no chain beside it.</summary>
    public bool isIdle => isDone && Next is null;

    /// <summary>Nothing runs or waits here but that chain.</summary>
    public bool HasOnly(PyxCoroutine chain) => isDone && Next == chain && chain.Next is null;

    public static PyxCoroutineExecuter operator /(PyxCoroutineExecuter executer, IEnumerator routine)
    {
        executer.AddOrderedTask(routine);
        return executer;
    }

    public static PyxCoroutineExecuter operator +(PyxCoroutineExecuter executer, IEnumerator routine)
    {
        executer.AddParalleledTask(routine);
        return executer;
    }

    public static PyxCoroutineExecuter operator *(PyxCoroutineExecuter executer, IEnumerator routine)
    {
        executer.AddOrderedTask(new PyxWaitForCoroutine(executer.AddParalleledTask(routine)));
        return executer;
    }

    /// <summary>
    /// One tick. Every chain runs until it has to wait; then those that wait for other chains get their turn, so that
    /// they go on in the frame in which the other one ended.
    /// </summary>
    public void Update()
    {
        if (!isIdle)
            UpdateInternal();
    }

    /// <summary>Drops everything that runs or waits here.</summary>
    public void Clear() => ClearInternal();

    internal void ClearInternal()
    {
        while (Next is { } chain)
        {
            chain.ClearTask();
            Drop(chain);
        }

        ClearTask();
    }

    internal void Link(PyxCoroutine chain)
    {
        chain.LinkAfter(_last);
        _last = chain;
    }

    // The post pass is left out when no chain came to a post wait in this tick.
    private void UpdateInternal()
    {
        HasPostWaits = false;
        Run();
        RunChains();
        if (HasPostWaits)
        {
            PostRun();
            PostRunChains();
        }
    }

    // Chains that are added meanwhile stand at the end, so the same walk reaches them.
    private void RunChains()
    {
        var chain = Next;
        while (chain is not null)
        {
            chain.Run();
            var following = Following(chain);
            DropIfDone(chain);
            chain = following;
        }
    }

    // Whatever has moved on may be what an earlier chain waits for.
    private void PostRunChains()
    {
        var chain = Next;
        while (chain is not null)
        {
            if (chain.PostRun())
            {
                DropIfDone(chain);
                chain = Next;
            }
            else
            {
                chain = Following(chain);
            }
        }
    }

    // A routine may have cleared everything: what stands in the list then is new.
    private PyxCoroutine? Following(PyxCoroutine chain) => chain.IsLinked ? chain.Next : Next;

    private void DropIfDone(PyxCoroutine chain)
    {
        if (chain.isDone && chain.IsLinked)
            Drop(chain);
    }

    private void Drop(PyxCoroutine chain)
    {
        if (_last == chain)
            _last = chain.Previous!;
        chain.Unlink();
    }
}
