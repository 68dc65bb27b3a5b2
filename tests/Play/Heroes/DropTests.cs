/*
 * Checks WeaponPageRules.Drop and RunePageRules.Drop, which decide where a dragged weapon or rune
 * lands. Each test walks a table of drops and compares the whole row with a copy that holds the
 * real outcome and page, so a failure also shows the drop that caused it. The weapon test refills
 * the page for each row, while the rune test goes on with the page that the row before left, so
 * its rows can't be reordered.
 */
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Xunit;
using OfRune = Runemarch.Client.Ui.Equipment.RunePageRules.Outcome;
using OfWeapon = Runemarch.Client.Ui.Equipment.WeaponPageRules.Outcome;

namespace Runemarch.Tests.Play;

public sealed class DropTests
{
    /// <summary>
    /// Stands for no slot: as the target of a weapon, or as the source of a rune that comes from
    /// outside the page.
    /// </summary>
    private const int Anywhere = -1;

    /// <summary>
    /// A slot past the end adds the weapon as the last one: 105 at slot 9 of "103 104" gives "103
    /// 104 105". A unique weapon may replace its own variant, so 112 is refused at slot 1 but
    /// placed at slot 0, where 111 lies.
    /// </summary>
    [Fact]
    public void A_weapon_is_pushed_in_until_the_page_is_full_and_then_takes_a_place()
    {
        // 101 are shoes, 111 and 112 variants of one unique weapon.
        const string full = "103 103 104 104 105 105 106 106 107 107 108 108";
        (string Page, int Weapon, int Slot, OfWeapon Outcome, string After)[] drops =
        [
            ("103 104", 105, 1, OfWeapon.Placed, "103 105 104"),
            ("103 104", 105, 9, OfWeapon.Placed, "103 104 105"),
            ("103 103", 103, Anywhere, OfWeapon.Ignored, "103 103"),
            ("101 103", 101, 1, OfWeapon.SecondShoes, "101 103"),
            ("111 103", 112, 1, OfWeapon.SecondUnique, "111 103"),
            ("111 103", 112, 0, OfWeapon.Placed, "112 103"),
            (full, 201, Anywhere, OfWeapon.Ignored, full),
            (full, 201, 0, OfWeapon.Placed, "201" + full[3..]),
        ];
        using var run = GameRun.Seeded(Outfitter.OwnsEverything);
        run.In(() =>
        {
            var page = ManagerHero.Instance.GetItem(Outfitter.Corin)!.GetWeaponPage(0)!;
            foreach (var drop in drops)
            {
                page.EquipList.Clear();
                page.EquipList.AddRange(drop.Page.Split(' ').Select(int.Parse));
                var outcome = WeaponPageRules.Drop(page, ManagerWeapon.Instance.GetItem(drop.Weapon)!, drop.Slot);
                Assert.Equal(drop, drop with { Outcome = outcome, After = string.Join(' ', page.EquipList) });
            }
        });
    }

    /// <summary>
    /// Rune 41 aimed at slot 5 lands in slot 0. When rune 2 comes from slot 4 to slot 3, the rune 3
    /// that lies there moves to slot 4.
    /// </summary>
    [Fact]
    public void A_rune_needs_an_open_slot_of_its_kind_and_a_copy_to_spare()
    {
        // One after another on the same page. 40 is unique, 41 Corin's own; of 3 there is one copy.
        (int Hero, int Rune, int Slot, int From, OfRune Outcome, string After)[] drops =
        [
            (2, 3, 3, Anywhere, OfRune.Placed, "3:3"),
            (2, 3, 4, Anywhere, OfRune.Ignored, "3:3"),
            (2, 2, 12, Anywhere, OfRune.SlotLocked, "3:3"),
            (2, 40, 4, Anywhere, OfRune.Ignored, "3:3"),
            (4, 41, 0, Anywhere, OfRune.OtherHero, "3:3"),
            (2, 41, 5, Anywhere, OfRune.Placed, "0:41 3:3"),
            (2, 2, 3, 4, OfRune.Placed, "0:41 3:2 4:3"),
            (2, 2, 0, 5, OfRune.Placed, "0:41 3:2 4:3 5:2"),
        ];
        using var run = GameRun.Seeded(static (realm, player) =>
        {
            Outfitter.WellOff(realm, player);
            // The first row puts this one copy on, so the second has none left.
            player.State.Runes[3] = 1;
        });
        run.In(() =>
        {
            var page = ManagerHero.Instance.GetItem(Outfitter.Corin)!.GetRunePage(0)!;
            page.ClearAllEquip();
            foreach (var drop in drops)
            {
                var outcome = RunePageRules.Drop(page, drop.Hero, ManagerRune.Instance.GetItem(drop.Rune)!, drop.Slot, drop.From);
                var held = page.equipRuneID.Index().Where(static slot => slot.Item > 0).Select(static slot => $"{slot.Index}:{slot.Item}");
                Assert.Equal(drop, drop with { Outcome = outcome, After = string.Join(' ', held) });
            }
        });
    }
}
