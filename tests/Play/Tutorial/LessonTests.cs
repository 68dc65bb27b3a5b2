using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Battle.Flow.SceneBattle.eTutorial;

namespace Runemarch.Tests.Play;

public sealed class LessonTests
{
    private static readonly Key[] keys = [Key.Space, Key.Q, Key.W, Key.E, Key.D, Key.F, Key.B, Key.Tab, Key.Escape, Key.F1];

    private static bool IsOver => PanelBattleTutorial.Current is { StepWin.ActiveInHierarchy: true };

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_fidget_gets_through(int lesson)
    {
        using var game = new GameRun();
        var chance = new Random(lesson);
        var pupil = Begin(game, lesson);

        // Between the steps as well as in them.
        pupil.BeforeAct = wanted => Fidget(game, chance, wanted, 12);
        pupil.Until(static () => IsOver, () => Fidget(game, chance, null, 1), patience: 120);

        Assert.Equal(new[] { T1Win, T2Win, T3Win }[lesson], game.In(static () => SceneBattle.eMessageStep));
    }

    [Fact]
    public void A_path_that_is_let_go_over_the_enemy_is_not_taken_for_a_strike()
    {
        using var game = new GameRun();
        var pupil = Begin(game, 2);
        pupil.Until(() => SceneBattle.eMessageStep == T3NormalAtk && pupil.Wanted is not null);
        var (enemy, right, up) = (pupil.Wanted!.Value, new Vector2(109, 0), new Vector2(0, 109));

        game.Drag([enemy + right, enemy + right + up, enemy + up, enemy]);
        game.Wait(2);

        Assert.Equal((T3NormalAtk, new MapVector(1, 4)), game.In(static () => (SceneBattle.eMessageStep, SceneBattle.Instance.CurrentPlayer!.chessPosition)));
        pupil.FinishLesson();
    }

    [Fact]
    public void A_tap_on_what_the_teacher_says_reaches_no_cell_beneath()
    {
        using var game = new GameRun();
        var pupil = Begin(game, 2);
        pupil.Until(() => SceneBattle.eMessageStep == T3UseSkill0301 && pupil.Wanted is not null);
        foreach (var x in (int[])[-270, -160, -50, 50, 160, 270])
        {
            game.Click(game.Pixels(x, -280));
            game.Wait(0.2);
            Assert.Empty(game.In(static () => SceneBattle.Instance.CurrentPlayer!._pathRecord.ToList()));
        }
        pupil.FinishLesson();
    }

    [Theory]
    [InlineData(0, T1WalkInfo, T1WalkArea)]
    [InlineData(1, T2Minion, T2WalkArea01)]
    public void Who_taps_before_the_teacher_waits_for_it_plans_no_walk(int lesson, SceneBattle.eTutorial telling, SceneBattle.eTutorial next)
    {
        using var game = new GameRun();
        var pupil = Begin(game, lesson);
        pupil.Until(() => SceneBattle.eMessageStep == telling);
        while (game.In(() => SceneBattle.eMessageStep != next))
        {
            game.Click(game.Pixels(-54, -270));
            game.Wait(0.1);
            Assert.Empty(game.In(static () => SceneBattle.Instance.CurrentPlayer!._pathRecord.ToList()));
        }
    }

    [Fact]
    public void The_first_path_can_be_drawn_along_the_dots()
    {
        using var game = new GameRun();
        var pupil = Begin(game, 0);
        pupil.Until(() => SceneBattle.eMessageStep == T1WalkArea && pupil.Wanted is not null);
        var dots = game.In(() => PanelBattleTutorial.Current!.ShowDot.Select(dot => GameRun.PlaceOf(game.Host, dot)).ToList());

        game.Drag([dots[0] - new Vector2(0, 109), .. dots]);

        Assert.True(game.WaitUntil(static () => SceneBattle.eMessageStep == T1NormalAtk01));
    }

    [Fact]
    public void The_tower_of_which_the_teacher_warns_hurts_the_pupil()
    {
        using var game = new GameRun();
        var pupil = Begin(game, 2);
        pupil.Until(() => SceneBattle.eMessageStep == T3TowerAtk);
        int Life() => game.In(static () => SceneBattle.Instance.CurrentPlayer!.hpBase);
        var before = Life();
        pupil.FinishLesson();
        Assert.True(Life() < before - 200, $"{before} and then {Life()}");
    }

