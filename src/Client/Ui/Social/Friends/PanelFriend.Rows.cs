using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

// The rows, and what their buttons do.
public sealed partial class PanelFriend
{
    private const int SearchingText = 26;
    private const int AskDeleteText = 27;
    private const int RowsAboveTip = 3;

    public PyxScrollView svFriends = null!;
    public SceneObject emptyTip = null!;

    /// <summary>How to talk to them, while the list leaves room for it.</summary>
    public SceneObject writeTip = null!;

    /// <summary>The player's own place among the friends, which stays in sight when their row doesn't.</summary>
    public FriendHandler playerHandler = null!;

    public PYXUIPlaysound seChallenge = null!;
    public PYXUIPlaysound seRemove = null!;

    private readonly List<SinglePlayer> FriendList = [];

    /// <summary>The order that the list was last shown in; in the same order it stays where the player has scrolled to.</summary>
    private eFriendMode? shownMode;

    private static bool IsMe(SinglePlayer player) => player.dwPlayerID == PlayerGlobal.Instance.playerID;

    /// <summary>The player as a friend who is too busy for any button.</summary>
    private static SinglePlayer OwnRow(PlayerGlobal me) => new()
    {
        dwPlayerID = me.playerID,
        szName = me.Name,
        GuildName = ManagerGuild.Instance.SelfGuild?.GuildName ?? "",
        nHeroID = me.myShowSkin,
        nRelationType = SinglePlayerBase.FRIEND_RELATION_TYPE_FRIEND,
        nMapSvrID = 1,
        dwPlayerState = GameDef.PLAYER_STATE_BUSY,
        MasterCount = me.MasterCount,
        MyRank = { Rank = me.MyRank.Rank, Rank_Score = me.MyRank.Rank_Score, Rank_OverScore = me.MyRank.Rank_OverScore },
    };

    private static IEnumerator onViewBattle(uint playerID)
    {
        if (NetManager.Instance.IsBlocking)
        {
            Log.Error("Error : IsBlocking");
            yield break;
        }
        var match = ManagerMatch.Instance;
        var before = match.FightType;
        match.ViewID = (int)playerID;
        match.FightType = ManagerMatch.FIGHT_VIEW;
        var request = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_VIEW_BATTLE, (int)playerID);
        if (request.Send())
            yield return request;
        // The match can't be watched. As a watcher, the player couldn't enter the next room of their own.
        if (request.response?.ReadUInt8() != 0)
            match.FightType = before;
    }

    private void FriendListSort()
    {
        IEnumerable<SinglePlayer> asking = isOnFriendDeleteMode ? [] : Friends.InvitefriendList;
        FriendList.Clear();
        FriendList.AddRange(_FriendMode switch
        {
            eFriendMode.Myfriend => asking.Concat(Friends.FriendList),
            eFriendMode.Rank => Ranked().Concat(asking),
            _ => [],
        });
    }

    /// <summary>With the player among them, unless there is nobody to compare with.</summary>
    private static IEnumerable<SinglePlayer> Ranked() => Friends.FriendList.Count == 0
        ? []
        : Friends.FriendList.Prepend(OwnRow(PlayerGlobal.Instance)).OrderByDescending(static player => (player.Rank_Rank, player.Rank_Score));

    private void ShowOwnPlace(int index)
    {
        playerHandler.Object.Active = index >= 0;
        if (index < 0)
            return;
        playerHandler.SetInfo(FriendList[index]);
        playerHandler.playerIcon.HideName();
        playerHandler.SetRank(index + 1);
    }

    private void ShowRows()
    {
        // The screen for adding friends may have taken the mark for itself, so the rows are built whether it is set or not.
        FriendListSort();
        svFriends.SetContent<FriendHandler>(FriendList.Count, FillRow, keepPostiton: shownMode == _FriendMode);
        shownMode = _FriendMode;
        emptyTip.Active = FriendList.Count == 0 && _FriendMode != eFriendMode.Line;
        writeTip.Active = FriendList.Count is > 0 and <= RowsAboveTip && _FriendMode != eFriendMode.Line && !isOnFriendDeleteMode;
        ShowOwnPlace(FriendList.FindIndex(IsMe));
        if (!PanelFriendAdd.IsShown)
            Friends.FriendListDirty = false;
    }

    private void FillRow(FriendHandler? row, int index)
    {
        var player = FriendList[index];
        var isFriend = player.nRelationType == SinglePlayerBase.FRIEND_RELATION_TYPE_FRIEND;
        row!.SetInfo(player);
        row.InitIconEvent();
        row.SetColor();
        if (isFriend)
            row.SetOffline();
        if (isFriend && _FriendMode == eFriendMode.Rank)
            row.SetRank(index + 1);
        if (IsMe(player) || (isFriend && !isOnFriendDeleteMode))
            row.SetInviteState(FriendHandler.Challenge, ManagerMatch.Instance.isMapStateBattle ? GetUIString(SearchingText) : "");
        else
            row.SetInvite();
        UIEvent(row.btnFunction!).runClick = _ => OnFunction(player);
        UIEvent(row.btnAgree!).runClick = _ => Friends.coInvite(player.dwPlayerID);
        UIEvent(row.btnDelete!).runClick = _ => isFriend ? OnDeleteFriend(player.dwPlayerID) : Friends.coDelete(player.dwPlayerID);
    }

    private IEnumerator OnFunction(SinglePlayer friend)
    {
        if (ManagerMatch.Instance.isMapStateBattle)
            yield break;
        if (friend.dwPlayerState == GameDef.PLAYER_STATE_LOBBY)
            onInviteFriend(friend.dwPlayerID);
        else if (friend.dwPlayerState != GameDef.PLAYER_STATE_BUSY)
            yield return onViewBattle(friend.dwPlayerID);
    }

    /// <summary>The page for friends' matches sends the invitation.</summary>
    private void onInviteFriend(uint playerID)
    {
        seChallenge.Play();
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FRIEND_1V1;
        SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.None);
        SubSceneHome.SetLobbyShowType(SubSceneHome.LobbyType.Match_Friend, playerID);
        LobbyWays.Go(LobbyWays.Home);
    }

    private IEnumerator OnDeleteFriend(uint playerID)
    {
        if (Friends.GetMyFriendData(playerID) is not { } friend)
            yield break;
        seRemove.Play();
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(AskDeleteText, Label.Literally(friend.szName)));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return Friends.coDelete(playerID);
    }
}
