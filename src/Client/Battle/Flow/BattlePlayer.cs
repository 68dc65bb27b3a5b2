using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Flow;

/// <summary>One participant of a battle, with what keeps its client in step with the others.</summary>
public sealed class BattlePlayer(uint playerID, uint npcID, string name, int score) : IRelayPlayer
{
    public const int SYNC_STATE_S_ROPEBURN = 1;
    public const int SYNC_STATE_C_ROPEBURN = 2;
    public const int SYNC_STATE_S_TURN = 4;
    public const int SYNC_STATE_C_TURN = 8;
    public const int SYNC_STATE_S_LOSE = 16;
    public const int SYNC_STATE_C_LOSE = 32;
    public const int SYNC_STATE_S_OFFLINE = 64;
    public const int SYNC_STATE_C_ONLINE = 128;
    public const int SYNC_STATE_S_SWITCH = 256;
    public const int SYNC_STATE_C_SWITCH = 512;

    public BattleTeam? ownTeam;
    public readonly CharRecord Record = new();

    /// <summary>The account; 0 for a computer player.</summary>
    public uint playerID = playerID;

    /// <summary>The computer player's number; 0 for a human.</summary>
    public uint npcID = npcID;
    public string playerName = name;
    public int rankScore = score;

    /// <summary>The highest sync turn that this participant has reported.</summary>
    public int syncTurn = -1;

    /// <summary>The last half-turn that the server ended for this participant: what still comes for it is void.</summary>
    public int closedTurn = -1;

    /// <summary>The draw that came with its last full report.</summary>
    public int syncSeed = -1;

    /// <summary>The number that its next command must carry.</summary>
    public int syncSerial { get; set; } = 1;
    public int syncState { get; set; } = SYNC_STATE_C_ROPEBURN;

    public int blueVip;
    public bool isYearVip;
    public bool isSuperVip;
    public string GuildName = "";
    public int MasterCount;

    /// <summary>Behind the others at this moment.</summary>
    public bool isUnSyncNow;

    /// <summary>Before the end; who has lost the last hero is still there.</summary>
    public bool HasGivenUp;

    public int teamID => ownTeam?.teamID ?? 0;

    public void SetMasterCount(int count) => MasterCount = count;

    public void SetQQVip(bool isYear, bool isSuper, int vip)
    {
        isYearVip = isYear;
        isSuperVip = isSuper;
        blueVip = vip;
    }

    public void UpdateActionState() => syncState |= SYNC_STATE_C_ROPEBURN;

    public bool isLose() => Has(SYNC_STATE_C_LOSE);

    public void SetLose() => syncState |= SYNC_STATE_C_LOSE;

    public void ClearLose() => syncState &= ~SYNC_STATE_C_LOSE;

    /// <summary>A human who is still in the battle.</summary>
    public bool isPlayer() => playerID != 0 && !isLose();

    public bool isServerPlayer() => npcID != 0;

    public bool isRopeBurn() => Has(SYNC_STATE_S_ROPEBURN);

    /// <summary>The server has ended this participant's turn.</summary>
    public bool isServerSyncTurn() => Has(SYNC_STATE_S_SWITCH);

    public bool isSyncTurn(int turn) => syncTurn >= turn;

    public void OnTurnEnd() => syncState &= ~(SYNC_STATE_S_SWITCH | SYNC_STATE_C_SWITCH);

    public void OnTurnReset()
    {
        syncTurn = -1;
        syncSeed = -1;
        closedTurn = -1;
        syncSerial = 1;
        syncState = SYNC_STATE_C_ROPEBURN;
        HasGivenUp = false;
    }

    private bool Has(int state) => (syncState & state) != 0;
}
