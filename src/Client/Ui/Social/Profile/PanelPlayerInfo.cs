using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>A player's profile; the own one also holds the ranking and the replays.</summary>
public sealed partial class PanelPlayerInfo : PanelAnimate
{
    private const int OwnBackground = 0;
    private const int OthersBackground = 7;

    private static readonly WorldValue<ePlayerInfoMode> _mode = new(static () => ePlayerInfoMode.WPCT);

    public enum ePlayerInfoMode
    {
        /// <summary>The ranking.</summary>
        Rank = 1,

        /// <summary>A player's numbers.</summary>
        WPCT,

        /// <summary>The masters' replays.</summary>
        REPLAY,

        /// <summary>The player's own replays.</summary>
        CLIENTREPLAY,
    }

    private enum eEntrance
    {
        Home,
        Friend,

        /// <summary>From the ranking on this very panel.</summary>
        TopRank,
        FriendAdd,
    }

    public SceneObject FirstPart = null!;
    public SceneObject SecondPart = null!;
    public SceneObject topAnchor = null!;
    public SceneObject page_topAnchor = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnInfoPage = null!;
    public InfoPageHandler infoPage = null!;
    public Label Label_Title = null!;
    public HeroBigHandler Hero = null!;
    public QQVip gpQQVip = null!;

    private readonly Curve curvePanelIn = Curve.Line(0, 0, 1, 1);
    private eEntrance _Entrance;
    private uint _PlayerID;

    /// <summary>The other player who is shown, or who was before the way back to the ranking.</summary>
    private SinglePlayer? ShowPlayerData;

    /// <summary>The page that is shown at the next redraw; other screens set it before they open the profile.</summary>
    public static ePlayerInfoMode PlayerInfoMode
    {
        get => _mode.Value;
        set => _mode.Value = value;
    }

    private static PlayerGlobal Me => PlayerGlobal.Instance;

    private bool ShowsMe => _PlayerID == Me.playerID;

