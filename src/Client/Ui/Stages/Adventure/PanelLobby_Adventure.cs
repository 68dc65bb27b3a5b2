using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A hero's own stages, on two pages: the choice of a level beside the row of heroes, and that level's map.</summary>
public sealed partial class PanelLobby_Adventure : StagePage
{
    public const string PanelName = "Panel_lobby_Adventure";

    private const string LobbyPanel = "Panel_lobby";
    private const int ToMapText = 37;
    private const int NotOpenText = 38;
    private const int FirstTitleText = 87;
    private const float SlideOutSeconds = 0.2f;

    private enum eBtnStageLevelStatus
    {
        None = 0,
        PlayOut = 1,
        PlayReset = 2,
    }

    public Label AdventureTitle = null!;

    /// <summary>What the level is about. What wins a stage stands on the map.</summary>
    public Label lbLevelText = null!;

    public SceneObject[] btnAdventureInfo = [];
    public SceneObject AdventureLevelGroup = null!;
    public SceneObject[] AdventureSpriteback = [];

    /// <summary>By level; the one for "none" stays hidden.</summary>
    public MenuHandler[] btnAdventureLevel = [];

    /// <summary>By level: a special reward waits there.</summary>
    public Sprite[] spRewardTip = [];
    public InfoPageHandler newAdventureInfoPage = null!;
    public SceneObject btnAdvStart = null!;

    private MenuColumn _column = null!;
    private eBtnStageLevelStatus _btnStageLevelStatus;
    private bool _isHeroDisable;
    private bool _init;
    private int _lastSelectHeroID;
    private eAdventureMode _maxStageMode = eAdventureMode.Challenge;
    private LobbyType recentActiveType;

    protected override void InitEventListener()
    {
        base.InitEventListener();
        _column = new MenuColumn(btnAdventureLevel, AdventureSpriteback, selectIndicator);
        _column.Bind(OnOnClickAdventureLevelCmd);
        foreach (var button in btnAdventureInfo)
            UIEventListener.Get(button).onClick = OnClickInfoPage_New;
        SetButtonText(btnAdvStart, GetUIString(ToMapText));
        UIEventListener.Get(btnAdvStart).onClick = OnBattleStart;
        InitMap();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
        {
            recentActiveType = LobbyType.None;
            return;
        }
        if (IsActive && recentActiveType == Page && Page == LobbyType.AdventureList)
            return;
        _column.Reset();
        _heroChallengeList = [];
        _selectStageID = _selectBuyStageID = 0;
        _mode = OpenedLevel((eAdventureMode)ClientPrefs.adventureLevel);
        ClientPrefs.adventureLevel = (int)_mode;
        if (Page != LobbyType.AdventureList || _mode == eAdventureMode.None)
        {
            _ = CoroutineWorker / coAdventureInit();
        }
        else
        {
            MarkUIDirty();
            Carousel.isLockHero = true;
            _ = CoroutineWorker / coAdventureListInit(ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex, false);
        }
        recentActiveType = Page;
        // The guide speaks of the heroes and the levels, and the map shows neither.
        if (Page != LobbyType.AdventureList)
            Lessons.Offer(this, FunctionStateManager.TUTORIAL_TYPE_PVE, FunctionStateManager.TUTORIAL_DEFINE_PVE);
    }

    protected override void OnPanelEnable()
    {
        blockTouchObj.Active = fx_lock.Active = AdventureTitle.Object.Active = false;
        _selectStageID = 0;
        btnAdventureLevel[(int)eAdventureMode.None].SetActive(false);
    }

    protected override void OnPanelDisable()
    {
        base.OnPanelDisable();
        (_lastSelectHeroID, _init, _maxStageMode, _isHeroDisable) = (0, false, eAdventureMode.Challenge, false);
        HeroButtonAnim.Object.Active = AdventureTitle.Object.Active = true;
        // A show that is cut short must not keep the lobby's sides locked.
        if (blockTouchObj.Active)
            SceneLobby.Current?.SetSideEventLock(false, eSideLock.LOBBY_ADVENTURE);
        blockTouchObj.Active = fx_lock.Active = false;
        // An effect that is left on would play again with the page.
        fx_menuLock.Active = fx_specialReward.Active = false;
        _notes.Release();
    }

    protected override void OnPanelDestroy() => _notes.Release();

    protected override void OnPanelDirty()
    {
        _mode = (eAdventureMode)ClientPrefs.adventureLevel;
        ShowLevel();
        AdventureListTitle.Object.Active = Page == LobbyType.AdventureList;
        AdventureTitle.Object.Active = Page != LobbyType.AdventureList;
        if (Page == LobbyType.Adventure)
        {
            if (CentreHero is not { } hero)
                return;
            UpdateLevels(hero);
        }
        if (_mode != eAdventureMode.None)
            UpdateMap();
    }

