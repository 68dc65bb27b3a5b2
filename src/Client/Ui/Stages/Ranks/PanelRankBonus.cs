/*
 * Shows a single reward in a pop-up that is filled first and then opened by the base class.
 */
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>What a place at the top of the ranking brings.</summary>
public sealed class PanelRankBonus : PrizePopUp
{
    public const string PanelName = "Panel_Rank_Bonus";

    public ChallengeHandler[] ItemHandler = [];
    public SceneObject btnClose = null!;
    public SceneObject[] backGroundItem = [];

    protected override SceneObject[] CloseButtons => [btnClose];

    /// <summary>
    /// Ends only when the pop-up is gone, so a caller that yields it can open the next screen right
    /// after.
    /// </summary>
    public IEnumerator ShowRankBonus(int type, int id, int num)
    {
        ChallengeHandler.ShowRewards(ItemHandler, [new SingleReward(type, id, num)]);
        ChallengeHandler.ShowBackground(backGroundItem, 1);
        yield return coShowUntilClosed();
    }
}
