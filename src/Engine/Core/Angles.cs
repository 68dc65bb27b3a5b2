using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Left-handed space, y up, +z forward; angles in degrees; turns about z first, then x, then y.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    public static Quaternion ToRotation(Vector3 euler)
    {
        var x = Quaternion.CreateFromAxisAngle(Vector3.UnitX, euler.X * ToRadians);
        var y = Quaternion.CreateFromAxisAngle(Vector3.UnitY, euler.Y * ToRadians);
        var z = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, euler.Z * ToRadians);
        return y * x * z;
    }

    public static Vector3 ToEuler(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        // Rows of m are the images of the axes, so forward is (M31, M32, M33).
        var sinX = Math.Clamp(-m.M32, -1, 1);
        if (MathF.Abs(sinX) > 0.99999f)
            return Positive(new Vector3(MathF.Asin(sinX), MathF.Atan2(-m.M13, m.M11), 0) * ToDegrees);
        return Positive(new Vector3(MathF.Asin(sinX), MathF.Atan2(m.M31, m.M33), MathF.Atan2(m.M12, m.M22)) * ToDegrees);
    }

    private static Vector3 Positive(Vector3 v) => new(Positive(v.X), Positive(v.Y), Positive(v.Z));

    private static float Positive(float angle) => angle < -0.0001f ? angle + 360 : MathF.Abs(angle) < 0.0001f ? 0 : angle;
}
