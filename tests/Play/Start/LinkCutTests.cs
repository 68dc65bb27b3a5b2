using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Web;
using Runemarch.Tests.Players;
using Xunit;

namespace Runemarch.Tests.Play.Start;

/// <summary>The link to the game server breaks while a player is on the way in.</summary>
public sealed class LinkCutTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly Machine machine = new();
    private readonly Cable cable;
    private readonly GameRun game;

    public LinkCutTests()
    {
        cable = new Cable(server.Game.EndPoint);
        game = machine.Start(HomeDoor.DoorOf(() => server.Game, cable.Port));
        game.Await("btnGameStart");
    }

    public void Dispose()
    {
        machine.Dispose();
        cable.Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData(eLoginState.Login)]
    [InlineData(eLoginState.Scene)]
    [InlineData(eLoginState.Map)]
    [InlineData(eLoginState.Map_Ok)]
    public void Whatever_the_step_the_player_is_told_in_the_end_and_gets_in_when_it_is_mended(eLoginState step)
    {
        game.Stepping = () =>
        {
            if (game.In(static () => SceneGlobal.LoginState) < step)
                return;
            game.Stepping = null;
            cable.IsDown = true;
            cable.Cut();
        };
        game.Click("btnGameStart");
        Assert.True(game.WaitUntil(() => game.Shows("_conformPageBtnYes"), 120), game.Read());

        cable.IsDown = false;
        Assert.Equal("The connection is lost. Try again?", game.AnswerBox());
        game.AwaitLobby();

        Assert.True(game.In(static () => ManagerHero.Instance.GetItems().Any(static hero => hero.isBought) && PlayerGlobal.Instance.Name == "Ada"));
        Assert.False(game.In(static () => PanelManager.Instance.PanelIsActive("Panel_loading_block")));
    }

    [Fact]
    public void A_recorded_battle_goes_on_to_its_end_and_leads_home()
    {
        const string demonstration = "731";
        game.SignIn();
        game.In(static () => NetBattleQueue.Instance.LoadBattleLog(demonstration, 1));
        Assert.True(game.WaitUntil(static () => SceneController.Instance is { isLoading: false, CurScene.SceneName: "battle" }, 30));
        cable.Cut();
        Assert.True(game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Login_Fail));
        Assert.True(game.WaitUntil(static () => SceneGlobal.LoginState == eLoginState.Map_Ok, 30));

        Assert.True(game.WaitUntil(() => game.Shows("_yesnoPageBtnNo"), 60), game.Read());
        game.Wait(0.5);
        game.Click("_yesnoPageBtnNo");
        game.AwaitLobby();
    }

    [Fact]
    public void A_battle_that_ends_with_the_link_takes_its_questions_along()
    {
        game.SignIn();
        game.LetHeroFall();
        Assert.True(game.WaitUntil(() => game.Shows("_yesnoPage"), 10), game.Read());
        cable.Cut();
        Assert.True(game.WaitUntil(static () => SceneController.Instance is { isLoading: false, CurScene.SceneName: "lobby" }, 60), game.Read());
        game.Wait(3);
        Assert.False(game.Shows("_yesnoPage"), game.Read());
        game.AnswerBox();
        game.AwaitLobby();
    }
}
