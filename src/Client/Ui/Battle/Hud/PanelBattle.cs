using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>
/// The head-up display of a battle. It leaves the board free: the enemy stands above it, the player's hero with all that it can do below.
/// Whatever changes in the battle marks it dirty; what runs by itself is looked at twice a second or in every frame.
/// </summary>
public sealed partial class PanelBattle : PanelBase, IBattleHud
{
    public const string PanelName = "Panel_battle_main";

    private const string PreparePanel = "Panel_hero_prepare";
    private const string InfoPanel = "Panel_battle_info";
    private const string ResultPanel = "Panel_battle_sub";
    private const string TutorialPanel = "Panel_tutorial";

    public UiPanel uiPanel = null!;
    public SceneObject transAnchorTop = null!;
    public SceneObject transAnchorBtm = null!;

    /// <summary>Takes all touches until a tutorial battle has begun.</summary>
    public SceneObject allblock = null!;
    public SceneObject resetLevelFx = null!;
    public PYXUIPlaysound seCameraAnime = null!;

    private static bool IsTutorialRunning => PanelManager.Instance.GetPanel<ITutorialPlayer>(TutorialPanel) is { isTutorial: true };

    /// <summary>Puts the two bars at the edges of the screen; on a long one a little inside.</summary>
    public void SetupAnchors() => ScreenEnds.Place(transAnchorTop, transAnchorBtm);

    public void OnBattleSetCamera()
    {
        seCameraAnime.Play();
        SetupAnchors();
    }

    public void PlayResetLevel() => PlayResetLevelFx();

    public void PlayResetLevelFx() => Restart(resetLevelFx);

    /// <summary>The result is shown: nothing else may lie open.</summary>
    public void OnBattleEnd()
    {
        Hide(InfoPanel);
        tfMenuPage.Active = false;
        Hide(StorePanel);
        Hide(ShowSkillParam.PanelName);
    }

