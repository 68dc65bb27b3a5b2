using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// Other players: friends and what they say, rankings, profiles, and the mail.
public sealed partial class NetReceiverGlobal
{
    private const string ProfilePanel = "Panel_Playerinfo";

    private void initPeople()
    {
        SetNetCallbackFunc(Protocol.PRT_FRIEND, OnGetFriend);
        SetNetCallbackFunc(Protocol.PRT_FRIEND_RECOMMED, OnGetFriendReCommend);
        SetNetCallbackFunc(Protocol.PRT_PLAYER_RANK, OnRank);
        SetNetCallbackFunc(Protocol.PRT_PLAYER_RANK_RANGE, OnRankRange);
        SetNetCallbackFunc(Protocol.PRT_PLAYER_INFO, OnGetPlayerInfo);
        SetNetCallbackFunc(Protocol.PRT_GETMAILLIST, OnGetMailList);
        SetNetPassCallbackFunc(Protocol.PASS_TYPE_FRIEND_CHAT, OnFriendChat);
        SetNetCallbackFunc(Protocol.PRT_VOXTALK, OnVoxTalk);
        SetNetPassCallbackFunc(Protocol.PASS_TYPE_FRIEND_VOXTALK, OnFriendVoxTalk);
        SetNetPassCallbackFunc(Protocol.PASS_TYPE_PLAYER_NOTICE, OnPlayerNotice);
    }

    /// <summary>After every login the server lists them anew, but names nothing that has gone while the link was cut.</summary>
    private static void ForgetLists()
    {
        ManagerMail.Instance.GetList().Clear();
        ManagerGuild.Instance.ChatMap.Clear();
        ManagerFriend.Instance.FriendList.Clear();
        ManagerFriend.Instance.InvitefriendList.Clear();
        ManagerFriend.Instance.FriendListDirty = true;
        ManagerMatch.Instance.ClearQueue();
        ManagerMatch.Instance.CurInvite = null;
        Mark("Panel_mail", "Panel_friend");
        MarkBadges();
    }

    private static void OnGetFriend(FlashResponseBase prt)
    {
        var friends = ManagerFriend.Instance;
        var asking = friends.InvitefriendList.Count;
        ReadParts(prt, (id, isRemoved) =>
        {
            var player = PlaceFriend(friends, (uint)id, isRemoved ? SinglePlayerBase.FRIEND_RELATION_TYPE_NONE : prt.ReadC_Int());
            if (!isRemoved)
                ReadFriend(prt, player);
        });
        friends.SortMyFriend();
        if (asking != friends.InvitefriendList.Count)
            MarkBadges();
        if (!PanelManager.Instance.PanelIsActive("Panel_friend"))
            return;
        // Friends who have come or gone appear in the open list, or leave it.
        friends.FriendListDirty = true;
        Mark("Panel_friend");
    }

    /// <summary>They count mails and requests.</summary>
    private static void MarkBadges() => Mark("Panel_frame", "Panel_lobby");

    /// <summary>Puts the player into the list of that relation and takes them out of the others. Returns the record to fill.</summary>
    private static SinglePlayer PlaceFriend(ManagerFriend friends, uint id, int relation)
    {
        if (relation != SinglePlayerBase.FRIEND_RELATION_TYPE_FRIEND)
            friends.DelMyFriendList(id);
        if (relation != SinglePlayerBase.FRIEND_RELATION_TYPE_FANS)
            friends.DelInvitefriendList(id);
        if (relation is not (SinglePlayerBase.FRIEND_RELATION_TYPE_FRIEND or SinglePlayerBase.FRIEND_RELATION_TYPE_FANS))
            return friends.GetReCommendData(id) ?? new SinglePlayer();
        friends.DelReCommendList(id);
        return relation == SinglePlayerBase.FRIEND_RELATION_TYPE_FRIEND ? friends.AddMyFriendList(id) : friends.AddInvitefriendList(id);
    }

