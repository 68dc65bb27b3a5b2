using Runemarch.Client.Net;
using Runemarch.Client.State;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The pages follow the match session.</summary>
public sealed class MatchPages : IMatchPages
{
    /// <summary>The search has ended without a battle, so the next one leads back to its own page.</summary>
    public void LeaveFriendPage()
    {
        LobbyState.Instance.BackToPvpLobby = false;
        if (LobbyShowType == LobbyType.Match_Friend)
            SetLobbyShowType(LobbyType.Match);
    }

    public void ShowHomePage() => SetLobbyShowType(LobbyType.Home);

    public void ShowHomeFrame() => PanelFrame.BackHomeMode();

    public void ShowRoomPage(int fightType)
    {
        SceneLobby.Uncover();
        SetLobbyShowType(fightType switch
        {
            ManagerMatch.FIGHT_FRIEND_1V1 or ManagerMatch.FIGHT_RANK_2V2 or ManagerMatch.FIGHT_FREE_2V2 => LobbyType.Match_Friend,
            ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_FREE_1V1 => LobbyType.Match,
            ManagerMatch.FIGHT_FRIEND_WEAPON => LobbyType.Legend_Friend,
            ManagerMatch.FIGHT_CHALLENGE_1V1 or ManagerMatch.FIGHT_CHALLENGE_2V2 => LobbyType.PvpEventList,
            _ => LobbyShowType,
        });
    }

    public void SetSearchTime(int milliseconds) => SubSceneShowVs.MatchAITime = milliseconds;
}
