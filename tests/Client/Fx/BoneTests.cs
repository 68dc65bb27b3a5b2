/*
 * Checks the effects that move or re-hang scene objects: FxSpring, FxParent, FxPositionConstraint
 * and FxUnparent. Each scene test builds a small tree of objects, wakes the component with Put and
 * lets a first stretch of time pass before it looks or changes the pose. That pause matters where
 * the component measures later movement against its starting pose.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class BoneTests : FxTest
{
    /// <summary>
    /// The share passes 1 on the way, 1.051 at half time, and times beyond 1 count as 1, so 3 gives
    /// exactly the end value.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(1 / 6f, 0.481f)]
    [InlineData(0.5f, 1.051f)]
    [InlineData(3, 1)]
    public void A_spring_overshoots_on_its_way(float time, float share) => Assert.Equal(share, FxSpring.Spring(0, 1, time), 0.001f);

    /// <summary>A figure that looks to the left is mirrored, and may lean.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(-1, 0)]
    [InlineData(-1, 30)]
    public void A_cape_lags_behind_and_comes_back_to_rest(float side, float lean)
    {
        var figure = new SceneObject("figure");
        var neck = new SceneObject("neck", figure) { LocalEuler = new Vector3(0, 0, lean) };
        var cape = new SceneObject("cape", neck) { LocalPosition = -Vector3.UnitY };
        Put(new FxSpring { bones = [cape], upAxis = Vector3.UnitZ }, figure);
        // One frame passes before the figure is mirrored, so the spring has to cope with a change
        // of side after its start.
        Wait(0.05);
        figure.LocalScale = new Vector3(side, 1, 1);
        Wait(1);
        // Taken from the neck after mirroring, so the expected direction already holds whatever
        // lean and side do to it.
        var rest = neck.ToWorldVector(-Vector3.UnitY);
        Near(rest, Hem());
        figure.Position += Vector3.UnitX;
        Host.Step(1 / 30.0);
        // The figure jumps one unit to the right, so within a single short frame the hem must
        // trail to the left by more than 0.2.
        Assert.True(Hem().X < rest.X - 0.2f);
        Wait(1);
        Near(rest, Hem());

        Vector3 Hem() => cape.ToWorldVector(-Vector3.UnitY);
    }

    [Fact]
    public void Parts_hang_on_the_first_waking_point_of_their_name_or_stand_free()
    {
        var unit = new SceneObject("unit") { Position = new Vector3(5, 0, 0) };
        // The sleeping hand comes first and is passed over. The one inside the arm wins over the
        // later hand directly under the unit, so the search goes down a branch before it moves to
        // the next.
        _ = new SceneObject("hand", unit) { Active = false };
        var hand = new SceneObject("hand", new SceneObject("arm", unit));
        _ = new SceneObject("hand", unit);
        var effect = new SceneObject("effect", unit);
        var (held, lost) = (new SceneObject("held", effect), new SceneObject("lost", effect));
        // No object is called tail, so lost ends without a parent, and its position counts in the
        // world: (1, 1, 1), without the unit's 5.
        Put(new FxParent { binds = [new() { hardpoint = "hand", obj = held }, new() { hardpoint = "tail", obj = lost, position = Vector3.One }] }, effect);
        Wait(0.05);
        Assert.Equal((hand, null, Vector3.One), (held.Parent, lost.Parent, lost.Position));
    }

    /// <summary>
    /// The hand turns by 90 degrees and grows from 2 to 4. Relative uses its full scale and turn,
    /// giving (0, 4). Local uses the growth of 4 / 2 = 2, turned only with RotationMode.Relative.
    /// World keeps the offset at (1, 0).
    /// </summary>
    [Theory]
    [InlineData(FxPositionConstraint.OffsetMode.Relative, FxPositionConstraint.RotationMode.None, 0, 4)]
    [InlineData(FxPositionConstraint.OffsetMode.Local, FxPositionConstraint.RotationMode.None, 2, 0)]
    [InlineData(FxPositionConstraint.OffsetMode.Local, FxPositionConstraint.RotationMode.Relative, 0, 2)]
    [InlineData(FxPositionConstraint.OffsetMode.World, FxPositionConstraint.RotationMode.Relative, 1, 0)]
    public void A_part_follows_a_point_that_turns_and_grows(FxPositionConstraint.OffsetMode offset, FxPositionConstraint.RotationMode turn, float x, float y)
    {
        var unit = new SceneObject("unit");
        var hand = new SceneObject("hand", unit) { LocalScale = new Vector3(2), Active = false };
        var part = new SceneObject("part", unit);
        Put(new FxPositionConstraint
        {
            binds = [new() { hardpoint = "hand", obj = part, offset = Vector3.UnitX, offsetMode = offset, rotationMode = turn, scaleMode = FxPositionConstraint.ScaleMode.Relative }],
        }, part);
        // The constraint needs this frame to take the starting scale of 2; the hand is inactive
        // and is followed all the same.
        Wait(0.05);
        (hand.Position, hand.LocalEuler, hand.LocalScale) = (Vector3.UnitZ, new Vector3(0, 0, 90), new Vector3(4));
        Wait(0.05);
        Near(new Vector3(x, y, 1), part.Position);
    }

    [Fact]
    public void What_is_let_go_stays_behind_and_goes_in_time()
    {
        var unit = new SceneObject("unit") { Position = Vector3.One };
        var mark = Put(new FxUnparent { unparentWait = 0.5f, destroyWait = 2 }, new SceneObject("mark", unit)).Object;
        Wait(0.4);
        Assert.Equal(unit, mark.Parent);
        Wait(1.5);
        Assert.Equal((null, Vector3.One, false), (mark.Parent, mark.Position, mark.IsDestroyed));
        // The clock now stands at 2.15 s. The mark is gone, so destroyWait runs from the start and
        // not from the letting go at 0.5 s, which would give 2.5 s.
        Wait(0.25);
        Assert.True(mark.IsDestroyed);
    }
}
