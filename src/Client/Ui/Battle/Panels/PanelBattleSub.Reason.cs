using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Why the battle was won or lost, in a line.
public sealed partial class PanelBattleSub
{
    /// <summary>A pair for each reason: for those who won by it, and for those who lost.</summary>
    private const int FirstReasonText = 20;
    private const float UnderTheHero = -84;
    private const float OverTheRows = 432;

    public Label lbReason = null!;

    private void ShowReason(int winType) => (lbReason.Text, lbReason.Object.Active) = (ReasonOf(winType), true);

    private void PlaceReason(float y) => lbReason.Object.LocalPosition = new Vector3(0, y, 0);

    /// <summary>Nothing when the server counts another result than the battle had.</summary>
    private string ReasonOf(int winType)
    {
        var battle = BattleGlobal.Instance;
        if (winType != SceneBattle.Instance.MyWinType)
            return "";
        if (battle.EventManager?.End is { } end)
            return Say(end.Reason, end.Loser == battle.MyPlayerTeamID, end);
        // Nobody has won yet: the player has left the battle to others, or to itself.
        return battle.IsEventResulted ? "" : Say(EndReason.GaveUp, isOurs: true, null);
    }

    private string Say(EndReason reason, bool isOurs, BattleEnd? end) => GetUIString(
        FirstReasonText + 2 * (int)reason + (isOurs ? 1 : 0),
        (end?.Turn ?? 0).ToString(CultureInfo.InvariantCulture),
        GameData.Instance.GetMonsterData(end?.Fallen?.dataID ?? 0)?.name ?? "");
}
