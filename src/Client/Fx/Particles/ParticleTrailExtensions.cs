/*
 * Gives ParticleTrail its list upkeep and the way from a particle's local place to the world.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

public static class ParticleTrailExtensions
{
    public static void RemoveDeadTrail(this List<ParticleTrail.Trail> list) => list.RemoveAll(static trail => trail.dead);

    /// <summary>
    /// Searches in order, and null tells the caller to make a new trail.
    /// </summary>
    public static ParticleTrail.Trail? GetTrail(this List<ParticleTrail.Trail> list, uint id)
    {
        foreach (var trail in list)
        {
            if (trail.id == id)
                return trail;
        }
        return null;
    }

    /// <summary>Into the world, with the scales that count for a particle system.</summary>
    public static Vector3 TransformPointByScalingMode(this SceneObject t, Vector3 p, ParticleScaling mode) => mode switch
    {
        ParticleScaling.Hierarchy => t.ToWorldPoint(p),
        ParticleScaling.Local => t.TransformPointLocalScale(p),
        _ => t.TransformPointOneScale(p),
    };

    /// <summary>
    /// Ignores the scales of parents: at (5, 0, 0), unturned and with local scale 2, the point (1,
    /// 0, 0) lands on (7, 0, 0).
    /// </summary>
    public static Vector3 TransformPointLocalScale(this SceneObject t, Vector3 p) => t.TransformPointOneScale(p * t.LocalScale);

    public static Vector3 TransformPointOneScale(this SceneObject t, Vector3 p) => t.Position + t.ToWorldDirection(p);
}
