using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Turning pages, and explanations of what is held.</summary>
public sealed class PageTests : IDisposable
{
    private readonly KitPage page = new();

    public void Dispose() => page.Dispose();

    [Fact]
    public void A_page_that_is_asked_for_slides_in_and_swipes_beyond_the_end_spring_back()
    {
        var turned = new List<int>();
        var view = AddPages(turned);
        page.Game.In(() => view.SetPage(2, 5));
        page.Game.In(() => view.GoNextPage(-1));
        Settle(view);
        Assert.Equal([2], turned);

        page.Game.In(() => view.GoPrevPage(0));
        Assert.Equal(UIPageView.MovementDirection.RightOut, view.Direction);
        Settle(view);
        Assert.Equal([2, 0], turned);

        var input = page.Game.Host.Input;
        var from = page.Game.Pixels(-200, 0);
        input.PointerDown(Input.LeftButton, from.X, from.Y);
        page.Game.Step();
        foreach (var way in (int[])[10, 100, 200])
        {
            input.PointerMoved(Input.LeftButton, from.X + way, from.Y);
            page.Game.Step();
        }
        // There is no page before the first one: the content comes half the way.
        Assert.InRange(view.Object.LocalPosition.X, 90, 100);
        Assert.Equal(1, view.Get<UiPanel>()!.Alpha);
        input.PointerUp(Input.LeftButton, from.X + 200, from.Y);
        Settle(view);
        Assert.Equal([2, 0], turned);
    }

    [Theory]
    [InlineData(0, 600, "Heavy, warm and\\nimpossible to argue with")]
    [InlineData(0, -600, "Heavy, warm and\\nimpossible to argue with")]
    [InlineData(-330, 0, "Heavy, warm and altogether impossible to argue with, even for towers")]
    public void An_explanation_stays_on_the_screen_for_as_long_as_its_widget_is_held(float x, float y, string text)
    {
        var tip = page.Add<PYXTooltip>("tooltip");
        var icon = page.Add<WeaponSmallHandler>("weaponSmall", x, y);
        page.Game.In(() => icon.Object.Add<PYXShowTooltip>().text = text);
        page.Game.Step(2);

        var place = page.Game.Pixels(x, y);
        page.Game.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        page.Game.Wait(1.5);

        Assert.True(page.Game.In(static () => PYXTooltip.isVisible));
        Assert.Equal(2, tip.text!.LineCount);
        foreach (var corner in tip.background!.WorldCorners)
        {
            Assert.InRange(corner.X * 640, -361, 361);
            Assert.InRange(corner.Y * 640, -641, 641);
        }
        page.Game.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
        page.Game.Wait(1);
        Assert.False(page.Game.In(static () => PYXTooltip.isVisible));
        Assert.True(tip.background.Alpha < 0.01f);
    }

    private UIPageView AddPages(List<int> turned) => page.Game.In(() =>
    {
        var window = new SceneObject("pages", page.Root) { Layer = Layers.UI };
        window.Add<UiPanel>().ClipRegion = new Vector4(0, 0, 600, 400);
        var ground = new SceneObject("ground", window) { Layer = Layers.UI };
        ground.Add<Widget>().SetSize(600, 400);
        ground.Add<Collider>();
        ground.Add<UIDragPageView>();
        var view = window.Add<UIPageView>();
        view.onPageChanged = turned.Add;
        return view;
    });

    private void Settle(UIPageView view) =>
        Assert.True(page.Game.WaitUntil(() => view.Direction == UIPageView.MovementDirection.None && view.Object.LocalPosition == Vector3.Zero));
}
