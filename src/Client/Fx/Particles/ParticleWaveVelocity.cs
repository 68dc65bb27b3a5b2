/*
 * Adds a little velocity to each particle every frame, taken from three waves that share one
 * phase. The phase grows with the system's time and the particle's age, and GetWave turns it into
 * one number for each axis.
 */
using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Lets particles sway, the more the older they are.</summary>
public sealed class ParticleWaveVelocity : ParticleModifier
{
    public enum WaveDirection
    {
        Positive = 0,
        Negative = 1,
    }

    public enum WaveType
    {
        None = 0,
        Sin = 1,
        Cos = 2,
        Triangle = 3,
    }

    public enum RotateMode
    {
        Particle = 0,
        /// <summary>The waves' z lies along the particle's way.</summary>
        Velocity = 1,
    }

    public UpdateMode updateMode;
    public WaveDirection waveDirection;
    public WaveType waveX = WaveType.Sin;
    public WaveType waveY = WaveType.Cos;
    public WaveType waveZ = WaveType.Triangle;
    public RotateMode rotateMode;
    public float speed = 1;
    public float scale = 1;
    public float random;
    public float offset;

    /// <summary>A ramp from -1 to 1 over each unit.</summary>
    public static float Tri(float t) => (t - MathF.Floor(t)) * 2 - 1;

    /// <summary>
    /// Sin and Cos repeat after 2 units of t, Triangle after 1.
    /// </summary>
    public float GetWave(float t, WaveType type) => scale * type switch
    {
        WaveType.Sin => MathF.Sin(MathF.PI * t),
        WaveType.Cos => MathF.Cos(MathF.PI * t),
        WaveType.Triangle => Tri(t),
        _ => 0,
    };

    protected override Particle Modifier(Particle particle)
    {
        if (!IsDue(particle, updateMode))
            return particle;
        var seconds = particle.StartLifetime - particle.RemainingLifetime;
        var limit = system.SpeedLimit?.Evaluate(seconds) ?? 1;
        // GetDampValue is 0 without a speed limit, which leaves the phase as it is; with one,
        // young particles are held near the limit. The random part sets particles apart by up to
        // that much either way.
        var phase = Mix(offset + speed * (system.Time + seconds), limit, GetDampValue(particle)) + OwnNumber(particle) * random;
        // Turns Sin round but leaves Cos as it was, since cos(-t) equals cos(t).
        if (waveDirection == WaveDirection.Negative)
            phase = -phase;
        var wave = new Vector3(GetWave(phase, waveX), GetWave(phase, waveY), GetWave(phase, waveZ));
        if (rotateMode == RotateMode.Velocity)
            wave = Vector3.Transform(wave, Look(particle.Velocity));
        // At Age 0.25 this is a quarter wave and three quarters the particle's own velocity.
        // GetWave has already applied scale, so the wave part grows with its square.
        particle.Velocity += Mix(wave * limit, particle.Velocity, 1 - particle.Age) * Delta * scale;
        return particle;
    }
}
