using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// Sync points. At the first of each half-turn every client reports a random number of its battle: a client whose battle went another way is found by it.
public sealed partial class SceneBattle
{
    private const int RulesHaveChanged = 91;

    private bool _hasStrayed;
    private BattlePlayer? _announcer;
    private int _announcedWinTeam;

    /// <summary>Reports that this client has come this far; a full report carries a draw and what stands on the board.</summary>
    public void SendPlayerSyncTurn(bool sync_all)
    {
        if (NetBattleQueue.Instance.isSending)
            return;
        var pass = NetBattleQueue.Instance.MakeFightPassRequest(ProtocolFight.FIGHT_PASS_SWITCH);
        pass.WriteUInt16(BattleGlobal.Instance.CurSyncTurnNumber);
        if (!sync_all)
        {
            pass.WriteUInt16(0);
        }
        else
        {
            var state = BattleGlobal.Instance.MyPlayer?.syncState ?? 0;
            if (_curState == PhaseState.HeroBeforeSync)
                state |= BattlePlayer.SYNC_STATE_S_TURN;
            pass.WriteUInt16(state | BattlePlayer.SYNC_STATE_S_ROPEBURN);
            pass.WriteInt32(RandNum.Next());
            WriteSnapshot(pass);
        }
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void ReceivePlayerSyncTurn(uint playerID, int turn, int seed)
    {
        if (BattleGlobal.Instance.GetBattlePlayer(playerID, 0) is not { } player || player.syncTurn >= turn)
            return;
        player.syncTurn = turn;
        if (seed != 0)
            player.syncSeed = seed;
    }

    public void WaitPlayerSync(bool val) => Hud?.WaitPlayerSync(val);

    /// <summary>Tells the server what went wrong, and leaves the battle.</summary>
    public void SendBattleNG(int reason) => CoroutineWorker.AddParalleledTask(RecordNG(reason));

    public IEnumerator RecordNG(int reason)
    {
        if (!isNotMainPlayer)
        {
            var report = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_BATTLE_NG, reason);
            if (report.Send())
                yield return report;
        }
        else if (ManagerReplay.Instance.ReplayMode)
        {
            // It strays further at each sync point while the player reads.
            if (_hasStrayed)
                yield break;
            _hasStrayed = true;
            yield return BattleScreens.Instance.Tell(GameData.GetCommonString(RulesHaveChanged));
        }
        GameGlobal.Instance.SwitchLobby();
    }

    /// <summary>True once everybody stands at the start of the hero phase with the same draw.</summary>
    private bool PassFullSync()
    {
        var battle = BattleGlobal.Instance;
        if (!isNotMainPlayer && !battle.IsMyPlayerSync())
        {
            SendPlayerSyncTurn(true);
            return false;
        }
        if (!Wait(battle.IsAllPlayerSync()))
            return false;
        if (isNotMainPlayer && battle.MyPlayer is { } watched && !HasReported(watched, RandNum.Next()))
        {
            Log.Error("sync fail.");
            SendBattleNG(ManagerMatch.NG_CLIENT_SYNCSEED);
        }
        return true;
    }

    /// <summary>A draw of 0 is never written down, and nothing is while the server passes the sync points for a player.</summary>
    private static bool HasReported(BattlePlayer player, int draw) =>
        draw == 0 || draw == player.syncSeed || !player.isSyncTurn(BattleGlobal.Instance.CurSyncTurnNumber);

    /// <summary>True once the hero phase is over for all whom it concerns.</summary>
    private bool PassTurnSync()
    {
        var battle = BattleGlobal.Instance;
        if (battle.CurTeam?.GetRealPlayerCount() > 1)
        {
            if (!isNotMainPlayer && battle.IsMyTurn && !battle.IsMyPlayerSync())
            {
                SendPlayerSyncTurn(false);
                return false;
            }
            if (!Wait(battle.IsCurTeamSync()))
                return false;
            _curState = PhaseState.HeroAfterSync;
            return true;
        }
        return PassShortSync();
    }

    private bool PassShortSync()
    {
        var battle = BattleGlobal.Instance;
        if (!isNotMainPlayer && !battle.IsMyPlayerSync())
        {
            SendPlayerSyncTurn(false);
            return false;
        }
        return Wait(battle.IsAllPlayerSync());
    }

    private bool Wait(bool isThere)
    {
        if (isThere)
            return true;
        ReportMissingResult();
        WaitPlayerSync(true);
        return false;
    }

    private void WriteSnapshot(FlashBaseRequest pass)
    {
        var units = chessFactory.CharList.FindAll(static unit => !unit.IsRemoved());
        pass.WriteUInt16(units.Count);
        foreach (var unit in units)
        {
            pass.WriteUInt16(unit.objID);
            pass.WriteUInt16(unit.hpBase);
            pass.WriteUInt16(unit.Money);
            pass.WriteUInt8(unit.chessPosition.x);
            pass.WriteUInt8(unit.chessPosition.y);
            pass.WriteUInt8(unit.Mana);
            pass.WriteUInt8(unit.GetBuffCount());
        }
    }

    /// <summary>Another client was faster to the end: its winner is compared when this client's script decides too.</summary>
    private void NoteAnnouncedResult(BattlePlayer? player, int winteam) => (_announcer, _announcedWinTeam) = (player, winteam);

    private void CompareAnnouncedResult()
    {
        if (_announcer is not null && _announcedWinTeam != _resultWinTeam)
            Log.Error("NG");
        _announcer = null;
    }

    /// <summary>A client whose battle has ended comes to no further sync point. If this one stands at one, the two play different battles.</summary>
    private void ReportMissingResult()
    {
        if (_announcer?.isSyncTurn(BattleGlobal.Instance.CurSyncTurnNumber) != false)
            return;
        _announcer = null;
        Log.Error("End NG");
        SendBattleNG(ManagerMatch.NG_CLIENT_EVENET);
    }
}
