using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class AsyncOpDefine
{
    public const float WITHOUT_TIMEOUT = 0;
    public const float DEFAULT_TIMEOUT = 120;
    public const int MAX_MANAGED_COUNT = 1024;
}

/// <summary>Something whose end can be asked for, and its failure.</summary>
public interface IAsyncOpYieldable
{
    bool IsDone { get; }

    ExceptionBase? Error { get; }
}

/// <summary>
/// Waits for something that comes when it likes: a push of the server, an answer of the device. It ends once, well or
/// with an error. A task that yields it waits for its end.
/// </summary>
public abstract class AsyncOpBase(ulong id, float timeout) : IEnumerator, IAsyncOpYieldable
{
    private double _lastTickTime = Time.Now;
    private bool _done;

    public ulong Id { get; } = id;

    public bool HasDeadline { get; } = timeout > 0;

    /// <summary>On the real clock.</summary>
    public double Deadline { get; } = Time.RealNow + timeout;

    public bool IsExecuted { get; private set; }

    public AsyncOpException? InternalError { get; private set; }

    /// <summary>Asking counts as a step.</summary>
    public bool IsDone => !MoveNext();

    public virtual ExceptionBase? Error => InternalError;

    public object? Current => null;

    /// <summary>Does the work of one frame, once. False when the operation has ended.</summary>
    public bool MoveNext()
    {
        if (!_done && _lastTickTime != Time.Now)
        {
            _lastTickTime = Time.Now;
            Guard(OnTick);
        }
        return !_done;
    }

    public void Reset()
    {
    }

    /// <summary>Starts the work, once.</summary>
    public void Execute(params object?[] args)
    {
        if (_done || IsExecuted)
            return;
        Guard(() => OnExecute(args));
        IsExecuted = true;
    }

    /// <summary>Ends the operation. Only the first word counts.</summary>
    public void Done(AsyncOpException? error = null)
    {
        if (_done)
            return;
        _done = true;
        InternalError = error;
    }

    protected virtual void OnExecute(object?[] args)
    {
    }

    protected virtual void OnTick()
    {
    }

    private void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception failure)
        {
            Done(new AsyncOpException(AsyncOpExceptionNo.EXECUTE_OP_ERROR, failure));
        }
    }
}
