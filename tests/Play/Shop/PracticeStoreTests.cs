using System.Net;
using System.Runtime.CompilerServices;
using Runemarch.Client.Data;
using Runemarch.Client.Platform;
using Runemarch.Server.Web;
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
        Ada.Press("_btnBuy");
        Ada.Press("_yesnoPageBtnNo");
        AssertEnded(Rich);

        var paths = PathsOf(Game.Server.Call(static realm => realm.Web));
        var takeOrder = paths[PracticeStore.OrderPath];
        paths[PracticeStore.OrderPath] = static _ => Task.FromResult(WebReply.Of(HttpStatusCode.Forbidden));
        Ada.AskForGold();
        AssertEnded(Rich);

        paths[PracticeStore.OrderPath] = takeOrder;
        Ada.AskForGold();
        Ada.SayOk();
        AssertEnded(Rich + Handful);

        // The second time on one day there is only the time to wait, and the shelf says so beforehand.
        Ada.Await(() => Game.Text("_btnBuy") == "Free tomorrow", "the shelf's new price");
        Ada.AskForGold();
        Ada.AwaitSheet();
        Assert.Matches(@"\d\d:\d\d:\d\d", Game.Text("lbTerms"));
        Ada.Press("btnComeAgain");
        AssertEnded(Rich + Handful);
    }

    [Fact]
    public void Who_comes_back_on_the_same_day_sees_what_was_taken_before()
    {
        TakeBefore();
        Ada.Enter("tabGold");
        Ada.Await(() => Game.Text("_btnBuy") == "Free tomorrow", "the price of what was taken");
    }

    [Fact]
    public void A_sheet_that_is_left_alone_cancels_itself()
    {
        TakeBefore();
        Ada.Enter("tabGold");
        Ada.AskForGold();
        Ada.AwaitSheet();
        Game.In(static () => Engine.Time.Scale = 50);
        Ada.Await(() => !Game.Shows("btnComeAgain"), "the end of the sheet");
        Game.In(static () => Engine.Time.Scale = 1);
        AssertEnded(Rich);
    }

    [Fact]
    public void A_second_connection_ends_the_purchase_and_its_sheet()
    {
        TakeBefore();
        Ada.Enter("tabGold");
        Ada.AskForGold();
        Ada.AwaitSheet();
        using (Game.OnAnotherMachine())
            Ada.Await(() => !Game.Shows("btnComeAgain"), "the end of the sheet");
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
        Ada.Await(() => Game.Shows("_conformPageBtnYes"), "the gold", seconds: 100);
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

        Ada.Await(() => !hero.isSoul && !hero.isDead, "the revival");
        Ada.Await(MousePlayer.MayAct, "the player's move", seconds: 60);
        Assert.Equal((left + Handful - Game.In(static () => GameData.GetUseNumValue(26, 1)), false), (Ada.Gold, Game.Shows("Panel_shop_cash")));
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_paths")]
    private static extern ref Dictionary<string, Func<WebCall, Task<WebReply>>> PathsOf(WebDesk web);

    private void TakeBefore() => Game.OnServer(static (_, player) => player.State.Today.StoreProducts.Add(1));

    private void AssertEnded(int gold)
    {
        Ada.Await(() => Ada.IsFree, "the end of the purchase");
        Game.Wait(0.5);
        Assert.Equal((gold, gold, false), (Ada.Gold, Stored(static state => state.Gold), Game.Shows("btnComeAgain")));
    }
}
