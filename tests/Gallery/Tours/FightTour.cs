/*
 * Sets up a skirmish, fills its board with wounded units, and photographs three falls and the win
 * that follows the last. Walk brings the battle to the player's first move before anything touches
 * the board, since Board and Hero read the live scene. Crowd adds the units, Explain holds a skill
 * button for its card, and Fell strikes down one enemy and takes a strip of pictures. The enemy
 * hero must fall last, because the win screen is awaited right after it.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>A crowded board, then a soldier's, a tower's and a hero's fall as strips of moments, and the win.</summary>
internal sealed class FightTour : Tour
{
    private const int Pikeling = 1113;
    private const int Slingling = 1212;
    private const int Ram = 4010;
    private const int Den = 4001;

    /// <summary>
    /// Waits between pictures, not times from the blow: they add up to 0.08, 0.22, 0.42, 0.67, 1.02
    /// and 1.52 seconds.
    /// </summary>
    private static readonly double[] pauses = [0.08, 0.14, 0.2, 0.25, 0.35, 0.5];

    private static readonly (int Unit, int X, int Y, int Team)[] crowd =
    [
        (Pikeling, 2, 1, 2), (Ram, 0, 3, 2), (Pikeling, 1, 3, 1), (Slingling, 2, 3, 2), (Ram, 3, 3, 1), (Pikeling, 4, 3, 2),
        (Pikeling, 1, 4, 2), (Pikeling, 2, 4, 1), (Slingling, 3, 4, 2), (Den, 3, 4, 2), (Slingling, 4, 4, 1), (Pikeling, 2, 5, 1), (Pikeling, 2, 6, 2),
    ];

    private static ChessFactory Board => SceneBattle.Instance.chessFactory;

    /// <summary>
    /// Looked up afresh at each use; First throws if team 1 has no hero on the board.
    /// </summary>
    private static CharObject Hero => Board.CharList.First(static unit => unit.isHero() && unit.IsInTeam(1));

    protected override void Walk()
    {
        using var run = new GameRun(Device(), "login");
        run.EnterSkirmish(hero: 1);
        run.WaitUntil(() => run.Shows("Btn_start"), 60);
        run.Wait(1);
        run.Click("Btn_start");
        run.WaitUntil(MousePlayer.MayAct, 60);
        run.In(Crowd);
        run.Wait(2.5);
        // Crowd put units straight on the board, so the hero's ranges are marked for renewal
        // before the move range is read below.
        run.In(static () => Hero.MarkRangesDirty());
        run.Wait(0.3);
        Picture(run, "crowd");
        Explain(run, "SkillButton03");

        // On the way somewhere: where the hero can go, and what it could strike from there.
        var goal = run.In(static () => Hero.mapMoveRange.Where(static node => !node.isPassOnly).MaxBy(static node => node.position.y)!.position);
        run.In(() => Hero.OnClick(goal));
        run.Wait(0.5);
        Picture(run, "way");

        // Crowd places three Slinglings, but just the one at 2, 3 stands on row 3.
        Fell(run, "soldier", static unit => unit.dataID == Slingling && unit.chessPosition.y == 3);
        Fell(run, "tower", static unit => unit.isTower());
        Fell(run, "hero", static unit => unit.isHero());
        run.WaitUntil(() => run.Shows("objYouWin"), 30);
        // The factor is also the picture's number: waits of 0.25, 0.5 and 1 second put them at
        // 0.25, 0.75 and 1.75 seconds.
        foreach (var moment in (int[])[1, 2, 4])
        {
            run.Wait(0.25 * moment);
            Picture(run, $"win_{moment}");
        }
        run.Wait(2);
        run.Click("btnNext");
        run.Wait(2);
        Picture(run, "players");
    }

    private static void Crowd()
    {
        foreach (var (id, x, y, team) in crowd)
        {
            var unit = Board.CreateComObject(id, new MapVector(x, y), team, null)!;
            // Spreads health from two fifths to full by position: a unit with 10 at 1, 3 gets 10 *
            // 2 / 5 = 4, one at 2, 1 keeps all 10. The floor of 1 keeps weak units from starting
            // at zero.
            unit.hpBase = Math.Max(1, unit.maxHp * (2 + (x + y) % 4) / 5);
        }
    }

    private void Explain(GameRun run, string skill)
    {
        var place = run.PlaceOf(skill);
        run.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        run.Wait(1.2);
        // Taken while the button is still held down; the release comes after it.
        Picture(run, "card");
        run.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
        run.Wait(0.6);
    }

    private void Fell(GameRun run, string name, Func<CharObject, bool> isVictim)
    {
        run.Wait(3);
        run.In(() =>
        {
            var blow = new DamageGroup(Hero);
            // Dead units are skipped in case the list still holds them, and First throws if no
            // living enemy matches.
            var victim = Board.CharList.First(unit => !unit.isDead && !unit.IsInTeam(Hero) && isVictim(unit));
            blow.AddInfo(victim.hpBase, DamageType.Real);
            Hero.DealDamage(victim, blow);
        });
        for (var i = 0; i < pauses.Length; i++)
        {
            run.Wait(pauses[i]);
            Picture(run, $"{name}_{i + 1}");
        }
    }
}
