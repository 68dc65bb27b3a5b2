/*
 * Drags an open chest on a bare kit page onto a slot and compares three things at once: what the
 * drop callback saw, whether the shared copy under the drag root is hidden again, and whether the
 * chest is back at its own origin.
 */
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class ChestDragTests
{
    [Fact]
    public void A_chest_travels_closed_and_tells_its_new_place_what_it_is()
    {
        using var page = new KitPage();
        var chest = page.Add<ChestHandler>("stages/chest");
        var shared = page.Add<ChestHandler>("stages/chest", under: page.Add<DragRoot>("dragRoot").Object);
        var slot = page.Add<WeaponSmallHandler>("weaponSmall", 0, 450);
        (int Type, bool IsLocked) dropped = default;
        page.Game.In(() =>
        {
            shared.Object.Active = false;
            chest.SetInfo(2, EnumChestState.OPEN);
            chest.Object.GetOrAdd<Collider>();
            chest.Object.Add<UIDragDropChest>();
            // Read at the moment of the drop, because the shared copy is inactive again by the
            // time the assertion runs.
            UIDragDropContainer.Get(slot).onDropped = go => dropped = (go.Get<ChestHandler>()!.ChestType, shared.lbLock!.Object.Active);
        });
        page.Game.Step(2);
        page.Game.Drag(page.Game.Pixels(0, 0), page.Game.Pixels(0, 450));
        Assert.Equal(((2, true), false, Vector3.Zero), (dropped, shared.Object.Active, chest.Object.LocalPosition));
    }
}
