using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Turns particles in space instead of to the camera: as their system stands, or along their way.</summary>
public sealed class ParticleWorldFacing : ParticleModifier
{
    public enum RotateMode
    {
        ObjectZ = 0,
        Velocity = 1,
    }

    public RotateMode rotateMode;
    public UpdateMode updateMode;

    /// <summary>Degrees that are added.</summary>
    public Vector3 offset;

    protected override Particle Modifier(Particle particle)
    {
        if (IsDue(particle, updateMode))
            particle.Rotation = offset + (rotateMode == RotateMode.Velocity ? Angles.ToEuler(Look(particle.Velocity)) : Object.Euler);
        return particle;
    }
}
