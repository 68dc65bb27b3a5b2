/*
 * Binds the camp's buttons and keeps the camp drawn, along two paths. Changes set a flag or a
 * value and mark the panel dirty, and OnPanelDirty then redraws and clears the quest flag. What
 * can change without such a mark is polled by coPanelUpdate, which OnPanelStart sets going. Clicks
 * are bound once in OnPanelAwake and mostly go on to LobbyWays. OnPanelEnable and OnPanelDisable
 * switch the shared PanelFrame to the camp's needs and back.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The camp: the heroes in the middle, the ways at its edges, and the quests. It stays while the pages beside it change.</summary>
public sealed partial class PanelLobby : PanelBase
{
    /// <summary>
    /// In seconds; both the pause of the polling loop and the span added to the clock when the
    /// panel is shown.
    /// </summary>
    private const float UpdateInterval = 0.5f;

    /// <summary>The daily bonuses of a newcomer.</summary>
    private static readonly int[] welcomeBonuses = [1, 2];

    public SceneObject Table_btn = null!;
    public SceneObject campfire = null!;
    public SceneObject btnHero = null!;
    public SceneObject btnNews = null!;
    public SceneObject btnReturnLobby = null!;
    public SceneObject btnQQvip = null!;
    public SceneObject btnPvpReward = null!;
    public SceneObject btnConfig = null!;
    /// <summary>
    /// May be missing from the scene, so it is checked for null wherever it is used here.
    /// </summary>
    public SceneObject? btnFriend;
    public MenuHandler btnLottery = null!;
    public MenuHandler btnLoginBonus = null!;
    public SceneObject Debugpvp = null!;

    private static ManagerMatch Match => ManagerMatch.Instance;

    private static FunctionStateManager Features => FunctionStateManager.Instance;

    private static Tweens Tweens => Host.Current.Tweens;

    /// <summary>The group of the first one that still has something to give; 0 for none.</summary>
    private static int WelcomeBonus => Array.Find(welcomeBonuses, static group => ManagerDailyBonus.Instance.GetDailyBouns(group)?.isDone() == false);

    public static void OnMail() => LobbyWays.Open("mail");

    /// <summary>
    /// Unlike mail and journey, this way passes the gate for its function type first.
    /// </summary>
    public static void OnLottery() => LobbyWays.OpenBehindGate(FUNCTION_TYPE_LOTTERY, "lottery");

    public static void OnLoginBonus() => LobbyWays.OpenBehindGate(FUNCTION_TYPE_LOGIN_BONUS, "login_bonus");

    public static void OnJourneySelect() => LobbyWays.Open("journey");

    public static void OnShopCash() => SceneGlobal.Show_Cash();

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_LOBBY_CENTER);
        BindWays();
        BindMenu();
        BindHeroes();
        UIEvent(btnShowAllMission).onClick = OnMissionShowMode;
    }

    protected override void OnPanelStart()
    {
        HeroScroller.SetControler(LobbyHeroScroller);
        btnBattleExit.Active = false;
        btnFriend?.Active = true;
        UpdateHeroList();
        // Keeps x and hangs the table 232 below the frame's top anchor: an anchor at 360 gives y
        // 128.
        Table_btn.Put(Table_btn.LocalPosition.X, PanelFrame.GetTopAnchor().Y - 232);
        CoroutineWorker.AddParalleledTask(coPanelUpdate());
    }

    protected override void OnPanelEnable()
    {
        PanelFrame.BackHomeMode();
        PanelFrame.isRunHorseLight = true;
        // The request outlives the hidden panel, so it is taken up here and cleared, or each later
        // showing would rebuild the carousel.
        if (NeedUpdateHeroList)
        {
            NeedUpdateHeroList = false;
            UpdateHeroList();
        }
        scrollviewDaily.Reposition(null);
        // Quests may have moved on while the panel was hidden, so the next redraw builds the list
        // whatever was set before.
        UpdateMissionList = true;
        HideHeroButtons();
        // Lifts a lock on the carousel that was set before the panel was hidden.
        ResetTutorial();
        panelShowForAWhileTime = Time.Now + UpdateInterval;
    }

    protected override void OnPanelDisable()
    {
        PanelFrame.isRunHorseLight = false;
        PutMenuAway();
        btnFriend?.Active = false;
        HeroButtonAnim.HideAllImmediate(true);
        HeroScroller.ResetExtraOpacity();
        PanelFrame.ShowPanelTip(false, null, true);
    }

    protected override void OnPanelDirty()
    {
        UpdateSideButtons();
        // Building the list is left out of ordinary redraws; without clearing the flag, every mark
        // would build it again.
        if (UpdateMissionList)
        {
            UpdateActivityList();
            UpdateNoticeNum();
            UpdateMissionList = false;
        }
        UpdateHeroListDirty();
        CheckBtnAccessible();
        UpdateEventNotice();
        UpdateMenu();
        // This marks the panel dirty once more, but does not go round for ever: on the next pass
        // Adventure is already the current page and SetLobbyShowType returns at once.
        if (StageManager.GoNextStage > 0)
            SetLobbyShowType(LobbyType.Adventure);
        UpdateNotice();
        UpdateMatchPartnerIcon(0, 0);
    }

    protected override void OnPanelDestroy()
    {
    }

    private static void OnNews()
    {
        // The bonus is looked up again at the click, as the button may be older than the state.
        // Groups are tried in the order 1, 2: with 1 done and 2 open, group 2 is shown; with
        // neither open the result is 0 and nothing opens.
        if (Features.CheckFunctionState(FUNCTION_TYPE_DAILY_DONUS) && WelcomeBonus is > 0 and var group)
            LobbyWays.Open("dailybonus", group);
    }

    /// <summary>
    /// Assigns rather than adds, so a second binding replaces the first.
    /// </summary>
    private void OnClick(SceneObject button, Action handler) => UIEvent(button).onClick = _ => handler();

    private void OnClick(MenuHandler row, Action handler) => OnClick(row.Object, handler);

    private void BindWays()
    {
        OnClick(btnHero, static () => LobbyWays.Go("hero"));
        OnClick(btnReturnLobby, static () => LobbyWays.Back());
        OnClick(btnPvpReward, static () => PanelManager.Instance.SetPanelActive("Panel_pvp_reward", true));
        OnClick(btnNews, OnNews);
        OnClick(btnConfig, onConfig);
        OnClick(btnQQvip, OnQQvip);
        OnClick(btnLottery, OnLottery);
        OnClick(btnLoginBonus, OnLoginBonus);
        OnClick(Debugpvp, OnDebug);
        if (btnFriend is not null)
            OnClick(btnFriend, static () => LobbyWays.OpenBehindGate(FUNCTION_TYPE_FRIEND, "friend"));
    }

    private void onConfig()
    {
        PanelFrame.ToggleConfig();
        MarkUIDirty();
    }

    /// <summary>
    /// The flag is set before the redraw, which then gives the button its open width.
    /// </summary>
    private void OnQQvip()
    {
        isOpenQQvip = true;
        MarkUIDirty();
        PanelManager.Instance.SetPanelActive("PANEL_QQvip", true);
    }

    /// <summary>
    /// The flag lives in kept, not in the panel, and ForgetChoices carries it over to the next
    /// player. Only switching on has a visible effect.
    /// </summary>
    private void OnDebug()
    {
        kept.Value.IsDebug = !kept.Value.IsDebug;
        if (!kept.Value.IsDebug)
            return;
        btnFriend?.Active = false;
        SceneLobby.Current?.Shake(1, 10);
    }

    private void UpdateSideButtons()
    {
        const int closedWidth = 95;
        const int openWidth = 110;
        // Without a current scene the comparison with true fails, and the button is hidden.
        btnReturnLobby.Active = isHome() && SceneLobby.Current?.isLastSceneName() == true;
        // Only a sprite that has one of the two known widths is resized: 95 becomes 110 once the
        // gift was opened, while a width of 80 would be left alone.
        if (btnQQvip.Get<Sprite>() is { Width: closedWidth or openWidth } gift)
            gift.Width = isOpenQQvip ? openWidth : closedWidth;
        btnQQvip.Active = isHome() && ManagerQQGame.Instance.BlueVipLevel > 0;
        campfire.Active = btnPvpReward.Active = isHome();
        btnNews.Active = isHome() && WelcomeBonus > 0;
    }

    /// <summary>
    /// Has no end of its own, so it must be started only once per panel; OnPanelStart does that.
    /// The first pass runs before the first wait.
    /// </summary>
    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            HeroButtonUpdate();
            UpdateEventNotice();
            UpdatePvpReward();
            yield return new PyxWaitForSeconds(UpdateInterval);
        }
    }
}
