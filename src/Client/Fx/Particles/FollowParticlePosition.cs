/*
 * Pairs sprites with live particles by index each frame and copies place, turn, size and colour
 * across. Particles beyond the last sprite have no rider, and while the system isn't playing the
 * sprites keep their last state.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Lets sprites of the interface ride on the particles of a system, one on each. A particle's size is the sprite's scale.</summary>
public sealed class FollowParticlePosition : Component
{
    private const float Tiny = 0.0001f;
    private const float Faintest = 0.005f;

    public Sprite[] sprites = [];
    public ParticleSystem particle = null!;

    protected override void OnFrame()
    {
        if (!particle.IsPlaying)
            return;
        var live = particle.Particles;
        for (var i = 0; i < sprites.Length; i++)
        {
            // A sprite without a particle is shrunk to almost nothing; its object stays active.
            if (i < live.Length)
                Follow(sprites[i], live[i]);
            else
                sprites[i].Object.LocalScale = new Vector3(Tiny);
        }
    }

    private void Follow(Sprite sprite, in Particle leader)
    {
        var (rider, system) = (sprite.Object, particle.Object);
        // Positions not in world space are taken as local to the system's object.
        rider.Position = particle.Space == ParticleSpace.World ? leader.Position : system.ToWorldPoint(leader.Position);
        rider.Rotation = Angles.ToRotation(new Vector3(0, 0, leader.Rotation.Z)) * system.LocalRotation;
        rider.LocalScale = new Vector3(Math.Max(Tiny, particle.SizeOf(leader)));
        var color = particle.ColorOf(leader);
        // Alpha never drops below 0.005, even for a fully faded particle.
        sprite.Color = color.WithAlpha(Math.Max(Faintest, color.A));
    }
}
