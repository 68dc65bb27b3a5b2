using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using static Runemarch.Client.Battle.Flow.SceneBattle.eTutorial;

namespace Runemarch.Client.Battle.Flow;

// When each step of a lesson comes, and which cell it teaches.
public sealed partial class SceneBattle
{
    public enum eTutorial
    {
        None = 0,
        T1QuestInfo = 43, T1WalkInfo, T1WalkCare, T1WalkArea, T1NormalAtk01, T1EndTurn, T1HealLand01, T1HealLand02, T1Fin, T1Win,
        T2QuestInfo = 53, T2Minion, T2WalkArea01, T2NormalAtk00, T2EndTurn01, T2UseSkill010101, T2UseSkill010102, T2NormalAtk01, T2KillGet,
        T2EndTurn02, T2Potion01, T2Potion02, T2WalkArea03, T2Buy01, T2Buy02, T2Buy03, T2WalkArea04, T2Fin, T2Win,
        T3QuestInfo = 72, T3TowerAtk, T3UseSummonSkill0101, T3UseSummonSkill0102, T3NormalAtk, T3UseSkill0101, T3UseSkill0102, T3UseSkill0103,
        T3UseSkill0104, T3UseSkill0201, T3UseSkill0202, T3UseSkill0301, T3UseSkill0302, T3UseSummonSkill0201, T3UseSummonSkill0202, T3Fin, T3Win,
    }

    /// <summary>The one cell that takes input during a step; null when the board takes none.</summary>
    public static MapVector? TaughtCell(eTutorial step) => step switch
    {
        T1WalkArea => new(2, 2),
        T1NormalAtk01 or T3NormalAtk or T3UseSkill0202 or T3UseSkill0302 => new(2, 4),
        T1HealLand01 => new(2, 0),
        T2WalkArea01 => new(3, 4),
        T2NormalAtk00 => new(3, 3),
        T2UseSkill010102 or T3UseSkill0102 => new(2, 3),
        T2NormalAtk01 => new(1, 3),
        T2WalkArea04 => new(0, 4),
        T3UseSummonSkill0102 => new(1, 4),
        T3UseSummonSkill0202 => new(2, 5),
        _ => null,
    };

    /// <summary>May the cell be used now? If so the step is done; the first walk reports that by itself.</summary>
    public static bool TutorialBattleInput(MapVector pos)
    {
        if (!tutorialMessageOn || TaughtCell(eMessageStep) != pos)
            return false;
        if (eMessageStep != T1WalkArea)
            BattleScreens.Instance.TutorialStepClear();
        return true;
    }

    private void TutorialMessageLogic()
    {
        switch (Lesson, SubTurn, _curState)
        {
            case (FirstLesson, 1, PhaseState.Start):
                RaiseFirst(T1QuestInfo);
                break;
            case (FirstLesson, 1, PhaseState.Hero):
                RaiseInTurn(T1QuestInfo, T1WalkInfo, T1WalkArea, T1NormalAtk01);
                RaiseChained(T1EndTurn);
                break;
            case (FirstLesson, 2, PhaseState.Hero):
                Tick(T1sharkRound01);
                break;
            case (FirstLesson, 3, PhaseState.Hero):
                RaiseInTurn(T1EndTurn, T1HealLand01, T1HealLand02);
                break;
            case (FirstLesson, 4, PhaseState.Hero):
                RaiseInTurn(T1HealLand02, T1Fin, T1Win);
                break;

            case (SecondLesson, 1, PhaseState.Start):
                RaiseFirst(T2QuestInfo);
                break;
            case (SecondLesson, 1, PhaseState.Minion):
                Raise(eTutorial.T2Minion);
                break;
            case (SecondLesson, 1, PhaseState.Hero):
                Tick(T2sharkRound01);
                break;
            case (SecondLesson, 2, PhaseState.Hero):
                RaiseInTurn(eTutorial.T2Minion, T2WalkArea01, T2NormalAtk00);
                RaiseChained(T2EndTurn01);
                break;
            case (SecondLesson, 3, PhaseState.Hero):
                Tick(T2sharkRound03);
                break;
            case (SecondLesson, 4, PhaseState.Hero):
                RaiseInTurn(
                    T2EndTurn01, T2UseSkill010101, T2UseSkill010102, T2NormalAtk01, T2KillGet, T2Potion01, T2Potion02, T2WalkArea03,
                    T2Buy01, T2Buy02, T2Buy03, T2WalkArea04, T2Fin, T2Win);
                break;

            case (ThirdLesson, 1, PhaseState.Start):
                RaiseFirst(T3QuestInfo);
                break;
            case (ThirdLesson, 1, PhaseState.Hero):
                Tick(T3sharkRound01);
                RaiseTowerSteps();
                break;
            case (ThirdLesson, 2, PhaseState.Hero):
                RaiseInTurn(
                    T3UseSummonSkill0102, T3NormalAtk, T3UseSkill0101, T3UseSkill0102, T3UseSkill0103, T3UseSkill0104, T3UseSkill0201,
                    T3UseSkill0202, T3UseSkill0301, T3UseSkill0302, T3UseSummonSkill0201, T3UseSummonSkill0202, T3Fin, T3Win);
                break;
        }
    }

    /// <summary>These two break into the enemy's turn.</summary>
    private void RaiseTowerSteps()
    {
        if (enemyHeroActionCount == T3TowerRAttckRound01)
        {
            Raise(T3TowerAtk);
            isTutorialTowerControl = false;
        }
        else if (enemyHeroActionCount == T3UseSummonSKillRound01 && eMessageStep != T3UseSummonSkill0101)
        {
            if (tutEnemyTowerL is { } tower)
                ReceiveAttackResponse(tower.objID, Pupil);
            isTutorialTowerControl = false;
            Raise(T3UseSummonSkill0101);
        }
    }

    private static void RaiseFirst(eTutorial step)
    {
        Raise(step);
        PanelManager.Instance.SetPanelActive(TutorialPanelName, true);
    }

    /// <summary>Each step comes when the one before it is cleared; the first has come elsewhere.</summary>
    private static void RaiseInTurn(params ReadOnlySpan<eTutorial> steps)
    {
        for (var i = 1; i < steps.Length; i++)
        {
            if (eClearStep == steps[i - 1] && eMessageStep < steps[i])
                Raise(steps[i]);
        }
    }

    /// <summary>The step before has named this one already.</summary>
    private static void RaiseChained(eTutorial step)
    {
        if (eMessageStep == step && eClearStep != step)
            MessageOn();
    }

    private static void Raise(eTutorial step)
    {
        if (eMessageStep == step)
            return;
        eMessageStep = step;
        MessageOn();
    }

    private static void MessageOn()
    {
        tutorialMessageOn = true;
        PanelManager.Instance.MarkPanelDirty(TutorialPanelName);
    }
}
