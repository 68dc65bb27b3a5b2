/*
 * Plays one battle through the real interface: start, fight, result pages, replay and the return
 * to the lobby. The test loops once a second and lets Act make one decision whenever MayAct allows
 * it, until the result panel shows. Act reads the board through game.In but carries out its choice
 * by clicks, which Tap aims at board cells. WaitFor ties the stages together, since each button
 * appears only after the stage before it.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A battle from the choice of the hero to the way home, with the mouse alone.</summary>
public sealed class WholeBattleTests : IDisposable
{
    /// <summary>
    /// Rounds of the battle loop, each lasting at least one second of waiting.
    /// </summary>
    private const int LongestBattle = 30 * 60;

    private readonly GameRun game = new();

    public void Dispose() => game.Dispose();

    private static CharObject Hero => SceneBattle.Instance.CurrentPlayer!;

    [Fact]
    public void A_player_fights_to_the_end_watches_it_again_and_goes_home()
    {
        game.Click("btnStart");
        WaitFor("Btn_start");
        game.Click("Btn_start");
        Assert.True(game.WaitUntil(MayAct, 60), game.Read());
        game.Click("btnMenu");
        game.Click("btnMenuClose");

        // Reaching the limit doesn't fail here; the WaitFor behind the loop then fails and reports
        // what is on the screen.
        for (var seconds = 0; !game.Shows("Panel_battle_sub") && seconds < LongestBattle; seconds++)
        {
            if (game.In(MayAct))
                Act();
            game.Wait(1);
        }
        WaitFor("btnNext");
        // The result may span several pages, so the button is clicked until it is gone.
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
        // Passing half-turn 2 proves that the replay advances without any order from the player.
        Assert.True(game.WaitUntil(static () => BattleGlobal.Instance.CurSubTurnNumber > 2, 120), "The replay stands still.");
        game.Click("btnView");
        WaitFor("_yesnoPageBtnYes");
        game.Click("_yesnoPageBtnYes");
        WaitFor("btnStart");
    }

    private static bool MayAct() => SceneBattle.Instance is { isPlayerControl: true, isReadyForTurn: true, isReadyForControl: true } && BattleGlobal.Instance.IsMyControl;

    /// <summary>Buys what is recommended, strikes what is in reach, walks towards the nearest enemy, ends the turn.</summary>
    private void Act()
    {
        // One action per call, in order of preference; the turn ends only when nothing else is
        // possible.
        if (game.Shows("weaponCardSmall"))
            game.Click("weaponCardSmall");
        else if (game.In(static () => Hero.CanActionAttack(true) ? Hero.attackAction!.GetCastRange(Hero.chessPosition, false)[0] : null) is { } target)
            Tap(target.position);
        else if (game.In(NextStep) is { } step)
        {
            Tap(step);
            Tap(step);
        }
        else
            game.Click("UIBtnTurn");
    }

    private static MapVector? NextStep()
    {
        if (Hero.isDead || !Hero.CanActionMove(0))
            return null;
        var enemies = Hero.chessFactory.CharList.FindAll(static unit => !unit.isDead && !unit.IsInTeam(Hero) && !unit.isSpace());
        // Without enemies every distance is 0, so no cell is nearer than the hero's own and the
        // method returns null.
        int Distance(MapVector cell) => enemies.Count == 0 ? 0 : enemies.Min(enemy => (enemy.chessPosition - cell).magnitude);
        var best = Hero.mapMoveRange.Where(static node => !node.isPassOnly).MinBy(node => Distance(node.position));
        // Strictly nearer, or the hero would pace about: at distance 3, a best cell also at 3
        // gives null and the turn ends.
        return best is not null && Distance(best.position) < Distance(Hero.chessPosition) ? best.position : null;
    }

    private void Tap(MapVector cell)
    {
        const int width = 109;
        // Cells are 109 units wide, counted from the point (2.5, 3.35). Cell (3, 4) gives 109 *
        // 0.5 = 54.5 and 109 * 0.65 = 70.85.
        game.Click(game.Pixels(width * (cell.x - 2.5f), width * (cell.y - 3.35f)));
        game.Wait(0.2);
    }

    private void WaitFor(string name)
    {
        Assert.True(game.WaitUntil(() => game.Shows(name), 60), $"{name} doesn't come\n{game.Read()}");
        game.Wait(1);
    }
}
