using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>Stages against the computer, from the home page and back, with the mouse.</summary>
public sealed class StagePageTests : IDisposable
{
    private readonly GameRun game = GameRun.Seeded(static (_, player) =>
    {
        player.State.Stages[4021] = new StageProgress { IsOpen = true, Stars = [true, false, false] };
        player.State.Stages[4022] = new StageProgress { IsOpen = true, Stars = [true, true, true] };
        player.State.Stages[4023] = new StageProgress { IsOpen = true };
    });

    private readonly Party party;

    public StagePageTests()
    {
        party = new Party(game);
        Choose(hero: 2);
        party.Click("btnMenuStage");
    }

    private int Selected => game.In(static () => PanelManager.Instance.GetPanel<PanelLobby_Adventure>(PanelLobby_Adventure.PanelName)!.SelectedStage);

    private static int Played => GameGlobal.Instance.StageID;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_first_win_drops_its_stars_opens_the_next_stage_and_wakes_its_chest()
    {
        party.Click("btnAdvStart");
        party.Wait(1);
        party.Click(() => Cell(6021));
        Assert.Equal(4023, Selected);
        party.Click("btnSpecialReward");
        Assert.True(game.Shows("Panel_show_reward"));
        party.Click("Panel_show_reward btnBack");

        party.Click("btnEnterStage");
        party.Fight();
        party.UntilShown("blockTouchObj");
        Assert.Equal((0, false, false), game.In(() => (Stars(4023), Cell(6021).isOpen, Cell(4023).spSpecialReward_able!.Object.Active)));
        // A message that redraws the page doesn't give the end away.
        game.OnServer(static (_, player) => player.Send(StagePushes.All(player.State)));
        party.UntilShown("fx_lock");
        Assert.Equal((3, false), game.In(() => (Stars(4023), Cell(6021).isOpen)));
        party.UntilShown("btnReturn");
        party.Wait(1);
        Assert.Equal((6021, true), (Selected, game.In(() => Cell(6021).isOpen)));

        party.Click("btnSpecialReward");
        party.TakeRewards();
        Assert.True(game.In(() => Cell(4023).spSpecialReward_opened!.Object.Active));
        Assert.Equal(0, game.In(static () => SceneGlobal.Instance.nLockMissionNote));
        party.Click("btnReturn");
        party.UntilShown("btnAdvStart");
    }

    /// <summary>Straight after the battle the map has moved on, and the chest with it.</summary>
    [Fact]
    public void The_first_chest_lies_beside_the_words_about_it_and_a_tap_on_it_takes_the_prize()
    {
        using var newcomer = GameRun.Seeded(static (_, player) =>
        {
            player.State.Stages[4023] = new StageProgress { IsOpen = true };
            player.State.ScreenTutorials.Remove(FunctionStateManager.TUTORIAL_TYPE_ADVENTURE_SPECIAL);
            // The stage has opened a feature too, whose guide leads home.
            player.State.FeatureTutorials.Remove(FunctionStateManager.FUNCTION_TYPE_LEGEND_2);
        });
        newcomer.EnterStage(4023, ManagerMatch.FIGHT_HERO_ADVENTURE, hero: 2);
        var own = new Party(newcomer);
        own.Fight();
        var pupil = new FingerFollower(newcomer);
        own.Until(_ => pupil.Wanted is not null);
        own.Wait(1);
        var (chest, words) = newcomer.In(static () => (Heights("spSpecialReward_able"), Heights("spMessageBG")));
        Assert.True(chest.High < words.Low || chest.Low > words.High, $"The chest is at {chest}, the words are at {words}.");
        newcomer.Click(pupil.Wanted!.Value);
        own.TakeRewards();
        Assert.True(newcomer.In(static () => StageManager.Instance.IsSpecialCollect(4023)));

        static (float Low, float High) Heights(string name)
        {
            var thing = Host.Current.FindObject(name)!;
            var (middle, half) = (thing.Position.Y * ScreenSpace.UnitsPerWorld, thing.Get<Widget>()!.Height / 2f);
            return (middle - half, middle + half);
        }
    }

