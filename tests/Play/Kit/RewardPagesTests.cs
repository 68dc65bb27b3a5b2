using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The player is given things, and touches the screen to go on.</summary>
public sealed class RewardPagesTests : IDisposable
{
    private readonly KitPage page = new();
    private readonly PanelReward panel;

    public RewardPagesTests() => panel = page.Game.In(() =>
    {
        var made = page.Game.Host.Assets.Load<SceneObject>("gui/panels/" + PanelReward.PanelName)!.Copy(page.Root).Get<PanelReward>()!;
        made.Object.SetLayerBelow(Layers.UI);
        made.Object.Active = false;
        PanelManager.Instance.AddPanel(PanelReward.PanelName, made);
        return made;
    });

    public void Dispose() => page.Dispose();

    [Fact]
    public void Cards_come_six_at_a_time_and_heroes_after_them()
    {
        const int unknownLook = 99999;
        Give(new(GameDef.REWARD_TYPE_SKIN, unknownLook, 1), new(GameDef.REWARD_TYPE_HERO, 4, 1));
        for (var i = 0; i < 7; i++)
            Give(new SingleReward(GameDef.REWARD_TYPE_MONEY, 0, 10 + i));
        Open();
        Assert.Equal(6, Cards());

        // More comes meanwhile, and everything is drawn again.
        Give(new SingleReward(GameDef.REWARD_TYPE_GOLD, 0, 5));
        page.Game.In(panel.MarkUIDirty);
        Touch(0);
        Assert.Equal(6, Cards());
        Touch(1);
        Assert.Equal(2, Cards());
        Touch(1);
        Assert.Equal((0, true, 4), (Cards(), panel.modeUnlockSkinGroup.Active, panel.modeUnlockSkinItem.HeroID));
        // The lock breaks first.
        Touch(1);
        Assert.True(panel.IsActive);
        Touch(3);
        Assert.False(panel.IsActive);
    }

    [Fact]
    public void What_the_player_had_turns_into_something_else_before_the_page_goes()
    {
        Give(new(GameDef.REWARD_TYPE_WEAPON, 9021, 1, GameDef.REWARD_TYPE_CRAFTING, 0, 40), new(GameDef.REWARD_TYPE_GOLD, 0, 5));
        Open();
        Touch(1);
        page.Game.Wait(1);
        Assert.Equal((GameDef.REWARD_TYPE_CRAFTING, 40), (panel.rewardItems[0].RewardType, panel.rewardItems[0].RewardCount));
        Assert.Equal(GameDef.REWARD_TYPE_GOLD, panel.rewardItems[1].RewardType);
        Assert.True(panel.IsActive);
        Touch(0);
        Assert.False(panel.IsActive);
    }

    [Fact]
    public void A_prize_that_turns_to_dust_takes_no_glow_from_the_next_one()
    {
        Give(new SingleReward(GameDef.REWARD_TYPE_WEAPON, 9021, 1, GameDef.REWARD_TYPE_CRAFTING, 0, 40));
        Open(PanelReward.eRewardMode.Lottery);
        Touch(1);
        Touch(1);
        Assert.Equal((false, GameDef.REWARD_TYPE_CRAFTING, 0f), (panel.IsActive, panel.modeLotteryItem.RewardType, panel.modeLotteryCardContent.Alpha));
        Give(new SingleReward(GameDef.REWARD_TYPE_GOLD, 0, 5));
        Open(PanelReward.eRewardMode.Lottery);
        page.Game.Wait(0.5);
        Assert.NotEqual(0, panel.modeLotteryCardContent.Alpha);
    }

    [Fact]
    public void What_is_given_while_a_prize_is_shown_comes_after_it()
    {
        Give(new SingleReward(GameDef.REWARD_TYPE_WEAPON, 9021, 1, GameDef.REWARD_TYPE_CRAFTING, 0, 40));
        Open(PanelReward.eRewardMode.Lottery);
        Give(new SingleReward(GameDef.REWARD_TYPE_GOLD, 0, 5));
        Open();
        Touch(1);
        page.Game.Wait(1);
        Assert.Equal((GameDef.REWARD_TYPE_CRAFTING, 0), (panel.modeLotteryItem.RewardType, Cards()));
        Touch(0);
        Assert.Equal((GameDef.REWARD_TYPE_GOLD, 1), (panel.rewardItems[0].RewardType, Cards()));
        Touch(1);
        Assert.False(panel.IsActive);
    }