    private static void ReadFriend(FlashResponseBase prt, SinglePlayer player)
    {
        var (first, second) = (player._Ranks.Rank1, player._Ranks.Rank2);
        player.nHeroID = prt.ReadC_Int();
        player.nWeapon = prt.ReadC_Int();
        player.nMapSvrID = prt.ReadC_BYTE();
        player.nMapID = prt.ReadC_Int();
        player.szName = ReadName(prt);
        player.GuildName = ReadName(prt);
        (first.Rank, second.Rank) = (prt.ReadC_Int(), prt.ReadC_Int());
        (first.Rank_Score, second.Rank_Score) = (prt.ReadC_Int(), prt.ReadC_Int());
        (first.Rank_OverScore, second.Rank_OverScore) = (prt.ReadC_Int(), prt.ReadC_Int());
        player.MasterCount = prt.ReadC_Int();
        player.bWeaponCanUse = prt.ReadC_BYTE() == 1;
        player.dwPlayerConfig = prt.ReadC_DWORD();
        player.dwPlayerState = prt.ReadC_DWORD();
        player.nQQVip = prt.ReadC_Int();
        player.szSocialUID = ReadText(prt);
    }

    private static void OnGetFriendReCommend(FlashResponseBase prt)
    {
        var player = ManagerFriend.Instance.AddReCommendList(prt.ReadC_DWORD());
        player.nHeroID = prt.ReadC_Int();
        player.nWeapon = prt.ReadC_Int();
        player.szName = ReadName(prt);
        player._Ranks.Rank1.Rank = prt.ReadC_Int();
        player._Ranks.Rank2.Rank = prt.ReadC_Int();
        player.bWeaponCanUse = prt.ReadC_BYTE() == 1;
        player.nQQVip = prt.ReadC_Int();
        if (!PanelManager.Instance.PanelIsActive("Panel_friend_Add"))
            return;
        ManagerFriend.Instance.FriendListDirty = true;
        Mark("Panel_friend_Add");
    }

    private static void OnRank(FlashResponseBase prt)
    {
        int ladder = prt.ReadC_BYTE();
        var id = prt.ReadC_DWORD();
        var place = prt.ReadC_Int() + 1;
        Place(id == PlayerGlobal.Instance.playerID ? PlayerGlobal.Instance._Ranks : ManagerFriend.Instance.GetMyFriendData(id)?._Ranks);
        Place(ManagerGuild.Instance.MemberList.Find(member => member.dwPlayerID == id)?._Ranks);
        Mark(ProfilePanel, "Panel_guild");

        void Place(PlayerRanks? ranks)
        {
            if (ranks is not null && ladder is 1 or 2)
                (ladder == 1 ? ranks.Rank1 : ranks.Rank2).Ranking = place;
        }
    }

    private static void OnRankRange(FlashResponseBase prt)
    {
        var type = (ManagerRank.RankType)prt.ReadC_BYTE();
        if (type != ManagerRank.RankType.TopRank2v2 && ManagerRank.Instance.GetRankList(type) is { } list)
        {
            list.Clear();
            for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
                list.Add(ReadRanked(prt));
        }
        Mark(ProfilePanel);
    }

    private static SinglePlayer ReadRanked(FlashResponseBase prt)
    {
        var player = new SinglePlayer();
        player.MyRank.Ranking = prt.ReadC_Int() + 1;
        player.dwPlayerID = prt.ReadC_DWORD();
        player.szName = ReadName(prt);
        player.nHeroID = prt.ReadC_Int();
        player.MyRank.Rank = prt.ReadC_BYTE();
        player.MyRank.Rank_Score = prt.ReadC_Int();
        player.MyRank.Rank_OverScore = prt.ReadC_Int();
        player.RankWin = prt.ReadC_Int();
        player.MasterCount = prt.ReadC_Int();
        player.nRankPast = prt.ReadC_Int();
        player.nQQVip = prt.ReadC_Int();
        player.szSocialUID = ReadText(prt);
        player.GuildName = ReadName(prt);
        return player;
    }

    private static void OnGetPlayerInfo(FlashResponseBase prt)
    {
        var id = prt.ReadC_DWORD();
        if (ListAskedAbout().FirstOrDefault(listed => listed.dwPlayerID == id) is not { } player)
            return;
        ReadProfile(prt, player);
        Mark(ProfilePanel, "Panel_guild");
    }

    private static IEnumerable<SinglePlayer> ListAskedAbout() => ManagerRank.Instance.InfoType switch
    {
        ManagerRank.PlayerInfoType.Rank => ManagerRank.Instance.TopRank1v1list,
        ManagerRank.PlayerInfoType.Friend => ManagerFriend.Instance.FriendList,
        ManagerRank.PlayerInfoType.Invite => ManagerFriend.Instance.InvitefriendList,
        ManagerRank.PlayerInfoType.ReCommend => ManagerFriend.Instance.ReCommendList,
        ManagerRank.PlayerInfoType.guild => ManagerGuild.Instance.MemberList,
        ManagerRank.PlayerInfoType.guildSearch => ManagerGuild.Instance.SearchMemberList,
        _ => [],
    };

