using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// The game's generator. A battle has one of its own, seeded by the server: every client draws the same numbers from it
/// in the same order. The static operations draw from a shared one that no battle depends on.
/// </summary>
public sealed class PyxRandom
{
    private static readonly WorldValue<PyxRandom> _holdRand = new(static () => new PyxRandom());

    private int _seed;

    public PyxRandom() : this(Time.Ticks)
    {
    }

    public PyxRandom(int seed) => _seed = seed == int.MinValue ? 0 : seed;

    /// <summary>0 to 99.</summary>
    public static int GetRandom() => _holdRand.Value.Next() % 100;

    public static int Randint(int v) => _holdRand.Value.Next(v);

    public static int Randrange(int min, int max) => _holdRand.Value.Next(min, max);

    /// <summary>0 to 32767.</summary>
    public int Next()
    {
        _seed = unchecked(_seed * 214013 + 2531011);
        return _seed >> 16 & 0x7FFF;
    }

    /// <summary>0 to v - 1. An empty range gives 0 and draws nothing.</summary>
    public int Next(int v) => v < 1 ? 0 : Next() % v;

    /// <summary>min to max - 1. An empty range gives min and draws nothing.</summary>
    public int Next(int min, int max)
    {
        var range = unchecked(max - min);
        return range < 1 ? min : min + Next() % range;
    }
}
