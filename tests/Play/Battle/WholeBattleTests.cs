using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A battle from its preparation to the way home, with the mouse alone.</summary>
public sealed class WholeBattleTests : IDisposable
{
    private const int LongestBattle = 30 * 60;

    private readonly GameRun game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_player_fights_to_the_end_watches_it_again_and_goes_home()
    {
        game.EnterSkirmish(foe: 1);
        WaitFor("Btn_start");
        game.Click("Btn_start");
        Assert.True(game.WaitUntil(MousePlayer.MayAct, 60), game.Read());
        game.Click("btnMenu");
        game.Click("btnMenuClose");

        var player = new MousePlayer(game);
        var tower = game.In(static () => SceneBattle.Instance.chessFactory.CharList.First(static unit => unit.isTower() && !unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID)).chessPosition);
        player.Tap(tower, held: 1.5);
        game.Wait(2);
        Assert.True(game.In(() => Map.Instance.GridManager.GetUnit(tower.x, tower.y - 1) is { gridEnemyAttack.ActiveInHierarchy: true }), "A tower that is held doesn't show where it shoots.");
        for (var seconds = 0; !game.Shows("Panel_battle_sub") && seconds < LongestBattle; seconds++)
        {
            player.Act();
            game.Wait(1);
        }
        WaitFor("btnNext");
        while (game.Shows("btnNext"))
        {
            game.Click("btnNext");
            game.Wait(2);
        }
        game.Click("btnReplay");
        WaitFor("btnView");
        Assert.True(game.WaitUntil(static () => SceneBattle.Instance is { isGamePlaying: true }, 60));
        // Who watches plays no part: these would buy, and end the turn.
        game.Press(Key.B);
        game.Press(Key.Space);
        Assert.True(game.WaitUntil(static () => BattleGlobal.Instance.CurSubTurnNumber > 2, 120), "The replay stands still.");
        game.Click("btnView");
        WaitFor("_yesnoPageBtnYes");
        game.Click("_yesnoPageBtnYes");
        game.WaitForLobby();
    }

    private void WaitFor(string name)
    {
        Assert.True(game.WaitUntil(() => game.Shows(name), 60), $"{name} doesn't come\n{game.Read()}");
        game.Wait(1);
    }
}
