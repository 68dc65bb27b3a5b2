using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The screens around a battle: preparation, store, result, replay controls.</summary>
public sealed class BattlePanelsTests : IDisposable
{
    private readonly GameRun game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_player_prepares_buys_gives_up_watches_it_again_and_is_back()
    {
        game.EnterSkirmish();
        Await("Panel_hero_prepare");
        game.Wait(1.5);
        DragSkillIntoFirstPlace();
        game.Click("Btn_start");
        WaitForTurn(1);
        Assert.Equal(game.In(static () => ManagerHero.Instance.GetItem(Hero.heroID)!.GetSummonSkill(0)), game.In(static () => Hero.equipSkill[0]));

        BuyTheFirstWeapon();
        for (var turn = 2; turn <= 3; turn++)
        {
            game.Click("UIBtnTurn");
            WaitForTurn(turn);
        }
        game.Click("btnMenu");
        game.Wait(0.5);
        game.Click("option0");
        Await("_yesnoPage");
        game.Click("_yesnoPageBtnYes");

        Await("Panel_battle_sub");
        game.Wait(3.5);
        Assert.Equal("Defeat", game.Text("lbYouLose"));
        game.Click("btnNext");
        Await("btnReplay");
        game.Wait(2);
        game.Click("btnReplay");

        Await("Panel_battle_replay");
        game.Click("btnSwitch");
        game.Wait(1);
        game.Click("btnClose");
        Await("_yesnoPage");
        Assert.False(game.In(static () => BattleTime.IsRunning()));
        game.Click("_yesnoPageBtnYes");
        game.WaitForLobby();
        Assert.Equal(1, game.In(static () => Time.Scale));
    }

    [Fact]
    public void What_is_pressed_while_the_board_comes_in_lies_over_no_start()
    {
        game.EnterSkirmish();
        while (!game.Shows("Panel_hero_prepare"))
            game.Press(Key.Tab);
        game.Wait(4);
        Assert.True(game.CanPress("Btn_start"), game.Read());
    }

    private static Client.Battle.Board.CharObject Hero => SceneBattle.Instance.chessFactory.GetHeroByPID(BattleGlobal.Instance.MyPlayerID)[0];

    private void Await(string name)
    {
        Assert.True(game.WaitUntil(() => game.Shows(name), 60), $"{name} doesn't come.\n{game.Read()}");
        game.Wait(0.5);
    }

    private void WaitForTurn(int turn) => Assert.True(
        game.WaitUntil(() => BattleGlobal.Instance is { IsMyControl: true } battle && battle.CurTurnNumber == turn && SceneBattle.Instance.CanUseBattleStore(), 120),
        $"Turn {turn} doesn't come.\n{game.Read()}");

    private void DragSkillIntoFirstPlace()
    {
        var before = game.In(static () => ManagerHero.Instance.GetItem(ManagerMatch.Instance.Self!.HeroID[0])!.GetSummonSkill(0));
        game.Click(game.Pixels(174, 298));
        game.Wait(0.5);
        game.Drag(game.Pixels(73, -96), game.Pixels(-105, 160));
        Assert.NotEqual(before, game.In(static () => ManagerHero.Instance.GetItem(ManagerMatch.Instance.Self!.HeroID[0])!.GetSummonSkill(0)));
    }

    private void BuyTheFirstWeapon()
    {
        game.Click("btnBuyWeapon");
        Await("Panel_battle_store");
        var money = game.In(static () => Hero.Money);
        game.Click("fxSelectWeapon");
        Assert.True(game.WaitUntil(static () => Hero.equipWeapon[0] > 0), "nothing was bought");
        Assert.True(game.In(static () => Hero.Money) < money);
        game.Click("btnBack");
        Assert.False(game.In(static () => PanelManager.Instance.PanelIsActive("Panel_battle_store")));
    }
}
