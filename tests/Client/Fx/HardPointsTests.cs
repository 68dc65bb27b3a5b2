/*
 * Checks how HardPoints looks up body parts by name below a root, and how SkillFxUtility turns two
 * points into a direction and a rotation. The first test changes the scene between lookups, so a
 * remembered answer has to give way when its object sleeps or is destroyed.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class HardPointsTests
{
    [Fact]
    public void Body_parts_are_found_followed_and_replaced()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var root = new SceneObject("root");
        var body = new HardPoints(new Vector3(1, 2, 3), root);
        Assert.Equal(new Vector3(1, 2, 3), body.GetPosition(HardPointLocation.Head));

        var figure = new SceneObject("figure", root);
        var head = new SceneObject("HP_head", figure) { LocalPosition = Vector3.UnitY };
        root.Position = Vector3.UnitX;
        // The earlier miss must not be remembered. The place is worked out at the call: root (1,
        // 0, 0) plus head (0, 1, 0).
        Assert.Equal(new Vector3(1, 1, 0), body.GetPosition(HardPointLocation.Head));

        figure.Active = false;
        var other = new SceneObject("HP_head", root);
        Assert.Same(other, body.GetTransform(HardPointLocation.Head));
        root.Destroy();
        Assert.Equal(new Vector3(1, 2, 3), body.GetPosition(HardPointLocation.Root));
    }

    /// <summary>
    /// The heights 1 and 7 play no part. Angles grow from negative z toward negative x, so (-5, -5)
    /// gives 45. For equal points the direction is Bottom, yet the angle is 0.
    /// </summary>
    [Theory]
    [InlineData(0, -5, Direction.Top, 0)]
    [InlineData(-5, -5, Direction.TopRight, 45)]
    [InlineData(-5, 0, Direction.Right, 90)]
    [InlineData(0, 5, Direction.Bottom, 180)]
    [InlineData(5, 0, Direction.Left, 270)]
    [InlineData(0, 0, Direction.Bottom, 0)]
    public void Pictures_turn_their_top_toward_a_point(float x, float z, Direction direction, float angle)
    {
        var to = new Vector3(x, 7, z);
        Assert.Equal(direction, SkillFxUtility.GetDirection(Vector3.UnitY, to));
        var turn = SkillFxUtility.GetRotation(Vector3.UnitY, to);
        // A quaternion and its negative are the same turn, as can happen for 270 and -90 degrees,
        // hence the absolute value. The bound allows about 1.6 degrees.
        Assert.True(MathF.Abs(Quaternion.Dot(turn, Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * Angles.ToRadians))) > 0.9999f);
    }
}
