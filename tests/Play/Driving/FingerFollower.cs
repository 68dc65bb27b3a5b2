using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>
/// A stranger who knows nothing of the game: presses where the finger points, drags where it slides, and taps when a
/// message says so. Where nobody points, nothing happens.
/// </summary>
public sealed class FingerFollower(GameRun game)
{
    /// <summary>A hand that has stood still for so long is meant to be followed, and the words beside it have been read.</summary>
    private const double Glance = 0.8;

    private const int SlideFrames = 45;

    private static readonly string[] waysOut = ["_yesnoPageBtnNo", "_conformPageBtnYes", "btnLeave", "btnNext", "Btn_start"];

    /// <summary>Called before each act, with the place that is about to be pressed.</summary>
    public Action<Vector2>? BeforeAct { get; set; }

    /// <summary>False where the server may take a screen away from under its tutorial.</summary>
    public bool MindsMissing { get; init; } = true;

    /// <summary>Where the game wants a touch now, in pixels.</summary>
    public Vector2? Wanted => game.In(() => Pointed() is { } thing ? PlaceOf(thing) : (Vector2?)null);

    /// <summary>Does the next thing, if anything is asked for.</summary>
    public bool Act()
    {
        if (Wanted is null)
            return false;
        game.Wait(Glance);
        if (Wanted is not { } seen)
            return false;
        if (MindsMissing && game.In(static () => Guide?.Missing.FirstOrDefault()) is { } missing)
            throw new InvalidOperationException($"The tutorial points at {missing}, which isn't shown.\n{game.Read()}");
        BeforeAct?.Invoke(seen);
        var way = Watch(game.In(static () => SceneBattle.eMessageStep == SceneBattle.eTutorial.T2Buy02) ? SlideFrames : 1);
        if (way.Count == 0)
            return false;
        var (from, to) = (way.MaxBy(static place => place.Y), way.MinBy(static place => place.Y));
        if (from == to)
            game.Click(to);
        else
            game.Drag(from, to);
        return true;
    }

    /// <summary>Follows until something holds.</summary>
    /// <param name="otherwise">What the player does while nobody points.</param>
    /// <param name="patience">Seconds without anything to follow, after which the player is stuck.</param>
    public void Until(Func<bool> holds, Action? otherwise = null, double patience = 30)
    {
        const int mostActs = 400;
        var (since, acts) = (Now, 0);
        while (!game.In(holds))
        {
            if (Act())
                (since, acts) = (Now, acts + 1);
            else
                otherwise?.Invoke();
            game.Step(3);
            if (Now - since > patience || acts > mostActs)
                throw new InvalidOperationException($"Stuck after {acts} acts at {game.In(static () => SceneBattle.eMessageStep)}.\n{game.Read()}");
        }
    }

    /// <summary>Plays the lesson that has begun up to its last page.</summary>
    public void FinishLesson() => Until(static () => PanelBattleTutorial.Current is { groupBtn.ActiveInHierarchy: true });

    /// <summary>From the welcome to the end of the first steps. The one real battle on the way is fought by hand.</summary>
    public void FinishFirstSteps() => Until(
        static () => FunctionStateManager.Instance.CheckFunctionTutorial(FunctionStateManager.FUNCTION_GUIDE_1V1_RANK), DoTheObvious, patience: 900);

    /// <summary>What needs no finger: fighting, taking a reward, opening packs, saying no to offers, leaving a result.</summary>
    public void DoTheObvious()
    {
        if (game.In(static () => SceneController.Instance.isLoading || (!IsCovered && (Guide is { Button.Active: true } || PanelBattleTutorial.Current is not null))))
            return;
        if (game.In(static () => PanelManager.Instance.PanelIsActive("Panel_reward")))
            game.Click(game.Pixels(0, -560));
        else if (game.Shows("Panel_item_pack"))
            new Shopper(game).OpenPacks();
        else if (Array.Exists(waysOut, game.Shows) && !IsOvertaken())
            game.Click(Array.Find(waysOut, game.Shows)!);
        else if (game.In(static () => SceneBattle.Instance is { isGamePlaying: true }))
            new MousePlayer(game).Act();
    }

    private static PanelTutorial? Guide => PanelTutorial.isTutorial() ? PanelManager.Instance.GetPanel<PanelTutorial>(PanelTutorial.PanelName) : null;

    private static bool IsCovered => PanelManager.Instance.PanelIsActive("Panel_Msgbox");

    private double Now => game.In(static () => Time.Now);

    private static SceneObject? Pointed()
    {
        if (SceneController.Instance.isLoading || IsCovered)
            return null;
        SceneObject[] signs = Guide is { } guide
            ? [guide.FingerTeacher, guide.AutoPlayTip]
            : PanelBattleTutorial.Current is { } teacher ? [teacher.FingerTeacher, teacher.ShowFinger] : [];
        return Array.Find(signs, static sign => sign.ActiveInHierarchy);
    }

    /// <summary>Nobody presses at once, and a screen's own tutorial begins a moment after it has opened.</summary>
    private bool IsOvertaken()
    {
        game.Wait(1);
        return game.In(static () => Guide is not null && !IsCovered) || !Array.Exists(waysOut, game.Shows);
    }

    private List<Vector2> Watch(int frames)
    {
        var way = new List<Vector2>();
        for (var i = 0; i < frames && Wanted is { } place; i++)
        {
            way.Add(place);
            game.Step();
        }
        return way;
    }

    private Vector2 PlaceOf(SceneObject sign)
    {
        var screen = game.Host.Drawing.CameraOf(sign.Layer)!.WorldToScreen(sign.Position);
        return new Vector2(screen.X, screen.Y);
    }
}
