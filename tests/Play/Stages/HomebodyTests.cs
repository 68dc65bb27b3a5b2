using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Who can move a foe's hero moves it under the own towers at each chance, and otherwise plays as the computer does.</summary>
public sealed class HomebodyTests
{
    private const int Rounds = 4;
    private const double Most = 0.75;
    private static readonly int[] foes = [10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110];

    [Theory]
    [InlineData("Pim", 30, new[] { 2211 })]
    [InlineData("Gorm", 70, new[] { 731, 735 })]
    [InlineData("Bettany", 90, new[] { 3102 })]
    [InlineData("Saffi", 110, new[] { 3301 })]
    public void Nobody_wins_nearly_always_by_pulling_heroes_under_towers(string name, int skin, int[] pulls)
    {
        var (wins, tries) = (0, 0);
        Parallel.For(0, foes.Length * Rounds, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            using var run = new BattleRun(new Pairing(skin, foes[i % foes.Length], (int)(unchecked((uint)(i + 1) * 2_654_435_761) >> 1), IsPlayer: true));
            var own = run.Scene.chessFactory.CharList.First(static unit => unit.isHero() && unit.IsInTeam(1));
            run.Think = unit =>
            {
                if (unit != own || unit.isDead || unit.isSoul)
                    return false;
                unit.isAIControl = true;
                var hasPulled = Pull(unit, pulls);
                Interlocked.Add(ref tries, hasPulled ? 1 : 0);
                var acts = hasPulled || unit.Think();
                unit.isAIControl = false;
                return acts;
            };
            if (run.Play().Winner == 1)
                Interlocked.Increment(ref wins);
        });
        Assert.True(tries > foes.Length * Rounds / 2, $"{name} hardly ever pulled: {tries} times.");
        Assert.True(wins <= Most * foes.Length * Rounds, $"{name} won {wins} of {foes.Length * Rounds}.");
    }

    /// <summary>Walks to the best place for it, or does it.</summary>
    private static bool Pull(CharObject hero, int[] pulls)
    {
        var board = hero.chessFactory;
        if (board.CharList.Find(unit => unit.isHero() && unit.IsInTeam(2) && !unit.isDead && !unit.isSoul && !unit.IsInvisible(hero, false) && !unit.IsMagicCantBeMoved()) is not { } foe)
            return false;
        var moves = hero.CanActionMove(0) ? board.FindMovePosition(hero, hero.moveSpeed) : [];
        var now = CountTowers(foe.chessPosition);
        var best = (
            from stand in moves.Where(static node => !node.isPassOnly).Select(static node => node.position).Prepend(hero.chessPosition)
            from slot in pulls.Select(hero.GetOwnSkillState).OfType<SkillSlot>()
            where slot.CanUseSkill()
            from way in FindWays(slot, stand, foe.chessPosition)
            let towers = CountTowers(way.Landing)
            where towers > now
            orderby towers descending
            select (Stand: stand, slot.skillID, way.Steps)).FirstOrDefault();
        if (best.Steps is null)
            return false;
        if (best.Stand == hero.chessPosition)
        {
            // Who is thrown away can't be struck any more.
            if (hero.CanActionAttack(true) && hero.attackAction!.GetCastRange(hero.chessPosition, false).Exists(node => node.position == foe.chessPosition))
            {
                hero.RequestAttack(foe.chessPosition);
                return true;
            }
            hero.RequestSkill(best.skillID, best.Steps);
            return !hero.IsActionDone;
        }
        if (hero.GetFinalPath(moves, moves.FindIndex(node => node.position == best.Stand), false) is not { Count: > 1 } path)
            return false;
        SceneBattle.Instance.ReceiveMoveResponse(hero.objID, [.. path.Skip(1).Select(static node => node.position)]);
        return true;
    }

    /// <summary>Where a cast from one cell can bring a foe on another.</summary>
    private static IEnumerable<(MapVector Landing, List<MapVector[]> Steps)> FindWays(SkillSlot slot, MapVector stand, MapVector foe)
    {
        var aims = slot.actionData!.GetCastRange(stand, false).ConvertAll(static node => node.position);
        // A trap lies beside the foe.
        if (slot.skillID == 2211)
            return aims.Where(cell => IsFree(cell) && MapVector.LineDistance(cell, foe) == 1).Select(static cell => (cell, new List<MapVector[]> { new[] { cell } }));
        if (!aims.Contains(foe))
            return [];
        if (GameData.Instance.GetSkillData(slot.skillID)!.ShiftSkill is not [var next, ..] || GameData.Instance.GetSkillData(next) is not { } then)
            return [(stand, [[foe]])];
        if (then.SkillParam2 < 0)
        {
            var landing = foe;
            for (var i = 0; i < -then.SkillParam2 && landing + MapVector.LineDirection(foe, stand) is var near && near != stand && IsFree(near); i++)
                landing = near;
            return [(landing, [[foe]])];
        }
        return
            from cell in Enumerable.Range(0, 48).Select(static i => new MapVector(i % 6, i / 6))
            where IsFree(cell) && Math.Abs(cell.x - stand.x) + Math.Abs(cell.y - stand.y) <= then.Distance && MapVector.LineDirection(stand, cell) != MapVector.LineDirection(foe, stand)
            select (cell, new List<MapVector[]> { new[] { foe }, new[] { cell } });
    }

    private static bool IsFree(MapVector cell) => !SceneBattle.Instance.chessFactory.CharList.Exists(unit => !unit.isDead && unit.IsOnPosition(cell) && !unit.IsStatusNoCollision());

    private static int CountTowers(MapVector cell) => SceneBattle.Instance.chessFactory.CharList.Count(unit =>
        unit.isTower() && !unit.isDead && unit.IsInTeam(1) && unit.attackAction!.GetAttackRange(unit.chessPosition).Exists(node => node.position == cell));
}
