using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Battle.Flow.SceneBattle;

namespace Runemarch.Client.Ui.Tutorial;

/// <summary>
/// The teacher of a lesson: it shows each step that the battle raises, covers the controls that aren't taught, and hears
/// from display, store and board when the player has acted. Its switches go with it, so none reaches the next battle.
/// </summary>
public sealed partial class PanelBattleTutorial : PanelBase
{
    private const int AgainText = 1;
    private const int NextText = 2;
    private const int LeaveText = 3;
    private const int QuitQuestion = 13;

    /// <summary>The messages of each lesson; the first are those of the fifth.</summary>
    public SceneObject[] tutorialStep = [], tutorialStepType001 = [], tutorialStepType002 = [], tutorialStepType003 = [], tutorialStepType004 = [];

    /// <summary>All that belongs to one lesson: the fifth, then the first to the fourth.</summary>
    public SceneObject[] StepType = [];

    /// <summary>By lesson, the objects that are hidden while the player is asked whether to quit.</summary>
    public SceneObject[] grouptutorialStep = [];

    /// <summary>A tap anywhere ends the step.</summary>
    public SceneObject allcollider = null!;
    public SceneObject allBlock = null!, quitBlock = null!;

    /// <summary>Covers over the display's controls; one that is hidden leaves its control free.</summary>
    public SceneObject coTurn = null!, coStore = null!, coSystem = null!, coPlayerHero = null!, coEnemyHero = null!, coGroup = null!;
    public SceneObject[] coSKill = [], coSummon = [];

    public SceneObject StepWin = null!, sword = null!, groupBtn = null!, btnRetry = null!, btnNext = null!, btnQuit = null!;
    public SceneObject StepItem = null!, Item = null!, ItemBack = null!, fxItemCard = null!, btnShowItem = null!;
    public WeaponCardHandler ItemCard = null!;
    public SceneObject BannerTop_anchor = null!, BannerBtm_anchor = null!;

    private bool _isClick;
    private bool _isEndturn;
    private bool _isOver;

    /// <summary>The half of a step that ran last.</summary>
    private (eTutorial Step, bool IsShown) _played;

    /// <summary>Null outside a lesson.</summary>
    public static PanelBattleTutorial? Current =>
        ManagerMatch.Instance.isTutorial ? PanelManager.Instance.GetPanel<PanelBattleTutorial>(TutorialPanelName) : null;

    /// <summary>The skill button that is taught: 1 to 3 a hero's, 4 and 5 a summoner's; -1 for none.</summary>
    public int skillBtnNum { get; private set; } = -1;

    /// <summary>Ending the turn is the step.</summary>
    public bool isEndturnClear { get; set; }

    /// <summary>The end of the turn is asked for in red, once.</summary>
    public bool isEndturnRed { get; set; }

    /// <summary>The store is taught.</summary>
    public bool isBuyMode { get; private set; }

    private static int Stage => GameGlobal.Instance.StageID;

    /// <summary>A lost link ends the lesson while its panel is still there, or still to come.</summary>
    private static bool IsLesson => Stage is >= FirstLesson and <= LastLesson;

    private SceneObject[] Messages => Stage switch
    {
        FirstLesson => tutorialStepType001,
        SecondLesson => tutorialStepType002,
        ThirdLesson => tutorialStepType003,
        FourthLesson => tutorialStepType004,
        _ => tutorialStep,
    };

    /// <summary>The player has done what the step asks. Between two steps that counts for nothing.</summary>
    public void stepClear()
    {
        if (!tutorialMessageOn)
            return;
        _isClick = true;
        MarkUIDirty();
    }

    /// <summary>The turn was ended when nobody asked for it.</summary>
    public void isTutorialEndTurn()
    {
        _isEndturn = true;
        MarkUIDirty();
    }

    /// <summary>Only the first offer may be bought, and only while that is the step.</summary>
    public bool Buy(int offer) => offer == 0 && Clears(eTutorial.T2Buy02);

    /// <summary>False when the store is to stay open.</summary>
    public bool LeaveStore()
    {
        isBuyMode = !Clears(eTutorial.T2Buy03);
        return !isBuyMode;
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
        SetUIStringType(PanelUiDefine.PANEL_BATTLE_TUTORIAL);
        InitEventListener();
        ScreenEnds.Place(BannerTop_anchor, BannerBtm_anchor);
    }

    protected override void OnPanelEnable() => PanelBattleTutorialInit();

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDirty()
    {
        // Pressed twice in a frame it was the step, and then nobody asked for it any more.
        var isStray = _isEndturn && !_isClick;
        _isEndturn = false;
        if (isStray)
        {
            outFocus();
            Hide(EndTurnTeacher);
            return;
        }
        PlayStep();
        _isClick = false;
    }

    protected override void OnPanelDestroy()
    {
    }

    private static void Show(params ReadOnlySpan<SceneObject> things)
    {
        foreach (var thing in things)
            thing.Active = true;
    }

    private static void Hide(params ReadOnlySpan<SceneObject> things)
    {
        foreach (var thing in things)
            thing.Active = false;
    }

    private bool Clears(eTutorial step)
    {
        if (eMessageStep != step || !tutorialMessageOn)
            return false;
        stepClear();
        return true;
    }

