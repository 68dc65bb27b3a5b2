/*
 * Walks one seeded account through the weapon and rune collections, the two equipment pages of a
 * single hero, and the anvil, with a picture at each stop. Walk owns the run and the Outfitter
 * that presses its controls, and hands both to the two helpers. Modes repeats the same steps on
 * either collection, so its pictures differ by name prefix. A click relies on the screen left by
 * the click before it, so steps can't be reordered freely.
 */
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Kit;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>Weapons and runes in their three modes, the filter, a hero's pages being filled, and the anvil.</summary>
internal sealed class EquipmentTour : Tour
{
    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login", static options => options with
        {
            PrepareNewcomer = static (realm, player) =>
            {
                Seeds.Seasoned(realm, player);
                Outfitter.WellOff(realm, player);
                var state = player.State;
                (state.LentWeapon, state.Crafting) = (105, 150);
                // Taken away after both seeding calls, so that nothing they grant can bring these
                // ids back.
                Array.ForEach([103, 211, 212, 221, 222, 223], weapon => state.Weapons.Remove(weapon));
                Array.ForEach([7, 13, 303], rune => state.Runes.Remove(rune));
            },
        });
        var hand = new Outfitter(run);
        run.Open("weapon");
        Modes(run, hand, hand.Panel<PanelWeapon>(PanelWeapon.PanelName), "weapons");
        run.Open("rune");
        Modes(run, hand, hand.Panel<PanelRune>(PanelRune.PanelName), "runes");
        run.Open("equip_weapon", new WeaponEquipParm { HeroID = Outfitter.Corin });
        run.Wait(1);
        Picture(run, "weapon_page");
        run.Open("equip_rune", new RuneEquipParm { HeroID = Outfitter.Corin });
        run.Wait(1);
        Picture(run, "rune_page");
        Anvil(run, hand);
    }

    private void Modes(GameRun run, Outfitter hand, EquipmentPanel screen, string name)
    {
        run.Wait(1);
        Picture(run, name);
        hand.Click(screen.btnShowPopSearch);
        // Pressed again after the picture, followed by the popup's own button, so that the filter
        // does not carry over into the craft pictures.
        hand.Click(screen.itemFilterFull.switches[4]!);
        Picture(run, name + "_filter");
        hand.Click(screen.itemFilterFull.switches[4]!);
        hand.Click(screen.btnShowPopSearch);
        hand.Click(screen.btnCraft, 0.2);
        Picture(run, name + "_burning");
        run.Wait(1.5);
        Picture(run, name + "_craft");
        hand.Click(screen.btnCraft, 1);
        hand.Click(screen.btnDiscraft, 1.5);
        hand.Click(screen.rootsBtnCard[1]);
        hand.Click(screen.rootsBtnCard[5], 1.2);
        Picture(run, name + "_break");
    }

    private void Anvil(GameRun run, Outfitter hand)
    {
        var details = hand.OpenDetails(111);
        Picture(run, "unique");
        hand.Click(details.btnFuncRefine0.buttonObject);
        Picture(run, "warning");
        hand.Yes();
        run.Wait(1);
        Picture(run, "refining");
        run.Wait(3);
        hand.Click(details.BtnPopInfo);
        Picture(run, "help");
        hand.Click(details.btnTUT[0].btnReplay);
        Picture(run, "help_craft");
        // Closed twice, because the replay was opened on top of the help page.
        hand.Click(details.BtnClosePop);
        hand.Click(details.BtnClosePop);
        hand.Click(details.btnBack);
        hand.OpenDetails(303, eShowItemType.RUNE);
        Picture(run, "rune");
        // The pictures follow one animation: about 1.45 seconds after the press, then 3.65, then
        // 5.65.
        hand.Click(details.btnFuncJoin.buttonObject, 1.45);
        Picture(run, "hammering");
        run.Wait(2.2);
        Picture(run, "crafted");
        run.Wait(2);
        Picture(run, "to_undo");
    }
}
