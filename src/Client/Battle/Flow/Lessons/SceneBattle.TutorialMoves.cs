using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

// What the computer does in a lesson, tick by tick. A tick comes only while nothing moves on the board.
public sealed partial class SceneBattle
{
    private const int T3TowerRAttckRound01 = 60;
    private const int T3UseSummonSKillRound01 = 75;

    // Units by their ids.
    private const int Pupil = 1;
    private const int Sparring = 2;
    private const int enemyA = 9;
    private const int enemyB = 10;
    private const int MinionA = 11;
    private const int MinionB = 12;

    private int enemyHeroActionCount;

    private CharObject Shark => tutEnemyHero!;

    /// <summary>Does what the script has for this tick, if anything.</summary>
    private void Tick(Func<int, Action?> script) => script(enemyHeroActionCount++)?.Invoke();

    private Action? T1sharkRound01(int tick) => tick switch
    {
        0 => Ranges(attack: true),
        5 => (() => Equip(Shark, 5013)) + Ranges(move: true),
        20 => Ranges(false, false) + Walk(Sparring, new(2, 4), new(2, 4), new(2, 3)),
        40 => Ranges(attack: false) + Strike(Sparring, Pupil),
        50 => Ranges(attack: false) + EndHeroScript,
        _ => null,
    };

    private Action? T2sharkRound01(int tick) => tick switch
    {
        0 => Ranges(true, true),
        20 => Ranges(false, false) + Walk(Sparring, new(2, 0), new(2, 0), new(2, 1), new(2, 2)),
        25 => Ranges(attack: true),
        45 => Ranges(attack: false) + EndHeroScript,
        _ => null,
    };

    private Action? T2sharkRound03(int tick) => tick switch
    {
        0 => Ranges(true, true),
        20 => Ranges(false, false) + Walk(Sparring, new(2, 2), new MapVector(2, 3)),
        25 => () => Shark.ShowSkillRange(true, 1),
        55 => Cast(711, new MapVector(2, 4)) + (() => CurrentEnemy?.Record.AddRecordData(RecordType.KillMinion, 1)),
        65 => Ranges(attack: true),
        75 => Ranges(attack: false) + Strike(Sparring, Pupil),
        85 => EndHeroScript,
        _ => null,
    };

    private Action? T3sharkRound01(int tick) => tick switch
    {
        0 => () => Shark.ShowSkillRange(true, 1),
        30 => Cast(731, new(4, 3), new(3, 2)) + (static () => isTutorialTowerControl = true),
        40 => LetPupilFeelTower,
        T3TowerRAttckRound01 => HoldFor(eTutorial.T3TowerAtk),
        T3UseSummonSKillRound01 => HoldFor(eTutorial.T3UseSummonSkill0102),
        85 => (() => tutEnemyTowerL?.ShowOtherAttackRange(false)) + Ranges(move: true),
        95 => Ranges(move: false) + Walk(Sparring, new(3, 3), new(3, 4), new(2, 4)),
        105 => Ranges(attack: true),
        125 => Ranges(attack: false) + Strike(Sparring, Pupil),
        135 => EndHeroScript,
        _ => null,
    };

    // Elsewhere no tower hurts who has just been thrown.
    private void LetPupilFeelTower()
    {
        const int tumbling = 141;
        FindUnit(Pupil)?.RemoveBuff(tumbling, 1);
        tutEnemyTowerL?.ShowOtherAttackRange(true);
    }

    private Action? T2EnemyMinion(int tick) => tick switch
    {
        0 => Walk(enemyA, new(1, 1), new(1, 1), new(1, 2), new(1, 3)),
        10 => Walk(enemyB, new(3, 1), new(3, 1), new(3, 2), new(3, 3)),
        20 => EndScript,
        _ => null,
    };

    private Action? T2Minion(int tick) => tick switch
    {
        0 => Walk(MinionA, new(1, 6), new(1, 6), new(1, 5), new(1, 4)),
        10 => Strike(MinionA, enemyA),
        20 => Walk(MinionB, new(4, 6), new(4, 6), new(4, 5), new(4, 4)),
        30 => Strike(MinionB, enemyB),
        40 => EndScript,
        _ => null,
    };

    /// <summary>Shows or hides the computer hero's ranges; one that isn't named stays as it is.</summary>
    private Action Ranges(bool? move = null, bool? attack = null) => () =>
    {
        if (move is { } showsMove)
            Shark.ShowMoveRange(showsMove);
        if (attack is { } showsAttack)
            Shark.ShowAttackRange(showsAttack);
    };

    /// <summary>A unit that doesn't stand where it is expected stays there.</summary>
    private Action Walk(int unit, MapVector from, params MapVector[] path) => () =>
    {
        if (FindUnit(unit)?.chessPosition == from)
            ReceiveMoveResponse(unit, path);
    };

    private Action Strike(int unit, int target) => () => ReceiveAttackResponse(unit, target);

    /// <summary>One target for each step of the skill.</summary>
    private Action Cast(int skill, params MapVector[] targets) => () =>
    {
        Shark.ShowSkillRange(false, -1);
        ReceiveSkillResponse(Sparring, skill, targets.Select(static cell => new[] { cell }).ToList());
    };

    /// <summary>The same tick comes again until the player has done the step.</summary>
    private Action? HoldFor(eTutorial step) => eMessageStep == step && eClearStep != step ? () => enemyHeroActionCount-- : null;

    private void EndHeroScript()
    {
        SendPlayerSyncTurn(false);
        EndScript();
    }

    private void EndScript() => (enemyHeroActionCount, _nextStateDirty) = (0, true);
}