    private static void ReadProfile(FlashResponseBase prt, SinglePlayer player)
    {
        var ranks = player._Ranks;
        player.fullData = true;
        (player.FreeWin, player.FreeKillHero, player.FreeKillMinion) = ReadDeeds();
        ReadScores(ranks.RankSeasonHigh, ranks.RankLifeHigh, ranks.Rank1);
        (player.RankWin, player.RankKillHero, player.RankKillMinion) = ReadDeeds();
        (player.MasterCount, player.nRankPast) = (prt.ReadC_Int(), prt.ReadC_Int());
        ReadScores(ranks.Rank2SeasonHigh, ranks.Rank2LifeHigh, ranks.Rank2);
        (player.Rank2Win, player.Rank2KillHero, player.Rank2KillMinion) = ReadDeeds();
        (player.MasterCount2, player.nRankPast2) = (prt.ReadC_Int(), prt.ReadC_Int());
        // A rest that is shorter than a number is never used up.
        for (var left = prt.ReadC_Int(); left > 0 && prt.Left >= sizeof(int); left--)
            player.TopHeroList.Add(new SinglePlayer.TopHero(prt.ReadC_Int(), prt.ReadC_Int()));
        player.HeroFreeRank = prt.ReadC_Int();

        (int, int, int) ReadDeeds() => (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());

        void ReadScores(PlayerRank season, PlayerRank life, PlayerRank now) =>
            (season.Rank_Score, life.Rank_Score, now.Rank_Score, now.Rank_OverScore) = (prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());
    }

    private static void OnGetMailList(FlashResponseBase prt)
    {
        var mails = ManagerMail.Instance;
        for (var left = prt.ReadC_Int(); left > 0 && prt.Left >= sizeof(int); left--)
        {
            var id = prt.ReadC_Int();
            if (mails.GetItem(id) is not { } mail)
                mails.AddItem(mail = new SingleMail(id));
            mail.From = prt.ReadC_DWORD();
            mail.Title = ReadText(prt);
            prt.ReadC_DWORD();
            mail.SendDate = prt.ReadC_DWORD();
            mail.DeadTime = prt.ReadC_Int();
            if (mail.DeadTime > 0)
                mail.timecost.Start(mail.DeadTime);
            mail.RewardType = prt.ReadC_BYTE();
            mail.RewardNo = prt.ReadC_DWORD();
            mail.RewardCount = prt.ReadC_DWORD();
            Mark("Panel_mail");
            MarkBadges();
        }
    }

    /// <summary>A friend's line, or the server's copy of one's own.</summary>
    private static void OnFriendChat(uint playerID, FlashResponseBase prt)
    {
        var isMine = playerID == PlayerGlobal.Instance.playerID;
        var partner = isMine ? prt.ReadC_DWORD() : playerID;
        var line = new SingleChat
        {
            type = isMine ? SingleChat.ChatType.Mine : SingleChat.ChatType.Other,
            dTime = VynGlobal.ServerTimeToLocalTime(prt.ReadC_LONGLONG()),
            content = ReadText(prt),
        };
        ManagerFriend.Instance.AddChat(partner, line);
        if (SceneController.Instance.CurScene is not { SceneName: "lobby" } lobby)
        {
            if (!isMine)
                ManagerFriend.Instance.PutOff(partner, line);
            return;
        }
        // The player's own line opens no conversation: it may have been closed since the line was sent.
        if (!isMine && ManagerFriend.Instance.GetMyFriendData(partner) is { } friend)
            lobby.ShowPanel("Panel_chat", new ShowChatParam { p = friend, newDia = line });
        else
            Mark("Panel_chat");
    }

    private static void OnPlayerNotice(uint playerID, FlashResponseBase prt) => ManagerNotice.Instance.AddPlayerNotice(prt.ReadC_BYTE(), playerID, prt.ReadC_Int());

    private static void OnVoxTalk(FlashResponseBase prt)
    {
        if (VoxTalkRecorder.Instance is not null && new VoxTalkPacketMessage() is var message && message.Deserialize(prt))
            VoxTalkNetworkProxy.OnClientPacketReceived(message);
    }

    private static void OnFriendVoxTalk(uint playerID, FlashResponseBase prt)
    {
        if (playerID != PlayerGlobal.Instance.playerID)
            OnVoxTalk(prt);
    }
}
