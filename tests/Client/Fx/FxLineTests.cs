/*
 * Follows one FxLine through fading in, swapping its ends, tracking an object and fading out. The
 * steps build on each other: positions and opacity carry over, so their order matters. Bow reads
 * the height of the middle point to tell on which side the line bends.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class FxLineTests
{
    [Fact]
    public void A_line_bows_to_one_side_whichever_end_is_which_and_follows_what_lives()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("line");
        var renderer = thing.Add<LineRenderer>();
        var line = thing.Add<FxLine>();
        line.SetFlattenHeight(8);
        line.SetBeginPosition(Vector3.Zero);
        line.SetEndPosition(new Vector3(4, 1, 0));
        // The number is a speed: 5 a second gives 0.5 after 0.1 s. The next 0.2 s would bring 1.5,
        // which is held at 1.
        line.FadeIn(5);
        host.Step(0.1);
        Assert.Equal((0.5f, 5), (renderer.StartColor.A, renderer.PointCount));
        Assert.True(Bow(renderer) > 0.5f);

        line.SetBeginPosition(new Vector3(4, 1, 0));
        line.SetEndPosition(Vector3.Zero);
        host.Step(0.2);
        Assert.Equal(1, renderer.StartColor.A);
        Assert.True(Bow(renderer) > 0.5f);

        var end = new SceneObject("unit") { Position = new Vector3(4, 0, 9) };
        // Null leaves the begin where it was set last, at x 4, which is why the points share that
        // x.
        line.SetTransform(null, end);
        host.Step(0.1);
        // Both ends in one column: straight.
        Assert.Equal([4, 4, 4, 4, 4], renderer.Points.ToArray().Select(static point => point.X));
        end.Destroy();
        line.FadeOut(20);
        host.Step(0.1);
        Assert.Equal(0, renderer.StartColor.A);
        Assert.True(Bow(renderer) > 0.5f);
    }

    /// <summary>
    /// Index 2 is the middle of the five points.
    /// </summary>
    private static float Bow(LineRenderer renderer) => renderer.Points[2].Z;
}
