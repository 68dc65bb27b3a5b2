using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

public sealed partial class BattleGlobal
{
    private static readonly int[] noCounters = new int[BattleEventManager.Counters];

    /// <summary>Builds the battle out of the match session: the stage, the teams, everybody who takes part.</summary>
    public void OnEnterBattle()
    {
        var match = ManagerMatch.Instance;
        BeginBattle(null);
        if (GameData.Instance.GetStageData(GameGlobal.Instance.StageID) is not { } stage || match.Self is not { } self)
            return;
        BeginBattle(stage);
        foreach (var entry in match.PlayerList)
        {
            var player = new BattlePlayer(entry.PlayerID, entry.AIControlID, entry.PlayerName, entry.Rank);
            player.SetMasterCount(entry.MasterCount);
            player.SetQQVip(entry.isYearVip, entry.isSuperVip, entry.BlueVip);
            player.GuildName = entry.GuildName;
            AddPlayer(player, entry.TeamID, entry == self);
        }
        if (match.isPVPMode || ManagerReplay.Instance.ReplayMode)
            Host.Current.Device.KeepAwake = true;
    }

    public List<int> GetAllMonsterData() => _eventManager?.GetAllMonsterData() ?? [];

    public List<int> GetDefaultHeroData() => _eventManager?.GetDefaultHeroData() ?? [];

    public int[] GetCounterList() => _eventManager?.GetAllCounterData() ?? noCounters;

    public List<MapVector> GetAllTagPosition(int tag, BattleEventTagMode mode) => _eventManager?.GetAllTagPosition(tag, mode) ?? [];
}
