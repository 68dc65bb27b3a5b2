/*
 * Holds keys in order of time and evaluates a cubic Hermite curve between the two that enclose a
 * moment. Evaluate first folds or clamps the time, then finds the pair and leaves the blend to
 * Between.
 */
namespace Runemarch.Engine;

public readonly record struct CurveKey(float Time, float Value, float In = 0, float Out = 0);

/// <summary>A value over time: smooth between its keys, an infinite tangent makes a step, outside the keys it holds or loops.</summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params CurveKey[] keys) => this.keys = [.. keys.OrderBy(static key => key.Time)];

    /// <summary>Keys with flat tangents.</summary>
    public static Curve Flat(params (float Time, float Value)[] keys) =>
        new([.. keys.Select(static key => new CurveKey(key.Time, key.Value))]);

    public static Curve Line(float fromTime, float from, float toTime, float to)
    {
        // Equal times would divide by zero; with a flat slope the curve just jumps at that time.
        var slope = toTime == fromTime ? 0 : (to - from) / (toTime - fromTime);
        return new Curve(new CurveKey(fromTime, from, slope, slope), new CurveKey(toTime, to, slope, slope));
    }

    public IReadOnlyList<CurveKey> Keys => keys;

    public bool Loops { get; init; }

    public float LastTime => keys.Length == 0 ? 0 : keys[^1].Time;

    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0;
        var (first, last) = (keys[0], keys[^1]);
        if (Loops && last.Time > first.Time)
        {
            var length = last.Time - first.Time;
            // The second remainder handles times before the first key: with keys from 0 to 2, -0.5
            // becomes 1.5.
            time = first.Time + ((time - first.Time) % length + length) % length;
        }
        if (time <= first.Time)
            return first.Value;
        if (time >= last.Time)
            return last.Value;
        var next = 1;
        // Ends in bounds because time lies before the last key, and the key before next is
        // strictly earlier, so Between never divides by zero.
        while (keys[next].Time < time)
            next++;
        return Between(keys[next - 1], keys[next], time);
    }

    private static float Between(in CurveKey a, in CurveKey b, float time)
    {
        if (float.IsInfinity(a.Out) || float.IsInfinity(b.In))
            return time >= b.Time ? b.Value : a.Value;
        var length = b.Time - a.Time;
        var t = (time - a.Time) / length;
        var (t2, t3) = (t * t, t * t * t);
        // Tangents are slopes per unit of time, hence the factor length. With flat ones from 0 to
        // 1, a quarter of the way gives 0.15625.
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.Out
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.In;
    }
}
