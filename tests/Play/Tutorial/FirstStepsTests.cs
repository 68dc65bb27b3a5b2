using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;
using Runemarch.Server.Web;
using Runemarch.Tests.Play.Start;
using Xunit;
using static Runemarch.Client.Battle.Flow.SceneBattle.eTutorial;
using static Runemarch.Client.Data.FunctionStateManager;

namespace Runemarch.Tests.Play;

public sealed class FirstStepsTests(ITestOutputHelper output)
{
    /// <summary>In a lesson only the taught cell or control answers, so getting through shows that the finger lay on it.</summary>
    [Theory]
    [InlineData(720, 1280)]
    [InlineData(1280, 720)]
    [InlineData(400, 700)]
    public void The_finger_leads_a_newcomer_through_lessons_adventure_and_loadout(int width, int height)
    {
        const double readingTime = 3;
        using var game = new GameRun(width, height, server: GameRun.Newcomer);
        var (errors, screens) = (new List<string>(), new HashSet<string>());
        game.In(() => Log.Written += line => errors.AddRange(line.Type is LogType.Error or LogType.Exception ? [line.Text] : []));
        var start = game.In(static () => Time.Now);
        var pupil = new FingerFollower(game)
        {
            BeforeAct = _ =>
            {
                game.Wait(readingTime);
                screens.Add(game.In(static () => SceneLobby.Current?.SubSceneName ?? $"{GameGlobal.Instance.StageID}"));
            },
        };

        pupil.FinishFirstSteps();

        var minutes = (game.In(static () => Time.Now) - start) / 60;
        output.WriteLine($"{minutes:0.0} minutes");
        Assert.InRange(minutes, 0, 15);
        Assert.Superset(new HashSet<string> { "61", "62", "63", "4021", "shop", "heroequip" }, screens);
        Assert.Superset(new HashSet<int> { 51, 52, 53, 54, 85 }, game.OnServer(static (_, player) => player.State.Quests.Done.ToHashSet()));
        Assert.Single(File.ReadAllLines(Path.Combine(game.Host.Device.DataFolder!, "events.log")), static line => line.Contains(" Success ", StringComparison.Ordinal));
        Assert.Empty(errors);
    }

    [Theory]
    [InlineData("level2", true)]
    [InlineData("level3", false)]
    public void Who_knows_such_games_is_led_to_a_fight_at_once(string level, bool isShownAround)
    {
        using var game = new GameRun(server: GameRun.Newcomer);
        new FingerFollower(game).Until(() => game.CanPress(level));
        game.Click(level);
        game.Click("btnChoice");

        var screens = new HashSet<string>();
        var pupil = new FingerFollower(game) { BeforeAct = _ => screens.Add(game.In(static () => SceneLobby.Current?.SubSceneName ?? $"{GameGlobal.Instance.StageID}")) };
        pupil.FinishFirstSteps();

        Assert.Equal((true, false, isShownAround), (screens.Contains("4021"), screens.Contains("61"), screens.Contains("heroequip")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_closes_the_game_or_loses_the_link_on_the_way_is_picked_up_again(bool closes)
    {
        Func<bool>[] moments =
        [
            static () => SceneBattle.eMessageStep == T1NormalAtk01,
            static () => SceneBattle.eMessageStep == T2Minion,
            static () => PanelManager.Instance.PanelIsActive("Panel_hero_prepare") && PanelTutorial.isTutorial(),
            static () => SceneLobby.Current?.SubSceneName == "heroequip",
        ];
        using var server = new TestServer(GameRun.Newcomer);
        using var machine = new Machine();
        var game = Start();

        foreach (var moment in moments)
        {
            var pupil = new FingerFollower(game);
            pupil.Until(moment, pupil.DoTheObvious, patience: 900);
            game.HearServer();
            if (closes)
                game = Start();
            else
                server.Restart();
        }

        new FingerFollower(game).FinishFirstSteps();

        GameRun Start()
        {
            var started = machine.Start(HomeDoor.DoorOf(() => server.Game));
            started.SignIn();
            return started;
        }
    }

    [Fact]
    public void Keys_pushes_and_a_server_that_restarts_at_every_step_leave_the_way_open()
    {
        using var game = new GameRun(server: GameRun.Newcomer);
        var pupil = new FingerFollower(game) { BeforeAct = (_ => ChooseSoldier(game)) + Troubles.AtEveryStep(game) };

        pupil.FinishFirstSteps();
    }

    /// <summary>The steps of a lesson aren't among them: nobody keeps anything of a lesson before its last page.</summary>
    [Fact]
    public void Who_closes_the_game_at_every_step_of_the_guide_still_comes_to_its_end()
    {
        using var server = new TestServer(GameRun.Newcomer);
        using var machine = new Machine();
        var seen = new HashSet<string>();

        for (var isDone = false; !isDone;)
        {
            var game = machine.Start(HomeDoor.DoorOf(() => server.Game));
            game.SignIn();
            var pupil = new FingerFollower(game) { BeforeAct = _ => ChooseSoldier(game) };
            pupil.Until(() => (isDone = Instance.CheckFunctionTutorial(FUNCTION_GUIDE_1V1_RANK)) || (pupil.Wanted is not null && seen.Add(Troubles.StepOf(game))),
                pupil.DoTheObvious, patience: 900);
            game.HearServer();
        }

        output.WriteLine($"{seen.Count} steps");
        Assert.InRange(seen.Count, 15, 40);
    }

    private static void ChooseSoldier(GameRun game)
    {
        if (game.Shows("level2"))
            game.Click("level2");
    }
}
