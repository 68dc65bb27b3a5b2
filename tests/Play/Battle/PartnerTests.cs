using System.Collections.Concurrent;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The computer beside a player who stays at home.</summary>
public sealed class PartnerTests
{
    private const int Battles = 10;
    private const int MostIdle = 20;

    [Fact]
    public void A_healthy_partner_goes_for_the_legend_but_seldom_wins_it_without_the_player()
    {
        const int odra = 10, stage = 2013;
        var (boss, partners) = WhoMeets(stage);
        var (turns, idle, won) = (new int[partners.Count], new int[partners.Count], 0);
        Parallel.For(0, partners.Count * Battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var pairing = new Pairing(odra, boss, (int)(unchecked((uint)(i + 1) * 2_654_435_761) >> 1), stage, IsPlayer: true, partners[i / Battles]);
            // A legend's turns have a clock: long frames would use it up.
            using var run = new BattleRun(pairing) { FrameLength = 0.1 };
            var heroes = run.Scene.chessFactory.CharList.FindAll(static unit => unit.isHero() && unit.IsInTeam(1));
            run.Think = static unit => unit.isAIControl && unit.Think();
            var (all, useless) = CountTurns(run, heroes.Find(static unit => unit.isAIControl)!);
            Interlocked.Add(ref turns[i / Battles], all);
            Interlocked.Add(ref idle[i / Battles], useless);
            if (run.Scene.CurBattleResult == 1)
                Interlocked.Increment(ref won);
        });
        Assert.Equal([], partners.Select((skin, at) => (skin, Share: 100 * idle[at] / turns[at])).Where(static entry => entry.Share > MostIdle)
            .Select(static entry => $"skin {entry.skin}: idle in {entry.Share} % of its turns"));
        Assert.InRange(won, 0, partners.Count * Battles / 3);
    }

    [Fact]
    public void Gorm_leaves_to_the_player_whom_it_can_strike()
    {
        const int gorm = 70, stage = 106;
        int[] others = [10, 20, 30, 40, 50];
        var taken = 0;
        Parallel.For(0, others.Length * Battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (at, seed) = (i % others.Length, (int)(unchecked((uint)(i + 1) * 2_654_435_761) >> 1));
            var pairing = new Pairing(others[at], others[(at + 1) % others.Length], seed, stage, IsPlayer: true, gorm, others[(at + 2) % others.Length]);
            using var run = new BattleRun(pairing) { Think = static unit => unit.isAIControl && unit.Think() };
            Interlocked.Add(ref taken, CountTaken(run));
        });
        // It may throw whom the player could hardly hurt.
        Assert.InRange(taken, 0, others.Length * Battles / 2);
    }

    [Fact]
    public void Partners_outlive_the_foes_first_turn()
    {
        const int heroes = 11, firstStage = 105, stages = 5, battles = 40, most = 20;
        int[] levels = [0, 7];
        var fallen = new ConcurrentBag<int>();
        Parallel.For(0, heroes * levels.Length * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (hero, level, round) = (i % heroes, levels[i / heroes % levels.Length], i / heroes / levels.Length);
            int SkinAt(int step) => 10 * (1 + (hero + step) % heroes);
            var step = 1 + round % 3;
            var pairing = new Pairing(SkinAt(step), SkinAt(2 * step) + level, i + 1, firstStage + round % stages, IsPlayer: true, SkinAt(0) + level, SkinAt(3 * step) + level);
            if (CountFalls(pairing, 2) > 0)
                fallen.Add(SkinAt(0) + level);
        });
        Assert.Equal([], fallen.GroupBy(static skin => skin).Where(static skin => 100 * skin.Count() / battles > most)
            .Select(static skin => $"skin {skin.Key}: fell in {skin.Count()} of {battles} battles"));
    }

    /// <summary>Each fall costs a tower, and a side has two.</summary>
    [Fact]
    public void In_matches_against_computers_the_partner_isnt_the_first_to_lose_them()
    {
        const int battles = 30, most = 25, turns = 8;
        var matches = Matches();
        var lost = new int[matches.Count];
        Parallel.For(0, matches.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (stage, partner, first, second) = matches[i / battles];
            var player = Enumerable.Range(1, 11).Select(static hero => 10 * hero).Where(skin => skin / 10 != partner / 10 && skin / 10 != first / 10 && skin / 10 != second / 10).ElementAt(i % 8);
            if (CountFalls(new Pairing(player, first, i + 1, stage, IsPlayer: true, partner, second), turns) > 1)
                Interlocked.Increment(ref lost[i / battles]);
        });
        Assert.Equal([], matches.Zip(lost).Where(static match => 100 * match.Second / battles > most).Select(static match => $"stage {match.First.Stage}: lost in {match.Second} of {battles} matches"));
    }

    /// <summary>How often the partner has fallen after so many turns of either side.</summary>
    private static int CountFalls(Pairing pairing, int turns)
    {
        using var run = new BattleRun(pairing);
        var falls = 0;
        run.Scene.chessFactory.CharList.Find(static unit => unit.isHero() && unit.IsInTeam(1) && unit.isAIControl)!.onDieAfter += _ => falls++;
        while (run.Scene.CurBattleState > PhaseState.SetCamera && BattleGlobal.Instance.CurSubTurnNumber <= turns)
            run.Step();
        return falls;
    }

    private static List<(int Stage, int Partner, int First, int Second)> Matches()
    {
        const int first = 17_000, last = 19_000;
        using var host = new Engine.Host();
        using var scope = host.Enter();
        RuleBook.Open();
        return [.. StageDataPacket.Instance.DataList.Where(static row => row.id is > first and < last).Select(static row => (row.id, row.showboss[0], row.showboss[1], row.showboss[2]))];
    }

    private static (int Boss, List<int> Partners) WhoMeets(int stage)
    {
        using var host = new Engine.Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var boss = GameData.Instance.GetStageData(stage)!.showboss[0];
        return (boss, [.. AIPlayerDataPacket.Instance.GetData(stage)!.AI.Where(skin => skin > 0 && skin != boss)]);
    }

    /// <summary>Turns begun with most of its life, and those in which it neither acted nor came nearer to anybody.</summary>
    private static (int All, int Useless) CountTurns(BattleRun run, CharObject partner)
    {
        var (all, useless, turn, from, deeds) = (0, 0, 0, 0, 0);
        var isCounted = false;
        partner.onAttack += _ => deeds++;
        partner.onUseSkill += _ => deeds++;
        while (run.Scene.CurBattleState > PhaseState.SetCamera)
        {
            run.Step();
            if (turn == BattleGlobal.Instance.CurSubTurnNumber)
                continue;
            if (isCounted && !partner.isDead)
            {
                all++;
                useless += deeds == 0 && GapOf(partner) >= from ? 1 : 0;
            }
            turn = BattleGlobal.Instance.CurSubTurnNumber;
            isCounted = BattleGlobal.Instance.CurTeamID == 1 && !partner.isDead && partner.hpBase > partner.maxHp / 2;
            (from, deeds) = (GapOf(partner), 0);
        }
        return (all, useless);
    }

    /// <summary>Foes in the player's reach whom the partner has made tumble, so that no strike hurts them, and not felled.</summary>
    private static int CountTaken(BattleRun run)
    {
        var board = run.Scene.chessFactory;
        var heroes = board.CharList.FindAll(static unit => unit.isHero());
        var (player, partner) = (heroes.Find(static unit => !unit.isAIControl)!, heroes.Find(static unit => unit.isAIControl && unit.IsInTeam(1))!);
        List<CharObject> inReach = [];
        partner.onUseSkill += _ => inReach = player.isDead ? [] : heroes.FindAll(unit => IsOpen(unit) && player.AttackTable[unit.chessPosition.x, unit.chessPosition.y] > 0);
        var taken = 0;
        while (run.Scene.CurBattleState > PhaseState.SetCamera)
        {
            run.Step();
            if (inReach.Count == 0 || !board.processor.isIdle)
                continue;
            taken += inReach.Count(static unit => !unit.isDead && unit.IsMagicResistAttackDamage());
            inReach = [];
        }
        return taken;

        static bool IsOpen(CharObject unit) => unit.IsInTeam(2) && !unit.isDead && !unit.IsMagicResistAttackDamage();
    }

    /// <summary>Steps to the other side's hero or beast.</summary>
    private static int GapOf(CharObject partner) => partner.chessFactory.CharList
        .Where(unit => !unit.isDead && !unit.IsInTeam(partner) && (unit.isHero() || unit.isNomalUnit() && unit.volume > 1))
        .Select(partner.GetFinalDistance).DefaultIfEmpty(int.MaxValue).Min();
}