    [Fact]
    public void Whoever_is_called_away_while_the_stars_fall_finds_the_way_back()
    {
        party.Click("btnAdvStart");
        party.Wait(1);
        party.Click("btnEnterStage");
        party.Fight();
        party.UntilShown("blockTouchObj");
        party.Wait(2.5);
        game.Open("mail");
        game.Press(Key.Escape);
        party.UntilShown("btnReturn");
        party.Wait(1);
        Assert.Equal((6021, true), (Selected, game.Shows("btnEnterStage")));
    }

    [Theory]
    [InlineData(true, 4022)]
    [InlineData(false, 4021)]
    public void After_an_old_stage_the_choice_moves_on_only_for_new_stars(bool wins, int selected)
    {
        party.Click("btnAdvStart");
        party.Wait(1);
        game.Drag(game.Pixels(0, 0), game.Pixels(0, -390), steps: 30);
        party.Wait(1.5);
        party.Click(() => Cell(4021));
        party.Click("btnEnterStage");
        party.Fight(wins);
        party.UntilPage(LobbyType.AdventureList);
        party.Wait(4);
        Assert.Equal((selected, false, true), (Selected, game.Shows("fx_lock"), game.Shows("btnEnterStage")));
        if (wins)
            return;

        // What is chosen instead stays so, whatever the server sends.
        party.Click(() => Cell(4022));
        game.OnServer(static (_, player) => player.Send(StagePushes.All(player.State)));
        party.Wait(0.5);
        Assert.Equal(4022, Selected);
    }

    [Fact]
    public void A_stage_that_is_asked_for_while_the_link_is_cut_begins_when_it_is_back_though_its_page_was_left()
    {
        party.Click("btnAdvStart");
        party.Wait(1);
        game.CutLink();
        party.Until(static _ => !NetManager.Instance.IsConnected);
        game.Click("btnEnterStage");
        game.Open("mail");
        party.Begin();
        Assert.Equal((4023, ManagerMatch.FIGHT_HERO_ADVENTURE), game.In(static () => (Played, ManagerMatch.Instance.FightType)));
    }

    [Fact]
    public void Another_battle_that_is_asked_for_twice_is_paid_once_and_played()
    {
        party.Click("btnAdvStart");
        party.Wait(1);
        party.Click("btnEnterStage");
        party.Begin();
        Party.Decide(game, winner: game.In(static () => BattleGlobal.Instance.MyPlayerTeamID));
        party.UntilShown("btnNext");
        party.Wait(4);
        var next = game.PlaceOf("btnNext");
        game.Click(next);
        party.UntilShown("btnNextBattle");
        party.Wait(2);
        // Who taps "Next" twice pays for nothing.
        Assert.NotEqual("btnNextBattle", game.In(() => game.Host.Input.HitTest(next)?.Name));

        var energy = game.In(static () => PlayerGlobal.Instance.Energy);
        game.CutLink();
        party.Until(static _ => !NetManager.Instance.IsConnected);
        foreach (var button in new[] { "btnNextBattle", "btnNextBattle", "btnLeave" })
            game.Click(button);
        party.Begin();
        Assert.Equal((4023, ManagerMatch.FIGHT_HERO_ADVENTURE), game.In(static () => (Played, ManagerMatch.Instance.FightType)));
        Assert.Equal(energy - game.In(static () => StageManager.Instance.GetItem(4023)!.CostAP), game.In(static () => PlayerGlobal.Instance.Energy));
    }

