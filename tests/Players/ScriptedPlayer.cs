using System.Collections;
using System.Security.Cryptography;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server.Messages;

namespace Runemarch.Tests.Players;

/// <summary>Plays a match through the real relay, but its battle is a script: what each command does is written down instead.</summary>
public sealed class ScriptedPlayer : OnlinePlayer, IRelayBattle
{
    private const int End = 0xFFFF;

    private readonly Dictionary<uint, Participant> _participants = [];
    private readonly IncrementalHash _order = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);

    public ScriptedPlayer(string address, int port, string account)
        : base(address, port, account)
    {
        using var scope = Host.Enter();
        NetBattleQueue.Battle = this;
    }

    public int HalfTurns { get; init; } = 6;

    /// <summary>Stops after the first half-turns until it is taken back.</summary>
    public bool IsHeld { get; set; }

    public int Commands { get; private set; }

    /// <summary>One digest over everything that happened in the match, in its order.</summary>
    public string Order => Convert.ToHexString(_order.GetCurrentHash())[..16];

    public bool hasPlayers => _participants.Count > 0;

    public bool isRunning { get; private set; }

    public bool isNotMainPlayer => Watched != 0;

    public bool isReadyForRecv => true;

    public bool isResulted => CurSyncTurnNumber == End;

    public int CurSyncTurnNumber { get; private set; }

    public uint MyPlayerID => Id;

    public bool MayAct(uint playerID, int turn) => true;

    public IRelayPlayer? GetPlayer(uint playerID) => _participants.GetValueOrDefault(playerID);

    public void ReceivePlayerSyncTurn(uint playerID, int turn, int draw)
    {
        Note(playerID, ProtocolFight.FIGHT_PASS_SWITCH, turn);
        if (_participants.TryGetValue(playerID, out var player))
            player.SyncTurn = Math.Max(player.SyncTurn, turn);
    }

    public void ReceiveChat(uint playerID, int stringID, int objID)
    {
    }

    public void ReceivePingSpot(uint playerID, int stringID, int objID, int x, int y)
    {
    }

    public void RegisterReaders(NetBattleQueue relay)
    {
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_HERO_SET, (player, prt) =>
        {
            Note(player, ProtocolFight.FIGHT_PASS_HERO_SET, prt.ReadC_WORD());
            _participants[player].HasHero = true;
        });
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_MOVE, (player, prt) => Note(player, ProtocolFight.FIGHT_PASS_MOVE, prt.ReadC_Int()));
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_BATTLE_END, (player, prt) => Note(player, ProtocolFight.FIGHT_PASS_BATTLE_END, prt.ReadC_BYTE()));
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_PLAYER_STATE, (_, prt) =>
        {
            // The server has ended somebody's half-turn: nobody waits for that player until the next.
            var player = prt.ReadC_DWORD();
            Note(0, ProtocolFight.FIGHT_PASS_PLAYER_STATE, (int)player);
            if (_participants.TryGetValue(player, out var late))
                late.SyncTurn = Math.Max(late.SyncTurn, CurSyncTurnNumber / 8 * 8 + 4);
        });
    }

    public IEnumerator WaitForBattleTime(float seconds) => PyxCoroutine.Empty;

    protected override IEnumerator Play() => Watched != 0 ? Watch() : Fight();

    private IEnumerator Fight()
    {
        var match = ManagerMatch.Instance;
        yield return FindMatch(ManagerMatch.FIGHT_RANK_1V1);
        EnterMatch();
        NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_BATTLE_LOADING, 100);
        yield return Send(ProtocolFight.FIGHT_PASS_HERO_SET, pass => pass.U16((int)Id).U8(0).U8(0).I32(0).I32(0).U8(0));
        // A battle begins when all heroes are there.
        while (!_participants.Values.All(static player => player.HasHero))
            yield return null;

        for (var halfTurn = 1; halfTurn <= HalfTurns; halfTurn++)
        {
            while (IsHeld && halfTurn > 2)
                yield return null;
            CurSyncTurnNumber = halfTurn * 8 + 1;
            yield return Send(ProtocolFight.FIGHT_PASS_SWITCH, pass => pass.U16(CurSyncTurnNumber).U16(7).I32(halfTurn).U16(0));
            yield return WaitForAll();
            for (var move = 0; move < 3 && match.Self!.TeamID % 2 == halfTurn % 2; move++)
            {
                CurSyncTurnNumber = halfTurn * 8 + 2;
                var step = move;
                yield return Send(ProtocolFight.FIGHT_PASS_MOVE, pass => pass.U16((int)Id).U8(1).U8(step).U8(1));
            }
            for (var sync = 2; sync <= 3; sync++)
            {
                CurSyncTurnNumber = halfTurn * 8 + sync;
                yield return Send(ProtocolFight.FIGHT_PASS_SWITCH, pass => pass.U16(CurSyncTurnNumber).U16(0));
                yield return WaitForAll();
            }
        }
        CurSyncTurnNumber = End;
        yield return Send(ProtocolFight.FIGHT_PASS_BATTLE_END, pass => pass.U8(1).U8(match.Self!.TeamID));

        var end = new FlashAsyncRequest(Protocol.CMD_PVP_BATTLE_END);
        end.I32(GameGlobal.Instance.StageID).I32(2).I32(0).I32(0);
        yield return end;
    }

    private IEnumerator Watch()
    {
        yield return WatchMatch();
        EnterMatch();
        // A spectator's battle follows the commands, it never holds them back.
        CurSyncTurnNumber = End;
        while (ManagerMatch.Instance.MapState != ManagerMatch.MAP_STATE_DONE)
            yield return null;
    }

    private void EnterMatch()
    {
        foreach (var player in ManagerMatch.Instance.GetPlayers())
            _participants[player.PlayerID] = new Participant();
        isRunning = true;
    }

    /// <summary>Gives a command and waits until it has come back.</summary>
    private static IEnumerator Send(uint type, Action<FlashBaseRequest> write)
    {
        var relay = NetBattleQueue.Instance;
        var pass = relay.MakeFightPassRequest(type);
        write(pass);
        relay.AddSendQueue(pass);
        while (relay.isSending)
            yield return null;
    }

    private IEnumerator WaitForAll()
    {
        while (_participants.Values.Any(player => player.SyncTurn < CurSyncTurnNumber))
            yield return null;
    }

    private void Note(uint player, uint type, int value)
    {
        Commands++;
        _order.AppendData(BitConverter.GetBytes(player));
        _order.AppendData(BitConverter.GetBytes(type));
        _order.AppendData(BitConverter.GetBytes(value));
    }

    private sealed class Participant : IRelayPlayer
    {
        public int syncSerial { get; set; } = 1;

        public int syncState { get; set; } = 2;

        public bool HasHero { get; set; }

        public int SyncTurn { get; set; }
    }
}
