using System.Globalization;
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>One live particle, in the space of its system.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;

    /// <summary>Euler angles. While only z is set the particle faces the camera.</summary>
    public Vector3 Rotation;

    /// <summary>Degrees a second about z.</summary>
    public float Spin;

    public float StartSize;
    public Color StartColor;

    /// <summary>Seconds.</summary>
    public float StartLifetime;

    public float RemainingLifetime;

    /// <summary>Its own number as long as it lives.</summary>
    public uint Seed;

    /// <summary>0 at birth, 1 at the end.</summary>
    public readonly float Age => StartLifetime <= 0 ? 1 : 1 - RemainingLifetime / StartLifetime;
}

/// <summary>Many particles at one moment of a system's time. In templates "0.5:20", or "0.5:20-30" for a number between.</summary>
public readonly record struct ParticleBurst(float Time, int From, int To)
{
    public static ParticleBurst? Read(string text)
    {
        var parts = text.Split(':', '-');
        if (parts.Length is not (2 or 3) || !float.TryParse(parts[0], CultureInfo.InvariantCulture, out var time) || !int.TryParse(parts[1], out var from) || !int.TryParse(parts[^1], out var to))
            return null;
        return new ParticleBurst(time, from, to);
    }
}

public enum ParticleSpace
{
    /// <summary>Particles move with their system.</summary>
    Local = 0,
    /// <summary>Particles stay behind.</summary>
    World = 1,
}

/// <summary>Which scales count for a system.</summary>
public enum ParticleScaling
{
    /// <summary>Its own and those above it.</summary>
    Hierarchy = 0,
    /// <summary>Its own alone.</summary>
    Local = 1,
    /// <summary>Only the place where particles begin is scaled.</summary>
    Shape = 2,
}

public enum ParticleShape
{
    /// <summary>From the system's place in all directions of its plane.</summary>
    Point,
    /// <summary>From a disc, outward.</summary>
    Circle,
    /// <summary>From anywhere in a box, upward.</summary>
    Box,
    /// <summary>From the system's place, upward and apart.</summary>
    Cone,
    /// <summary>From a line along x, upward.</summary>
    Line,
}