    public override void onPanelTutorial(int[] parm)
    {
        ePlayerInfoMode? page = parm switch
        {
            [1, ..] => ePlayerInfoMode.REPLAY,
            [2, ..] => ePlayerInfoMode.Rank,
            [4, ..] => ePlayerInfoMode.WPCT,
            _ => null,
        };
        if (page is not null)
            GoTo(page.Value);
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_PLAYER_INFO);
        UIEvent(btnBack).onClick = OnBack;
        UIEvent(btnInfoPage).onClick = OnClickInfoPage;
        UIEvent(btnOpenRankResult).runClick = coOpenResultPage;
        foreach (var hero in HeroHandler)
            UIEvent(hero).onClick = _ => OnClickTopHero(hero.GetHeroID());
        foreach (var (tab, page) in Tabs)
            UIEvent(tab).onClick = _ => GoTo(page);
    }

    protected override void OnPanelStart() => topAnchor.LocalPosition = page_topAnchor.LocalPosition = PanelFrame.GetTopAnchor();

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
        {
            // The next ranking begins at its top, not at whoever was looked at last.
            (PlayerInfoMode, ShowPlayerData) = (ePlayerInfoMode.WPCT, null);
            PanelFrame.displaybackGround = OwnBackground;
            return;
        }
        btnInfoPage.Active = value is not SinglePlayer;
        if (value is SinglePlayer other)
        {
            ShowOther(other, ManagerRank.Instance.InfoType == ManagerRank.PlayerInfoType.ReCommend ? eEntrance.FriendAdd : eEntrance.Friend);
            return;
        }
        ShowOwn();
        PlayFirstTutorial();
    }

    protected override void OnPanelEnable()
    {
        PanelFrame.isRunHorseLight = true;
        PanelFrame.bannerTopActive = false;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        _isInit = false;
        PanelInStep(FirstPart, SecondPart, curvePanelIn, null, false);
        SlideTabsIn();
        NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_REQUEST_UPDATE_RANK, 0);
        NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_REQUEST_MASTER_FIGHT, 0);
    }

    protected override void OnPanelDisable()
    {
        PanelFrame.isRunHorseLight = isLookingUp = false;
        PageInfo.Active = PageWPCT.Active = PageREPLAY.Active = false;
        TintTabs(ePlayerInfoMode.Rank);
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        var mode = PlayerInfoMode;
        PageInfo.Active = mode == ePlayerInfoMode.Rank;
        PageWPCT.Active = mode == ePlayerInfoMode.WPCT;
        PageREPLAY.Active = mode is ePlayerInfoMode.REPLAY or ePlayerInfoMode.CLIENTREPLAY;
        Label_Title.Text = TitleOf(mode);
        Highlight(mode);
        if (PageInfo.Active)
            ShowRanking();
        else if (PageWPCT.Active)
            ShowStatistics();
        else
            ShowReplays(isOwn: mode == ePlayerInfoMode.CLIENTREPLAY);
    }

    private string TitleOf(ePlayerInfoMode mode) => mode switch
    {
        ePlayerInfoMode.Rank => GameData.GetUIString(PanelUiDefine.PANEL_AD, 6),
        ePlayerInfoMode.WPCT => GetUIString(34),
        ePlayerInfoMode.REPLAY => GetUIString(17),
        _ => GetUIString(30),
    };

    private void GoTo(ePlayerInfoMode page)
    {
        PlayerInfoMode = page;
        MarkUIDirty();
    }

    private void ShowOwn()
    {
        if (_Entrance != eEntrance.TopRank)
            ShowPlayerData = null;
        (_Entrance, _PlayerID) = (eEntrance.Home, Me.playerID);
        gpQQVip.SetInfo(false, false, 0);
        Show(Me.myShowSkin, OwnBackground, hasAllTabs: true);
    }

    private void ShowOther(SinglePlayer player, eEntrance entrance)
    {
        (_Entrance, _PlayerID, ShowPlayerData) = (entrance, player.dwPlayerID, player);
        gpQQVip.SetInfo(player.isYearQQVip, player.isSuperQQVip, player.nQQVipLevel);
        Show(player.nHeroID, OthersBackground, hasAllTabs: false);
    }

    private void Show(int skin, int background, bool hasAllTabs)
    {
        Hero.SetSkin(skin);
        PanelFrame.displaybackGround = background;
        btn01.Active = btn04.Active = btn05.Active = hasAllTabs;
        MarkUIDirty();
    }

    private void PlayFirstTutorial()
    {
        var seen = FunctionStateManager.Instance;
        if (PanelManager.Instance.GetPanel<ITutorialPlayer>("Panel_tutorial") is { isTutorial: true } || seen.CheckUITutorial(FunctionStateManager.TUTORIAL_TYPE_PLAYERINFO))
            return;
        PlayTutorial(FunctionStateManager.TUTORIAL_DEFINE_PLAYERINFO);
        seen.SetUITutorial(FunctionStateManager.TUTORIAL_TYPE_PLAYERINFO);
    }

    private void OnClickInfoPage(SceneObject button)
    {
        const int lessonsPage = 2;
        InfoPageHandler.Info[] pages = [new(GetUIString(23), GetUIString(25)), new(GetUIString(24), GetUIString(26)), new(GetUIString(27), "")];
        infoPage.Show();
        // The lesson points at the tabs of the own profile.
        infoPage.SetInfo("", btn01.Active ? pages : pages[..lessonsPage], null,
            [new(lessonsPage, FunctionStateManager.TUTORIAL_DEFINE_PLAYERINFO, GetUIString(28), GetUIString(29), new(0, 38), 1)]);
    }

    private void OnBack(SceneObject button)
    {
        switch (_Entrance)
        {
            case eEntrance.TopRank:
                ShowOwn();
                GoTo(ePlayerInfoMode.Rank);
                break;
            case eEntrance.Home:
                LobbyWays.Go(LobbyWays.Home);
                break;
            default:
                LobbyWays.BackWithBar();
                if (_Entrance == eEntrance.FriendAdd)
                    PanelFriendAdd.Show();
                break;
        }
    }
}