    protected override void HeroButtonUpdate()
    {
        if (Carousel.IsSwipeing())
        {
            HideHeroButtons();
            return;
        }
        if (Page != LobbyType.Adventure || Adventure.Active || CentreHero is not { } hero)
            return;
        if (_isHeroDisable == hero.isEnablePVE)
        {
            _isHeroDisable = !hero.isEnablePVE;
            _btnStageLevelStatus = _isHeroDisable ? eBtnStageLevelStatus.PlayOut : eBtnStageLevelStatus.PlayReset;
            MarkUIDirty();
        }
        if (_isHeroDisable)
            HideHeroButtons();
        else
            HeroButtonAnim.ShowGroupOnly(StartGroup);
    }

    private IEnumerator coAdventureInit()
    {
        if (_init || Page != LobbyType.Adventure)
            yield break;
        AdventureLevelGroup.Active = Adventure.Active = false;
        yield return coWaitHeroScrollerComplete();
        _init = true;
        Carousel.isLockHero = false;
        lbAdventureEnergy.Text = "";
        FadeIn(Adventure);
        AdventureLevelGroup.Active = true;
        _lastSelectHeroID = Carousel.GetCurHeroID();
        _isHeroDisable = CentreHero is not { isEnablePVE: true };
        if (_isHeroDisable)
        {
            _column.SlideOut((int)_mode);
            yield return new PyxWaitForSeconds(SlideOutSeconds);
        }
        else
        {
            EnableLevels(_lastSelectHeroID);
            SetStageLevel(_mode != eAdventureMode.None ? _mode : levels.FirstOrDefault(level => !CheckLevelComplete(level, _lastSelectHeroID), _mode));
            _column.SlideIn((int)_mode);
            yield return new PyxWaitForSeconds(_column.SlideInSeconds);
        }
        MarkUIDirty();
    }

    private void EnableLevels(int heroID)
    {
        foreach (var level in levels)
        {
            var isOpen = CheckLevelOpen(level, heroID) && FunctionStateManager.Instance.CheckFunctionState(FeatureOf(level));
            btnAdventureLevel[(int)level].enable = isOpen;
            if (isOpen)
                _maxStageMode = level;
        }
    }

    private void UpdateLevels(SingleHero hero)
    {
        if (hero.isEnablePVE)
        {
            // Each hero has locks of their own.
            if (_lastSelectHeroID != hero.ID)
                EnableLevels(hero.ID);
            _lastSelectHeroID = hero.ID;
            SetStageLevel(_mode);
        }
        foreach (var (level, tip) in spRewardTip.Index())
            tip.Object.Active = hero.isEnablePVE && CheckLevelRewardCollect((eAdventureMode)level, hero.ID) > 0;
        foreach (var level in levels)
            btnAdventureLevel[(int)level].text = ProgressOf(level, hero.ID);
        if (_btnStageLevelStatus == eBtnStageLevelStatus.PlayOut)
            _column.SlideOut((int)_mode);
        else if (_btnStageLevelStatus == eBtnStageLevelStatus.PlayReset)
            _column.SlideIn((int)_mode);
        _btnStageLevelStatus = eBtnStageLevelStatus.None;
        if (Recent.recentMaxMode < _maxStageMode && Recent.recentMaxMode < eAdventureMode.Challenge
            && Recent.recentBattleHeroID != 0 && Recent.recentBattleHeroID == _lastSelectHeroID)
            PlayLevelUnlock();
    }

    private void ShowLevel()
    {
        AdventureTitle.Text = AdventureListTitle.Text = GetUIString(FirstTitleText + (int)_mode);
        lbLevelText.Text = GetUIString(Rules.DescriptionText);
    }

    private void SetStageLevel(eAdventureMode level)
    {
        _mode = level == eAdventureMode.None ? _maxStageMode : level;
        ClientPrefs.adventureLevel = (int)_mode;
        ShowLevel();
        PanelManager.Instance.MarkPanelDirty(LobbyPanel);
        if (!_isHeroDisable)
            _column.Choose((int)_mode);
    }

    private void OnOnClickAdventureLevelCmd(int row)
    {
        if (!LobbyWays.Passes(FeatureOf((eAdventureMode)row)) || _isHeroDisable)
            return;
        if (btnAdventureLevel[row].enable)
            SetStageLevel((eAdventureMode)row);
        else
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(NotOpenText));
    }

    private void OnBattleStart(SceneObject btn)
    {
        if (!IsAtRest)
            return;
        Carousel.isLockHero = true;
        SetLobbyShowType(LobbyType.AdventureList);
    }

    private void OnClickInfoPage_New(SceneObject btn)
    {
        const int chapterCount = 4;
        var chapters = _mode == eAdventureMode.None ? EmptyChapters(chapterCount) : Chapters(Enumerable.Range(Rules.FirstHelpText, chapterCount));
        newAdventureInfoPage.SetInfo(AdventureTitle.Text, WithRoomForPrizes(chapters), _mode == eAdventureMode.Normal ? [DropCard(1017, -170), DropCard(1006, 0)] : null, null);
        newAdventureInfoPage.Show();
    }
}