    [Fact]
    public void A_stage_for_sale_is_bought_on_its_map()
    {
        game.Give(Reward.Gold(500));
        Choose(hero: 11);
        party.Click("btnChallenge");
        party.Click("btnAdvStart");
        party.UntilShown("groupBuy");
        var goal = game.In(static () => GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, GameData.Instance.GetStageData(16110)!.comment[0]));
        Assert.Equal((goal, false), (game.Text("lbInfoText"), game.Shows("btnEnterStage")));
        party.Click("btnBuyStageDaimond");
        party.Click(Party.Yes);
        party.UntilShown("fx_lock");
        party.UntilShown("btnEnterStage");
        party.Click("btnEnterStage");
        party.Until(static _ => Played == 16110);
    }

    [Theory]
    [InlineData("btnDailySelect", 310, LobbyType.Daily, 1003)]
    [InlineData("btnEventSelect", 390, LobbyType.Event, 3002)]
    public void The_marked_sign_is_played_also_after_a_redraw_and_the_lobby_returns_to_its_page(string menu, float sign, LobbyType page, int stage)
    {
        party.Click(menu);
        party.Wait(1.5);
        game.Click(game.Pixels(250, sign));
        game.OnServer(static (_, player) => player.Send(StagePushes.All(player.State)));
        party.Click("btnBattleStart");
        party.Until(_ => Played == stage);
        party.Fight();
        party.UntilPage(page);
        party.UntilShown("btnBattleStart");
        if (page == LobbyType.Daily)
            Assert.Equal("1/3", game.Text("lbDailyCount"));
    }

    [Fact]
    public void The_pack_that_an_event_brings_is_opened_on_its_page()
    {
        party.Click("btnEventSelect");
        party.Wait(1.5);
        game.Click(game.Pixels(250, 310));
        party.Click("btnBattleStart");
        party.Fight();
        party.Until(static _ => SceneLobby.Current?.SubSceneName == "itempack");
        party.Wait(3);
        game.Press(Key.Escape);
        party.UntilPage(LobbyType.Event);
        party.UntilShown("btnBattleStart");
    }

    [Theory]
    [InlineData("btnDailySelect", "DailyTitle")]
    [InlineData("btnEventSelect", "EventTitle")]
    public void A_level_is_chosen_for_one_visit(string page, string title)
    {
        party.Click(page);
        party.Wait(1.5);
        var first = game.Text(title);
        game.Click(game.Pixels(250, 310));
        party.Wait(0.5);
        Assert.NotEqual(first, game.Text(title));
        party.Click("barHero");
        party.Wait(1);
        game.Press(Key.Escape);
        party.UntilShown("btnBattleStart");
        party.Wait(1);
        Assert.Equal(first, game.Text(title));
    }

    [Fact]
    public void When_the_day_turns_the_daily_page_offers_the_new_place()
    {
        party.Click("btnDailySelect");
        party.Wait(1.5);
        game.Click(game.Pixels(250, 390));
        game.PassServerTime(TimeSpan.FromDays(1));
        game.HearServer();
        party.Wait(0.2);
        Assert.Equal("Stone Field I", game.Text("DailyTitle"));
    }

    [Fact]
    public void A_legend_can_be_hunted_alone_and_nobody_is_invited_without_the_energy()
    {
        party.Click("btnWeaponHuntSelect");
        party.Wait(1);
        game.Click(game.Pixels(250, 390));
        party.Click("btnSelectHeroWeaponHunt");
        party.Begin();
        Assert.Equal((2002, ManagerMatch.FIGHT_WEAPON_HUNT), game.In(static () => (Played, ManagerMatch.Instance.FightType)));
        party.Fight();
        party.UntilPage(LobbyType.Home);

        game.OnServer(static (realm, player) =>
        {
            Runemarch.Server.Social.FriendDesk.Befriend(player, realm.People.MadeUp[0]);
            realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, (int)realm.Purse.Has(player, GameDef.REWARD_TYPE_ENERGY) - 11);
        });
        game.RestartServer();
        game.TurnTo(LobbyType.Legend_Friend);
        party.Click("btnSelectFriendWeaponHunt");
        party.Wait(1);
        party.Click("InviteFriendsv svi00");
        party.Click(Party.Ok);
        Assert.False(game.OnServer(static (_, player) => player.Room is not null) || game.Shows("Panel_Msgbox"));
        party.Click("btnFriendBack");
        party.Click("Panel_lobby_Legend btnCancel");
        party.UntilPage(LobbyType.Home);
    }

    private void Choose(int hero)
    {
        game.In(() => LobbyHeroScroller.SlideTo(hero, 0, false));
        party.Wait(1);
    }

    private StageIconHandler Cell(int stage) => Party.CellOf(game, stage)!;

    private int Stars(int stage) => Cell(stage).spStar.Count(static star => star.Object.Active);
}
