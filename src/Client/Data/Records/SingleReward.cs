namespace Runemarch.Client.Data;

/// <summary>A reward that was given, and what the player gets in its place when it can't be kept.</summary>
public sealed class SingleReward(
    int type = 0, int id = 0, int count = 0, int replacementType = 0, int replacementId = 0, int replacementCount = 0)
{
    public int RewardType { get; set; } = type;
    public int RewardID { get; set; } = id;
    public int RewardCount { get; set; } = count;
    public int RewardReType { get; set; } = replacementType;
    public int RewardReID { get; set; } = replacementId;
    public int RewardReCount { get; set; } = replacementCount;
}

/// <summary>A card of the login bonus or the lottery.</summary>
public sealed class SingleBonusCard(int state = -1, int rewardType = 0, int rewardID = 0, int rewardNum = 0, int craft = 0)
{
    public SingleBonusCard(SingleBonusCard card)
        : this(card.State, card.RewardType, card.RewardID, card.RewardNum, card.RewardCraftNum)
    {
    }

    /// <summary>The slot it lies in; below 0 it isn't placed yet.</summary>
    public int State { get; set; } = state;
    public int RewardType { get; set; } = rewardType;
    public int RewardID { get; set; } = rewardID;
    public int RewardNum { get; set; } = rewardNum;
    public int RewardCraftNum { get; set; } = craft;

    public int GetRewardType() => RewardType;
    public int GetRewardCount() => RewardNum;
    public int GetState() => State;
    public void SetState(int state) => State = state;
    public void SetCraft(int craft) => RewardCraftNum = craft;
}
