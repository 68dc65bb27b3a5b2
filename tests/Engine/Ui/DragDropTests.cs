/*
 * Plays drags of an item between two containers and checks which callbacks are heard and where the
 * item ends up. The constructor gives a bag and a slot handlers that write into one shared list;
 * AddItem puts an item into the bag, and Drag performs the whole gesture. The list is cleared
 * between gestures, and an item starts each drag from where the last one left it.
 */
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class DragDropTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly List<string> heard = [];
    private readonly Widget bag;
    private readonly Widget slot;

    public DragDropTests()
    {
        bag = stage.AddButton("bag", -200, 0, 200, 200);
        slot = stage.AddButton("slot", 200, 0, 200, 200);
        foreach (var place in new[] { bag, slot })
        {
            var container = UIDragDropContainer.Get(place);
            container.parameter = place.Name;
            // Both handlers read UIDragDropContainer.current, so it must be set while they run.
            container.onDragged = go => heard.Add($"{go.Name} from {UIDragDropContainer.current!.parameter}");
            container.onDropped = go => heard.Add($"{go.Name} on {UIDragDropContainer.current!.parameter}");
        }
        stage.Add<DragRoot>("drag root");
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void An_item_moves_to_the_container_it_is_dropped_on_or_home()
    {
        var item = AddItem("sword", UIDragDropItem.Restriction.None);
        Drag(item, 210, 20);
        Assert.Equal(["sword from bag", "sword on slot"], heard);
        Assert.Same(slot.Object, item.Object.Parent);
        Assert.Equal((10, 20), (MathF.Round(item.Object.LocalPosition.X), MathF.Round(item.Object.LocalPosition.Y)));

        heard.Clear();
        // No container lies at 0, 500, so no drop is heard and the item stays a child of the slot.
        Drag(item, 0, 500);
        Assert.Equal(["sword from slot"], heard);
        Assert.Same(slot.Object, item.Object.Parent);
        Assert.Empty(UIDragDropItem.draggedItems);
        Assert.Null(UIDragDropContainer.current);
    }

    [Fact]
    public void A_held_item_starts_without_moving_unless_something_opened_over_it()
    {
        var item = AddItem("sword", UIDragDropItem.Restriction.PressAndHold);
        stage.Down(-200, 0);
        stage.Run(20, 0.1);
        Assert.True(item.dragging);
        stage.Up(-200, 0);
        Assert.False(item.dragging);
        Assert.Equal(["sword from bag", "sword on bag"], heard);

        heard.Clear();
        stage.Down(-200, 0);
        stage.Step(0.5);
        // Covers the whole screen before the hold has become a drag, so the item beneath must not
        // start.
        var popup = stage.AddButton("popup", 0, 0, 720, 1280, depth: 50);
        stage.Run(20, 0.1);
        stage.Up(-200, 0);
        Assert.Empty(heard);
        popup.Object.Destroy();

        item.interactable = false;
        stage.Down(-200, 0);
        stage.Run(20, 0.1);
        stage.Up(-200, 0);
        Assert.Empty(heard);
    }

    [Fact]
    public void A_container_can_refuse_a_drag()
    {
        var item = AddItem("sword", UIDragDropItem.Restriction.None);
        // Replaces the constructor's handler, which would have written the start; the list stays
        // empty only if the slot hears no drop either.
        UIDragDropContainer.Get(bag).onDragged = go => go.Get<UIDragDropItem>()!.StopDragging(null);
        Drag(item, 200, 0);
        Assert.Empty(heard);
        Assert.Same(bag.Object, item.Object.Parent);
        Assert.True(item.Get<Collider>()!.Enabled);
    }

    [Fact]
    public void A_second_press_ends_the_first_drag()
    {
        var first = AddItem("sword", UIDragDropItem.Restriction.None);
        var second = AddItem("bow", UIDragDropItem.Restriction.None);
        second.Object.LocalPosition = new(60, 60, 0);
        // Here 360, 640 is the middle of the screen, so this presses the sword at -200, 0; the bow
        // is pressed at -140, 60.
        stage.Input.PointerDown(0, 160, 640);
        stage.Input.PointerMoved(0, 300, 640);
        stage.Step();
        Assert.True(first.dragging);
        stage.Input.PointerDown(1, 220, 700);
        stage.Step();
        Assert.Equal((false, true), (first.dragging, second.pressed));
        Assert.Equal(["sword from bag"], heard);
    }

    private UIDragDropItem AddItem(string name, UIDragDropItem.Restriction restriction)
    {
        var item = stage.AddButton(name, width: 50, height: 50, depth: 5, under: bag.Object).Object.Add<UIDragDropItem>();
        item.restriction = restriction;
        stage.Step();
        return item;
    }

    /// <summary>
    /// For a sword at -200 sent to 210, the pointer goes from -200 to -190 and on to 220. The first
    /// 10 are lost to the threshold, and the other 410 carry the item to 210.
    /// </summary>
    private void Drag(UIDragDropItem item, float x, float y)
    {
        var from = item.Position * 640;
        stage.Down(from.X, from.Y);
        stage.MoveTo(from.X + 10, from.Y);
        // The way within the threshold isn't made up: the item stays that much behind.
        stage.MoveTo(x + 10, y);
        stage.Up(x + 10, y);
    }
}
