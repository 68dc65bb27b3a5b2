/*
 * Works out one turn for the whole system each frame, in OnPreUpdate, which the base class runs
 * before it hands the particles to Modifier. There velocity is turned along with position, so that
 * the flight bends with the orbit.
 */
using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Whirls particles about an axis through their system.</summary>
public sealed class ParticleRotate : ParticleModifier
{
    /// <summary>
    /// Modifier uses the values as indexes into a vector, so they must stay 0, 1 and 2.
    /// </summary>
    public enum Axe
    {
        X = 0,
        Y = 1,
        Z = 2,
    }

    public Axe axe = Axe.Z;

    /// <summary>Degrees a second.</summary>
    public float speed = 90;

    /// <summary>How much of it counts over a particle's life.</summary>
    public Curve curve = Curve.Flat((0, 1), (1, 1));

    private Vector3 m_angle_v3;

    public static Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) => Vector3.Transform(point - pivot, Angles.ToRotation(angles)) + pivot;

    protected override void OnPreUpdate() => m_angle_v3 = speed * Delta * axe switch
    {
        Axe.X => Vector3.UnitX,
        Axe.Y => Vector3.UnitY,
        _ => IsInWorld ? Object.Forward : Vector3.UnitZ,
    };

    protected override Particle Modifier(Particle particle)
    {
        var pivot = IsInWorld ? Position : Vector3.Zero;
        // Brings the pivot level with the particle: in local space with Z, one at (1, 0, 5)
        // circles (0, 0, 5).
        pivot[(int)axe] = particle.Position[(int)axe];
        // With Dampen 0.5 and a speed limit, a newborn turns by half the angle.
        var angles = Mix(m_angle_v3, Vector3.Zero, GetDampValue(particle));
        var share = curve.Evaluate(particle.Age);
        particle.Velocity = Mix(particle.Velocity, RotatePointAroundPivot(particle.Velocity, Vector3.Zero, angles), share);
        particle.Position = Mix(particle.Position, RotatePointAroundPivot(particle.Position, pivot, angles), share);
        return particle;
    }
}
