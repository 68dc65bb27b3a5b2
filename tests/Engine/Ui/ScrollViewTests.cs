/*
 * Checks how a list is scrolled by amount, drag, momentum, spring, wheel and bar. The constructor
 * fills a clipped panel with rows and steps once, so that each test starts at the top. Scrolled
 * reads how far the panel has moved up, and the clip offset must be its exact opposite, or the
 * visible window would wander along with the rows.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

/// <summary>A list 200 × 400 with ten rows of 100, in its middle.</summary>
public sealed class ScrollViewTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly ScrollView view;
    private readonly UiPanel panel;

    public ScrollViewTests()
    {
        panel = stage.Add<UiPanel>("list", stage.Root);
        panel.Clipping = Clipping.Soft;
        panel.ClipRegion = new Vector4(0, 0, 200, 400);
        view = panel.Object.Add<ScrollView>();
        // Row 0 reaches from 100 to 200, level with the top of the window, and each further row
        // lies 100 lower.
        for (var i = 0; i < 10; i++)
            stage.AddButton("row" + i, 0, 150 - 100 * i, 200, 100, under: panel.Object);
        stage.Step();
    }

    public void Dispose() => stage.Dispose();

    private float Scrolled => panel.Object.LocalPosition.Y;

    /// <summary>
    /// Ten rows make 1000, of which 400 are visible, so the full amount is 600. Amounts outside 0
    /// to 1 stop at the ends.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.5f, 300)]
    [InlineData(1, 600)]
    [InlineData(1.233f, 600)]
    [InlineData(-2, 0)]
    public void A_drag_amount_shows_that_place(float amount, float expected)
    {
        view.SetDragAmount(0, amount, true);
        Assert.Equal(expected, Scrolled, 0.01f);
        Assert.Equal(-expected, panel.ClipOffset.Y, 0.01f);
    }

    [Fact]
    public void A_list_is_moved_wherever_it_is_held_and_comes_back_from_outside()
    {
        var clicks = 0;
        UIEventListener.Get(panel.Object.Find("row0")!).onClick += _ => clicks++;
        stage.Down(0, 100);
        stage.MoveTo(0, 110);
        stage.MoveTo(0, 160);
        // The first 10 pixels are used up by the drag threshold, which leaves 50 of the 60.
        Assert.Equal(50, Scrolled, 0.01f);
        // Back beyond the start, where it follows at half speed.
        stage.MoveTo(0, 110);
        stage.MoveTo(0, 90);
        stage.MoveTo(0, 70);
        // The pointer goes 40 beyond the start, which at half speed gives about -20.
        Assert.InRange(Scrolled, -35, -15);
        stage.Up(0, 70);
        stage.Run(120);
        Assert.Equal(0, Scrolled);
        // The gesture began on row 0 but became a drag, so the row hears no click until the plain
        // one below.
        Assert.Equal(0, clicks);
        stage.Click(0, 100);
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// Both rows run for three seconds in steps of different length and must travel equally far, so
    /// the slowing down can't depend on the frame rate.
    /// </summary>
    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void A_swipe_travels_as_far_as_its_momentum_says(int framesASecond)
    {
        view.Momentum = new Vector2(0, 0.05f);
        // The momentum is in world units, and 640 turns them into pixels.
        var expected = view.momentumAmount * ScrollView.TravelFactor * 0.05f * 640;
        stage.Run(3 * framesASecond, 1.0 / framesASecond);
        Assert.Equal(expected, Scrolled, 1f);
    }

    [Fact]
    public void A_spring_ends_exactly_on_its_target_and_says_so_once()
    {
        var ends = 0;
        view.SpringTo(new Vector3(0, 250, 0), 8, () => ends++);
        stage.Run(10);
        Assert.InRange(Scrolled, 100, 249);
        // Only the target of the running spring changes, so the callback given at its start still
        // has to come, and just once.
        view.SpringTarget = new Vector3(0, 200, 0);
        stage.Run(200);
        Assert.Equal((200, -200, 1), (Scrolled, panel.ClipOffset.Y, ends));
    }

    [Fact]
    public void Wheel_and_bar_move_the_list_and_content_that_fits_stands_still()
    {
        var bar = stage.Add<ScrollBar>("bar", x: 120);
        bar.vertical = true;
        bar.Object.Add<Widget>().SetSize(20, 400);
        bar.Object.Add<Collider>();
        bar.Foreground = stage.Add<Widget>("thumb", bar.Object);
        view.verticalScrollBar = bar;
        // Waking the panel again lets the view take up the bar that it was given after its start.
        panel.Object.Active = false;
        panel.Object.Active = true;
        view.UpdateScrollbars();
        Assert.Equal((0, 0.4f), (bar.Value, bar.Size));

        stage.MoveTo(0, 0);
        stage.Input.Scrolled(-2);
        stage.Run(100);
        // Two notches move the list by 200, which is a third of the 600 it can travel; the bar has
        // to show the same.
        Assert.Equal(200, Scrolled, 0.2f);
        Assert.Equal(1 / 3f, bar.Value, 0.01f);

        // Four rows remain, exactly the 400 that the window shows, so there is nothing to scroll
        // and the bar disappears.
        foreach (var row in panel.Object.Children.Skip(4))
            row.Active = false;
        view.ResetPosition();
        Assert.Equal(0, Scrolled);
        Assert.False(bar.Object.Active);
        stage.Input.Scrolled(-2);
        stage.Run(10);
        Assert.Equal(0, Scrolled);
    }
}