    [Fact]
    public void A_skill_may_be_pressed_and_aimed_within_two_frames()
    {
        using var game = new GameRun();
        var pupil = Begin(game, 2);
        pupil.Until(() => SceneBattle.eMessageStep == T3UseSummonSkill0101 && pupil.Wanted is not null);
        var ground = game.In(static () => SceneBattle.Instance.WorldToGridPoint(Map.Instance.MapToWorldPoint(SceneBattle.TaughtCell(T3UseSummonSkill0102)!.Value, 1)));
        var cell = game.In(() => game.Host.Drawing.CameraOf(game.Find("SkillButton03").Layer)!.WorldToScreen(ground));

        Tap(game, pupil.Wanted!.Value);
        game.Step();
        Tap(game, new Vector2(cell.X, cell.Y));

        pupil.FinishLesson();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Two_clicks_in_one_frame_do_a_step_once(int lesson)
    {
        using var game = new GameRun();
        var pupil = Begin(game, lesson);
        pupil.BeforeAct = wanted =>
        {
            Tap(game, wanted);
            Tap(game, wanted);
            game.Step();
        };

        // The store's way out lies over that of the lesson.
        pupil.Until(static () => IsOver, pupil.DoTheObvious, patience: 300);
    }

    [Theory]
    [InlineData(0, T1NormalAtk01)]
    [InlineData(1, T2UseSkill010101)]
    public void Who_presses_and_holds_as_told_sees_reach_or_card_and_is_still_at_that_step(int lesson, SceneBattle.eTutorial step)
    {
        using var game = new GameRun();
        var pupil = Begin(game, lesson);
        pupil.Until(() => SceneBattle.eMessageStep == step && pupil.Wanted is not null);
        bool IsExplained() => game.In(() => lesson == 0
            ? Map.Instance.GridManager.GetUnit(2, 5) is { gridEnemyAttack.ActiveInHierarchy: true }
            : PanelManager.Instance.PanelIsActive(ShowSkillParam.PanelName));
        if (lesson == 0)
            game.In(static () => SceneBattle.Instance.CurrentEnemy!.ShowOtherAttackRange(false));
        var (before, during) = (IsExplained(), false);
        game.Stepping = () => during |= IsExplained();

        game.Click(pupil.Wanted!.Value, held: 1.5);
        game.Wait(2);

        Assert.Equal((false, true, step), (before, during, game.In(static () => SceneBattle.eMessageStep)));
        pupil.Until(() => SceneBattle.eMessageStep > step);
    }

    [Fact]
    public void Words_come_with_the_finger_above_or_below_the_ring()
    {
        using var game = new GameRun();
        Begin(game, 0);
        var teacher = game.In(static () => PanelBattleTutorial.Current!);

        foreach (var (scale, isBottom, y) in new[] { (3f, false, 144f), (4, false, 261), (4, true, -162) })
        {
            game.In(() => teacher.showFocusWithFinger(new Vector3(20, 0, 0), scale, null, "Here", isBottom));
            game.Wait(0.5);
            Assert.Equal(("Here", new Vector3(20, y, 0)), (game.Text("TeachText"), teacher.TeachText.Object.LocalPosition));
        }

        game.In(teacher.isTutorialEndTurn);
        game.Step(2);
        Assert.False(game.Shows("TeachText") || game.Shows("FingerTeacher"));
    }

    [Fact]
    public void The_item_page_turns_its_card_and_gives_the_buttons_back()
    {
        using var game = new GameRun();
        Begin(game, 0);
        Quit(game, "_yesnoPageBtnYes");
        game.Await("btnRetry");
        var teacher = game.In(static () => PanelBattleTutorial.Current!);
        game.In(() => teacher.btnShowItem.Active = true);

        game.Click("btnShowItem");
        Assert.True(game.Shows("ItemBack"));
        game.Wait(1);

        Assert.Equal((false, false, true, true), (game.Shows("StepWin"), game.Shows("ItemBack"), teacher.ItemCard.Object.ActiveInHierarchy, game.Shows("fxItemCard")));
        Assert.Equal((Vector3.One, Quaternion.Identity), (teacher.Item.LocalScale, teacher.Item.LocalRotation));
        Assert.True(game.CanPress("btnRetry"));
    }

    [Fact]
    public void After_a_lesson_that_was_quit_halfway_a_battle_is_normal()
    {
        using var game = new GameRun();
        Func<bool>[] moments =
        [
            static () => SceneBattle.eMessageStep == T1EndTurn && SceneBattle.tutorialMessageOn,
            static () => SceneBattle.eMessageStep == T2Buy01,
            static () => SceneBattle.isTutorialTowerControl,
        ];
        foreach (var (lesson, moment) in moments.Index())
        {
            Begin(game, lesson).Until(moment);
            Quit(game, "_yesnoPageBtnYes");
            game.Await("btnRetry");
            game.Click("btnRetry");
            game.Await("btnBackTut");
            game.In(static () => PanelManager.Instance.SetPanelActive(SceneLobby.TutorialListPanel, false));

            game.EnterSkirmish();
            new Party(game).Begin();

            Assert.Equal((false, false, null), game.In(static () => (SceneBattle.isTutorialTowerControl, SceneBattle.tutorialMessageOn, PanelBattleTutorial.Current)));
            game.In(static () => GameGlobal.Instance.SwitchLobby());
            game.Wait(1);
            game.WaitForLobby();
        }
    }

    [Fact]
    public void Who_thinks_better_of_quitting_goes_on()
    {
        using var game = new GameRun();
        var pupil = Begin(game, 2);
        pupil.BeforeAct = _ => Quit(game, "_yesnoPageBtnNo");

        pupil.Until(static () => SceneBattle.eMessageStep == T3Win);
    }

    [Theory]
    [InlineData("_yesnoPageBtnNo")]
    [InlineData("_yesnoPageBtnYes")]
    public void The_question_of_quitting_may_outlive_the_lesson(string answer)
    {
        using var game = new GameRun();
        var errors = new List<string>();
        game.In(() => Log.Written += line => errors.AddRange(line.Type == LogType.Exception ? [line.Text + line.Trace] : []));
        Begin(game, 0);
        game.Click("btnQuit");
        game.Await(answer);
        // So it is for a moment when the player comes back from a lost link.
        game.In(static () => GameGlobal.Instance.StageID = 0);
        game.Click(answer);
        game.Wait(1);
        Assert.Empty(errors);
    }

    [Fact]
    public void A_lesson_pays_once_and_can_be_played_again_from_its_list()
    {
        using var game = GameRun.Seeded(static (_, player) =>
        {
            player.State.ScreenTutorials.Remove(FunctionStateManager.TUTORIAL_TYPE_LEVEL_1);
            player.State.Quests.Done.Remove(51);
        });
        var pupil = new FingerFollower(game);
        var money = new List<int> { game.In(static () => PlayerGlobal.Instance.Money) };
        game.In(static () => SceneLobby.Current!.ShowPanel(SceneLobby.TutorialListPanel));

        for (var i = 0; i < 2; i++)
        {
            game.Await("lesson1");
            pupil.Until(() => game.CanPress("lesson1"), pupil.DoTheObvious);
            Assert.Equal(i > 0, game.In(static () => PanelManager.Instance.GetPanel<PanelNewbieTutor>(SceneLobby.TutorialListPanel)!.gpTutorialLevel[0].spTutorClear.Object.Active));
            game.Click("lesson1");
            pupil.FinishLesson();
            game.Click("btnRetry");
            game.HearServer();
            money.Add(game.OnServer(static (_, player) => player.State.Money));
        }

        Assert.Equal([money[0], money[0] + 300, money[0] + 300], money);
    }

    private static FingerFollower Begin(GameRun game, int lesson)
    {
        game.In(() => PanelLobby.goTutLevel(lesson));
        Assert.True(game.WaitUntil(static () => PanelBattleTutorial.Current is { IsActive: true }, 30), game.Read());
        return new FingerFollower(game);
    }

    private static void Tap(GameRun game, Vector2 place)
    {
        game.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        game.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
    }

    private static void Quit(GameRun game, string answer)
    {
        game.Click("btnQuit");
        game.Await(answer);
        game.Click(answer);
        game.Wait(0.5);
    }

    /// <summary>Clicks, long presses and drags all over the screen below the way out, every key, and a push.</summary>
    private static void Fidget(GameRun game, Random chance, Vector2? wanted, int times)
    {
        for (var i = 0; i < times; i++)
        {
            foreach (var act in (Action[])
            [
                () => game.Click(Anywhere()),
                () => game.Click(game.Pixels(chance.Next(-360, 360), chance.Next(-630, -430))),
                () => game.Click(Anywhere(), held: i % 4 == 0 ? 1 : 0),
                () => game.Drag(Anywhere(), wanted ?? Anywhere(), steps: 6),
                () => game.Press(keys[chance.Next(keys.Length)]),
            ])
            {
                // One more click could begin the next lesson.
                if (game.In(static () => IsOver || SceneBattle.eMessageStep is T1Win or T2Win or T3Win))
                    return;
                act();
            }
            game.In(static () => PanelManager.Instance.MarkActivePanelDirty());
            if (game.Shows("_yesnoPageBtnNo"))
                game.Click("_yesnoPageBtnNo");
        }

        Vector2 Anywhere() => game.Pixels(chance.Next(-360, 360), chance.Next(-440, 530));
    }
}