    /// <summary>Each half runs once, however often a push asks for a redraw: a second run's timers could put the lesson back.</summary>
    private void PlayStep()
    {
        var half = (Step: eMessageStep, IsShown: tutorialMessageOn && !_isClick);
        // A quick hand may act in the frame in which the step is raised, before it is shown.
        var isDue = half.IsShown ? half.Step != _played.Step : _isClick && _played != half;
        // A lost link ends the lesson while its panel is still there.
        if (_isOver || !isDue || !IsLesson || Current != this || (MessageType001(half.Step) ?? MessageType002(half.Step) ?? MessageType003(half.Step)) is not { } row)
            return;
        _played = half;
        if (half.IsShown)
        {
            row.Show();
            return;
        }
        // A finger that a quick player hasn't waited for must not appear during the next step.
        StopFinger();
        row.Clear?.Invoke();
    }

    private void InitEventListener()
    {
        UIEvent(allcollider).onClick = OnClear;
        UIEvent(btnRetry).onClick = _ => goTutStage(Stage);
        UIEvent(btnNext).onClick = _ => goTutStage(Stage + 1);
        UIEvent(btnQuit).onClick = OnQuit;
        UIEvent(btnShowItem).onClick = OnShowItem;
        SetButtonText(btnRetry, GetUIString(AgainText));
        SetButtonText(btnNext, GetUIString(NextText));
    }

    private void PanelBattleTutorialInit()
    {
        Hide(sword, StepFocus, HealLandGrid, allcollider, allBlock, BlackBack, TeachText.Object, EndTurnTeacher);
        Show([coTurn, coStore, coSystem, coPlayerHero, coEnemyHero, .. coSKill, .. coSummon, btnQuit]);
        Hide(StepType);
        if (IsLesson)
            Show(StepType[Stage == LastLesson ? 0 : Stage - FirstLesson + 1]);
        Hide(Messages);
        Hide(FingerTeacher, ItemCard.Object, groupBtn, btnShowItem, fxItemCard, StepItem, StepWin);
    }

    private void OnClear(SceneObject btn)
    {
        stepClear();
        Hide(FingerTeacher);
    }

    private void OnQuit(SceneObject btn)
    {
        Show(quitBlock);
        CoroutineWorker.AddParalleledTask(coQuit());
    }

    /// <summary>A lesson that is quit counts as seen.</summary>
    private IEnumerator coQuit()
    {
        Hide(grouptutorialStep);
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.TUTORIAL_MAIN, QuitQuestion), true);
        yield return box;
        // A lost link has ended the lesson while the question stood.
        if (!IsLesson)
            yield break;
        if (box.ack != MsgboxAck.Yes)
        {
            Hide(quitBlock);
            if (Stage < LastLesson)
                Show(grouptutorialStep[Stage - FirstLesson]);
            yield break;
        }
        _isOver = true;
        StopFinger();
        HideDotFinger();
        PanelBattleTutorialInit();
        outFocus();
        At(0.5f, onTutStageWin);
    }

    private void onTutStageWin()
    {
        _isOver = true;
        var seen = FunctionStateManager.TUTORIAL_TYPE_LEVEL_1 + Stage - FirstLesson;
        if (!FunctionStateManager.Instance.CheckUITutorial(seen))
            FunctionStateManager.Instance.SetUITutorial(seen);
        Hide(btnQuit, FingerTeacher);
        SetButtonText(btnRetry, GetUIString(LeaveText));
        UIEvent(btnRetry).onClick = _ => OnLeave();
        btnNext.Active = Stage != ThirdLesson;
        btnRetry.LocalPosition = new Vector3(btnNext.Active ? -160 : 0, -456, 0);
        Show(StepWin);
        StepWin.LocalScale = Vector3.Zero;
        StepWin.ScaleTo(1, 0.1f).SetEase(Ease.Linear).OnComplete(() => Show(sword, groupBtn));
        showDotFinger((btnNext.Active ? btnNext : btnRetry).LocalPosition + new Vector3(90, -16, 0), 0.5f);
    }

    private void goTutStage(int StageID)
    {
        if (StageID is < FirstLesson or > LastLesson)
            return;
        ResetTutorial();
        StageManager.GoNextStage = StageID;
        HideDotFinger();
        PanelBattleTutorialInit();
        Show(quitBlock);
        StageManager.Instance.RequestTutorialStage(StageID);
    }

    private static void EndLesson()
    {
        ResetTutorial();
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_NONE;
    }

    private static void OnLogin()
    {
        EndLesson();
        GameGlobal.Instance.SwitchLogin();
    }

    private static void OnLeave()
    {
        if (SceneGlobal.LoginType == eLoginType.NONE)
        {
            OnLogin();
            return;
        }
        EndLesson();
        if (!FunctionStateManager.Instance.CheckFunctionTutorialPlay())
            ClientPrefs.isShowTutorialList = true;
        GameGlobal.Instance.SwitchLobby();
    }

    private void OnShowItem(SceneObject btn)
    {
        Show(ItemBack, StepItem);
        Hide(StepWin);
        FlipCard(Item, () => (ItemCard.Object.Active, ItemBack.Active) = (true, false), () => Show(fxItemCard, groupBtn));
    }

    private void FlipCard(SceneObject goCard, Action onOpened, Action onDone)
    {
        var size = goCard.LocalScale;
        Object.Host!.Tweens.Sequence()
            .Append(goCard.TurnLocalTo(new Vector3(0, -90, 0), 0.3f).SetEase(Ease.InCubic))
            .Join(goCard.ScaleTo(size * 1.2f, 0.3f))
            .AppendCallback(() => (goCard.LocalEuler, goCard.LocalScale) = (Vector3.Zero, new Vector3(0, size.Y * 1.2f, 1)))
            .AppendCallback(onOpened)
            .Append(goCard.ScaleTo(size * 1.1f, 0.05f).SetEase(Ease.Linear))
            .Append(goCard.ScaleTo(size, 0.05f).SetEase(Ease.Linear))
            .AppendCallback(onDone);
    }
}
