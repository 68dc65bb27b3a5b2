using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A rune that is dragged out of a page that can be turned, onto a place for it.</summary>
public sealed class DragTests : IDisposable
{
    private readonly KitPage page = new();
    private readonly RuneListHandler cell;
    private readonly UIPageView pages;
    private readonly UIDragDropContainer slot;
    private readonly List<string> happened = [];

    public DragTests()
    {
        var window = page.Game.In(() => new SceneObject("pages", page.Root) { Layer = Layers.UI });
        pages = page.Game.In(() =>
        {
            var panel = window.Add<UiPanel>();
            panel.ClipRegion = new Vector4(0, 0, 600, 400);
            panel.ClipSoftness = Vector2.Zero;
            return window.Add<UIPageView>();
        });
        cell = page.Add<RuneListHandler>("rune", under: window);
        slot = page.Game.In(() => UIDragDropContainer.Get(page.Add<WeaponSmallHandler>("weaponSmall", 0, 450)));
        var shared = page.Add<RuneListHandler>("rune");
        page.Game.In(() =>
        {
            cell.Object.Add<UIDragDropRune>();
            cell.SetRuneID(RuneID, 3, EnumRuneDisplayMode.Normal, eShowType.EQUIP);
            var root = new SceneObject("drag", page.Root) { Layer = Layers.UI };
            root.Add<UiPanel>().Depth = 50;
            root.Add<DragRoot>();
            shared.Object.SetParent(root);
            shared.SetActive(false);
            pages.onPageChanged = index => happened.Add($"page {index}");
            pages.SetPage(2, 1);
            slot.parameter = 4;
            slot.onDropped = go => happened.Add($"rune {go.Get<RuneListHandler>()!.RuneID} on {UIDragDropContainer.current!.parameter}");
        });
        happened.Clear();
        page.Game.Step(2);
    }

    private int RuneID => page.Game.In(static () => RunesDataPacket.Instance.DataList.First(static row => row.id > 0).id);

    public void Dispose() => page.Dispose();

    [Theory]
    [InlineData(0, 450, "rune on slot")]
    [InlineData(-400, 60, "page 2")]
    [InlineData(400, -60, "page 0")]
    [InlineData(-120, 20, "")]
    [InlineData(150, 450, "")]
    [InlineData(10, 6, "")]
    public void The_way_of_the_finger_tells_a_page_from_an_item(float x, float y, string expected)
    {
        page.Game.Drag(page.Game.Pixels(0, 0), page.Game.Pixels(x, y), 20);
        page.Game.Wait(1);

        Assert.Equal(expected.Length == 0 ? [] : [expected.Replace("rune on slot", $"rune {RuneID} on 4")], happened);
        Assert.Equal(3, cell.RuneCount);
        Assert.Empty(page.Game.In(static () => UIDragDropItem.draggedItems));
        Assert.Equal(Vector3.Zero, pages.Object.LocalPosition);
    }

    [Fact]
    public void Held_still_an_item_comes_along_and_a_container_may_refuse_it()
    {
        var (from, to) = (page.Game.Pixels(0, 0), page.Game.Pixels(0, 450));
        Assert.Equal(2, Hold());
        Assert.Single(happened);

        page.Game.In(() => UIDragDropContainer.Get(pages).onDragged = static go => go.Get<UIDragDropItem>()!.StopDragging(null));
        Assert.Equal(3, Hold());
        Assert.Single(happened);
        Assert.Equal(3, cell.RuneCount);

        int Hold()
        {
            var input = page.Game.Host.Input;
            input.PointerDown(Input.LeftButton, from.X, from.Y);
            page.Game.Wait(1);
            input.PointerMoved(Input.LeftButton, to.X, to.Y);
            page.Game.Step(2);
            var left = cell.RuneCount;
            input.PointerUp(Input.LeftButton, to.X, to.Y);
            page.Game.Step(2);
            return left;
        }
    }
}
