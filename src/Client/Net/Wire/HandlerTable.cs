using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>Handlers by id. The first one of an id stays; an id without one is a warning.</summary>
public sealed class HandlerTable<T> where T : Delegate
{
    private readonly Dictionary<uint, T> _handlers = [];

    public void Add(uint id, T handler)
    {
        if (!_handlers.TryAdd(id, handler))
            Log.Error("{0}", new NetAgentException(NetAgentException.Duplicate, id).Message);
    }

    public T? Find(uint id)
    {
        if (_handlers.TryGetValue(id, out var handler))
            return handler;
        Log.Warn("{0}", new NetAgentException(NetAgentException.Unregistered, id).Message);
        return null;
    }

    public bool Contains(uint id) => _handlers.ContainsKey(id);

    public void Clear() => _handlers.Clear();
}
