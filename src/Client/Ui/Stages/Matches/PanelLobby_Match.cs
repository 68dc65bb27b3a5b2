using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Net.ManagerMatch;

namespace Runemarch.Client.Ui.Stages;

/// <summary>Where matches begin: against strangers, with or against a friend, or against the computer. The lobby's menu says which.</summary>
public sealed partial class PanelLobby_Match : LobbyPage
{
    public const string PanelName = "Panel_lobby_Match";

    private const int FreeText = 8;
    private const int RankedText = 9;
    private const int TeamMateText = 22;
    private const int DoubleMoneyActivity = 201;

    private enum Buttons
    {
        None = 0,
        Waiting = 2,
        Free = 3,
        Ranked = 4,
        Lock = 5,
        Computer = 6,
    }

    /// <summary>By the row of the difficulty.</summary>
    private static readonly int[] computerStages = [17001, 17501, 18001];

    /// <summary>The computer's level that was chosen last; it is kept during a match.</summary>
    private static readonly WorldValue<int> computerLevel = new();

    /// <summary>The last match was against computers, so the button to play on must not start a ranked one.</summary>
    private static readonly WorldValue<bool> hasChosenComputers = new();

    private static readonly Vector3 teamMatePlace = new(20, 72, 0);
    private static readonly WorldValue<PYXTimeCost> _matchTimer = new(static () => new PYXTimeCost());

    public SceneObject topAnchor = null!;
    public SceneObject bottomAnchor = null!;
    public Label MatchTitle = null!;
    public SceneObject btnFreeStart = null!;
    public SceneObject btRankStart = null!;
    public SceneObject bt1v1AIStart = null!;
    public Label lbGoldDouble = null!;
    public SceneObject btnPvpReward = null!;
    public Label lbPvpRewardNotice = null!;
    public SceneObject gpPvpRewardOpen = null!;
    public SceneObject gpPvpRewardClose = null!;
    public SceneObject AILevelGroup = null!;
    public SceneObject[] AISpriteback = [];
    public MenuHandler[] btnAILevel = [];
    public SceneObject AIselectIndicator = null!;
    public SceneObject chestRewardRoot = null!;
    public ChestHandler chestReward = null!;
    public SoundClip? audioLadderStart;
    public SceneObject btnInfoPage = null!;
    public InfoPageHandler infoPage = null!;

    private MenuColumn _column = null!;
    private PyxCoroutine? _chestShow;

    /// <summary>The fight type that the title names.</summary>
    private int _fightType = -1;

    /// <summary>Runs while an invitation can't be taken back.</summary>
    public static PYXTimeCost MatchTimer => _matchTimer.Value;

    /// <summary>Holds the match that a result page has asked to repeat.</summary>
    private static LobbyState Wish => LobbyState.Instance;

    private static ManagerChest Chests => ManagerChest.Instance;

    /// <summary>Another player has come, who has chosen nothing yet.</summary>
    public static void ForgetChoices() => (computerLevel.Value, hasChosenComputers.Value) = (0, false);

    public override void onPanelTutorial(int[] parm)
    {
        const int search = 1, firstLesson = 2, showChests = 3, lastLesson = 4, lastLessonStage = 99;
        if (!CoroutineWorker.isDone)
            return;
        switch (parm[0])
        {
            case search:
                Search();
                break;
            case firstLesson or lastLesson:
                Carousel.isLockHero = true;
                _ = CoroutineWorker + coStartStage(parm[0] == lastLesson ? lastLessonStage : Stages.GetAllPvpTutorialStage().FirstOrDefault(), FIGHT_PVP_TUTORIAL);
                break;
            case showChests:
                OnPvpReward(btnPvpReward);
                break;
        }
    }

    protected override void InitEventListener()
    {
        SetButtonText(btnFreeStart, GetUIString(FreeText));
        SetButtonText(btRankStart, GetUIString(RankedText));
        SetButtonText(bt1v1AIStart, GetUIString(StartText));
        UIEvent(btnFreeStart).onClick = UIEvent(btRankStart).onClick = OnBattleStart;
        UIEvent(bt1v1AIStart).runClick = On1v1AIStart;
        UIEvent(btnPvpReward).onClick = OnPvpReward;
        UIEvent(btnInfoPage).onClick = OnClickInfoPage;
        _column = new MenuColumn(btnAILevel, AISpriteback, AIselectIndicator);
        _column.Reset();
        _column.Bind(OnOnClick1V1AILevelCmd);
        InitRoom();
    }

