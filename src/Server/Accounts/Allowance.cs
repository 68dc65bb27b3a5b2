using System.Net;
using System.Net.Sockets;

namespace Runemarch.Server.Accounts;

/// <summary>How often one key may do something.</summary>
internal readonly record struct Limit(string Key, int Most)
{
    /// <summary>
    /// A caller with an IPv6 address can use all addresses of its network, and some own wide networks. So each network has a limit, too:
    /// <paramref name="timesInWider"/> times that of the next narrower one.
    /// </summary>
    public static Limit[] Of(IPAddress caller, int most, int timesInWider = 10)
    {
        if (caller is not { AddressFamily: AddressFamily.InterNetworkV6, IsIPv4MappedToIPv6: false })
            return [new Limit(caller.ToString(), most)];
        var bytes = caller.GetAddressBytes();
        return [.. new[] { 8, 6, 4 }.Select((length, wider) => new Limit(Convert.ToHexString(bytes, 0, length), most * (int)Math.Pow(timesInWider, wider)))];
    }
}

/// <summary>Lets each key do something so many times, counted from its first time on until a period is over. Any thread.</summary>
internal sealed class Allowance(TimeSpan period, TimeProvider time)
{
    private const int MostKeys = 20_000;

    private readonly Dictionary<string, (long Since, int Used)> _keys = [];

    /// <summary>It counts against all limits, or against none.</summary>
    public bool TryTake(params Limit[] limits)
    {
        lock (_keys)
        {
            if (Array.Exists(limits, limit => Find(limit.Key).Used >= limit.Most))
                return false;
            if (_keys.Count + limits.Length > MostKeys)
                Forget();
            foreach (var (key, _) in limits)
            {
                var (since, used) = Find(key);
                _keys[key] = (since, used + 1);
            }
            return true;
        }
    }

    /// <summary>That time doesn't count.</summary>
    public void GiveBack(params Limit[] limits)
    {
        lock (_keys)
        {
            foreach (var (key, _) in limits)
            {
                if (_keys.Remove(key, out var entry) && entry.Used > 1)
                    _keys[key] = entry with { Used = entry.Used - 1 };
            }
        }
    }

    private (long Since, int Used) Find(string key) =>
        _keys.TryGetValue(key, out var entry) && time.GetElapsedTime(entry.Since) < period ? entry : (time.GetTimestamp(), 0);

    /// <summary>A full table keeps nobody out: those who have tried least begin anew.</summary>
    private void Forget()
    {
        foreach (var key in _keys.Keys.OrderBy(key => Find(key).Used).Take(MostKeys / 2).ToArray())
            _keys.Remove(key);
    }
}
