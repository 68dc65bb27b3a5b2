/*
 * Plays each hard stage several times with a hero who follows one narrow plan, and fails if that
 * plan wins more than half the battles. HardStages picks stage, hero and foe from the rule book,
 * and each battle then calls Act for the player's hero alone. Act buys, strikes or walks,
 * whichever succeeds first. Strike and Walk both aim through AimOf at the cells that Prey names,
 * and IsSafe keeps the hero from stopping near enemy towers.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A hero who keeps out of the tower's reach, or walks up to the great beast, strikes that alone and minds nobody else.</summary>
public sealed class SingleMindedTests
{
    private const int Battles = 8;
    private const int Beast = 31;
    private const int TowerReach = 3;

    [Fact]
    public void A_hard_stage_isnt_won_by_striking_one_thing_from_one_place()
    {
        var stages = HardStages();
        var wins = new int[stages.Count];
        Parallel.For(0, stages.Count * Battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            // Eight indices in a row belong to one stage: i = 19 is the fourth battle of the stage
            // at index 2.
            var (stage, hero, foe) = stages[i / Battles];
            // Neighbouring seeds begin with nearly the same draws, so they are stirred.
            using var run = new BattleRun(new Pairing(hero, foe, (int)(unchecked((uint)(i + 1) * 2_654_435_761) >> 1), stage, IsPlayer: true));
            var own = run.Scene.chessFactory.CharList.First(static unit => unit.isHero() && unit.IsInTeam(1));
            run.Think = unit => unit == own && !unit.isDead && Act(unit);
            if (run.Play().Winner == 1)
                Interlocked.Increment(ref wins[i / Battles]);
        });
        // Four wins of eight still pass, five don't. Comparing with an empty list makes a failure
        // name the stages concerned.
        Assert.Equal([], stages.Zip(wins).Where(static entry => entry.Second > Battles / 2).Select(static entry => $"stage {entry.First.ID}: {entry.Second} of {Battles}"));
    }

    /// <summary>Each hero's hard level, and the daily places for the one who shoots farther than a tower.</summary>
    private static List<(int ID, int Hero, int Foe)> HardStages()
    {
        const int tevin = 6;
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        // The list is filled here, while the host's scope is still open; a lazy query would run
        // after both were disposed. Where a stage names no hero, tevin is taken.
        return [..
            from row in StageDataPacket.Instance.DataList
            where row.id is (> 8000 and < 9000) or (> 1000 and < 2000)
            let hero = row.needhero is [> 0 and var own, ..] ? own : tevin
            select (row.id, SkinDataPacket.Instance.GetHeroSkin(hero, 0)!.id, row.showboss[0])];
    }

    private static bool Act(CharObject hero)
    {
        hero.isAIControl = true;
        var acts = Buy(hero) || Strike(hero) || Walk(hero);
        hero.isAIControl = false;
        return acts;
    }

    /// <summary>
    /// Takes the first offer that is unsold and affordable. Without a free place, or with no such
    /// offer, the index is -1 and nothing is bought.
    /// </summary>
    private static bool Buy(CharObject hero)
    {
        var offer = hero.CanBuyEquipWeapon() < 0 ? -1 : Array.FindIndex(hero.storeWeapon, item => item is { weaponID: > 0, isBuy: false } && hero.CheckWeaponMoney(item.weaponID));
        if (offer >= 0)
            hero.RequestBuyWeapon(hero.storeWeapon[offer].weaponID, offer, -1);
        return offer >= 0;
    }

    /// <summary>
    /// Usable skills go first, in the order of their slots, and the plain attack is left for when
    /// none reaches the prey.
    /// </summary>
    private static bool Strike(CharObject hero)
    {
        foreach (var slot in Blows(hero).Where(static slot => slot.CanUseSkill()))
        {
            if (AimOf(slot, hero.chessPosition) is { } cell)
            {
                hero.RequestSkill(slot.skillID, cell);
                return true;
            }
        }
        if (!hero.CanActionAttack(true) || AimOf(hero.GetAttackSkill(), hero.chessPosition) is not { } near)
            return false;
        hero.RequestAttack(near);
        return true;
    }

    /// <summary>
    /// Cells from which a blow would reach the prey come first, even if that skill can't be used
    /// this turn; then the nearest to the prey, then the lowest index. Index 0 and "no cell found"
    /// both give 0, and both mean staying. The path's first node is dropped, so it needs at least
    /// two.
    /// </summary>
    private static bool Walk(CharObject hero)
    {
        if (!hero.CanActionMove(0) || Prey() is not { Count: > 0 } prey)
            return false;
        var factory = SceneBattle.Instance.chessFactory;
        var moves = factory.FindMovePosition(hero, hero.moveSpeed);
        var best = Enumerable.Range(0, moves.Count).Where(i => !moves[i].isPassOnly && IsSafe(moves[i].position))
            .OrderByDescending(i => Blows(hero).Append(hero.GetAttackSkill()).Any(slot => AimOf(slot, moves[i].position) is not null))
            .ThenBy(i => prey.Min(cell => MapVector.LineDistance(cell, moves[i].position))).ThenBy(static i => i).FirstOrDefault();
        if (best == 0 || hero.GetFinalPath(moves, best, false) is not { Count: > 1 } path)
            return false;
        SceneBattle.Instance.ReceiveMoveResponse(hero.objID, [.. path.Skip(1).Select(static node => node.position)]);
        return true;
    }

    private static IEnumerable<SkillSlot> Blows(CharObject hero) =>
        Enumerable.Range(0, CharObject.HERO_SKILLS).Select(hero.GetHeroSkill).OfType<SkillSlot>().Where(static slot => slot.skillData is { PAttackDamage: > 0 } or { PMagicDamage: > 0 });

    /// <summary>
    /// Null when the slot or its action is missing or no prey lies in range, so callers need a
    /// single check.
    /// </summary>
    private static MapVector? AimOf(SkillSlot? slot, MapVector from) =>
        slot?.actionData?.GetCastRange(from, false).Find(static cell => Prey().Contains(cell.position))?.position;

    /// <summary>
    /// A living beast hides the towers from view. It covers two by two cells, from its own position
    /// to one further in both directions, and a blow on any of them counts. Without it each living
    /// enemy tower gives its cell, and with none left the list is empty.
    /// </summary>
    private static List<MapVector> Prey()
    {
        var foes = SceneBattle.Instance.chessFactory.CharList.FindAll(static unit => !unit.isDead && unit.IsInTeam(2));
        return foes.Find(static unit => unit.chessTag == Beast) is { } beast
            ? [.. Enumerable.Range(0, 4).Select(i => beast.chessPosition + new MapVector(i % 2, i / 2))]
            : [.. foes.Where(static unit => unit.isTower()).Select(static unit => unit.chessPosition)];
    }

    /// <summary>
    /// Distance 3 is still too near, 4 is safe. Fallen towers and those of team 1 don't count.
    /// </summary>
    private static bool IsSafe(MapVector cell) => SceneBattle.Instance.chessFactory.CharList
        .TrueForAll(unit => unit.isDead || !unit.isTower() || unit.IsInTeam(1) || MapVector.LineDistance(cell, unit.chessPosition) > TowerReach);
}
