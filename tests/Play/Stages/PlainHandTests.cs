/*
 * Plays whole battles with a scripted player hero and judges them in bulk. One test counts how
 * often a hero wins by simple rules, the other watches whether the foe walks back and forth. In
 * both, the battle asks Think for an action, and Think tries Buy, Hit, Walk, Flee or GoHome in a
 * fixed order until one answers true. Hit and Walk value their targets through FindAim, while
 * Walk, Flee and GoHome weigh the enemy team's attack tables. Battles run up to four at a time, so
 * results are gathered with Interlocked or a concurrent bag.
 */
using System.Collections.Concurrent;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Who strikes and casts at whoever is in reach, and otherwise walks to where a skill hits from outside the foe's towers.</summary>
public sealed class PlainHandTests
{
    private const int Rounds = 6;

    /// <summary>Eight of ten is much; chance alone adds a twentieth.</summary>
    private const double Most = 0.85;
    private const int Cordial = 102, HearthCall = 16, Hurts = 1;
    private static readonly int[] skins = [10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110];
    private static readonly int[] weapons = [5013, 7002, 101, 215, 105, 216, 201, 206], staffs = [7025, 204, 101, 106, 212, 104, 103, 206];

    /// <summary>Who takes care drinks a second cordial, both early, and goes home when the turn's work is done.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_hero_wins_nearly_always_by_plain_play(bool takesCare)
    {
        var wins = new int[skins.Length];
        var pairs = skins.Length * skins.Length;
        Parallel.For(0, pairs * Rounds, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            // The index runs through own skin, then foe, then round: i = 25 gives own 3 (skin 40)
            // against foe 2 (skin 30), and i = 146 is the same pair one round later.
            var (own, foe) = (i % skins.Length, i / skins.Length % skins.Length);
            if (own == foe)
                return;
            // The product wraps within 32 bits and the shift by one keeps it a non-negative int,
            // so neighbouring indices get seeds that lie far apart.
            using var run = new BattleRun(new Pairing(skins[own], skins[foe], (int)(unchecked((uint)(i + 1) * 2_654_435_761) >> 1), IsPlayer: true));
            if (takesCare)
            {
                var player = run.Scene.chessFactory.CharList.First(static unit => unit.isHero() && unit.IsInTeam(1));
                // GoHome gives up while the hero has no such skill, so it is put into the slot
                // before the battle is played.
                player.equipSkill[1] = HearthCall;
                player.MarkUpdateCharAbility();
            }
            run.Think = hero =>
            {
                hero.isAIControl = true;
                // The order is the priority, as evaluation stops at the first true. Targets worth
                // less than 3 are hit only once no better cell is left to walk to, and going home
                // comes last.
                var acts = !hero.isDead && !hero.isSoul && (Buy(hero, takesCare) || Hit(hero, 3) || Walk(hero) || Hit(hero, 1) || takesCare && GoHome(hero));
                hero.isAIControl = false;
                return acts;
            };
            if (run.Play().Winner == 1)
                Interlocked.Increment(ref wins[own]);
        });
        // A hero meets 10 others 6 times each, so at most 0.85 * 60 = 51 wins pass.
        var most = Most * (skins.Length - 1) * Rounds;
        Assert.True(wins.Max() <= most, $"Of {(skins.Length - 1) * Rounds} battles won: {string.Join(", ", skins.Zip(wins, static (skin, won) => $"{skin} {won}"))}.");
    }

    /// <summary>The player strikes whoever comes near and keeps out of all danger.</summary>
    [Theory]
    [InlineData(6043, 0)]
    [InlineData(6112, 0)]
    [InlineData(16071, 7)]
    public void Nobody_strolls_to_and_fro(int stage, int level)
    {
        var strolls = new ConcurrentBag<string>();
        Parallel.For(0, skins.Length * Rounds, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            // The own index is shifted by 1 to 6 against the foe's, so a skin does not meet
            // itself: i = 25 gives foe 3 (skin 40, or 47 with level 7) and own 28 % 11 = 6 (skin
            // 70).
            using var run = new BattleRun(new Pairing(skins[(i + 1 + i / skins.Length) % skins.Length], skins[i % skins.Length] + level, i, stage, IsPlayer: true));
            run.Think = hero =>
            {
                hero.isAIControl = true;
                var acts = !hero.isDead && !hero.isSoul && (Buy(hero, true) || Hit(hero, 3) || Hit(hero, 1) || Flee(hero));
                hero.isAIControl = false;
                return acts;
            };
            var foe = run.Scene.chessFactory.CharList.First(static unit => unit.isHero() && unit.IsInTeam(2));
            // Where it has ended its last turns, in which it did nothing but walk.
            var ends = new List<MapVector>();
            foe.onAttack += _ => ends.Clear();
            foe.onUseSkill += _ => ends.Clear();
            var turn = 0;
            while (run.Scene.CurBattleState > PhaseState.SetCamera)
            {
                run.Step();
                if (BattleGlobal.Instance.CurSubTurnNumber == turn)
                    continue;
                // From here on the code runs once per half-turn. When team 1 comes to move, the
                // foe has just finished, so its cell is noted then; a death breaks the series.
                turn = BattleGlobal.Instance.CurSubTurnNumber;
                if (foe.isDead)
                    ends.Clear();
                else if (BattleGlobal.Instance.CurTeamID == 1)
                    ends.Add(foe.chessPosition);
                // Four cells must read A B A B with A and B different. Standing still four times
                // doesn't count, and neither do fewer than four entries.
                if (ends is not [.., var a, var b, var c, var d] || a != c || b != d || a == b)
                    continue;
                strolls.Add($"{foe.name} {i}, half-turn {turn}: {string.Join(' ', ends)}");
                break;
            }
        });
        // Of 66 battles, 6 may contain a stroll, as the limit is 6.6. A battle adds one entry at
        // most, because the loop breaks there.
        Assert.True(strolls.Count <= 0.1 * skins.Length * Rounds, string.Join('\n', strolls));
    }

    /// <summary>
    /// Walks to the reachable cell with the least danger plus row, and only if that is strictly
    /// better than staying. A cell without danger in row 7 rates 7 and beats one with danger 40 in
    /// row 2. MinBy throws on an empty sequence, so at least one cell to stop on must be reachable.
    /// </summary>
    private static bool Flee(CharObject hero)
    {
        if (!hero.CanActionMove(0))
            return false;
        var dangers = BattleGlobal.Instance.GetEnemyTeam(hero.ownTeamID)!.AttackTable;
        int Rate(MapVector cell) => dangers[cell.x, cell.y] + cell.y;
        var moves = hero.chessFactory.FindMovePosition(hero, hero.moveSpeed);
        var to = Enumerable.Range(0, moves.Count).Where(i => !moves[i].isPassOnly).MinBy(i => Rate(moves[i].position));
        if (Rate(moves[to].position) >= Rate(hero.chessPosition) || hero.GetFinalPath(moves, to, false) is not { } path)
            return false;
        hero.RequestMove(path.ConvertAll(static node => node.position));
        return true;
    }

    /// <summary>
    /// With 1000 health at most, the careful hero drinks at 800 or below, the other below 500.
    /// Otherwise the first weapon of the list still missing is bought; if it can't be had yet,
    /// nothing later in the list is tried. Array.Find gives 0 once all are owned. A cordial skips
    /// the check for a free weapon place.
    /// </summary>
    private static bool Buy(CharObject hero, bool takesCare)
    {
        var isHurt = (takesCare ? hero.maxHp - hero.hpBase >= 200 : hero.hpBase * 2 < hero.maxHp)
            && hero.BuyWeaponList.Count(static id => id == Cordial) < (takesCare ? 2 : 1);
        var id = isHurt ? Cordial : Array.Find(hero.magicDamage > hero.physicalDamage ? staffs : weapons, id => hero.GetEquipWeapon(id) < 0);
        if (id == 0 || !isHurt && hero.CanBuyEquipWeapon() < 0 || !hero.CheckBuyWeapon(id, -1))
            return false;
        hero.BuyWeapon(id, 0, -1);
        return true;
    }

    /// <summary>
    /// Leaves only from row 2 on and when the danger on its cell is at least half its health:
    /// danger 300 sends home a hero with 600, but not one with 601.
    /// </summary>
    private static bool GoHome(CharObject hero)
    {
        var danger = BattleGlobal.Instance.GetEnemyTeam(hero.ownTeamID)!.AttackTable[hero.chessPosition.x, hero.chessPosition.y];
        if (hero.chessPosition.y < 2 || danger * 2 < hero.hpBase || hero.GetOwnSkillState(HearthCall)?.CanUseSkill() != true)
            return false;
        hero.RequestSkill(HearthCall, hero.chessPosition);
        return !hero.IsActionDone;
    }

    /// <summary>
    /// The least worth applies to the plain strike alone; a skill needs 3 in any case. The answer
    /// is read from IsActionDone after the request, not from the branch taken.
    /// </summary>
    private static bool Hit(CharObject hero, int least)
    {
        if (hero.CanActionAttack(false) && FindAim(hero.attackAction!, hero.chessPosition) is var strike && strike.Worth >= least)
            hero.RequestAttack(strike.Cell);
        else if (FindSkills(hero).Select(slot => (slot.skillID, Aim: FindAim(slot.actionData!, hero.chessPosition))).FirstOrDefault(static cast => cast.Aim.Worth >= 3) is { skillID: > 0 } cast)
            hero.RequestSkill(cast.skillID, cast.Aim.Cell);
        return !hero.IsActionDone;
    }

    private static bool Walk(CharObject hero)
    {
        var skill = FindSkills(hero).FirstOrDefault();
        // Who can still strike stays for it.
        if (!hero.CanActionMove(0) || skill is null && hero.CanActionAttack(false) && FindAim(hero.attackAction!, hero.chessPosition).Worth > 0)
            return false;
        var foes = BattleGlobal.Instance.GetEnemyTeam(hero.ownTeamID)!;
        var moves = hero.chessFactory.FindMovePosition(hero, hero.moveSpeed);
        // The cast to a nullable index tells "no such cell" apart from index 0.
        var best = Enumerable.Range(0, moves.Count).Where(i => !moves[i].isPassOnly && moves[i].position != hero.chessPosition)
            .OrderByDescending(i => Rate(moves[i].position)).Cast<int?>().FirstOrDefault();
        if (best is not { } to || Rate(moves[to].position) <= Rate(hero.chessPosition) || hero.GetFinalPath(moves, to, false) is not { } path)
            return false;
        hero.RequestMove(path.ConvertAll(static node => node.position));
        return true;

        // With a skill ready, a hero in its reach from row 5 gives 400 - 10, less 0.3 for each
        // point of danger. Without one, danger alone counts.
        double Rate(MapVector cell) => foes.AttackTower[cell.x, cell.y] > 0 ? -999
            : (skill is null ? 0 : FindAim(skill.actionData!, cell).Worth * 100 - Math.Abs(cell.y - 3) * 5) - foes.AttackTable[cell.x, cell.y] * 0.3;
    }

    /// <summary>
    /// Empty slots fall out through OfType. The query is lazy, so whether a skill can be used is
    /// asked anew at each enumeration.
    /// </summary>
    private static IEnumerable<SkillSlot> FindSkills(CharObject hero) =>
        Enumerable.Range(0, 3).Select(hero.GetHeroSkill).OfType<SkillSlot>().Where(static slot => slot.skillData is { DamageLogic: Hurts } row
            && !row.IsSkillType(SkillGameData.FLAG_NEED_MOVE) && !row.IsSkillType(SkillGameData.FLAG_DISPLACE) && slot.CanUseSkill());

    /// <summary>The cell where most is hit: a hero counts 4, a tower 3, anything else 1.</summary>
    private static (int Worth, MapVector Cell) FindAim(SkillAction action, MapVector from) =>
        action.GetCastRange(from, false).Select(node => (action.GetCastTarget(from, node.position, false).Where(static unit => unit.IsInTeam(2)).Sum(static unit => unit.isHero() ? 4 : unit.isTower() ? 3 : 1), node.position))
            .DefaultIfEmpty().MaxBy(static aim => aim.Item1);
}
