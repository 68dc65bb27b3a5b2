using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Shop;
using Xunit;
using static Runemarch.Client.State.ManagerLoginBonusCard;

namespace Runemarch.Tests.Play;

public sealed class BonusGameTests : AtTheFair
{
    private static int PendingRewards => ManagerReward.Instance.GetRewardListAll().Count;

    [Fact]
    public void On_a_new_day_each_calendar_opens_by_itself_and_keeps_the_player_until_its_bonus_is_taken()
    {
        Game.OnServer(static (_, player) => player.State.Calendars.Clear());
        Game.PassServerTime(TimeSpan.FromDays(1));
        foreach (var title in (string[])["Welcome", "The smith's week", "Every day"])
            TakeBonusOf(title);
        Game.Wait(2);
        Assert.Equal(("home", 50_600), (Ada.SubScene, Money));

        Game.Open("dailybonus", 5);
        Ada.Press("btnDailyBonus");
        Assert.True(Game.Shows("Panel_show_reward"));
    }

    [Fact]
    public void A_new_VIP_level_is_celebrated_where_the_bonus_is_taken()
    {
        Game.OnServer(static (_, player) =>
        {
            player.State.Calendars.Remove(5);
            player.State.BonusDays = 2;
        });
        Game.PassServerTime(TimeSpan.FromDays(1));
        Ada.Press("btnTake", before: 1);
        Ada.TakeRewards();
        Ada.Await(() => Game.Shows("PANEL_daily_bonus/fxVipLvUp"), "the sign of the new level", seconds: 5);
    }

    [Fact]
    public void Another_calendar_on_the_open_page_has_its_own_way_back()
    {
        Game.OnServer(static (_, player) => player.State.Calendars.Remove(1));
        Game.PassServerTime(TimeSpan.FromDays(1));
        Ada.Await(() => Game.Shows("btnTake") && Game.Text("btnTake") == "Take it", "a bonus that waits");
        Assert.False(Game.Shows("PANEL_daily_bonus/btnBack"));
        Game.Open("dailybonus", 5);
        Game.Wait(0.5);
        Assert.True(Game.Shows("PANEL_daily_bonus/btnBack"));
    }

    [Fact]
    public void All_six_cards_can_be_won_and_the_table_shows_what_the_server_gave()
    {
        Ada.Press("barGuild");
        Ada.Press("PageChat/btnEnergy", before: 1);
        for (var slot = 0; slot < 6; slot++)
        {
            PickCard(slot);
            Ada.TakeRewards();
            if (slot < 5)
                Ada.Press("BtnRetry");
        }
        var won = Stored(static state => state.CardTable.Cards.Zip(state.CardTable.Slots).OrderBy(static card => card.Second).Select(static card => (card.First.Type, card.First.Id, card.First.Count)).ToList());
        Assert.Equal(won, Game.In(static () => Table.rewardItems.Select(static card => (card.RewardType, card.RewardID, card.RewardCount)).ToList()));
        Assert.False(Game.Shows("BtnRetry"));

        Game.PassServerTime(TimeSpan.FromHours(7.1));
        PickCard(3);
        Ada.TakeRewards();
        Assert.Equal("Games today: 2 of 3", Game.Text("txtDayTimes"));
    }

    [Fact]
    public void Leaving_the_table_at_any_moment_finishes_the_step()
    {
        foreach (var (slot, seconds) in new[] { 0, 0.3, 1.0 }.Index())
        {
            Game.Open("login_bonus");
            PickCard(slot);
            LeaveAfter(seconds);
            Assert.Equal((eBonusState.WaitForGet, slot + 1), Game.In(static () => (Instance.State, PendingRewards)));

            Game.Open("login_bonus");
            Ada.Press("BtnRetry");
            LeaveAfter(seconds * 1.5);
            Assert.Equal(eBonusState.WaitForPick, Game.In(static () => Instance.State));
        }
        Game.Open("login_bonus");
        PickCard(3);
        AssertShownWithTheNextPrize(3);
    }

    [Fact]
    public void A_card_whose_reply_was_lost_lies_open_when_the_link_is_back()
    {
        Game.Open("login_bonus");
        Game.Wait(1);
        var won = Stored(static state =>
        {
            (state.CardTable.Slots[1], state.CardTable.MayPick, state.CardTable.NextGame) = (4, false, int.MaxValue);
            return state.CardTable.Cards[1];
        });
        Game.CutLink();
        Ada.Await(() => Game.Shows("BtnRetry"), "the server's table", seconds: 60);
        Assert.Equal((won.Type, won.Id, false), Game.In(static () =>
            (Table.rewardItems[4].RewardType, Table.rewardItems[4].RewardID, Table.rewardItems[4].m_cardBigBackSprite!.Object.Active)));
    }

