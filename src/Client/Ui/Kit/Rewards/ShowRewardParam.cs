namespace Runemarch.Client.Ui.Kit;

/// <summary>Opens "Panel_show_reward" with the details of a reward.</summary>
public sealed class ShowRewardParam
{
    public const string PanelName = "Panel_show_reward";

    /// <summary>In <see cref="info9S1"/>: a day of the daily bonus, with a picture and a title of its own.</summary>
    public const string DailyBonus = "isDailyBonus";

    public int rewardType;
    public int rewardID;
    public int rewardCount;

    // For a day of the daily bonus
    public int rewardIconType;
    public int rewardIconID;
    public string rewardTitle = "";
    public int rewardUse;

    /// <summary><see cref="DailyBonus"/> for such a day; else the line above the items.</summary>
    public string info9S1 = "";
}
