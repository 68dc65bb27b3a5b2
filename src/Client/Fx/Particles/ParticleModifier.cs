using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Changes each live particle of the system on its object, once a frame.</summary>
public abstract class ParticleModifier : Component
{
    public enum ModifyAt
    {
        Update = 0,
        LateUpdate = 1,
    }

    /// <summary>While a particle is new, or all its life.</summary>
    public enum UpdateMode
    {
        Intial = 0,
        Current = 1,
    }

    public ModifyAt modifyAt = ModifyAt.LateUpdate;

    private ParticleSystem? ps;
    private int most;

    public ParticleSystem system => ps!;

    protected bool IsInWorld => system.Space == ParticleSpace.World;

    /// <summary>In its first frame or two.</summary>
    public static bool IsFirstInit(in Particle particle) => particle.RemainingLifetime > particle.StartLifetime - 2 * Delta;

    /// <summary>A number in -1..1 that a particle keeps.</summary>
    public static float OwnNumber(in Particle particle) => particle.Seed % 1024 / 512f - 1;

    protected static bool IsDue(in Particle particle, UpdateMode mode) => mode == UpdateMode.Current || IsFirstInit(particle);

    /// <summary>How much the system's speed limit holds a particle back: most when it is young.</summary>
    protected float GetDampValue(in Particle particle) => system.SpeedLimit is null ? 0 : system.Dampen * (1 - particle.Age);

    protected sealed override void OnEnabled()
    {
        if (ps is null && (ps = Get<ParticleSystem>()) is not null)
            most = ps.MaxParticles;
        OnActive();
    }

    protected sealed override void OnFrame() => UpdateInternal(ModifyAt.Update);

    protected sealed override void OnLateFrame() => UpdateInternal(ModifyAt.LateUpdate);

    protected virtual void OnActive()
    {
    }

    protected virtual void OnPreUpdate()
    {
    }

    protected virtual void OnPostUpdate()
    {
    }

    protected virtual Particle Modifier(Particle particle) => particle;

    private void UpdateInternal(ModifyAt now)
    {
        if (now != modifyAt || ps is null)
            return;
        OnPreUpdate();
        foreach (ref var particle in ps.Particles[..Math.Min(most, ps.Count)])
            particle = Modifier(particle);
        OnPostUpdate();
    }
}
