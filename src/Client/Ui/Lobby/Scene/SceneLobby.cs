using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Guild;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Stages;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>Where the game lives between battles: the sub-scenes in the column, two panels beside it, and pop-ups above.</summary>
public sealed partial class SceneLobby : SceneBase
{
    private const int FrameRate = 30;

    /// <summary>
    /// Cards that lie over the screen that has opened them (a skill, an item, a reward, the chests, the news), the topmost first. Escape
    /// closes them before the screen.
    /// </summary>
    private static readonly string[] cards =
        [ShowSkillParam.PanelName, ShowWeaponPram.PanelName, ShowRewardParam.PanelName, PanelReward.PanelName, PanelPvpReward.PanelName, PanelNews.PanelName];

    /// <summary>Whole pages that lie over a screen, in the same order.</summary>
    private static readonly string[] sheets =
        [PanelWebView.PanelName, PanelRankBonus.PanelName, PanelClearResult.PanelName, PanelRankResult.PanelName, PanelFriendAdd.PanelName];

    public Camera? _uiOverlay;
    public Camera? _uiSide;
    public SceneObject _sideLeft = null!;
    public SceneObject _sideRight = null!;
    public SceneObject _sideCenter = null!;

    /// <summary>A tutorial that is played once; 0 for none.</summary>
    public int GMTutorialID;

    private eSceneLobbySide _SceneLobbySideMode = eSceneLobbySide.Hide;

    public enum eSceneLobbySide
    {
        Show,
        Hide,
    }

    /// <summary>Null outside the lobby.</summary>
    public static SceneLobby? Current => SceneController.Instance.CurScene as SceneLobby;

    /// <summary>Bits of <see cref="eSideLock"/>.</summary>
    public int nLockSide { get; private set; }

    public eSceneLobbySide SceneLobbySideMode
    {
        get => _SceneLobbySideMode;
        set
        {
            if (value == _SceneLobbySideMode)
                return;
            _SceneLobbySideMode = value;
            var (left, right, ease) = value == eSceneLobbySide.Show ? (-812, 830, Ease.OutBack) : (-1512, 1530, Ease.InBack);
            _sideLeft.GlideX(left, 1).SetEase(ease);
            _sideRight.GlideX(right, 1).SetEase(ease);
        }
    }

    private static PanelManager Panels => PanelManager.Instance;

    private static bool IsCovered => cards.Concat(sheets).Any(Panels.PanelIsActive);

    private static FunctionStateManager Features => FunctionStateManager.Instance;

    /// <summary>Puts away what would lie over a page that opens by itself. Rewards stay until they are taken.</summary>
    public static void Uncover()
    {
        foreach (var panel in (string[])[PanelChat.PanelName, PanelPvpReward.PanelName, ShowSkillParam.PanelName, ShowWeaponPram.PanelName, ShowRewardParam.PanelName])
            Panels.SetPanelActive(panel, false);
    }

    public void SetSideEventLock(bool Lock, eSideLock lk) => nLockSide = Lock ? nLockSide | (int)lk : nLockSide & ~(int)lk;

    public override void SetPanelEventLock(bool Lock)
    {
        base.SetPanelEventLock(Lock);
        SetSideEventLock(Lock, eSideLock.SCENE_LOBBY);
        SetTopEventLock(Lock);
    }

    public void SetTopEventLock(bool Lock) => _uiOverlay?.InputMask = Lock ? 0 : Layers.Mask(Layers.UIOverlay);

    public void SetSideCamera(bool enable) => _uiSide?.Object.Active = enable;

    public override void RecvKeyCode(Key key)
    {
        if (key != Key.Escape)
        {
            Panels.GetPanel("Panel_guild")?.onPanelRecvKeyCode(key);
            Panels.GetPanel(PanelChat.PanelName)?.onPanelRecvKeyCode(key);
        }
        else if (CloseTop())
        {
            // It lay over the screen that would be left.
        }
        else if (SubSceneName == LobbyWays.Home)
        {
            CoroutineWorker.AddParalleledTask(coQuitGame());
        }
        // A search goes on without its page. A match that is found begins on it, so then nobody leaves any more.
        else if (!Panels.PanelIsActive(RenamePanel) && !(SubSceneName == "showvs" && ManagerMatch.Instance.isMapStateMatch))
        {
            SceneGlobal.RunBackLastScene();
        }
    }

    // The column of 3 : 4 in a wide window is the camera's own doing.
    protected override void OnSceneAwake()
    {
        Object.Host!.Device.FreeMemory();
        ClientPrefs.ApplyAudioVolume();
        Object.Host!.TargetFrameRate = FrameRate;
        ManagerMatch.Pages = new MatchPages();
    }

    protected override void OnSceneStart()
    {
        var isFromLogin = GameGlobal.Instance.isSwitchFromLogin;
        _ = CoroutineWorker / coPreloadAssets() / coBeforeLobbyStart();
        if (isFromLogin)
        {
            PanelLobby.ForgetChoices();
            PanelLobby_Match.ForgetChoices();
            // Nothing is celebrated that the last player has won.
            PanelLobby_Adventure.ResetRecentStageValue();
            PanelPvpEvent.ResetClimb();
            CoroutineWorker.AddOrderedTask(coShowBanner());
        }
        _ = CoroutineWorker / coSceneLobbyStart() / coSceneLobbyEventStart();
        Object.Host!.Device.KeepAwake = false;
        if (isFromLogin && SceneGlobal.LoginType == eLoginType.PYX_LOGIN)
            ManagerPayStore.Instance.RequestUpdateZelkPayment("");
    }

    protected override void OnSceneUpdate() => _uiSide?.InputMask = nLockSide == 0 ? Layers.Mask(Layers.UISide) : 0;

    protected override void OnSceneEnabled()
    {
    }

    protected override void OnSceneDisabled()
    {
    }

    protected override void OnSceneDestroy()
    {
    }

    private static bool CloseTop()
    {
        if (Panels.GetPanel(PanelChat.PanelName) is PanelChat chat && chat.CloseChat())
            return true;
        if (Array.Find(cards, Panels.PanelIsActive) is { } card)
            Panels.GetPanel(card)!.onPanelRecvKeyCode(Key.Escape);
        else if (Array.Find(sheets, Panels.PanelIsActive) is { } sheet)
            Panels.SetPanelActive(sheet, false);
        else if (InfoPageHandler.Current is { } help)
            help.Hide();
        else if (FriendPicker.Current is { } friends)
            friends.Hide();
        else
            return (Panels.GetPanel(TutorialListPanel) is PanelNewbieTutor lessons && lessons.CloseList())
                || (Panels.GetPanel(PanelHeroEquip.PanelName) is PanelHeroEquip loadout && loadout.CloseTop())
                || (Panels.GetPanel(PanelGuild.PanelName) is PanelGuild guilds && guilds.CloseSearch());
        return true;
    }

    private static IEnumerator coQuitGame()
    {
        const int reallyQuit = 60;
        VynGlobal.MobileShake();
        var question = SceneGlobal.RequestMsgbox_YesNo(GameData.GetCommonString(reallyQuit));
        yield return question;
        if (question.ack == MsgboxAck.Yes)
            Host.Current.Quit();
    }

    private static IEnumerator coWhileShown(string panel)
    {
        while (Panels.PanelIsActive(panel))
            yield return null;
    }
}
