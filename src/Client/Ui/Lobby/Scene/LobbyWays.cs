using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>From one screen of the lobby to another, and the gates on the way.</summary>
public static class LobbyWays
{
    public const string Home = "home";

    private static SceneBase? Scene => SceneController.Instance.CurScene;

    /// <summary>To a sub-scene, from which "back" returns here.</summary>
    /// <param name="forWayBack">Where in this screen, or of whom: it starts anew otherwise.</param>
    public static void Open(string subScene, object? value = null, object? forWayBack = null)
    {
        if (Scene?.GetSubScene(Scene.SubSceneName) is LobbySubScene present)
            present.WayBackValue = forWayBack;
        Scene?.SwitchSubScene(subScene, value, showLoading: false, setLast: true);
    }

    /// <summary>To a sub-scene, without a way back.</summary>
    public static void Go(string subScene, object? value = null) => Scene?.SwitchSubScene(subScene, value, showLoading: false, setLast: false);

    /// <summary>False when there is no way back.</summary>
    public static bool Back() => Scene?.BackLastSubScene(false) ?? false;

    /// <summary>Home when there is no way back.</summary>
    public static void BackOrHome()
    {
        if (!Back())
            Open(Home);
    }

    /// <summary>The same for a screen that has lit a button of the bottom bar.</summary>
    public static void BackWithBar()
    {
        if (Back())
        {
            PanelFrame.BackPreviousMode();
            return;
        }
        Go(Home);
        PanelFrame.BackHomeMode();
    }

    /// <summary>To a page of the home sub-scene, which begins anew also when it was the last one.</summary>
    public static void GoToPage(SubSceneHome.LobbyType page)
    {
        SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.Home);
        Go(Home);
        SubSceneHome.SetLobbyShowType(page);
    }

    public static void GoToMatchPage(int fightType)
    {
        GoToPage(SubSceneHome.LobbyType.Match);
        if (!ManagerMatch.Instance.isMapStateBattle)
            ManagerMatch.Instance.FightType = fightType;
        PanelManager.Instance.MarkPanelDirty(SubSceneHome.MatchPanel);
    }

    /// <summary>True when no room, search or match holds the player, who reads it otherwise.</summary>
    public static bool IsFree()
    {
        const int inMatch = 68;
        if (!ManagerMatch.Instance.isMapStateBattle)
            return true;
        SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(inMatch), -1);
        return false;
    }

    /// <summary>True for a feature that is open. A closed one says what opens it.</summary>
    public static bool Passes(int feature)
    {
        var isOpen = FunctionStateManager.Instance.CheckFunctionState(feature);
        if (!isOpen)
            SceneGlobal.RequestMsgbox_Confirm(FunctionStateManager.GetFunctionComment(feature));
        return isOpen;
    }

    public static void OpenBehindGate(int feature, string subScene)
    {
        if (Passes(feature))
            Open(subScene);
    }
}
