using System.Numerics;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>Throws out particles and draws them. It starts by itself whenever its object becomes active.</summary>
public sealed partial class ParticleSystem : MaterialRenderer
{
    /// <summary>Seconds in which it emits; then it ends or begins anew.</summary>
    public float Duration = 5;

    public bool Loops = true;

    public float StartDelay;

    /// <summary>Whether it emits at all; live particles don't care.</summary>
    public bool Emits = true;

    /// <summary>Particles a second.</summary>
    public float Rate = 10;

    public ParticleBurst[] Bursts = [];

    public int MaxParticles = 1000;

    public FloatRange StartLifetime = 1;

    public FloatRange StartSpeed = 1;

    public FloatRange StartSize = 1;

    /// <summary>Degrees.</summary>
    public FloatRange StartRotation = 0;

    /// <summary>Degrees a second.</summary>
    public FloatRange Spin = 0;

    /// <summary>Each particle takes a colour between the two.</summary>
    public Color StartColor = Color.White;

    public Color? StartColorTo;

    public ParticleShape Shape = ParticleShape.Cone;

    /// <summary>Radius of a circle, sides of a box, x the length of a line.</summary>
    public Vector3 ShapeSize;

    /// <summary>Half the opening of a cone in degrees.</summary>
    public float Angle = 25;

    /// <summary>Speed that a particle gains a second, along the axes of the system.</summary>
    public Vector3 Gravity;

    /// <summary>Highest speed over a particle's seconds; none doesn't limit.</summary>
    public Curve? SpeedLimit;

    /// <summary>How much of the speed above the limit is lost in a thirtieth of a second, 0..1.</summary>
    public float Dampen = 1;

    public ParticleSpace Space;

    public ParticleScaling Scaling;

    public float PlaybackSpeed = 1;

    /// <summary>Starts as if it had run for a whole duration.</summary>
    public bool StartsWarm;

    public bool PlaysOnEnable = true;

    private Particle[] particles = [];
    private float owed;

    private enum Run
    {
        Stopped,
        Playing,
        Paused,
    }

    private Run run;

    /// <summary>Seconds since it began, its delay not counted.</summary>
    public float Time { get; private set; }

    public int Count { get; private set; }

    /// <summary>Particles that live on after the emission has ended still play.</summary>
    public bool IsPlaying => !IsPaused && !IsStopped;

    public bool IsPaused => run == Run.Paused;

    public bool IsStopped => run == Run.Stopped && Count == 0;

    private bool IsEmitting => run != Run.Stopped && (Loops || Time < Duration);

    /// <summary>The live particles, to read and to change.</summary>
    public Span<Particle> Particles => particles.AsSpan(0, Count);

    /// <summary>Still emitting, or with particles left, here or in a system below.</summary>
    public bool IsAlive(bool below = true)
    {
        if (IsEmitting || Count > 0)
            return true;
        return below && Object.GetAllBelow<ParticleSystem>().Exists(static system => system.IsEmitting || system.Count > 0);
    }

    /// <summary>Goes on after a pause, begins anew after a stop.</summary>
    public void Play(bool below = true) => Each(below, static system =>
    {
        if (system.run == Run.Stopped)
            system.Begin();
        system.run = Run.Playing;
    });

    public void Pause(bool below = true) => Each(below, static system => system.run = system.run == Run.Playing ? Run.Paused : system.run);

    /// <summary>Ends the emission; live particles finish.</summary>
    public void Stop(bool below = true) => Each(below, static system => system.run = Run.Stopped);

    /// <summary>Removes the live particles.</summary>
    public void Clear(bool below = true) => Each(below, static system => system.Count = 0);

    /// <summary>Brings a system that plays further by some seconds.</summary>
    public void Advance(float seconds, bool below = true) => Each(below, system =>
    {
        const float step = 1 / 30f;
        for (var rest = seconds; rest > 0; rest -= step)
            system.Move(MathF.Min(step, rest));
    });

    /// <summary>Throws out some particles at once.</summary>
    public void Emit(int count)
    {
        for (; count > 0 && Count < MaxParticles; count--)
            Add(0);
    }

    protected internal override void OnEnabled()
    {
        if (PlaysOnEnable)
            Play(false);
    }

    protected internal override void OnDisabled()
    {
        run = Run.Stopped;
        Count = 0;
    }

    protected internal override void OnParticles()
    {
        if (run != Run.Paused && (run == Run.Playing || Count > 0))
            Move((float)Engine.Time.Delta * PlaybackSpeed);
    }

    private void Begin()
    {
        Time = -StartDelay;
        owed = 0;
        if (!StartsWarm)
            return;
        run = Run.Playing;
        Advance(Duration, false);
    }

    private void Each(bool below, Action<ParticleSystem> action)
    {
        action(this);
        if (!below)
            return;
        foreach (var system in Object.GetAllBelow<ParticleSystem>())
        {
            if (system != this)
                action(system);
        }
    }

