using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The pop-up from which a friend is invited.</summary>
public sealed class FriendPicker : Component
{
    private static readonly WorldValue<FriendPicker?> shown = new();

    public PyxScrollView InviteFriendsv = null!;
    public SceneObject btnFriendBack = null!;
    public SceneObject lbNoFriend = null!;
    public SceneObject tapTip = null!;

    /// <summary>The list that covers its page now.</summary>
    public static FriendPicker? Current => shown.Value is { IsActiveAndEnabled: true } list ? list : null;

    /// <param name="invite">The task for a friend's id; it runs on the page's own chain.</param>
    public void Bind(PanelBase page, Func<int, IEnumerator> invite)
    {
        page.UIEvent(btnFriendBack).onClick = _ => Hide();
        InviteFriendsv.Reposition((row, _) => page.UIEvent(row).runClick = clicked => invite((int)page.UIEvent(clicked).parameter!));
    }

    /// <summary>Lists the friends who are there and take this kind of invitation, those in the lobby first.</summary>
    public void Show(int fightType)
    {
        shown.Value = this;
        SinglePlayer[] friends =
        [
            .. ManagerFriend.Instance.FriendList
                .Where(friend => friend.nMapSvrID != 0 && PlayerGlobal.GetInviteConfig(friend.dwPlayerConfig, ManagerMatch.InviteBitOf(fightType)))
                .OrderBy(static friend => friend.nMapID != GameDef.STAGE_LOBBY_MAP),
        ];
        (lbNoFriend.Active, tapTip.Active) = (friends.Length == 0, friends.Length > 0);
        Object.Active = true;
        InviteFriendsv.SetContent<FriendHandler>(friends.Length, (row, index) =>
        {
            row!.SetInfo(friends[index]);
            row.SetBusy(friends[index].nMapID);
            row.SetOffline();
            PyxEventListener.Get(row).parameter = (int)friends[index].dwPlayerID;
        }, false);
    }

    public void Hide() => Object.Active = false;
}
