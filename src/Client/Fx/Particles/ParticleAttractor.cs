using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Draws particles to a point, once they have got on their way.</summary>
public sealed class ParticleAttractor : ParticleModifier
{
    public enum AttractType
    {
        /// <summary>They come to fly there at the intensity.</summary>
        Velocity = 0,
        /// <summary>They gain that much speed a second.</summary>
        Force = 1,
    }

    public SceneObject? attractor;
    public Vector3 attractorPositionOffset;
    public AttractType attractType;
    public float intensity = 1;
    public float interpolationSpeed = 1;

    public Vector3 attractorPosition => (attractor.OrNull()?.Position ?? Vector3.Zero) + attractorPositionOffset;

    protected override Particle Modifier(Particle particle)
    {
        if (IsFirstInit(particle))
            return particle;
        var pull = intensity * (IsInWorld
            ? Unit(attractorPosition - particle.Position)
            : Object.ToLocalDirection(Unit(attractorPosition - Object.ToWorldPoint(particle.Position))));
        particle.Velocity = attractType == AttractType.Force ? particle.Velocity + pull * Delta : Mix(particle.Velocity, pull, Delta * interpolationSpeed);
        return particle;
    }
}
