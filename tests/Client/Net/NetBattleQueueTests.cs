using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Net;

public sealed class NetBattleQueueTests : IDisposable
{
    private const uint Me = 1000;
    private const uint Other = 2000;

    private readonly ConnectedClient _client = new();
    private readonly Battle _battle = new();

    public NetBattleQueueTests()
    {
        NetBattleQueue.Battle = _battle;
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1;
    }

    private static NetBattleQueue Relay => NetBattleQueue.Instance;

    public void Dispose() => _client.Dispose();

    [Fact]
    public void Against_the_computer_a_pass_returns_at_once()
    {
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_HERO_ADVENTURE;
        Relay.AddSendQueue(Pass(ProtocolFight.FIGHT_PASS_MOVE, 1));
        Relay.AddServerQueue(Pass(ProtocolFight.FIGHT_PASS_AI_THINK, 2));
        Relay.AddSendQueue(Pass(ProtocolFight.FIGHT_PASS_MOVE, 3));
        Assert.True(Relay.isSending);
        _client.Rest();
        Assert.Equal(["4 of 1000: 1", "3 of 0: 2", "4 of 1000: 3"], _battle.Seen);
        Assert.False(Relay.isSending || Relay.isRunning);
        Assert.Equal(3u, Relay.TotalSerial);
        Assert.Equal(3, ManagerReplay.Instance.ReplayLog.Count);
    }

    [Fact]
    public void A_pass_of_a_battle_that_was_just_left_holds_up_no_later_one()
    {
        _battle.hasPlayers = false;
        Relay.AddSendQueue(Pass(ProtocolFight.FIGHT_PASS_HERO_SET, 1));
        Assert.False(Relay.isSending);
    }

    /// <summary>The first match was called off before this client had built it.</summary>
    [Fact]
    public void What_came_too_early_for_one_match_is_no_part_of_the_next()
    {
        _battle.hasPlayers = false;
        foreach (var pass in new byte[] { 1, 2 })
        {
            ManagerMatch.Instance.SwitchMapState(ManagerMatch.MAP_STATE_READY);
            Arrive(Other, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, pass);
        }
        _battle.hasPlayers = true;
        _client.Rest();
        Assert.Equal(["4 of 2000: 2"], _battle.Seen);
    }

    [Fact]
    public void A_pass_waits_for_its_turn_and_holds_back_what_follows()
    {
        _battle.CurSyncTurnNumber = 10;
        Arrive(Other, 1, 11, ProtocolFight.FIGHT_PASS_MOVE, 1);
        Arrive(Me, 1, 10, ProtocolFight.FIGHT_PASS_MOVE, 2);
        Arrive(Other, 2, 11, ProtocolFight.FIGHT_PASS_MOVE, 3);
        _client.Rest();
        Assert.Empty(_battle.Seen);
        // What begins the turn may have set something moving: that ends first.
        _battle.CurSyncTurnNumber = 11;
        _battle.isReadyForRecv = false;
        _client.Rest();
        Assert.Empty(_battle.Seen);
        _battle.isReadyForRecv = true;
        _client.Rest();
        // The second came too late for its turn: it counts, but does nothing.
        Assert.Equal(["4 of 2000: 1", "4 of 2000: 3"], _battle.Seen);
        Assert.Equal(3u, Relay.TotalSerial);
    }

    [Fact]
    public void Repeated_skipped_and_foreign_passes_are_refused()
    {
        Arrive(Other, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 1);
        Arrive(Other, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 2);
        Arrive(Other, 3, 8, ProtocolFight.FIGHT_PASS_MOVE, 3);
        Arrive(77, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 4);
        Arrive(0, 2, 8, ProtocolFight.FIGHT_PASS_AI_THINK, 5);
        Arrive(Other, 2, 8, ProtocolFight.FIGHT_PASS_AI_THINK, 6);
        Arrive(Other, 3, 8, ProtocolFight.FIGHT_PASS_MOVE, 7);
        _client.Rest();
        Assert.Equal(["4 of 2000: 1", "4 of 2000: 7"], _battle.Seen);
        Assert.Equal(3u, Relay.TotalSerial);
    }

    [Fact]
    public void Passes_of_a_faster_client_wait_until_the_battle_is_built()
    {
        _battle.hasPlayers = false;
        // Of a battle that was watched, and left a moment ago.
        Arrive(Other, 7, 8, ProtocolFight.FIGHT_PASS_MOVE, 7);
        ManagerMatch.Instance.MapState = ManagerMatch.MAP_STATE_READY;
        Arrive(Other, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 1);
        _client.Rest();
        _battle.hasPlayers = true;
        Arrive(Other, 2, 8, ProtocolFight.FIGHT_PASS_MOVE, 2);
        _client.Rest();
        Assert.Equal(["4 of 2000: 1", "4 of 2000: 2"], _battle.Seen);
    }

