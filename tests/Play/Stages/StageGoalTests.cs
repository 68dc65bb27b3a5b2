using System.Text.RegularExpressions;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Battle.Flow.EndReason;

namespace Runemarch.Tests.Play;

/// <summary>Each stage says in a line what wins it. Here nobody falls but those who are told to, and the line must hold.</summary>
public sealed class StageGoalTests
{
    private const int Us = 1;
    private const int Them = 2;

    private const int OurHero = 11;
    private const int TheirHero = 12;
    private const int OurTower = 1001;
    private const int OurOtherTower = 1002;
    private const int TheirFirstTower = 2001;
    private const int TheirTower = 2002;
    private const int Beast = 31;

    /// <summary>Nobody else falls before sudden death has begun.</summary>
    private const int UntilSuddenDeath = 0;

    /// <summary>By the number of the line: who falls, one a turn from turn 3 on; who wins, by the last turn that the line allows, and why.</summary>
    private static readonly Dictionary<int, (int[] Fall, int Winner, int Turn, EndReason[] Why)[]> promises = new()
    {
        [120] = [([TheirFirstTower, TheirTower], Us, 6, [LastTowerFell]), ([TheirTower], Us, 31, [FewerTowers]), ([], Them, 31, [OutOfTime]), ([OurTower], Them, 31, [FewerTowers])],
        [125] = [([OurTower], Us, 21, [CouldNotTake]), ([OurTower, OurOtherTower], Them, 6, [LastTowerFell]), ([OurHero, OurHero], Them, 10, [HeroFellTwice])],
        [129] = [([], Us, 21, [CouldNotTake]), ([OurTower], Them, 4, [TowerFell]), ([OurHero], Them, 4, [TowerFell])],
        [130] =
        [
            ([TheirTower], Us, 4, [LastTowerFell]), ([TheirHero, TheirHero], Us, 10, [HeroFellTwice]),
            ([], Them, 31, [OutOfTime]), ([OurTower], Them, 31, [OutOfTime]), ([UntilSuddenDeath, OurTower], Them, 24, [NextTowerFell]),
        ],
        [131] = [([], Us, 21, [CouldNotTake]), ([TheirHero, TheirHero], Us, 10, [HeroFellTwice])],
        [132] = [([Beast], Us, 8, [LeaderFell]), ([TheirTower], Us, 4, [LastTowerFell]), ([TheirHero, TheirHero], Us, 10, [HeroFellTwice]), ([], Them, 31, [OutOfTime])],
        [133] = [([Beast], Us, 8, [LeaderFell]), ([TheirTower], Us, 4, [LastTowerFell]), ([TheirHero, TheirHero], Us, 10, [HeroFellTwice]), ([], Them, 31, [OutOfTime])],
        [135] = [([TheirHero], Us, 4, [HeroCostLastTower]), ([OurHero], Them, 4, [HeroCostLastTower])],
        [136] =
        [
            ([TheirFirstTower, TheirTower, TheirHero], Us, 10, [HeroFellWithoutTowers]), ([TheirFirstTower, TheirTower], Us, 21, [FewerTowers]),
            ([TheirTower], Us, 21, [FewerTowers]), ([OurTower], Them, 21, [FewerTowers]),
        ],
        [137] = [([TheirTower], Us, 4, [LastTowerFell]), ([TheirHero, TheirHero], Us, 10, [HeroFellTwice]), ([], Them, 31, [OutOfTime])],
        [138] = [([TheirFirstTower, TheirTower, TheirHero], Us, 10, [HeroFellWithoutTowers]), ([TheirFirstTower, TheirTower], Us, 30, [FewerTowers])],
        [139] = [([TheirFirstTower, TheirTower], Us, 6, [LastTowerFell])],
        [140] =
        [
            ([TheirFirstTower, TheirTower], Us, 6, [LastTowerFell]), ([TheirHero, TheirHero], Us, 10, [HeroFellTwice]), ([OurHero, OurHero], Them, 10, [HeroFellTwice]),
            ([TheirFirstTower, OurHero, TheirHero], Us, 10, [HeroCostLastTower]), ([TheirTower], Us, 21, [FewerTowers]), ([OurTower], Them, 21, [FewerTowers]),
        ],
    };

