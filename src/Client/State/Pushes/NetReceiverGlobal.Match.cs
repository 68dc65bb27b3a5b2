using System.Globalization;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

// Rooms, matches and replays, and what players send each other.
public sealed partial class NetReceiverGlobal
{
    private const float InvitationTime = 60;
    private const int BrokenOffNote = 13;

    private void initMatch()
    {
        SetNetCallbackFunc(Protocol.PRT_BATTLE_RESET, static _ => ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_NONE));
        SetNetCallbackFunc(Protocol.PRT_BATTLE_DOWNLOAD_LOG, OnBattleDownloadLog);
        SetNetCallbackFunc(Protocol.PRT_MATCH_REJECT, OnRejectInvite);
        SetNetCallbackFunc(Protocol.PRT_MATCH_CANCEL, static prt => ManagerMatch.Instance.CancelInvite(prt.ReadC_DWORD()));
        SetNetCallbackFunc(Protocol.PRT_MATCH_INVITE, OnMatchInvite);
        SetNetCallbackFunc(Protocol.PRT_MATCH_ACTIVITY, OnMatchActivity);
        SetNetCallbackFunc(Protocol.PRT_BATTLE_JOIN, OnBattleJoin);
        SetNetCallbackFunc(Protocol.PRT_BATTLE_LEAVE, OnBattleLeave);
        SetNetCallbackFunc(Protocol.PRT_REPLAY, OnReplay);
        SetNetCallbackFunc(Protocol.PRT_MASTER_FIGHT, OnMasterFight);
        SetNetCallbackFunc(Protocol.PRT_MFIGHT_VIEWS, OnMFightViews);
    }

    private void initPasses()
    {
        SetNetPassCallbackFunc(Protocol.PASS_TYPE_BATTLE_CHAT, OnBattleChat);
        SetNetPassCallbackFunc(Protocol.PASS_TYPE_BATTLE_PINGSPOT, OnBattlePingSpot);
        SetNetPassCallbackFunc(Protocol.PASS_TYPE_LOADING_PROGRESS, OnBattleLoading);
    }

    private static void OnRejectInvite(FlashResponseBase prt)
    {
        const int refused = 55;
        SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(refused), -1);
    }

    private static void OnMatchInvite(FlashResponseBase prt)
    {
        if (ManagerMatch.Instance.isMapStateBattle)
            return;
        var invite = new SingleInvite
        {
            FightType = prt.ReadC_BYTE(),
            StageID = prt.ReadC_Int(),
            PlayerID = prt.ReadC_DWORD(),
            PlayerName = ReadName(prt),
            HeroID = prt.ReadC_Int(),
            Rank = prt.ReadC_BYTE(),
            Score = prt.ReadC_Int(),
        };
        invite.timer.Start(InvitationTime);
        ManagerMatch.Instance.AddInvite(invite);
    }

    private static void OnMatchActivity(FlashResponseBase prt)
    {
        const int room = 1;
        const int mapState = 2;
        var match = ManagerMatch.Instance;
        Room? news = null;
        ReadParts(prt, (kind, _) =>
        {
            if (kind == room)
                news = ReadRoom(prt);
            if (kind != mapState)
                return;
            ReadMapState(prt, match, news);
            news = null;
        });
        Fill(match, news);
    }

    private static Room ReadRoom(FlashResponseBase prt)
    {
        int size = prt.ReadC_BYTE();
        var players = new List<MatchPlayer>();
        for (int left = prt.ReadC_BYTE(); left > 0 && prt.Left > 0; left--)
            players.Add(ReadPlayer(prt));
        return new Room(size, players);
    }

    private static void Fill(ManagerMatch match, Room? news)
    {
        if (news is not var (size, players))
            return;
        match.PresenceNews++;
        match.MaxPlayerNum = size;
        match.PlayerList.Clear();
        match.PlayerList.AddRange(players);
        var me = match.isViewMode && match.ViewID >= 0 ? (uint)match.ViewID : PlayerGlobal.Instance.playerID;
        match.Self = players.Find(player => player.PlayerID == me);
        ManagerMatch.Pages?.OnMembers();
    }

    private static MatchPlayer ReadPlayer(FlashResponseBase prt)
    {
        var player = new MatchPlayer { PlayerID = prt.ReadC_DWORD(), PlayerName = ReadName(prt), GuildName = ReadName(prt) };
        for (var slot = 0; slot < MatchPlayer.HeroSlots; slot++)
        {
            player.HeroID[slot] = prt.ReadC_WORD();
            player.SkinIndex[slot] = prt.ReadC_BYTE();
        }
        player.isLock = prt.ReadC_BYTE() > 0;
        player.TeamID = prt.ReadC_BYTE();
        player.Rank = prt.ReadC_BYTE();
        player.Score = prt.ReadC_Int();
        player.OverScore = prt.ReadC_Int();
        player.BlueVip = prt.ReadC_Int();
        player.isYearVip = prt.ReadC_BYTE() > 0;
        player.isSuperVip = prt.ReadC_BYTE() > 0;
        player.MasterCount = prt.ReadC_Int();
        return player;
    }

    private static void ReadMapState(FlashResponseBase prt, ManagerMatch match, Room? news)
    {
        int state = prt.ReadC_BYTE();
        // The player has just stopped watching, and is free.
        if (state == ManagerMatch.MAP_STATE_DONE && !match.isMapStateBattle)
            return;
        if (state == ManagerMatch.MAP_STATE_READY)
        {
            var setUp = ReadSetUp(prt, match.GetAITeam(news?.Players));
            // After a cut link it is told again. The client has come further since then: its heroes may stand and be equipped.
            if (match.isMapStateReady && setUp.Name == GameGlobal.Instance.BattleName)
                return;
            Fill(match, news);
            SetUp(match, setUp);
        }
        else
        {
            Fill(match, news);
            if (state == ManagerMatch.MAP_STATE_LOOK)
                ReadSearch(prt);
        }
        match.SwitchMapState(state);
    }

    private static void ReadSearch(FlashResponseBase prt)
    {
        // Read also where no page wants it: more parts may follow.
        var milliseconds = prt.ReadC_Int();
        ManagerMatch.Pages?.OnSearch(milliseconds);
    }

    /// <summary>The computer's players follow where some play, unless they are known already.</summary>
    private static BattleSetUp ReadSetUp(FlashResponseBase prt, int knownTeam)
    {
        int teamMode = prt.ReadC_BYTE();
        var setUp = new BattleSetUp(teamMode, prt.ReadC_WORD(), prt.ReadC_Int(), ReadText(prt), null);
        return teamMode == 0 || knownTeam != 0
            ? setUp
            : setUp with { Computers = new Computers(prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int()) };
    }

    private static void SetUp(ManagerMatch match, BattleSetUp battle)
    {
        (GameGlobal.Instance.StageID, GameGlobal.Instance.RandSeed, GameGlobal.Instance.BattleName) = (battle.Stage, battle.Seed, battle.Name);
        // A recorded match names the computer's players by these, so none may be left from the match before.
        match.TeamMode = battle.TeamMode;
        match.AInum = match.AIid = match.AIscore = 0;
        if (battle.Computers is not { } computers)
            return;
        (match.AInum, match.AIid, match.AIscore) = (computers.Count, computers.Group, computers.Score);
        match.AddComputerPlayers();
    }

    private static void OnBattleJoin(FlashResponseBase prt)
    {
        int state = prt.ReadC_BYTE();
        var isNews = state != ManagerMatch.Instance.MapState;
        ManagerMatch.Instance.SwitchMapState(state);
        if (isNews)
            ManagerMatch.Pages?.OnJoined();
    }

    private static void OnBattleLeave(FlashResponseBase prt)
    {
        const int opponentGaveUp = 89;
        prt.ReadC_BYTE();
        int reason = prt.ReadC_BYTE();
        ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_NONE);
        switch (reason)
        {
            case ManagerMatch.LEAVE_BATTLE_RESET or ManagerMatch.LEAVE_BATTLE_NG or ManagerMatch.LEAVE_BATTLE_TIME_OUT or ManagerMatch.LEAVE_BATTLE_BREAK:
                SceneGlobal.ShowServernGameNote(BrokenOffNote);
                break;
            case ManagerMatch.LEAVE_BATTLE_SURRENDER:
                SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(opponentGaveUp));
                break;
        }
    }

    private static void OnBattleDownloadLog(FlashResponseBase prt)
    {
        ManagerReplay.Instance.ReplayData = prt.ReadC_Bin(prt.Left);
        GameGlobal.Instance.SwitchReplay();
    }

    private static void OnReplay(FlashResponseBase prt)
    {
        var replays = ManagerReplay.Instance;
        ReadParts(prt, (index, isRemoved) =>
        {
            if (isRemoved)
                replays.DelReplayData(index);
            else if (prt.ReadC_Bin(prt.ReadC_WORD()) is { } header)
                replays.SetReplayData(index, header);
        });
        replays.PersonalReplay.Sort(static (a, b) => b.Time.CompareTo(a.Time));
    }

    private static void OnMasterFight(FlashResponseBase prt)
    {
        var fights = new List<SingleReplay>();
        for (var left = prt.ReadC_Int(); left > 0 && prt.Left > 0; left--)
        {
            var fight = new SingleReplay { MasterIndex = prt.ReadC_Int(), ReplayID = ReadText(prt), Round = prt.ReadC_BYTE() };
            for (int players = prt.ReadC_BYTE(); players > 0 && prt.Left > 0; players--)
            {
                var player = new MatchPlayer { PlayerName = ReadName(prt), Rank = prt.ReadC_BYTE() };
                player.HeroID[0] = prt.ReadC_Int();
                player.SkinIndex[0] = prt.ReadC_BYTE();
                player.Ranking = prt.ReadC_Int();
                player.GuildName = ReadName(prt);
                player.MasterCount = prt.ReadC_Int();
                fight.AddPlayer(player);
            }
            fights.Add(fight);
        }
        ManagerReplay.Instance.MasterFight = [.. fights.OrderByDescending(static fight => TimeOf(fight.ReplayID))];
    }

    /// <summary>A replay's name begins with its date and time.</summary>
    private static long TimeOf(string replayID)
    {
        const int digits = 14;
        var time = replayID.AsSpan(0, Math.Min(digits, replayID.Length));
        return long.TryParse(time, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    private static void OnMFightViews(FlashResponseBase prt)
    {
        var fights = ManagerReplay.Instance.MasterFight;
        if (fights.Count == 0)
            return;
        // A rest that is shorter than a number is never used up.
        for (var left = prt.ReadC_Int() / 2; left > 0 && prt.Left >= sizeof(int); left--)
        {
            var index = prt.ReadC_Int();
            var views = prt.ReadC_Int();
            if (fights.Find(fight => fight.MasterIndex == index) is { } fight)
                fight.Views = views;
        }
    }

    private static void OnBattleChat(uint playerID, FlashResponseBase prt)
    {
        if (NetBattleQueue.Battle is { isRunning: true, isNotMainPlayer: false } battle)
            battle.ReceiveChat(playerID, prt.ReadC_Int(), prt.ReadC_Int());
    }

    private static void OnBattlePingSpot(uint playerID, FlashResponseBase prt)
    {
        if (NetBattleQueue.Battle is { isRunning: true, isNotMainPlayer: false } battle)
            battle.ReceivePingSpot(playerID, prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_Int());
    }

    private static void OnBattleLoading(uint playerID, FlashResponseBase prt)
    {
        if (ManagerMatch.Instance.GetPlayerByID(playerID) is not { } player)
            return;
        // The server repeats 100 % only when the player's connection was cut and is back.
        if (player.Loading >= 100)
            ManagerMatch.Instance.PresenceNews++;
        player.Loading = prt.ReadC_BYTE();
    }

    private sealed record Room(int Size, List<MatchPlayer> Players);

    private sealed record BattleSetUp(int TeamMode, int Stage, int Seed, string Name, Computers? Computers);

    /// <summary>The computer's players: how many, from which group, how strong.</summary>
    private sealed record Computers(int Count, int Group, int Score);
}
