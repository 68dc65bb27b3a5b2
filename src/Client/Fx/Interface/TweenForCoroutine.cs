/*
 * Builds enumerators that do nothing until a worker steps them. A movement first waits out its
 * delay, then hands a local Step to Updator, which calls it once a frame with the eased fraction
 * and closes with exactly 1. Step answers false when its object is gone, which ends the movement
 * early.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Small movements and late calls as tasks, to be put in a row on a panel's worker. A dropped task leaves everything as it is.</summary>
public static class TweenForCoroutine
{
    /// <summary>One step of a movement at its eased fraction; false ends it at once.</summary>
    public delegate bool Action(float normalizedTime);

    /// <summary>
    /// With 0 or less the action runs in the task's first step, without a wait.
    /// </summary>
    public static IEnumerator WaitAndDo(float seconds, System.Action? action)
    {
        if (seconds > 0)
            yield return new PyxWaitForSeconds(seconds);
        action?.Invoke();
    }

    /// <summary>Waits as long as the condition holds.</summary>
    public static IEnumerator WaitAndDo(Func<bool> condition, System.Action? action)
    {
        // Tested before the first wait, so a condition that is already false lets the action run
        // at once.
        while (condition())
            yield return null;
        action?.Invoke();
    }

    public static IEnumerator To(Component? behave, Action<float>? setter, float begin, float end, float duration, float delay = 0, Ease ease = Ease.Linear, System.Action? onDone = null)
    {
        if (delay > 0)
            yield return new PyxWaitForSeconds(delay);
        yield return Updator(Step, duration, ease, onDone);

        bool Step(float t)
        {
            setter?.Invoke(Between(begin, end, t));
            return true;
        }
    }

    public static IEnumerator DOLocalMove(Component? behave, SceneObject transform, Vector3 dst, float duration, float delay = 0, Ease ease = Ease.Linear, System.Action? onDone = null)
    {
        if (delay > 0)
            yield return new PyxWaitForSeconds(delay);
        // Read after the delay, so the movement starts from wherever the object is by then.
        var src = transform.LocalPosition;
        yield return Updator(Step, duration, ease, onDone);

        bool Step(float t)
        {
            // A fraction outside 0 to 1 is held at the nearer end, so an easing that overshoots
            // does not carry the object past its goal.
            if (transform.IsAlive())
                transform.LocalPosition = t >= 1 ? dst : Vector3.Lerp(src, dst, Math.Max(0, t));
            return transform.IsAlive();
        }
    }

    public static IEnumerator DOLocalMoveX(Component? behave, SceneObject transform, float dst, float duration, float delay = 0, Ease ease = Ease.Linear, System.Action? onDone = null) =>
        MoveAxis(transform, 0, dst, duration, delay, ease, onDone);

    public static IEnumerator DOLocalMoveY(Component? behave, SceneObject transform, float dst, float duration, float delay = 0, Ease ease = Ease.Linear, System.Action? onDone = null) =>
        MoveAxis(transform, 1, dst, duration, delay, ease, onDone);

    public static IEnumerator DOLocalMoveZ(Component? behave, SceneObject transform, float dst, float duration, float delay = 0, Ease ease = Ease.Linear, System.Action? onDone = null) =>
        MoveAxis(transform, 2, dst, duration, delay, ease, onDone);

    private static IEnumerator MoveAxis(SceneObject transform, int axis, float dst, float duration, float delay, Ease ease, System.Action? onDone)
    {
        if (delay > 0)
            yield return new PyxWaitForSeconds(delay);
        var src = transform.LocalPosition[axis];
        yield return Updator(Step, duration, ease, onDone);

        bool Step(float t)
        {
            if (!transform.IsAlive())
                return false;
            // Others may move the object along the other axes meanwhile.
            var place = transform.LocalPosition;
            // From 10 to 30 at 0.25 this gives 15.
            place[axis] = Between(src, dst, t);
            transform.LocalPosition = place;
            return true;
        }
    }

    /// <summary>Ends exactly at the end, and never leaves the way to it.</summary>
    private static float Between(float begin, float end, float t) => t >= 1 ? end : begin + (end - begin) * Math.Max(0, t);

    /// <summary>
    /// Runs on the clock, not on a count of frames: with a duration of 0.5 and frames at 0, 0.2,
    /// 0.4 and 0.6, three steps are eased and the fourth frame makes the closing one.
    /// </summary>
    private static IEnumerator Updator(Action action, float duration, Ease ease, System.Action? onDone)
    {
        var start = Time.Now;
        var keepworking = true;
        while (keepworking && Time.Now <= start + duration)
        {
            keepworking = action(Easing.Evaluate(ease, (float)(Time.Now - start), duration));
            if (keepworking)
                yield return null;
        }
        // Time seldom lands exactly on the end, so this step brings the value there; it is left
        // out when the action has ended the movement itself.
        if (keepworking)
            action(1);
        // Also runs after an early end, so it does not prove that the goal was reached.
        onDone?.Invoke();
    }
}
