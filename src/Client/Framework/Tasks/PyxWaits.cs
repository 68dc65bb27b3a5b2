using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>The base of the routines without a generator function: nothing resets them.</summary>
public abstract class PyxRoutine : IEnumerator
{
    public object? Current { get; protected internal set; }

    public abstract bool MoveNext();

    /// <summary>A wait goes on where it is.</summary>
    void IEnumerator.Reset()
    {
    }
}

/// <summary>Ends the chain that meets it.</summary>
public sealed class PyxBreakCoroutine : PyxRoutine
{
    public PyxBreakCoroutine() => Current = this;

    public override bool MoveNext() => true;
}

/// <summary>Ends at once.</summary>
public sealed class PyxEmptyCoroutine : PyxRoutine
{
    public override bool MoveNext() => false;
}

/// <summary>The result of a routine.</summary>
public sealed class PyxReturnCoroutine(object? value)
{
    public object? Value { get; } = value;
}

/// <summary>Several routines side by side. A chain that receives it waits for all of them, or for the first.</summary>
public sealed class PyxParallelCoroutine(IEnumerator[] routines, bool waitAll) : PyxRoutine
{
    public IEnumerator[] Routines { get; } = routines;

    public bool WaitAll { get; } = waitAll;

    public override bool MoveNext() => false;
}

/// <summary>
/// Waits on the game clock, for one frame at least. The time runs from the moment at which this object is made.
/// </summary>
public sealed class PyxWaitForSeconds(float seconds) : PyxRoutine
{
    private const float ShortestWait = 0.01f;

    private readonly double _expireTime = Time.Now + Math.Max(seconds, ShortestWait);

    public override bool MoveNext() => _expireTime > Time.Now;
}

/// <summary>A wait that is looked at after every chain has had its step, so that it ends in the frame of its cause.</summary>
public abstract class PyxPostCoroutine : PyxRoutine;

/// <summary>Waits until a chain has nothing to do, however it ended.</summary>
public sealed class PyxWaitForCoroutine(PyxCoroutine dispatcher) : PyxPostCoroutine
{
    private readonly PyxCoroutine _dispatcher = dispatcher;

    public override bool MoveNext() => !_dispatcher.isDone;
}

/// <summary>Waits until a chain has nothing to do, and fails when that chain has failed.</summary>
public sealed class PyxWaitForComplete(PyxCoroutine dispatcher) : PyxPostCoroutine
{
    private readonly PyxCoroutine _dispatcher = dispatcher;

    public override bool MoveNext()
    {
        if (!_dispatcher.isDone)
            return true;
        if (_dispatcher.isBroken)
            Current = PyxCoroutine.Break;
        return _dispatcher.isBroken;
    }
}

/// <summary>Waits until a routine has left its chain, and takes over its result.</summary>
public sealed class PyxWaitForResult(PyxCoroutine dispatcher, IEnumerator routine) : PyxPostCoroutine
{
    private readonly PyxCoroutine _dispatcher = dispatcher;
    private readonly IEnumerator _routine = routine;

    public override bool MoveNext()
    {
        if (_dispatcher.Contains(_routine))
            return true;
        Current = _routine.Current;
        return false;
    }
}
