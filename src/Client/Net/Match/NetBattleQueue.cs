using System.Buffers.Binary;
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

public delegate void FightPassCallbackFunc(uint playerID, FlashResponseBase prt);

/// <summary>
/// Where the commands of a battle leave and come back. A command takes effect only when it returns: from the server in a
/// match, at once in a battle against the computer. All clients so do the same things in the same order.
/// </summary>
public sealed partial class NetBattleQueue : SingletonBase<NetBattleQueue>
{
    private const int SerialAt = 2;
    private const int SyncTurnAt = 4;
    private const uint ServerID = 0;
    private const float ResendAfter = 5;
    private const int Resulted = 0xFFFF;

    private const int RopeBurnByServer = 1;
    private const int RopeBurnByClient = 2;

    private static readonly WorldValue<IRelayBattle?> _battle = new();
    private static readonly WorldValue<IRelayWire> _wire = new(static () => new ServerWire());

    private readonly PyxCoroutineExecuter _executer = new();
    private readonly HandlerTable<FightPassCallbackFunc> _receiveFPFunction = new();
    private readonly Queue<FlashResponseBase> _early = new();
    private readonly PyxCoroutine _sendWorker;
    private readonly PyxCoroutine _recvWorker;
    private uint _requestSerial;
    private uint _responseSerial;
    private uint _serverSerial = 1;
    private uint _totalSerial;
    private int _lastSyncTurn = -1;

    /// <summary>Turn of the pass that is next.</summary>
    private int _headTurn;

    public NetBattleQueue()
    {
        _sendWorker = _executer.NewParalleledTask();
        _recvWorker = _executer.NewParalleledTask();
    }

    /// <summary>Outlives the relay, which is made anew for every battle.</summary>
    public static IRelayBattle? Battle
    {
        get => _battle.Value;
        set => _battle.Value = value;
    }

    /// <summary>Outlives the relay too.</summary>
    public static IRelayWire Wire
    {
        get => _wire.Value;
        set => _wire.Value = value;
    }

    /// <summary>An own pass awaits its return: no new command until then.</summary>
    public bool isSending => _requestSerial != _responseSerial;

    public bool isRunning => !_sendWorker.isDone || !_recvWorker.isDone;

    /// <summary>Passes accepted so far. After a lost connection the server goes on behind them.</summary>
    public uint TotalSerial => _totalSerial;

    /// <summary>Head of a pass; the caller appends the body. Number and sync turn are filled in when it is queued.</summary>
    public FlashBaseRequest MakeFightPassRequest(uint type)
    {
        var cmd = new FlashBaseRequest(Protocol.CMD_FIGHT_PASS);
        cmd.WriteUInt16(0);
        cmd.WriteUInt16(0);
        cmd.WriteUInt16((int)type);
        return cmd;
    }

    /// <summary>Numbers, stamps and sends an own pass.</summary>
    public void AddSendQueue(FlashBaseRequest cmd)
    {
        // The battle has just been left, and the next one would wait for the pass to return.
        if (Battle is { hasPlayers: false })
            return;
        var sn = ++_requestSerial;
        Stamp(cmd, sn);
        if (ManagerMatch.Instance.isMultiPlayer)
            _sendWorker.AddOrderedTask(ProcessBattleSend(sn, cmd));
        else
            AddRecvQueue(MakeReturn(Battle?.MyPlayerID ?? 0, cmd));
    }

    /// <summary>Against the computer: a pass that the server would send in a match.</summary>
    public void AddServerQueue(FlashBaseRequest cmd)
    {
        if (!ManagerMatch.Instance.isSinglePlayer)
            return;
        Stamp(cmd, _serverSerial);
        AddRecvQueue(MakeReturn(ServerID, cmd));
    }

    /// <summary>
    /// Takes an arriving pass. One of a faster client may come before this client has built the battle; one of a battle that was just
    /// left belongs to none.
    /// </summary>
    public void AddRecvQueue(FlashResponseBase prt)
    {
        var isBuilt = _early.Count == 0 && Battle is { hasPlayers: true };
        if (!isBuilt && !ManagerMatch.Instance.isMapStateReady)
            return;
        // Players count by their numbers, which a watcher doesn't follow.
        if (Battle is { isNotMainPlayer: true })
            _totalSerial++;
        if (isBuilt)
            Accept(prt);
        else
            _early.Enqueue(prt);
    }

    /// <summary>Another match has been set up: what came too early for the last one isn't meant for it.</summary>
    public void ForgetEarly() => _early.Clear();

