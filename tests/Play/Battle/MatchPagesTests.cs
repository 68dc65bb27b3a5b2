using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>What stands before and after a battle.</summary>
public sealed class MatchPagesTests : IDisposable
{
    private const string PanelName = "Panel_battle_sub";

    private readonly GameRun game = new();

    public MatchPagesTests()
    {
        game.EnterSkirmish();
        Assert.True(game.WaitUntil(() => game.Shows("Btn_start"), 60), game.Read());
        game.Click("Btn_start");
        Assert.True(game.WaitUntil(MousePlayer.MayAct, 60), game.Read());
    }

    public void Dispose() => game.Dispose();

    private static PanelBattleSub Page => PanelManager.Instance.GetPanel<PanelBattleSub>(PanelName)!;

    /// <summary>The bar stands at the score's place among 100 points, the level at the rank's; the grade changes with its first or last rank.</summary>
    [Theory]
    [InlineData(7, 9, 690, 40, 0.3f, 2, -1, -1)]
    [InlineData(20, 19, 1010, -30, 0.8f, 0, 0, -1)]
    [InlineData(38, 41, 1460, 70, 0.3f, 14, -1, 2)]
    [InlineData(100, 100, 3010, 40, 0.5f, -1, -1, -1)]
    [InlineData(100, 99, 3100, -110, 0.9f, 29, 4, -1)]
    public void The_ladder_page_ends_at_the_new_rank(int before, int after, int score, int change, float bar, int level, int lowered, int raised)
    {
        Show(ManagerMatch.FIGHT_RANK_1V1, new BattleSubPram { winType = change < 0 ? 1 : 2, oldrank = before, newrank = after, oldScore = score, addScore = change });
        game.Wait(20);

        Assert.Equal($"{score + change}", game.Text("lbRankPoint"));
        Assert.Equal(bar, game.In(static () => Page.spExpLine.fillAmount), 0.001);
        Assert.Equal((level, lowered, raised), game.In(static () => (ShownOf(Page.rankLevels), ShownOf(Page.symbol_downgrade), ShownOf(Page.symbol_upgrade))));
    }

    [Fact]
    public void Rewards_that_come_late_are_shown_and_leave_the_last_page_alone()
    {
        Show(ManagerMatch.FIGHT_1V1_AI, new BattleSubPram { winType = 2 });
        game.Wait(1);
        Reward(7);
        game.Wait(4);
        Assert.Equal(1, game.In(static () => Page.rewardItems.Count(static card => card.Object is { Active: true, LocalScale.X: 1 })));

        game.Click("btnNext");
        game.Wait(3);
        var row = game.Read();
        Reward(8);
        game.Wait(0.2);
        Assert.Equal(row, game.Read());
    }

    [Fact]
    public void An_entrance_that_is_broken_off_leaves_its_row_where_it_belongs()
    {
        Show(ManagerMatch.FIGHT_1V1_AI, new BattleSubPram { winType = 2 });
        game.Wait(4);
        game.Click("btnNext");
        game.Wait(3);
        var places = Places();
        for (var i = 0; i < 3; i++)
        {
            game.In(static () => Page.CoroutineWorker.AddParalleledTask(Page.BattlePlayer[0].coPlayAnimation(true, 0, Page.BattlePlayer[0].Object)));
            game.Wait(0.3);
            game.In(static () => Page.CoroutineWorker.Clear());
        }
        game.In(static () => Page.CoroutineWorker.AddParalleledTask(Page.BattlePlayer[0].coPlayAnimation(true, 0, Page.BattlePlayer[0].Object)));
        game.Wait(3);

        Assert.Equal(places, Places());
    }

    [Fact]
    public void A_match_waits_for_everybody_and_begins_under_the_fading_picture()
    {
        var loading = game.In(static () =>
        {
            var match = ManagerMatch.Instance;
            match.FightType = ManagerMatch.FIGHT_RANK_1V1;
            match.GetMatchEnemies().First().PlayerID = 77;
            match.GetMatchEnemies().First().Loading = 60;
            match.Self!.Loading = 100;
            var panel = SceneGlobal.Instance.ShowTransitionsPanel("battle")!;
            panel.DoFlyIn();
            return panel;
        });
        game.Wait(1);
        game.In(loading.DoFlyOut);
        game.Wait(20);
        Assert.Equal((true, true), (game.Shows("Loading_Match"), game.In(loading.WaitFlyedOut)));

        game.In(static () => ManagerMatch.Instance.GetMatchEnemies().First().Loading = 100);
        game.Wait(0.5);
        Assert.Equal((true, false), (game.Shows("Loading_Match"), game.In(loading.WaitFlyedOut)));
        game.Wait(2);
        Assert.False(game.Shows("Loading_Match"));
    }

    private static int ShownOf(SceneObject[] things) => Array.FindIndex(things, static thing => thing.ActiveInHierarchy);

    private string[] Places() => game.In(static () =>
    {
        var parts = Page.BattlePlayer[0].animRef;
        return Array.ConvertAll([parts.pname, parts.line0, parts.herob, parts.spdatabar.Object, parts.dmg.Object], static part => $"{part.Name} {part.LocalPosition} {part.LocalScale}");
    });

    private void Show(int fightType, BattleSubPram result) => game.In(() =>
    {
        ManagerMatch.Instance.FightType = fightType;
        PanelManager.Instance.SetPanelActive(PanelName, true, result);
    });

    private void Reward(int count) => game.In(() =>
    {
        ManagerReward.Instance.AddReward(ManagerReward.TOTAL_REWARD_STAGE, new SingleReward(GameDef.REWARD_TYPE_MONEY, 0, count));
        PanelManager.Instance.MarkPanelDirty(PanelName);
    });
}
