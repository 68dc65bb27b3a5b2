/*
 * Plays a well-stocked customer through the shop and the reward screens, taking pictures on the
 * way. Walk starts a game, moves the server's clock to a Saturday and calls the rooms in order;
 * they share the run and shopper fields. The order matters, as a room begins where the one before
 * left the game and the player's goods. Revival comes last because it puts a second game into both
 * fields, and that game is disposed when it returns.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using Runemarch.Tests.Play;
using static Runemarch.Client.Ui.Shop.PanelItemPack;

namespace Runemarch.Tests.Gallery;

/// <summary>The stall with all its tabs, the store, packs opened in both ways, the calendars, the card table and the wheel.</summary>
internal sealed class ShopTour : Tour
{
    /// <summary>
    /// The remainder of the server's day by 7. Walk adds the days still missing: at day 12 the
    /// remainder is 5, (2 + 7 - 5) % 7 gives 4, and day 16 leaves 2. On a Saturday the sum is 7 %
    /// 7, so no time passes.
    /// </summary>
    private const int Saturday = 2;
    private const int BorrowedAntlers = 327;

    private GameRun run = null!;
    private Shopper shopper = null!;

    protected override void Walk()
    {
        // The local game holds on to this first run for the disposal at the end of Walk, even
        // after Revival has put another into the field.
        using var game = run = new GameRun(Device(), "login", options => options with { PrepareNewcomer = Customer });
        shopper = new Shopper(run);
        run.WaitForLobby();
        // The weekend has its sales.
        run.PassServerTime(TimeSpan.FromDays(run.OnServer(static (realm, _) => (Saturday + 7 - realm.Agenda.Day % 7) % 7)));
        Stall();
        OnePack();
        ManyPacks();
        Calendars();
        CardTable();
        Wheel();
        Store();
        Revival();
    }

    private static void Customer(Server.Realm realm, Player player)
    {
        Seeds.Seasoned(realm, player);
        var state = player.State;
        state.SummonSkills.RemoveWhere(static skill => skill > 16 && skill != 22);
        (state.Money, state.FreeGold, state.WheelCharge, state.BonusDays, state.VipLevel) = (12400, 1500, 90, 6, 1);
        realm.Desk<GuildDesk>().Found(player, "Fairgoers");
    }

    /// <summary>
    /// The game runs on for this long before the picture, so the seconds choose which moment of an
    /// animation is seen.
    /// </summary>
    private void After(double seconds, string name)
    {
        run.Wait(seconds);
        Picture(run, name);
    }

    private void Stall()
    {
        foreach (var tab in (string[])["Packs", "Skills", "Heroes", "Skins", "Popular"])
        {
            shopper.Enter("tab" + tab);
            After(0.3, tab.ToLowerInvariant());
        }
        shopper.Touch(206);
        After(0.3, "popular_bundle");
        shopper.Enter("tabSkills");
        shopper.Touch(BorrowedAntlers);
        shopper.Pay(Shopper.WithMoney);
        After(1, "skill_bought");
        shopper.TakeRewards();
        shopper.Enter();
        shopper.Touch(8);
        After(0.3, "packs_sale");
        shopper.Enter("tabGold");
        After(0.5, "gold");
    }

    private void OnePack()
    {
        shopper.Enter();
        shopper.Touch(3);
        shopper.Pay(Shopper.WithGold);
        After(1, "box");
        shopper.OpenBox();
        After(1.5, "box_bursts");
        After(2.2, "cards_down");
        shopper.TurnCards();
        After(0.6, "cards_up");
        shopper.EndPack();
    }

    private void ManyPacks()
    {
        run.Wait(1);
        shopper.Touch(8);
        shopper.Pay(Shopper.WithGold);
        After(1.2, "boxes");
        shopper.Press("_lbText");
        After(1, "boxes_rattle");
        // Waits for a state of the pack and not for a time, so the 2.6 seconds below count from a
        // known point of the animation.
        shopper.AwaitPack(eCardPackAnimState.WaitShowAllDestory);
        After(2.6, "all_cards");
        shopper.Press("_lbDecomp");
        After(1, "all_swept");
        shopper.Await(() => shopper.SubScene == "shop", "the stall");
    }

    private void Calendars()
    {
        run.Open("home");
        // Both calendars are set on the server before the day passes, so that the new day already
        // works with them.
        run.OnServer(static (_, player) => (player.State.Calendars[1], player.State.Calendars[5]) = (new BonusCalendar { Next = 1 }, new BonusCalendar { Next = 6 }));
        run.PassServerTime(TimeSpan.FromDays(1));
        shopper.Await(() => run.Shows("btnTake"), "the newcomer's calendar");
        After(1, "newcomer");
        shopper.Press("btnTake");
        shopper.TakeRewards();
        shopper.Press("btnBack");
        shopper.Await(() => run.Shows("Groupdaily"), "the calendar of every day");
        After(1, "every_day");
        shopper.Press("btnTake");
        run.Wait(1.5);
        run.Click(run.Pixels(0, -500));
        After(1.5, "vip_step");
        shopper.TakeRewards();
        shopper.OpenPacks();
        run.Open("dailybonus", 5);
        After(0.5, "every_day_taken");
        run.Click(run.Pixels(219, -378));
        After(1, "day_to_come");
        shopper.Press("Panel_show_reward/btnBack");
        shopper.Press("PANEL_daily_bonus/BtnVip");
        After(0.5, "vip");
        shopper.Press("PageVip/BtnVipClose");
        run.Open("home");
    }

    private void CardTable()
    {
        run.Open("login_bonus");
        After(0.5, "table");
        shopper.Press("rewardItems");
        shopper.TakeRewards();
        After(0.5, "table_picked");
        shopper.Press("BtnRetry");
        After(1.4, "table_shuffled");
        shopper.Await(() => run.Shows("txtTip"), "the end of the shuffle");
    }

    private void Wheel()
    {
        run.Open("lottery");
        After(0.5, "wheel");
        shopper.Press("btnEnergy");
        shopper.TakeRewards();
        After(0.5, "wheel_charged");
        shopper.Press("btnGold");
        After(5, "wheel_spins");
        shopper.TakeRewards();
    }

    private void Store()
    {
        shopper.Enter("tabGold");
        shopper.AskForGold();
        shopper.SayOk();
        shopper.AskForGold();
        shopper.AwaitSheet();
        After(0.5, "store_taken");
        shopper.Press("btnComeAgain");
        // An empty set of items on sale is put straight into the client, and the shop is then
        // opened anew in Cash mode to show it.
        run.In(static () => ManagerPayStore.Instance.SetOnSellPayItem(new ServerBitArray()));
        run.Open("shop", new[] { (int)Client.Ui.Shop.PanelShop.eShopMode.Cash });
        After(0.5, "store_closed");
    }

    private void Revival()
    {
        using var game = run = new GameRun(Device(), "login");
        shopper = new Shopper(run);
        // The whole of the player's gold is paid away before the hero falls, so the questions
        // about revival are answered with an empty purse.
        run.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, (int)player.State.Gold));
        run.LetHeroFall();
        shopper.SayYes();
        run.Wait(0.6);
        shopper.SayYes();
        After(1, "gold_in_battle");
    }
}
