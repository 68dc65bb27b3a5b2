namespace Runemarch.Server.Accounts;

/// <summary>Lets each key do something so many times, counted from its first time on until a period is over. Any thread.</summary>
internal sealed class Allowance(int most, TimeSpan period, TimeProvider time)
{
    private const int MostKeys = 20_000;

    private readonly Dictionary<string, (DateTimeOffset Until, int Used)> _keys = [];

    public bool TryTake(string key)
    {
        var now = time.GetUtcNow();
        lock (_keys)
        {
            if (!_keys.TryGetValue(key, out var entry) || entry.Until <= now)
                entry = (now + period, 0);
            if (entry.Used >= most || !HasRoom(key, now))
                return false;
            _keys[key] = entry with { Used = entry.Used + 1 };
            return true;
        }
    }

    /// <summary>That time doesn't count.</summary>
    public void GiveBack(string key)
    {
        lock (_keys)
        {
            if (_keys.Remove(key, out var entry) && entry.Used > 1)
                _keys[key] = entry with { Used = entry.Used - 1 };
        }
    }

    private bool HasRoom(string key, DateTimeOffset now)
    {
        if (_keys.Count < MostKeys || _keys.ContainsKey(key))
            return true;
        foreach (var (old, _) in _keys.Where(entry => entry.Value.Until <= now))
            _keys.Remove(old);
        return _keys.Count < MostKeys;
    }
}
