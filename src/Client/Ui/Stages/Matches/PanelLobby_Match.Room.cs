using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Net.ManagerMatch;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

// The room with a friend, who is the opponent or the team-mate.
public sealed partial class PanelLobby_Match
{
    private const int ReadyText = 7;
    private const int RefusedText = 48;

    private static readonly Vector3 companyPlace = new(-66, 7, 0);

    public SceneObject PlayerInfo = null!;
    public SceneObject EnemyInfo = null!;
    public SceneObject PartnerInfo = null!;
    public Label lbEnemy1 = null!;
    public Label lbEnemy2 = null!;
    public Label lbPartner = null!;
    public Sprite spHeroIcon = null!;
    public Sprite spWhoIcon = null!;
    public SceneObject btnFriendPvp = null!;
    public FriendPicker PopFriendPage = null!;
    public ButtonHandler btnBattleReady = null!;
    public SceneObject btnCancel = null!;
    public SceneObject btnExit = null!;
    public Label lbAwaited = null!;

    private void InitRoom()
    {
        btnBattleReady.SetButtonText(GetUIString(ReadyText));
        SetButtonText(btnFriendPvp, GetUIString(TeamMateText));
        UIEvent(btnBattleReady).runClick = coLockHero;
        UIEvent(btnFriendPvp).onClick = showPopFriend;
        UIEvent(btnCancel).onClick = OnFriendCancel;
        UIEvent(btnExit).onClick = OnLeave;
        PopFriendPage.Bind(this, coInviteFriend);
    }

    private static Buttons RoomButtons() =>
        FriendRoom.IsFull ? FriendRoom.IsLocked ? Buttons.None : Buttons.Lock
        : Match.isMapStateBattle ? Buttons.Waiting
        : Buttons.Free;

    private void UpdatePlayerInfo()
    {
        if (Match.Self is null || Match.FightType == FIGHT_FRIEND_2V2)
            return;
        EnemyInfo.Active = Match.FightType == FIGHT_FRIEND_1V1;
        PartnerInfo.Active = Match.FightType is FIGHT_RANK_2V2 or FIGHT_FREE_2V2;
        EnemyInfo.LocalPosition = PartnerInfo.LocalPosition = companyPlace;
        lbEnemy2.Object.Active = false;
        if (Match.GetMatchEnemies().FirstOrDefault() is { } enemy)
            FriendRoom.ShowNameOf(enemy, lbEnemy1);
        if (FriendRoom.Partner is not { } partner)
            return;
        FriendRoom.ShowNameOf(partner, lbPartner);
        FriendRoom.ShowHeroOf(partner, spHeroIcon, spWhoIcon);
    }

    private void showPopFriend(SceneObject btn)
    {
        if (!Match.isMapStateBattle)
            PopFriendPage.Show(Match.FightType);
    }

    /// <summary>The screen from which the player comes may still wait for an answer, and only one question can be out.</summary>
    private IEnumerator coInviteFromList(int playerid)
    {
        while (NetManager.Instance.IsBlocking && Page == LobbyType.Match_Friend)
            yield return null;
        yield return coInviteFriend(playerid);
    }

    private IEnumerator coInviteFriend(int playerid)
    {
        if (FriendRoom.MayInvite())
        {
            (Match.InvitePlayerID, FriendRoom.Invited) = (playerid, FriendRoom.NameOf(playerid));
            var request = new FlashAsyncRequest(Match.isFourPlayer ? Protocol.CMD_BATTLE_4P_INVITE : Protocol.CMD_BATTLE_FRIEND);
            request.WriteUInt8(Match.FightType);
            request.WriteInt32(playerid);
            var isOpen = false;
            yield return MsgboxCase.coAskServer(request, () => isOpen = true);
            // The friend may have gone just then: the room was told, and its end, before the answer is read.
            if (isOpen && Match.FightType != FIGHT_NONE)
            {
                WaitForFriend(request.response!.ReadInt32());
                yield break;
            }
        }
        // The friend list opens the room's page before it knows the answer, and without a room that page has no way out.
        if (Page == LobbyType.Match_Friend && !Match.isMapStateBattle)
            Match.SwitchMapState(MAP_STATE_NONE);
    }

    private void WaitForFriend(int stageID)
    {
        GameGlobal.Instance.StageID = stageID;
        PopFriendPage.Hide();
        FriendRoom.SayInvited(FriendRoom.PatienceSeconds);
        SetLobbyShowType(LobbyType.Match_Friend);
        MatchTimer.Start(FriendRoom.PatienceSeconds);
        FriendRoom.RedrawFriends();
    }

    private void OnFriendCancel(SceneObject btn)
    {
        if (MatchTimer.IsTimeUp())
            FriendRoom.Run(FriendRoom.coLeave());
        else
            FriendRoom.SayInvited();
    }

    private void OnLeave(SceneObject btn)
    {
        if (Page == LobbyType.Match_Friend)
            FriendRoom.Run(FriendRoom.coLeave());
    }

    private IEnumerator coLockHero(SceneObject btn)
    {
        if (Carousel.IsSwipeing())
            yield break;
        if (FriendRoom.IsTakenByPartner(Carousel.GetCurHeroID()))
        {
            FriendRoom.SayHeroIsTaken();
            yield break;
        }
        (btnBattleReady.enable, Carousel.isLockHero) = (false, true);
        while (NetManager.Instance.IsBlocking)
            yield return null;
        var request = FriendRoom.LockRequest();
        yield return request;
        int? ack = request.response?.ReadUInt8();
        if (ack == 0)
            yield break;
        (btnBattleReady.enable, Carousel.isLockHero) = (true, false);
        // Why the room has ended is told by its own word.
        if (!Match.isMapStateBattle)
            yield break;
        if (ack == FriendRoom.HeroIsTaken)
            FriendRoom.SayHeroIsTaken();
        else if (ack is { } refusal)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(RefusedText, refusal.ToText()));
        else
            FriendRoom.SayNoReply();
    }
}