    protected override void OnPanelStart()
    {
        base.OnPanelStart();
        topAnchor.LocalPosition = PanelFrame.GetTopAnchor();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        Carousel.isLockHero = false;
        if (value is int or uint)
            FriendRoom.Run(coInviteFromList(Convert.ToInt32(value, CultureInfo.InvariantCulture)));
        // A showing that a search has interrupted begins anew.
        _chestShow?.ClearTask();
        _chestShow = CoroutineWorker.AddParalleledTask(coSetChestReward());
    }

    protected override void OnPanelEnable()
    {
        if (Wish.AutoNextFight is FIGHT_RANK_1V1 or FIGHT_FREE_1V1)
            Match.FightType = Wish.AutoNextFight;
        // Nobody means to spend a heart of an event here, who has given up a search at its tower.
        if ((!Match.isPVPMode || Match.isChallengeMode()) && !Match.isMapStateBattle)
            Match.FightType = UsualFightType();
        btnBattleReady.enable = true;
        PopFriendPage.Hide();
        bottomAnchor.LocalPosition = PanelFrame.GetBottomAnchor();
    }

    protected override void OnPanelDisable()
    {
        base.OnPanelDisable();
        EndPress();
    }

    protected override void OnPanelDirty()
    {
        UpdateBattleDirty();
        Update1V1AI_Menu();
        UpdateMatchTitle();
    }

    protected override void Poll()
    {
        HeroButtonUpdate();
        AutoStartUpdate();
    }

    /// <summary>The kind of match that the page offers first when the last battle wasn't a match: always one that is open to the player.</summary>
    private static int UsualFightType() =>
        Match.FightType == FIGHT_NONE && hasChosenComputers.Value ? FIGHT_2V2_AI
        : Match.FightType == FIGHT_NONE ? IsOpen(FunctionStateManager.FUNCTION_TYPE_LEGEND_4) ? FIGHT_RANK_2V2 : FIGHT_FREE_1V1
        : Match.isAIMode ? FIGHT_2V2_AI
        : IsOpen(FunctionStateManager.FUNCTION_TYPE_LEGEND_2) ? FIGHT_RANK_1V1
        : FIGHT_FREE_1V1;

    private static bool IsOpen(int feature) => FunctionStateManager.Instance.CheckFunctionState(feature);

    private void UpdateBattleDirty()
    {
        // A new chest is counted once it has been shown.
        ShowChestCount(Math.Max(0, Chests.GetChestNum() - (Chests.NewChestType != 0 ? 1 : 0)));
        gpPvpRewardOpen.Active = Chests.GetUnlockChestNum() > 0;
        gpPvpRewardClose.Active = !gpPvpRewardOpen.Active;
        var hasCompany = Page == SubSceneHome.LobbyType.Match_Friend && Match.PlayerList.Count > 1;
        btnExit.Active = PlayerInfo.Active = hasCompany;
        if (hasCompany)
            UpdatePlayerInfo();
    }

    private void ShowChestCount(int count) => lbPvpRewardNotice.Text = count.ToText();

    private void UpdateMatchTitle()
    {
        if (_fightType == Match.FightType)
            return;
        _fightType = Match.FightType;
        AILevelGroup.Active = true;
        if (Match.isAIMode)
            _column.SlideIn(computerLevel.Value);
        else
            _column.SlideOut(computerLevel.Value);
        MatchTitle.Text = _fightType switch
        {
            FIGHT_FRIEND_1V1 or FIGHT_FRIEND_2V2 => GetUIString(5),
            FIGHT_RANK_1V1 => GetUIString(26),
            FIGHT_FREE_1V1 => GetUIString(27),
            FIGHT_RANK_2V2 => GetUIString(28),
            FIGHT_FREE_2V2 => GetUIString(29),
            FIGHT_TUTORIAL => GameData.GetUIString(PanelUiDefine.PANEL_LOGIN, 4),
            FIGHT_1V1_AI or FIGHT_2V2_AI => GetUIString(98),
            _ => MatchTitle.Text,
        };
        TweenComponent.RestartAll(MatchTitle.Object);
    }

    private void Update1V1AI_Menu()
    {
        if (Match.isAIMode)
            _column.Choose(computerLevel.Value);
    }

    private void OnOnClick1V1AILevelCmd(int row)
    {
        computerLevel.Value = row;
        MarkUIDirty();
    }

