using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Shop;
using Runemarch.Server.Goods;
using Runemarch.Server.Quests;
using Xunit;
using static Runemarch.Client.Ui.Shop.PanelItemPack;

namespace Runemarch.Tests.Play;

public sealed class StallTests : AtTheFair
{
    [Fact]
    public void Every_tab_sells_for_money_for_gold_or_for_nothing()
    {
        // Where nothing is touched, the tab has chosen.
        (string Tab, int Offer, bool IsTouched, string Button, int Brings)[] purchases =
        [
            ("tabSkills", 320, true, Shopper.WithMoney, 0), ("tabSkills", 318, false, Shopper.WithGold, 0),
            ("tabHeroes", 3, true, Shopper.WithMoney, 0), ("tabHeroes", 1, false, Shopper.WithGold, 0),
            ("tabSkins", 101, false, Shopper.WithGold, 0),
            ("tabPopular", 203, false, Shopper.ForFree, 100), ("tabPopular", 201, false, Shopper.WithGold, 1500), ("tabPopular", 202, false, Shopper.WithMoney, 0),
            ("tabPacks", 4, true, Shopper.WithGold, 0),
        ];
        foreach (var (tab, offer, isTouched, button, brings) in purchases)
        {
            var before = (Money, Ada.Gold);
            Ada.Enter(tab);
            if (isTouched)
                Ada.Touch(offer);
            Ada.Pay(button);
            Ada.TakeRewards();
            var row = tab == "tabPacks" ? PackRow(offer) : OfferRow(offer);
            Assert.Equal((before.Money + brings - (button == Shopper.WithMoney ? row.Price1 : 0), before.Gold - (button == Shopper.WithGold ? row.Price2 : 0)), (Money, Ada.Gold));
        }
        Assert.True(Stored(static state => state.OwnsHero(1) && state.OwnsHero(3) && state.Skins.Count == 1 && state.SummonSkills.IsSupersetOf([18, 20])));
        AssertFree();
    }

    [Fact]
    public void A_tap_for_the_guide_takes_the_free_rune_and_never_pays()
    {
        var before = Money;
        Ada.Enter();
        Tap();
        Assert.Equal(1, Ada.OpenPacks());
        Ada.Enter();
        Tap();
        Assert.Equal((before, false), (Money, Game.Shows("Panel_item_pack")));

        void Tap()
        {
            Game.In(() => Game.Find(PanelShop.PanelName).Get<PanelShop>()!.onPanelTutorial([3]));
            Game.Wait(1);
        }
    }

    [Fact]
    public void Packs_are_opened_one_by_one_and_all_at_once_and_the_counter_ends_at_what_was_credited()
    {
        Ada.Enter();
        Ada.Touch(9);
        Ada.Pay(Shopper.WithMoney);
        Assert.Equal(1, Ada.OpenPacks());

        Ada.Enter();
        Ada.Touch(5);
        Ada.Pay(Shopper.ForFree);
        Assert.Equal(1, Ada.OpenPacks());

        var before = Stored(static state => state.Crafting);
        Ada.Enter();
        Ada.Touch(7);
        Ada.Pay(Shopper.WithGold);
        Ada.AwaitPack(eCardPackAnimState.WaitOpenPack);
        Assert.Equal(($"{before}", "x5"), (Game.Text("_lbCrafingNum"), Game.Text("_lbPackNum")));
        Ada.OpenBox();
        Ada.TurnCards();
        Game.Wait(0.5);
        var marked = Game.In(() => Game.Find("Panel_item_pack").Get<PanelItemPack>()!.spares.Where(static mark => mark.Object.Active)
            .Sum(static mark => int.Parse(mark.Text.Split('+')[1], CultureInfo.InvariantCulture)));
        Ada.EndPack();
        Ada.AwaitPack(eCardPackAnimState.WaitOpenPack);
        Assert.Equal($"{before + marked}", Game.Text("_lbCrafingNum"));
        Ada.Press("_lbText");
        Ada.Press("_lbDecomp");
        // A redraw of every panel must not count the material twice.
        Game.Give(new Reward(GameDef.REWARD_TYPE_VIP, 1, 1));
        Game.In(static () => Client.Framework.PanelManager.Instance.MarkActivePanelDirty());
        var shown = "";
        Ada.Await(() => !Game.Shows("_lbCrafingNum") || (shown = Game.Text("_lbCrafingNum")) is null, "the end of the packs");
        Assert.Equal($"{Stored(static state => state.Crafting)}", shown);
        Assert.Equal(("shop", $"[FF79BC]{PackRow(7).Price2}[-]"), (Ada.SubScene, Game.Text(Shopper.WithGold)));
        AssertFree();
    }

    [Fact]
    public void A_quest_that_a_purchase_ends_waits_until_its_hero_was_looked_at()
    {
        Ada.Enter("tabHeroes");
        Ada.Touch(3);
        Ada.Pay(Shopper.WithMoney);
        Ada.Await(() => Game.Shows("Panel_reward"), "the hero");
        Game.OnServer(static (_, player) => player.Send(QuestPushes.DoneNote(GameData.Instance.GetActivityData(86)!)));
        Game.Wait(2);
        Assert.False(Game.Shows("Panel_mission_note"));
        Ada.TakeRewards();
        Ada.Await(() => Game.Shows("Panel_mission_note"), "the quest's note");
    }

