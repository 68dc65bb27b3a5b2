using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>One gift for members of the game hall.</summary>
public sealed class QQVipHandler : Component
{
    private const int LastRewardIndex = 14;
    private const int NoCount = -1;

    public RewardItemHandler _reward = null!;
    public SceneObject btnCollect = null!;
    public Sprite _spCollect = null!;
    public Label _lbRewardText = null!;
    public Label? _lbRewardCount;

    /// <summary>Says whom a gift is for, in the place of its button.</summary>
    public Label lbCondition = null!;

    public void SetInfo(int rewardIndex)
    {
        var hall = ManagerQQGame.Instance;
        var shown = ShowsNextGrade(rewardIndex) ? rewardIndex + 1 : rewardIndex;
        if (GameData.Instance.GetMailRewardData(ManagerQQGame.FirstGiftRow + shown) is not { } gift)
            return;
        var slot = ManagerQQGame.GetBGArrayIndex(shown);
        _reward.SetInfo(gift.reward_type, gift.reward_id, NoCount, LayoutSize.Small, active: true);
        _lbRewardCount?.Text = "x" + gift.reward_count.ToText();
        _lbRewardText.Text = gift.title;
        btnCollect.Active = hall.BGEnabledArray[slot];
        _spCollect.SpriteName = hall.BGReceivedArray[slot] ? "QQVIP_03" : "QQVIP_03ed";
        btnCollect.Get<Collider>()!.Enabled = hall.BGReceivedArray[slot];
        lbCondition.Text = btnCollect.Active ? "" : ConditionOf(slot).Read();
    }

    private static SdkText ConditionOf(int slot) => slot switch
    {
        ManagerQQGame.SuperSlot => SdkText.ForSuperMembers,
        ManagerQQGame.YearSlot => SdkText.ForYearlyMembers,
        > ManagerQQGame.YearSlot => SdkText.ForThatGrade,
        _ => SdkText.ForMembers,
    };

    /// <summary>When a grade's gift has been taken, the row looks ahead.</summary>
    private static bool ShowsNextGrade(int rewardIndex)
    {
        var (hall, player, slot) = (ManagerQQGame.Instance, PlayerGlobal.Instance, ManagerQQGame.GetBGArrayIndex(rewardIndex));
        return slot > ManagerQQGame.YearSlot && rewardIndex != LastRewardIndex && !hall.BGReceivedArray[slot]
            && (hall.BGEnabledArray[slot] || player.Rank_Grade != player.RankLifeHigh.Grade);
    }
}
