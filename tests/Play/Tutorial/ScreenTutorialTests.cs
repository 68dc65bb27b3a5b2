using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Server.Goods;
using Runemarch.Server.People;
using Xunit;
using static Runemarch.Client.Data.FunctionStateManager;

namespace Runemarch.Tests.Play;

public sealed class ScreenTutorialTests
{
    private const string WayBackFromMap = "btnReturn";

    [Theory]
    [InlineData(0, 0, -450, 0)]
    [InlineData(0, -200, 0, 0)]
    [InlineData(0, -201, 0, 2)]
    [InlineData(0, 201, 0, 3)]
    [InlineData(0, -300, -500, 1)]
    [InlineData(4, -300, -500, 3)]
    public void The_hand_comes_from_where_there_is_room(int direction, int x, int y, int expected) =>
        Assert.Equal(expected, PanelTutorial.FingerDirection(direction, new Vector3(x, y, 0)));

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(5, 0, 2)]
    [InlineData(5, 7, 3)]
    [InlineData(0, 7, 4)]
    public void A_bubble_opens_towards_the_room(int x, int y, int expected) => Assert.Equal(expected, PanelTutorial.BubblePlace(new MapVector(x, y), 300, 100));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_feature_that_opens_later_is_shown_on_things_that_are_there(bool isTroubled)
    {
        using var game = GameRun.Seeded(static (_, player) => player.State.FeatureTutorials.ExceptWith(
            FunctionDataPacket.Instance.DataList.Where(static row => row.lv is > 1 and < FunctionGameData.NEVER).Select(static row => row.id)));
        var told = new HashSet<int>();
        var pupil = new FingerFollower(game);
        pupil.BeforeAct = _ =>
        {
            // A late answer about an earlier tutorial would name that one.
            game.HearServer();
            told.Add(game.In(static () => FunctionStateManager.Instance is var seen && seen.CheckFunctionTutorialPlay() ? seen.GetFunctionTutorial() : 0));
        };
        pupil.BeforeAct += isTroubled ? Troubles.AtEveryStep(game) : null;

        pupil.Until(static () => !FunctionStateManager.Instance.CheckFunctionTutorialPlay(), pupil.DoTheObvious);

        // The last feature of a level tells of all that it opens.
        const int toldByAnother = 1000;
        Assert.Equal(game.In(static () => FunctionDataPacket.Instance.DataList.Count(static row => row.lv is > 1 and < FunctionGameData.NEVER && row.tut != toldByAnother)), told.Count);
    }

    [Theory]
    [InlineData(TUTORIAL_TYPE_PLAYERINFO, "btnPlayerInfo")]
    [InlineData(TUTORIAL_TYPE_PVE, "btnMenuStage")]
    [InlineData(TUTORIAL_TYPE_PVE, WayBackFromMap)]
    [InlineData(TUTORIAL_TYPE_GUILD, "barGuild")]
    [InlineData(TUTORIAL_TYPE_PVP_SPECIAL, "btnPvpReward")]
    public void A_screen_explains_itself_at_the_first_visit_only(int mark, string way)
    {
        using var game = GameRun.Seeded((realm, player) =>
        {
            player.State.ScreenTutorials.Remove(mark);
            realm.Purse.Give(player, [new Reward(GameDef.REWARD_TYPE_CHEST, 2, 1)]);
        });
        if (way == WayBackFromMap)
            game.TurnTo(SubSceneHome.LobbyType.AdventureList);

        game.Click(way);

        Assert.True(game.WaitUntil(PanelTutorial.isTutorial));
        var pupil = new FingerFollower(game) { BeforeAct = Troubles.AtEveryStep(game) };
        pupil.Until(static () => !PanelTutorial.isTutorial(), pupil.DoTheObvious);
        game.HearServer();
        Assert.True(game.OnServer((_, player) => player.State.ScreenTutorials.Contains(mark)));
    }

    [Fact]
    public void The_finger_opens_the_first_special_reward()
    {
        const int lastOfTheRoad = 4023;
        using var game = GameRun.Seeded(static (_, player) =>
        {
            player.State.ScreenTutorials.Remove(TUTORIAL_TYPE_ADVENTURE_SPECIAL);
            foreach (var stage in new[] { 4021, 4022, lastOfTheRoad })
                player.State.Stages[stage] = new StageProgress { IsOpen = true, Stars = [true, true, true] };
        });
        game.In(static () => SubSceneHome.LobbyHeroScroller.SlideTo(2, 0, false));
        game.TurnTo(SubSceneHome.LobbyType.Adventure);
        game.Await("btnAdvStart");

        game.Click("btnAdvStart");

        new FingerFollower(game).Until(static () => StageManager.Instance.IsSpecialCollect(lastOfTheRoad));
    }

    [Fact]
    public void The_help_of_the_profile_plays_its_tutorial_on_the_page_of_ranks()
    {
        using var game = new GameRun();
        game.Open("playerinfo");
        game.Click("btn03");
        game.Click("btnInfoPage");
        game.Await("selectMenu");
        game.Click(game.In(() => GameRun.PlaceOf(game.Host, game.Find("selectMenu").Children.Last(static chapter => chapter.Active))));

        game.Click("btnReplay");

        Assert.Equal((true, PanelPlayerInfo.ePlayerInfoMode.Rank), game.In(static () => (PanelTutorial.isTutorial(), PanelPlayerInfo.PlayerInfoMode)));
        new FingerFollower(game).Until(static () => !PanelTutorial.isTutorial());
    }

    [Fact]
    public void No_tutorial_stays_over_the_screen()
    {
        const int missing = 9999;
        using var game = new GameRun();

        Play(missing);
        game.Step(3);
        Assert.False(game.In(PanelTutorial.isTutorial));

        // A second one takes the place of the first, and outlives the screen that asked for it.
        Play(TUTORIAL_DEFINE_PVE);
        Play(TUTORIAL_DEFINE_GUILD_PC);
        game.Open("mail");
        Assert.False(game.Shows("StepFocus"));
        game.Click("SkipBtn");
        Assert.False(game.In(PanelTutorial.isTutorial));

        void Play(int id) => game.In(() => PanelManager.Instance.GetPanel(PanelLobby.PanelName)!.PlayTutorial(id));
    }

    [Fact]
    public void The_first_hunt_stands_still_while_it_is_explained()
    {
        const int hunt = 2001;
        using var game = GameRun.Seeded(static (_, player) => player.State.ScreenTutorials.Remove(TUTORIAL_TYPE_LEGEND_STAGE));
        game.EnterStage(game.In(static () => StageManager.Instance.IsStageOpen(hunt)) ? hunt : hunt + 10, ManagerMatch.FIGHT_WEAPON_HUNT, 2);
        game.Await("Btn_start");
        game.Wait(1);
        game.Click("Btn_start");

        game.Await("MsgBubble");
        var phase = game.In(static () => SceneBattle.Instance.curState);
        game.Wait(10);

        Assert.Equal(phase, game.In(static () => SceneBattle.Instance.curState));
        new FingerFollower(game).Until(MousePlayer.MayAct);
    }
}