    [Fact]
    public void A_stage_is_won_and_lost_as_its_line_says()
    {
        var stages = StagesWithGoals();
        Assert.Equal([], stages.Select(static stage => stage.Goal).Except(promises.Keys));
        var broken = new List<string>();
        Parallel.ForEach(stages, new ParallelOptions { MaxDegreeOfParallelism = 4 }, stage =>
        {
            foreach (var (fall, winner, turn, why) in promises[stage.Goal])
            {
                var (won, end) = Play(stage.ID, fall);
                if (won == winner && end?.Turn <= turn && end.Loser == 3 - winner && why.Contains(end.Reason))
                    continue;
                lock (broken)
                    broken.Add($"stage {stage.ID}, line {stage.Goal}, without {string.Join(" and ", fall)}: {won} wins, {end?.Reason} in turn {end?.Turn}, not {winner}, {why[0]} by turn {turn}");
            }
        });
        Assert.True(broken.Count == 0, string.Join('\n', broken.Order()));
    }

    /// <summary>The battle's display does so in matches and adventures alone.</summary>
    [Fact]
    public void A_challenge_says_when_sudden_death_begins()
    {
        const int firstChallenge = 16_000, lastChallenge = 16_999;
        const int lastRegularTurn = 20, firstTurn = 11, addToCounter = 9, setCounter = 10, playTutorial = 12, suddenDeath = 10013;
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        foreach (var stage in StageDataPacket.Instance.DataList.Where(static row => row is { id: > firstChallenge and < lastChallenge, turn: > lastRegularTurn }))
        {
            var script = MapEventDataPacket.Instance.GetMapEvent(stage.event_group, stage.event_difficulty);
            Assert.True(
                script.Exists(static row => row.event_arg[0] == firstTurn && row.action_type is addToCounter or setCounter)
                == script.Exists(static row => row.action_type == playTutorial && row.action_arg[0] == suddenDeath),
                $"stage {stage.id}");
        }
    }

