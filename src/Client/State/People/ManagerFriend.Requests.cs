using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// What the player asks of the server about friends. The lists change when the server says so, not here.
public sealed partial class ManagerFriend
{
    private const int SentText = 13;
    private const int AcceptedText = 211;

    /// <summary>Asks a player to be a friend; asking one who has asked is a yes.</summary>
    /// <param name="showMessage">Makes no difference: the box is always shown.</param>
    public IEnumerator coInvite(uint ID, bool showMessage = true)
    {
        yield return MsgboxCase.coAskServer(About(FRIEND_ACK.INVITE_ID, ID), () =>
        {
            // A new friend is on the list before the answer comes.
            var text = GetMyFriendData(ID) is null ? SentText : AcceptedText;
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_FRIEND, text));
            SetReCommendRelation(ID, SinglePlayerBase.FRIEND_RELATION_TYPE_FOCUS);
            FriendListDirty = true;
            PanelManager.Instance.MarkPanelDirty("Panel_friend");
            PanelManager.Instance.MarkPanelDirty("Panel_friend_Add");
        });
        PanelManager.Instance.MarkPanelDirty("Panel_frame");
    }

    /// <summary>Parts from a friend, or refuses one who has asked.</summary>
    public IEnumerator coDelete(uint ID)
    {
        yield return MsgboxCase.coAskServer(About(FRIEND_ACK.REMOVE, ID));
        FriendListDirty = true;
        PanelManager.Instance.MarkPanelDirty("Panel_frame");
    }

    /// <summary>Shows the player of that name and offers to ask them.</summary>
    public IEnumerator coSerchFriend(string name)
    {
        var request = Request(FRIEND_ACK.INVITE_NAME);
        request.WriteString(MadeUpNames.Write(name));
        SinglePlayer? found = null;
        yield return MsgboxCase.coAskServer(request, () => found = InvitePlayer = ReadFound(request.response!));
        if (found is null)
            yield break;
        var box = SceneGlobal.RequestMsgbox_Friend();
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return coInvite(found.dwPlayerID);
        InvitePlayer = null;
    }

    public IEnumerator coAddExtraMaxFriendNum()
    {
        yield return MsgboxCase.coAskServer(Request(FRIEND_ACK.ADD_MAX_FRIEND_NUM));
        PanelManager.Instance.MarkPanelDirty("Panel_friend");
    }

    private static FlashAsyncRequest Request(int operation)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_FRIEND);
        request.WriteUInt8(operation);
        return request;
    }

    private static FlashAsyncRequest About(int operation, uint playerID)
    {
        var request = Request(operation);
        request.WriteInt32((int)playerID);
        return request;
    }

    private static SinglePlayer ReadFound(FlashAsyncResponse reply)
    {
        var player = new SinglePlayer
        {
            dwPlayerID = reply.ReadUInt32(),
            nHeroID = reply.ReadInt32(),
            nWeapon = reply.ReadInt32(),
            nMapSvrID = reply.ReadUInt8(),
            nMapID = reply.ReadInt32(),
            szName = MadeUpNames.Read(reply.ReadString()),
        };
        player._Ranks.Rank1.Rank = reply.ReadInt32();
        player._Ranks.Rank2.Rank = reply.ReadInt32();
        return player;
    }
}
