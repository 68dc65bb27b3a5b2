namespace Runemarch.Client.Ui.Kit;

/// <summary>A card that shows a reward.</summary>
public interface IRewardCard
{
    void ShowReward(int type, int id, int count);
}

/// <summary>The row of a player.</summary>
public interface IPlayerRow
{
    /// <summary>Shows who asks to be a friend; false when nobody does.</summary>
    bool ShowAskingPlayer();
}
