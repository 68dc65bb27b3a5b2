using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>Account and settings: a menu beside its pages. What the server keeps of them goes out when the panel closes.</summary>
public sealed partial class PanelConfig : PanelAnimate
{
    public enum eConfigMode
    {
        None,
        Account,
        resolution,
        Settings,
        Language,
        Story,

        /// <summary>A telephone number is bound.</summary>
        Bind,
        FeedBack,
        Notice,
        Info,
    }

    private const float RowHeight = 80;
    private const float OutsideX = 190;
    private const float SendSeconds = 0.2f;
    private const string HelpPage = "5";

    public SceneObject thisPanel = null!;
    public SceneObject btnBack = null!;
    public SceneObject Spriteback = null!;
    public SceneObject selectIndicator = null!;
    public MenuEntry[] menu = [];

    /// <summary>Under the story: to the road on which it goes on.</summary>
    public SceneObject btnJourney = null!;

    private readonly Curve curvePanelIn = Curve.Line(0, 0, 1, 1);
    private eConfigMode _ConfigMode;

    /// <summary>Kept here too: until the server has them, any news of the profile brings the old ones back.</summary>
    private uint _myInviteConfig;
    private int _myShowSkin;

    private static PlayerGlobal Me => PlayerGlobal.Instance;

    private IEnumerable<MenuEntry> ShownEntries => menu.Where(static entry => entry.button.Active);

    public override void OnFarewell() => SendChoices();

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_CONFIG);
        UIEvent(btnBack).onClick = _ => LobbyWays.BackOrHome();
        UIEvent(btnJourney).onClick = static _ => LobbyWays.Open("journey", forWayBack: eConfigMode.Story);
        foreach (var entry in menu)
            UIEvent(entry.button).onClick = _ => OnMainButton(entry.mode);
        InitAccount();
        InitSettings();
        InitPhone();
        InitDeveloperMenu();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        _ConfigMode = value is int or eConfigMode ? (eConfigMode)value : eConfigMode.Account;
        MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        (_myInviteConfig, _myShowSkin) = (Me.myInviteConfig, Me.myShowSkin);
        PanelFrame.bannerTopActive = false;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        PanelIn(thisPanel, curvePanelIn, null, false);
        foreach (var entry in menu)
            entry.button.Active = IsOffered(entry.mode);
        SlideMenuIn();
    }

    protected override void OnPanelDisable() => SendChoices();

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (_ConfigMode == eConfigMode.None)
            _ConfigMode = eConfigMode.Settings;
        foreach (var (row, entry) in ShownEntries.Index())
            Show(entry, row);
        switch (_ConfigMode)
        {
            case eConfigMode.Account:
                ShowAccount();
                break;
            case eConfigMode.Settings:
                ShowSettings();
                break;
            case eConfigMode.Language:
                ShowLanguages();
                break;
            case eConfigMode.Bind:
                ShowPhone();
                break;
        }
    }

    /// <summary>Some entries are there only where the notice at the game's start asks for them.</summary>
    private static bool IsOffered(eConfigMode mode) => mode switch
    {
        eConfigMode.Bind => PYXPlugin.Instance.LAN is { Show_MobileVerifty: true },
        eConfigMode.FeedBack or eConfigMode.Info => PYXPlugin.Instance.LAN is { Show_CustomerService: true },
        _ => true,
    };

    private void SendChoices()
    {
        // Who has logged out has nobody to tell, and the next player must not tell it either. A link that is cut only delays it.
        if (SceneGlobal.LoginState < eLoginState.Login_Fail)
            return;
        (Me.myInviteConfig, Me.myShowSkin) = (_myInviteConfig, _myShowSkin);
        NetSenderGlobal.Instance.SendSimpleCommand2(Protocol.CSIMP_CMD_SET_PLAYER_INFO, PLAYER_INFO_ACK.HERO, Me.myShowSkin);
        NetSenderGlobal.Instance.SendSimpleCommand2(Protocol.CSIMP_CMD_SET_PLAYER_INFO, PLAYER_INFO_ACK.CONFIG, (int)_myInviteConfig);
    }

    /// <summary>A logout drops what hasn't left yet, so what was chosen here goes first.</summary>
    private IEnumerator coLeave(Action logOut)
    {
        SendChoices();
        SceneGlobal.SayFarewell();
        yield return new PyxWaitForSeconds(SendSeconds);
        logOut();
    }

    private void Show(MenuEntry entry, int row)
    {
        var isChosen = entry.mode == _ConfigMode;
        // "About" lies over the page that is open.
        if (isChosen || _ConfigMode != eConfigMode.Info)
            entry.page?.Active = isChosen;
        entry.button.LocalScale = isChosen ? new Vector3(SideTabs.ChosenScale, SideTabs.ChosenScale, 1) : Vector3.One;
        SideTabs.Tint(entry.button, isChosen);
        if (isChosen)
            SideTabs.Slide(selectIndicator, -RowHeight * row);
    }

    private void SlideMenuIn()
    {
        selectIndicator.LocalPosition = new Vector3(284, 0, 0);
        foreach (var (row, entry) in ShownEntries.Index())
            SideTabs.SlideIn(entry.button, new Vector2(OutsideX, -RowHeight * ((int)entry.mode - 1)), -RowHeight * row, 0.2f + 0.05f * row);
        SideTabs.Unroll(Spriteback, RowHeight * ShownEntries.Count());
    }

    private void OnMainButton(eConfigMode mode)
    {
        if (mode == eConfigMode.FeedBack)
        {
            QuorvexPlatform.Instance.StartPYXWeb(Me.nPlayerPXN.ToString(CultureInfo.InvariantCulture), "1", HelpPage, "", "", "");
            return;
        }
        if (mode == eConfigMode.Info)
            CoroutineWorker.AddOrderedTask(SceneLobby.coLoadBanner());
        _ConfigMode = mode;
        MarkUIDirty();
    }

    [SavedRecord]
    public sealed class MenuEntry
    {
        public eConfigMode mode;
        public SceneObject button = null!;
        public SceneObject? page;
    }
}
