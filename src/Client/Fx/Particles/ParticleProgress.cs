using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Shows how far something has come by particles that are born all along that part of a path. They must live in the world's space.</summary>
public sealed class ParticleProgress : Component
{
    private const float Newborn = 0.02f;

    /// <summary>1 is the whole path.</summary>
    public float value;

    public SceneObject[] points = [];

    /// <summary>A second, for each world unit that is covered.</summary>
    public int emitCount = 50;

    public ParticleSystem? particleSys;

    private float[] distance = [];
    private float[] distanceAdd = [];
    private float maxDistance;

    /// <summary>The place in the world after some way along the path.</summary>
    public Vector3 GetPosition(float d)
    {
        if (distance.Length == 0)
            return points.Length == 0 ? Vector3.Zero : points[0].Position;
        var leg = 0;
        while (leg < distance.Length - 1 && distanceAdd[leg] < d)
            leg++;
        var share = distance[leg] > 0 ? 1 - (distanceAdd[leg] - d) / distance[leg] : 0;
        return Vector3.Lerp(points[leg].Position, points[leg + 1].Position, Math.Clamp(share, 0, 1));
    }

    protected override void OnStart()
    {
        if (particleSys is null)
        {
            Enabled = false;
            return;
        }
        distance = [.. points.Zip(points.Skip(1), static (from, to) => Vector3.Distance(from.Position, to.Position))];
        distanceAdd = Array.ConvertAll(distance, length => maxDistance += length);
    }

    protected override void OnLateFrame()
    {
        if (particleSys is null || points.Length == 0)
            return;
        var covered = value * maxDistance;
        particleSys.Rate = covered * emitCount;
        var chance = World.Current.Chance;
        foreach (ref var particle in particleSys.Particles)
        {
            var share = chance.Next();
            if (particle.RemainingLifetime > particle.StartLifetime - Newborn)
                particle.Position = GetPosition(share * covered);
        }
    }
}
