/*
 * Checks that what stages tell the player agrees with how their battles run. The main test takes
 * one stage per script and goal line, plays it with Play for each case in promises, and compares
 * winner, reason and turn. Play keeps everybody at full health and lets only the listed units
 * fall, so the ending follows from those falls and the clock. Two further tests read the event
 * scripts without a battle, for the start of sudden death and for bosses that come later. Rule
 * data is read inside a host's scope, after RuleBook.Open.
 */
using System.Text.RegularExpressions;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Battle.Flow.EndReason;

namespace Runemarch.Tests.Play;

/// <summary>Each stage says in a line what wins it. Here nobody falls but those who are told to, and the line must hold.</summary>
public sealed class StageGoalTests
{
    /// <summary>
    /// The sides must stay 1 and 2, since the loser is worked out as 3 - winner.
    /// </summary>
    private const int Us = 1;
    private const int Them = 2;

    /// <summary>
    /// The numbers from here to the beast are board tags, by which Play finds who has to fall.
    /// </summary>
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
        // A line without promises fails here by its number, instead of as a missing key in the
        // loop below.
        Assert.Equal([], stages.Select(static stage => stage.Goal).Except(promises.Keys));
        var broken = new List<string>();
        Parallel.ForEach(stages, new ParallelOptions { MaxDegreeOfParallelism = 4 }, stage =>
        {
            foreach (var (fall, winner, turn, why) in promises[stage.Goal])
            {
                var (won, end) = Play(stage.ID, fall);
                // If the battle has no end, the comparison with null is false and the case counts
                // as broken. An earlier end than promised is fine, a later one isn't.
                if (won == winner && end?.Turn <= turn && end.Loser == 3 - winner && why.Contains(end.Reason))
                    continue;
                // Stages are played on several threads and List isn't made for that, so adding is
                // locked. The order of entries varies from run to run, which is why they are
                // sorted for the message.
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
            // The two sides must agree: a script that touches the counter in turn 11 needs the
            // tutorial, and one that doesn't mustn't play it. Stages of 20 turns or fewer are left
            // out.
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
            // Joins the stage's line with the texts of tutorials played in the first turn, so an
            // announcement in either place is enough.
            var said = string.Join(' ', script.Where(static row => row.event_arg[0] == 1 && row.action_type == playTutorial)
                .SelectMany(static row => TutorialDataPacket.Instance.GetTutorial(row.action_arg[0])!).Select(static step => step.text)
                .Prepend(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, stage.comment[0])));
            // The script counts full turns, the texts half-turns: a boss of our side's turn 5
            // comes in turn 9, one of theirs in turn 10. The word boundaries keep "turn 1" from
            // being found in "turn 12".
            unannounced.AddRange(
                from row in script
                where row.action_type == spawn && (GameData.Instance.GetMonsterData(row.action_arg[0])!.flag & MonsterGameData.FLAG_BOSS) != 0
                let turn = 2 * row.event_arg[0] - (row.event_arg[1] == Us ? 1 : 0)
                where !Regex.IsMatch(said, $@"\bturn {turn}\b")
                select $"stage {stage.id}, turn {turn}: {said}");
        }
        Assert.Equal([], unannounced);
    }

    /// <summary>One for each script and line: they differ in names and prizes alone. Every stage that a page offers has a line.</summary>
    private static List<(int ID, int Goal)> StagesWithGoals()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        // Stages with a positive sortid must have a line, as the query below would pass over those
        // without one and leave them untested.
        Assert.DoesNotContain(StageDataPacket.Instance.DataList, static row => row.sortid > 0 && row.comment is not [> 0, ..]);
        // The first stage stands for its whole group. The list is filled before the scope closes.
        return [.. StageDataPacket.Instance.DataList
            .Where(static row => row.comment is [> 0, ..])
            .GroupBy(static row => (row.event_group, row.comment[0], row.event_difficulty))
            .Select(static same => (same.First().id, same.Key.Item2))];
    }

    /// <summary>
    /// Plays one stage with a player who never acts and returns the winner with the recorded end.
    /// Tags in fall are taken in order, one a turn at most. For two falls of the same hero, the
    /// first comes in turn 3 and the second waits until the hero is alive again in a later turn.
    /// </summary>
    private static (int Winner, BattleEnd? End) Play(int stage, int[] fall)
    {
        using var run = new BattleRun(new Pairing(10, 24, 5, stage, IsPlayer: true)) { Think = static _ => false };
        var next = 0;
        var lastTurn = 1;
        // The cap on steps stops a battle that would never finish, and the test then sees whatever
        // result there is by that point.
        for (var frames = 0; run.Scene.CurBattleState > PhaseState.SetCamera && frames < 200_000; frames++)
        {
            // Done before each step, so damage can't add up to a death that the case doesn't list.
            foreach (var unit in run.Scene.chessFactory.CharList.Where(static unit => !unit.isDead).ToList())
            {
                unit.MarkNeedFullHP();
                unit.MarkUpdateCharAbility();
            }
            var turn = BattleGlobal.Instance.CurSubTurnNumber;
            // The marker names no unit. It is passed over and moves the last turn to 20, so the
            // next fall comes in turn 21 at the earliest.
            if (next < fall.Length && fall[next] == UntilSuddenDeath)
                (next, lastTurn) = (next + 1, 20);
            // Falls wait for the hero phase and for turn 3 or later, and each needs a later turn
            // than the one before. If the unit isn't on the board or is dead, the same entry is
            // tried again at the next step.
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
