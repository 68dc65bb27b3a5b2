using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

/// <summary>One side of a battle: its participants, the owner of its computer units, and how dangerous it is where.</summary>
public sealed class BattleTeam
{
    private readonly List<BattlePlayer> _members = [];

    public BattleTeam(int teamID)
    {
        this.teamID = teamID;
        teamAI = new BattlePlayer(0, 0, "Com", 0) { ownTeam = this };
    }

    public readonly CharRecord Record = new();

    /// <summary>What the team's units could deal to each cell, by column and row, from where they stand.</summary>
    public readonly int[,] AttackTableNoMove = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];

    /// <summary>The same after any move that they could make.</summary>
    public readonly int[,] AttackTable = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];

    /// <summary>The part of the towers in <see cref="AttackTable"/>.</summary>
    public readonly int[,] AttackTower = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];

    public int teamID { get; }

    /// <summary>Owns the team's computer units without being a member.</summary>
    public BattlePlayer teamAI { get; }

    public IReadOnlyList<BattlePlayer> Members => _members;

    /// <summary>Its last player has left the field, and all its units fell.</summary>
    public bool HasGivenUp { get; set; }

    public bool HavePlayer { get; private set; }

    public bool HaveAI { get; private set; }

    public void AddMember(BattlePlayer player)
    {
        player.ownTeam = this;
        _members.Add(player);
        CountKinds();
    }

    public void DelMember(BattlePlayer player)
    {
        player.ownTeam = null;
        _members.Remove(player);
        CountKinds();
    }

    public int GetRealPlayerCount() => _members.Count(static player => player.playerID != 0);

    public int GetAIPlayerCount() => _members.Count(static player => !player.isPlayer());

    public BattlePlayer? GetAlivePlayer() => _members.Find(static player => player.isPlayer());

    public int GetAlivePlayerCount() => _members.Count(static player => player.isPlayer());

    public void ResetActionState()
    {
        foreach (var player in _members)
            player.syncState &= ~BattlePlayer.SYNC_STATE_C_ROPEBURN;
    }

    public bool isServerSyncTurn() => _members.TrueForAll(static player => player.isServerSyncTurn());

    /// <summary>Every member let its time run out. Never true of a team with a computer player or a lost one.</summary>
    public bool IsRopeBurn(int turn) => _members.TrueForAll(player =>
        player.isPlayer() && (player.isSyncTurn(turn) || player.isServerSyncTurn() || player.isRopeBurn()));

    public bool IsLose() => _members.TrueForAll(static player => player.isLose());

    /// <summary>Also marks the players who haven't reached that turn: the others see for whom they wait.</summary>
    public bool IsAllSyncTurn(int turn)
    {
        foreach (var player in _members)
            player.isUnSyncNow = player.isPlayer() && !player.isSyncTurn(turn) && !player.isServerSyncTurn();
        return !_members.Exists(static player => player.isUnSyncNow);
    }

    public bool CheckSyncTurn(int turn) => _members.Exists(player => player.isPlayer() && player.isSyncTurn(turn));

    public void ClearAttackTable()
    {
        Array.Clear(AttackTableNoMove);
        Array.Clear(AttackTable);
        Array.Clear(AttackTower);
    }

    /// <summary>Sums up the threat maps of the team's units.</summary>
    public void CacuAttackTable()
    {
        ClearAttackTable();
        foreach (var unit in SceneBattle.Instance.chessFactory.CharList)
        {
            if (!unit.IsInTeam(teamID))
                continue;
            Add(AttackTable, unit.AttackTable);
            Add(AttackTableNoMove, unit.AttackTableNoMove);
            if (unit.isTower())
                Add(AttackTower, unit.AttackTable);
        }
    }

    // Every step of every unit comes here, so whole columns are added at once.
    private static void Add(int[,] sum, int[,] part)
    {
        var to = MemoryMarshal.Cast<int, Vector128<int>>(MemoryMarshal.CreateSpan(ref sum[0, 0], sum.Length));
        var from = MemoryMarshal.Cast<int, Vector128<int>>(MemoryMarshal.CreateSpan(ref part[0, 0], part.Length));
        for (var i = 0; i < to.Length; i++)
            to[i] += from[i];
    }

    private void CountKinds()
    {
        HavePlayer = GetRealPlayerCount() > 0;
        HaveAI = GetAIPlayerCount() > 0;
    }
}
