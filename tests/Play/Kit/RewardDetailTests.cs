using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>What a touched reward holds.</summary>
public sealed class RewardDetailTests : IDisposable
{
    private readonly KitPage page = new();
    private readonly PanelShowReward panel;

    public RewardDetailTests() => panel = page.Game.In(() =>
    {
        var made = page.Game.Host.Assets.Load<SceneObject>("gui/panels/" + ShowRewardParam.PanelName)!.Copy(page.Root).Get<PanelShowReward>()!;
        made.Object.SetLayerBelow(Layers.UI);
        made.Object.Active = false;
        PanelManager.Instance.AddPanel(ShowRewardParam.PanelName, made);
        return made;
    });

    public void Dispose() => page.Dispose();

    [Theory]
    [InlineData(GameDef.REWARD_TYPE_DROP, 1001, 9, false)]
    [InlineData(GameDef.REWARD_TYPE_DROP_CHOICE, 1017, 3, false)]
    [InlineData(GameDef.REWARD_TYPE_DROP, 1017, 0, true)]
    [InlineData(GameDef.REWARD_TYPE_MONEY, 0, 0, true)]
    [InlineData(GameDef.REWARD_TYPE_GASHA, 12345, 0, false)]
    public void A_choice_lies_open_and_everything_else_is_one_card(int type, int id, int cards, bool isOne)
    {
        page.Game.In(() => PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { rewardType = type, rewardID = id, rewardCount = 5 }));
        page.Game.Step(2);

        Assert.Equal(cards, panel.reward9S1.Count(static card => card.Object.ActiveInHierarchy));
        Assert.Equal(isOne, panel.rewardItem.Object.ActiveInHierarchy);
        page.Game.Click("btnBack");
        page.Game.Wait(0.3);
        Assert.False(panel.IsActive);
    }

    [Fact]
    public void What_a_quest_or_a_calendar_gives_says_what_it_is_good_for()
    {
        // These have a card of their own.
        int[] known = [GameDef.REWARD_TYPE_HERO, GameDef.REWARD_TYPE_WEAPON, GameDef.REWARD_TYPE_RUNE, GameDef.REWARD_TYPE_SKILL, GameDef.REWARD_TYPE_SKIN];
        var types = page.Game.In(static () => DailyBonusDataPacket.Instance.DataList.SelectMany(static row => row.rewardtype)
            .Concat(ActivityDataPacket.Instance.DataList.Select(static row => row.reward_type)).Where(static type => type > 0).Distinct().ToArray());
        Assert.NotEmpty(types);
        foreach (var type in types.Except(known))
        {
            page.Game.In(() => PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { info9S1 = ShowRewardParam.DailyBonus, rewardUse = type }));
            page.Game.Step(2);
            Assert.True(panel.lbUse.Text.Length > 0, $"reward type {type}");
        }
    }
}
