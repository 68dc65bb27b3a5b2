using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Keeps the operations that wait for something, ends those that have waited too long, and reports what failed.</summary>
public sealed class AsyncOpManager : SingletonBase<AsyncOpManager>
{
    private const double _REFRESH_IVAL = 0.1;
    private const ulong _UNMANAGED_ID = 0;
    private const int _ID_SHIFT_BITS = 12;
    private const uint _ID_SHIFT_MASK = 4095;

    private readonly Dictionary<ulong, AsyncOpBase> _managedPool = [];
    private uint _lastEpochTime;
    private uint _lastEpochTimeSeq;

    /// <summary>The second in which it was asked for, and a number within that second; 0 when the numbers have run out.</summary>
    public ulong GenerateUniqueId()
    {
        var now = (uint)EpochTime.Current;
        var sequence = 0u;
        if (now == _lastEpochTime)
        {
            if (_lastEpochTimeSeq >= _ID_SHIFT_MASK)
                return _UNMANAGED_ID;
            sequence = _lastEpochTimeSeq + 1;
        }
        _lastEpochTime = now;
        _lastEpochTimeSeq = sequence;
        return (ulong)now << _ID_SHIFT_BITS | sequence;
    }

    /// <summary>Always gives an operation; one that can't be kept has ended with its error.</summary>
    public T CreateManagedAsyncOp<T>(float timeout = AsyncOpDefine.DEFAULT_TIMEOUT) where T : AsyncOpBase
    {
        var id = GenerateUniqueId();
        var operation = (T)Activator.CreateInstance(typeof(T), id, timeout)!;
        if (id == _UNMANAGED_ID)
            operation.Done(new AsyncOpException(AsyncOpExceptionNo.GENERATE_ID_ERROR));
        else if (_managedPool.Count >= AsyncOpDefine.MAX_MANAGED_COUNT)
            operation.Done(new AsyncOpException(AsyncOpExceptionNo.TOO_MANY_OPS));
        else
            _managedPool.Add(id, operation);
        return operation;
    }

    public bool HasManagedAsyncOp(ulong id) => _managedPool.ContainsKey(id);

    public T GetManagedAsyncOp<T>(ulong id) where T : AsyncOpBase => (T)_managedPool[id];

    public T? TryGetManagedAsyncOp<T>(ulong id) where T : AsyncOpBase => _managedPool.GetValueOrDefault(id) as T;

    protected override void OnCreated() => StartRoutine(RefreshLoop());

    protected override void OnDestroyed()
    {
        if (!World.Current.IsShuttingDown)
            _managedPool.Clear();
    }

    private IEnumerator RefreshLoop()
    {
        while (true)
        {
            // An operation's own step may start another one.
            if (_managedPool.Count > 0)
            {
                foreach (var operation in _managedPool.Values.ToArray())
                    Refresh(operation);
            }
            yield return new WaitSeconds(_REFRESH_IVAL);
        }
    }

    private void Refresh(AsyncOpBase operation)
    {
        if (!operation.IsDone)
        {
            if (!operation.HasDeadline || Time.RealNow <= operation.Deadline)
                return;
            operation.Done(new AsyncOpException(AsyncOpExceptionNo.OP_TIMEOUT));
        }
        if (operation.Error is { } error)
            Log.Error("An async ({2}) operation ({0}) error captured: {1}", operation.Id, error, operation.GetType().Name);
        _managedPool.Remove(operation.Id);
    }
}
