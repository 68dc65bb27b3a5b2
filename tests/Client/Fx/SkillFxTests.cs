/*
 * Plays skill effects in a Host whose clock the tests step by hand, and checks when copies appear,
 * where they are and when they go. A test puts its tracks into the shared data with Show, starts
 * them with SkillFx.Play and the shared cast, lets frames pass with Run and then looks at what
 * Copies finds. xUnit builds a new instance for each case, so host, data and cast start fresh
 * every time.
 */
using System.Numerics;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Xunit;
using Motion = Runemarch.Client.Fx.Motion;

namespace Runemarch.Tests.Client.Fx;

public sealed class SkillFxTests : IDisposable
{
    private const double FrameLength = 0.02;

    /// <summary>
    /// The caster stands at x = 0, so these lie 1, 2 and 4 away from it; from the middle one, which
    /// the cast uses as its position, they lie 1, 0 and 2 away. The expected times and flights rest
    /// on these distances.
    /// </summary>
    private static readonly Vector3[] places = [new(-1, 1, 0), new(-2, 1, 0), new(-4, 1, 0)];

    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly SceneObject template = SceneObject.NewTemplate("spark");
    private readonly SkillFxData data = SceneObject.NewTemplate("0001").Add<SkillFxData>();
    private readonly SkillPrepareData cast = new()
    {
        caster = new HardPoints(new Vector3(0, 1, 0), null),
        targets = [.. places.Select(static place => new HardPoints(place, null))],
        position = places[1],
        positions = places,
        hurtPositions = places,
    };

    public SkillFxTests() => scope = host.Enter();

    public void Dispose()
    {
        host.Dispose();
        scope.Dispose();
    }

    /// <summary>
    /// Times are in seconds, with a delay and an increment of 0.2 each. By order the copies come at
    /// 0.2, 0.4 and 0.6; by distance from the caster at 0.2 + 0.2 × 1, 2 and 4, which gives 0.4,
    /// 0.6 and 1.
    /// </summary>
    public static TheoryData<Location, IncrementDelayType, double[]> Courses => new()
    {
        { Location.Target, IncrementDelayType.Default, [0.2, 0.4, 0.6] },
        { Location.Target, IncrementDelayType.DistanceFromCaster, [0.4, 0.6, 1] },
        { Location.GroundGrid, IncrementDelayType.DistanceFromGroundCenter, [0.2, 0.4, 0.6] },
        // Its own cell is left out without a pause.
        { Location.GroundGridExceptCenter, IncrementDelayType.Default, [0.2, 0.4] },
        { Location.DistanceToGroundCenter, IncrementDelayType.DistanceFromCaster, [0.2, 0.4, 0.6] },
        { Location.GroundCenter, IncrementDelayType.Default, [0.2] },
    };

    [Theory]
    [MemberData(nameof(Courses))]
    public void Copies_appear_one_after_the_other_or_like_a_wave(Location location, IncrementDelayType type, double[] times)
    {
        // The duration of 10 outlasts the 1.6 seconds watched, so the number of copies can't fall
        // while they are counted.
        Show(new EffectTrack { location = location, incrementDelayType = type, incrementDelay = 0.2f, delay = 0.2f, duration = 10 });
        SkillFx.Play(data, ConditionType.Start, cast);
        var seen = new List<double>();
        for (var frame = 1; frame <= 80; frame++)
        {
            host.Step(FrameLength);
            // Notes the time once for each new copy, so several that appear in one frame are all
            // recorded.
            while (seen.Count < Copies().Count)
                seen.Add(Math.Round(frame * FrameLength, 2));
        }
        // Each wait lasts until the next frame.
        Assert.Equal(times, seen.Select(static time => Math.Round(Math.Round(time / 0.2) * 0.2, 1)));
    }

    [Fact]
    public void A_copy_that_another_cast_shows_by_now_is_left_alone()
    {
        Show(new EffectTrack { location = Location.GroundCenter, motion = Motion.Move, duration = 1 });
        var first = SkillFx.Play(data, ConditionType.Start, cast);
        Run(0.2);
        var copy = Assert.Single(Copies());
        // Ends the cast in mid-flight; its copy is hidden but kept, and the second cast gets the
        // same object again.
        SkillFx.Stop(first, true);
        Run(0.3);
        Assert.Empty(Copies());

        data.start.effects[0].motion = Motion.Static;
        var second = SkillFx.Play(data, ConditionType.Start, cast);
        // 1.2 seconds have now passed since the first cast began, more than its duration of 1.
        Run(0.7);
        // The first cast's flight and its end would fall into this time.
        Assert.Same(copy, Assert.Single(Copies()));
        Assert.Equal((places[1].X, second), (copy.Position.X, first + 1));
        // The first cast no longer holds the copy, so a release in its name does nothing; the
        // forced release asks for no cast.
        SkillFx.ReleaseToPool(first, copy);
        Assert.Single(Copies());
        SkillFx.ForceReleaseToPool(copy);
        Assert.Empty(Copies());
    }

