using System.Numerics;
using Runemarch.Client.Battle.Flow;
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
    /// <summary>A hand that has stood still for so long is meant to be followed.</summary>
    private const double Glance = 0.4;

    private const int SlideFrames = 45;

    /// <summary>Called before each act, with the place that is about to be pressed.</summary>
    public Action<Vector2>? BeforeAct { get; set; }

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

    private double Now => game.In(static () => Time.Now);

    private static SceneObject? Pointed()
    {
        if (SceneController.Instance.isLoading)
            return null;
        SceneObject[] signs = PanelManager.Instance.GetPanel<PanelTutorial>(PanelTutorial.PanelName) is { IsActive: true } guide
            ? [guide.FingerTeacher, guide.AutoPlayTip]
            : PanelBattleTutorial.Current is { } teacher ? [teacher.FingerTeacher, teacher.ShowFinger] : [];
        return Array.Find(signs, static sign => sign.ActiveInHierarchy);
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
