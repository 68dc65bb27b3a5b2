using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The smith of a battle, with the mouse: twelve offers in two rows, and six places below them.</summary>
public sealed class StoreTests : IDisposable
{
    private const int Pike = 7002, Knife = 5013;

    private readonly GameRun game = new();

    public StoreTests()
    {
        game.EnterSkirmish();
        Assert.True(game.WaitUntil(() => game.Shows("Btn_start"), 60), game.Read());
        game.Wait(1);
        game.Click("Btn_start");
        Assert.True(game.WaitUntil(static () => SceneBattle.Instance is { isPlayerControl: true } battle && battle.CanUseBattleStore(), 60), game.Read());
        game.In(static () => Hero.AddMoney(5000, false));
        game.Click("btnBuyWeapon");
        game.Wait(0.5);
    }

    public void Dispose() => game.Dispose();

    private static CharObject Hero => SceneBattle.Instance.CurrentPlayer!;

    [Fact]
    public void Weapons_are_bought_with_taps_and_drags_replaced_and_thrown_away()
    {
        var first = OfferAt(2);
        game.Click(Offer(2));
        Assert.Equal(0, Carried(0));
        game.Click(Offer(2));
        Await(0, first);

        // What is bought leaves its place to the offers behind it.
        var second = OfferAt(2);
        Assert.NotEqual(first, second);
        game.Drag(Offer(2), Place(4));
        Await(4, second);

        var third = OfferAt(6);
        game.Drag(Offer(6), Place(4));
        Answer("No");
        Assert.Equal(second, Carried(4));
        game.Drag(Offer(6), Place(4));
        Answer("Yes");
        Await(4, third);

        // An empty place has nothing to give, and beside the places nothing is dropped.
        game.Drag(Place(2), Offer(0));
        Assert.False(game.Shows("_yesnoPage"));
        game.Drag(Place(0), game.Pixels(166, 340));
        Assert.False(game.Shows("_yesnoPage"));
        game.Drag(Place(0), Offer(9));
        Answer("Yes");
        Await(0, 0);
        Assert.Equal(third, Carried(4));
        Assert.Empty(game.In(static () => UIDragDropItem.draggedItems));
    }

    [Fact]
    public void A_tap_too_many_chooses_the_next_offer_and_does_not_buy_it()
    {
        var first = OfferAt(0);
        for (var taps = 0; taps < 3; taps++)
        {
            game.Click(Offer(0));
            game.Wait(0.4);
        }
        game.Wait(1);

        Assert.Equal([first, 0, 0, 0, 0, 0], game.In(static () => Hero.equipWeapon.ToArray()));
    }

    [Fact]
    public void Who_carries_six_weapons_is_told_so()
    {
        game.In(static () =>
        {
            for (var place = 0; place < 6; place++)
                Hero.SetEquipWeapon(Hero.storeWeapon[11 - place].weaponID, place);
        });
        var carried = Carried(0);
        game.Click(Offer(1));
        game.Click(Offer(1));
        Assert.True(game.WaitUntil(() => game.Shows("_conformPageTitle"), 2), game.Read());
        Assert.Equal(carried, Carried(0));
    }

    /// <summary>A Gatebreaker, made from a pike and a knife.</summary>
    [Theory]
    [InlineData(0, 0, 0, false)]
    [InlineData(Pike, 0, 0, false)]
    [InlineData(Pike, Knife, 1, false)]
    [InlineData(Pike, Knife, 0, true)]
    public void A_weapon_is_made_only_from_all_its_parts(int second, int third, int missing, bool isMade)
    {
        const int gatebreaker = 7014;
        game.In(() =>
        {
            int[] offers = [gatebreaker, second, third];
            for (var i = 0; i < Hero.storeWeapon.Length; i++)
                Hero.storeWeapon[i] = new CharObject.BattleStoreItem { weaponID = offers.ElementAtOrDefault(i) };
            var price = new[] { gatebreaker, Pike, Knife }.Sum(static id => GameData.Instance.GetWeaponsData(id)!.Price);
            Hero.AddMoney(price - missing - Hero.Money, false);
            PanelManager.Instance.MarkPanelDirty("Panel_battle_store");
        });
        game.Wait(0.5);
        game.Click(Offer(0));
        game.Wait(0.5);
        game.Click(Offer(0));
        game.Wait(2);
        Assert.Equal(isMade ? gatebreaker : 0, Carried(0));
    }

    /// <summary>While minions and towers move, nothing changes hands, and the smith says so.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_answer_that_comes_after_the_turn_is_too_late(bool isThrownAway)
    {
        game.Drag(Offer(0), Place(0));
        Assert.True(game.WaitUntil(static () => Hero.equipWeapon[0] != 0, 5));
        game.Wait(1);
        var carried = Carried(0);
        game.Drag(isThrownAway ? Place(0) : Offer(0), isThrownAway ? Offer(9) : Place(0));
        Assert.True(game.WaitUntil(() => game.Shows("_yesnoPage"), 5), game.Read());
        game.Wait(0.5);
        game.In(static () => SceneBattle.Instance.SendPlayerSyncTurn(false));
        Assert.True(game.WaitUntil(static () => !SceneBattle.Instance.CanUseBattleStore(), 5));
        game.Click("_yesnoPageBtnYes");
        Assert.True(game.WaitUntil(() => game.Read().Contains("The smith is back in a moment."), 2), game.Read());
        game.Wait(5);
        Assert.Equal(carried, Carried(0));
    }

    private Vector2 Offer(int cell) => game.Pixels(-280 + cell % 6 * 112, 50 - cell / 6 * 190);

    private Vector2 Place(int place) => game.Pixels(-280 + place * 112, -428);

    private int OfferAt(int cell) => game.In(() => Hero.storeWeapon.Where(static offer => !offer.isBuy && offer.weaponID > 0).ElementAt(cell).weaponID);

    private int Carried(int place) => game.In(() => Hero.equipWeapon[place]);

    private void Await(int place, int weapon) => Assert.True(game.WaitUntil(() => Hero.equipWeapon[place] == weapon, 5), game.Read());

    private void Answer(string answer)
    {
        Assert.True(game.WaitUntil(() => game.Shows("_yesnoPage"), 5), game.Read());
        game.Wait(0.5);
        game.Click("_yesnoPageBtn" + answer);
        game.Wait(0.5);
    }
}
