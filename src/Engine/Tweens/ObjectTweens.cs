/*
 * Builds tweens that write the position, scale or rotation of a scene object and starts them on
 * the current host. Plain movements go through Value; turns, shakes and punches supply their own
 * pair of actions, one that notes the start and one that writes at a factor. Both share captured
 * locals, and the start is read when the tween begins, not when the method is called, so delays
 * and sequences start from where the object is by then.
 */
using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Movements of scene objects, in one line each.</summary>
public static class ObjectTweens
{
    public static Tween MoveTo(this SceneObject thing, Vector3 world, float duration) =>
        Run.Value(thing, () => thing.Position, v => thing.Position = v, world, duration, TweenKind.Move);

    public static Tween MoveLocalTo(this SceneObject thing, Vector3 local, float duration) =>
        Run.Value(thing, () => thing.LocalPosition, v => thing.LocalPosition = v, local, duration, TweenKind.Move);

    /// <summary>One axis of the local position: 0 x, 1 y, 2 z.</summary>
    public static Tween MoveLocalTo(this SceneObject thing, int axis, float to, float duration) =>
        Run.Value(thing, () => thing.LocalPosition[axis], v => thing.LocalPosition = With(thing.LocalPosition, axis, v), to, duration, TweenKind.Move);

    /// <summary>
    /// The other axes are read again at each write, so tweens on different axes can run together,
    /// while a tween of the whole vector overwrites all three.
    /// </summary>
    public static Tween MoveTo(this SceneObject thing, int axis, float to, float duration) =>
        Run.Value(thing, () => thing.Position[axis], v => thing.Position = With(thing.Position, axis, v), to, duration, TweenKind.Move);

    public static Tween ScaleTo(this SceneObject thing, float to, float duration) => thing.ScaleTo(new Vector3(to), duration);

    public static Tween ScaleTo(this SceneObject thing, Vector3 to, float duration) =>
        Run.Value(thing, () => thing.LocalScale, v => thing.LocalScale = v, to, duration, TweenKind.Scale);

    public static Tween ScaleTo(this SceneObject thing, int axis, float to, float duration) =>
        Run.Value(thing, () => thing.LocalScale[axis], v => thing.LocalScale = With(thing.LocalScale, axis, v), to, duration, TweenKind.Scale);

    /// <summary>Turns to local Euler angles the shortest way.</summary>
    public static Tween TurnLocalTo(this SceneObject thing, Vector3 euler, float duration)
    {
        var (from, to) = (Quaternion.Identity, Angles.ToRotation(euler));
        // Slerp picks the shorter arc. At exactly 1 the target itself is written, so no rounding
        // error stays behind.
        return Run.Start(new Tween(TweenKind.Turn, thing, duration, () => from = thing.LocalRotation,
            x => thing.LocalRotation = x == 1 ? to : Quaternion.Normalize(Quaternion.Slerp(from, to, x))));
    }

    /// <summary>Turns by Euler angles, past full circles too.</summary>
    public static Tween TurnLocalBy(this SceneObject thing, Vector3 euler, float duration)
    {
        var from = Quaternion.Identity;
        // Scaling the angles instead of blending rotations keeps full circles: 720 degrees at a
        // factor of 0.25 is half a turn. Multiplying on the right turns about the axes of the
        // start rotation.
        return Run.Start(new Tween(TweenKind.Turn, thing, duration, () => from = thing.LocalRotation,
            x => thing.LocalRotation = from * Angles.ToRotation(euler * x)));
    }

    public static Tween ShakePosition(this SceneObject thing, float duration, Vector3 strength, int vibrato = 10, float randomness = 90, bool snapping = false, bool fadeOut = true) =>
        Shake(TweenKind.Move, thing, () => thing.LocalPosition, v => thing.LocalPosition = v, duration, strength, vibrato, randomness, snapping, fadeOut);

    /// <summary>
    /// Strength applies to x and y only; the z scale keeps its start value.
    /// </summary>
    public static Tween ShakeScale(this SceneObject thing, float duration, float strength, int vibrato = 10, float randomness = 90, bool fadeOut = true) =>
        Shake(TweenKind.Scale, thing, () => thing.LocalScale, v => thing.LocalScale = v, duration, new Vector3(strength, strength, 0), vibrato, randomness, false, fadeOut);

    public static Tween ShakeRotation(this SceneObject thing, float duration, float strength, int vibrato = 10, float randomness = 90, bool fadeOut = true)
    {
        var from = Quaternion.Identity;
        // The getter notes the rotation but returns zero, so the shake yields bare offsets. Their
        // x and y are added up to one angle about z, which can reach about 1.41 times the
        // strength, and the final zero restores the noted rotation.
        return Shake(TweenKind.Turn, thing, () =>
        {
            from = thing.LocalRotation;
            return Vector3.Zero;
        }, v => thing.LocalRotation = from * Angles.ToRotation(new Vector3(0, 0, v.X + v.Y)), duration, new Vector3(strength, strength, 0), vibrato, randomness, false, fadeOut);
    }

