/*
 * Plays many seeded battles and fails when a rate of wins, or of skills used or wasted, leaves its
 * bounds. The tests split a loop index into the case and the round, let a BattleRun fight it out
 * and compare the counts with a limit. Parallel loops run up to four battles at a time, so their
 * counts go through Interlocked or concurrent collections. The helpers below the tests read the
 * design tables under a Host of their own before the battles start. Watch steps a battle itself,
 * in place of Play, to judge single casts.
 */
using System.Collections.Concurrent;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Rates over many battles of the computer. They measure the design tables: a red one says that a change there has tipped the balance.</summary>
public sealed class BalanceTests
{
    /// <summary>
    /// The side of the first hero in a Pairing; the second hero is side 2.
    /// </summary>
    private const int Us = 1;
    private const int SnapBack = 2232;

    /// <summary>Two towers against one, or foes who run into them, would win by themselves. The computer's luck may win now and then.</summary>
    [Fact]
    public void A_player_who_only_ends_turns_wins_no_stage()
    {
        // Half is still allowed: 4 wins of 8 pass, 5 do not.
        const int battles = 8;
        var stages = StagesToFight();
        var wins = new int[stages.Count];
        // One index covers stage and battle: i = 19 is the fourth battle of the stage at place 2,
        // with seed 7919 * 20. The seed hangs on i and not on the thread. Interlocked is needed
        // because battles of one stage may end at the same time.
        Parallel.For(0, stages.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (stage, hero, foe) = stages[i / battles];
            using var run = new BattleRun(new Pairing(hero, foe, 7919 * (i + 1), stage, IsPlayer: true)) { Think = static _ => false };
            if (run.Play().Winner == Us)
                Interlocked.Increment(ref wins[i / battles]);
        });
        Assert.Equal([], stages.Zip(wins).Where(static entry => entry.Second > battles / 2).Select(static entry => $"stage {entry.First.ID}: {entry.Second} of {battles}"));
    }

    /// <summary>A computer that keeps away from towers for good, or falls under them, loses to a player who does nothing.</summary>
    [Fact]
    public void A_player_who_only_ends_turns_wins_no_match_against_a_computer()
    {
        const int battles = 60, most = battles / 4;
        int[] grounds = [101, 102, 103, 104];
        var (heroes, foes) = HeroesOfTheComputer();
        var losses = new int[foes.Count];
        Parallel.For(0, foes.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            // The round goes through the four grounds before it changes the hero: round 5 is the
            // second hero on ground 102. A foe may lose 15 of its 60 battles, not 16.
            var round = i % battles;
            using var run = new BattleRun(new Pairing(heroes[round / grounds.Length % heroes.Count], foes[i / battles], 7919 * (i + 1), grounds[round % grounds.Length], IsPlayer: true)) { Think = static _ => false };
            if (run.Play().Winner == Us)
                Interlocked.Increment(ref losses[i / battles]);
        });
        Assert.Equal([], foes.Zip(losses).Where(static entry => entry.Second > most).Select(static entry => $"skin {entry.First}: {entry.Second} of {battles}"));
    }

    /// <summary>Newcomers have these heroes in their first days, and play no better than the computer's beginners.</summary>
    [Fact]
    public void A_beginner_can_win_what_is_called_easy()
    {
        const int battles = 12;
        const int fewest = 3;
        var stages = EasyStagesOfNewcomers();
        var wins = new int[stages.Count];
        Parallel.For(0, stages.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (stage, beginner, foe) = stages[i / battles];
            // Think is left as it is, so the beginner does play. The seed uses i % battles, so the
            // stages are measured with the same twelve seeds.
            using var run = new BattleRun(new Pairing(beginner, foe, 7919 * (i % battles + 1), stage, IsPlayer: true));
            if (run.Play().Winner == Us)
                Interlocked.Increment(ref wins[i / battles]);
        });
        Assert.Equal([], stages.Zip(wins).Where(static entry => entry.Second < fewest).Select(static entry => $"stage {entry.First.ID} with skin {entry.First.Beginner}: {entry.Second} of {battles}"));
    }

    [Fact]
    public void Crafty_players_beat_clumsy_ones()
    {
        const int battles = 30, clumsy = 4, crafty = 7;
        var won = 0;
        for (var i = 0; i < battles; i++)
        {
            // The same heroes twice, with the sides changed.
            var (first, second) = (10 * (1 + i / 2 % 11), 10 * (1 + i / 2 * 3 % 11));
            // An even i and the next form a pair: i = 4 gives 37 against 74, and i = 5 gives 74
            // against 37. The crafty one is then on side 2, and side has to follow for the count
            // to be right.
            var side = 1 + i % 2;
            using var run = new BattleRun(side == 1 ? new Pairing(first + crafty, second + clumsy, i) : new Pairing(second + clumsy, first + crafty, i));
            if (run.Play().Winner == side)
                won++;
        }
        // 30 * 3 / 4 is 22 in whole numbers, so 23 wins are needed.
        Assert.True(won > battles * 3 / 4, $"{won} of {battles} battles were won");
    }

    [Fact]
    public void Computers_use_all_their_skills_and_send_few_blows_at_nobody()
    {
        const int heroes = 11, battles = 6;
        int[] levels = [0, 4, 7];
        var casts = new ConcurrentBag<(string Skill, bool IsWasted)>();
        var (own, used) = (new ConcurrentDictionary<(int Level, int Skill), string>(), new ConcurrentDictionary<(int Level, int Skill), bool>());
        Parallel.For(0, heroes * levels.Length * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            // The hero changes fastest, then the level, then the round: i = 100 is hero 1, level
            // 0, round 3, so 20 against 60. The foe stands 1 to 6 places further round the eleven
            // heroes and so is never the same one.
            var (hero, level, round) = (i % heroes, levels[i / heroes % levels.Length], i / heroes / levels.Length);
            using var run = new BattleRun(new Pairing(10 * (1 + hero) + level, 10 * (1 + (hero + 1 + round) % heroes) + level, i));
            foreach (var unit in run.Scene.chessFactory.CharList.Where(static unit => unit.isHero()))
            {
                foreach (var skill in GameData.Instance.GetMonsterData(unit.dataID)!.Skill.Take(3))
                    own[(level, skill)] = GameData.Instance.GetSkillData(skill)!.Name;
                unit.onUseSkill += skill => used[(level, skill)] = true;
            }
            Watch(run, casts);
        });
        Assert.Empty(own.Where(skill => !used.ContainsKey(skill.Key)).Select(static skill => $"{skill.Value} at {skill.Key.Level}"));
        // Asked for by itself, as the line above checks only what is among a hero's first three
        // skills.
        Assert.True(used.ContainsKey((0, SnapBack)));
        // Two wasted casts pass however few there were; above 25 casts the 8 percent decides, so
        // 100 casts may have 8.
        Assert.Empty(casts.GroupBy(static cast => cast.Skill)
            .Where(static skill => skill.Count(static cast => cast.IsWasted) > Math.Max(2, 0.08 * skill.Count()))
            .Select(static skill => $"{skill.Key}: {skill.Count(static cast => cast.IsWasted)} of {skill.Count()} casts"));
    }

    private static List<(int ID, int Beginner, int Foe)> EasyStagesOfNewcomers()
    {
        const int odra = 1, corin = 2, pim = 3, ansa = 5, toBeginner = 4, firstChallenge = 16_000;
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        // A row that needs a hero gives one entry if that hero is among the four, else none; a row
        // with no positive first needhero gives four. The spread runs the query at once, while the
        // host is still entered.
        return [..
            from row in StageDataPacket.Instance.DataList
            where row is { id: > 1000 and < firstChallenge, event_difficulty: 0, ap: > 0 }
            from hero in new[] { odra, corin, pim, ansa }
            where row.needhero is not [> 0 and var own, ..] || own == hero
            select (row.id, SkinDataPacket.Instance.GetHeroSkin(hero, 0)!.id + toBeginner, row.showboss[0])];
    }

    /// <summary>The first skin of each hero, and those in which the computer alone plays it, clumsily or well.</summary>
    private static (List<int> Heroes, List<int> Foes) HeroesOfTheComputer()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var skins = SkinDataPacket.Instance.DataList.Where(static skin => skin.HeroID > 0).ToList();
        return ([.. skins.Where(static skin => skin.IndexInHero == 0).Select(static skin => skin.id)], [.. skins.Where(static skin => skin.IndexInHero < 0).Select(static skin => skin.id)]);
    }

    /// <summary>Adventures and challenges with their own hero; Corin goes to the daily places and the events.</summary>
    private static List<(int ID, int Hero, int Foe)> StagesToFight()
    {
        const int corin = 2;
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        // The bounds themselves are left out: 1999 counts, 2000 does not. A row gives one entry
        // here, with Corin where no hero is needed.
        return [..
            from row in StageDataPacket.Instance.DataList
            where row.id is (> 1000 and < 2000) or (> 3000 and < 10_000) or (> 16_000 and < 17_000)
            let hero = row.needhero is [> 0 and var own, ..] ? own : corin
            select (row.id, SkinDataPacket.Instance.GetHeroSkin(hero, 0)!.id, row.showboss[0])];
    }

    /// <summary>A blow is wasted when no foe has lost life or come by an effect before the board is quiet again.</summary>
    private static void Watch(BattleRun run, ConcurrentBag<(string Skill, bool IsWasted)> casts)
    {
        const int hurts = 1;
        var board = run.Scene.chessFactory;
        // Shared by the handler and the loop. An empty skill means that no cast waits to be
        // judged; a second blow before the board is quiet replaces the first, which is then not
        // counted.
        var (skill, before, quiet) = ("", "", 0);
        foreach (var hero in board.CharList.Where(static unit => unit.isHero()))
        {
            hero.onUseSkill += id =>
            {
                if (GameData.Instance.GetSkillData(id) is { DamageLogic: hurts } row && !row.IsSkillType(SkillGameData.FLAG_NEED_MOVE))
                    (skill, before, quiet) = ($"{row.Name} {id}", See(), 0);
            };
        }
        while (run.Scene.CurBattleState > PhaseState.SetCamera)
        {
            run.Step();
            // Two idle steps in a row are needed, and a busy one starts the count again: idle,
            // busy, idle, idle gives 1, 0, 1, 2.
            quiet = board.processor.isIdle ? quiet + 1 : 0;
            if (skill.Length == 0 || quiet < 2)
                continue;
            casts.Add((skill, before == See()));
            skill = "";
        }

        // Covers the units of both sides, so a change of life, of the number of effects or of the
        // units present makes the blow count as a hit.
        string See() => string.Join(' ', board.CharList.Select(static unit => $"{unit.objID}:{unit.hpBase}:{unit.GetAllBuff().Count}"));
    }
}
