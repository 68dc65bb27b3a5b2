using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Server.Goods;
using Runemarch.Tests.Players;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The player keeps one card of a gift.</summary>
public sealed class GiftTests : IDisposable
{
    private readonly TestServer server = new();
    private readonly Cable cable;
    private readonly GameRun game;

    public GiftTests()
    {
        cable = new Cable(server.Game.EndPoint);
        game = new GameRun(server, cable.Port);
    }

    public void Dispose()
    {
        game.Dispose();
        cable.Dispose();
        server.Dispose();
    }

    [Fact]
    public void The_picked_card_is_asked_for_and_a_refusal_is_told()
    {
        const int nineRunes = 1001;
        var panel = Open(nineRunes);
        game.Wait(2);
        Assert.All(panel.rewardItems, static card => Assert.True(card.m_runeXForm!.Active && !card.opening));
        Assert.False(panel.btnChoice.Active);

        Click(panel.rewardItems[1]);
        Click(panel.rewardItems[5]);
        Assert.Equal(5, panel.CheckChoice);
        Assert.Equal([5], Enumerable.Range(0, 9).Where(i => panel.rewardItems[i].m_onSelectFxBig!.Active));
        Assert.Equal(panel.rewardItems[5].Object.LocalPosition.Y - 270, panel.btnChoice.LocalPosition.Y);

        // The server knows of no such gift.
        game.Click("btnChoice");
        Assert.True(game.WaitUntil(() => game.Shows("_conformPageBtnYes")));
        Assert.Equal((false, 0), game.In(() => (panel.IsActive, LobbyState.Instance.ChoiceID)));
    }

    [Fact]
    public void A_gift_that_does_not_exist_holds_nobody_up()
    {
        var panel = Open(99999);
        Assert.Equal((false, 0), game.In(() => (panel.IsActive, LobbyState.Instance.ChoiceID)));
    }

    /// <summary>Chosen again they would be worth a little material.</summary>
    [Fact]
    public void Heroes_that_the_player_has_are_marked()
    {
        const int heroOfChoice = 3, odra = 1;
        game.In(static () =>
        {
            foreach (var hero in ManagerHero.Instance.GetItems())
                hero.isBought = hero.ID == odra;
        });
        var panel = Open(heroOfChoice);
        game.Wait(2);
        Assert.Equal([true, false, false], panel.ownedMarks.Take(3).Select(static mark => mark.Active));
    }

    [Fact]
    public void Of_two_gifts_the_second_is_offered_when_the_first_is_taken()
    {
        const int nineRunes = 1001;
        game.OnServer(static (realm, player) => realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_DROP_CHOICE, nineRunes, 2)));
        for (var left = 1; left >= 0; left--)
        {
            game.Await("Panel_choice");
            game.Wait(2);
            Click(game.In(static () => PanelManager.Instance.GetPanel<PanelChoice>(PanelChoice.PanelName)!.rewardItems[0]));
            game.Click("btnChoice");
            Assert.True(game.WaitUntil(() => game.Shows("Panel_reward")));
            game.In(static () => PanelManager.Instance.SetPanelActive("Panel_reward", false));
            Assert.Equal(left, game.OnServer(static (_, player) => player.Glance.Choices.Count));
        }
    }

    [Fact]
    public void After_a_lost_answer_the_next_gift_is_offered()
    {
        const int onTheRoad = 1017;
        game.OnServer(static (realm, player) => realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_DROP_CHOICE, 1001, 1), new Reward(GameDef.REWARD_TYPE_DROP_CHOICE, onTheRoad, 1)));
        game.Await("Panel_choice");
        game.Wait(2);
        var panel = game.In(static () => PanelManager.Instance.GetPanel<PanelChoice>(PanelChoice.PanelName)!);
        Click(panel.rewardItems[0]);
        // Just after an echo, so that the answer that is lost is the choice's.
        var sent = game.In(static () => NetManager.Instance.Traffic.Sent);
        Assert.True(game.WaitUntil(() => NetManager.Instance.Traffic.Sent != sent, 15));
        game.HearServer();

        cable.LosesNextAnswer = true;
        game.Click("btnChoice");
        Assert.True(game.WaitUntil(() => game.Shows("_conformPageBtnYes"), 60));
        // Nothing is offered under an open box, and the lost link brings a second one.
        while (game.WaitUntil(() => game.Shows("_conformPageBtnYes"), 3))
            game.Click("_conformPageBtnYes");
        var next = game.In(static () => GameData.Instance.GetDropData(onTheRoad)!.name);
        Assert.True(game.WaitUntil(() => panel.IsActive && panel.lbText.Text == next));
    }

    [Fact]
    public void Nothing_comes_over_a_card_that_somebody_reads()
    {
        game.Wait(2);
        game.In(static () => SceneController.Instance.CurScene!.ShowPanel(ShowRewardParam.PanelName, new ShowRewardParam { rewardType = GameDef.REWARD_TYPE_MONEY, rewardCount = 5 }));
        Assert.True(game.WaitUntil(() => game.Shows(ShowRewardParam.PanelName)));
        game.OnServer(static (realm, player) => realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_DROP_CHOICE, 1001, 1)));
        game.Wait(5);
        Assert.False(game.Shows(PanelChoice.PanelName));
        game.In(static () => PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, false));
        game.Await(PanelChoice.PanelName);
    }

    private PanelChoice Open(int gift)
    {
        Assert.True(game.WaitUntil(static () => SceneController.Instance.CurScene is not null));
        game.In(() =>
        {
            LobbyState.Instance.ChoiceID = gift;
            SceneController.Instance.CurScene!.ShowPanel(PanelChoice.PanelName);
        });
        Assert.True(game.WaitUntil(static () => PanelManager.Instance.PanelIsExist(PanelChoice.PanelName)));
        game.Step(2);
        return game.In(static () => PanelManager.Instance.GetPanel<PanelChoice>(PanelChoice.PanelName)!);
    }

    private void Click(RewardItemHandler card)
    {
        game.Click(game.In(() => GameRun.PlaceOf(game.Host, card.Object)));
        game.Step(2);
    }
}