    private void Accept(FlashResponseBase prt)
    {
        var id = prt.ReadC_DWORD();
        var sn = prt.ReadC_WORD();
        int turn = prt.ReadC_WORD();
        uint type = prt.ReadC_WORD();
        var watching = Battle?.isNotMainPlayer ?? false;
        if (!watching && !CheckPlayerSN(id, sn))
            return;
        var isOwn = !watching && id == Battle?.MyPlayerID;
        // The server gives up for a player who stays away, with the next number. A command that had it too would never be heard.
        if (isOwn)
            _requestSerial = Math.Max(_requestSerial, sn);
        // Others hear of a farewell where they stand; who leaves does so where this client stands.
        if (isOwn && type == ProtocolFight.FIGHT_PASS_SURRENDER)
            turn = Math.Min(turn, Battle!.CurSyncTurnNumber);
        var fate = ArrivalRules.FateOf(type, CaseOf(id, turn, isOwn));
        Take(fate, id, sn, turn, type, prt, isOwn);
        // A faster client's end is no place in the battle: what others still send behind it isn't late.
        if (fate != PassFate.Now && turn != Resulted)
            _lastSyncTurn = Math.Max(_lastSyncTurn, turn);
        if (ArrivalRules.IsRecorded(type, fate))
            Record(type, prt);
    }

    private PassCase CaseOf(uint id, int turn, bool isOwn)
    {
        var known = isOwn ? PassCase.Own : PassCase.None;
        if (id != ServerID && turn < _lastSyncTurn)
            known |= PassCase.Late;
        if (Battle is { isResulted: false } && ManagerMatch.Instance.isMultiPlayer)
            known |= PassCase.Undecided;
        return known;
    }

    private void Take(PassFate fate, uint id, ushort sn, int turn, uint type, FlashResponseBase prt, bool isOwn)
    {
        switch (fate)
        {
            case PassFate.Now:
                OnSvrNetEvent(id, type, prt);
                _responseSerial = sn;
                break;
            case PassFate.InTurn:
                _recvWorker.AddOrderedTask(ProcessBattleRecv(id, sn, turn, type, prt));
                break;
            case PassFate.Late when isOwn:
                _executer.AddParalleledTask(ProcessOwnLate(id, sn, turn, type, prt));
                break;
            case PassFate.Late:
                _recvWorker.AddOrderedTask(ProcessLate(id, type, prt));
                break;
            case PassFate.Refuse when isOwn:
                _executer.AddParalleledTask(ProcessRefused(sn));
                break;
        }
    }

    private void Record(uint type, FlashResponseBase prt)
    {
        if (ManagerReplay.Instance.ReplayMode)
            _recvWorker.AddOrderedTask(WaitForFightPassReplay(type));
        else if (!isLevelReset)
            ManagerReplay.Instance.ReplayLog.Add(prt.GetBuffer().ToArray());
    }

    /// <summary>Back to the start, in the middle of a battle: the level begins again on all clients.</summary>
    public void ResetQueue()
    {
        _requestSerial = 0;
        _responseSerial = 0;
        _serverSerial = 1;
        _totalSerial = 0;
        _lastSyncTurn = -1;
        _executer.Clear();
        _early.Clear();
        isLevelReset = true;
        ManagerReplay.Instance.ReplayLog.Clear();
        ManagerReplay.Instance.ReplayData = null;
    }

    public void SetNetFPCallbackFunc(uint recvType, FightPassCallbackFunc cbFun) => _receiveFPFunction.Add(recvType, cbFun);

    /// <summary>Hands a pass to the reader of its type.</summary>
    public void OnSvrNetEvent(uint id, uint type, FlashResponseBase prt)
    {
        if (id != ServerID && type is (ProtocolFight.FIGHT_PASS_AI_THINK or ProtocolFight.FIGHT_PASS_PLAYER_STATE))
        {
            Log.Warn("pass {0} of player {1}: only the server sends it", type, id);
            return;
        }
        if (!_receiveFPFunction.Contains(type))
        {
            Log.Warn("{0} ({1})", NetAgentException.TextOf(NetAgentException.Unregistered, type), type);
            return;
        }
        _receiveFPFunction.Find(type)!(id, prt);
    }

    /// <summary>The pause behind a recorded pass, so that a replay can be followed.</summary>
    public IEnumerator WaitForFightPassReplay(uint type) => type switch
    {
        ProtocolFight.FIGHT_PASS_AI_THINK or ProtocolFight.FIGHT_PASS_BUY_WEAPON or ProtocolFight.FIGHT_PASS_ATTACK_NEW => WaitForBattleTime(0.5f),
        ProtocolFight.FIGHT_PASS_MOVE or ProtocolFight.FIGHT_PASS_SKILL_POS or ProtocolFight.FIGHT_PASS_SKILL_NEW => WaitForBattleTime(0.25f),
        _ => PyxCoroutine.Empty,
    };

