using System.Collections;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The hub of the lobby. One of its pages is the current one, also while another sub-scene or a battle is shown.</summary>
public sealed partial class SubSceneHome() : LobbySubScene(LobbyWays.Home, handsOn: true, PanelLobby.PanelName, MatchPanel, AdventurePanel, DailyPanel, LegendPanel, EventPanel, PvpEventPanel)
{
    public const string MatchPanel = "Panel_lobby_Match";
    public const string AdventurePanel = "Panel_lobby_Adventure";
    public const string DailyPanel = "Panel_lobby_Daily";
    public const string LegendPanel = "Panel_lobby_Legend";
    public const string EventPanel = "Panel_lobby_Event";
    public const string PvpEventPanel = "Panel_pvp_event";

    public const int LobbyMusic = 51;

    private const int SystemMusic = 52;
    private const int StageMusic = 54;

    private static readonly Dictionary<LobbyType, Look> looks = new()
    {
        [LobbyType.Home] = new(null, eFrameBottom.Show, 0),
        [LobbyType.Match] = new(MatchPanel, eFrameBottom.ShowHeroBtn, 1),
        [LobbyType.Match_Friend] = new(MatchPanel, eFrameBottom.ShowHeroBtn, 1),
        [LobbyType.Daily] = new(DailyPanel, eFrameBottom.ShowHeroBtn, 2),
        [LobbyType.Adventure] = new(AdventurePanel, eFrameBottom.ShowHeroBtn, 3),
        [LobbyType.AdventureList] = new(AdventurePanel, eFrameBottom.Hide, 3),
        [LobbyType.Legend_Friend] = new(LegendPanel, eFrameBottom.Show, 4),
        [LobbyType.Event] = new(EventPanel, eFrameBottom.ShowHeroBtn, 5),
        [LobbyType.System] = new(null, eFrameBottom.Show, 6),
        [LobbyType.PvpEvent] = new(PvpEventPanel, eFrameBottom.ShowHeroBtn, 3),
        [LobbyType.PvpEventList] = new(PvpEventPanel, eFrameBottom.Hide, 3),
    };

    private static readonly WorldValue<HeroScrollControler> scroller = new(static () => new HeroScrollControler());
    private static readonly WorldValue<LobbyType> showType = new();

    /// <summary>The value for the page that opens as soon as home is shown.</summary>
    private static readonly WorldValue<object?> pageValue = new();

    public enum LobbyType
    {
        None,
        Home,
        Match,
        Match_Friend,
        Daily,
        Adventure,
        AdventureList,
        Legend_Friend,
        Event,
        System,
        PvpEvent,
        PvpEventList,
    }

    public static HeroScrollControler LobbyHeroScroller => scroller.Value;

    public static LobbyType LobbyShowType
    {
        get => showType.Value;
        private set => showType.Value = value;
    }

    private static bool IsShown => SceneLobby.Current?.SubSceneName == LobbyWays.Home;

