using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server.Goods;
using Runemarch.Server.Replays;
using Runemarch.Server.Stages;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>One player's matches and what they bring: chests, and the tower of an event.</summary>
public sealed class MatchPageTests : IDisposable
{
    private readonly GameRun game = new(server: static options => options with { SearchTime = (600, 600) });
    private readonly Party party;

    public MatchPageTests() => party = new Party(game);

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_match_against_the_computer_is_played_at_the_chosen_level_and_kept_as_a_replay()
    {
        party.Click("btnHeroPvp");
        party.Click("btnPvpTutorialSelect");
        party.Wait(1);
        game.Click(game.Pixels(250, 310));
        party.Click("bt1v1AIStart");
        party.Until(static _ => StageKinds.IsSameLevel(GameGlobal.Instance.StageID, GameDef.BATTLE_1V1_AI_3));
        var stage = game.In(static () => GameGlobal.Instance.StageID);
        party.Fight();
        party.UntilPage(LobbyType.Home);
        party.Click("btnHeroPvp");
        Assert.True(game.In(static () => ManagerMatch.Instance.isAIMode), "Who taps twice to play on looks for people.");
        var name = game.In(static () => Assert.Single(ManagerReplay.Instance.PersonalReplay).ReplayID);
        Assert.Equal(stage, game.OnServer((realm, _) => ReplayBlob.Unpack(realm.Desk<ReplayDesk>().Find(name)!.Bytes)!.StageID));

        UsedWorldTests.LetSomebodyElseIn(game);
        party.Click("btnHeroPvp");
        Assert.False(game.In(static () => ManagerMatch.Instance.isAIMode), "The next player has chosen nothing yet.");
    }

    /// <summary>One cup admits a single hero, and turns the row to it. In another the player taps while the row still moves.</summary>
    [Theory]
    [InlineData(2, 2)]
    [InlineData(0, 7)]
    public void The_tower_is_climbed_by_the_hero_at_whom_the_row_stops(int cup, int hero)
    {
        game.In(static () => LobbyHeroScroller.SlideTo(3, 0, false));
        party.Wait(2);
        party.Click("btnMenuPvpEvent");
        game.In(() =>
        {
            ClientPrefs.PvpEventSelect = cup;
            PanelManager.Instance.MarkPanelDirty("Panel_pvp_event");
        });
        party.Wait(1);
        if (cup == 0)
        {
            game.In(() => LobbyHeroScroller.SlideTo(hero, 0, false));
            game.Step(12);
        }
        game.Click("btnPvpEventStart");
        party.Wait(3);
        Assert.Equal(hero, game.In(static () => ClientPrefs.LastUseHeroID));
    }

    [Fact]
    public void A_search_can_be_given_up_and_its_tips_stay_off()
    {
        party.Click("btnHeroPvp");
        foreach (var hasTips in new[] { true, false })
        {
            party.Click("btnFreeStart");
            party.UntilShown("Panel_showvs");
            Assert.Equal((hasTips, hasTips), (game.Shows("TutMessageObject"), game.In(() => game.Find("btnEndMessage").Get<UISwitch>()!.Value)));
            party.Click("btnEndMessage");
            party.Click("Panel_showvs btnBack");
            party.UntilPage(LobbyType.Match);
            Assert.False(game.In(static () => LobbyHeroScroller.isLockHero || LobbyState.Instance.BackToPvpLobby) || game.OnServer(static (_, player) => player.Room is not null));
        }
    }

    [Fact]
    public void Escape_leaves_a_search_which_goes_on_but_not_a_match_that_is_found()
    {
        party.Click("btnHeroPvp");
        party.Click("btnFreeStart");
        party.UntilShown("Panel_showvs");
        game.Press(Key.Escape);
        party.UntilPage(LobbyType.Match);
        party.Wait(2);
        Assert.Equal((false, true), (game.Shows("Panel_showvs"), game.Shows("Panel_frame")));
        game.EnterStage(17001, ManagerMatch.FIGHT_2V2_AI, hero: 2);
        party.Click("_conformPageClose");
        Assert.Equal(LobbyType.Match, game.In(static () => LobbyShowType));

        game.PassServerTime(TimeSpan.FromSeconds(600));
        party.UntilShown("Panel_showvs");
        game.Press(Key.Escape);
        party.Fight();
    }