    /// <summary>Looks at another of the player's heroes.</summary>
    public override void onPanelTutorial(int[] parm)
    {
        if (parm is not [1, ..] || Battle.CurrentPlayer is not { } hero)
            return;
        var heroes = hero.chessFactory.CharList.FindAll(static unit => unit.isHero() && unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID));
        if (heroes.Count > 1 && heroes.Find(unit => unit.chessPosition != hero.chessPosition) is { } other)
            Battle.onMap(other.chessPosition, LongPress);
    }

    protected override void OnPanelAwake()
    {
        _chatCoolDown = Time.Ticks;
        EndTurnAnim = EndTurnBlock.Get<Animator>()!;
        InitEventListener();
        foreach (var cap in keyCaps)
            cap.Text = GetKeyCodeSetting(cap.Object.Parent!).ToString();
        SetUIStringType(PanelUiDefine.PANEL_BATTLE);
        var isChinese = VynGlobal.Instance.languageMode is VynGlobal.eLanguageMode.BIG5 or VynGlobal.eLanguageMode.CHS;
        turnText_CHT.Active = isChinese;
        turnText_EN.Active = !isChinese;
        EndTurnText.Text = GetUIString(ManagerMatch.Instance.Self is { TeamID: 1 } ? EndTurnTextNo : TheirTurnText);
    }

    protected override void OnPanelStart()
    {
        if (PanelManager.Instance.GetPanel<PanelBattleSub>(ResultPanel) is { } result)
            CoroutineWorker.AddOrderedTask(result.Preload());
    }

    protected override void OnPanelEnable()
    {
        SetupAnchors();
        InitUI();
        CoroutineWorker.AddParalleledTask(coPanelUpdate());
        CoroutineWorker.AddParalleledTask(coPanelUpdateFast());
        // A replay may be anybody's work: one that says it is a lesson, and never begins, must not keep its viewer.
        allblock.Active = ManagerMatch.Instance.isTutorial && !ManagerReplay.Instance.ReplayMode;
    }

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDirty()
    {
        lbRound.Text = GetUIString(20, $"{BattleGlobal.Instance.CurSubTurnNumber}");
        UpdateEnemyHero();
        UpdateMyHero();
        UpdateChatList();
        UpdateHistory();
        UpdateMenuOption();
    }

    protected override void OnPanelDestroy()
    {
    }

    private static bool IsShown(string panel) => PanelManager.Instance.PanelIsActive(panel);

    private static void Hide(string panel)
    {
        if (IsShown(panel))
            PanelManager.Instance.SetPanelActive(panel, false);
    }

    /// <summary>Gives each of a row of controls its number and its handlers.</summary>
    private void Wire<T>(T[] controls, Action<PyxEventListener> wire) where T : EngineObject
    {
        for (var i = 0; i < controls.Length; i++)
        {
            var listener = controls[i] is Component component ? UIEvent(component) : UIEvent((SceneObject)(object)controls[i]);
            listener.parameter = i;
            wire(listener);
        }
    }

    private void InitEventListener()
    {
        Wire(btnHeroSkill, listener => WireSkill(listener, OnUseHeroSkill));
        Wire(btnSummonSkill, listener => WireSkill(listener, OnUseSummonSkill));
        var map = UIEvent(MapAll);
        map.onClick = touchMap;
        map.onDragStart = dragStartMap;
        map.onDrag = dragMap;
        map.onDragEnd = dragEndMap;
        map.dragSlack = BoardSlack;
        map.onLongPress = OnLongPressMap;
        map.onPress = onHoverMap;
        map.onDragOver = OnDragOverMap;
        map.onDragOut = OnDragOutMap;
        UIEvent(UIBtnTurn).onPress = OnPressFinishTurn;
        UIEvent(UIBtnTurn).onClick = OnClickFinishTurn;
        UIEvent(btnMenu).onClick = onMenu;
        UIEvent(btnView).runClick = coViewBack;
        Wire(btnMenuOption, listener => listener.runClick = onMenuOption);
        UIEvent(btnMenuClose).onClick = onMenuClose;
        UIEvent(btnBuyWeapon).onClick = OnClickBuyWeapon;
        foreach (var card in (ReadOnlySpan<aGroupHero>)[playerHeroInfo, enemyHeroInfo])
        {
            UIEvent(card.hero2DHandler).onClick = OnClickHero;
            UIEvent(card.hero2DHandler).onLongPress = OnClickHero;
        }
        Wire(playerHeroInfo.spBuff, listener => listener.onClick = OnClickMyBuff);
        Wire(enemyHeroInfo.spBuff, listener => listener.onClick = OnClickEnemyBuff);
        UIEvent(weaponCardSmall).onClick = OnClickQuickBuy;
        UIEvent(weaponCardSmall).onLongPress = OnLongPressQuickBuy;
        InitEventListenerMsg();
        EndTurnText.Text = lbRoundTime.Text = "";
    }

    private void WireSkill(PyxEventListener listener, PyxEventListener.VoidDelegate use)
    {
        listener.onClick = use;
        listener.onLongPress = OnLongPressSkill;
        listener.onPress = OnPressSkill;
    }

    private void InitUI()
    {
        playerHeroInfo.Clear();
        enemyHeroInfo.Clear();
        lbMoney.Text = "0";
        foreach (var drop in playerManaIcon)
            drop.Object.Active = false;
        foreach (var cell in btnSummonSkill)
            cell.SetInfo(0, false);
        foreach (var label in lbBtnsummonSkillCD)
            label.Object.Active = false;
        foreach (var cell in btnHeroSkill)
            cell.SetInfo(0, false);
        Hide(StorePanel);
        weaponCardSmall.SetActive(false);
        fxAtkFire.PlayBackward();
        psAtkStartFire.Object.Active = psAtkDoneFire.Object.Active = false;
        var isWatching = SceneBattle.isNotMainPlayer;
        btnView.Active = isWatching;
        btnMenu.Active = !isWatching;
        lbMenu.SetUIStringID(isWatching ? 30 : 31);
        tfPing.Active = PlaysWithOthers;
        spPing.Active = spPingX.Active = spPingWait.Active = false;
        ShowLastSeconds(0);
        _initMsg = false;
        SendSurrendering = false;
        ForgetHistory();
    }

    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            UpdatePing();
            if (!IsTutorialRunning && Battle.isGamePlaying)
            {
                if (ClientPrefs.showTowerTipNum <= TowerTips)
                    UpdateTowerState();
                UpdateTurnTimeObject();
                UpdateTurnEffect();
                UpdateSkillTip();
            }
            yield return new PyxWaitForSeconds(0.5f);
        }
    }

    private IEnumerator coPanelUpdateFast()
    {
        while (true)
        {
            if (Battle.isGamePlaying)
            {
                UpdateUnitTip();
                EndTurnAfterOrder();
                UpdateTapAgain();
                WatchSkillCard();
                WatchHero();
                UpdateTurnTime();
                UpdateCountDown();
                UpdateSuddenDeath();
                UpdateChat();
                UpdateAllblock();
            }
            yield return null;
        }
    }

    private void UpdateAllblock()
    {
        if (allblock.Active && (!ManagerMatch.Instance.isTutorial || Battle.isGameMinion))
            allblock.Active = false;
    }
}
