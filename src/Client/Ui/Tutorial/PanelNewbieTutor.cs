using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Tutorial;

/// <summary>Asks a newcomer how much help is wanted, and lists the lessons for everybody.</summary>
public sealed class PanelNewbieTutor : PanelBase
{
    private const float SPRITE_BACK_ALPHA = 0.99f;
    private const int FirstLevelText = 104;

    public SceneObject levelPage = null!, selectIndicator = null!, btnChoice = null!;
    public SceneObject[] btnLevel = [];
    public Label lbInfoText = null!;
    public Sprite spBack = null!;
    public Widget tutorialPage = null!;
    public SceneObject title = null!, btnBackTut = null!;
    public aGroupLevel[] gpTutorialLevel = [];

    /// <summary>Flies to where the list is found from now on.</summary>
    public Widget tutorBtn = null!;
    public SceneObject transHitFx = null!;

    private LevelParameter m_curLevelParm;
    private bool m_bisClickChoice;

    public enum Parameter
    {
        None,
        YesOrNo,
    }

    public enum LevelParameter
    {
        None,
        One,
        Two,
        Three,
    }

    private static FunctionStateManager Features => FunctionStateManager.Instance;

    public override void onPanelWaitTutorial(int[] parm)
    {
        if (parm is [1, ..] && m_bisClickChoice)
            PanelTutorial.OnSetComplete();
    }

    /// <summary>Whether the list was there to be closed. A newcomer's first choice stays.</summary>
    public bool CloseList()
    {
        if (!Object.ActiveInHierarchy || levelPage.Active)
            return false;
        if (CoroutineWorker.isDone)
            OnBack();
        return true;
    }