    private void HeroButtonUpdate()
    {
        // In a room the settings stand at the right, and the way home is gone from the left.
        var chests = btnPvpReward.LocalPosition;
        btnPvpReward.LocalPosition = chests with { X = MathF.CopySign(chests.X, SubSceneHome.isFriendMode(Page) ? -1 : 1) };
        FriendRoom.ShowAwaited(lbAwaited);
        if (Carousel.IsSwipeing() || CentreHero is { isEnablePVP: false })
        {
            HideHeroButtons();
            return;
        }
        if (CentreHero is null)
            return;
        lbGoldDouble.Object.Active = ManagerActivity.Instance.IsActivityImpact(DoubleMoneyActivity);
        SetButtonText(btnFreeStart, GetUIString(Match.isRankMode ? RankedText : FreeText));
        FriendRoom.ShowPatience(btnCancel, MatchTimer);
        // A search that goes on behind this page can be given up here, and no other one begun.
        if ((SubSceneHome.isFriendMode(Page) || Match.isMapStateBattle ? RoomButtons() : SearchButtons()) is not Buttons.None and var group)
            HeroButtonAnim.ShowGroupOnly((int)group);
        else
            HideHeroButtons();
        btnFriendPvp.Active = Match.isFourPlayer;
        ShowInvitable(!Match.isMapStateBattle);
        if (Match.isFourPlayer && btnFriendPvp.LocalPosition != teamMatePlace)
            btnFriendPvp.MoveLocalTo(teamMatePlace, 0.1f);
    }

    /// <summary>Its caption is as bright as ever, so the whole button fades.</summary>
    private void ShowInvitable(bool mayInvite)
    {
        btnFriendPvp.Get<Button>()!.Enabled = mayInvite;
        btnFriendPvp.Get<Widget>()!.Alpha = mayInvite ? 1 : 0.4f;
    }

    private static Buttons SearchButtons() => Match.FightType switch
    {
        FIGHT_RANK_2V2 or FIGHT_FREE_1V1 or FIGHT_FREE_2V2 => Buttons.Free,
        FIGHT_RANK_1V1 or FIGHT_CHALLENGE_1V1 or FIGHT_CHALLENGE_2V2 => Buttons.Ranked,
        _ => Match.isAIMode ? Buttons.Computer : Buttons.None,
    };

    private void OnBattleStart(SceneObject btn)
    {
        if (!IsAtRest)
            return;
        if (Match.FightType == FIGHT_NONE)
        {
            Log.Warn("fightType is zero.");
            return;
        }
        InterfaceSound.Play(audioLadderStart);
        Search();
    }

    private void Search()
    {
        hasChosenComputers.Value = false;
        _ = CoroutineWorker + SubSceneHome.coRequestPVPMatch(Carousel.GetCurHeroID(), Carousel.GetCurSkinIndex(), Match.FightType);
    }

    private void AutoStartUpdate()
    {
        if (Wish.AutoNextFight == FIGHT_NONE || Match.isMapStateBattle || NetManager.Instance.IsBlocking)
            return;
        _ = CoroutineWorker + SubSceneHome.coRequestPVPMatch(Wish.AutoNextHero, Wish.AutoNextSkin, Wish.AutoNextFight);
        (Wish.AutoNextFight, Wish.AutoNextSkin) = (FIGHT_NONE, 0);
    }

    private IEnumerator On1v1AIStart(SceneObject btn)
    {
        hasChosenComputers.Value = true;
        return coStartStage(computerStages.ElementAtOrDefault(computerLevel.Value), FIGHT_2V2_AI);
    }

    private static void OnPvpReward(SceneObject btn) => PanelManager.Instance.SetPanelActive(PanelPvpReward.PanelName, true);

    private void OnClickInfoPage(SceneObject btn)
    {
        const int titleText = 1;
        infoPage.SetInfo(GetUIString(titleText), WithRoomForPrizes(Chapters([76, 77, 78])), null, null);
        infoPage.Show();
    }

    /// <summary>A chest that the last match has brought is shown, and goes to the others.</summary>
    private IEnumerator coSetChestReward()
    {
        chestRewardRoot.Active = chestReward.Object.Active = false;
        chestReward.Object.LocalPosition = Vector3.Zero;
        yield return new PyxWaitForSeconds(1);
        if (Chests.NewChestType == 0)
            yield break;
        chestRewardRoot.Active = chestReward.Object.Active = true;
        chestReward.SetInfo(Chests.NewChestType, EnumChestState.LOCK);
        TweenComponent.RestartAll(chestRewardRoot);
        yield return new PyxWaitForSeconds(1);
        ShowChestCount(Chests.GetChestNum());
        btnPvpReward.ShakeScale(2, 0.2f);
        if (Chests.GetChestNum() == ManagerChest.MAX_CHEST_NUM && Chests.NewChestType != 0)
            yield return MsgboxCase.Instance.coShowMsgBoxAck(MsgboxCase.ACK_TYPE_CHEST_FULL);
        Chests.NewChestType = 0;
    }
}
