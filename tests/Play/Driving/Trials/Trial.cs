using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>When a trouble comes: before the player has done the step of that number, or as soon as the one before it is done.</summary>
public readonly record struct Moment(int Step, bool IsBetween);

/// <summary>A player who follows the finger through a tutorial, meets a trouble on the way, and must still be able to go on.</summary>
public sealed class Trial : IDisposable
{
    private static readonly string[] waysBack = ["btnBack", "btnClose", "btnBackTut", "btnReturn", "btnBattleExit", "btnTake", "btnCancel", "barHome"];

    private readonly Course course;
    private readonly bool isCalm;
    private readonly TestServer server;
    private readonly List<string> steps = [];
    private FingerFollower pupil;
    private string? error;

    /// <param name="isCalm">Nothing takes a screen away from under its tutorial.</param>
    private Trial(Course course, bool isCalm)
    {
        this.course = course;
        this.isCalm = isCalm;
        server = new TestServer(options => options with { PrepareNewcomer = Wanderer.FirstOnly(course.Prepare), SearchTime = (1, 1) }, waitsForClient: true);
        server.Call(_ => Log.Written += Hear);
        Game = new GameRun(server);
        pupil = Watch();
        course.Begin(Game);
        pupil.Until(() => IsTaught, Obvious);
    }

    public GameRun Game { get; private set; }

    /// <summary>The tutorial, or the lesson, is still there.</summary>
    public bool IsTaught => Game.In(() => course.IsLesson ? PanelBattleTutorial.Current is { IsActive: true, StepWin.ActiveInHierarchy: false } : PanelTutorial.isTutorial());

    public bool IsLesson => course.IsLesson;

    /// <summary>Without any trouble: what the player is told at each step.</summary>
    public static IReadOnlyList<string> Walk(Course course)
    {
        using var trial = new Trial(course, isCalm: true);
        trial.GoOn();
        trial.Complain();
        return trial.steps;
    }

    /// <summary>What went wrong, or null.</summary>
    /// <param name="moment">Null for every step.</param>
    public static string? Meet(Course course, Moment? moment, Action<Trial> trouble)
    {
        Trial? trial = null;
        try
        {
            trial = new Trial(course, isCalm: false);
            if (moment is { } when)
            {
                trial.GoTo(when);
                trouble(trial);
            }
            else
            {
                trial.pupil.BeforeAct += _ => trouble(trial);
            }
            trial.GoOn();
            trial.Complain();
            return null;
        }
        catch (InvalidOperationException exception)
        {
            return exception.ToString();
        }
        finally
        {
            trial?.Dispose();
        }
    }

    public void Dispose()
    {
        Game.Dispose();
        server.Dispose();
    }

    /// <summary>The player closes the game, and starts it again.</summary>
    public void Reopen()
    {
        Game = Game.Reopen();
        pupil = Watch();
    }

    /// <summary>From the last page of a lesson to the lobby, and into a battle, where both sides have a turn.</summary>
    public void FightElsewhere()
    {
        Game.Await("btnRetry");
        Game.Click("btnRetry");
        ComeHome();
        Game.EnterSkirmish();
        pupil.Until(() => MousePlayer.MayAct() && !BattleGlobal.Instance.IsTutorial, Obvious);
    }

    private FingerFollower Watch()
    {
        Game.In(() => Log.Written += Hear);
        Game.Stepping = () => Game.Host.Drawing.IsWanted = Game.Host.Clock.Frame % 60 == 0;
        return new FingerFollower(Game) { MindsMissing = isCalm, BeforeAct = _ => steps.Add(Troubles.StepOf(Game)) };
    }

    private void GoTo(Moment moment) => pupil.Until(() => steps.Count == moment.Step && (moment.IsBetween || pupil.Wanted is not null), Obvious);

    /// <summary>To the end of the tutorial, and then to where the player is free. A lesson that was lost is begun again.</summary>
    private void GoOn()
    {
        if (course.IsLesson)
        {
            pupil.Until(static () => IsLessonOver() || IsFree(), Obvious);
            if (!Game.In(IsLessonOver) && Game.In(static () => SceneLobby.Current is not null))
            {
                course.Begin(Game);
                pupil.Until(IsLessonOver, Obvious);
            }
            if (Game.In(IsLessonOver))
                Game.Click("btnRetry");
        }
        pupil.Until(() => IsFree() || (!course.IsLesson && PanelBattleTutorial.Current is { IsActive: true }), Obvious);
        if (Game.In(static () => SceneLobby.Current is not null))
            ComeHome();
        else if (!Game.In(static () => BattleGlobal.Instance.IsTutorial))
            FightRound();
    }

    /// <summary>By the buttons that anybody would try.</summary>
    private void ComeHome()
    {
        const int enough = 20;
        for (var tries = 0; !Game.CanPress("btnMenuStage"); tries++)
        {
            if (tries > enough)
                throw new InvalidOperationException($"There is no way home.\n{Game.Read()}");
            // A day's first bonus and its tutorial may come between.
            if (pupil.Act())
                continue;
            if (Game.In(WayBack) is { } back)
                Game.Click(back);
            else
                Obvious();
            Game.Wait(1);
        }
    }

    private Vector2? WayBack()
    {
        var ways = Game.Host.Roots.SelectMany(static root => root.GetAllBelow<Collider>()).Select(static collider => collider.Object)
            .Where(static thing => thing.ActiveInHierarchy && waysBack.Contains(thing.Name)).Select(thing => (thing, Place: GameRun.PlaceOf(Game.Host, thing)));
        return ways.Where(way => Game.Host.Input.HitTest(way.Place) == way.thing).Select(static way => (Vector2?)way.Place).FirstOrDefault();
    }

    private void FightRound()
    {
        var round = Game.In(Round);
        pupil.Until(() => Round() >= round + 2 || SceneBattle.Instance is not { isGamePlaying: true }, Obvious, patience: 120);

        static int Round() => BattleGlobal.Instance.CurSubTurnNumber;
    }

    private void Obvious()
    {
        if (Game.In(static () => SceneGlobal.LoginState == eLoginState.Title_Ok) && Game.CanPress("btnGameStart"))
            Game.Click("btnGameStart");
        else
            pupil.DoTheObvious();
    }

    private static bool IsLessonOver() => PanelBattleTutorial.Current is { groupBtn.ActiveInHierarchy: true };

    private static bool IsFree() => SceneLobby.Current is not null
        ? GameRun.IsLobbyAtRest() && !PanelTutorial.isTutorial() && !FunctionStateManager.Instance.CheckFunctionTutorialPlay() && !NetManager.Instance.IsBlocking
        : MousePlayer.MayAct() && !BattleGlobal.Instance.IsTutorial;

    private void Hear(LogLine line)
    {
        if (line.Type is LogType.Exception or LogType.Assert || (line.Type == LogType.Error && !Wanderer.IsRefusal(line.Text)))
            Interlocked.CompareExchange(ref error, $"{line.Text}\n{line.Trace}", null);
    }

    private void Complain()
    {
        if (error is not null)
            throw new InvalidOperationException(error);
    }
}
