using System.Collections.Concurrent;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class ComputerBattleTests
{
    [Fact]
    public void The_same_battle_twice_ends_alike()
    {
        var pairing = new Pairing(10, 20, 7);
        Outcome Play()
        {
            using var run = new BattleRun(pairing);
            return run.Play(200_000);
        }
        var first = Play();
        Assert.Equal(first, Play());
        Assert.True(first.Frames < 200_000, $"{first}");
    }

    [Theory]
    [InlineData(50, 60)]
    [InlineData(60, 50)]
    public void Heroes_have_steps_and_strikes_in_their_own_turns_only(int first, int second)
    {
        // Both slow the other, who gets faster again when a turn ends.
        using var run = new BattleRun(new Pairing(first, second, 7));
        while (run.Scene.CurBattleState > PhaseState.SetCamera)
        {
            run.Step();
            if (run.Scene.CurBattleState == PhaseState.Hero)
            {
                Assert.All(
                    run.Scene.chessFactory.CharList.Where(static unit => unit.isHero() && !unit.isDead && !unit.IsInTeam(BattleGlobal.Instance.CurTeamID)),
                    static unit => Assert.Equal((0, 0), (unit.moveSpeed, unit.GetAttackTime())));
            }
        }
    }

    [Fact]
    public void Computers_strike_the_hero_before_them_and_dont_just_walk_away()
    {
        const int heroes = 11, battles = 12;
        var (chances, left) = (0, new ConcurrentBag<string>());
        Parallel.For(0, heroes * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            using var run = new BattleRun(new Pairing(10 * (1 + i % heroes), 10 * (1 + (i + 1 + i / heroes % (heroes - 1)) % heroes), i));
            var units = run.Scene.chessFactory.CharList;
            var (turn, deeds) = (0, 0);
            foreach (var hero in units.Where(static unit => unit.isHero()))
            {
                hero.onAttack += _ => deeds++;
                hero.onUseSkill += _ => deeds++;
            }
            (CharObject Hero, MapVector From)? ready = null;
            while (run.Scene.CurBattleState > PhaseState.SetCamera)
            {
                if (BattleGlobal.Instance.CurSubTurnNumber != turn)
                {
                    if (ready is { Hero: { isDead: false } idler, From: var from } && deeds == 0 && idler.chessPosition != from)
                        left.Add($"{idler.name}, battle {i}, half-turn {turn}");
                    (turn, deeds, ready) = (BattleGlobal.Instance.CurSubTurnNumber, 0, null);
                }
                if (ready is null && deeds == 0 && run.Scene.CurBattleState == PhaseState.Hero
                    && units.Find(static unit => unit.isHero() && !unit.isDead && unit.IsInTeam(BattleGlobal.Instance.CurTeamID)) is { } next && CanStrikeHero(next))
                {
                    ready = (next, next.chessPosition);
                    Interlocked.Increment(ref chances);
                }
                run.Step();
            }
        });
        // Who is badly hurt may run.
        Assert.True(left.Count <= 0.015 * chances, $"{left.Count} of {chances}: {string.Join("; ", left.Take(5))}");
    }

    private static bool CanStrikeHero(CharObject hero) =>
        hero.CanActionAttack(false) && hero.attackAction!.GetCastRange(hero.chessPosition, false)
            .Exists(node => hero.attackAction.GetCastTarget(hero.chessPosition, node.position, false).Exists(foe => foe.isHero() && !foe.IsInTeam(hero) && !foe.IsInvisible(hero, false)));

    [Fact]
    public void Computers_end_no_turn_with_a_blow_left_for_the_hero_before_them()
    {
        const int heroes = 11, battles = 24;
        int[] levels = [0, 7];
        var (left, casts) = (new ConcurrentBag<string>(), new ConcurrentBag<string>());
        Parallel.For(0, heroes * levels.Length * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (hero, level, round) = (i % heroes, levels[i / heroes % levels.Length], i / heroes / levels.Length);
            using var run = new BattleRun(new Pairing(10 * (1 + hero) + level, 10 * (1 + (hero + 1 + round % (heroes - 1)) % heroes) + level, i));
            var board = run.Scene.chessFactory;
            foreach (var unit in board.CharList.Where(static unit => unit.isHero()))
                unit.onUseSkill += id => casts.Add($"{GameData.Instance.GetSkillData(id)!.Name} {level}");
            var (turn, quiet, open) = (0, 0, new List<string>());
            while (run.Scene.CurBattleState > PhaseState.SetCamera)
            {
                run.Step();
                if (BattleGlobal.Instance.CurSubTurnNumber != turn)
                {
                    turn = BattleGlobal.Instance.CurSubTurnNumber;
                    foreach (var skill in open)
                        left.Add($"{skill} {level}");
                    open = [];
                }
                quiet = board.processor.isIdle ? quiet + 1 : 0;
                if (quiet == 2 && run.Scene.CurBattleState == PhaseState.Hero)
                    open = [.. board.CharList.Where(static unit => unit.isHero() && !unit.isDead && unit.IsInTeam(BattleGlobal.Instance.CurTeamID)).SelectMany(FindOpenBlows)];
            }
        });
        Assert.DoesNotContain(
            left.GroupBy(static skill => skill).Select(skill => (Skill: skill.Key, Left: skill.Count(), Cast: casts.Count(cast => cast == skill.Key))),
            static skill => skill.Left > Math.Max(4, 0.06 * skill.Cast));
    }

    private static IEnumerable<string> FindOpenBlows(CharObject hero)
    {
        for (var spot = 0; spot < CharObject.HERO_SKILLS; spot++)
        {
            if (hero.GetHeroSkill(spot) is not { skillData: { DamageLogic: 1 } row, actionData: { } blow } slot || !slot.CanUseSkill() || row.IsSkillType(SkillGameData.FLAG_NEED_MOVE))
                continue;
            var reach = new SkillReach(blow);
            var cells = new List<MapVector>();
            reach.FindCastCells(hero.chessPosition, cells);
            if (cells.Exists(cell => blow.GetCastTarget(hero.chessPosition, cell, false).Exists(foe => foe.isHero() && !foe.IsInTeam(hero) && !foe.IsInvisible(hero, false) && foe.CalLostLife([SkillSimulation.CalcSkillTotalDamage(row, hero, foe)], AttackType.Skill) > 0)))
                yield return row.Name;
        }
    }
}
