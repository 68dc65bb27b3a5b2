using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// Where in the battle everybody is, and whether all are there.
public sealed partial class BattleGlobal
{
    private const int Resulted = 0xFFFF;
    internal const int StepsOfATurn = 8;

    /// <summary>The position in the battle that commands and sync points are stamped with.</summary>
    public int CurSyncTurnNumber => IsEventResulted ? Resulted : CurSubTurnNumber * StepsOfATurn + SyncStep(SceneBattle.Instance?.CurBattleState ?? 0);

    public bool IsMyPlayerSync() => _myPlayer?.isSyncTurn(CurSyncTurnNumber) == true;

    public bool IsCurTeamSync() => CurTeam?.IsAllSyncTurn(CurSyncTurnNumber) == true;

    /// <summary>Teammates share this half of the turn.</summary>
    public bool IsCurTeamShouldTurned() => CurTeam?.GetRealPlayerCount() > 1;

    public bool IsCurTeamTurned() => CurTeam?.CheckSyncTurn(CurSyncTurnNumber) == true;

    public bool IsCurTeamRopeBurn(bool is_sync) => CurTeam?.IsRopeBurn(is_sync ? Resulted : CurSyncTurnNumber) == true;

    /// <summary>All who still play have come this far, and drew the same numbers on the way.</summary>
    public bool IsAllPlayerSync()
    {
        var turn = CurSyncTurnNumber;
        var draw = -1;
        foreach (var player in _playerList)
        {
            if (!player.isPlayer() || player.isServerSyncTurn())
                continue;
            player.isUnSyncNow = !player.isSyncTurn(turn);
            if (player.isUnSyncNow)
                return false;
            if (draw == -1)
            {
                draw = player.syncSeed;
            }
            else if (draw != player.syncSeed)
            {
                Log.Error("out of sync! {0}", GameGlobal.Instance.BattleName);
                SceneBattle.Instance.SendBattleNG(ManagerMatch.NG_CLIENT_SYNCSEED);
                return false;
            }
        }
        return true;
    }

    /// <summary>Units of the players who are behind, or of those who aren't.</summary>
    public List<CharObject> GetUnSyncCharObjs(bool isUnSync) => SceneBattle.Instance.chessFactory.CharList
        .FindAll(unit => unit.GetBattlePlayer() is { } owner && _playerList.Contains(owner) && owner.isUnSyncNow == isUnSync);

    /// <summary>No hero of the local player can do anything more this turn.</summary>
    public bool IsMyTurnDone
    {
        get
        {
            foreach (var unit in SceneBattle.Instance.chessFactory.CharList)
            {
                if (unit.isHero() && !unit.isAIControl && !unit.isDead && unit.ownPlayerID == MyPlayerID
                    && (unit.CanActionMove(0) || unit.CanActionAttack(true) || unit.CanActionSkill(true)))
                    return false;
            }
            return true;
        }
    }

    /// <summary>The battle is on and the local player has a hero in it.</summary>
    public bool CanBattle() => !World.Current.IsShuttingDown && SceneBattle.Instance?.CurrentPlayer is not null
        && SceneController.Instance.CurScene?.SceneName == "battle";

    private int SyncStep(PhaseState phase) => phase switch
    {
        < PhaseState.HeroBeforeSync => 0,
        < PhaseState.Hero => 1,
        < PhaseState.HeroAfterSync => 2,
        PhaseState.HeroAfterSync => CurTeam is { HavePlayer: true } ? 3 : 2,
        _ => 4,
    };
}
