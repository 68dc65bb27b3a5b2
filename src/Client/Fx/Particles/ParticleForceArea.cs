using System.Numerics;
using Runemarch.Engine;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>
/// Blows the particles on its object through a field of winds. Each wind blows along the forward axis of an object, as far around it as
/// that is scaled in z. The field is measured once, at the start, and stays where it was then.
/// </summary>
public sealed class ParticleForceArea : Component
{
    private const float GripPerSecond = 20;

    public SceneObject[] forces = [];

    /// <summary>The strength of a wind at its rim; its middle is calm.</summary>
    public float forceDecayDistance = 2;

    public float multipier = 1;

    /// <summary>Only the direction counts.</summary>
    public bool normalized = true;

    public int cacheSizeX = 16;
    public int cacheSizeY = 16;
    public int cacheSizeZ = 16;
    public Vector3 offset;
    public float cacheCellSize = 0.25f;

    private Vector3? m_halfCacheBox;
    private Vector3? m_center;
    private ParticleSystem? ps;
    private Vector3[,,] caches = new Vector3[0, 0, 0];

    /// <summary>Fixed by the start, like the centre. Setting them later moves the measured field.</summary>
    public Vector3 halfCacheBox
    {
        get => m_halfCacheBox ?? Sizes * cacheCellSize / 2;
        set => m_halfCacheBox = value;
    }

    public Vector3 center
    {
        get => m_center ?? Position + offset;
        set => m_center = value;
    }

    private Vector3 Sizes => new(cacheSizeX, cacheSizeY, cacheSizeZ);

    /// <summary>The field as the winds make it now.</summary>
    public Vector3 GetForceCache(Vector3 p)
    {
        var force = Vector3.Zero;
        foreach (var wind in forces)
        {
            var (distance, radius) = (Vector3.Distance(wind.Position, p), wind.LocalScale.Z);
            if (distance < radius)
                force += wind.Forward * (forceDecayDistance * distance / radius);
        }
        return force;
    }

    /// <summary>The field as it was measured, between two opposite corners of the cell that holds the point.</summary>
    public Vector3 GetForce(Vector3 p)
    {
        var cell = (p - center + halfCacheBox) / cacheCellSize;
        if (caches.Length == 0 || !Vector3.GreaterThanOrEqualAll(cell, Vector3.Zero) || !Vector3.LessThanAll(cell, Sizes))
            return Vector3.Zero;
        var low = Vector3.Truncate(cell);
        var high = Vector3.Min(Vector3.Round(cell, MidpointRounding.ToPositiveInfinity), Sizes - Vector3.One);
        return Vector3.Lerp(Measured(low), Measured(high), cell - low);
    }

    protected override void OnStart()
    {
        (m_halfCacheBox, m_center) = (Sizes * cacheCellSize / 2, Position + offset);
        ps = Get<ParticleSystem>();
        caches = new Vector3[cacheSizeX, cacheSizeY, cacheSizeZ];
        for (var i = 0; i < caches.Length; i++)
        {
            var (x, y, z) = (i % cacheSizeX, i / cacheSizeX % cacheSizeY, i / cacheSizeX / cacheSizeY);
            caches[x, y, z] = GetForceCache(new Vector3(x, y, z) * cacheCellSize + center - halfCacheBox);
        }
    }

    protected override void OnFrame()
    {
        if (ps is null)
            return;
        foreach (ref var particle in ps.Particles)
        {
            var force = ps.Space == ParticleSpace.World ? GetForce(particle.Position) : Object.ToLocalVector(GetForce(Object.ToWorldPoint(particle.Position)));
            if (!Same(force, Vector3.Zero))
                particle.Velocity = Mix(particle.Velocity, (normalized ? Unit(force) : force) * multipier, Delta * GripPerSecond);
        }
    }

    private Vector3 Measured(Vector3 corner) => caches[(int)corner.X, (int)corner.Y, (int)corner.Z];
}
