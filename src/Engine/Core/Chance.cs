using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Random numbers for what is only seen or heard.</summary>
public sealed class Chance
{
    private ulong state = 0x9E3779B97F4A7C15;

    public void Seed(long seed) => state = (ulong)seed * 0x9E3779B97F4A7C15 + 1;

    /// <summary>0 (included) to 1 (excluded).</summary>
    public float Next() => (NextBits() >> 40) * (1f / (1 << 24));

    public float Range(float from, float to) => from + (to - from) * Next();

    /// <summary>A whole number in [from, to).</summary>
    public int Range(int from, int to) => to <= from ? from : from + (int)(NextBits() % (ulong)((long)to - from));

    public byte NextByte() => (byte)(NextBits() >> 56);

    public Vector2 InUnitCircle()
    {
        var angle = Next() * MathF.Tau;
        var radius = MathF.Sqrt(Next());
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
    }

    private ulong NextBits()
    {
        var z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