    [Fact]
    public void Leaving_at_any_moment_of_an_opening_leaves_no_lock_and_the_next_packs_open_as_ever()
    {
        foreach (var (button, seconds) in new[] { ("_btnPackBox", 0.5), ("_btnPackBox", 2.3), ("_lbText", 0.5), ("_lbText", 2), ("_lbDecomp", 1), ("_lbDecomp", 3.3) })
        {
            GivePacks();
            Ada.AwaitPack(eCardPackAnimState.WaitOpenPack);
            if (button == "_lbDecomp")
                Ada.Press("_lbText");
            Ada.Press(button, before: 0.6);
            Game.Wait(seconds);
            Game.Open("lottery");
            Game.Wait(3);
            Assert.Equal("lottery", Ada.SubScene);
            AssertFree();
        }
        GivePacks();
        Assert.Equal(2, Ada.OpenPacks());
    }

    [Fact]
    public void Packs_that_no_pop_up_leads_to_are_opened_at_home()
    {
        Game.Give(new Reward(GameDef.REWARD_TYPE_GASHA, 1, 1), new Reward(GameDef.REWARD_TYPE_GASHA, 4, 1));
        Assert.Equal(2, Ada.OpenPacks());
        Assert.False(Game.In(static () => ShopState.Instance.ShowItemPack));
    }

    [Fact]
    public void Packs_that_a_match_took_away_are_opened_after_it()
    {
        GivePacks();
        Ada.OpenBox();
        Ada.TurnCards();
        Ada.EndPack();
        Game.LeaveAndReturn();
        Assert.Equal(1, Ada.OpenPacks());
        AssertFree();
    }

    [Fact]
    public void A_second_touch_leads_to_a_hero_or_a_skill_and_the_way_back_finds_the_choice()
    {
        Ada.Enter("tabHeroes");
        Ada.Touch(11);
        Ada.Touch(11);
        Ada.Press("btnModelBackGround", before: 1);
        Ada.Await(() => !Game.Shows("btnModelBackGround"), "the hero's page");
        Ada.Press("topAnchor/btnBack");
        Ada.Await(() => Game.Shows(Shopper.WithMoney), "the stall");
        Assert.Equal($"[FFFF93]{OfferRow(11).Price1}[-]", Game.Text(Shopper.WithMoney));

        // From there "back" leads home, also when packs were opened meanwhile.
        Ada.Enter();
        Ada.Touch(9);
        Ada.Pay(Shopper.WithMoney);
        Ada.OpenPacks();
        Ada.Press("Panel_shop/btnBack", before: 1);
        Game.Wait(1);
        Assert.Equal("home", Ada.SubScene);

        Ada.Enter("tabSkills");
        Ada.Touch(320);
        Ada.Touch(320);
        // A redraw behind the pop-up chooses the first offer again.
        Game.In(static () => Client.Framework.PanelManager.Instance.MarkPanelDirty(PanelShop.PanelName));
        Ada.Press("btnMoneyBuy");
        Ada.SayYes();
        Ada.SayOk();
        Assert.True(Stored(static state => state.SummonSkills.Contains(20)));
    }

    [Fact]
    public void A_touch_on_a_bundles_card_chooses_the_bundle_and_the_next_one_shows_the_card()
    {
        Ada.Enter("tabPopular");
        var card = Game.In(() => GameRun.PlaceOf(Game.Host, Game.Find(PanelShop.PanelName).GetAllBelow<ShopItemHandler>()
            .SelectMany(static offer => offer._rewards).First(static reward => reward.Object.ActiveInHierarchy && reward.m_itemSprite!.Object.ActiveInHierarchy).m_itemSprite!.Object));
        Game.Click(card);
        Game.Wait(0.5);
        Assert.Equal(($"[FF79BC]{OfferRow(201).Price2}[-]", false), (Game.Text(Shopper.WithGold), Game.Shows("Panel_show_reward")));

        Game.Click(card);
        Game.Wait(0.5);
        Assert.True(Game.Shows("Panel_show_reward"));
    }

    [Fact]
    public void Who_left_a_heros_page_for_more_gold_isnt_led_back_to_the_stall_later()
    {
        Ada.Enter("tabHeroes");
        Ada.Touch(11);
        Ada.Touch(11);
        Ada.Await(() => Ada.SubScene == "heroequip", "the hero's page");
        Game.In(Client.Boot.SceneGlobal.Show_Cash);
        Game.Wait(1);

        Game.Open("hero");
        Game.Open("heroequip", new Client.Ui.Heroes.HeroEquipPram { HeroID = 2 });
        Ada.Press("topAnchor/btnBack", before: 1);
        Game.Wait(1);
        Assert.Equal("hero", Ada.SubScene);
    }

