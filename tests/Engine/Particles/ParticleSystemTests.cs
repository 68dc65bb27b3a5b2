/*
 * Runs particle systems in a host whose clock the tests step by hand, then compares particle
 * counts, positions and vertices with values worked out from rate, lifetime and speed. The
 * constructor enters the host before a test creates objects, and Add puts the system on a fresh
 * scene object. The template test needs no object: it sets fields from text and reads them back.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Engine.Particles;

public sealed class ParticleSystemTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;

    public ParticleSystemTests()
    {
        scope = host.Enter();
        // Lifts the limit on a step far above the longest one used here, 1 s, so that such a step
        // counts in full.
        host.Clock.LongestStep = 100;
    }

    public void Dispose()
    {
        // The scope is left before the host it belongs to is disposed.
        scope.Dispose();
        host.Dispose();
    }

    [Fact]
    public void It_starts_whenever_its_object_becomes_active()
    {
        // 20 a second for 0.5 s gives 10. Switching the object off and on empties the system, and
        // 0.25 s more gives 5. A lifetime of 10 s keeps deaths out of the count.
        var system = Add(new ParticleSystem { Rate = 20, StartLifetime = 10 });
        host.Step(0.5);
        var first = system.Count;
        system.Object.Active = false;
        system.Object.Active = true;
        var between = system.Count;
        host.Step(0.25);

        Assert.Equal((10, 0, 5), (first, between, system.Count));
        Assert.True(system.IsPlaying);
    }

    [Fact]
    public void Stopped_particles_live_out_their_lifetime()
    {
        var system = Add(new ParticleSystem { Rate = 20, StartLifetime = 1 });
        host.Step(0.5);
        system.Stop();
        // At 0.9 s even the oldest particle is younger than its 1 s. At 1.6 s the youngest, born
        // no later than 0.5 s, is gone too, and only then does the system count as stopped.
        host.Step(0.4);
        var left = system.Count;

        Assert.True(left > 0 && system.IsAlive() && !system.IsStopped);
        host.Step(0.7);
        Assert.True(system.IsStopped && !system.IsAlive());
    }

    [Fact]
    public void Once_through_its_duration_with_delay_and_bursts()
    {
        // The delay shifts the bursts to 0.5 s and 1 s. A burst due exactly where a step ends
        // shows in the following step, so the 3 appear after the third step (0.75 s) and the 4
        // after the fifth (1.25 s). Without a loop, nothing follows.
        var system = Add(new ParticleSystem { Loops = false, Duration = 1, StartDelay = 0.5f, Rate = 0, StartLifetime = 5, Bursts = [new(0, 3, 3), new(0.5f, 4, 4)] });
        var counts = new List<int>();
        for (var i = 0; i < 8; i++)
        {
            host.Step(0.25);
            counts.Add(system.Count);
        }

        Assert.Equal([0, 0, 3, 3, 7, 7, 7, 7], counts);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(30)]
    public void A_stream_is_even_at_any_frame_length(int frames)
    {
        var system = Add(new ParticleSystem { Rate = 30, StartLifetime = 10, StartSpeed = 3, Angle = 0 });
        for (var i = 0; i < frames; i++)
            host.Step(1.0 / frames);

        // At speed 3 and 30 births a second, neighbours are 3 / 30 = 0.1 apart. In a single step
        // of 1 s this holds only if each particle is moved by its own age and not by the whole
        // frame.
        var heights = system.Particles.ToArray().Select(p => p.Position.Y).Order().ToArray();
        Assert.InRange(heights.Length, 29, 30);
        for (var i = 1; i < heights.Length; i++)
            Assert.Equal(0.1, heights[i] - heights[i - 1], 0.01);
    }

    [Theory]
    [InlineData(ParticleSpace.Local, 5)]
    [InlineData(ParticleSpace.World, 0)]
    public void Particles_follow_their_system_or_stay(ParticleSpace space, float x)
    {
        new SceneObject("camera") { LocalPosition = new Vector3(0, 0, -10) }.Add<Camera>();
        var system = Add(new ParticleSystem { Space = space, Rate = 0, StartSpeed = 0, StartSize = 2, StartLifetime = 9, SharedMaterial = new Material("particle") });
        system.Emit(1);
        system.Object.LocalPosition = new Vector3(5, 0, 0);

        var frame = host.Step(0.01);

        // The particle has size 2, so its left edge lies 1 beside its centre: 5 - 1 = 4 when it
        // follows the system, 0 - 1 = -1 when it stays where it was emitted.
        Assert.Equal(x - 1, frame.Vertices[0].X);
    }

    [Fact]
    public void There_are_never_more_particles_than_may_be_and_no_two_are_alike()
    {
        var system = Add(new ParticleSystem { Rate = 0, StartLifetime = 9, MaxParticles = 5 });
        system.Emit(8);

        // Of the 8 asked for, 5 fit. Counting distinct seeds checks the limit and the differences
        // between particles together.
        Assert.Equal(5, system.Particles.ToArray().Select(static particle => particle.Seed).Distinct().Count());
    }

    [Fact]
    public void A_template_says_all_of_it_in_words()
    {
        var system = new ParticleSystem();
        (string Field, string Value)[] fields =
        [
            ("startLifetime", "0.5 2"), ("startSize", "3"), ("bursts", "0:5 1:10-20"), ("startColorTo", "FF0000"),
            ("shape", "circle"), ("gravity", "0 -5 0"), ("colorOverLife", "0 FFFFFF00, 1 000000"), ("sizeOverLife", "0,1 1,0"),
        ];

        // Set returns null when it took the value and something else when it could not, as the
        // last two assertions expect.
        Assert.All(fields, field => Assert.Null(TemplateValues.Set(system, field.Field, field.Value)));
        Assert.Equal((new FloatRange(0.5f, 2), new FloatRange(3, 3)), (system.StartLifetime, system.StartSize));
        Assert.Equal([new ParticleBurst(0, 5, 5), new ParticleBurst(1, 10, 20)], system.Bursts);
        // The keys run from white with alpha 0 to black, whose missing alpha means 1, so all four
        // channels are 0.5 halfway. A single number such as "3" fills both ends of a range.
        Assert.Equal(new Color(0.5f, 0.5f, 0.5f, 0.5f), system.ColorOverLife!.Evaluate(0.5f));
        Assert.NotNull(TemplateValues.Set(system, "bursts", "soon"));
        Assert.NotNull(TemplateValues.Set(system, "startSize", "large"));
    }

    private static ParticleSystem Add(ParticleSystem system) => (ParticleSystem)new SceneObject("particles").Add(system);
}