    [Theory]
    [InlineData("_yesnoPageBtnYes", 1)]
    [InlineData("_yesnoPageBtnNo", 0)]
    public void A_new_look_is_put_on_when_the_player_says_so(string answer, int worn)
    {
        var look = page.Game.In(static () => SkinDataPacket.Instance.GetHeroSkin(2, 1)!.id);
        Give(new SingleReward(GameDef.REWARD_TYPE_SKIN, look, 1));
        Open();
        page.Game.Wait(4);
        page.Game.Click(answer);
        page.Game.Wait(1);
        Assert.Equal(worn, page.Game.In(static () => ManagerHero.Instance.GetItem(2)!.UseSkinIndex));
    }

    [Fact]
    public void The_lobby_s_side_page_is_deaf_while_a_gift_is_shown()
    {
        using var game = new GameRun();
        game.In(static () => PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true));
        game.Wait(1);
        Assert.Equal((int)eSideLock.REWARD, game.In(static () => SceneLobby.Current!.nLockSide));
        game.Click(game.Pixels(0, -500));
        Assert.Equal(0, game.In(static () => SceneLobby.Current!.nLockSide));
    }

    [Fact]
    public void What_a_match_took_away_is_shown_after_it()
    {
        using var game = new GameRun();
        game.WaitForLobby();
        game.In(static () =>
        {
            for (var i = 0; i < 8; i++)
                ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_MAIL, new(GameDef.REWARD_TYPE_MONEY, 0, 10 + i));
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_MAIL, new(GameDef.REWARD_TYPE_SKIN, SkinDataPacket.Instance.GetHeroSkin(2, 1)!.id, 1));
            PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true);
        });
        game.Wait(1);
        game.LeaveAndReturn();
        Assert.True(game.WaitUntil(static () => PanelManager.Instance.PanelIsActive(PanelReward.PanelName)));
        game.Wait(1);
        var pages = game.In(static () => PanelManager.Instance.GetPanel<PanelReward>(PanelReward.PanelName)!);
        Assert.Equal([16, 17], pages.rewardItems.Where(static card => card.Object.ActiveInHierarchy).Select(static card => card.RewardCount));
        game.Click(game.Pixels(0, -500));
        game.Wait(1);
        Assert.Equal((true, 2), (pages.modeUnlockSkinGroup.Active, pages.modeUnlockSkinItem.HeroID));
    }

    /// <summary>What a match owes is paid as soon as the player is on the way home: a pop-up would go with the old scene.</summary>
    [Fact]
    public void What_is_paid_on_the_way_home_is_shown_there()
    {
        using var game = new GameRun();
        game.In(static () => SceneController.Instance.SwitchScene("lobby", null, showLoading: true));
        game.OnServer(static (realm, player) => realm.Purse.Grant(player, RewardCause.Prize, Reward.Money(70)));
        Assert.True(game.In(static () => SceneController.Instance.isLoading));
        game.WaitForLobby();
        Assert.True(game.WaitUntil(static () => PanelManager.Instance.PanelIsActive(PanelReward.PanelName)), game.Read());
    }

    private void Give(params SingleReward[] rewards) => page.Game.In(() =>
    {
        foreach (var reward in rewards)
            ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_SHOP, reward);
    });

    private void Open(PanelReward.eRewardMode mode = PanelReward.eRewardMode.Default)
    {
        page.Game.In(() => PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true, mode));
        page.Game.Step(2);
    }

    private void Touch(double after)
    {
        page.Game.Wait(after);
        page.Game.Click(page.Game.Pixels(0, -500));
    }

    private int Cards() => panel.rewardItems.Count(static card => card.Object.ActiveInHierarchy);
}