    [Fact]
    public void Late_reports_count_in_the_order_in_which_they_came()
    {
        Arrive(Other, 1, 9, ProtocolFight.FIGHT_PASS_MOVE, 1);
        Arrive(Other, 2, 17, ProtocolFight.FIGHT_PASS_MOVE, 2);
        Arrive(Other, 3, 9, ProtocolFight.FIGHT_PASS_SWITCH, 9, 0, 5, 0, 6, 0, 0, 0);
        Arrive(Me, 1, 9, ProtocolFight.FIGHT_PASS_SWITCH, 9, 0, 2, 0, 5, 0, 0, 0);
        _client.Rest();
        // Only its own report lets this client come to where the others are.
        Assert.Equal(["4 of 2000: 1", "1000 at 9 drew 5"], _battle.Seen);
        Assert.Equal([0, 0], _battle.Players.Values.Select(static player => player.syncState & 1));
        _battle.CurSyncTurnNumber = 17;
        _client.Rest();
        Assert.Equal(["4 of 2000: 2", "2000 at 9 drew 6"], _battle.Seen[2..]);
        Assert.Equal([0, 1], _battle.Players.Values.Select(static player => player.syncState & 1));
        Arrive(Other, 4, 16, ProtocolFight.FIGHT_PASS_SWITCH, 16, 0, 0, 0, 6, 0, 0, 0);
        _client.Rest();
        Assert.Equal("2000 at 16 drew 0", _battle.Seen[^1]);
    }

    [Theory]
    [InlineData(Other)]
    [InlineData(Me)]
    public void Who_gives_up_from_behind_is_heard(uint player)
    {
        Arrive(Other, 1, 9, ProtocolFight.FIGHT_PASS_MOVE, 1);
        Arrive(player, player == Me ? 1 : 2, 8, ProtocolFight.FIGHT_PASS_SURRENDER, 2);
        _client.Rest();
        Assert.Equal([$"5 of {player}: 2", "4 of 2000: 1"], _battle.Seen.OrderDescending());
        Assert.Equal(2, ManagerReplay.Instance.ReplayLog.Count);
    }

    [Fact]
    public void In_a_match_one_pass_is_under_way_and_is_repeated_until_it_returns()
    {
        _battle.CurSyncTurnNumber = 0x0102;
        _client.Connect();
        _client.Net.ProcessReceive();
        Relay.AddSendQueue(Pass(ProtocolFight.FIGHT_PASS_MOVE, 7));
        Relay.AddSendQueue(Pass(ProtocolFight.FIGHT_PASS_MOVE, 8));
        byte[] first = [13, 0, 1, 0, 2, 1, 4, 0, 7];
        Assert.Equal(first, _client.NextMessage());
        _client.Rest();
        Assert.Null(_client.Server.TakeMessage());
        _client.Step(5.1);
        Assert.Equal(first, _client.NextMessage());

        Relay.AddRecvQueue(Returned(Me, 1, 0x0102, 4, 7));
        Assert.Equal([13, 0, 2, 0, 2, 1, 4, 0, 8], _client.NextMessage());
        Assert.True(Relay.isSending);
        Relay.AddRecvQueue(Returned(Me, 2, 0x0102, 4, 8));
        _client.Until(() => !Relay.isSending);
        Assert.Equal(["4 of 1000: 7", "4 of 1000: 8"], _battle.Seen);
    }

    [Fact]
    public void After_a_level_reset_all_numbers_begin_anew_and_no_replay_is_kept()
    {
        Arrive(Other, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 1);
        Relay.ResetQueue();
        _battle.Players[Other].syncSerial = 1;
        Arrive(Other, 1, 0, ProtocolFight.FIGHT_PASS_MOVE, 2);
        _client.Rest();
        Assert.Equal(["4 of 2000: 2"], _battle.Seen);
        Relay.SaveReplayLog();
        Assert.Null(ManagerReplay.Instance.ReplayData);
    }

    [Fact]
    public void A_recorded_battle_plays_again_in_its_order()
    {
        var match = ManagerMatch.Instance;
        match.PlayerList.Add(new MatchPlayer { PlayerID = Me, PlayerName = "Ada", TeamID = 1, HeroID = { [1] = 7 } });
        match.PlayerList.Add(new MatchPlayer { TeamID = 2 });
        GameGlobal.Instance.RandSeed = -5;
        Arrive(Me, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 1);
        Arrive(Other, 1, 8, ProtocolFight.FIGHT_PASS_MOVE, 2);
        Relay.SaveReplayLog();
        var data = ManagerReplay.Instance.ReplayData!;

        for (var cut = 0; cut < data.Length; cut++)
        {
            ManagerReplay.Instance.ReplayData = data[..cut];
            match.FightType = -1;
            if (!Relay.LoadReplayLog())
                Assert.Equal(-1, match.FightType);
        }
        var impossible = ReplayBlob.Unpack(data)!;
        impossible.AInum = -5;
        ManagerReplay.Instance.ReplayData = impossible.Pack();
        Assert.False(Relay.LoadReplayLog());

        ManagerReplay.Instance.ReplayData = data;
        GameGlobal.Instance.RandSeed = 0;
        Assert.True(Relay.LoadReplayLog());
        Assert.Equal(-5, GameGlobal.Instance.RandSeed);
        Assert.Equal([0, 7], Assert.Single(match.PlayerList).HeroID);
        NetBattleQueue.Untouch();
        _battle.isNotMainPlayer = true;
        _battle.Seen.Clear();
        Relay.ProcessBattleLog();
        _client.Rest();
        Assert.Equal(["4 of 1000: 1", "pause 0.25", "4 of 2000: 2", "pause 0.25"], _battle.Seen);
    }

