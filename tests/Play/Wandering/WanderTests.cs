/*
 * Walks through the client at random, then drives it through chosen sequences that leave a screen,
 * a pop-up, a battle or a login half done. Apart from the random walk, each test opens a GameRun
 * of its own and disposes it at the end, so nothing is shared through fields. Client singletons
 * are touched inside game.In or a waiting predicate, while server state is reached through
 * OnServer or Server.Call. Clicks and commands start work that ends later, which is why waits such
 * as Await, UntilShown and WaitForLobby stand between the steps.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>A short wander, and the dead ends that long ones have found. The benchmark's "wander 1 --seed N" tells every step.</summary>
public sealed class WanderTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    public void Who_acts_at_random_meets_no_fault_and_finds_home(int seed)
    {
        var wander = Wanderer.Walk(seed, minutes: 3);
        // The fault's own text is the assertion message, so a failing seed tells what it met.
        Assert.True(wander.Fault is null, wander.Fault);
        // At least seven entries must have been seen: a walk that got stuck early without a fault
        // would satisfy the check above.
        Assert.True(wander.Seen.Count > 6, string.Join(", ", wander.Seen));
    }

    [Fact]
    public void The_bar_comes_back_however_the_legend_page_is_left()
    {
        using var game = new GameRun();
        game.TurnTo(LobbyType.Legend_Friend);
        game.TurnTo(LobbyType.Home);
        // The bar is tested by use: the shop panel can only come if the bar is back and answers
        // the click.
        game.Click("barShop");
        game.Await("Panel_shop");
    }

    [Fact]
    public void A_screen_that_was_left_before_it_had_come_is_filled_on_the_way_back()
    {
        using var game = new GameRun();
        // With the panel destroyed, the next call has to load it again. Mail then opens without a
        // wait in between, so the equip screen is left before it has come.
        game.In(static () => PanelManager.Instance.RemoveAndDestroyPanel("Panel_hero_equip"));
        game.In(static () => LobbyWays.Open("heroequip", new HeroEquipPram { HeroID = 3 }));
        game.Open("mail");
        game.In(LobbyWays.Back);
        game.Await("Panel_hero_equip");
        // Back is called without a hero, so the 3 can only stem from the parameter of the first
        // opening.
        Assert.Equal(3, game.Find("Panel_hero_equip").Get<PanelHeroEquip>()!.Hero?.ID);
    }

    [Fact]
    public void A_prize_can_be_closed_when_the_screen_that_showed_it_has_gone()
    {
        using var game = new GameRun();
        var party = new Party(game);
        game.Open("playerinfo");
        party.Click("Panel_Playerinfo btn03");
        party.Click("btnOpenRankResult");
        // Mail takes the place of the player info screen from which the rank result was opened,
        // and the pop-up must still close.
        game.Open("mail");
        party.Click("Panel_Rank_Result btnClose");
        Assert.False(game.Shows("Panel_Rank_Result"));
    }

    [Theory]
    [InlineData("Panel_Rank_Bonus")]
    [InlineData("Panel_Rank_Result")]
    [InlineData("Panel_Clear_Result")]
    public void A_prize_can_be_closed_when_the_screen_that_asked_for_it_has_gone_before_filling_it(string popUp)
    {
        using var game = new GameRun();
        // Loaded directly with null and no screen behind it, the pop-up gets no content, yet its
        // close button has to work.
        game.In(() => PanelManager.Instance.LoadPanelAndActive(popUp, null));
        new Party(game).Click($"{popUp} btnClose");
        Assert.False(game.Shows(popUp));
    }

    [Fact]
    public void A_command_behind_the_surrender_does_not_hold_the_result_back()
    {
        using var game = new GameRun(server: static options => options with { SearchTime = (1, 1) });
        var party = new Party(game);
        game.EnterMatch(ManagerMatch.FIGHT_FREE_1V1, hero: 2);
        party.Begin();
        party.Until(static _ => MousePlayer.MayAct());
        // The test doesn't wait between these two commands, so the surrender may be requested
        // while the first is still under way.
        game.In(static () => SceneBattle.Instance.SendBattleEnd(-1));
        game.In(static () => SceneBattle.Instance.SendSurrender(0));
        party.UntilShown("btnNext");
    }

    [Theory]
    [InlineData(ManagerMatch.FIGHT_HERO_ADVENTURE)]
    [InlineData(ManagerMatch.FIGHT_FREE_1V1)]
    public void Who_gives_up_in_the_first_turns_gets_nothing_for_it(int fightType)
    {
        using var game = new GameRun(server: static options => options with { SearchTime = (1, 1) });
        var party = new Party(game);
        // Read from the server's state before the match is entered. Comparing both values as a
        // pair at the end catches a gain as well as a loss.
        var (money, exp) = game.OnServer(static (_, player) => (player.State.Money, player.State.Exp));
        if (fightType == ManagerMatch.FIGHT_HERO_ADVENTURE)
            game.EnterStage(4011, fightType, hero: 1);
        else
            game.EnterMatch(fightType, hero: 2);
        party.Begin();
        party.Until(static _ => MousePlayer.MayAct());
        game.In(static () => SceneBattle.Instance.SendSurrender(0));
        party.UntilShown("btnNext");
        Assert.Equal((money, exp), game.OnServer(static (_, player) => (player.State.Money, player.State.Exp)));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(12)]
    public void A_battle_that_is_called_off_while_it_loads_leads_back_to_the_lobby(int frames)
    {
        using var game = new GameRun();
        var errors = new List<string>();
        // Subscribed before the skirmish is entered, so that errors from the first moment of
        // loading are caught too. Each line adds one entry if it is an error or exception,
        // otherwise none.
        game.In(() => Log.Written += line => errors.AddRange(line.Type is LogType.Error or LogType.Exception ? [line.Text + line.Trace] : []));
        game.EnterSkirmish();
        game.WaitUntil(static () => SceneController.Instance.isLoading);
        // Zero leaves as soon as loading is noticed; the larger counts let it get further before
        // it is called off.
        game.Step(frames);
        game.In(static () => GameGlobal.Instance.SwitchLobby());
        game.WaitForLobby();
        Assert.True(game.Shows("btnHeroPvp"));
        Assert.Empty(errors);
    }

    [Fact]
    public void A_last_copy_that_went_unheard_is_gone_after_the_next_login()
    {
        const int weapon = 201;
        // Exactly one copy, so that the payment of one below leaves zero.
        using var game = GameRun.Seeded(static (_, player) => player.State.Weapons[weapon] = 1);
        var id = game.In(static () => PlayerGlobal.Instance.playerID);
        // Must come before the payment: with the link down the client can't hear of the loss and
        // has to learn it when it is connected again.
        game.CutLink();
        game.Server.Call(realm => realm.Purse.Pay(realm.People.Find(id)!, GameDef.REWARD_TYPE_WEAPON, 1, weapon));
        game.Wait(10);
        Assert.Equal(0, game.In(static () => ManagerWeapon.Instance.GetItem(weapon)!.Count));
    }

    [Fact]
    public void Who_signs_in_anew_is_no_longer_searching()
    {
        // A search this long can't end by itself during the test, so an empty Room below means
        // that the new login ended it.
        using var game = new GameRun(server: static options => options with { SearchTime = (600, 600) });
        game.EnterMatch(ManagerMatch.FIGHT_FREE_1V1, hero: 2);
        game.Await("Panel_showvs");
        using var again = game.OnAnotherMachine();
        Assert.Null(again.OnServer(static (_, player) => player.Room));
        Assert.True(again.Shows("btnHeroPvp"));
    }
}