    protected override void OnPanelAwake()
    {
        UIEvent(btnBackTut).onClick = _ => OnBack();
        UIEvent(btnChoice).runClick = _ => coTurtorialLevel();
        foreach (var (index, button) in btnLevel.Index())
            UIEvent(button).onClick = _ => OnChoiceTurtorialLevel(index);
        foreach (var (index, entry) in gpTutorialLevel.Index())
            UIEvent(entry.btnLevel).onClick = _ => PanelLobby.goTutLevel(index);
        lbInfoText.Text = GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, FirstLevelText);
        btnBackTut.LocalPosition = new Vector3(-310, -460, 0);
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (active && value is Parameter.YesOrNo)
            (m_curLevelParm, levelPage.Active, tutorialPage.Object.Active) = (LevelParameter.One, true, false);
    }

    protected override void OnPanelEnable()
    {
        ClientPrefs.showTowerTipNum = 0;
        if (ClientPrefs.isFirstLogin)
        {
            SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.Home);
            // A search that goes on keeps its own.
            if (!ManagerMatch.Instance.isMapStateBattle)
                ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_NONE;
            PanelLobby.MarkDirty();
        }
        resetBtnLocTipAnim();
        SceneLobby.Current?.SetSideEventLock(true, eSideLock.NEWBIE_TUTORIAL);
    }

    protected override void OnPanelDirty()
    {
        foreach (var (index, entry) in gpTutorialLevel.Index())
            entry.Show(index);
    }

    protected override void OnPanelDisable()
    {
        SceneLobby.Current?.SetSideEventLock(false, eSideLock.NEWBIE_TUTORIAL);
        CoroutineWorker.Clear();
    }

    protected override void OnPanelDestroy()
    {
    }

    private void OnChoiceTurtorialLevel(int index)
    {
        m_curLevelParm = LevelParameter.One + index;
        lbInfoText.Text = GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, FirstLevelText + index);
        selectIndicator.MoveLocalTo(btnLevel[index].LocalPosition, 0.25f).SetEase(Ease.OutCubic);
    }

    /// <summary>Without the server's consent the page stays, for another try.</summary>
    private IEnumerator coTurtorialLevel()
    {
        m_bisClickChoice = true;
        if (Features.CheckFunctionTutorial(FunctionStateManager.FUNCTION_GUIDE_1V1_RANK))
        {
            LeaveLevelPage();
            yield break;
        }
        var request = new FlashAsyncRequest(Protocol.CMD_NEW_PLAYER_TUTORIAL);
        request.WriteInt32((int)m_curLevelParm);
        NetManager.Instance.SendAsync(request);
        yield return request;
        if (request.response is null)
            Log.Warn("尚未完成");
        if (request.response?.ReadUInt8() != 0)
            yield break;
        Features.SetFunctionTutorial(FunctionStateManager.FUNCTION_GUIDE_NEW_PLAYER);
        if (m_curLevelParm == LevelParameter.One)
            PanelLobby.goTutLevel(0);
        else if (m_curLevelParm != LevelParameter.None)
            LeaveLevelPage();
    }

    private void LeaveLevelPage()
    {
        levelPage.Active = false;
        OnBack();
    }

    private void OnBack()
    {
        if (!ClientPrefs.isFirstLogin)
        {
            HideUI();
            return;
        }
        ClientPrefs.isFirstLogin = false;
        CoroutineWorker.AddOrderedTask(coBtnLocTipAnim());
    }

    private void resetBtnLocTipAnim()
    {
        (title.Active, tutorialPage.Object.Active) = (true, !levelPage.Active);
        (tutorialPage.Object.LocalScale, tutorialPage.Alpha) = (Vector3.One, 1);
        spBack.Alpha = SPRITE_BACK_ALPHA;
        (tutorBtn.Alpha, tutorBtn.Object.Active, tutorBtn.Object.LocalPosition) = (0, false, Vector3.Zero);
        transHitFx.Active = false;
    }

    private IEnumerator coBtnLocTipAnim()
    {
        var (picture, goal) = (tutorBtn.Object, PanelLobby.EventButtonPosition);
        title.Active = false;
        tutorialPage.Object.ScaleTo(0, 0.4f).SetEase(Ease.InBack);
        Fade(tutorialPage, 0, 0.4f);
        Fade(spBack, 0.004f, 1);
        (picture.Active, picture.LocalScale) = (true, new Vector3(1.5f));
        Fade(tutorBtn, 1, 0.4f);
        picture.ScaleTo(1, 0.4f).SetDelay(0.4f).SetEase(Ease.OutBack);
        picture.MoveTo(goal, 0.4f).SetDelay(0.6f).SetEase(Ease.InOutSine).OnComplete(() => (transHitFx.Position, transHitFx.Active) = (goal, true));
        Fade(tutorBtn, 0, 0.25f).SetDelay(1);
        yield return new PyxWaitForSeconds(2.5f);
        HideUI();
    }

    private Tween Fade(Widget widget, float to, float time) =>
        Object.Host!.Tweens.Value(widget.Object, () => widget.Alpha, alpha => widget.Alpha = alpha, to, time, TweenKind.Alpha);

    /// <summary>A lesson in the list.</summary>
    [SavedRecord]
    public sealed class aGroupLevel
    {
        public SceneObject btnLevel = null!;
        public Sprite spTutorClear = null!;
        public RewardItemHandler rhRewardItem = null!;

        public void Show(int lesson)
        {
            if (StageManager.Instance.GetItem(GameDef.STAGE_TUTORIAL_MAP + lesson) is { } stage)
                SetButtonText(btnLevel, stage.Name);
            spTutorClear.Object.Active = Features.CheckUITutorial(FunctionStateManager.TUTORIAL_TYPE_LEVEL_1 + lesson);
            spTutorClear.SpriteName = VynGlobal.Instance.languageMode == VynGlobal.eLanguageMode.CHS ? "clear_cn" : "clear";
            var quest = ManagerActivity.Instance.GetItem(ManagerActivity.ACTIVITY_DEFINE_TUTORIAL_ONE + lesson);
            rhRewardItem.Object.Active = quest is not null;
            if (quest is not null)
                rhRewardItem.SetInfo(quest.Thenv1, quest.Thenv2, quest.Thenv3, LayoutSize.Small, true);
        }
    }
}