    [Fact]
    public void A_search_that_was_left_is_given_up_on_the_match_page_which_begins_no_match_of_an_event()
    {
        party.Click("btnHeroPvp");
        party.Click("btnFreeStart");
        party.UntilShown("Panel_showvs");
        game.Press(Key.Escape);
        party.UntilPage(LobbyType.Match);
        party.Click("Panel_lobby_Match btnCancel");
        party.UntilShown("btnFreeStart");
        Assert.True(game.OnServer(static (_, player) => player.Room is null));

        game.TurnTo(LobbyType.Home);
        game.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_CHALLENGE_1V1);
        game.TurnTo(LobbyType.Match);
        Assert.Equal(ManagerMatch.FIGHT_RANK_1V1, game.In(static () => ManagerMatch.Instance.FightType));
    }

    [Fact]
    public void A_search_goes_on_whatever_page_is_looked_at()
    {
        party.Click("btnHeroPvp");
        party.Click("btnFreeStart");
        party.UntilShown("Panel_showvs");
        var type = game.In(static () => ManagerMatch.Instance.FightType);
        game.Press(Key.Escape);
        party.UntilPage(LobbyType.Match);
        party.Wait(2);
        party.Click("btnPvpTutorialSelect");
        game.TurnTo(LobbyType.Legend_Friend);
        game.In(static () => PanelLobby.goTutLevel(0));
        party.Click("_conformPageClose");

        game.PassServerTime(TimeSpan.FromSeconds(600));
        party.UntilShown("Panel_showvs");
        Assert.Equal(type, game.In(static () => ManagerMatch.Instance.FightType));
        party.Fight();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_search_that_went_down_with_the_server_is_over(bool isKindLost)
    {
        party.Click("btnHeroPvp");
        party.Click("btnFreeStart");
        party.UntilShown("Panel_showvs");
        game.Press(Key.Escape);
        party.UntilPage(LobbyType.Match);
        game.In(static () => ClientPrefs.isFirstLogin = true);
        game.In(static () => SceneLobby.Current!.ShowPanel(SceneLobby.TutorialListPanel));
        party.UntilShown(SceneLobby.TutorialListPanel);
        if (isKindLost)
            game.In(static () => ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_NONE);
        game.RestartServer();
        party.Until(static _ => !ManagerMatch.Instance.isMapStateBattle);
    }

    [Fact]
    public void A_match_that_is_being_asked_for_keeps_its_kind()
    {
        party.Click("btnHeroPvp");
        var (before, after) = game.In(static () =>
        {
            var type = ManagerMatch.Instance.FightType;
            NetManager.Instance.SendAsync(new FlashAsyncRequest(Protocol.CMD_PING));
            Input.SendClick(PanelManager.Instance.GetPanel<PanelLobby>(PanelLobby.PanelName)!.btnPvpTutorialSelect.Object);
            return (type, ManagerMatch.Instance.FightType);
        });
        Assert.Equal(before, after);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_chest_arrives_on_the_page_of_matches_unless_it_was_seen_among_the_others(bool wasSeen)
    {
        game.In(static () => ManagerChest.Instance.NewChestType = 3);
        game.In(() => PanelManager.Instance.SetPanelActive("Panel_pvp_reward", wasSeen));
        party.Wait(1);
        game.In(static () => PanelManager.Instance.SetPanelActive("Panel_pvp_reward", false));
        party.Click("btnHeroPvp");
        party.Wait(1.5);
        Assert.Equal(!wasSeen, game.Shows("chestReward"));
    }

    [Fact]
    public void A_won_match_brings_a_chest_that_is_queued_and_opened_and_the_next_battle_is_looked_for_at_once()
    {
        party.Click("btnHeroPvp");
        party.Click("btnFree1v1Select");
        party.Click("btnFreeStart");
        MeetComputer();
        party.Fight(leaveBy: "btnNextBattle");
        party.Until(static _ => ManagerMatch.Instance is { MapState: ManagerMatch.MAP_STATE_LOOK, FightType: ManagerMatch.FIGHT_FREE_1V1 });
        party.Click("Panel_showvs btnBack");
        party.UntilShown("chestReward");
        party.Wait(1.5);
        Assert.Equal("1", game.Text("lbPvpRewardNotice"));

        game.Give(new Reward(GameDef.REWARD_TYPE_CHEST, 3, 2), Reward.Gold(300));
        party.Click("Panel_lobby_Match btnPvpReward");
        foreach (var place in new[] { 3, 0, 1, 2 })
        {
            game.Drag(game.Pixels(-225 + 150 * place, 330), game.Pixels(-219, -220));
            party.Wait(0.3);
        }
        Assert.Contains("The queue is full.", game.Read());
        party.Click(Party.Ok);
        Assert.Equal((1, 2), Chests());

        // The third place is bought, the second chest opened for gold, and the first when its time has come.
        var left = game.In(static () => ManagerPayStore.Instance.nTotalPoint
            - GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_CHEST_UNLOCK_SIZE_GOLD, 0) - ManagerChest.Instance.GetPrice(1));
        foreach (var x in new[] { 219, -73 })
        {
            game.Click(game.Pixels(x, -220));
            party.Click(Party.Yes);
        }
        party.TakeRewards();
        Assert.Equal((left, 3), game.In(static () => (ManagerPayStore.Instance.nTotalPoint, (int)ManagerChest.Instance.GetUnlockSize())));
        game.Give(new Reward(GameDef.REWARD_TYPE_CHEST_TIME, 0, 14400));
        party.Wait(1);
        game.Click(game.Pixels(-219, -220));
        party.TakeRewards();
        Assert.Equal((1, 0), Chests());
    }

    [Fact]
    public void An_event_is_climbed_to_its_end_and_pays()
    {
        party.Click("btnMenuPvpEvent");
        party.Click("btnPvpEventStart");
        party.Click("btnJoinFree");
        party.Click(Party.Yes);
        party.Click(Party.Ok);
        game.OnServer(static (_, player) => (player.State.Run!.Wins, player.State.Run.Losses) = (2, 2));
        foreach (var wins in new[] { true, false })
        {
            party.Click("btnEnterStage");
            MeetComputer();
            party.Fight(wins);
            party.UntilPage(LobbyType.PvpEventList);
            party.Wait(6);
            var (hero, ledges) = game.In(() => (game.Find("heroHandler").LocalPosition, game.Find("Panel_pvp_event").Get<Client.Ui.Stages.PanelPvpEvent>()!.stageHandler));
            Assert.Equal(game.In(() => ledges[3].Object.LocalPosition.Y + 110), hero.Y, 0.5);
        }
        Assert.False(game.Shows("btnEnterStage"));
        party.Click("btnSpecialReward");
        party.TakeRewards();
        var money = game.In(static () => PlayerGlobal.Instance.Money);
        party.Click("btnCollectAllReward");
        party.TakeRewards();
        party.UntilPage(LobbyType.PvpEvent);
        Assert.Equal(money + 350, game.In(static () => PlayerGlobal.Instance.Money));

        party.Click("btnPvpEventStart");
        party.UntilShown("btnBuyStageDaimond");
        Assert.Equal((false, true), (game.Shows("btnJoinFree"), game.In(static () => LobbyHeroScroller.isLockHero)));
        game.Open("config");
        Assert.False(game.In(static () => LobbyHeroScroller.isLockHero), "Whoever logs out here can't turn the row of heroes afterwards.");
    }

    [Fact]
    public void A_run_that_ends_with_its_week_offers_its_prizes_to_who_looks_at_the_tower()
    {
        party.Click("btnMenuPvpEvent");
        party.Click("btnPvpEventStart");
        party.Click("btnJoinFree");
        party.Click(Party.Yes);
        party.Click(Party.Ok);
        party.UntilShown("btnEnterStage");
        game.OnServer(static (_, player) => player.State.Run!.Wins = 2);
        game.PassServerTime(TimeSpan.FromDays(7));
        party.UntilShown("btnCollectAllReward");
        Assert.False(game.Shows("btnEnterStage"));
    }

    [Fact]
    public void The_end_of_a_season_shows_grade_reward_and_bonus_once()
    {
        game.OnServer(static (_, player) => (player.State.TwoOnTwo.Score, player.State.TwoOnTwo.WasPlayed) = (3000, true));
        game.PassServerTime(TimeSpan.FromDays(30));
        foreach (var text in new[] { "Rune", "SilverX1200", "GoldX100" })
        {
            party.Until(_ => game.Shows("Panel_Rank_Result") && game.Text("lbContent") == text);
            party.Click("Panel_Rank_Result btnClose");
        }
        Assert.Equal((false, 1750), (game.Shows("Panel_Rank_Result"), game.In(static () => PlayerGlobal.Instance.Rank_Score)));
    }

    private (int Won, int Queued) Chests() => game.In(static () => (ManagerChest.Instance.GetChestNum(), ManagerChest.Instance.UnlockList.Count));

    private void MeetComputer()
    {
        party.UntilShown("Panel_showvs");
        game.PassServerTime(TimeSpan.FromSeconds(600));
    }
}
