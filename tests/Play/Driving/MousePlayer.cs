/*
 * Chooses and carries out at most one action per call of Act, so a caller repeats it while the
 * battle goes on. The order counts: a weapon card on show comes first, then an attack, then a
 * step, and the turn is ended only when none of these is left. The state is read inside game.In,
 * the clicks are made outside it.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Tests.Play;

/// <summary>Plays a battle with the mouse alone: buys what is recommended, strikes what is in reach, walks towards the enemy.</summary>
public sealed class MousePlayer(GameRun game)
{
    private static CharObject Hero => SceneBattle.Instance.CurrentPlayer!;

    public static bool MayAct() => SceneBattle.Instance is { isPlayerControl: true, isReadyForTurn: true, isReadyForControl: true } && BattleGlobal.Instance.IsMyControl;

    /// <summary>Does the next thing, if it is the player's turn.</summary>
    public void Act()
    {
        if (!game.In(MayAct))
            return;
        if (game.Shows("weaponCardSmall"))
        {
            game.Click("weaponCardSmall");
        }
        else if (game.In(static () => Hero.CanActionAttack(true) ? Hero.attackAction!.GetCastRange(Hero.chessPosition, false)[0] : null) is { } target)
        {
            Tap(target.position);
        }
        else if (game.In(NextStep) is { } step)
        {
            Tap(step);
            Tap(step);
        }
        else
        {
            game.Click("UIBtnTurn");
        }
    }

    private static MapVector? NextStep()
    {
        if (Hero.isDead || !Hero.CanActionMove(0))
            return null;
        var enemies = Hero.chessFactory.CharList.FindAll(static unit => !unit.isDead && !unit.IsInTeam(Hero) && !unit.isSpace());
        // Without enemies each cell is at distance 0, so none is nearer than the hero's own and
        // there is no step.
        int Distance(MapVector cell) => enemies.Count == 0 ? 0 : enemies.Min(enemy => (enemy.chessPosition - cell).magnitude);
        var best = Hero.mapMoveRange.Where(static node => !node.isPassOnly).MinBy(node => Distance(node.position));
        // Only a strictly nearer cell counts: from 3 away, a best cell at 3 gives null, and Act
        // ends the turn instead of pacing to and fro.
        return best is not null && Distance(best.position) < Distance(Hero.chessPosition) ? best.position : null;
    }

    public void Tap(MapVector cell, double held = 0)
    {
        // Cell (3, 4) becomes 109 * 0.5 = 54.5 and 109 * 0.65, about 70.85.
        const int width = 109;
        game.Click(game.Pixels(width * (cell.x - 2.5f), width * (cell.y - 3.35f)), held: held);
        game.Wait(0.2);
    }
}