    [Fact]
    public void The_wheel_stops_on_the_prize_that_was_won_and_shows_new_ones_after_a_reset()
    {
        Game.Open("lottery");
        Ada.Press("btnEnergy");
        Ada.Await(() => Game.Shows("Panel_reward"), "the prize");
        Game.Wait(1);
        var lit = Game.In(() => Wheel.LotteryCard.MinBy(cell => (cell.Position - Wheel.spriteChoice.Position).Length())!);
        var card = Game.Find("modeLotteryItem").Get<Client.Ui.Kit.RewardItemHandler>()!;
        Assert.Equal((card.RewardType, card.RewardID), (lit.RewardType, lit.RewardID));
        Ada.TakeRewards();
        Assert.Equal($"Spin: {PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_ENERGY)} energy", Game.Text("btnEnergy"));

        var gold = Ada.Gold;
        Ada.Press("btnReset");
        Game.Wait(3.5);
        AssertWheelIsTrue();
        Assert.Equal(gold - PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_RESET_GOLD), Ada.Gold);
    }

    [Fact]
    public void Every_end_of_a_spin_or_a_reset_leaves_the_wheel_ready_and_keeps_the_prize()
    {
        Game.OnServer(static (_, player) => player.State.WheelCharge = 80);
        var prizes = 0;
        foreach (var (button, seconds) in new[] { ("btnGold", 0), ("btnEnergy", 1), ("btnGold", 3), ("btnReset", 0.6), ("btnReset", 1.8) })
        {
            Game.Open("lottery");
            AssertWheelIsTrue();
            Ada.Press(button);
            LeaveAfter(seconds);
            Assert.Equal(prizes += button == "btnReset" ? 0 : 1, Game.In(static () => PendingRewards));
        }
        Game.Open("lottery");
        Ada.Press("btnGold");
        AssertShownWithTheNextPrize(prizes);
        Game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, (int)player.State.Gold));
        foreach (var button in (string[])["btnGold", "btnReset"])
        {
            Ada.Press(button);
            Ada.Press("_yesnoPageBtnNo");
            AssertWheelIsTrue();
        }
    }

    private static PanelLoginBonus Table => PanelManager.Instance.GetPanel<PanelLoginBonus>("Panel_login_bonus")!;

    private static PanelLottery Wheel => PanelManager.Instance.GetPanel<PanelLottery>("Panel_lottery")!;

    private int PriceOf(int column) => Game.In(() => GameData.GetUseNumValue(column, 0));

    private void TakeBonusOf(string title)
    {
        Ada.Await(() => Game.Shows("btnTake") && Game.Text("btnTake") == "Take it", title);
        Assert.Equal((title, false), (Game.Text(title == "Every day" ? "Groupdaily" : "GroupNewMember"), Game.Shows("PANEL_daily_bonus/btnBack")));
        Ada.Press("btnTake", before: 0.8);
        Ada.TakeRewards();
        Ada.Press("PANEL_daily_bonus/btnBack");
    }

    private void PickCard(int slot)
    {
        Ada.Await(() => Game.Shows("txtTip"), "the cards");
        Game.Wait(0.7);
        Game.Click(Game.In(() => GameRun.PlaceOf(Game.Host, Table.rewardItems[slot].Object)));
        Game.Step();
    }

    private void LeaveAfter(double seconds)
    {
        Game.Wait(seconds);
        // At home the prize would be shown at once.
        Game.Open("friend");
        AssertFree();
    }

    private void AssertShownWithTheNextPrize(int kept)
    {
        Ada.Await(() => Game.Shows("Panel_reward"), "the prizes");
        Game.Wait(1.5);
        Assert.Equal(kept + 1, Game.In(() => Game.Find("Panel_reward").GetAllBelow<Client.Ui.Kit.RewardItemHandler>().Count));
        Ada.TakeRewards();
    }

    private void AssertWheelIsTrue()
    {
        AssertFree();
        Assert.Equal(
            Stored(static state => state.Wheel.Select(static prize => (prize.Type, prize.Id, prize.Count, 1f)).ToList()),
            Game.In(static () => Wheel.LotteryCard.Select(static cell => (cell.RewardType, cell.RewardID, cell.RewardNum, cell.Object.LocalScale.X)).ToList()));
        Assert.True(Game.Shows("btnEnergy"));
    }
}
