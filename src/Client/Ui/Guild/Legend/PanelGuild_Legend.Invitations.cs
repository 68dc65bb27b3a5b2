using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

// Finding a partner: by a call in the guild's chat, or by asking one member.
public sealed partial class PanelGuild_Legend
{
    /// <summary>An invitation to a legend has refusals of its own, from 1 on: refused, busy, bad data, no energy. These are the usual codes for them.</summary>
    private static readonly int[] usualCodes = [55, 54, MsgboxCase.ACK_TYPE_DATA_ERROR, MsgboxCase.ACK_TYPE_NO_ENERGY];

    public SceneObject btnBattleStart = null!;
    public SceneObject btnSelectFriendWeaponHunt = null!;
    public SceneObject PopFriendPage = null!;
    public PyxScrollView InviteFriendsv = null!;
    public SceneObject btnFriendBack = null!;
    public SceneObject lbNoFriend = null!;

    private IEnumerator OnPlayerInfo(uint playerID)
    {
        if (MemberOf(playerID) is not { } asked)
            yield break;
        var fetching = Profiles.coFetch(asked, ManagerRank.PlayerInfoType.guild);
        yield return fetching;
        // The list is closed when the player has left and come back meanwhile.
        if (!PopFriendPage.Active || !PyxCoroutine.GetResult<bool>(fetching))
            yield break;
        // A new list of members may have come meanwhile, and with it a new record, which the answer has filled.
        var found = MemberOf(playerID) ?? asked;
        found.MyRank.Rank = found.RankByPower;
        Profiles.Open(found);
    }

    private static SingleGuildMember? MemberOf(uint playerID) => ManagerGuild.Instance.MemberList.Find(member => member.dwPlayerID == playerID);

    /// <param name="playerID">Null for the whole guild.</param>
    private static FlashAsyncRequest InvitationTo(int stageID, uint? playerID)
    {
        var request = new FlashAsyncRequest(playerID is null ? Protocol.CMD_GUILD_LEGEND : Protocol.CMD_LEGEND_INVITE);
        request.WriteUInt8(ManagerMatch.FIGHT_FRIEND_WEAPON);
        request.WriteInt32(stageID);
        if (playerID is { } id)
            request.WriteUInt32(id);
        else
            request.WriteString(ManagerGuild.PackInvite(ManagerMatch.FIGHT_FRIEND_WEAPON, stageID));
        return request;
    }

    private void BindInvitations()
    {
        UIEvent(btnBattleStart).runClick = _ => coSendGuildInvite(_selectLegendGroup, null);
        UIEvent(btnSelectFriendWeaponHunt).onClick = _ => showPopFriend();
        UIEvent(btnFriendBack).onClick = _ => PopFriendPage.Active = false;
        InviteFriendsv.Reposition<GuildMemberHandler>((row, _) =>
        {
            UIEvent(row!).runClick = _ => OnPlayerInfo(row!.GetPlayerID());
            UIEvent(row!.btnInvitePVP).runClick = _ => coSendGuildInvite(_selectLegendGroup, row.GetPlayerID());
        });
    }

    private void showPopFriend()
    {
        var members = ManagerGuild.Instance.MemberList.FindAll(static member => member is { isOnline: true, IsApplicant: false }
            && PlayerGlobal.GetInviteConfig(member.dwPlayerConfig, ManagerMatch.InviteBitOf(ManagerMatch.FIGHT_FRIEND_WEAPON)) && member.dwPlayerID != PlayerGlobal.Instance.playerID);
        (PopFriendPage.Active, lbNoFriend.Active) = (true, members.Count == 0);
        InviteFriendsv.SetContent<GuildMemberHandler>(members.Count, (row, index) =>
        {
            row!.SetInfo(members[index]);
            row.SetOffline();
        }, false);
    }

    private IEnumerator coSendGuildInvite(int GroupID, uint? playerID)
    {
        if (FirstStageOf(GroupID) is not { } stage)
        {
            Log.Warn("LegendGroup = 0");
            yield break;
        }
        if (!ManagerGuild.MayAsk())
            yield break;
        var cost = Stages.CheckStageCost(stage.ID);
        yield return cost;
        if (!PyxCoroutine.GetResult<bool>(cost))
            yield break;
        if (PlayerGlobal.Instance.Energy < stage.CostAP)
        {
            yield return MsgboxCase.Instance.coEnergyNotEnough();
            yield break;
        }

        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FRIEND_WEAPON;
        FriendRoom.Invited = playerID is { } id ? MemberOf(id)?.szName : null;
        // A mate who has called to the same hunt is met at once: the room takes this page away before the answer is read.
        FriendRoom.Run(coOpenRoom(GroupID, InvitationTo(stage.ID, playerID), playerID is not null));
    }

    private IEnumerator coOpenRoom(int group, FlashAsyncRequest request, bool isForOne)
    {
        var match = ManagerMatch.Instance;
        var isOpen = false;
        yield return MsgboxCase.coAskServer(request, () => isOpen = true, ack =>
            MsgboxCase.Instance.coShowMsgBoxAck(isForOne && ack <= usualCodes.Length ? usualCodes[ack - 1] : ack));
        if (isOpen)
            WaitInHall(group, request.response!.ReadInt32());
        else if (!match.isMapStateBattle)
            match.FightType = 0;
    }

    private void WaitInHall(int group, int stageID)
    {
        GameGlobal.Instance.StageID = stageID;
        if (_weaopnOpenGroupList.IndexOf(group) is >= 0 and var index)
            ClientPrefs.weaponHuntLevel = index;
        if (ManagerMatch.Instance.MapState >= ManagerMatch.MAP_STATE_CHAR)
            return;
        OnBack();
        PanelLobby_Legend.MatchTimer.Start(FriendRoom.PatienceSeconds);
    }
}
