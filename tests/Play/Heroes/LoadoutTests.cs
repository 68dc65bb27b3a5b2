/*
 * Equips heroes through the game's own screens and checks what their pages hold afterwards. An
 * Outfitter clicks, drags and answers questions on a GameRun, and the result is read from the
 * client, the server, a second machine or the board of a battle. Pages turns all weapon and rune
 * pages of a hero into one string, and Fight starts a skirmish and describes the hero who enters
 * it. The first test calls BuyWrenAndHerSkin, PackWeapons and PackRunes in this order, as each
 * goes on from the screen and the hero that the one before left.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Xunit;
using static Runemarch.Client.Ui.Heroes.PanelHeroEquip;

namespace Runemarch.Tests.Play;

public sealed class LoadoutTests
{
    /// <summary>
    /// Serves as the hero's ID and also as the key of her shop row.
    /// </summary>
    private const int Wren = 4;
    /// <summary>
    /// The dataID that the hero on the board has when Wren wears the bought skin.
    /// </summary>
    private const int MaskedWren = 614;
    /// <summary>
    /// The shop row whose Price2 is paid in gold for the skin.
    /// </summary>
    private const int MaskedWrensOffer = 104;

    [Fact]
    public void What_the_mouse_buys_and_packs_is_what_fights_also_after_a_restart_and_on_another_machine()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        BuyWrenAndHerSkin(run, hand);
        PackWeapons(run, hand);
        PackRunes(run, hand);

        var screen = hand.Loadout;
        hand.Click(screen.btnPageCmd[0], 1);
        // The IDs are read from the cells before the drags, so the expected text follows whatever
        // skills the screen lists there.
        int[] skills = [screen.skillPages.cells[5].GetSkillID(), screen.skillPages.cells[6].GetSkillID()];
        hand.Drag(screen.skillPages.cells[5], screen.dropSummonSkill[0]);
        hand.Drag(screen.skillPages.cells[6], screen.dropSummonSkill[1]);

        // The weapons are those of the second page, which was filled by hand, and not the twelve
        // that were copied to the first. The runes are the two laid into slots 3 and 4.
        var packed = $"{MaskedWren} | 105 221 101 | 2 3 | {skills[0]} {skills[1]}";
        // Taken before the restart, so that the same text can be compared with what the restarted
        // server and then another machine give back.
        var pages = Pages(hand);
        run.HearServer();
        run.RestartServer();
        Assert.Equal(pages, Pages(hand));
        Assert.Equal(packed, Fight(run));

        using var elsewhere = run.OnAnotherMachine();
        Assert.Equal(pages, Pages(new Outfitter(elsewhere)));
        Assert.Equal(packed, Fight(elsewhere));
    }

    [Fact]
    public void Only_Hob_has_no_use_for_antlers_and_he_can_lay_them_down()
    {
        const int hob = 10;
        const int antlers = 27;
        using var run = GameRun.Seeded(static (realm, player) =>
        {
            Outfitter.WellOff(realm, player);
            player.State.HeroOf(hob).IsBought = true;
            player.State.SummonSkills.Add(antlers);
        });
        // Goes through every pair of hero and skill and keeps the ones that CanUse refuses. The
        // one expected entry therefore also fails the test when any other pair becomes forbidden.
        Assert.Equal([$"{hob} {antlers}"], run.In(static () =>
            (from hero in Records.Current.Heroes
             from skill in ManagerSkill.Instance.GetItems()
             where !HeroFacts.CanUse(hero, skill.ID)
             select FormattableString.Invariant($"{hero.ID} {skill.ID}")).ToArray()));

        var hand = new Outfitter(run);
        var hero = hand.Hero(hob);
        // Puts the forbidden skill on the hero directly, without the screen, so that there is
        // something to lay down. Dragging it off its button to an empty place must leave 0, which
        // is no skill.
        run.In(() => hero.SetSummonSkill(0, antlers));
        hand.Drag(hand.OpenLoadout(eheroEqMode.Skill, hob).btnSummonSkill[0], run.Pixels(0, 0));
        Assert.Equal(0, run.In(() => hero.GetSummonSkill(0)));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_filled_page_has_the_parts_of_what_the_smith_forges(int uniqueWeapons)
    {
        using var run = new GameRun();
        Assert.Equal("", run.In(() =>
        {
            // Every ordinary weapon is owned twice, and each unique one not at all or once,
            // depending on the case. The counts hold for all heroes and presets in the loops
            // below.
            foreach (var weapon in Records.Current.Weapons)
                weapon.Count = weapon.IsUnique ? uniqueWeapons : 2;
            var missing = new List<string>();
            foreach (var hero in HeroDataPacket.Instance.DataList)
            {
                for (var equipCase = 0; equipCase < hero.EquipCase.Length; equipCase++)
                {
                    // A fresh page for each preset, so nothing that an earlier case filled in can
                    // supply a missing part.
                    var page = new SingleEquipWeapon(1, hero.id);
                    page.AutoEquip(equipCase);
                    var offers = page.EquipList.Select(static id => Records.Current.GetWeapon(id)!).ToList();
                    // A part is missing when no weapon on the page has its ID. Parts are looked
                    // for by kind and not by number: one 103 on the page serves two weapons that
                    // both need it.
                    missing.AddRange(offers.SelectMany(static weapon => weapon.Units).Where(part => offers.TrueForAll(offer => offer.ID != part)).Select(part => $"hero {hero.id}, case {equipCase}: {part}"));
                }
            }
            // All gaps are joined into one text, so a single failure names each hero, preset and
            // part instead of only the first.
            return string.Join("; ", missing);
        }));
    }

    /// <summary>The net is gone under the last change, and the player goes on where there is one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_change_that_never_left_its_machine_counts_unless_there_is_a_later_one(bool choosesElsewhere)
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        run.CutLink();
        // The link is already cut, so this change stays on the first machine. Of twelve weapons it
        // leaves seven.
        var page = Shorten(run, 5);
        using (var elsewhere = run.OnAnotherMachine())
        {
            // The second machine starts from the page that the server still has and leaves ten of
            // twelve. As the later change, it becomes the expected one; otherwise the seven of the
            // first machine have to survive.
            if (choosesElsewhere)
                page = Shorten(elsewhere, 2);
            elsewhere.Wait(1);
        }
        using var again = run.StartAnew();
        again.SignIn();
        again.Wait(4);
        Assert.Equal(page, new Outfitter(again).Hero().GetWeaponPage(0)!.EquipList);
        again.Wait(1);
        // A third machine has seen neither change, so it shows the page only if the signed-in one
        // has brought it to the server.
        using var third = again.OnAnotherMachine();
        Assert.Equal(page, new Outfitter(third).Hero().GetWeaponPage(0)!.EquipList);

        static int[] Shorten(GameRun game, int by) => game.In(() =>
        {
            var hero = ManagerHero.Instance.GetItem(Outfitter.Corin)!;
            hero.GetWeaponPage(0)!.EquipList.RemoveRange(0, by);
            hero.Save();
            // The copy keeps the expected value apart from the live list, which may change later.
            return hero.GetWeaponPage(0)!.EquipList.ToArray();
        });
    }

    [Fact]
    public void A_drag_that_ends_anywhere_else_leaves_the_page_as_it_was()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        var screen = hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        // Taken once, before all the drags, so a small change by any of them also fails the checks
        // after the later ones.
        var before = Pages(hand, Outfitter.Corin);
        // Each cell is paired with the button that shows its tab: 1 for the weapons and 2 for the
        // runes. A weapon, a whole page tab and a rune slot are tried.
        foreach (var (tab, cell) in new (int, Engine.Component)[] { (1, screen.btnOnWeapon[3]), (1, screen.weaponTabs[0].tab), (2, screen.btnPickRune[4]) })
        {
            hand.Click(screen.btnPageCmd[tab], 1);
            // Two points away from the cells, a button that takes no cards, and the cell itself,
            // where the drag ends as it began.
            foreach (var place in new[] { run.Pixels(0, 500), run.Pixels(-2000, 3000), hand.PlaceOf(screen.btnBack), hand.PlaceOf(cell.Object) })
            {
                hand.PickUp(cell);
                // The reward comes while the cell is in the hand, so the drag also has to outlast
                // an update of the player's goods.
                run.Give(new Reward(GameDef.REWARD_TYPE_MONEY, 0, 1));
                hand.LetGo(place);
                Assert.Equal(before, Pages(hand, Outfitter.Corin));
                // The areas and pictures that show only during a drag must be gone again, or they
                // would stay on the screen.
                Assert.False(screen.funcArea.Active || screen.dragTab.Active || screen.dragEquip_weapon.Object.Active || screen.dragEquip_rune.Object.Active);
            }
        }
    }

    [Fact]
    public void A_drop_on_a_full_page_replaces_what_lies_there_and_a_drag_takes_it_off()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        run.Open("equip_weapon", new WeaponEquipParm { HeroID = Outfitter.Corin });
        run.Wait(1);
        var shelf = hand.Panel<PanelEquipWeapon>(PanelEquipWeapon.PanelName);
        // This is the live list, and the drags below change it. The comparisons need the separate
        // copy in the next variable.
        var page = hand.Hero().GetWeaponPage(0)!.EquipList;
        var before = page.ToArray();
        // The page is full, so the card replaces the weapon in slot 1 and pushes nothing along.
        hand.Drag(hand.CardOf(shelf, 104), shelf.btnEquip[1]);
        Assert.Equal([before[0], 104, .. before[2..]], page);
        // Letting go over the shelf takes the weapon off, and those behind it move up by one
        // place.
        hand.Drag(shelf.btnEquip[1], shelf.btnCard[4]);
        Assert.Equal([before[0], .. before[2..]], page);
        // After the drags a plain click must still count as a click and open the details.
        hand.Click(shelf.btnEquip[0], 1);
        Assert.True(hand.Details.IsActive);

        // Whoever closes the window now has lost nothing.
        using var elsewhere = run.OnAnotherMachine();
        Assert.Equal(page, new Outfitter(elsewhere).Hero().GetWeaponPage(0)!.EquipList);
    }

    [Fact]
    public void A_rune_dropped_on_another_takes_its_slot_and_a_drag_takes_it_off()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        run.Open("equip_rune", new RuneEquipParm { HeroID = Outfitter.Corin });
        run.Wait(1);
        var runes = hand.Panel<PanelEquipRune>(PanelEquipRune.PanelName);
        // The page starts with runes on it, and the expected row below has only one.
        hand.Click(runes.btnClearAllRune);
        hand.Drag(hand.CardOf(runes, 2), runes.btnEquipRune[3]);
        // Slot 3 already holds rune 2. Rune 3 must replace it there and not move on to a free
        // slot, so the fourth of the thirteen numbers is 3 and the others are 0.
        hand.Drag(hand.CardOf(runes, 3), runes.btnEquipRune[3]);
        var worn = hand.Hero().GetRunePage(0)!;
        Assert.Equal("0 0 0 3 0 0 0 0 0 0 0 0 0", string.Join(' ', worn.equipRuneID));
        hand.Drag(runes.btnEquipRune[3], runes.btnPopWindow[4]);
        Assert.Equal(0, worn.EquipCount);
    }

    [Fact]
    public void A_weapon_that_the_server_takes_out_of_the_hand_throws_no_other_one_away()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        var screen = hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        var page = hand.Hero().GetWeaponPage(0)!.EquipList;
        // The rest leaves out every copy of the first weapon, since the server is about to take
        // them all.
        var (taken, rest) = (page[0], page.FindAll(id => id != page[0]));
        hand.PickUp(screen.btnOnWeapon[0]);
        // The weapon goes while it is in the hand, and the others move up. If the drop then
        // removed whatever lies in slot 0, it would throw away the first weapon of the rest.
        run.OnServer((realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_WEAPON, player.State.Weapons[taken], taken));
        hand.LetGo(hand.PlaceOf(screen.funcArea_remove.Object));
        Assert.Equal(rest, hand.Hero().GetWeaponPage(0)!.EquipList);
    }

    [Fact]
    public void Cards_that_are_dragged_about_at_random_are_always_on_the_page_or_on_the_shelf()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        // The fixed seed gives the same drags in each run, so a failure can be repeated.
        var (hand, chance) = (new Outfitter(run), new Random(17));
        run.Open("equip_weapon", new WeaponEquipParm { HeroID = Outfitter.Corin, WeaponPageID = 1 });
        run.Wait(1);
        var shelf = hand.Panel<PanelEquipWeapon>(PanelEquipWeapon.PanelName);
        var (page, most) = (hand.Hero().GetWeaponPage(1)!.EquipList, 0);
        for (var drag = 0; drag < 60; drag++)
        {
            // Two picks in three come from the shelf, and so does each pick while the page is
            // empty, because there is no card on it to take.
            hand.PickUp(chance.Next(3) > 0 || page.Count == 0 ? shelf.btnCard[chance.Next(shelf.btnCard.Length)] : shelf.btnEquip[chance.Next(page.Count)]);
            // About every third drag is interrupted by a reward, which makes the goods change
            // while a card is held.
            if (chance.Next(3) == 0)
                run.Give(new Reward(GameDef.REWARD_TYPE_CRAFTING, 0, 1));
            // Two drops in three go to a slot of the page, the others to a random point on the
            // screen.
            hand.LetGo(chance.Next(3) > 0 ? hand.PlaceOf(shelf.btnEquip[chance.Next(shelf.btnEquip.Length)].Object) : run.Pixels(chance.Next(-900, 900), chance.Next(600, 900)));
            // Some drops bring up a question, which has to be answered before the next card can be
            // picked up.
            if (run.Shows("_conformPageBtnYes"))
                hand.Yes();
            most = Math.Max(most, page.Count);
            run.In(() =>
            {
                Assert.Empty(Engine.UIDragDropItem.draggedItems);
                // No card may be lost or doubled: of two owned copies with one on the page, the
                // shelf has to show one. Zip pairs each card with the weapon it lists and stops at
                // the shorter row.
                foreach (var (card, item) in shelf.btnCard.Zip(shelf.Listed))
                    Assert.Equal(item.Count, card.GetWeaponCount() + page.Count(id => id == item.ID));
            });
        }
        // Shows that the page held six or more at some time, as the checks above would prove
        // little on a page that stayed nearly empty.
        Assert.True(most > 5);
    }

    [Fact]
    public void A_page_without_a_name_of_its_own_is_called_in_the_language_of_the_day()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        var screen = hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        // Only the second page gets a name. The first keeps none and has to take its title, with
        // the number 1 for index 0, from the texts loaded last.
        hand.Hold(screen.weaponTabs[1].tab.Object);
        hand.Name("Mine");
        Assert.Equal(["武器頁 1", "Mine"], run.In(static () =>
        {
            GameData.Instance.LoadDesignDataFromBundle("big5");
            return new[] { 0, 1 }.Select(static page => ManagerHero.Instance.GetItem(Outfitter.Corin)!.GetWeaponPage(page)!.PageName).ToArray();
        }));
    }

    [Fact]
    public void The_price_bar_under_a_page_that_the_hero_has_offers_a_slot_and_no_page()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        var screen = hand.OpenLoadout(eheroEqMode.Weapon);
        run.Wait(1);
        run.In(screen.OnClickClearWear);
        run.Wait(1);
        Assert.Empty(hand.Hero().GetWeaponPage(0)!.EquipList);
        run.In(() =>
        {
            // The bar is put up by hand over the emptied page. Its price of 70 is only what it
            // displays; what the click offers depends on the page.
            screen.Group_wear.Object.Active = false;
            screen.BuyingInfo.SetMoneyPriceOnly(70);
            screen.BuyingInfo.SetActive(true);
        });
        hand.Click(screen.BuyingInfo._btnMoney);
        Assert.Contains("weapon slot", run.Read());
        // Saying yes costs nothing and adds nothing: the money is still the 50000 of the start and
        // the hero still has two pages.
        hand.Yes();
        // The page has all twelve.
        Assert.Equal((50000, 2), run.OnServer(static (_, player) => (player.State.Money, player.State.HeroOf(Outfitter.Corin).WeaponPages)));
    }

    [Fact]
    public void A_rune_slot_is_sold_when_its_level_has_come_and_is_open_at_once()
    {
        const int slot = 10;
        using var run = GameRun.Seeded(static (realm, player) =>
        {
            Outfitter.WellOff(realm, player);
            // The feature that opens a slot has the number of the slot plus one, so slot 10 waits
            // for feature 11.
            player.State.Features.Remove(slot + 1);
        });
        var hand = new Outfitter(run);
        var cell = hand.OpenLoadout(eheroEqMode.Rune).btnPickRune[slot];
        run.Wait(1);
        hand.Click(cell);
        Assert.Contains("from level 4", run.Read());
        hand.Yes();
        // The server gains the feature and pushes it to the client, which then offers the same
        // cell for sale.
        run.OnServer(static (_, player) =>
        {
            player.State.Features.Add(slot + 1);
            player.Send(PlayerPushes.Features(player.State));
        });
        run.Wait(1);
        hand.Click(cell);
        hand.Yes();
        // Exactly one price has left the server's purse, and the client already counts the slot as
        // open without a reload.
        Assert.Equal((50000 - run.In(static () => GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_RUNE_SLOT_MONEY, 0)), true), (run.OnServer(static (_, player) => player.State.Money), run.In(() => hand.Loadout.Hero!.GetRunePage(0)!.CheckPosVaild(slot))));
    }

    [Fact]
    public void Runes_that_were_broken_since_stay_at_home()
    {
        using var run = GameRun.Seeded(Outfitter.WellOff);
        var hand = new Outfitter(run);
        var hero = hand.Hero();
        // Fight confirms the question about a page that isn't full, so the weapons are cleared.
        // That also leaves their part of its text empty, and " | 3 | " can only be the runes.
        run.In(() =>
        {
            hero.GetWeaponPage(0)!.EquipList.Clear();
            hero.GetRunePage(0)!.ClearAllEquip();
            hero.SetEquipRune(0, 2, -1);
            hero.SetEquipRune(0, 3, -1);
        });
        // Takes all copies of rune 2, while the page still names it. HearServer then lets the
        // client learn of the loss before the fight.
        run.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_RUNE, player.State.Runes[2], 2));
        run.HearServer();
        Assert.Contains(" | 3 | ", Fight(run, Outfitter.Corin));
    }

    [Fact]
    public void The_list_of_heroes_clears_the_picture_on_the_server_too()
    {
        // A picture is set from the start, so the 0 at the end can only come from the click.
        using var run = GameRun.Seeded(static (_, player) => player.State.ShownSkin = SkinDataPacket.Instance.GetHeroSkin(Outfitter.Corin, 0)!.id);
        var hand = new Outfitter(run);
        run.Open("hero", new PanelHeroParm { PanelHeroMode = ePanelHeroMode.ChangeHead });
        run.Wait(1);
        var list = hand.Panel<PanelHero>(PanelHero.PanelName);
        // The shown hero is switched on by hand before its clear button is clicked.
        run.In(() => list.myShowHero.Active = true);
        hand.Click(list.btnClearShowHero, 1);
        Assert.Equal((0, false), (run.OnServer(static (_, player) => player.State.ShownSkin), list.IsActive));
    }

    private static void BuyWrenAndHerSkin(GameRun run, Outfitter hand)
    {
        run.Open("heroequip", new HeroEquipPram { HeroID = Wren, entranceMode = eEntranceMode.Story, skinMode = eSkinShowMode.ForceHide });
        run.Wait(1);
        var screen = hand.Loadout;
        hand.Click(screen.BuyingHero._btnMoney);
        hand.Yes();
        new Shopper(run).TakeRewards();
        hand.Click(screen.BtnSkinNext[1], 2);
        hand.Click(screen.btnModelBackGround, 2);
        hand.Click(screen.BuyingHero._btnGold);
        hand.Yes();
        new Shopper(run).TakeRewards();
        // The prices come from the client's data and the balances from the server, so this proves
        // that the hero was paid with money and the skin with gold, each once.
        Assert.Equal(
            run.In(static () => (50000 - GameData.Instance.GetShopData(Wren)!.Price1, 2000 - GameData.Instance.GetShopData(MaskedWrensOffer)!.Price2)),
            run.OnServer(static (_, player) => (player.State.Money, player.State.FreeGold)));
        run.Open(Client.Ui.Lobby.LobbyWays.Home);
        hand.OpenLoadout(eheroEqMode.Weapon, Wren);
        run.Wait(1);
        // Moves the reopened screen on to the bought skin; without it Wren wouldn't enter the
        // board as 614.
        hand.Click(screen.BtnSkinNext[0], 1);
    }

    /// <summary>A second page is bought, filled by a preset, copied over the first one and named; then cleared and filled by hand.</summary>
    private static void PackWeapons(GameRun run, Outfitter hand)
    {
        var screen = hand.Loadout;
        // Asks for the page again at each call, so a check sees the current list even if a copy
        // has replaced it.
        List<int> Page(int page) => hand.Hero(Wren).GetWeaponPage(page)!.EquipList;
        hand.Click(screen.weaponTabs[1].tab);
        hand.Click(screen.BuyingInfo._btnMoney);
        hand.Yes();
        run.Wait(1);
        hand.Click(screen.btnAutoWear);
        hand.Click(screen.btnEquipCase[1], 1);
        Assert.Equal(12, Page(1).Count);
        // The pages must differ before the copy, or their being equal afterwards would prove
        // nothing.
        Assert.NotEqual(Page(1), Page(0));
        hand.Drag(screen.weaponTabs[1].tab, screen.weaponTabs[0].tab);
        hand.Yes();
        Assert.Equal(Page(1), Page(0));
        hand.Hold(screen.weaponTabs[1].tab.Object);
        hand.Name("Ball");
        // Throwing a tab away empties the page but keeps the page itself and its name, as the
        // check below shows.
        hand.ThrowAway(screen.weaponTabs[1].tab);
        hand.Yes();
        Assert.Equal((12, 0, "Ball"), (Page(0).Count, Page(1).Count, hand.Hero(Wren).GetWeaponPage(1)!.PageName));

        hand.Click(screen.btnGoWear, 1.5);
        var shelf = hand.Panel<PanelEquipWeapon>(PanelEquipWeapon.PanelName);
        // The last slot lies past the end of the short page, so each weapon is added behind the
        // others: 101 221 201 105.
        foreach (var weapon in new[] { 101, 221, 201, 105 })
            hand.Drag(hand.CardOf(shelf, weapon), shelf.btnEquip[11]);
        hand.Click(shelf.btnBack, 1.5);
        // Removes 201, which leaves 101 221 105. The drag from slot 0 to slot 2 then swaps the two
        // ends and gives 105 221 101.
        hand.ThrowAway(screen.btnOnWeapon[2]);
        hand.Drag(screen.btnOnWeapon[0], screen.btnOnWeapon[2]);
    }

    private static void PackRunes(GameRun run, Outfitter hand)
    {
        var screen = hand.Loadout;
        hand.Click(screen.btnPageCmd[2], 1);
        hand.ThrowAway(screen.runeTabs[0].tab);
        hand.Yes();
        hand.Click(screen.btnAutoWear);
        hand.Click(screen.btnEquipCase[0], 1);
        // The best runes that four places can hold, not the first ones.
        Assert.Equal(24, hand.Hero(Wren).GetRunePage(0)!.AbilityValue.Find(static sum => sum.AttrFlag == EnumSearchRuneFlags.vAttackDamage)?.AttrValue);
        hand.Click(screen.btnGoWear, 1.5);
        var shelf = hand.Panel<PanelEquipRune>(PanelEquipRune.PanelName);
        // Clears the preset, so that only the two runes laid on by hand can reach the fight.
        hand.Click(shelf.btnClearAllRune);
        hand.Drag(hand.CardOf(shelf, 2), shelf.btnEquipRune[3]);
        hand.Drag(hand.CardOf(shelf, 3), shelf.btnEquipRune[4]);
        hand.Click(shelf.btnAutoSetting);
        // Declining the automatic filling has to leave runes 2 and 3 where they are; the fight
        // later shows whether it did.
        hand.No();
        hand.Click(shelf.btnBack, 1.5);
    }

    /// <summary>
    /// Weapon pages come first, each behind its given name, then the rune pages with their zeros,
    /// so a rune that changes its slot changes the text. The numbers of pages come from the hero,
    /// which makes a lost or added page show too.
    /// </summary>
    private static string Pages(Outfitter hand, int id = Wren)
    {
        var hero = hand.Hero(id);
        var weapons = Enumerable.Range(0, hero.GetWeaponPageCount()).Select(hero.GetWeaponPage).Select(static page => $"{page!.GivenName}: {Row(page.EquipList)}");
        var runes = Enumerable.Range(0, hero.RunePageCount).Select(page => string.Join(' ', hero.GetRunePage(page)!.equipRuneID));
        return string.Join(" | ", weapons.Concat(runes));
    }

    /// <summary>Who enters the board, with which weapons to buy, runes and summoner skills.</summary>
    private static string Fight(GameRun run, int id = Wren)
    {
        // The skirmish takes the hero's place in the list sorted by Sort and not the ID, so the
        // place is looked up here.
        run.EnterSkirmish(run.In(() => HeroDataPacket.Instance.DataList.OrderBy(static row => row.Sort).ToList().FindIndex(row => row.id == id)));
        // The page isn't full.
        new Outfitter(run).Yes();
        run.Await("Btn_start");
        run.Wait(1.5);
        run.Click("Btn_start");
        // The gear is read only once the hero phase is reached, and the test fails if that doesn't
        // happen within the wait.
        Assert.True(run.WaitUntil(static () => SceneBattle.Instance.curState == PhaseState.Hero, 60));
        return run.In(static () =>
        {
            var hero = SceneBattle.Instance.chessFactory.GetHeroByPID(BattleGlobal.Instance.MyPlayerID)[0];
            return $"{hero.dataID} | {Row(hero.storeWeapon.Select(static offer => offer.weaponID))} | {Row(hero.equipRune)} | {Row(hero.equipSkill)}";
        });
    }

    /// <summary>
    /// Leaves out empty places and keeps the order: "0 0 0 2 3 0" becomes "2 3". The slot of a rune
    /// can't be told from this.
    /// </summary>
    private static string Row(IEnumerable<int> ids) => string.Join(' ', ids.Where(static id => id > 0));
}
