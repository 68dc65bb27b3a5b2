using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Shop;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using static Runemarch.Client.Data.PanelUiDefine;

namespace Runemarch.Client.Ui.Lobby;

// The bottom bar: a button for each mode. On the guild's screens two of them give way to its legend and its bonus.
public sealed partial class PanelFrame
{
    private static readonly Color captionInk = new(0.976f, 0.902f, 0.58f);
    private static readonly Color red = new(1, 0, 0);

    private static readonly (PanelUiDefine Group, int Number)[] captions =
        [(PANEL_FRAME, 1), (PANEL_FRAME, 2), (PANEL_FRAME, 3), (PANEL_FRAME, 4), (PANEL_LOBBY_CENTER, 15), (PANEL_FRAME, 6), (PANEL_FRAME, 13), (PANEL_FRAME, 7)];

    /// <summary>Which button slides to which place, and when. Friends are reached from the home page: theirs stays out.</summary>
    private static readonly (int Button, int Place, float At)[] entries =
        [(0, 0, 1.5f), (1, 1, 1.5f), (2, 2, 1.4f), (3, 3, 1.3f), (4, 4, 1.2f), (5, 5, 1.1f), (7, 6, 1)];

    public SceneObject[] btnCmd = [];
    public SceneObject[] btnCmdTween = [];
    public SceneObject[] btnCmdTweenReferencePos = [];
    public SceneObject btnGuildLegend = null!;
    public SceneObject btnEnergy = null!;
    public Label lbTime = null!;
    public SceneObject boxClose = null!;
    public SceneObject boxOpen = null!;
    public Label lbLegendNotice = null!;
    public Label? eventNotice;
    public SceneObject statElec = null!;
    public SceneObject statElecCenter = null!;
    public SceneObject statElecMover = null!;

    /// <summary>A button was clicked whose caption hasn't pulsed yet.</summary>
    private bool _isOnFrame;

    /// <summary>The legend's button counts down to a match.</summary>
    private bool isLegendSpread;

    private static bool HasGuild => ManagerGuild.Instance.HasGuild();

    private static int LegendsID => ManagerGuild.Instance.LegendsID;

    private static PYXTimeCost LegendsTime => ManagerGuild.Instance.LegendsTime;

    private static Label CaptionOf(SceneObject button) => button.GetChildComponent<Label>()!;

    private static void Light(SceneObject button, bool isLit)
    {
        button.Get<Sprite>()!.Color = isLit ? Color.White : Color.Gray;
        CaptionOf(button).Object.Active = isLit;
    }

