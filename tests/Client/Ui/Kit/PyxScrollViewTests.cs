/*
 * Tests a scroll view that shows long lists with a small set of reused cells. Each test calls
 * Reposition to prepare the cells, then SetContent with a count and a callback that fills a cell
 * for an index, and then moves the view. Fill records which entry each cell holds, and the helpers
 * combine that record with the cells' active state and position to tell what is on screen. The
 * constructor's window is 450 wide and 400 high, which gives two columns and four full rows of
 * 100.
 */
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Ui.Kit;

public sealed class PyxScrollViewTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly PyxScrollView view;

    /// <summary>What each cell shows.</summary>
    private readonly Dictionary<SceneObject, int> entries = [];
    /// <summary>
    /// Counts the calls of Fill; a test sets it to 0 to measure one movement.
    /// </summary>
    private int fills;

    public PyxScrollViewTests()
    {
        scope = host.Enter();
        view = new SceneObject("list").Add<PyxScrollView>();
        view.Panel.Clipping = Clipping.Soft;
        view.Panel.ClipSoftness = new Vector2(25, 0);
        view.Panel.ClipRegion = new Vector4(0, 0, 450, 400);
        view.cellHeight = 100;
        view.templateObject = new SceneObject("cell", view.Object);
    }

    public void Dispose()
    {
        host.Dispose();
        scope.Dispose();
    }

    [Fact]
    public void A_long_list_has_a_few_cells_that_follow_the_window()
    {
        // While cells are being prepared they have no entry yet, which the callback is told by
        // index -1.
        view.Reposition((cell, index) => Assert.Equal(-1, index));
        view.SetContent(100, Fill, false);
        // Ten cells are five rows of two: the four that fit and one to spare for scrolling. Names
        // count from 0.
        Assert.Equal((10, "svi09", "0-9"), (view.GetActualTransformCount(), view.GetActualTransform(9)!.Name, Shown()));

        fills = 0;
        Scroll(150);
        // Moving by 150 pushes one row out at the top. Its two cells are reused for 10 and 11, and
        // the other eight are not filled again.
        Assert.Equal(("2-11", 2), (Shown(), fills));
        view.SetDragAmount(0, 1, true);
        Assert.Equal("90-99", Shown());
        view.SetDragAmount(0, 0, false);
        Assert.Equal("0-9", Shown());
    }

    [Fact]
    public void Short_content_hides_the_other_cells()
    {
        view.Reposition(null);
        view.SetContent(3, Fill, false);
        Assert.Equal("0-2", Shown());
        // Entry 2 starts the second row: the first row's centre is 50 below the top edge at 200,
        // so the second lies at 50.
        Assert.Equal(new Vector3(-100, 50, 0), Cells().Single(cell => entries[cell] == 2).LocalPosition);

        view.SetContent(0, Fill, false);
        Assert.Equal("", Shown());
    }

    [Fact]
    public void Content_that_became_shorter_springs_back_into_the_window()
    {
        view.Reposition(null);
        view.SetContent(100, Fill, false);
        Scroll(1000);

        // Twelve entries make six rows, 600 high, so the furthest offset for a window of 400 is
        // 200. The kept position of 1000 lies far beyond it, yet the last entries are shown at
        // once, and the steps bring the offset back.
        view.SetContent(12, Fill, keepPostiton: true);
        Assert.Equal("2-11", Shown());
        for (var i = 0; i < 100; i++)
            host.Step(0.05);

        Assert.Equal(-200, view.Panel.ClipOffset.Y, 0.5f);
    }

    [Fact]
    public void An_entry_that_fails_leaves_out_its_own_cell_only()
    {
        view.Reposition(null);
        view.SetContent(6, (cell, index) =>
        {
            // Filled before it throws, so that entry 2 is on record and is missing below only
            // because its cell is inactive.
            Fill(cell, index);
            if (index == 2)
                throw new InvalidOperationException();
        }, false);

        Assert.Equal([0, 1, 3, 4, 5], Visible());
    }

    [Fact]
    public void An_endless_list_comes_round()
    {
        view.looping = true;
        view.Reposition(null);
        view.SetContent(7, Fill, false);
        // Eight places are in view for seven entries, so the last place shows entry 0 again.
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 0], Visible());

        // 35 rows of two are 70 entries, ten full rounds of seven, which ends where it began.
        for (var i = 0; i < 35; i++)
            Scroll(100);
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 0], Visible());
        // 36 rows back are 72 entries, two more than ten rounds, so the window starts two before
        // 0, at 5.
        for (var i = 0; i < 36; i++)
            Scroll(-100);
        Assert.Equal([5, 6, 0, 1, 2, 3, 4, 5], Visible());
    }

    [Theory]
    [InlineData(130, 1)]
    [InlineData(180, 2)]
    [InlineData(99999, 46)]
    public void A_drag_ends_on_a_line(float way, int line)
    {
        var aligned = -1;
        view.alignThreshold = 0.5f;
        view.onItemAligned = (_, index) => aligned = index;
        view.Reposition(null);
        view.SetContent(100, Fill, false);
        Scroll(way);

        // Moving the view by code is no drag, so the end of one is announced by hand.
        view.onDragFinished!();
        for (var i = 0; i < 200; i++)
            host.Step(0.05);

        // The index reported is the first entry of the line, hence twice the line.
        Assert.Equal((line * 2, -line * 100f), (aligned, view.Panel.ClipOffset.Y));
    }

    /// <summary>Scrolls, jumps, grows and shrinks at random: every place in the window shows its entry, and none shows two.</summary>
    [Theory]
    [InlineData(ScrollView.Movement.Vertical, false)]
    [InlineData(ScrollView.Movement.Vertical, true)]
    [InlineData(ScrollView.Movement.Horizontal, false)]
    [InlineData(ScrollView.Movement.Horizontal, true)]
    public void Whatever_happens_each_place_shows_its_entry(ScrollView.Movement movement, bool looping)
    {
        // The fixed seed repeats the same moves in each run, so a step named in a failure can be
        // found again.
        var random = new Random(7);
        (view.movement, view.looping, view.Panel.PadBySoftness, view.Panel.ClipSoftness) = (movement, looping, true, new Vector2(20, 20));
        view.Reposition(null);
        for (var (step, count) = (0, 0); step < 2000; step++)
        {
            // One move in four goes up to 1500 either way, past many lines; the others stay within
            // 80, less than a line.
            var way = (float)(random.NextDouble() - 0.5) * (random.Next(4) == 0 ? 3000 : 160);
            // The first step always sets content; afterwards nine choices in twelve are moves.
            switch (step == 0 ? 0 : random.Next(12))
            {
                case 0:
                    count = random.Next(random.Next(2) == 0 ? 15 : 200);
                    view.SetContent(count, Fill, random.Next(2) == 0);
                    break;
                case 1:
                    view.SetDragAmount((float)random.NextDouble(), (float)random.NextDouble(), random.Next(2) == 0);
                    break;
                case 2:
                    host.Step(0.05);
                    break;
                default:
                    view.MoveRelative(movement == ScrollView.Movement.Vertical ? new Vector2(0, way) : new Vector2(way, 0));
                    break;
            }
            CheckWindow(count, $"step {step}, {count} entries, offset {view.Panel.ClipOffset}");
        }
    }

    /// <summary>
    /// Works out from the offset alone which entries belong in the window and compares them, in
    /// order, with the cells found there. The text in when names the failing step.
    /// </summary>
    private void CheckWindow(int count, string when)
    {
        var isVertical = view.movement == ScrollView.Movement.Vertical;
        var (pitch, across, reach, first) = isVertical ? (100, 2, 200, -130) : (200, 3, 225, -105);
        var middle = isVertical ? -view.Panel.ClipOffset.Y : view.Panel.ClipOffset.X;
        var shown = Cells()
            .Select(cell => (Entry: entries[cell], Along: isVertical ? -cell.LocalPosition.Y : cell.LocalPosition.X, Across: isVertical ? cell.LocalPosition.X : -cell.LocalPosition.Y))
            .Where(cell => IsSeen(cell.Along)).OrderBy(static cell => cell.Along).ThenBy(static cell => cell.Across).ToArray();
        // Starts one line before the first that could be seen, and the nine lines taken from there
        // reach past the far edge. At vertical offset 0 this is floor(-0.7) - 1 = -2.
        var line = (int)MathF.Floor((middle - reach - first) / pitch) - 1;
        // Rounding down, not towards zero, keeps negative places in their own line: place -1 of
        // two columns is in line -1.
        var places = Enumerable.Range(line * across, 9 * across).Where(entry => IsSeen(first + MathF.Floor((float)entry / across) * pitch));
        if (!view.looping)
            Assert.True(places.Where(entry => entry >= 0 && entry < count).SequenceEqual(shown.Select(static cell => cell.Entry)), when);
        else if (count > 0)
            Assert.True(places.Select((_, i) => (shown[0].Entry + i) % count).SequenceEqual(shown.Select(static cell => cell.Entry)), when);

        // A cell counts as seen when it overlaps the window by more than 1, which leaves out cells
        // that merely touch the edge.
        bool IsSeen(float along) => MathF.Abs(along - middle) < reach + pitch / 2f - 1;
    }

    private void Fill(SceneObject cell, int index)
    {
        entries[cell] = index;
        fills++;
    }

    private void Scroll(float way) => view.MoveRelative(new Vector2(0, way));

    private IEnumerable<SceneObject> Cells() =>
        Enumerable.Range(0, view.GetActualTransformCount()).Select(i => view.GetActualTransform(i)!).Where(cell => cell.Active);

    /// <summary>
    /// Gives the lowest and highest entry of the active cells, including those outside the window;
    /// a gap between them does not show.
    /// </summary>
    private string Shown()
    {
        var shown = Cells().Select(cell => entries[cell]).Order().ToArray();
        return shown.Length == 0 ? "" : $"{shown[0]}-{shown[^1]}";
    }

    /// <summary>The entries inside the window, from top to bottom.</summary>
    private int[] Visible() =>
    [
        .. Cells()
            .Select(cell => (Entry: entries[cell], Place: cell.LocalPosition - new Vector3(view.Panel.ClipOffset, 0)))
            .Where(cell => MathF.Abs(cell.Place.Y) < 190)
            .OrderByDescending(cell => MathF.Round(cell.Place.Y)).ThenBy(cell => cell.Place.X)
            .Select(cell => cell.Entry),
    ];
}