    private void Move(float seconds)
    {
        if (seconds <= 0)
            return;
        for (var i = Count - 1; i >= 0; i--)
        {
            if (!Move(ref particles[i], seconds))
                particles[i] = particles[--Count];
        }
        if (run == Run.Stopped)
            return;
        var from = Time;
        Time += seconds;
        if (Time > 0)
            Emit(MathF.Max(0, from), Time);
        if (!Loops && Time >= Duration)
            run = Run.Stopped;
        else if (Loops && Duration > 0 && Time >= Duration)
            Time %= Duration;
    }

    private bool Move(ref Particle particle, float seconds)
    {
        particle.RemainingLifetime -= seconds;
        if (particle.RemainingLifetime <= 0)
            return false;
        if (Gravity != default)
            particle.Velocity += (Space == ParticleSpace.World ? Vector3.TransformNormal(Gravity, ToWorld) : Gravity) * seconds;
        if (SpeedLimit is not null)
            Limit(ref particle, seconds);
        particle.Position += particle.Velocity * seconds;
        particle.Rotation.Z += particle.Spin * seconds;
        return true;
    }

    private void Limit(ref Particle particle, float seconds)
    {
        var speed = particle.Velocity.Length();
        var limit = SpeedLimit!.Evaluate(particle.StartLifetime - particle.RemainingLifetime);
        if (speed > limit && speed > 0)
            particle.Velocity *= (limit + (speed - limit) * MathF.Pow(1 - Math.Clamp(Dampen, 0, 1), seconds * 30)) / speed;
    }

    /// <summary>What falls due between two moments, which may lie on both sides of a new beginning.</summary>
    private void Emit(float from, float to)
    {
        var end = Loops ? to : MathF.Min(to, Duration);
        if (!Emits || end <= from)
            return;
        var before = owed;
        owed += Rate * (end - from);
        var count = (int)owed;
        owed -= count;
        for (var i = 0; i < count && Count < MaxParticles; i++)
            Add(end - from - (i + 1 - before) / Rate);
        foreach (var burst in Bursts)
        {
            var due = burst.Time >= from && burst.Time < end || (Loops && to >= Duration && burst.Time < to - Duration);
            if (due)
                Emit(World.Current.Chance.Range(burst.From, burst.To + 1));
        }
    }

    /// <param name="age">Seconds that it has lived already, so that a stream stays even at any frame length.</param>
    private void Add(float age)
    {
        MakeRoom(Count + 1);
        var chance = World.Current.Chance;
        var lifetime = StartLifetime.Draw(chance);
        var (place, way) = Start(chance);
        if (Scaling == ParticleScaling.Shape)
            place *= Object.WorldScale;
        var velocity = way * StartSpeed.Draw(chance);
        if (Space == ParticleSpace.World)
            (place, velocity) = (Vector3.Transform(place, ToWorld), Vector3.TransformNormal(velocity, ToWorld));
        particles[Count] = new Particle
        {
            Position = place,
            Velocity = velocity,
            Rotation = new Vector3(0, 0, StartRotation.Draw(chance)),
            Spin = Spin.Draw(chance),
            StartSize = StartSize.Draw(chance),
            StartColor = StartColorTo is { } other ? Color.Lerp(StartColor, other, chance.Next()) : StartColor,
            StartLifetime = lifetime,
            RemainingLifetime = lifetime,
            Seed = unchecked((uint)chance.Range(int.MinValue, int.MaxValue)),
        };
        if (age <= 0 || Move(ref particles[Count], age))
            Count++;
    }

    private (Vector3 Place, Vector3 Way) Start(Chance chance)
    {
        switch (Shape)
        {
            case ParticleShape.Circle:
                var spot = chance.InUnitCircle();
                var outward = spot == default ? Vector2.UnitY : Vector2.Normalize(spot);
                return (new Vector3(spot * ShapeSize.X, 0), new Vector3(outward, 0));
            case ParticleShape.Box:
                return (new Vector3(chance.Next() - 0.5f, chance.Next() - 0.5f, chance.Next() - 0.5f) * ShapeSize, Vector3.UnitY);
            case ParticleShape.Line:
                return (new Vector3((chance.Next() - 0.5f) * ShapeSize.X, 0, 0), Vector3.UnitY);
            case ParticleShape.Cone:
                return (default, Toward(chance.Range(-Angle, Angle)));
            default:
                return (default, Toward(chance.Range(0f, 360f)));
        }
    }

    /// <summary>A direction in the system's plane, by its angle from straight up.</summary>
    private static Vector3 Toward(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
        return new Vector3(sin, cos, 0);
    }

    private void MakeRoom(int count)
    {
        if (count > particles.Length)
            Array.Resize(ref particles, Math.Max(count, Math.Max(16, particles.Length * 2)));
    }
}
