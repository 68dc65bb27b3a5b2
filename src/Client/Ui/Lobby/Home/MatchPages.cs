/*
 * Moves the lobby to the screen that fits the match session whenever its state changes, a room is
 * joined or the player is sent home. OnMapState chooses a sub-scene from the old and the new
 * state, OnJoined chooses the lobby page from the fight type, and both then mark the panels that
 * show session data for redraw. Most moves are made only while the lobby is the current scene or
 * the wanted sub-scene isn't shown yet, so that a repeated message doesn't reopen a screen.
 */
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The screens follow the match session.</summary>
public sealed class MatchPages : IMatchPages
{
    private const string Lobby = "lobby";
    private const string Versus = "showvs";
    private const string GuildPanel = "Panel_guild";

    private static readonly string[] roomPages = ["Panel_lobby", "Panel_lobby_Match", "Panel_lobby_Legend"];
    /// <summary>
    /// The room pages, and also the frame and the friend list, whose looks depend on the match
    /// state.
    /// </summary>
    private static readonly string[] followers = [.. roomPages, "Panel_frame", "Panel_friend"];

    private static ManagerMatch Match => ManagerMatch.Instance;

    private static SceneBase? Scene => SceneController.Instance.CurScene;

    public void OnMapState(int before, int now)
    {
        switch (now)
        {
            // Coming from LOOK a search has ended, and the player stays in the match pages; from
            // any other state a room or battle is over, and the way leads home. In another scene
            // no screen is changed.
            case ManagerMatch.MAP_STATE_NONE when Scene?.SceneName == Lobby:
                if (before == ManagerMatch.MAP_STATE_LOOK)
                    LeaveFriendPage();
                else
                    GoHome(Scene);
                break;
            // Told again after a cut link: the player may have gone on to choose weapons.
            case ManagerMatch.MAP_STATE_INIT or ManagerMatch.MAP_STATE_CHAR when now == before:
                break;
            // The guard belongs to INIT alone; CHAR opens the home sub-scene also in PVE. Both
            // rely on the case above having caught the repeated states.
            case ManagerMatch.MAP_STATE_INIT when !Match.isPVEMode:
            case ManagerMatch.MAP_STATE_CHAR:
                ShowSubScene(LobbyWays.Home);
                break;
            case ManagerMatch.MAP_STATE_LOOK when !Match.isFriendMode:
                LobbyWays.Go(Versus);
                break;
            case ManagerMatch.MAP_STATE_READY when Match.isIntroduced && Scene?.SceneName is Lobby or "login":
                ShowSubScene(Versus);
                break;
        }
        // Reached by every state, also by those that open no screen.
        Mark(followers);
        PanelManager.Instance.MarkPanelDirty("Panel_showvs", true);
    }

    public void OnMembers() => Mark(roomPages);

    public void OnJoined()
    {
        if (Scene is not { SceneName: Lobby } lobby)
            return;
        // The home, versus and guild legend sub-scenes may stay open; from any other the player is
        // taken home first, where the room's page is.
        if (lobby.SubSceneName is not (LobbyWays.Home or Versus or "guild_legend"))
            LobbyWays.Go(LobbyWays.Home);
        SceneLobby.Uncover();
        // Match.FightType has to be set before this call. A ranked 2v2 opens the friends' room
        // just as a friendly 1v1 does, and an unlisted type keeps the present page.
        SetLobbyShowType(Match.FightType switch
        {
            ManagerMatch.FIGHT_FRIEND_1V1 or ManagerMatch.FIGHT_RANK_2V2 or ManagerMatch.FIGHT_FREE_2V2 => LobbyType.Match_Friend,
            ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_FREE_1V1 => LobbyType.Match,
            ManagerMatch.FIGHT_FRIEND_WEAPON => LobbyType.Legend_Friend,
            ManagerMatch.FIGHT_CHALLENGE_1V1 or ManagerMatch.FIGHT_CHALLENGE_2V2 => LobbyType.PvpEventList,
            _ => LobbyShowType,
        });
        Mark(roomPages);
    }

    public void OnSearch(int milliseconds) => SubSceneShowVs.MatchAITime = milliseconds;

    public void OnSentHome()
    {
        LobbyWays.Go(LobbyWays.Home);
        SetLobbyShowType(LobbyType.Home);
    }

    /// <summary>The search has ended without a battle, so the next one leads back to its own page.</summary>
    private static void LeaveFriendPage()
    {
        LobbyState.Instance.BackToPvpLobby = false;
        // Other pages are left alone, as the player may have moved on during the search.
        if (LobbyShowType == LobbyType.Match_Friend)
            SetLobbyShowType(LobbyType.Match);
    }

    private static void GoHome(SceneBase lobby)
    {
        // A lobby that still waits for the player's heroes opens its first screen by itself.
        if (lobby.SubSceneName.Length == 0)
            return;
        if (PanelManager.Instance.PanelIsActive(GuildPanel))
        {
            // An open guild panel stays in front: the page beneath it is set to home, but neither
            // the sub-scene nor the marked button of the bar changes.
            SetLobbyShowType(LobbyType.Home);
            PanelManager.Instance.SetPanelActive(GuildPanel, true, null);
            return;
        }
        PanelFrame.BackHomeMode();
        SetLobbyShowType(LobbyType.Home);
        LobbyWays.Go(LobbyWays.Home);
    }

    private static void ShowSubScene(string name)
    {
        // Going to the sub-scene that is already open is skipped; with no current scene the
        // comparison fails and the call is made.
        if (Scene?.SubSceneName != name)
            LobbyWays.Go(name);
    }

    private static void Mark(string[] panels)
    {
        foreach (var panel in panels)
            PanelManager.Instance.MarkPanelDirty(panel);
    }
}