    public static bool isHome(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.Home;

    public static bool isAdventure(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.Adventure or LobbyType.AdventureList;

    public static bool isLegend(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.Legend_Friend;

    public static bool isPvpMode(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.Match or LobbyType.Match_Friend;

    public static bool isPveMode(LobbyType type = LobbyType.None) =>
        isAdventure(type) || OrCurrent(type) is LobbyType.Daily or LobbyType.Legend_Friend or LobbyType.Event;

    public static bool isSystemMode(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.System;

    public static bool isPvpEventMode(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.PvpEvent or LobbyType.PvpEventList;

    public static bool isFriendMode(LobbyType type = LobbyType.None) => OrCurrent(type) is LobbyType.Match_Friend or LobbyType.Legend_Friend;

    /// <summary>
    /// Turns to a page and hands its panel the value. The current page stays as it is, and gets no value. Behind another screen the page
    /// waits until home is shown.
    /// </summary>
    public static void SetLobbyShowType(LobbyType type, object? value = null)
    {
        if (type == LobbyShowType)
            return;
        // The legend page sets its fight type before there is a room, and that keeps the bar away.
        if (isLegend() && Match is { isFriendWeaponMode: true, isMapStateBattle: false })
            Match.FightType = ManagerMatch.FIGHT_NONE;
        SetLobbyPanel(LobbyShowType, false, null);
        LobbyShowType = type;
        pageValue.Value = IsShown ? null : value;
        if (IsShown)
        {
            // A friend may take the player straight from a map to a page with heroes.
            if (HasHeroes(type) && !Panels.PanelIsActive(PanelLobby.PanelName))
                Panels.SetPanelActive(PanelLobby.PanelName, true);
            SetLobbyPanel(type, true, value);
        }
        SetFrame(type);
        PanelLobby.MarkDirty();
    }

    public static void MarkDirtyLobbyActivePanel() => MarkDirtyIfActive(AdventurePanel, DailyPanel, EventPanel, LegendPanel);

    public static void MarkDirtyIfActive(params ReadOnlySpan<string> pages)
    {
        foreach (var page in pages)
        {
            if (Panels.PanelIsActive(page))
                Panels.MarkPanelDirty(page);
        }
    }

    /// <summary>Ends when the hero in the middle is final.</summary>
    public static IEnumerator coWaitHeroScrollerComplete()
    {
        while (LobbyHeroScroller.IsSwipeing())
            yield return null;
    }

    protected override void OnSceneStart()
    {
        if (LobbyShowType == LobbyType.None)
            LobbyShowType = LobbyType.Home;
        PanelLobby.UpdateHeroList();
    }

    protected override void OnSceneEnabled()
    {
        Progress = 1;
        var page = LobbyShowType;
        if (!Panels.PanelIsActive(PanelFrame.PanelName))
            ShowPanel(PanelFrame.PanelName, paramValue);
        if (HasHeroes(page))
            ShowPanel(PanelLobby.PanelName, paramValue);
        if (!isPvpMode() && PanelOf(page) is { } panel)
            ShowPanel(panel, paramValue);
        SetLobbyPanel(page, true, pageValue.Value);
        pageValue.Value = null;
        SetFrame(page);
    }

    protected override void OnSceneDisabled()
    {
        if (Panels.PanelIsExist(PanelLobby.PanelName))
            paramValue = null;
        base.OnSceneDisabled();
    }

    private static LobbyType OrCurrent(LobbyType type) => type == LobbyType.None ? LobbyShowType : type;

    /// <summary>The maps lie over the whole column, and the camp with its heroes is put away.</summary>
    private static bool HasHeroes(LobbyType page) => page is not (LobbyType.AdventureList or LobbyType.PvpEventList);

    private static string? PanelOf(LobbyType page) => looks.GetValueOrDefault(page)?.Panel;

    private static void SetLobbyPanel(LobbyType page, bool active, object? value)
    {
        if (PanelOf(page) is { } panel)
            Panels.SetPanelActive(panel, active, value);
        if (active)
            PlayBgm(isPveMode() ? StageMusic : isSystemMode() ? SystemMusic : LobbyMusic);
    }

    private static void SetFrame(LobbyType page)
    {
        if (looks.GetValueOrDefault(page) is { } look)
        {
            PanelLobby.EnableFree = page != LobbyType.System;
            PanelFrame.bannerTopActive = look.Panel is null;
            PanelFrame.bannerBottomMode = look.Bottom;
            PanelFrame.displaybackGround = look.Background;
            if (look.Panel is not null)
                PanelFrame.Loaded?.CloseInvite();
        }
        PanelFrame.MarkDirty();
    }

    /// <summary>A page with a panel of its own takes the top banner's room, and no invitations.</summary>
    private sealed record Look(string? Panel, eFrameBottom Bottom, int Background);
}
