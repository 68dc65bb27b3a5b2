using System.Collections;

namespace Runemarch.Client.Framework;

/// <summary>
/// A chain of routines that run one after another. A routine is any enumerator: it is stepped once a frame by the
/// executer that the chain belongs to, and what it yields decides how the chain goes on.
/// </summary>
public partial class PyxCoroutine
{
    /// <summary>Yielded by a routine that has failed: it ends the whole chain.</summary>
    public static readonly PyxBreakCoroutine Break = new();

    /// <summary>A routine that ends in its first step.</summary>
    public static readonly PyxEmptyCoroutine Empty = new();

    private protected readonly PyxCoroutineExecuter _root;

    // The executer's list of busy chains. The executer itself stands in front of the first one.
    private PyxCoroutine? _next;
    private PyxCoroutine? _previous;

    private PyxCoroutineTask? _task;

    private protected PyxCoroutine() => _root = (PyxCoroutineExecuter)this;

    private PyxCoroutine(PyxCoroutineExecuter root) => _root = root;

    /// <summary>The chain has nothing to do.</summary>
    public bool isDone => _task is null;

    /// <summary>The chain was aborted, and has had no task since.</summary>
    public bool isBroken { get; private set; }

    internal bool IsLinked => _previous is not null;

    internal PyxCoroutine? Next => _next;

    internal PyxCoroutine? Previous => _previous;

    public static PyxCoroutine operator /(PyxCoroutine chain, IEnumerator routine) => chain.AddOrderedTask(routine);

    public static PyxCoroutine operator +(PyxCoroutine chain, IEnumerator routine)
    {
        chain.AddParalleledTask(routine);
        return chain;
    }

    public static PyxCoroutine operator *(PyxCoroutine chain, IEnumerator routine) =>
        chain.AddOrderedTask(new PyxWaitForCoroutine(chain.AddParalleledTask(routine)));

    /// <summary>Appends a routine to this chain.</summary>
    public PyxCoroutine AddOrderedTask(IEnumerator routine)
    {
        var task = new PyxCoroutineTask(_ResolvePredefinedRoutine(routine));
        if (_task is null)
        {
            Begin(task);
            return this;
        }

        var last = _task;
        while (last.Next is not null)
            last = last.Next;
        last.Next = task;
        return this;
    }

    /// <summary>Puts a routine in front of the running one.</summary>
    public PyxCoroutine InsertOrderedTask(IEnumerator routine)
    {
        Begin(new PyxCoroutineTask(_ResolvePredefinedRoutine(routine)) { Next = _task });
        return this;
    }

    /// <summary>Starts a routine on a chain of its own, beside this one, and returns that chain.</summary>
    public PyxCoroutine AddParalleledTask(IEnumerator routine) => NewParalleledTask().AddOrderedTask(routine);

    /// <summary>An empty chain beside this one: a private lane for work that must not hold up the others.</summary>
    public PyxCoroutine NewParalleledTask() => new(_root);

    /// <summary>Drops every routine of this chain. Chains that they started go on.</summary>
    public void ClearTask()
    {
        _task = null;
        isBroken = true;
    }

    public bool Contains(IEnumerator routine) => Find(routine) is not null;

    /// <summary>Steps the chain until its head has to wait.</summary>
    internal void Run()
    {
        while (_task is { } head)
        {
            if (head.IsPostWait)
            {
                _root.HasPostWaits = true;
                return;
            }
            if (head.IsBreak)
            {
                ClearTask();
                return;
            }
            if (!Step(head))
                return;
        }
    }

    /// <summary>Steps a post wait at the head. True when the chain has moved on.</summary>
    internal bool PostRun()
    {
        if (_task is not { IsPostWait: true } head)
            return false;
        if (!head.MoveNext())
        {
            Remove(head);
            Run();
            return true;
        }
        return head.Routine.Current is IEnumerator nested && InsertBefore(head, nested);
    }

    internal void LinkAfter(PyxCoroutine last)
    {
        _previous = last;
        _next = null;
        last._next = this;
    }

    internal void Unlink()
    {
        _previous!._next = _next;
        if (_next is not null)
            _next._previous = _previous;
        _next = null;
        _previous = null;
    }

