using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>How moves look. The battle counts its own frames beside them and waits for none.</summary>
internal static class MoveMotions
{
    /// <summary>Up and down again, in battle time.</summary>
    public const float LEAP_TIME = 2 * HALF_LEAP;

    private const float HALF_LEAP = 0.28f;
    private const float HALF_BOUNCE = 0.125f;
    private const float HALF_THROW = 0.075f;
    private const float LEAP_HEIGHT = 1;
    private const float THROW_HEIGHT = 0.5f;
    private const float LARGEST = 1.5f;

    /// <summary>Straight to a cell at an even pace.</summary>
    public static void Slide(CharObject unit, MapVector cell, float time)
    {
        if (Start(unit) is { } root)
            root.MoveLocalTo(PlaceOf(unit, cell), time).SetEase(Ease.Linear);
    }

    public static void Jump(CharObject unit, MapVector cell, float time)
    {
        if (Start(unit) is not { } root)
            return;
        Arc(root, PlaceOf(unit, cell), time, cell.y < unit.chessPosition.y);
        root.MoveLocalTo(1, root.LocalPosition.Y + LEAP_HEIGHT, HALF_LEAP).SetEase(Ease.OutCubic).SetLoops(2, true);
        Swell(root, HALF_LEAP, Ease.OutCubic);
    }

    public static void Swap(CharObject unit, MapVector cell, float time)
    {
        if (Start(unit) is not { } root)
            return;
        Arc(root, PlaceOf(unit, cell), time, PlaceOf(unit, cell).Z < root.LocalPosition.Z);
        Swell(root, HALF_LEAP, Ease.OutCubic);
    }

    public static void Bounce(CharObject unit, MapVector cell, float time)
    {
        if (Start(unit) is not { } root)
            return;
        root.MoveLocalTo(PlaceOf(unit, cell), time).SetEase(Ease.OutQuart);
        Swell(root, HALF_BOUNCE, Ease.OutQuint);
    }

    public static void Throw(CharObject unit, MapVector cell, float time)
    {
        if (Start(unit) is not { } root)
            return;
        var place = PlaceOf(unit, cell);
        root.MoveLocalTo(0, place.X, time).SetEase(Ease.Linear);
        root.MoveLocalTo(2, place.Z, time).SetEase(Ease.Linear);
        root.MoveLocalTo(1, root.LocalPosition.Y + THROW_HEIGHT, HALF_THROW).SetEase(Ease.Linear);
        root.MoveLocalTo(1, place.Y, HALF_THROW).SetDelay(HALF_THROW).SetEase(Ease.Linear);
    }

    private static SceneObject? Start(CharObject unit)
    {
        unit.KillTween();
        return unit.root.OrNull();
    }

    private static Vector3 PlaceOf(CharObject unit, MapVector cell) => Map.Instance.MapToWorldPoint(cell, unit.volume);

    // One axis runs ahead of the other, so that the way is a bow.
    private static void Arc(SceneObject root, Vector3 place, float time, bool isDownward)
    {
        root.MoveLocalTo(0, place.X, time).SetEase(isDownward ? Ease.OutQuart : Ease.Linear);
        root.MoveLocalTo(2, place.Z, time).SetEase(isDownward ? Ease.Linear : Ease.OutQuart);
    }

    private static void Swell(SceneObject root, float halfTime, Ease ease) =>
        root.ScaleTo(LARGEST, halfTime).SetEase(ease).SetLoops(2, true);
}
