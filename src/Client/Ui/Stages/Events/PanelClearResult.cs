using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The prizes of a PvP event: what the run has won so far, or the most and the least that a run brings.</summary>
public sealed class PanelClearResult : PrizePopUp
{
    public const string PanelName = "Panel_Clear_Result";

    public SceneObject[] btnClose = [];
    public SceneObject groupItem = null!;
    public ChallengeHandler[] ItemHandler = [];
    public SceneObject groupItemMax = null!;
    public ChallengeHandler[] ItemHandlerMax = [];
    public ChallengeHandler[] ItemHandlerLess = [];
    public SceneObject[] backGroundItemMax = [];

    protected override SceneObject[] CloseButtons => btnClose;

    public IEnumerator ShowClearReward(List<SingleReward> rewardList, List<SingleReward>? rewardListLess)
    {
        (groupItem.Active, groupItemMax.Active) = (rewardListLess is null, rewardListLess is not null);
        if (rewardListLess is null)
        {
            ChallengeHandler.ShowRewards(ItemHandler, rewardList);
        }
        else
        {
            ChallengeHandler.ShowRewards(ItemHandlerLess, rewardListLess);
            ChallengeHandler.ShowRewards(ItemHandlerMax, rewardList);
            ChallengeHandler.ShowBackground(backGroundItemMax, rewardList.Count);
        }
        yield return coShowUntilClosed();
    }

    protected override void OnPanelEnable() => (btnClose[1].LocalPosition, btnClose[1].LocalScale) = (new Vector3(4.94f, 100, 0), new Vector3(0.7f));
}
