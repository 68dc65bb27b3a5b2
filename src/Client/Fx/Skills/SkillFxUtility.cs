using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Units and cells as points of the world, and angles between them: clockwise, seen from above.</summary>
public static class SkillFxUtility
{
    private const float SamePoint = 0.00001f;

    public static HardPoints[] GetTargets(List<CharObject>? units) => units is null || SceneBattle.Instance is null
        ? []
        : [.. units.Select(static unit => new HardPoints(unit.GetRoot()?.Position ?? default, unit.GetRoot()))];

    public static Vector3[] GetPositions(List<MapVector> cells) =>
        SceneBattle.Instance is null ? [] : [.. cells.Select(static cell => Map.Instance.MapToWorldPoint(cell, 1))];

    /// <summary>On the ground: height doesn't count.</summary>
    public static float GetDistance(Vector3 from, Vector3 to) => Vector2.Distance(new Vector2(from.X, from.Z), new Vector2(to.X, to.Z));

    /// <summary>From +z.</summary>
    public static float GetAngle(Vector3 way)
    {
        var length = way.Length();
        var angle = length < SamePoint ? 0 : MathF.Acos(Math.Clamp(way.Z / length, -1, 1)) * Angles.ToDegrees;
        return way.X > 0 ? angle : 360 - angle;
    }

    /// <summary>Turns the top of a flat picture toward a point; that is the side which lies away from +z.</summary>
    public static Quaternion GetRotation(Vector3 from, Vector3 to)
    {
        var way = (to - from) with { Y = 0 };
        return way.Length() <= SamePoint ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitY, WholeAngle(way) * Angles.ToRadians);
    }

    public static Direction GetDirection(Vector3 from, Vector3 to) => (Direction)(WholeAngle((to - from) with { Y = 0 }) / 45);

    private static int WholeAngle(Vector3 way) => ((int)(GetAngle(way) - 180) + 360) % 360;
}