    [Theory]
    [InlineData(ProtocolFight.FIGHT_PASS_MOVE, PassCase.None, PassFate.InTurn, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_MOVE, PassCase.Own | PassCase.Undecided, PassFate.InTurn, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_MOVE, PassCase.Late, PassFate.Refuse, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_HERO_SET, PassCase.Own | PassCase.Late | PassCase.Undecided, PassFate.Refuse, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_SWITCH, PassCase.Own, PassFate.InTurn, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_SWITCH, PassCase.Own | PassCase.Late, PassFate.Late, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_SWITCH, PassCase.Late | PassCase.Undecided, PassFate.Late, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_SURRENDER, PassCase.Own | PassCase.Undecided, PassFate.InTurn, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_SURRENDER, PassCase.Own | PassCase.Late, PassFate.Late, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_SURRENDER, PassCase.Late, PassFate.InTurn, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Own | PassCase.Undecided, PassFate.Now, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Own | PassCase.Undecided | PassCase.Late, PassFate.Now, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Own | PassCase.Late, PassFate.InTurn, true)]
    [InlineData(ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Late, PassFate.Refuse, false)]
    [InlineData(ProtocolFight.FIGHT_PASS_BATTLE_END, PassCase.Undecided, PassFate.InTurn, true)]
    public void Type_and_place_decide_what_becomes_of_a_pass(uint type, PassCase known, PassFate fate, bool isRecorded)
    {
        Assert.Equal(fate, ArrivalRules.FateOf(type, known));
        Assert.Equal(isRecorded, ArrivalRules.IsRecorded(type, fate));
    }

    private static FlashBaseRequest Pass(uint type, params byte[] body)
    {
        var cmd = Relay.MakeFightPassRequest(type);
        cmd.Write(body);
        return cmd;
    }

    private static void Arrive(uint sender, int serial, int turn, uint type, params byte[] body) =>
        Relay.AddRecvQueue(Returned(sender, serial, turn, type, body));

    private static FlashResponseBase Returned(uint sender, int serial, int turn, uint type, params byte[] body)
    {
        var message = new FlashBaseRequest(Protocol.PRT_FIGHT_PASS);
        message.WriteUInt32(sender);
        message.WriteUInt16(serial);
        message.WriteUInt16(turn);
        message.WriteUInt16((int)type);
        message.Write(body);
        return new FlashResponseBase(message.GetBuffer(out var length), length);
    }

    private sealed class Battle : IRelayBattle
    {
        public readonly Dictionary<uint, Player> Players = new() { [Me] = new Player(), [Other] = new Player() };
        public readonly List<string> Seen = [];

        public bool hasPlayers { get; set; } = true;

        public bool isRunning => true;

        public bool isNotMainPlayer { get; set; }

        public bool isReadyForRecv { get; set; } = true;

        public bool isResulted => false;

        public int CurSyncTurnNumber { get; set; } = 9;

        public uint MyPlayerID => Me;

        public bool MayAct(uint playerID, int turn) => true;

        public IRelayPlayer? GetPlayer(uint playerID) => Players.GetValueOrDefault(playerID);

        public void ReceivePlayerSyncTurn(uint playerID, int turn, int draw) => Seen.Add($"{playerID} at {turn} drew {draw}");

        public void ReceiveChat(uint playerID, int stringID, int objID) => Seen.Add($"{playerID} says {stringID}");

        public void ReceivePingSpot(uint playerID, int stringID, int objID, int x, int y) => Seen.Add($"{playerID} points at {x},{y}");

        public void RegisterReaders(NetBattleQueue relay)
        {
            foreach (var type in new[] { ProtocolFight.FIGHT_PASS_MOVE, ProtocolFight.FIGHT_PASS_AI_THINK, ProtocolFight.FIGHT_PASS_SURRENDER, ProtocolFight.FIGHT_PASS_BATTLE_END })
                relay.SetNetFPCallbackFunc(type, (player, prt) => Seen.Add($"{type} of {player}: {prt.ReadC_BYTE()}"));
        }

        public IEnumerator WaitForBattleTime(float seconds)
        {
            Seen.Add(Log.Format("pause {0}", seconds));
            yield return null;
        }
    }

    private sealed class Player : IRelayPlayer
    {
        public int syncSerial { get; set; } = 1;

        public int syncState { get; set; } = 2;
    }
}
