/*
 * Checks the modifiers that steer particles and the components that follow or start a particle
 * system. The shared system emits and moves nothing by itself, so a change in a particle comes
 * from the component under test. After sets up one known particle, steps a frame of 0.1 s and
 * hands it back; the expected numbers rest on that frame and on a life of 4 s.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class ParticleMotionTests : FxTest
{
    /// <summary>A particle of a life of 4 s at (2, 0, 0), on its way up at 1, after one frame of 0.1 s.</summary>
    private static readonly Dictionary<string, (Func<ParticleModifier> Make, float Left, Vector3 Velocity)> pushes = new()
    {
        ["new ones fly free"] = (static () => new ParticleAttractor(), 3.9f, new(0, 1, 0)),
        ["drawn"] = (static () => new ParticleAttractor { intensity = 3, interpolationSpeed = 5 }, 2, new(-1.5f, 0.5f, 0)),
        ["pulled"] = (static () => new ParticleAttractor { intensity = 3, attractType = ParticleAttractor.AttractType.Force }, 2, new(-0.3f, 1, 0)),
        ["noise at birth"] = (static () => new ParticleNoiseVelocity { offet = 1.5f, multiplier = new(2, 1, 1) }, 3.9f, new(2, 0, 0)),
        ["no noise later"] = (static () => new ParticleNoiseVelocity(), 2, new(0, 1, 0)),
        ["wave"] = (static () => new ParticleWaveVelocity { updateMode = ParticleModifier.UpdateMode.Current, offset = 0.25f, scale = 2 }, 2, new(0.141421f, 1.241421f, -0.1f)),
        ["wave backward"] = (static () => new ParticleWaveVelocity { updateMode = ParticleModifier.UpdateMode.Current, offset = 0.5f, waveDirection = ParticleWaveVelocity.WaveDirection.Negative }, 2, new(-0.05f, 1.05f, 0)),
        ["whirl"] = (static () => new ParticleRotate { speed = 900 }, 2, new(-1, 0, 0)),
        ["whirl of the old alone"] = (static () => new ParticleRotate { speed = 900, curve = Curve.Flat((0.6f, 0), (1, 1)) }, 2, new(0, 1, 0)),
    };

    private readonly ParticleSystem system;

    // It moves nothing itself.
    public ParticleMotionTests() => system = Put(new ParticleSystem { Rate = 0, PlaybackSpeed = 0 });

    public static TheoryData<string> Pushes => [.. pushes.Keys];

    [Theory]
    [MemberData(nameof(Pushes))]
    public void A_modifier_changes_a_particle_s_way(string name)
    {
        var (make, left, velocity) = pushes[name];
        Put(make(), system.Object);
        Near(velocity, After(new Vector3(2, 0, 0), Vector3.UnitY, left).Velocity);
    }

    [Fact]
    public void A_speed_limit_keeps_the_young_from_whirling()
    {
        // With a speed limit set, the turn grows with age: none for a newborn, and 45 of the
        // possible 90 degrees at half life.
        system.SpeedLimit = Curve.Flat((0, 9));
        Put(new ParticleRotate { speed = 900 }, system.Object);
        Near(Vector3.UnitX, After(Vector3.UnitX, Vector3.Zero, 4).Position);
        Near(new Vector3(0.7071f, 0.7071f, 0), After(Vector3.UnitX, Vector3.Zero, 2).Position);
    }

    /// <summary>
    /// The offset of 5 about x is added to the facing: straight down gives 90 + 5 = 95. A particle
    /// at rest has the offset alone.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 5, 0)]
    [InlineData(3, 0, 5, 90)]
    [InlineData(0, -3, 95, 0)]
    public void A_particle_faces_along_its_way(float x, float y, float aboutX, float aboutY)
    {
        Put(new ParticleWorldFacing { rotateMode = ParticleWorldFacing.RotateMode.Velocity, offset = new Vector3(5, 0, 0) }, system.Object);
        Near(new Vector3(aboutX, aboutY, 0), After(Vector3.Zero, new Vector3(x, y, 0), 4).Rotation, 0.1f);
    }

    /// <summary>
    /// The low ten bits are spread from -1 to just under 1: 2048 leaves 0, which gives -1, and 1023
    /// / 512 - 1 is 0.998046875.
    /// </summary>
    [Theory]
    [InlineData(2048u, -1f)]
    [InlineData(1023u, 0.998046875f)]
    public void A_particle_s_own_number_comes_from_the_low_bits_of_its_seed(uint seed, float number) =>
        Assert.Equal(number, ParticleModifier.OwnNumber(new Particle { Seed = seed }));

    /// <summary>
    /// The wind of scale 2 reaches 2 to each side, and its edges count as outside. Force is read in
    /// steps of 0.25, so 1.125 gives 1 and 1.9 gives 1.75. The speed is 2 wherever there is force.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.5f, 0.5f, 2)]
    [InlineData(1.125f, 1, 2)]
    [InlineData(1.9f, 1.75f, 2)]
    [InlineData(2, 0, 0)]
    [InlineData(-2, 0, 0)]
    public void A_wind_is_calm_in_its_middle_and_outside_its_box(float x, float force, float speed)
    {
        var wind = new SceneObject("wind") { LocalScale = new Vector3(2) };
        var area = Put(new ParticleForceArea { forces = [wind], multipier = 2 }, system.Object);
        // The field is taken from the wind in this frame, so the wait has to come before the move.
        Wait(0.05);
        // The field stays where it was.
        wind.Position = new Vector3(50);
        Near(new Vector3(0, 0, force), area.GetForce(new Vector3(x, 0, 0)));
        Near(new Vector3(0, 0, speed), After(new Vector3(x, 0, 0), Vector3.Zero, 2).Velocity);
    }

    [Fact]
    public void Progress_is_born_along_the_covered_path()
    {
        // The path is 2 + 3 = 5 long. Distance 3.5 lies 1.5 up the second leg, and 9 is held at
        // the last point.
        SceneObject[] points = [new("a"), new("b") { Position = new Vector3(2, 0, 0) }, new("c") { Position = new Vector3(2, 3, 0) }];
        var progress = Put(new ParticleProgress { points = points, particleSys = system, value = 1 });
        Wait(0.05);
        Assert.Equal(250, system.Rate);
        Near(new Vector3(1, 0, 0), progress.GetPosition(1));
        Near(new Vector3(2, 1.5f, 0), progress.GetPosition(3.5f));
        Near(new Vector3(2, 3, 0), progress.GetPosition(9));
        progress.value = 0;
        // Just a newborn is moved to the path: at age 0.01 s it goes to the start, at 0.03 s it
        // stays where it is.
        Assert.Equal((Vector3.Zero, Vector3.One), (After(Vector3.One, Vector3.Zero, 3.99f).Position, After(Vector3.One, Vector3.Zero, 3.97f).Position));
    }

    [Fact]
    public void Sprites_ride_on_particles_and_the_spare_ones_shrink_away()
    {
        Sprite[] sprites = [Put(new Sprite()), Put(new Sprite())];
        Put(new FollowParticlePosition { particle = system, sprites = sprites });
        // Particle places are local to the system, so (1, 0, 0) becomes (1, 1, 0) for the sprite.
        system.Position = Vector3.UnitY;
        After(Vector3.UnitX, Vector3.Zero, 2);
        Assert.Equal((new Vector3(1, 1, 0), 0.5f, 0.005f), (sprites[0].Position, sprites[0].Object.LocalScale.X, sprites[0].Alpha));
        // A sprite without a particle is shrunk to almost nothing but keeps its alpha.
        Assert.Equal((0.0001f, 1), (sprites[1].Object.LocalScale.X, sprites[1].Alpha));
    }

    /// <summary>"+" plays forward, "-" in reverse, "." nothing; after enter, press, press again, release, click, leave.</summary>
    [Theory]
    [InlineData(PYXPlayParticleSystem.Trigger.OnClick, "....+.")]
    [InlineData(PYXPlayParticleSystem.Trigger.OnHover, "+....-")]
    [InlineData(PYXPlayParticleSystem.Trigger.OnPress, ".+.-..")]
    [InlineData(PYXPlayParticleSystem.Trigger.OnPressTrue, ".++...")]
    [InlineData(PYXPlayParticleSystem.Trigger.OnHoverFalse, ".....-")]
    public void A_widget_plays_its_particles_at_its_trigger(PYXPlayParticleSystem.Trigger trigger, string plays)
    {
        var widget = Put(new PYXPlayParticleSystem { trigger = trigger }, system.Object).Object;
        Wait(0.05);
        Action[] deeds =
        [
            () => Input.SendHover(widget, true), () => Input.SendPress(widget, true), () => Input.SendPress(widget, true),
            () => Input.SendPress(widget, false), () => Input.SendClick(widget), () => Input.SendHover(widget, false),
        ];
        Assert.Equal(plays, string.Concat(deeds.Select(deed =>
        {
            deed();
            var played = !system.IsPlaying ? '.' : system.Emits ? '+' : '-';
            // Stopping after each deed makes the next sign show what that deed alone started.
            system.Stop();
            return played;
        })));
    }

    private Particle After(Vector3 place, Vector3 velocity, float left)
    {
        system.Clear();
        system.Emit(1);
        // Overwrites the emitted particle, which is there to provide the slot. Seed 512 gives an
        // own number of 0, so differences between particles drop out of the expected values.
        system.Particles[0] = new Particle { Position = place, Velocity = velocity, StartLifetime = 4, RemainingLifetime = left, StartSize = 0.5f, Seed = 512 };
        Host.Step(0.1);
        return system.Particles[0];
    }
}
