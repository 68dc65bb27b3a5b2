using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Gives particles a push that wanders along three curves, so that a stream winds and flickers.</summary>
public sealed class ParticleNoiseVelocity : ParticleModifier
{
    /// <summary>The curves run with the system's time, or with the way that its object has gone.</summary>
    public enum BasedMode
    {
        Time = 0,
        Distance = 1,
    }

    /// <summary>What turns the push of particles that live in the world.</summary>
    public enum RotateMode
    {
        ObjectZ = 0,
        Velocity = 1,
    }

    public BasedMode basedMode;
    public UpdateMode updateMode;
    public RotateMode rotateMode;
    public float scale = 2;
    public float offet;
    public Curve x = Curve.Flat((0, -1), (0.5f, 1), (1, -1));
    public Curve y = Curve.Flat((0, -1), (0.25f, 1), (0.5f, -1), (0.75f, 1), (1, -1));
    public Curve z = Curve.Flat((0, 0), (1, 0));
    public Vector3 multiplier = Vector3.One;

    /// <summary>How far apart on the curves the particles of one moment are.</summary>
    public Vector3 random = new(0.03f);

    private Vector3 position;
    private float distance;

    protected override void OnActive() => (x, y, z, position) = (Endless(x), Endless(y), Endless(z), Position);

    protected override void OnPreUpdate()
    {
        if (basedMode != BasedMode.Distance)
            return;
        distance += Vector3.Distance(Position, position);
        position = Position;
    }

    protected override Particle Modifier(Particle particle)
    {
        if (!IsDue(particle, updateMode))
            return particle;
        var at = new Vector3((basedMode == BasedMode.Distance ? distance : system.Time) * scale + offet) + random * OwnNumber(particle);
        var push = new Vector3(x.Evaluate(at.X), y.Evaluate(at.Y), z.Evaluate(at.Z)) * multiplier;
        if (IsInWorld)
            push = rotateMode == RotateMode.Velocity ? Vector3.Transform(push, Look(particle.Velocity)) : Object.ToWorldVector(push);
        particle.Velocity += push;
        return particle;
    }

    private static Curve Endless(Curve curve) => curve.Loops ? curve : new Curve([.. curve.Keys]) { Loops = true };
}
