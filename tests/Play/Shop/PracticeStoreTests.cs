using Runemarch.Client.Data;
using Runemarch.Server.People;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class PracticeStoreTests : AtTheFair
{
    private const int Handful = 10;

    [Fact]
    public void Gold_that_is_taken_comes_once_and_what_is_left_or_fails_does_not()
    {
        Ada.Enter("tabGold");
        Assert.Equal("Free (practice)", Game.Text("_btnBuy"));
        Ada.AskForGold();
        Ada.Press("btnLeaveGold");
        AssertEnded(Rich);

        Ada.AskForGold();
        // The server takes no further order.
        Game.HearServer();
        Game.OnServer(static (_, player) => player.State.Orders.AddRange(Enumerable.Repeat(new StoreOrder(), 10)));
        Ada.Press("btnTakeGold");
        AssertEnded(Rich);

        Ada.AskForGold();
        var button = Game.PlaceOf("btnTakeGold");
        Game.Click(button);
        Game.Click(button);
        Ada.SayOk();
        AssertEnded(Rich + Handful);

        // The second time on one day there is only the time to wait, and the shelf says so beforehand.
        Ada.Await(() => Game.Text("_btnBuy") == "Free tomorrow", "the shelf's new price");
        Ada.Press("_btnBuy");
        Ada.SayYes();
        Ada.Await(() => Game.Shows("btnComeAgain"), "the store's sheet");
        Assert.Matches(@"\d\d:\d\d:\d\d", Game.Text("lbTerms"));
        Assert.False(Game.Shows("btnTakeGold"));
        Ada.Press("btnComeAgain");
        AssertEnded(Rich + Handful);
    }

    [Fact]
    public void Who_comes_back_on_the_same_day_sees_what_was_taken_before()
    {
        Game.OnServer(static (_, player) => player.State.Today.StoreProducts.Add(1));
        Ada.Enter("tabGold");
        Ada.Await(() => Game.Text("_btnBuy") == "Free tomorrow", "the price of what was taken");
    }

    [Fact]
    public void A_sheet_that_is_left_alone_cancels_itself()
    {
        Ada.Enter("tabGold");
        Ada.AskForGold();
        Game.In(static () => Engine.Time.Scale = 50);
        Ada.Await(() => !Game.Shows("btnTakeGold"), "the end of the sheet");
        Game.In(static () => Engine.Time.Scale = 1);
        AssertEnded(Rich);
    }

    [Fact]
    public void A_second_connection_ends_the_purchase_and_its_sheet()
    {
        Ada.Enter("tabGold");
        Ada.AskForGold();
        using (Game.OnAnotherMachine())
            Ada.Await(() => !Game.Shows("btnTakeGold"), "the end of the sheet");
        Ada.SayOk();
        Game.SignIn();
        AssertEnded(Rich);
    }

    [Fact]
    public void A_purchase_goes_on_over_a_restart_of_the_server()
    {
        Ada.Enter("tabGold");
        Ada.AskForGold();
        Game.Server.Restart();
        Ada.Await(() => Game.Server.Call(static realm => realm.Online.Any()), "the client's return", seconds: 100);
        Ada.Press("btnTakeGold");
        Ada.SayOk();
        AssertEnded(Rich + Handful);
    }

    [Fact]
    public void Gold_that_a_revival_lacks_is_fetched_over_the_battle()
    {
        const int left = 25;
        Game.OnServer(static (realm, player) => realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, Rich - left));
        var hero = Game.LetHeroFall();
        Ada.SayYes();
        Game.Wait(0.6);
        Ada.SayYes();
        Ada.AskForGold();
        Ada.Press("btnTakeGold");

        Ada.Await(() => !hero.isSoul && !hero.isDead, "the revival");
        Ada.Await(MousePlayer.MayAct, "the player's move", seconds: 60);
        Assert.Equal((left + Handful - Game.In(static () => GameData.GetUseNumValue(26, 1)), false), (Ada.Gold, Game.Shows("Panel_shop_cash")));
    }

    private void AssertEnded(int gold)
    {
        Ada.Await(() => Ada.IsFree, "the end of the purchase");
        Game.Wait(0.5);
        Assert.Equal((gold, gold, false), (Ada.Gold, Stored(static state => state.Gold), Game.Shows("btnTakeGold")));
    }
}
