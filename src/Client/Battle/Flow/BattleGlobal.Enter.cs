using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

public sealed partial class BattleGlobal
{
    /// <summary>Builds players and teams from the match session. Without a stage or an own place there is no battle.</summary>
    public void OnEnterBattle()
    {
        var match = ManagerMatch.Instance;
        BeginBattle(match.Self is null ? null : GameData.Instance.GetStageData(GameGlobal.Instance.StageID));
        if (_curStageData is null)
            return;
        foreach (var entry in match.PlayerList)
        {
            var player = new BattlePlayer(entry.PlayerID, entry.AIControlID, entry.PlayerName, entry.Rank)
            {
                MasterCount = entry.MasterCount,
                blueVip = entry.BlueVip,
                isYearVip = entry.isYearVip,
                isSuperVip = entry.isSuperVip,
            };
            AddPlayer(player, entry.TeamID, entry == match.Self);
        }
        if (match.isPVPMode || ManagerReplay.Instance.ReplayMode)
            Host.Current.Device.KeepAwake = true;
    }
}