    [Fact]
    public void Effects_without_an_end_stay_until_their_cast_is_over()
    {
        // Each cast shows four copies: three on the targets without a duration, and one on the
        // caster that lasts 5 seconds.
        Show(new EffectTrack { location = Location.Target }, new EffectTrack { location = Location.Caster, duration = 5 });
        var over = false;
        // The condition is watched while frames pass; once it holds, all four copies of this cast
        // go, the timed one too.
        SkillFx.StopOnCondition(SkillFx.Play(data, ConditionType.Start, cast), () => over);
        var other = SkillFx.Play(data, ConditionType.Start, cast);
        Run(3);
        Assert.Equal(8, Copies().Count);
        over = true;
        Run(0.3);
        Assert.Equal(4, Copies().Count);
        // With false only the three endless copies go. The timed one stays, as just 3.6 of its 5
        // seconds are over.
        SkillFx.Stop(other, false);
        Run(0.3);
        Assert.Single(Copies());
    }

    [Fact]
    public void Flights_and_hops_arrive_and_go()
    {
        // With a duration of -1 the speed sets the time: distances 1, 2 and 4 at speed 4 take
        // 0.25, 0.5 and 1 second.
        Show(new EffectTrack { location = Location.Target, motion = Motion.Move, duration = -1, speed = 4 });
        SkillFx.Play(data, ConditionType.Start, cast);
        Run(0.3);
        var flying = Copies();
        Assert.Equal((3, -1), (flying.Count, flying[0].Position.X));
        // The farthest copy would be at -1.2 after 0.3 seconds; the range leaves room for frames
        // lost at the start.
        Assert.InRange(flying[2].Position.X, -1.3f, -1.05f);
        Assert.All(flying, static copy => Assert.Equal(8, copy.Position.Y));
        // At 0.8 seconds only the flight of 1 second is still under way; at 1.4 it has gone as
        // well.
        Run(0.5);
        Assert.Single(Copies());
        Run(0.6);
        Assert.Empty(Copies());

        Show(new EffectTrack { location = Location.GroundCenter, motion = Motion.Jump, duration = 0.6f, depth = Depth.MostBottom });
        SkillFx.Play(data, ConditionType.Start, cast);
        Run(0.35);
        var hop = Assert.Single(Copies());
        // About halfway through the hop its height shows in Z, with either sign allowed.
        Assert.InRange(MathF.Abs(hop.Position.Z), 0.4f, 0.5f);
        Run(0.35);
        // The hop ends exactly on the middle place in X, but at Y = 0 and not at the place's own
        // 1.
        Assert.Equal(new Vector3(-2, 0, 0), hop.Position);
    }

    [Fact]
    public void Tracks_are_shown_to_whom_they_concern()
    {
        cast.ownTeamID = 2;
        // The second track is disabled and must stay hidden in both casts, so the single copy at
        // the end can only come from the first track.
        Show(new EffectTrack { displayScope = DisplayScope.CasterTeam, duration = 9 }, new EffectTrack { Enabled = false, duration = 9 });
        SkillFx.Play(data, ConditionType.Start, cast);
        Run(0.1);
        Assert.Empty(Copies());
        ManagerReplay.Instance.ReplayMode = true;
        SkillFx.Play(data, ConditionType.Start, cast);
        Run(0.1);
        Assert.Single(Copies());
    }

    [Fact]
    public void Fast_mode_and_missing_effects_play_nothing()
    {
        // No effect data exists for this number, and Play answers with Nothing instead of
        // throwing.
        Assert.Equal(SkillFx.Nothing, SkillFx.Play(4711, ConditionType.Start, cast));
        ClientPrefs.ScreenQuality = 0;
        Assert.Equal(SkillFx.Nothing, SkillFx.Play(1, ConditionType.Start, cast));
        // Neither refused call has created the player, and the calls below must accept Nothing as
        // a cast.
        Assert.False(SkillFx.Exists);
        SkillFx.Stop(SkillFx.Nothing, true);
        Assert.Null(SkillFx.FindControlledTransform(SkillFx.Nothing, "fxline"));
    }

    /// <summary>
    /// Replaces the start condition as a whole, so tracks of an earlier call are no longer played
    /// by new casts.
    /// </summary>
    private void Show(params EffectTrack[] tracks)
    {
        foreach (var track in tracks)
        {
            SceneObject.NewTemplate("track").Add(track);
            track.template = template;
        }
        data.start = new Condition { effects = tracks };
    }

    private void Run(double seconds)
    {
        // Rounding keeps a quotient just under a whole number, as 0.3 / 0.02 may be, from losing a
        // frame.
        for (var left = (int)Math.Round(seconds / FrameLength); left > 0; left--)
            host.Step(FrameLength);
    }

    /// <summary>The copies that are seen now.</summary>
    private List<SceneObject> Copies() => host.FindObject("SkillFx") is { } player ? [.. player.Children.Where(static copy => copy.Active)] : [];
}
