using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Vectors as effects take them: nothing overshoots, and nothing is divided by nothing.</summary>
internal static class FxMath
{
    public static float Delta => (float)Time.Delta;

    public static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 9.99999944e-11f;

    public static Vector3 Unit(Vector3 v) => v.Length() is > 0.00001f and var length ? v / length : Vector3.Zero;

    public static float Mix(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    public static Vector3 Mix(Vector3 a, Vector3 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>Turns the forward axis along a way, with the up axis as near to another one as that allows.</summary>
    public static Quaternion Look(Vector3 way, Vector3 up)
    {
        var forward = Unit(way);
        if (forward == Vector3.Zero)
            return Quaternion.Identity;
        var right = Unit(Vector3.Cross(up, forward));
        if (right == Vector3.Zero)
            right = Vector3.Normalize(MathF.Abs(forward.X) < 0.9f ? Vector3.UnitX - forward * forward.X : Vector3.Cross(Vector3.UnitY, forward));
        return Quaternion.CreateFromRotationMatrix(Matrix4x4.Create(new Vector4(right, 0), new Vector4(Vector3.Cross(forward, right), 0), new Vector4(forward, 0), Vector4.UnitW));
    }

    public static Quaternion Look(Vector3 way) => Look(way, Vector3.UnitY);

    /// <summary>Between two vectors by direction and by length.</summary>
    public static Vector3 Swing(Vector3 a, Vector3 b, float t)
    {
        var (from, to) = (Unit(a), Unit(b));
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -1, 1));
        var sin = MathF.Sin(angle);
        if (from == Vector3.Zero || to == Vector3.Zero || sin < 0.001f)
            return Mix(a, b, t);
        return (from * MathF.Sin((1 - t) * angle) + to * MathF.Sin(t * angle)) / sin * Mix(a.Length(), b.Length(), t);
    }
}
