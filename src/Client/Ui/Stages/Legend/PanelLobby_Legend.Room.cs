using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

// The room for two: inviting a friend, locking a hero, leaving.
public sealed partial class PanelLobby_Legend
{
    private const int ChoiceGroup = 1;
    private const int NoEnergy = 4;

    /// <summary>The common texts of the refusals 1 to 3.</summary>
    private static readonly int[] refusalTexts = [61, 54, 24];

    private static readonly WorldValue<PYXTimeCost> _matchTimer = new(static () => new PYXTimeCost());

    public SceneObject btnBattleStart = null!;
    public SceneObject btnSelectFriendWeaponHunt = null!;
    public SceneObject btnCancel = null!;
    public SceneObject btnHero = null!;
    public SceneObject btnExit = null!;
    public Label lbAwaited = null!;
    public SceneObject PlayerInfo = null!;
    public Label lbPlayerName = null!;
    public Sprite spHeroIcon = null!;
    public Sprite spWhoIcon = null!;
    public FriendPicker PopFriendPage = null!;

    /// <summary>Runs while an invitation can't be taken back.</summary>
    public static PYXTimeCost MatchTimer => _matchTimer.Value;

    public void OnFriendCancel(SceneObject btn)
    {
        if (MatchTimer.IsTimeUp())
            FriendRoom.Run(coCancelFriend());
        else
            FriendRoom.SayInvited();
    }

    private void InitRoom()
    {
        SetButtonText(btnBattleStart, GetUIString(StartText));
        UIEventListener.Get(btnBattleStart).onClick = OnStart;
        UIEventListener.Get(btnHero).onClick = OnBattle_Hero;
        UIEventListener.Get(btnSelectFriendWeaponHunt).onClick = showPopFriend;
        UIEventListener.Get(btnCancel).onClick = OnCancel;
        UIEventListener.Get(btnExit).onClick = OnLeave;
        PopFriendPage.Bind(this, coRequestBattleInvite);
    }

    private void UpdateRoom()
    {
        var partner = Match.isFriendWeaponMode && !IsChoosing ? FriendRoom.Partner : null;
        PlayerInfo.Active = partner is not null;
        btnExit.Active = btnHero.Active = FriendRoom.IsFull;
        btnCancel.Active = !FriendRoom.IsFull;
        if (partner is null)
            return;
        FriendRoom.ShowNameOf(partner, lbPlayerName);
        FriendRoom.ShowHeroOf(partner, spHeroIcon, spWhoIcon);
    }

    private void ShowRoomButtons()
    {
        btnExit.Active = btnHero.Active = FriendRoom.IsFull;
        if (IsChoosing)
            HeroButtonAnim.ShowGroupOnly(ChoiceGroup);
        else if (FriendRoom.IsFull && !FriendRoom.IsLocked)
            HeroButtonAnim.ShowGroupOnly(LockGroup);
        else
            HideHeroButtons();
    }

    /// <summary>Without a room there is nothing to cancel: the button leads back to the camp.</summary>
    private void ChatButtonUpdate()
    {
        const int back = 6;
        if (!IsChoosing)
        {
            FriendRoom.ShowPatience(btnCancel, MatchTimer);
            return;
        }
        btnCancel.Find("patience")!.Active = false;
        SetButtonText(btnCancel, GameData.GetCommonString(back));
    }

    private static void OnBattle_Hero(SceneObject btn) => LobbyWays.Go("hero");

    private void showPopFriend(SceneObject btn) => PopFriendPage.Show(ManagerMatch.FIGHT_FRIEND_WEAPON);

    private IEnumerator coRequestBattleInvite(int playerId)
    {
        if (!FriendRoom.MayInvite())
            yield break;
        if (Stages.GetItem(_selectLegentStage) is not { } stage || PlayerGlobal.Instance.Energy < stage.CostAP)
        {
            yield return MsgboxCase.Instance.coEnergyNotEnough();
            yield break;
        }
        PopFriendPage.Hide();
        Match.FightType = ManagerMatch.FIGHT_FRIEND_WEAPON;
        var request = new FlashAsyncRequest(Protocol.CMD_LEGEND_INVITE);
        request.WriteUInt8(ManagerMatch.FIGHT_FRIEND_WEAPON);
        request.WriteInt32(stage.ID);
        request.WriteInt32(playerId);
        yield return request;
        if (request.response?.ReadUInt8() is not { } ack)
            yield break;
        if (ack != 0)
        {
            ShowRefusal(ack);
            yield break;
        }
        (GameGlobal.Instance.StageID, FriendRoom.Invited) = (stage.ID, FriendRoom.NameOf(playerId));
        ClearUseHero();
        FriendRoom.SayInvited();
        SetLobbyShowType(LobbyType.Legend_Friend);
        MatchTimer.Start(FriendRoom.PatienceSeconds);
        FriendRoom.RedrawFriends();
    }

    private void ShowRefusal(int ack)
    {
        Match.FightType = ManagerMatch.FIGHT_WEAPON_HUNT;
        if (ack <= refusalTexts.Length)
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(refusalTexts[ack - 1]), -1);
        else if (ack == NoEnergy)
            Log.Error("energy not enough");
        MarkUIDirty();
    }

    private void OnStart(SceneObject btn)
    {
        if (!CoroutineWorker.isDone || Carousel.IsSwipeing() || Page != LobbyType.Legend_Friend)
            return;
        btnHero.Active = false;
        Carousel.isLockHero = true;
        Match.FightType = ManagerMatch.FIGHT_FRIEND_WEAPON;
        FriendRoom.Run(coReplyBattleInvite());
    }

    /// <summary>Locks the hero. Whatever goes wrong, the player can try again.</summary>
    private static IEnumerator coReplyBattleInvite()
    {
        while (NetManager.Instance.IsBlocking)
            yield return null;
        if (!Match.isMapStateChar)
        {
            Carousel.isLockHero = false;
            yield break;
        }
        int? ack = FriendRoom.HeroIsTaken;
        if (!FriendRoom.IsTakenByPartner(Carousel.GetCurHeroID()))
        {
            var request = FriendRoom.LockRequest();
            yield return request;
            ack = request.response?.ReadUInt8();
        }
        if (ack == 0)
            yield break;
        Carousel.isLockHero = false;
        if (ack is null)
            FriendRoom.SayNoReply();
        else if (ack == FriendRoom.HeroIsTaken)
            FriendRoom.SayHeroIsTaken();
    }

    private void OnCancel(SceneObject btn)
    {
        if (IsChoosing)
        {
            LobbyWays.Go(LobbyWays.Home);
            PanelFrame.BackHomeMode();
            SetLobbyShowType(LobbyType.Home);
        }
        else if (!MatchTimer.IsTimeUp())
        {
            FriendRoom.SayInvited();
        }
        else
        {
            FriendRoom.Run(PanelFrame.coCancelBattle());
        }
    }

    private void OnLeave(SceneObject btn)
    {
        if (Page == LobbyType.Legend_Friend)
            FriendRoom.Run(coCancelFriend());
    }

    private static IEnumerator coCancelFriend()
    {
        yield return FriendRoom.coLeave();
        FriendRoom.RedrawFriends();
    }
}
