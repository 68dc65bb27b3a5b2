using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;
using static Runemarch.Client.Net.ManagerMatch;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// Invitations to battles, one at a time: announced, looked at, answered.
public sealed partial class PanelFrame
{
    private const int InvitesYou = 11;

    public SceneObject btnInvite = null!;
    public SceneObject inviteReach = null!;
    public SceneObject[] spInvite = [];
    public Label lbInvite = null!;
    public Label lbInviter = null!;
    public PYXUIPlaysound seFriendPK = null!;

    /// <summary>Refuses every invitation that waits.</summary>
    public void CloseInvite()
    {
        // On the scene's tasks when the frame is hidden: its own stand still then.
        var worker = IsActive ? CoroutineWorker : SceneGlobal.Instance.CoroutineWorker;
        for (; Match.CurInvite is { } invite; Match.DeQueueInvite())
            worker.AddParalleledTask(coRejectBattleInvite(invite));
        HideInvite();
    }

    private static FlashAsyncRequest Answer(uint command, SingleInvite invite)
    {
        var request = new FlashAsyncRequest(command);
        request.WriteUInt8(invite.FightType);
        request.WriteInt32(invite.StageID);
        request.WriteUInt32(invite.PlayerID);
        return request;
    }

    private static IEnumerator OnInviteEvent(MsgboxAck ack, SingleInvite asked)
    {
        const int isGone = 28;
        // What was pressed before, on a long way to the server, may lead into another room: then nobody invites any more.
        while (NetManager.Instance.IsBlocking)
            yield return null;
        // Another one may be shown by now; or the same anew, after a cut link.
        if (Match.CurInvite is not { } invite || (invite.PlayerID, invite.StageID) != (asked.PlayerID, asked.StageID))
        {
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(isGone), -1);
            yield break;
        }
        Match.CurInvite = null;
        var canPay = coCanPay(invite);
        if (ack == MsgboxAck.Yes)
            yield return canPay;
        yield return ack == MsgboxAck.Yes && PyxCoroutine.GetResult<bool>(canPay) ? coReplyBattleInvite(invite) : coRejectBattleInvite(invite);
    }

    /// <summary>A match's map has no record, and costs nothing.</summary>
    private static IEnumerator coCanPay(SingleInvite invite)
    {
        var canPay = true;
        if (StageManager.Instance.GetItem(invite.StageID) is { } stage)
        {
            var cost = StageManager.Instance.CheckStageCost(stage.ID);
            yield return cost;
            canPay = PyxCoroutine.GetResult<bool>(cost);
            if (canPay && invite.FightType != FIGHT_FRIEND_WEAPON && Player.Energy < stage.CostAP)
            {
                canPay = false;
                yield return MsgboxCase.Instance.coEnergyNotEnough();
            }
        }
        yield return PyxCoroutine.Return(canPay);
    }

    private static IEnumerator coRejectBattleInvite(SingleInvite? invite)
    {
        const int refused = 84;
        if (invite is null or { FightType: FIGHT_RANK_1V1 or FIGHT_FREE_1V1 })
            yield break;
        yield return Answer(Protocol.CMD_REJECT_INVITE, invite);
        SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(refused));
        invite.isFocus = false;
    }

    private static IEnumerator coReplyBattleInvite(SingleInvite invite)
    {
        switch (invite.FightType)
        {
            case FIGHT_RANK_1V1 or FIGHT_FREE_1V1:
                LobbyWays.GoToMatchPage(invite.FightType);
                break;
            case FIGHT_FRIEND_1V1 or FIGHT_RANK_2V2 or FIGHT_FREE_2V2 or FIGHT_FRIEND_WEAPON:
                yield return coJoinRoom(invite);
                break;
        }
        invite.isFocus = false;
        PanelLobby.MarkDirty();
        MarkDirty();
    }

    private static IEnumerator coJoinRoom(SingleInvite invite)
    {
        var before = Match.FightType;
        Match.FightType = invite.FightType;
        var request = Answer(Protocol.CMD_BATTLE_REPLY, invite);
        yield return request;
        if (request.response?.ReadUInt8() is not 0 and var ack)
        {
            // The page that the player is still on has its buttons by that.
            Match.FightType = before;
            if (ack is { } code)
                yield return MsgboxCase.Instance.coShowMsgBoxAck(code);
            yield break;
        }
        // It was told anew after a cut link, before the answer that had waited for that.
        Match.CancelInvite(invite.PlayerID);
        // By its stage the client names the room after a cut link.
        GameGlobal.Instance.StageID = invite.StageID;
        // On a slow machine the room may have ended in the frame that brings the answer.
        if (invite.FightType is FIGHT_RANK_2V2 or FIGHT_FREE_2V2 && Match.isMapStateBattle)
            SetLobbyShowType(LobbyType.Match_Friend);
    }

    private IEnumerator coCheckInvite()
    {
        if (Match.DeQueueInvite() is not { } invite)
            yield break;
        var kind = InviteBitOf(invite.FightType);
        if (kind == 0 || PlayerGlobal.GetInviteConfig(Player.myInviteConfig, kind))
        {
            Announce(invite);
            yield return new PyxWaitForSeconds(0.75f);
            while (!invite.isDone && Match.CurInvite == invite)
                yield return null;
        }
        // One that is still the current one and isn't being looked at was unwelcome, or has run out.
        if (Match.CurInvite == invite && !invite.isFocus)
        {
            Match.CurInvite = null;
            yield return coRejectBattleInvite(invite);
        }
        if (!invite.isFocus && btnInvite.Active)
            Object.Host!.Input.Leave(btnInvite);
        HideInvite();
        // The next one mustn't take the place of the one that the player is answering.
        while (Match.CurInvite == invite)
            yield return null;
    }

    /// <summary>Large in the middle of the screen, then down beside the bar: above every screen of the lobby, also above cards and packs.</summary>
    private void Announce(SingleInvite invite)
    {
        VynGlobal.MobileShake();
        SceneController.Instance.CurScene?.Shake(1, 10);
        btnInvite.SetLayerBelow(Layers.UIOverlay);
        btnInvite.Active = true;
        seFriendPK.Play();
        lbInvite.Text = GameData.GetUIString(PanelUiDefine.FIGHT_MODE, invite.FightType);
        lbInviter.Text = GameData.GetCommonString(InvitesYou, invite.PlayerName);
        SetUIIcon(spInvite[0].Get<Sprite>(), IconDefineGameData.ICON_DEF_INVITE, invite.FightType);
        spInvite[1].Active = spInvite[2].Active = false;
        Tweens.Stop(btnInvite);
        btnInvite.Position = Vector3.Zero;
        inviteReach.SetLayerBelow(Layers.UIOverlay);
        inviteReach.Active = true;
        Tweens.Sequence()
            .Insert(0, btnInvite.ScaleTo(2, 0.3f).SetEase(Ease.Linear))
            .Insert(0.8f, btnInvite.ScaleTo(1, 0.25f).SetEase(Ease.Linear))
            .Insert(0.8f, btnInvite.MoveLocalTo(new Vector3(180, GetBottomAnchor().Y + 70, 0), 0.25f).SetEase(Ease.Linear))
            .InsertCallback(1.4f, () => inviteReach.Active = false)
            .SetTarget(btnInvite);
    }

    private void HideInvite() => btnInvite.Active = inviteReach.Active = false;

    private IEnumerator coOnInvite()
    {
        if (Match.CurInvite is not { } invite)
            yield break;
        invite.isFocus = true;
        inviteReach.Active = false;
        // The guide would lie over the question, and then over the room.
        if (PanelManager.Instance.GetPanel<ITutorialPlayer>(PanelTutorial.PanelName) is { isTutorial: true } guide)
            guide.Skip();
        Tweens.Stop(btnInvite);
        btnInvite.ScaleTo(0, 0.5f).OnComplete(() => btnInvite.Active = false);
        var page = SceneGlobal.RequestMsgbox_InvitePage(invite);
        yield return page;
        yield return OnInviteEvent(page.ack, invite);
    }
}
