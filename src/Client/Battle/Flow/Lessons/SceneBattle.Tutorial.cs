using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// A lesson is a battle whose whole course is fixed. It has its own units and its own turn machine, which stands still
// while a step's message is up.
public sealed partial class SceneBattle
{
    public const int FirstLesson = GameDef.STAGE_TUTORIAL_MAP;
    public const int SecondLesson = FirstLesson + 1;
    public const int ThirdLesson = FirstLesson + 2;
    public const int FourthLesson = FirstLesson + 3;
    public const int LastLesson = FirstLesson + 4;

    private const int PupilRow = 602;
    private const int SparringRow = 607;
    private const int TowerRow = 2101;
    private const int SpringRow = 2116;
    private const int PikelingRow = 1113;
    private const int SlinglingRow = 1212;
    private const int CordialRow = 2120;

    private static readonly WorldValue<LessonState> lesson = new(static () => new LessonState());

    private CharObject? tutEnemyTowerL;

    /// <summary>The step whose message was raised last.</summary>
    public static eTutorial eMessageStep
    {
        get => lesson.Value.Message;
        set => lesson.Value.Message = value;
    }

    /// <summary>The last step that the player has completed.</summary>
    public static eTutorial eClearStep
    {
        get => lesson.Value.Cleared;
        set => lesson.Value.Cleared = value;
    }

    public static bool tutorialMessageOn
    {
        get => lesson.Value.IsMessageOn;
        set => lesson.Value.IsMessageOn = value;
    }

    /// <summary>Towers don't strike at passing units by themselves: the lesson decides when they shoot.</summary>
    public static bool isTutorialTowerControl
    {
        get => lesson.Value.HoldsTowers;
        set => lesson.Value.HoldsTowers = value;
    }

    public static string TutorialPanelName => Lesson == FirstLesson ? "Panel_battle_tutorial_L1" : "Panel_battle_tutorial";

    private static int Lesson => GameGlobal.Instance.StageID;

    private static int SubTurn => BattleGlobal.Instance.CurSubTurnNumber;

    /// <summary>Every battle begins with this: a lesson can be left at any step.</summary>
    public static void ResetTutorial() => lesson.Value = new LessonState();

    /// <summary>The order counts: the scripts know the units by the ids that they get here.</summary>
    private IEnumerator loadTutorialHero()
    {
        switch (Lesson)
        {
            case FirstLesson:
                PlaceHeroes(new(3, 0), new(2, 4));
                PlaceBuildings(new(2, 7), new(2, -1));
                break;
            case SecondLesson:
                PlaceHeroes(new(3, 7), new(2, 0));
                Equip(tutEnemyHero, 5013, 5055);
                PlaceBuildings(new(2, 7), new(2, -1));
                break;
            case ThirdLesson:
                PlaceHeroes(new(4, 3), new(3, 3));
                Equip(tutPlayerHero, 9013, 5013, 7025);
                chessFactory.PreloadComObject(SlinglingRow, new(4, 4), 2);
                PlaceBuildings(new(2, 7), new(2, -1));
                break;
            case LastLesson:
                PlaceHeroes(new(2, 7), new(3, 0));
                PlaceBuildings(new(3, 8), new(3, 0));
                break;
        }
        UpdateCurrentPlayer(tutPlayerHero);
        UpdateCurrentEnemy(tutEnemyHero, true);
        PlaceUnits();
        yield break;
    }

    private void PlaceHeroes(MapVector pupil, MapVector sparring)
    {
        const uint pupilID = 1;
        const uint computerID = 0;
        GameGlobal.Instance.TestHeroID = PupilRow;
        tutPlayerHero = chessFactory.PreloadPlayerObject(GameGlobal.Instance.TestHeroID, pupil, pupilID);
        if (tutPlayerHero is not null)
            Missing.Add(tutPlayerHero.objID);
        tutEnemyHero = chessFactory.PreloadPlayerObject(SparringRow, sparring, computerID);
    }

