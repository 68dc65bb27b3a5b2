using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

// The room's way from open to finished, and the pages that go with it.
public sealed partial class ManagerMatch
{
    private const string Lobby = "lobby";
    private const string Login = "login";
    private const string Home = "home";
    private const string Versus = "showvs";
    private const string GuildPanel = "Panel_guild";

    private static readonly string[] followers = ["Panel_lobby", "Panel_lobby_Match", "Panel_lobby_Legend", "Panel_frame", "Panel_friend"];

    private static readonly WorldValue<IMatchPages?> _pages = new();

    /// <summary>Outlives the session, which ends with every logout.</summary>
    public static IMatchPages? Pages
    {
        get => _pages.Value;
        set => _pages.Value = value;
    }

    /// <summary>The stage to play again straight from the result; 0 for none.</summary>
    public int GoNextStage { get; set; }

    public void SwitchMapState(int mapstate)
    {
        var before = MapState;
        MapState = mapstate;
        switch (mapstate)
        {
            case MAP_STATE_NONE:
                LeaveRoom(before);
                break;
            case MAP_STATE_INIT when !isPVEMode:
                ShowSubScene(Home);
                PanelManager.Instance.MarkPanelDirty("Panel_lobby", false);
                break;
            case MAP_STATE_LOOK when !isFriendMode:
                SwitchSubScene(Versus);
                break;
            case MAP_STATE_CHAR:
                ShowSubScene(Home);
                break;
            case MAP_STATE_READY:
                PlayerHeroSetting.Clear();
                if (GoNextStage > 0)
                {
                    GameGlobal.Instance.ReBattle();
                    GoNextStage = 0;
                    return;
                }
                StartBattle();
                break;
        }
        foreach (var panel in followers)
            PanelManager.Instance.MarkPanelDirty(panel, false);
        PanelManager.Instance.MarkPanelDirty("Panel_showvs", true);
    }

    private static SceneBase? Scene => SceneController.Instance.CurScene;

    private void LeaveRoom(int before)
    {
        if (Scene?.SceneName != Lobby)
        {
            GameGlobal.Instance.SwitchLobby();
            return;
        }
        GameGlobal.Instance.StageID = 0;
        if (before == MAP_STATE_LOOK)
        {
            Pages?.LeaveFriendPage();
            return;
        }
        InitFightInfo();
        // A lobby that still waits for the player's heroes opens its first screen by itself.
        if (Scene.SubSceneName.Length == 0)
            return;
        if (PanelManager.Instance.PanelIsActive(GuildPanel))
        {
            Pages?.ShowHomePage();
            PanelManager.Instance.SetPanelActive(GuildPanel, true, null);
            return;
        }
        Pages?.ShowHomeFrame();
        Pages?.ShowHomePage();
        SwitchSubScene(Home);
    }

    /// <summary>Matches against strangers show their players first; everything else begins at once.</summary>
    private void StartBattle()
    {
        if (Scene is not { SceneName: Lobby or Login } scene || scene.SubSceneName == Versus)
            return;
        if (isRankMode || isFreeMode || isChallengeMode())
            SwitchSubScene(Versus);
        else
            GameGlobal.Instance.SwitchBattle();
    }

    private static void ShowSubScene(string name)
    {
        if (Scene?.SubSceneName != name)
            SwitchSubScene(name);
    }

    private static void SwitchSubScene(string name) => Scene?.SwitchSubScene(name, null, showLoading: false, setLast: false);
}
