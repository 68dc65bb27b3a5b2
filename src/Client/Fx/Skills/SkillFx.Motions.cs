using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

// How copies move. A motion ends as soon as its cast holds the copy no more: by then another cast may show it.
public sealed partial class SkillFx
{
    private const float Arrived = 0.01f;
    private const float SidewaysArc = 0.5f;

    /// <summary>Keeps a copy on a body part, at the height of its layer.</summary>
    private IEnumerator ParentConstraint(int controlId, SceneObject copy, SceneObject? parent, Depth depth)
    {
        if (!parent.IsAlive())
            yield break;
        copy.Active = false;
        copy.SetParent(parent);
        copy.Position = FlatPosition(parent.Position, depth);
        copy.Active = true;
        while (depth != Depth.None)
        {
            yield return null;
            if (!parent.IsAlive() || !IsHeld(controlId, copy))
                yield break;
            copy.Position = FlatPosition(parent.Position, depth);
        }
    }

    /// <summary>Flies for a time and stays where its last frame has it; or when that is less than 0 all the way at a speed.</summary>
    private IEnumerator MoveEffect(int controlId, SceneObject copy, Vector3 from, Vector3 to, float duration, float speed)
    {
        var arrives = duration <= 0;
        if (duration < 0)
        {
            if (speed <= 0)
                yield break;
            duration = Vector3.Distance(from, to) / speed;
        }
        for (var start = Time.Now; IsHeld(controlId, copy) && Time.Now - start < duration;)
        {
            copy.Position = Vector3.Lerp(from, to, (float)(Time.Now - start) / duration);
            yield return null;
        }
        if (arrives && IsHeld(controlId, copy))
            copy.Position = to;
    }

    private IEnumerator MoveAndLeave(int controlId, SceneObject copy, IEnumerator flight)
    {
        yield return flight;
        ReleaseToPool(controlId, copy, 0);
    }

    /// <summary>
    /// Hops along an arc on the board and returns how long that takes. Two easings bend the way; between two cells of one row
    /// the copy swings out and back.
    /// </summary>
    private static float JumpEffect(SceneObject copy, Vector3 from, Vector3 to, float duration, EffectTrack track)
    {
        if (duration <= 0)
            duration = track.speed > 0 ? SkillFxUtility.GetDistance(from, to) / track.speed : 0;
        copy.Position = from;
        var sideways = copy.MoveTo(0, to.X, duration).SetEase(to.Z > from.Z ? Ease.OutQuart : to.Z < from.Z ? Ease.OutQuad : Ease.InOutSine);
        if (to.Z == from.Z)
        {
            var swing = BattleGlobal.Instance.IsUpsideDown ? -SidewaysArc : SidewaysArc;
            copy.MoveTo(2, to.Z + swing, duration / 2).OnComplete(() => copy.MoveTo(2, to.Z, duration / 2));
        }
        else
        {
            copy.MoveTo(2, to.Z, duration).SetEase(to.Z > from.Z ? Ease.OutQuad : Ease.OutQuart);
        }
        if (track.rotationMode == RotationMode.FaceTowardGroundCenter)
        {
            sideways.OnUpdate(() =>
            {
                var way = to - copy.Position;
                if (way.LengthSquared() > Arrived)
                    copy.Rotation = LookAlong(way);
            });
        }
        return duration;
    }

    /// <summary>From place to place, by flights or hops.</summary>
    private IEnumerator Visit(int controlId, EffectTrack track, SceneObject copy, List<Vector3> places, float duration)
    {
        for (var i = 1; i < places.Count && IsHeld(controlId, copy); i++)
        {
            if (track.motion == Motion.Jump)
                yield return new WaitSeconds(JumpEffect(copy, places[i - 1], places[i], duration, track));
            else
                yield return MoveEffect(controlId, copy, places[i - 1], places[i], duration, track.speed);
        }
    }
}