    [Fact]
    public void Who_leaves_a_hero_with_Escape_buys_on_at_the_tab_that_is_open()
    {
        Ada.Enter("tabHeroes");
        Ada.Touch(11);
        Ada.Touch(11);
        Ada.Await(() => Ada.SubScene == "heroequip", "the hero's page");
        Game.Wait(1);
        Game.Press(Engine.Key.Escape);
        Game.Wait(1);
        Ada.Enter("tabSkills");
        Ada.Pay(Shopper.WithMoney);
        Ada.TakeRewards();
        Assert.Equal(PanelShop.eShopMode.Skill, Game.In(static () => Client.Ui.Lobby.SubSceneShop.shopMode));
    }

    /// <summary>On a Tuesday evening: the next day has no sale of silver.</summary>
    [Fact]
    public void A_sale_that_ends_at_midnight_leaves_the_open_stall()
    {
        const int sale = 205;
        const int plain = 204;
        Game.PassServerTime(TimeSpan.FromHours(5 * 24 + 14));
        Ada.Enter("tabPopular");
        Assert.Equal((true, false), (IsListed(sale), IsListed(plain)));
        Game.PassServerTime(TimeSpan.FromHours(1.2));
        Game.Wait(0.5);
        Assert.Equal((false, true), (IsListed(sale), IsListed(plain)));

        bool IsListed(int offer) => Game.In(() => Game.Find("PopularPage").GetAllBelow<OfferCell>().Exists(cell => cell.Object.ActiveInHierarchy && cell.nID == offer));
    }

    [Fact]
    public void Heroes_are_found_by_role_and_by_name()
    {
        Ada.Enter("tabHeroes");
        Ada.Press("filterTank");
        Ada.Press("filterMage");
        var mages = Game.In(static () => ManagerHero.Instance.GetItems().Where(static hero => hero.TypeFlag.HasFlag(EnumHeroTypeFlags.eMages)).Select(static hero => hero.ID).ToList());
        Assert.Equal(mages, Heroes());
        Ada.Press("filterMage");
        Ada.Press("inputSearch");
        Game.Type("Pi");
        Game.Wait(0.3);
        Assert.NotEqual([3], Heroes());
        Game.Press(Engine.Key.Return);
        Assert.Equal([3], Heroes());

        List<int> Heroes()
        {
            Game.Step(2);
            return Game.In(() => Game.Find("HeroPage").GetAllBelow<ShopItemHandler>().Select(static cell => cell.nHeroID).Order().ToList());
        }
    }

    [Fact]
    public void Double_clicks_buy_once_and_a_purchase_whose_link_is_cut_leaves_no_lock()
    {
        Ada.Enter("tabPopular");
        var before = Money;
        Game.Click(Shopper.ForFree);
        Game.Click(Game.Pixels(-84, -456));
        Ada.TakeRewards();
        Assert.Equal(before + 100, Money);
        Assert.False(Game.Shows("_conformPageBtnYes"));

        Ada.Press(Shopper.WithGold);
        Game.Stepping = () => Game.In(() =>
        {
            if (!NetManager.Instance.IsBlocking)
                return;
            Game.Stepping = null;
            NetManager.Instance.Disconnect();
        });
        Ada.SayYes();
        Game.Wait(1);
        Ada.Await(() => Ada.IsFree, "the end of all locks", seconds: 60);
    }

    [Fact]
    public void The_picture_of_a_unique_find_is_saved_anew_and_a_box_says_where_or_that_it_failed()
    {
        var folder = Directory.CreateTempSubdirectory();
        var picture = Path.Combine(((Engine.HeadlessDevice)Game.Host.Device).DataFolder = folder.FullName, "Screenshot.png");
        File.WriteAllText(picture, "old");
        var unposted = new List<string>();
        Game.In(() => Client.Platform.FacebookPlatform.Instance.doMsgProcessCallbackOnError = args => unposted.Add(args[0]));
        Game.Open("itempack", new List<List<GashaBuyData>> { new() { new GashaBuyData(40, GameDef.REWARD_TYPE_RUNE, 1) } });
        Ada.OpenBox();
        Ada.TurnCards();
        foreach (var said in (string[])["couldn't be saved", picture])
        {
            Ada.Press("btnFBshare");
            if (said == picture)
                File.WriteAllText(picture, "new");
            Ada.Await(() => Game.Shows("_conformPageBtnYes"), "a box");
            Assert.Contains(said, Game.Text("_conformPageTitle"), StringComparison.Ordinal);
            Ada.SayOk();
        }
        Assert.Equal([Client.Platform.FacebookPlatform.SHAREPHOTO_API], unposted);
        Ada.EndPack();
        folder.Delete(recursive: true);
    }

    private OfferGameData OfferRow(int id) => Game.In(() => GameData.Instance.GetShopData(id)!);

    private OfferGameData PackRow(int id) => Game.In(() => GameData.Instance.GetGashaponData(id)!);

    private void GivePacks()
    {
        Game.OnServer(static (realm, player) => realm.Purse.Grant(player, RewardCause.Prize, new Reward(GameDef.REWARD_TYPE_GASHA, 1, 2)));
        Ada.TakeRewards();
    }
}
