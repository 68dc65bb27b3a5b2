using System.Numerics;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

// From a few places, one a frame, to a curve.
public sealed partial class AdvanceTrail
{
    public enum InterpolationMethod
    {
        Bezier = 0,
        BSpline = 1,
        /// <summary>In arcs around the middle of all places: for a swing.</summary>
        AverageSlerp = 2,
    }

    private const float HandleLength = 0.33f;

    public InterpolationMethod interpolationMethod;

    /// <summary>0 keeps the straight lines, 1 takes the curve.</summary>
    public float roundness = 0.5f;

    /// <summary>Shorter steps are rounded less.</summary>
    public float roundDistance = 1;

    /// <summary>Samples from one place to the next.</summary>
    public int stepCount = 3;

    /// <summary>The curve through places, from the last one back to the first.</summary>
    public Vector3[] Interpolation(Vector3[] places, int steps)
    {
        var curve = new List<Vector3>();
        Smooth(places, steps, curve);
        return [.. curve];
    }

    private void Smooth(ReadOnlySpan<Vector3> places, int steps, List<Vector3> into)
    {
        into.Clear();
        var middle = Vector3.Zero;
        foreach (var place in places)
            middle += place / places.Length;
        for (var f = places.Length * steps - 2; places.Length >= 2 && f >= 0; f--)
        {
            var (k, step) = Math.DivRem(f, steps);
            into.Add(step == 0 || k == places.Length - 1 ? places[k] : Between(places, k, (float)step / steps, middle));
        }
        while (into.Count < 2)
            into.Add(into.Count == 0 ? Vector3.Zero : into[0]);
    }

    private Vector3 Between(ReadOnlySpan<Vector3> places, int k, float s, Vector3 middle)
    {
        var (p1, p2) = (places[k] - middle, places[k + 1] - middle);
        var length = Vector3.Distance(p1, p2);
        var c1 = p1 + Unit(places[k] - places[Math.Max(k - 1, 0)]) * length * HandleLength;
        var c2 = p2 + Unit(places[k + 1] - places[Math.Min(k + 2, places.Length - 1)]) * length * HandleLength;
        var (r, straight) = (1 - s, Mix(p1, p2, s));
        var curved = interpolationMethod switch
        {
            InterpolationMethod.Bezier => r * r * r * p1 + 3 * r * r * s * c1 + 3 * r * s * s * c2 + s * s * s * p2,
            InterpolationMethod.BSpline => (s * s * s * (-p1 + 3 * c1 - 3 * c2 + p2) + s * s * (3 * p1 - 6 * c1 + 3 * c2) + s * (-3 * p1 + 3 * c2) + p1 + 4 * c1 + c2) / 6,
            InterpolationMethod.AverageSlerp => Swing(p1, p2, s),
            _ => straight,
        };
        return Mix(straight, curved, (length < roundDistance ? length / roundDistance : 1) * roundness) + middle;
    }
}