    /// <summary>By the stage's line, or by a tower in the first turn.</summary>
    [Fact]
    public void A_boss_that_comes_later_is_announced_with_its_turn()
    {
        const int turnStarts = 1, spawn = 1, playTutorial = 12;
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var unannounced = new List<string>();
        foreach (var stage in StageDataPacket.Instance.DataList.Where(static row => row.comment is [> 0, ..]))
        {
            var script = MapEventDataPacket.Instance.GetMapEvent(stage.event_group, stage.event_difficulty).Where(static row => row.event_type == turnStarts && row.event_arg[0] > 0).ToList();
            var said = string.Join(' ', script.Where(static row => row.event_arg[0] == 1 && row.action_type == playTutorial)
                .SelectMany(static row => TutorialDataPacket.Instance.GetTutorial(row.action_arg[0])!).Select(static step => step.text)
                .Prepend(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, stage.comment[0])));
            unannounced.AddRange(
                from row in script
                where row.action_type == spawn && (GameData.Instance.GetMonsterData(row.action_arg[0])!.flag & MonsterGameData.FLAG_BOSS) != 0
                let turn = 2 * row.event_arg[0] - (row.event_arg[1] == Us ? 1 : 0)
                where !Regex.IsMatch(said, $@"\bturn {turn}\b")
                select $"stage {stage.id}, turn {turn}: {said}");
        }
        Assert.Equal([], unannounced);
    }

    /// <summary>Two towers against one, or foes who run into them, would win by themselves. The computer's luck may win now and then.</summary>
    [Fact]
    public void Who_only_ends_turns_wins_no_stage()
    {
        const int battles = 8;
        var stages = StagesToFight();
        var wins = new int[stages.Count];
        Parallel.For(0, stages.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (stage, hero, foe) = stages[i / battles];
            using var run = new BattleRun(new Pairing(hero, foe, 7919 * (i + 1), stage, IsPlayer: true)) { Think = static _ => false };
            if (run.Play().Winner == Us)
                Interlocked.Increment(ref wins[i / battles]);
        });
        Assert.Equal([], stages.Zip(wins).Where(static entry => entry.Second > battles / 2).Select(static entry => $"stage {entry.First.ID}: {entry.Second} of {battles}"));
    }

    /// <summary>Whoever keeps away from towers for good, or falls under them, leaves the battle to who does nothing.</summary>
    [Fact]
    public void No_computer_loses_a_match_to_who_only_ends_turns()
    {
        const int battles = 60, most = battles / 4;
        int[] grounds = [101, 102, 103, 104];
        var (heroes, foes) = HeroesOfTheComputer();
        var losses = new int[foes.Count];
        Parallel.For(0, foes.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var round = i % battles;
            using var run = new BattleRun(new Pairing(heroes[round / grounds.Length % heroes.Count], foes[i / battles], 7919 * (i + 1), grounds[round % grounds.Length], IsPlayer: true)) { Think = static _ => false };
            if (run.Play().Winner == Us)
                Interlocked.Increment(ref losses[i / battles]);
        });
        Assert.Equal([], foes.Zip(losses).Where(static entry => entry.Second > most).Select(static entry => $"skin {entry.First}: {entry.Second} of {battles}"));
    }

    /// <summary>Newcomers have these heroes in their first days, and play no better than the computer's beginners.</summary>
    [Fact]
    public void What_is_called_easy_can_be_won_by_who_begins()
    {
        const int battles = 12;
        const int fewest = 3;
        var stages = EasyStagesOfNewcomers();
        var wins = new int[stages.Count];
        Parallel.For(0, stages.Count * battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            var (stage, beginner, foe) = stages[i / battles];
            using var run = new BattleRun(new Pairing(beginner, foe, 7919 * (i % battles + 1), stage, IsPlayer: true));
            if (run.Play().Winner == Us)
                Interlocked.Increment(ref wins[i / battles]);
        });
        Assert.Equal([], stages.Zip(wins).Where(static entry => entry.Second < fewest).Select(static entry => $"stage {entry.First.ID} with skin {entry.First.Beginner}: {entry.Second} of {battles}"));
    }

    private static List<(int ID, int Beginner, int Foe)> EasyStagesOfNewcomers()
    {
        const int odra = 1, corin = 2, pim = 3, ansa = 5, toBeginner = 4, firstChallenge = 16_000;
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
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
        return [..
            from row in StageDataPacket.Instance.DataList
            where row.id is (> 1000 and < 2000) or (> 3000 and < 10_000) or (> 16_000 and < 17_000)
            let hero = row.needhero is [> 0 and var own, ..] ? own : corin
            select (row.id, SkinDataPacket.Instance.GetHeroSkin(hero, 0)!.id, row.showboss[0])];
    }

    /// <summary>One for each script and line: they differ in names and prizes alone. Every stage that a page offers has a line.</summary>
    private static List<(int ID, int Goal)> StagesWithGoals()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        Assert.DoesNotContain(StageDataPacket.Instance.DataList, static row => row.sortid > 0 && row.comment is not [> 0, ..]);
        return [.. StageDataPacket.Instance.DataList
            .Where(static row => row.comment is [> 0, ..])
            .GroupBy(static row => (row.event_group, row.comment[0], row.event_difficulty))
            .Select(static same => (same.First().id, same.Key.Item2))];
    }

    private static (int Winner, BattleEnd? End) Play(int stage, int[] fall)
    {
        using var run = new BattleRun(new Pairing(10, 24, 5, stage, IsPlayer: true)) { Think = static _ => false };
        var next = 0;
        var lastTurn = 1;
        for (var frames = 0; run.Scene.CurBattleState > PhaseState.SetCamera && frames < 200_000; frames++)
        {
            foreach (var unit in run.Scene.chessFactory.CharList.Where(static unit => !unit.isDead).ToList())
            {
                unit.MarkNeedFullHP();
                unit.MarkUpdateCharAbility();
            }
            var turn = BattleGlobal.Instance.CurSubTurnNumber;
            if (next < fall.Length && fall[next] == UntilSuddenDeath)
                (next, lastTurn) = (next + 1, 20);
            if (next < fall.Length && turn > Math.Max(lastTurn, 2) && run.Scene.curState == PhaseState.Hero
                && run.Scene.chessFactory.GetObjectsByTag(fall[next]).Find(static unit => !unit.isDead) is { } who)
            {
                if (!who.isHero())
                    who.hpBase = 0;
                who.Dead(null, 0);
                next++;
                lastTurn = turn;
            }
            run.Step();
        }
        return (run.Scene.CurBattleResult, BattleGlobal.Instance.EventManager!.End);
    }
}