    protected override void OnCreated()
    {
        base.OnCreated();
        SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_SWITCH, OnSwitch);
        SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_VOID, static (_, _) => { });
        Battle?.RegisterReaders(this);
    }

    protected override void OnFrame()
    {
        while (_early.Count > 0 && Battle is { hasPlayers: true })
            Accept(_early.Dequeue());
        if (Battle is { isRunning: true })
            _executer.Update();
    }

    private static void Stamp(FlashBaseRequest cmd, uint serial)
    {
        cmd.SetValue(SerialAt, (ushort)serial);
        cmd.SetValue(SyncTurnAt, (ushort)(Battle?.CurSyncTurnNumber ?? 0));
    }

    /// <summary>The pass as the server would return it.</summary>
    private static FlashResponseBase MakeReturn(uint sender, FlashBaseRequest cmd)
    {
        var sent = cmd.GetBuffer(out var length);
        var message = new byte[length + 4];
        BinaryPrimitives.WriteUInt16LittleEndian(message, (ushort)Protocol.PRT_FIGHT_PASS);
        BinaryPrimitives.WriteUInt32LittleEndian(message.AsSpan(2), sender);
        sent.AsSpan(SerialAt, length - SerialAt).CopyTo(message.AsSpan(6));
        return new FlashResponseBase(message, message.Length);
    }

    /// <summary>Sends a pass again and again until it has returned. One is under way at a time.</summary>
    private IEnumerator ProcessBattleSend(uint sn, FlashBaseRequest cmd)
    {
        var countdown = new PYXTimeCost();
        while (_responseSerial < sn)
        {
            if (countdown.IsTimeUp() && Wire.IsConnected)
            {
                Wire.Send(cmd);
                countdown.Start(ResendAfter);
            }
            yield return null;
        }
    }

    private IEnumerator ProcessBattleRecv(uint id, ushort sn, int turn, uint type, FlashResponseBase prt)
    {
        _headTurn = turn;
        // The end pass waits for no turn. For the others both must hold at once: what begins their turn may set something moving.
        while (Battle is not { isReadyForRecv: true } || (type != ProtocolFight.FIGHT_PASS_BATTLE_END && Battle.CurSyncTurnNumber < turn))
            yield return null;
        yield return null;
        if (!ArrivalRules.MovesUnits(type) || Battle!.MayAct(id, turn))
            OnSvrNetEvent(id, type, prt);
        else
            Log.Warn("pass {0} of player {1} at {2} comes out of turn", type, id, turn);
        yield return null;
        if (Battle is { isNotMainPlayer: false } battle && id == battle.MyPlayerID)
            _responseSerial = sn;
    }

    private IEnumerator ProcessLate(uint id, uint type, FlashResponseBase prt)
    {
        OnSvrNetEvent(id, type, prt);
        yield break;
    }

    /// <summary>An own command that came late: the others' commands up to this turn run first.</summary>
    private IEnumerator ProcessOwnLate(uint id, ushort sn, int turn, uint type, FlashResponseBase prt)
    {
        while ((!_recvWorker.isDone && _headTurn <= turn) || Battle is not { isReadyForRecv: true })
            yield return null;
        OnSvrNetEvent(id, type, prt);
        _responseSerial = sn;
    }

    private IEnumerator ProcessRefused(ushort sn)
    {
        _responseSerial = sn;
        yield break;
    }

    /// <summary>Every sender numbers its passes. Repeated and skipped ones are refused; the sender repeats the one that is missing.</summary>
    private bool CheckPlayerSN(uint id, ushort sn)
    {
        if (id == ServerID)
        {
            if (_serverSerial != sn)
            {
                Refuse(_serverSerial > sn, "CheckPlayerSN: ServerSN Warn ", "CheckPlayerSN: ServerSN error ", _serverSerial, sn);
                return false;
            }
            _serverSerial++;
        }
        else
        {
            if (Battle?.GetPlayer(id) is not { } player)
            {
                Log.Error("CheckPlayerSN: player null {0}", id);
                return false;
            }
            if (player.syncSerial != sn)
            {
                Refuse(player.syncSerial > sn, $"CheckPlayerSN: SN Warn {id} ", $"CheckPlayerSN: SN error {id} ", player.syncSerial, sn);
                return false;
            }
            player.syncSerial++;
        }
        _totalSerial++;
        return true;
    }

    private static void Refuse(bool repeated, string warning, string error, long expected, ushort sn)
    {
        if (repeated)
            Log.Warn("{0}{1} {2}", warning, expected, sn);
        else
            Log.Error("{0}{1} {2}", error, expected, sn);
    }

    private void OnSwitch(uint playerID, FlashResponseBase prt)
    {
        var turn = prt.ReadC_WORD();
        var state = prt.ReadC_WORD();
        var draw = 0;
        if (state != 0)
        {
            if (Battle?.GetPlayer(playerID) is { } player)
            {
                player.syncState = (state & RopeBurnByClient) != 0
                    ? player.syncState & ~RopeBurnByServer
                    : player.syncState | RopeBurnByServer;
            }
            draw = prt.ReadC_Int();
        }
        Battle?.ReceivePlayerSyncTurn(playerID, turn, draw);
    }

    private static IEnumerator WaitForBattleTime(float seconds) => Battle?.WaitForBattleTime(seconds) ?? PyxCoroutine.Empty;
}
