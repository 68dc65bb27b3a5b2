/*
 * Runs the lobby's frame: it slides the banners in, redraws them from the shared static state and
 * keeps a polling loop going. Screens change that state through the static setters, which mark the
 * panel dirty, and OnPanelDirty brings the whole frame into line with it. On enabling,
 * SetupAnchors measures the screen before PanelIn starts the entrance. The end of that entrance
 * sets isPingReady and isTipReady, and the tip isn't drawn before that. Disabling the frame
 * refuses the invitations that still wait.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Shop;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>What stays around every screen of the lobby: the player above, the ways below, a tip and invitations.</summary>
public sealed partial class PanelFrame : PanelBase, ILobbyFrame
{
    private const float BannerTime = 0.2f;
    /// <summary>
    /// Heights of the banners relative to their anchors: positive values push the top one up,
    /// negative ones push the bottom one down, out of view.
    /// </summary>
    private const float TopShown = 2;
    private const float TopAway = 180;
    private const float TopAwayOnLongScreen = 270;
    private const float BottomAway = -200;

    /// <summary>The first of these panels that is shown gives the mode.</summary>
    private static readonly (string Panel, eFrameMode Mode)[] modesOfPanels =
    [
        (PanelLobby.PanelName, eFrameMode.Home),
        ("Panel_hero", eFrameMode.Hero),
        ("Panel_weapon", eFrameMode.Weapon),
        ("Panel_rune", eFrameMode.Rune),
        ("Panel_friend", eFrameMode.Friend),
        ("Panel_mail", eFrameMode.Mail),
        ("Panel_shop", eFrameMode.Shop),
        ("Panel_guild", eFrameMode.Guild),
        (PanelNews.PanelName, eFrameMode.News),
        ("Panel_guild_Legend", eFrameMode.GuildLegend),
    ];

    public SceneObject BannerTop = null!;
    public SceneObject BannerBottom = null!;
    public SceneObject BannerTop_anchor = null!;
    public SceneObject BannerBtm_anchor = null!;
    public SceneObject PageVip = null!;

    private bool isPingReady;
    private bool isTipReady;

    /// <summary>The buttons of the bar have slid in.</summary>
    public bool isPanelInReady { get; private set; }

    private static PanelManager Panels => PanelManager.Instance;

    private static ManagerMatch Match => ManagerMatch.Instance;

    private static PlayerGlobal Player => PlayerGlobal.Instance;

    private static FunctionStateManager Features => FunctionStateManager.Instance;

    private static Tweens Tweens => Host.Current.Tweens;

    void ILobbyFrame.BackToLastMode() => BackPreviousMode();

    void ILobbyFrame.BackToHomeMode() => BackHomeMode();

    public override void onPanelTutorial(int[] parm)
    {
        // The first number chooses the step and further ones are ignored; an empty array or an
        // unknown number does nothing.
        switch (parm)
        {
            case [1, ..]:
                Enter(eFrameMode.Rune, "rune");
                break;
            case [2, ..]:
                panelFrameMode = eFrameMode.Shop;
                SubSceneShop.Open(PanelShop.eShopMode.Cardpack);
                break;
            case [3, ..]:
                Enter(eFrameMode.None, "playerinfo");
                break;
            case [4, ..]:
                BackHomeMode();
                LobbyWays.GoToPage(SubSceneHome.LobbyType.Home);
                break;
            case [5, ..]:
                Enter(eFrameMode.Weapon, "weapon");
                break;
            case [6, ..]:
                OnTip();
                break;
            case [10, ..]:
                OnShowDailyBonus();
                break;
        }
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        // Steps 7 to 9 wait for a panel to open or close. While the condition isn't met the step
        // stays open.
        var isMet = parm switch
        {
            [7, ..] => !Panels.PanelIsActive("Panel_reward"),
            [8, ..] => Panels.PanelIsActive("Panel_item_pack"),
            [9, ..] => !Panels.PanelIsActive("Panel_item_pack"),
            _ => false,
        };
        if (isMet)
            CompleteTutorialStep();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_FRAME);
        BindTopBanner();
        BindTip();
        BindBar();
        UIEvent(btnInvite).runClick = UIEvent(inviteReach).runClick = _ => coOnInvite();
        PageVip.Active = false;
    }

    /// <summary>
    /// Neither loop ever ends: one polls the frame's figures and invitations, the other the
    /// suggested quest.
    /// </summary>
    protected override void OnPanelStart() => _ = CoroutineWorker + coPanelUpdate() + coCheckPanelTip();

    protected override void OnPanelEnable()
    {
        SetupAnchors();
        PanelIn();
        // Written past the property, so it doesn't mark the frame dirty. A mode set before the
        // frame is enabled is lost here.
        kept.Value.Mode = eFrameMode.Home;
        isLegendSpread = false;
    }

    protected override void OnPanelDisable() => CloseInvite();

    protected override void OnPanelDirty()
    {
        UpdateBtn();
        UpdateNotice();
        UpdateVIPInfo();
        // The player's data is refreshed only while its banner is to be seen; turning the banner
        // on marks the frame dirty, which brings the data up to date.
        if (bannerTopActive)
            UpdatePlayerInfo();
        UpdateBannerTop();
        UpdateBannerBottom();
        SetStaticElectricityEffect();
        UpdatePanelTip();
    }

    protected override void OnPanelDestroy()
    {
    }

    private static IEnumerator CheckCurrentMode()
    {
        // Two frames pass first, so that panels that are just being switched have settled before
        // they are asked.
        yield return null;
        yield return null;
        // If no listed panel is active, Find returns the default entry, whose mode is None. The
        // order of the list decides when several are active.
        var mode = Array.Find(modesOfPanels, static entry => Panels.PanelIsActive(entry.Panel)).Mode;
        // BackPreviousMode has set None beforehand, so in the skipped cases, the friend panel and
        // the guild panel during a match, no button is marked unless something else has set a mode
        // meanwhile.
        if (mode != eFrameMode.Friend && !(mode == eFrameMode.Guild && Match.isMapStateBattle))
            panelFrameMode = mode;
        MarkDirty();
    }

    private void SetupAnchors()
    {
        var state = kept.Value;
        // Without a root the earlier local anchors stay in use, and just the world points are
        // worked out anew.
        if (Object.GetAbove<UiRoot>() is { } root)
        {
            // An active height of 1280 gives 640 and -640, with the top one lowered by the inset
            // at the screen's end.
            var half = root.ActiveHeight / 2;
            BannerTop_anchor.LocalPosition = state.Top = new Vector3(0, half - ScreenEnds.Inset, 0);
            BannerBtm_anchor.LocalPosition = state.Low = new Vector3(0, -half, 0);
            state.HalfWidth = root.DesignWidth / 2f;
            // Never below 1: a screen twice the design height gives 2, a lower one than designed
            // still gives 1.
            state.ScaleAndFit = Math.Max(1, root.ActiveHeight / root.DesignHeight);
        }
        (state.WorldTop, state.WorldLow) = (Object.ToWorldPoint(state.Top), Object.ToWorldPoint(state.Low));
    }

    private void PanelIn()
    {
        BannerBottom.Active = true;
        // Both start out of view. The top one glides in from here if it is wanted; the bottom one
        // is brought in by UpdateBannerBottom in a redraw.
        BannerTop.Put(0, TopAway);
        BannerBottom.Put(0, BottomAway);
        if (bannerTopActive)
            BannerTop.GlideY(TopShown, 0.4f).SetDelay(0.5f);
        if (!isPanelInReady)
            SlideButtonsIn();
        spPing.ShakeScale(0.7f, 1).SetDelay(1.75f).OnComplete(() => (spPing.Active, isPingReady) = (false, true));
        // The tip waits for this tween. The redraw has to be asked for here, since UpdatePanelTip
        // has returned early in those before.
        ButtonOf(eFrameMode.Shop).ScaleTo(0.8f, 3.75f).OnComplete(() =>
        {
            isTipReady = true;
            MarkUIDirty();
        });
    }

    private void UpdateBannerTop()
    {
        if (bannerTopActive)
        {
            BannerTop.Active = true;
            BannerTop.GlideY(TopShown, BannerTime);
            return;
        }
        BannerTop.GlideY(VynGlobal.isLongScreenRatio ? TopAwayOnLongScreen : TopAway, BannerTime);
        // Asks for no redraw, because this already runs within one and would otherwise cause
        // another each time.
        ShowPanelTip(false, null, false);
    }

    private void UpdateBannerBottom()
    {
        // In friend weapon mode the bar gives way only in the CHAR state, in other modes during
        // the whole battle state. Only Show is overruled; ShowHeroBtn stays as it is.
        var isBusy = Match.isFriendWeaponMode ? Match.MapState == ManagerMatch.MAP_STATE_CHAR : Match.isMapStateBattle;
        var mode = bannerBottomMode == eFrameBottom.Show && isBusy ? eFrameBottom.Hide : bannerBottomMode;
        var hero = ButtonOf(eFrameMode.Hero);
        if (mode != eFrameBottom.Show)
            hero.Active = true;
        // For ShowHeroBtn the button rises by 200 while the bar sinks by 200, so it keeps its
        // place on the screen.
        hero.GlideY(mode == eFrameBottom.ShowHeroBtn ? -BottomAway : 0, BannerTime);
        BannerBottom.GlideY(mode == eFrameBottom.Show ? 0 : BottomAway, BannerTime);
        statElec.Active = mode != eFrameBottom.Hide && hero.Active;
    }

    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            UpdatePing();
            UpdateEnergy();
            ManagerChest.Instance.UpdateChestTime();
            UpdateGuildEnergy();
            ChatButtonUpdate();
            if (ManagerMail.Instance.DropEnded())
                UpdateNotice();
            yield return new PyxWaitForSeconds(0.1f);
            UpdateNoticeLine();
            // The loop stands still until the invitation is settled: no second one is announced
            // over it, but ping, energy and chests aren't updated here meanwhile either.
            if (!Match.isMapStateBattle && Match.IsGetInvite())
                yield return coCheckInvite();
        }
    }
}
