using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;

namespace Runemarch.Client.Ui.Social;

/// <summary>The way to another player's profile.</summary>
public static class Profiles
{
    /// <summary>Fetches what the profile shows, unless it is there, and goes to it.</summary>
    /// <param name="list">The list in which the player stands.</param>
    public static IEnumerator coOpen(SinglePlayer player, ManagerRank.PlayerInfoType list)
    {
        var fetching = coFetch(player, list);
        yield return fetching;
        if (PyxCoroutine.GetResult<bool>(fetching))
            Open(player);
    }

    /// <summary>Result: whether there is something to show, because it was known or the server has answered.</summary>
    public static IEnumerator coFetch(SinglePlayer player, ManagerRank.PlayerInfoType list)
    {
        ManagerRank.Instance.InfoType = list;
        if (player.fullData)
            yield return PyxCoroutine.Return(true);
        var request = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_GET_PLAYER_INFO, (int)player.dwPlayerID);
        if (request.Send())
            yield return request;
        yield return PyxCoroutine.Return(request.response is not null);
    }

    public static void Open(SinglePlayer player)
    {
        PanelPlayerInfo.PlayerInfoMode = PanelPlayerInfo.ePlayerInfoMode.WPCT;
        SceneController.Instance.CurScene?.SwitchSubScene("playerinfo", player, showLoading: false, setLast: true);
    }
}
