/*
 * Keeps a list of trails beside the particles of a system, matched by the particle's seed. Each
 * frame it checks the setup, drops dead trails, notes which ones have moved, lets every particle
 * pull its trail along or get a new one, and then counts down those that stood still. A trail
 * whose particle is gone is no longer pulled, so it runs out of time and destroys its copy. That
 * order matters, because the steps share each trail's updatePosition flag.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using static Runemarch.Client.Fx.FxMath;

namespace Runemarch.Client.Fx;

/// <summary>Gives each particle of a system a trail of its own, a copy of a template, which goes when it has faded behind it.</summary>
public sealed class ParticleTrail : Component
{
    /// <summary>What chooses among the templates.</summary>
    public enum TemplateMode
    {
        Random = 0,
        ColorHue = 1,
        ColorLuminance = 2,
        PlaybackTime = 3,
    }

    public ParticleSystem? particle;
    /// <summary>
    /// The single null fails the check in FindFault until a template is set.
    /// </summary>
    public SceneObject?[] templates = [null];
    public TemplateMode templateMode;

    /// <summary>Of the width, over a particle's life.</summary>
    public Curve size = Curve.Flat((0, 1), (1, 1));

    /// <summary>Seconds that a trail runs ahead of its particle.</summary>
    public float inhertVelocity;

    public float minSizeToRemove = 0.01f;

    private readonly List<Trail> trails = [];

    /// <summary>
    /// Rounds to the nearest index and keeps it in range: with 4 templates 0.3 gives 1.2 and so 1,
    /// while 1 gives 4, which is cut to 3. The count must be at least 1, or Clamp throws.
    /// </summary>
    public static int GetIndexFrom01(float v, int count) => Math.Clamp((int)MathF.Round(count * v), 0, count - 1);

    /// <summary>One that is set up wrongly says so once and switches itself off.</summary>
    public bool CanWorkWell()
    {
        // Once Enabled is false the check is skipped, which keeps the warning from being repeated.
        if (Enabled && FindFault() is { } fault)
        {
            Log.Warn(fault + ", disable ParticleTrail.");
            Enabled = false;
        }
        return Enabled;
    }

    protected override void OnFrame()
    {
        if (!CanWorkWell())
            return;
        // Comes first because ResetState reads the position of the copy, which a dead trail no
        // longer has.
        trails.RemoveDeadTrail();
        // Has to run before Follow, whose moves set the flag again; the other way round it could
        // wipe out a move of this frame.
        foreach (var trail in trails)
            trail.ResetState();
        foreach (ref readonly var leader in particle!.Particles)
            Follow(particle, leader);
        foreach (var trail in trails)
            trail.UpdateState();
    }

    protected override void OnDestroyed() => trails.ForEach(static trail => trail.Die());

    private string? FindFault()
    {
        foreach (var template in templates)
        {
            if (!template.IsAlive())
                return "Templates have null reference";
            if (template.Get<TrailRenderer>() is null && template.Get<AdvanceTrail>() is null)
                return "Some templates don't have TrailRenderer";
        }
        // An empty list passes the loop above untouched, so it is caught here. After a null result
        // Follow may rely on at least one living template.
        return particle.OrNull() is null || templates.Length == 0 ? "Fields haven't been setup yet" : null;
    }

    private void Follow(ParticleSystem system, in Particle leader)
    {
        // The template is chosen only when a seed is first seen and kept for the life of the
        // trail. Living particles with equal seeds would share one trail.
        if (trails.GetTrail(leader.Seed) is not { } trail)
            trails.Add(trail = new Trail(leader.Seed, templates[Choose(system, leader)]!, minSizeToRemove));
        var place = leader.Position + leader.Velocity * inhertVelocity;
        // Particles in world space already have world positions; only local ones need turning,
        // moving and scaling.
        if (system.Space == ParticleSpace.Local)
            place = system.Object.TransformPointByScalingMode(place, system.Scaling);
        trail.UpdateTransform(place, system.Object.ToWorldVector(leader.Rotation), size.Evaluate(leader.Age));
    }

    private int Choose(ParticleSystem system, in Particle leader) => templateMode switch
    {
        TemplateMode.Random => World.Current.Chance.Range(0, templates.Length),
        TemplateMode.ColorHue => GetIndexFrom01(ColorConversions.GetHue(leader.StartColor), templates.Length),
        TemplateMode.ColorLuminance => GetIndexFrom01(ColorConversions.GetLuminance(leader.StartColor), templates.Length),
        TemplateMode.PlaybackTime => GetIndexFrom01(system.Time / system.Duration, templates.Length),
        _ => 0,
    };

    public sealed class Trail
    {
        private readonly SceneObject transform;
        private readonly TrailRenderer? renderer;
        private readonly AdvanceTrail? advTrail;
        private readonly float intialStartWidth;
        private readonly float intialEndWidth;
        private readonly float minSizeToRemove;
        private bool updatePosition;
        private Vector3 recentPosition;

        /// <summary>Seconds that it may still stand still.</summary>
        private float time;

        public Trail(uint id, SceneObject template, float minSizeToRemove)
        {
            (this.id, this.minSizeToRemove) = (id, minSizeToRemove);
            // The trail owns this copy and changes only it, never the template.
            transform = template.Copy();
            (renderer, advTrail) = (transform.Get<TrailRenderer>(), transform.Get<AdvanceTrail>());
            (intialStartWidth, intialEndWidth) = (renderer?.StartWidth ?? 0, renderer?.EndWidth ?? 0);
            // Must follow the reading of the widths above, which would otherwise be 0 for good.
            // Width 0 and inactive, the copy stays hidden until UpdateTransform has placed it.
            SetWidth(0);
            transform.Active = false;
        }

        /// <summary>The seed of its particle.</summary>
        public uint id { get; }

        public bool dead => transform.IsDestroyed;

        public void Die() => transform.Destroy();

        public void ResetState()
        {
            // Compares with the place noted a frame ago, so a move made by UpdateTransform is seen
            // here once more in the next frame. After a last move in frame 5, frame 6 still counts
            // as moving and the countdown starts in frame 7.
            updatePosition = !Same(transform.Position, recentPosition);
            if (updatePosition)
                recentPosition = transform.Position;
        }

        public void UpdateTransform(Vector3 position, Vector3 rotation, float size)
        {
            // A particle that stands still renews neither time nor width, so its trail ages as if
            // it had been left.
            if (Same(transform.Position, position))
            {
                if (renderer is not null && Same(renderer.Bounds.Size, Vector3.Zero))
                    transform.Active = false;
                return;
            }
            (transform.Position, transform.Euler) = (position, rotation);
            SetWidth(size);
            updatePosition = true;
            // Each move refills the time to the full life of the trail, so that the tail can fade
            // after the last one.
            time = renderer?.Lifetime ?? advTrail?.lifetime ?? time;
            transform.Active = true;
        }

        public void UpdateState()
        {
            if (updatePosition)
                return;
            time -= Delta;
            // Die leaves the list alone, since OnFrame is still looping over it; the next frame
            // removes the entry.
            if (time <= 0 || (renderer is not null && Math.Max(renderer.StartWidth, renderer.EndWidth) < minSizeToRemove))
                Die();
        }

        private void SetWidth(float size)
        {
            // Scales the template's widths, not the current ones, so calls don't add up: 0.4 at
            // size 0.5 is 0.2 each time.
            if (renderer is not null)
                (renderer.StartWidth, renderer.EndWidth) = (intialStartWidth * size, intialEndWidth * size);
        }
    }
}