    private static void OpenScreenOf(eFrameMode mode)
    {
        switch (mode)
        {
            case eFrameMode.Home:
                SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.Home);
                LobbyWays.Open(LobbyWays.Home);
                break;
            case eFrameMode.Hero:
                var isForMatch = SubSceneHome.isHome() || SubSceneHome.isPvpMode();
                LobbyWays.Open("hero", new PanelHeroParm { PanelHeroMode = isForMatch ? ePanelHeroMode.PVP_Select : ePanelHeroMode.PVE_Select });
                break;
            case eFrameMode.Shop:
                SubSceneShop.Open(PanelShop.eShopMode.Cardpack);
                break;
            default:
                // The other sub-scenes are named like their modes.
                LobbyWays.Open(mode.ToString().ToLowerInvariant());
                break;
        }
    }

    internal static IEnumerator coCancelBattle()
    {
        var request = new FlashAsyncRequest(Protocol.CMD_CANCEL_FRIEND);
        yield return request;
        if (request.response?.ReadUInt8() == 0)
            SubSceneHome.LobbyHeroScroller.isLockHero = false;
    }

    private SceneObject ButtonOf(eFrameMode mode) => btnCmd[mode - eFrameMode.Home];

    private void BindBar()
    {
        for (var i = 0; i < btnCmd.Length; i++)
        {
            var mode = eFrameMode.Home + i;
            UIEvent(btnCmd[i]).onClick = _ => onFrameBtn(mode);
            SetButtonText(btnCmd[i], GameData.GetUIString(captions[i].Group, captions[i].Number), captionInk);
        }
        UIEvent(btnGuildLegend).onClick = GoGuildLegend;
        UIEvent(btnEnergy).onClick = static _ => LobbyWays.Open("login_bonus");
    }

    private void SlideButtonsIn()
    {
        foreach (var slide in btnCmdTween)
            slide.Put(-700, 0);
        var all = Tweens.Sequence();
        foreach (var (button, place, at) in entries)
            all.Insert(at, btnCmdTween[button].MoveLocalTo(0, btnCmdTweenReferencePos[place].LocalPosition.X, 0.75f).SetEase(Ease.OutExpo));
        all.SetTarget(Object).OnComplete(() =>
        {
            isPanelInReady = true;
            SetStaticElectricityEffect();
        });
    }

    private void onFrameBtn(eFrameMode mode)
    {
        if (panelFrameMode == eFrameMode.GuildLegendWait || (mode >= eFrameMode.Weapon && mode == panelFrameMode))
            return;
        if ((mode == eFrameMode.Rune && !LobbyWays.Passes(FunctionStateManager.FUNCTION_TYPE_RUNE_1))
            || (mode == eFrameMode.Friend && !LobbyWays.Passes(FunctionStateManager.FUNCTION_TYPE_FRIEND)))
            return;
        panelFrameMode = mode;
        OpenScreenOf(mode);
        _isOnFrame = true;
    }

    private void UpdateBtn()
    {
        var hero = ButtonOf(eFrameMode.Hero);
        foreach (var button in btnCmd.Append(btnGuildLegend))
            Light(button, false);
        hero.Get<Sprite>()!.Color = Color.White;
        hero.Active = statElec.Active = Panels.PanelIsActive(PanelLobby.PanelName) && !SubSceneHome.isSystemMode();
        ButtonOf(eFrameMode.Home).Active = !hero.Active;
        lbLegendNotice.Object.Active = false;
        ShowGuildButtons(false);

        if (MarkCurrent() is { } caption && _isOnFrame && (SubSceneHome.isHome() || panelFrameMode == eFrameMode.GuildLegend))
            Pulse(caption.Object);
    }

    /// <summary>Lights what belongs to the mode, and gives the caption that it shows.</summary>
    private Label? MarkCurrent()
    {
        switch (panelFrameMode)
        {
            case eFrameMode.None or eFrameMode.Home:
                var caption = CaptionOf(ButtonOf(panelFrameMode + 1));
                caption.Object.Active = true;
                return caption;
            case eFrameMode.Weapon or eFrameMode.Rune or eFrameMode.Mail or eFrameMode.Shop:
                return Lit(ButtonOf(panelFrameMode));
            case eFrameMode.Guild:
                AnnounceLegend();
                ShowGuildButtons(HasGuild);
                return Lit(ButtonOf(eFrameMode.Guild));
            case eFrameMode.GuildLegend when HasGuild:
                ShowGuildButtons(true);
                bannerBottomMode = eFrameBottom.Hide;
                ClientPrefs.legendStageID = LegendsID;
                eventNotice.Count(0);
                return Lit(btnGuildLegend);
            case eFrameMode.GuildLegendWait:
                ShowGuildButtons(true);
                return Lit(btnGuildLegend);
            default:
                return null;
        }

        static Label Lit(SceneObject button)
        {
            Light(button, true);
            return CaptionOf(button);
        }
    }

    private void AnnounceLegend()
    {
        const int timeLeft = 107;
        lbLegendNotice.Object.Active = true;
        lbLegendNotice.Text = GameData.GetUIString(PANEL_GUILD, timeLeft, LegendsTime.GetTimeString(5));
        if (ClientPrefs.legendStageID != LegendsID)
            eventNotice.Count(1);
    }

    private void ShowGuildButtons(bool show)
    {
        ButtonOf(eFrameMode.Weapon).Active = ButtonOf(eFrameMode.Rune).Active = !show;
        btnGuildLegend.Active = btnEnergy.Active = lbTime.Object.Active = show;
    }

    private void Pulse(SceneObject caption) => caption.Grow(new Vector3(1.3f), 0.1f)
        .OnComplete(() => caption.ScaleTo(1, 0.1f).SetEase(Ease.OutBounce).OnComplete(() => _isOnFrame = false));

    private void ChatButtonUpdate()
    {
        const int legend = 40;
        const int cancel = 19;
        if (!Match.isMapStateBattle)
        {
            isLegendSpread = false;
            SetButtonText(btnGuildLegend, GameData.GetUIString(PANEL_GUILD, legend), captionInk);
        }
        else if (!PanelLobby_Legend.MatchTimer.IsTimeUp())
        {
            if (panelFrameMode != eFrameMode.GuildLegendWait)
                (isLegendSpread, panelFrameMode) = (true, eFrameMode.GuildLegendWait);
            SetButtonText(btnGuildLegend, ((int)PanelLobby_Legend.MatchTimer.GetLifeSeconds()).ToText(), red);
        }
        else if (isLegendSpread)
        {
            SetButtonText(btnGuildLegend, GameData.GetUIString(PANEL_LOBBY_CENTER, cancel), captionInk);
        }
    }

    private void GoGuildLegend(SceneObject btn)
    {
        const int noLegend = 67;
        if (isLegendSpread)
        {
            CancelLegendMatch();
        }
        else if (StageManager.Instance.GetAllOpenLengendGroupID().Count > 0)
        {
            panelFrameMode = eFrameMode.GuildLegend;
            LobbyWays.Go("guild_legend");
        }
        else
        {
            SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(PANEL_GUILD, noLegend), -1);
        }
    }

    private void CancelLegendMatch()
    {
        if (!Match.isMapStateBattle)
            return;
        if (!PanelLobby_Legend.MatchTimer.IsTimeUp())
        {
            FriendRoom.SayInvited();
            return;
        }
        isLegendSpread = false;
        BackHomeMode();
        CoroutineWorker.AddParalleledTask(coCancelBattle());
    }

    /// <summary>The time to the next bonus cards, and an open chest when they are there.</summary>
    private void UpdateGuildEnergy()
    {
        const int ready = 47;
        if (!btnEnergy.Active)
            return;
        var left = ManagerLoginBonusCard.Instance.GetResetTime();
        lbTime.Text = left > 0 ? TimeSpan.FromSeconds(left).ToString() : GameData.GetUIString(PANEL_GUILD, ready);
        (boxClose.Active, boxOpen.Active) = (left > 0, left <= 0);
    }

    /// <summary>Sparks go from the hero button towards the heroes.</summary>
    private void SetStaticElectricityEffect()
    {
        if (!statElec.Active)
            return;
        statElecMover.Position = ButtonOf(eFrameMode.Hero).Position;
        var way = statElecCenter.Position - statElecMover.Position;
        statElecMover.LocalEuler = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) - 90);
    }
}
