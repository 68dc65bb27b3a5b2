/*
 * Covers easing formulas, tweens, sequences, shakes and curves. Tweens are started on an object or
 * through host.Tweens and move only when the host is stepped, so each test picks its steps to land
 * on a moment whose value can be worked out by hand. Completion callbacks are counted or noted, to
 * tell a tween that finished from one that was merely stopped.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Tweens;

public sealed class TweenTests
{
    private static readonly Ease[] eases = Enum.GetValues<Ease>();

    [Fact]
    public void Every_easing_starts_at_0_and_ends_at_1()
    {
        foreach (var ease in eases)
        {
            Assert.Equal(0, Easing.Evaluate(ease, 0f));
            Assert.Equal(1, Easing.Evaluate(ease, 1f));
            // An easing made of two halves could break at 0.5. The two samples are only 0.0002
            // apart, so a difference of 0.05 would be a jump and not a slope.
            var (before, after) = (Easing.Evaluate(ease, 0.4999f), Easing.Evaluate(ease, 0.5001f));
            Assert.True(MathF.Abs(before - after) < 0.05f, $"{ease} jumps in the middle");
        }
    }

    /// <summary>
    /// OutQuad at 0.5 is 1 - 0.5² = 0.75, and InOutCubic at 0.25 is 4 · 0.25³ = 0.0625. InBack is
    /// negative because it first swings back behind its start.
    /// </summary>
    [Theory]
    [InlineData(Ease.OutQuad, 0.5f, 0.75f)]
    [InlineData(Ease.InBack, 0.5f, -0.0876975f)]
    [InlineData(Ease.OutBounce, 0.5f, 0.765625f)]
    [InlineData(Ease.InElastic, 0.5f, -0.015625f)]
    [InlineData(Ease.InOutCubic, 0.25f, 0.0625f)]
    public void Easings_follow_their_formula(Ease ease, float x, float expected) => Assert.Equal(expected, Easing.Evaluate(ease, x), 4);

    [Fact]
    public void A_tween_reads_its_start_after_the_delay_and_ends_exactly_once()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("a");
        var ends = 0;
        thing.MoveLocalTo(new Vector3(10, 0, 0), 0.2f).SetDelay(0.1f).SetEase(Ease.Linear).OnComplete(() => ends++);
        host.Step(0.05);
        // Moved during the delay, so the tween has to start from 5. After 0.2 s in all it is 0.1 s
        // into its 0.2 s, halfway from 5 to 10: 7.5. A start read at creation would give 5.
        thing.LocalPosition = new Vector3(5, 0, 0);
        host.Step(0.15);
        Assert.Equal(7.5f, thing.LocalPosition.X, 3);
        host.Step(0.2);
        Assert.Equal((10, 1), (thing.LocalPosition.X, ends));
        // A further step after the end shows that the callback doesn't run again.
        host.Step(0.2);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Tweens_are_found_by_target_component_or_equal_number()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("a");
        var (value, ended) = (0f, false);
        host.Tweens.Value(null, () => value, v => value = v, 5, 1).SetId(1234).OnComplete(() => ended = true);
        // Each 1234 is boxed separately when passed as an object, so ids have to be compared by
        // equality and not by reference.
        Assert.True(host.Tweens.IsRunning(1234));
        Assert.Equal(1, host.Tweens.Complete(1234));
        Assert.Equal((5f, true), (value, ended));
        var label = thing.Add<Label>();
        host.Tweens.Value(null, () => value, v => value = v, 6, 1).SetId(label);
        // The tuple is filled from left to right, so value is read after Complete has set it to 6.
        Assert.Equal((1, 6f), (host.Tweens.Complete(label), value));
        thing.ScaleTo(2, 1);
        var endless = thing.ScaleTo(3, 1).SetLoops(-1, true);
        host.Step(0.5);
        // A tween with endless loops has no end to jump to: it is removed with the others but
        // doesn't count as complete.
        host.Tweens.Complete(thing);
        Assert.False(host.Tweens.IsRunning(thing));
        Assert.False(endless.IsComplete);
    }

    [Fact]
    public void Whoever_waits_as_long_as_a_tween_finds_it_finished()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var watcher = new SceneObject("a").Add<Watcher>();
        watcher.Object.MoveLocalTo(0, 8, 0.5f);
        host.Step(0.25);
        host.Step(0.25);
        // The hook of the first frame still sees 0. In the second, when 0.5 s have passed, it must
        // already see the final 8 and not a value on the way.
        Assert.Equal([0, 8], watcher.Seen);
    }

    private sealed class Watcher : Component
    {
        public List<float> Seen { get; } = [];

        protected override void OnFrame() => Seen.Add(Object.LocalPosition.X);
    }

    [Fact]
    public void Loops_go_back_and_forth_and_one_kind_can_be_stopped_alone()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("a");
        var ended = false;
        thing.MoveLocalTo(0, 8, 0.2f).SetEase(Ease.Linear).SetLoops(2, backAndForth: true).OnComplete(() => ended = true);
        thing.ScaleTo(2, 0.2f);
        host.Step(0.25);
        // One way takes 0.2 s, so after 0.25 s the object is a quarter of the way back: 8 · 0.75 =
        // 6. After both loops it rests at its start, 0, and only then is the callback called.
        Assert.Equal(6, thing.LocalPosition.X, 3);
        host.Step(0.25);
        Assert.Equal((0, true), (thing.LocalPosition.X, ended));

        thing.MoveLocalTo(0, 8, 0.2f);
        thing.ScaleTo(5, 0.2f);
        // Stops one tween and returns 1; the scale, a different kind on the same target, runs on
        // to 5.
        Assert.Equal(1, host.Tweens.Stop(thing, TweenKind.Move));
        host.Step(0.25);
        Assert.Equal((0, 5), (thing.LocalPosition.X, thing.LocalScale.X));
    }

    [Fact]
    public void A_destroyed_target_ends_its_tween_without_a_word()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("a");
        var ended = false;
        thing.ScaleTo(2, 0.1f).OnComplete(() => ended = true);
        thing.Destroy();
        // Far beyond the 0.1 s of the tween: with its target destroyed it ends without reporting
        // completion.
        host.Step(1);
        Assert.False(ended);
    }

    [Fact]
    public void A_sequence_runs_its_entries_at_their_times_and_completes_what_is_left()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var heard = new List<string>();
        var a = new SceneObject("a");
        var sequence = host.Tweens.Sequence();
        // Append and its relatives put entries one behind the other: the move from 0 to 0.5 s,
        // "there" at 0.5 s, a pause, "end" at 1 s. InsertCallback names its own time and adds
        // nothing to that chain.
        sequence.Append(a.MoveLocalTo(0, 10, 0.5f).SetEase(Ease.Linear)).AppendCallback(() => heard.Add("there"))
            .AppendInterval(0.5f).AppendCallback(() => heard.Add("end"));
        sequence.InsertCallback(0.25f, () => heard.Add("half"));
        host.Step(0.25);
        Assert.Equal(5, a.LocalPosition.X, 3);
        // The entry belongs to the sequence, not to its target.
        host.Tweens.Stop(a);
        host.Step(0.25);
        Assert.Equal(["half", "there"], heard);
        // Only 0.5 s have passed, so "end" is still due; Complete runs it without repeating the
        // two already heard.
        sequence.Complete();
        Assert.Equal(["half", "there", "end"], heard);

        heard.Clear();
        // Inserted in reverse, and one step passes both times: they must run by time, not by
        // insertion. The second step shows that neither runs twice.
        host.Tweens.Sequence().InsertCallback(0.2f, () => heard.Add("second")).InsertCallback(0.1f, () => heard.Add("first"));
        host.Step(1);
        host.Step(1);
        Assert.Equal(["first", "second"], heard);
    }

    [Fact]
    public void Shakes_and_punches_end_where_they_began()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("a") { LocalPosition = new Vector3(1, 2, 3) };
        thing.ShakePosition(0.5f, new Vector3(10, 10, 0));
        var furthest = 0f;
        // 20 steps of 0.02 s make 0.4 s, so the shake of 0.5 s is still running while the distance
        // is measured.
        for (var i = 0; i < 20; i++)
        {
            host.Step(0.02);
            furthest = Math.Max(furthest, Vector3.Distance(thing.LocalPosition, new Vector3(1, 2, 3)));
        }
        // The offset as a whole stays within 10. If x and y could each reach 10 on their own, it
        // might grow to about 14.1.
        Assert.InRange(furthest, 2, 10.01f);
        thing.PunchScale(new Vector3(1), 0.3f);
        host.Step(1);
        host.Step(1);
        // Compared exactly, so the end has to restore the starting values and not just come close
        // to them.
        Assert.Equal((new Vector3(1, 2, 3), Vector3.One), (thing.LocalPosition, thing.LocalScale));
    }

    [Fact]
    public void Flat_keys_make_a_smooth_step()
    {
        var curve = Curve.Flat((0, 0), (1, 1));
        // With flat tangents the curve is 3x² - 2x³, at 0.3 that is 0.27 - 0.054 = 0.216. Outside
        // its keys it holds the nearest end value.
        Assert.Equal(3 * 0.09f - 2 * 0.027f, curve.Evaluate(0.3f), 4);
        Assert.Equal((0, 1), (curve.Evaluate(-1), curve.Evaluate(2)));
        Assert.Equal(0.5f, Curve.Line(0, 0, 1, 1).Evaluate(0.5f), 4);
        // An infinite tangent holds 3 up to the next key instead of blending towards 5. In the
        // loop, 1.9 and -0.1 both fall on 0.9, so negative times wrap forward too.
        var steps = new Curve(new CurveKey(0, 3, 0, float.PositiveInfinity), new CurveKey(1, 5)) { Loops = true };
        Assert.Equal((3, 3, 3), (steps.Evaluate(0.9f), steps.Evaluate(1.9f), steps.Evaluate(-0.1f)));
    }
}