    private void PlaceBuildings(MapVector secondSpring, MapVector firstSpring)
    {
        tutEnemyTowerL = chessFactory.PreloadComObject(TowerRow, new(4, 0), 1);
        chessFactory.PreloadComObject(TowerRow, new(1, 0), 1);
        chessFactory.PreloadComObject(TowerRow, new(4, 7), 2);
        chessFactory.PreloadComObject(TowerRow, new(1, 7), 2);
        chessFactory.PreloadComObject(SpringRow, secondSpring, 2);
        chessFactory.PreloadComObject(SpringRow, firstSpring, 1);
    }

    private static void Equip(CharObject? hero, params int[] weapons)
    {
        foreach (var weapon in weapons)
            hero?.SetEquipWeapon(weapon, -1);
        hero?.MarkUpdateCharAbility();
    }

    private IEnumerator SetTutorialHero()
    {
        Missing.Remove(Pupil);
        SendHeroInfo(Pupil, skill: [9, 15], weapon: [7002, 7014], rune: null);
        yield break;
    }

    /// <summary>It reports nothing and shows no result: a lesson ends on its own page.</summary>
    private IEnumerator TutorialControl()
    {
        while (_curState > PhaseState.SetCamera)
        {
            while (!isReadyForRecv)
                yield return null;
            if (_nextStateDirty)
            {
                NextState();
                _nextStateDirty = false;
            }
            if (!tutorialMessageOn)
                TutorialStateLogic();
            yield return null;
        }
    }

    private void TutorialStateLogic()
    {
        var battle = BattleGlobal.Instance;
        switch (_curState)
        {
            case PhaseState.Start:
                battle.OnEventStartTurn();
                _nextStateDirty = true;
                TutorialMessageLogic();
                break;
            case PhaseState.Reset:
                OnTeamStartTurn(battle.CurTeamID);
                _nextStateDirty = true;
                TutorialResetLogic();
                TutorialMessageLogic();
                break;
            case PhaseState.Minion:
                TutorialMessageLogic();
                TutorialMinions();
                break;
            case PhaseState.TowerBefore:
                _nextStateDirty |= !LocalComAction(TARGET_TYPE.TOWER);
                break;
            case PhaseState.HeroBeforeSync when !battle.IsAllPlayerSync():
                if (!battle.IsMyPlayerSync())
                    SendPlayerSyncTurn(true);
                break;
            case PhaseState.HeroBeforeSync or PhaseState.HeroReborn:
                _curState = PhaseState.HeroReborn;
                OnRebornTurn(battle.CurTeamID);
                _nextStateDirty = true;
                break;
            case PhaseState.Hero:
                TutorialMessageLogic();
                _nextStateDirty |= battle.MyPlayer is not null && battle.IsMyTurn && LocalPlayerAction(TARGET_TYPE.HERO);
                break;
            case PhaseState.HeroAfterTurn or PhaseState.HeroAfterSync or PhaseState.TowerAfter:
                _curState = PhaseState.TowerAfter;
                TutorialMessageLogic();
                _nextStateDirty |= !LocalComAction(TARGET_TYPE.TOWER);
                break;
            case PhaseState.BeforeEnd:
                OnTeamEndTurn(battle.CurTeamID);
                _nextStateDirty = true;
                break;
            case PhaseState.End:
                battle.OnEventEndTurn();
                _nextStateDirty = true;
                break;
        }
    }

    private void TutorialResetLogic()
    {
        switch (Lesson, SubTurn)
        {
            case (SecondLesson, 1):
                chessFactory.PreloadComObject(PikelingRow, new(1, 1), 1);
                chessFactory.PreloadComObject(SlinglingRow, new(3, 1), 1);
                chessFactory.PreloadComObject(PikelingRow, new(1, 6), 2);
                chessFactory.PreloadComObject(SlinglingRow, new(4, 6), 2);
                break;
            case (SecondLesson, 4):
                chessFactory.PreloadComObject(CordialRow, new(0, 4), 2);
                break;
        }
    }

    private void TutorialMinions()
    {
        if (Lesson != SecondLesson || SubTurn > 2)
            _nextStateDirty |= !LocalComAction(TARGET_TYPE.MINION | TARGET_TYPE.SKULL);
        else if (eClearStep == eTutorial.T2Minion)
            Tick(SubTurn == 1 ? T2EnemyMinion : T2Minion);
    }

    private sealed class LessonState
    {
        public eTutorial Message, Cleared;
        public bool IsMessageOn, HoldsTowers;
    }
}
