/*
 * Crafts, breaks and refines weapons and runes as a player would, and checks that client and
 * server end up with the same stock. Start seeds an account with one Sabre and two Wedges,
 * OpenDetails shows an item's card, Work clicks one of its buttons, and Settle answers questions
 * until the client is idle. The last craft or break stays open to being undone while the card is
 * shown, so tests of those two close the card or leave before they ask the server. AssertAgreed
 * compares both sides.
 */
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Equipment;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class WorkshopTests
{
    private const int Sabre = 105;
    private const int Gate = 111;
    private const int Wedge = 303;

    /// <summary>
    /// The last three columns are the copies left, the crafts paid for and the breaks paid out. In
    /// the second row the count goes 1, 2, 1, 0, 1: both pairs cancel out and nothing is charged.
    /// In the first row the second craft adds nothing, so 2 copies and one price remain. In the
    /// last row the third break finds nothing left.
    /// </summary>
    [Theory]
    [InlineData(eShowItemType.WEAPON, Sabre, "craft craft", 2, 1, 0)]
    [InlineData(eShowItemType.WEAPON, Sabre, "craft break break craft", 1, 0, 0)]
    [InlineData(eShowItemType.RUNE, Wedge, "craft craft break", 3, 1, 0)]
    [InlineData(eShowItemType.RUNE, Wedge, "break break break", 0, 0, 2)]
    public void Only_the_last_craft_or_break_can_be_undone(eShowItemType kind, int id, string clicks, int count, int crafted, int broken)
    {
        using var run = Start();
        var hand = new Outfitter(run);
        var details = hand.OpenDetails(id, kind);
        foreach (var click in clicks.Split(' '))
            Work(run, hand, click == "craft" ? details.btnFuncJoin : details.btnFuncBreak);
        Assert.Equal(count, details.Count);
        hand.Click(details.btnBack, 1);
        var (price, rest) = run.In(() => kind == eShowItemType.RUNE && GameData.Instance.GetRunesData(id) is { } rune
            ? (rune.Fusion, rune.Division)
            : (GameData.Instance.GetWeaponsData(id)!.Fusion, GameData.Instance.GetWeaponsData(id)!.Division));
        // An undone step leaves no trace in Crafting: from 900 on, only steps that stand cost the
        // Fusion price or bring the Division yield. A missing entry counts as 0 copies.
        Assert.Equal((count, 900 - crafted * price + broken * rest), run.OnServer((_, player) =>
            ((kind == eShowItemType.RUNE ? player.State.Runes : player.State.Weapons).GetValueOrDefault(id), player.State.Crafting)));
        AssertAgreed(run);
    }

    [Fact]
    public void What_a_player_leaves_on_the_anvil_is_not_done_to_the_next_one()
    {
        using var run = Start();
        Work(run, new Outfitter(run), new Outfitter(run).OpenDetails(Sabre).btnFuncBreak);
        run.In(static () => GameGlobal.Instance.SwitchLogin());
        run.Await("btnGameStart");
        run.In(static () => DeskAccounts.Instance.CreateAccount(""));
        run.AwaitLobby();
        // OnServer now speaks of the account just created, which also starts with one Sabre and
        // 900. A break carried over from the first player would show as 0 copies.
        Assert.Equal((1, 900), run.OnServer(static (_, player) => (player.State.Weapons.GetValueOrDefault(Sabre), player.State.Crafting)));
        AssertAgreed(run);
    }

    [Fact]
    public void What_has_been_seen_done_on_the_anvil_is_done_when_the_window_closes()
    {
        using var run = Start();
        var id = run.In(static () => PlayerGlobal.Instance.playerID);
        Work(run, new Outfitter(run), new Outfitter(run).OpenDetails(Sabre).btnFuncBreak);
        run.Close();
        Assert.Equal(0, run.Server.Call(realm => realm.People.Find(id)!.State.Weapons.GetValueOrDefault(Sabre)));
    }

    [Fact]
    public void Refining_changes_the_variant_on_the_anvil_and_on_the_pages_that_held_it()
    {
        using var run = Start();
        var hand = new Outfitter(run);
        run.In(static () => ManagerHero.Instance.GetItem(Outfitter.Corin)!.GetWeaponPage(1)!.SetWeapon(Gate));
        var details = hand.OpenDetails(Gate);
        Work(run, hand, details.btnFuncRefine0);
        Assert.NotEqual(Gate, details.ItemId);
        Assert.Equal([details.ItemId], hand.Hero().GetWeaponPage(1)!.EquipList);
        // The label's own up direction must point up again, to three decimal places; one left
        // turned on its side would give 0.
        Assert.Equal(1, Vector3.Transform(Vector3.UnitY, details.WeaponPage.Label_attr00.Object.LocalRotation).Y, 3);
        Assert.Equal((0, 1), run.OnServer((_, player) => (player.State.Weapons.GetValueOrDefault(Gate), player.State.Weapons[details.ItemId])));
        AssertAgreed(run);
    }

    [Fact]
    public void A_refined_weapon_stays_on_its_pages_though_the_link_breaks_under_the_answer()
    {
        using var run = Start();
        var hand = new Outfitter(run);
        run.In(static () => ManagerHero.Instance.GetItem(Outfitter.Corin)!.GetWeaponPage(1)!.SetWeapon(Gate));
        var details = hand.OpenDetails(Gate);
        // Counts the frames in which a request is out over a standing link; the second one cuts
        // it. The expected 2 below proves that the cut took place and that no later frame was
        // blocked on a connected link.
        var frames = 0;
        run.Stepping = () => run.In(() =>
        {
            if (NetManager.Instance is { IsBlocking: true, IsConnected: true } && ++frames == 2)
                NetManager.Instance.Disconnect();
        });
        Work(run, hand, details.btnFuncRefine0);
        Assert.Equal((2, 0), (frames, run.OnServer(static (_, player) => player.State.Weapons.GetValueOrDefault(Gate))));
        Assert.NotEqual(Gate, details.ItemId);
        Assert.Equal([details.ItemId], hand.Hero().GetWeaponPage(1)!.EquipList);
        AssertAgreed(run);
    }

    [Fact]
    public void A_refined_weapon_stays_on_its_pages_though_the_program_is_killed_before_the_answer()
    {
        using var run = Start();
        var hand = new Outfitter(run);
        run.In(static () =>
        {
            var corin = ManagerHero.Instance.GetItem(Outfitter.Corin)!;
            corin.GetWeaponPage(1)!.SetWeapon(Gate);
            // Saves the page while it still names Gate, so the last check needs the swap to reach
            // the page although the answer was cut off.
            corin.Save();
            ClientPrefs.NotificationWeapon = true;
        });
        run.HearServer();
        // Clicks directly because Work would wait for the answer; the link has to go while the
        // request is still out.
        run.Click(hand.PlaceOf(hand.OpenDetails(Gate).btnFuncRefine0.buttonObject));
        Assert.True(run.WaitUntil(static () => NetManager.Instance.IsBlocking, 2));
        run.LoseLink();
        using var again = run.StartAnew(isKilled: true);
        again.SignIn();
        // The variants of Gate are looked for from 111 to 119. Single also fails when the old
        // weapon is still held beside the new one.
        var refined = again.OnServer(static (_, player) => player.State.Weapons.Keys.Single(static id => id is >= Gate and < Gate + 9));
        Assert.NotEqual(Gate, refined);
        Assert.Equal([refined], new Outfitter(again).Hero().GetWeaponPage(1)!.EquipList);
    }

    [Fact]
    public void A_batch_breaks_every_copy_of_what_was_chosen_on_any_page()
    {
        using var run = Start();
        var hand = new Outfitter(run);
        run.Open("weapon");
        run.Wait(1);
        var shelf = hand.Panel<PanelWeapon>(PanelWeapon.PanelName);
        hand.Click(shelf.btnDiscraft, 1.5);
        // 103 is clicked twice, which chooses it and lets it go again, so it must survive the
        // batch.
        foreach (var weapon in new[] { Sabre, 221, 103, 103, Gate })
            hand.Click(hand.CardOf(shelf, weapon));
        // Has to be worked out before the batch, while the copies can still be counted. Three
        // copies of 221 would add 30; the 3 and the 80 cover Sabre and Gate.
        var promised = 900 + run.OnServer(static (_, player) => 3 + player.State.Weapons[221] * 10 + 80);
        var copies = run.OnServer(static (_, player) => new[] { Sabre, 221, Gate }.Sum(id => player.State.Weapons[id]));
        hand.Click(shelf.btnCraft);
        run.Await("_yesnoPageBtnYes");
        Assert.EndsWith($": {copies}", run.Text("_yesnoPageTitle"));
        hand.Yes();
        run.Wait(2);
        Assert.Equal((promised, true, false), run.OnServer(static (_, player) =>
            (player.State.Crafting, player.State.Weapons.GetValueOrDefault(103) > 0, new[] { Sabre, 221, Gate }.Any(id => player.State.Weapons.GetValueOrDefault(id) > 0))));
        AssertAgreed(run);
    }

    [Fact]
    public void A_batch_is_finished_when_the_player_walks_away_from_it()
    {
        int[] batch = [Sabre, 221, 103];
        using var run = Start();
        var hand = new Outfitter(run);
        run.Open("weapon");
        run.Wait(1);
        var shelf = hand.Panel<PanelWeapon>(PanelWeapon.PanelName);
        hand.Click(shelf.btnDiscraft, 1.5);
        run.In(() => Array.ForEach(batch, static id => ManagerWeapon.Instance.GetItem(id)!.IsSelected = true));
        hand.Click(shelf.btnCraft, 1);
        run.Click("_yesnoPageBtnYes");
        Assert.True(run.WaitUntil(static () => NetManager.Instance.IsBlocking, 2));
        // The shelf is hidden while a request is still out; the rest of the batch has to go on
        // without it.
        run.In(() => shelf.SetActive(false));
        run.Wait(2);
        Assert.False(run.OnServer((_, player) => batch.Any(player.State.Weapons.ContainsKey)));
    }

    [Fact]
    public void Client_and_server_agree_after_any_work_whatever_is_refused_or_cut_off()
    {
        using var run = Start();
        var (hand, chance) = (new Outfitter(run), new Random(5));
        for (var visit = 0; visit < 6; visit++)
        {
            // Refining changes the id, so a later visit looks up which variant is held now; Gate
            // is only the fallback.
            var gate = run.In(static () => ManagerWeapon.Instance.GetItems().FirstOrDefault(static weapon => weapon is { IsUnique: true, Count: > 0 })?.ID ?? Gate);
            var details = (visit % 3) switch { 0 => hand.OpenDetails(Sabre), 1 => hand.OpenDetails(Wedge, eShowItemType.RUNE), _ => hand.OpenDetails(gate) };
            for (var click = 0; click < 4; click++)
            {
                // The client isn't told of a lock, and so asks for what will be refused.
                var isLocked = chance.Next(4) == 0;
                // About one click in four meets a lock on the server. The lock set for the last
                // click stays while the card closes, so work sent on closing can be refused too.
                run.OnServer((_, player) => (player.State.LockedWeapons, player.State.LockedRunes) = isLocked ? ([Sabre, gate], [Wedge]) : (new SortedSet<int>(), new SortedSet<int>()));
                if (chance.Next(5) == 0)
                    run.CutLink();
                Work(run, hand, chance.GetItems([details.btnFuncJoin, details.btnFuncBreak, details.btnFuncRefine0], 1)[0]);
            }
            if (chance.Next(3) == 0)
                run.CutLink();
            // A question or a lost link may get in the way of the back button, so it is clicked
            // again after things have settled, up to five times.
            for (var tries = 0; details.Object.Active && tries < 5; tries++)
            {
                hand.Click(details.btnBack, 1);
                Settle(run, hand);
            }
            Assert.False(details.Object.Active, run.Read());
            AssertAgreed(run);
        }
    }

    [Theory]
    [InlineData("English", "Sabre", "Oak")]
    [InlineData("ChineseTraditional", "軍刀", "橡樹")]
    [InlineData("ChineseSimplified", "军刀", "橡树")]
    public void Filter_and_search_narrow_the_shelves(string language, string sabre, string oak)
    {
        const int rare = 1;
        const int lifeSteal = 7;
        using var run = new GameRun(new HeadlessDevice { Width = 720, Height = 1280, Language = language, DataFolder = Directory.CreateTempSubdirectory("runemarch").FullName }, "login");
        var hand = new Outfitter(run);
        int[] Listed(EquipmentPanel shelf) => [.. shelf.Listed.Select(static item => item.ID).Order()];
        foreach (var (scene, word, found, stealing) in new[] { ("weapon", sabre, Sabre, new[] { Sabre, 216 }), ("rune", oak, 302, [12]) })
        {
            run.Open(scene);
            run.Wait(1);
            var shelf = hand.Panel<EquipmentPanel>("Panel_" + scene);
            hand.Click(shelf.btnShowPopSearch);
            // The array is filled before the loop runs, so Listed(shelf) here is the list without
            // filters. The first pass turns both switches on and expects the narrowed list; the
            // second turns them off and expects the full one again.
            foreach (var expected in new[] { stealing, Listed(shelf) })
            {
                hand.Click(shelf.itemFilterFull.switches[rare]!);
                hand.Click(shelf.itemFilterFull.switches[lifeSteal]!);
                Assert.Equal(expected, Listed(shelf));
            }
            hand.Click(shelf.btnSearchInput);
            run.Type(word);
            run.Wait(0.2);
            Assert.Equal([found], Listed(shelf));
            run.Type("?");
            run.Wait(0.2);
            Assert.Empty(Listed(shelf));
            Assert.NotEmpty(shelf.lbEmpty.Text);
        }
    }

    private static GameRun Start()
    {
        var run = GameRun.Seeded(static (realm, player) =>
        {
            Outfitter.WellOff(realm, player);
            (player.State.Weapons[Sabre], player.State.Runes[Wedge]) = (1, 2);
        });
        run.Open("rune");
        return run;
    }

    private static void Work(GameRun run, Outfitter hand, aFuncButton button)
    {
        // A button that isn't shown is passed over, but whatever is under way is still waited for.
        if (button.buttonObject.Active)
            hand.Click(button.buttonObject);
        Settle(run, hand);
    }

    /// <summary>Says yes to everything, until the link stands and the anvil is quiet.</summary>
    private static void Settle(GameRun run, Outfitter hand)
    {
        // A question comes first, so none is left open on return. Otherwise the card must be idle,
        // no request out, the link standing and the login at Map_Ok, all in the same look. After
        // 100 tries the test fails with what the screen reads.
        for (var tries = 0; tries < 100; tries++)
        {
            if (hand.IsAsked)
                hand.Yes();
            else if (run.In(() => !hand.Details.IsBusy && !NetManager.Instance.IsBlocking && NetManager.Instance.IsConnected && SceneGlobal.LoginState == eLoginState.Map_Ok))
                return;
            run.Wait(0.5);
        }
        Assert.Fail(run.Read());
    }

    private static void AssertAgreed(GameRun run)
    {
        // Drops counts of 0, since one side may keep an empty entry where the other has none, and
        // sorts by id. (303, 2), (111, 0), (105, 1) becomes "(105, 1) (303, 2)".
        static string Line(IEnumerable<(int Id, int Count)> items) => string.Join(' ', items.Where(static item => item.Count > 0).Order());
        static string Held(IEnumerable<IEquipment> items) => Line(items.Select(static item => (item.ID, item.Count)));
        static string Stored(IDictionary<int, int> items) => Line(items.Select(static item => (item.Key, item.Value)));
        Assert.Equal(
            run.OnServer(static (_, player) => (player.State.Crafting, player.State.UpgradeStones, Stored(player.State.Weapons), Stored(player.State.Runes))),
            run.In(static () => (PlayerGlobal.Instance.Crafting, PlayerGlobal.Instance.UpgradeStone, Held(ManagerWeapon.Instance.GetItems()), Held(ManagerRune.Instance.GetItems()))));
    }
}