    private void Begin(PyxCoroutineTask first)
    {
        _task = first;
        isBroken = false;
        _root.HasPostWaits |= first.IsPostWait;
        if (!IsLinked && _root != this)
            _root.Link(this);
    }

    /// <summary>Steps one routine. True when the chain goes on at once with its head.</summary>
    private bool Step(PyxCoroutineTask task)
    {
        if (!task.MoveNext())
        {
            Remove(task);
            return true;
        }

        var yielded = task.Routine.Current;
        if (yielded is null)
            return false;
        if (yielded is IEnumerator nested)
            return InsertBefore(task, nested);
        if (yielded is not PyxReturnCoroutine)
            return false;
        Remove(task);
        return true;
    }

    // The task may have left the chain while it ran, or others may stand in front of it by now.
    private bool InsertBefore(PyxCoroutineTask task, IEnumerator routine)
    {
        if (_task == task)
        {
            _task = new PyxCoroutineTask(_ResolvePredefinedRoutine(routine)) { Next = task };
            return true;
        }
        if (FindBefore(task) is not { } before)
            return false;
        before.Next = new PyxCoroutineTask(_ResolvePredefinedRoutine(routine)) { Next = task };
        return true;
    }

    private void Remove(PyxCoroutineTask task)
    {
        if (_task == task)
            _task = task.Next;
        else if (FindBefore(task) is { } before)
            before.Next = task.Next;
    }

    private PyxCoroutineTask? FindBefore(PyxCoroutineTask task)
    {
        var before = _task;
        while (before is not null && before.Next != task)
            before = before.Next;
        return before;
    }

    private PyxCoroutineTask? Find(IEnumerator routine)
    {
        var task = _task;
        while (task is not null && task.Routine != routine)
            task = task.Next;
        return task;
    }

    private IEnumerator _ResolvePredefinedRoutine(IEnumerator routine) =>
        routine is PyxParallelCoroutine parallel ? _WaitForParallel(parallel) : routine;

    private IEnumerator _WaitForParallel(PyxParallelCoroutine parallel)
    {
        var routines = parallel.Routines;
        var chains = new PyxCoroutine[routines.Length];
        for (var i = 0; i < chains.Length; i++)
            chains[i] = AddParalleledTask(routines[i]);
        yield return null;

        var ended = parallel.WaitAll ? FirstBrokenOrEnd(chains) : FirstDone(chains);
        while (ended < 0)
        {
            yield return null;
            ended = parallel.WaitAll ? FirstBrokenOrEnd(chains) : FirstDone(chains);
        }

        if (ended == chains.Length)
            yield break;
        var broken = chains[ended].isBroken;
        StopRunning(chains);
        if (broken)
            yield return Break;
        parallel.Current = new PyxReturnCoroutine(routines[ended]);
    }

    /// <summary>The first broken chain with none running before it, the count when all have ended well, or -1.</summary>
    private static int FirstBrokenOrEnd(PyxCoroutine[] chains)
    {
        for (var i = 0; i < chains.Length; i++)
        {
            if (!chains[i].isDone)
                return -1;
            if (chains[i].isBroken)
                return i;
        }
        return chains.Length;
    }

    private static int FirstDone(PyxCoroutine[] chains) => Array.FindIndex(chains, static chain => chain.isDone);

    private static void StopRunning(PyxCoroutine[] chains)
    {
        foreach (var chain in chains)
        {
            if (!chain.isDone)
                chain.ClearTask();
        }
    }

    /// <summary>One entry of a chain.</summary>
    private sealed class PyxCoroutineTask(IEnumerator routine)
    {
        public readonly IEnumerator Routine = routine;
        public readonly bool IsPostWait = routine is PyxPostCoroutine;
        public readonly bool IsBreak = routine is PyxBreakCoroutine;
        public PyxCoroutineTask? Next;
        private bool _stepping;

        /// <summary>One step. A routine that threw out of its last step has ended.</summary>
        public bool MoveNext()
        {
            if (_stepping)
                return false;
            _stepping = true;
            var goesOn = Routine.MoveNext();
            _stepping = false;
            return goesOn;
        }
    }
}
