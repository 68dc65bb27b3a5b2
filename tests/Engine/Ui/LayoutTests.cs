/*
 * Checks the components that place widgets: a grid, anchors to a widget or to an object seen by
 * another camera, and position tweens. Each test builds its objects on a fresh stage and compares
 * local positions in pixels. Some changes take effect at the next step, while Reposition and
 * Refresh are called where the result is wanted at once.
 */
using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class LayoutTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_grid_leaves_no_gaps_for_sleeping_children()
    {
        var grid = stage.Add<Grid>("grid");
        (grid.cellWidth, grid.cellHeight, grid.maxPerLine) = (100, 50, 2);
        var cells = Enumerable.Range(0, 5).Select(i => stage.Add<Widget>("cell" + i, grid.Object).Object).ToArray();
        // The sleeping cell gives up its place: cells 2, 3 and 4 each move up by one, two to a
        // line.
        cells[1].Active = false;
        stage.Step();
        Assert.Equal([new(0, 0, 0), new(100, 0, 0), new(0, -50, 0), new(100, -50, 0)], Places());
        cells[0].Active = false;
        cells[1].Active = true;
        (grid.centered, grid.Enabled) = (true, false);
        // Switching the grid off and on makes it lay out its changed children at the next step.
        grid.Enabled = true;
        stage.Step();
        Assert.Equal([new(-50, 0, 0), new(50, 0, 0), new(-50, -50, 0), new(50, -50, 0)], Places());
        cells[4].Active = false;
        grid.Reposition();
        // Cell 3 is now alone on the second line and is centred there by itself, between the two
        // columns at -50 and 50.
        Assert.Equal(new Vector3(0, -50, 0), cells[3].LocalPosition);

        IEnumerable<Vector3> Places() => cells.Where(static c => c.Active).Select(static c => c.LocalPosition);
    }

    /// <summary>
    /// The board spans -80 to 260 across and 50 to 150 in height. In the first row the bar runs
    /// from -80 + 10 to 260 - 30, so it is 300 wide around 80. In the second the edges cross, at
    /// 150 and 0: the width stops at 2, and the middle stays at 75.
    /// </summary>
    [Theory]
    [InlineData(10, 20, -30, -40, "300 × 40 at 80, 90")]
    [InlineData(230, 0, -260, 0, "2 × 100 at 75, 100")]
    public void A_widget_hangs_from_the_edges_of_another(int left, int bottom, int right, int top, string expected)
    {
        var board = stage.Add<Widget>("board", x: 90, y: 100);
        board.SetSize(340, 100);
        var bar = stage.Add<Widget>("bar");
        var anchor = bar.Object.Add<Anchor>();
        anchor.Set(board.Object, left, bottom, right, top);
        anchor.Refresh();
        Assert.Equal(expected, $"{bar.Width} × {bar.Height} at {MathF.Round(bar.Object.LocalPosition.X)}, {MathF.Round(bar.Object.LocalPosition.Y)}");
    }

    [Fact]
    public void A_bar_follows_a_unit_seen_by_another_camera_and_stays_when_it_dies()
    {
        var eye = new SceneObject("board camera") { Position = new Vector3(0, 10, 0), Euler = new Vector3(90, 0, 0) }.Add<Camera>();
        (eye.HalfHeight, eye.Mask) = (5, 1 << 15);
        stage.Camera.Mask = 1 << 5;
        // The layer matches the mask of the board camera and not that of the stage's own. The zero
        // scale shows that the bar's size comes from the offsets alone.
        var unit = new SceneObject("unit") { Layer = 15, Position = new Vector3(1, 0, 2), LocalScale = Vector3.Zero };
        var bar = stage.Add<Widget>("bar");
        bar.Object.Add<Anchor>().Set(unit, -50, 0, 50, 10);
        stage.Step();
        // Ten world units fill the height of 1280.
        Assert.Equal((100, 10), (bar.Width, bar.Height));
        // That makes 128 pixels a unit, so 1 across and 2 along give 128 and 256; the 5 is half
        // the bar's height.
        Assert.Equal(new Vector3(128, 256 + 5, 0), Rounded(bar.Object.LocalPosition));
        unit.Destroy();
        stage.Step();
        Assert.Equal(new Vector3(128, 256 + 5, 0), Rounded(bar.Object.LocalPosition));
    }

    [Fact]
    public void Tween_components_write_their_ends_exactly_and_switch_themselves_off()
    {
        var moved = stage.Add<TweenPosition>("moved");
        (moved.from, moved.to, moved.duration, moved.delay) = (new(0, 0, 0), new(100, 0, 0), 0.5f, 0.2f);
        var ends = 0;
        moved.onFinished += () => ends++;
        stage.Run(12);
        // Twelve steps still fall within the delay, during which the start value holds.
        Assert.Equal(0, moved.Object.LocalPosition.X);
        stage.Run(15);
        Assert.InRange(moved.Object.LocalPosition.X, 40, 90);
        stage.Run(30);
        Assert.Equal((100, false, 1), (moved.Object.LocalPosition.X, moved.Enabled, ends));
        moved.PlayBackward();
        stage.Run(60);
        // Playing backward wakes the finished tween, and the handler added before is called a
        // second time.
        Assert.Equal((0, 2), (moved.Object.LocalPosition.X, ends));
    }

    private static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));
}