    public static Tween PunchPosition(this SceneObject thing, Vector3 amount, float duration, int vibrato = 10, float elasticity = 1) =>
        Punch(TweenKind.Move, thing, () => thing.LocalPosition, v => thing.LocalPosition = v, amount, duration, vibrato, elasticity);

    /// <summary>
    /// The amount is added to the scale, not multiplied with it: 0.2 on a scale of 1 peaks below or
    /// at 1.2.
    /// </summary>
    public static Tween PunchScale(this SceneObject thing, Vector3 amount, float duration, int vibrato = 10, float elasticity = 1) =>
        Punch(TweenKind.Scale, thing, () => thing.LocalScale, v => thing.LocalScale = v, amount, duration, vibrato, elasticity);

    /// <summary>
    /// Looked up at each call, so a tween joins the host that is current when it is made.
    /// </summary>
    private static Tweens Run => Host.Current.Tweens;

    /// <summary>Points around the start, each turned away from the one before, nearer and nearer, and back to the start.</summary>
    private static Tween Shake(TweenKind kind, SceneObject thing, Func<Vector3> get, Action<Vector3> set,
        float duration, Vector3 strength, int vibrato, float randomness, bool snapping, bool fadeOut)
    {
        var start = Vector3.Zero;
        // One extra point holds the return: vibrato 10 over half a second gives 5 scattered points
        // and a sixth at zero.
        var points = new Vector3[Math.Max(2, (int)MathF.Round(vibrato * duration)) + 1];
        return Run.Start(new Tween(kind, thing, duration, () =>
        {
            start = get();
            // Drawn when the tween begins, so a replay in a sequence takes a new path.
            Scatter(points, strength, randomness, snapping, fadeOut);
        }, x =>
        {
            if (x >= 1)
            {
                set(start);
                return;
            }
            var at = x * points.Length;
            // Segment next leads to points[next], and the first sets out from zero. With 6 points,
            // a factor of 0.25 gives 1.5: halfway from points[0] to points[1]. The limit keeps
            // rounding just below 1 from indexing past the end.
            var next = Math.Min((int)at, points.Length - 1);
            set(start + Vector3.Lerp(next == 0 ? Vector3.Zero : points[next - 1], points[next], at - next));
        })).SetEase(Ease.Linear);
    }

    private static void Scatter(Vector3[] points, Vector3 strength, float randomness, bool snapping, bool fadeOut)
    {
        var chance = World.Current.Chance;
        var count = points.Length - 1;
        var angle = chance.Range(0f, 360f);
        for (var k = 0; k < count; k++)
        {
            // With 5 points the fading factors are 1, 0.8, 0.6, 0.4 and 0.2.
            var away = fadeOut ? 1 - (float)k / count : 1;
            var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
            // The strength names two axes of the picture plane: x and y, or x and z for a camera that looks down.
            var point = strength.Z != 0 && strength.Y == 0
                ? new Vector3(cos * strength.X, 0, sin * strength.Z) * away
                : new Vector3(cos * strength.X, sin * strength.Y, 0) * away;
            // Only the points are rounded; positions on the way between them are still fractions.
            points[k] = snapping ? new Vector3(MathF.Round(point.X), MathF.Round(point.Y), MathF.Round(point.Z)) : point;
            // Half a turn plus the random part: a randomness of 90 turns by 90 to 270 degrees, and
            // 0 swings back and forth along one line.
            angle += 180 + chance.Range(-randomness, randomness);
        }
        points[count] = Vector3.Zero;
    }

    private static Tween Punch(TweenKind kind, SceneObject thing, Func<Vector3> get, Action<Vector3> set,
        Vector3 amount, float duration, int vibrato, float elasticity)
    {
        var start = Vector3.Zero;
        // Counts half waves: vibrato 10 over 0.3 seconds gives 3, out, through to the other side
        // and out again. Zero makes a single swing that doesn't fade.
        var swings = vibrato == 0 ? 1 : Math.Max(2, (int)MathF.Round(vibrato * duration));
        return Run.Start(new Tween(kind, thing, duration, () => start = get(), x =>
        {
            var swing = MathF.Sin(MathF.PI * swings * x) * (vibrato == 0 ? 1 : 1 - x);
            set(x >= 1 ? start : start + amount * (swing < 0 ? swing * elasticity : swing));
        })).SetEase(Ease.Linear);
    }

    private static Vector3 With(Vector3 v, int axis, float value)
    {
        // The vector is a copy, so callers must assign the result back.
        v[axis] = value;
        return v;
    }
}
