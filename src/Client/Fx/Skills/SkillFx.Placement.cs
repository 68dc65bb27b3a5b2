/*
 * Puts single copies of an effect template into the scene. The PlayEffectOn methods are the
 * actions behind the items that ItemsOf lists: each settles place and rotation, takes a copy
 * through Spawn, starts its motion if it has one, and leaves its end to DetermineRelease. Flights
 * and hops towards one point go through Send, the chain through all targets through Visit. The
 * sign of the duration matters throughout: above 0 is a time, 0 stays until the cast is stopped,
 * and below 0 lets a flight go by its speed.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

// Where a copy appears, which way it faces, and how it goes on.
public sealed partial class SkillFx
{
    /// <summary>
    /// Spawn has this written into the copy's name, where ReleaseToPoolDelay looks for it and then
    /// skips the wait for particles.
    /// </summary>
    private const string ForceDelete = "FORCE_DEL";

    /// <summary>Heights of the two layers; both rise a little up the board, so that what is nearer lies on top.</summary>
    private const float heightTop = 8;
    private const float heightBottom = 0;
    private const float rise = 0.1f;

    /// <summary>
    /// Only the height changes: at Z = 5 the top layer lies at 8.5 and the bottom one at 0.5.
    /// </summary>
    public static Vector3 FlatPosition(Vector3 point, Depth depth) => depth switch
    {
        Depth.None => point,
        Depth.MostTop => point with { Y = heightTop + rise * point.Z },
        _ => point with { Y = heightBottom + rise * point.Z },
    };

    /// <summary>
    /// Whatever finds no case ends as Identity, such as Parent without a living parent or the next
    /// target of the last one. Of three targets, number 0 has the caster as its previous one and
    /// number 2 has no next. Callers without a target pass 0.
    /// </summary>
    public static Quaternion DetermineRotation(RotationMode mode, SkillPrepareData data, Vector3 point, SceneObject? parent, int targetId) => mode switch
    {
        RotationMode.Default => data.rotation,
        RotationMode.Parent when parent.IsAlive() => parent.Rotation,
        RotationMode.FaceTowardGroundCenter => SkillFxUtility.GetRotation(point, data.position),
        RotationMode.FaceTowardCaster => SkillFxUtility.GetRotation(point, data.caster.position),
        RotationMode.FaceTowardPrevTarget when targetId == 0 => SkillFxUtility.GetRotation(point, data.caster.position),
        RotationMode.FaceTowardPrevTarget when targetId > 0 => SkillFxUtility.GetRotation(point, data.targets[targetId - 1].position),
        RotationMode.FaceTowardNextTarget when targetId < data.targets.Length - 1 => SkillFxUtility.GetRotation(point, data.targets[targetId + 1].position),
        RotationMode.RandomY => Quaternion.CreateFromAxisAngle(Vector3.UnitY, World.Current.Chance.Next() * MathF.Tau),
        _ => Quaternion.Identity,
    };

    private void PlayEffectOnCaster(int controlId, EffectTrack track, SkillPrepareData data)
    {
        var parent = data.caster.GetTransform(track.hardPoint);
        // The position falls back to the noted one when the part is missing; ParentConstraint then
        // ends at once and the copy stays there.
        var place = FlatPosition(data.caster.GetPosition(track.hardPoint), track.depth);
        var copy = Spawn(controlId, track, track.Name, place, DetermineRotation(track.rotationMode, data, data.caster.position, parent, 0));
        if (track.motion == Motion.Parent)
            StartRoutine(ParentConstraint(controlId, copy, parent, track.depth));
        DetermineRelease(controlId, DurationOf(track, data), copy);
    }

    private void PlayEffectOnTarget(int controlId, EffectTrack track, SkillPrepareData data, int index)
    {
        // By reference, so that hard points found here are kept in the array and not in a passing
        // copy.
        ref var target = ref data.targets[index];
        var name = track.Name + index.ToString("D4");
        if (track.motion is Motion.Move or Motion.Jump)
        {
            // For flights and hops the hard point is the caster's, where they start; they end at
            // the target's noted position.
            var from = data.caster.GetPosition(track.hardPoint);
            // A flight looks where it goes, whatever the rotation mode says; a hop obeys the mode.
            var turn = track.motion == Motion.Move
                ? LookAlong(target.position - from)
                : DetermineRotation(track.rotationMode, data, target.position, data.caster.GetTransform(track.hardPoint), index);
            Send(controlId, track, data, name, from, target.position, turn);
            return;
        }
        var parent = target.GetTransform(track.hardPoint);
        var place = FlatPosition(target.GetPosition(track.hardPoint), track.depth);
        var copy = Spawn(controlId, track, name, place, DetermineRotation(track.rotationMode, data, target.position, parent, index));
        if (track.motion == Motion.Parent)
            StartRoutine(ParentConstraint(controlId, copy, parent, track.depth));
        DetermineRelease(controlId, DurationOf(track, data), copy);
    }

    /// <summary>One copy visits the targets, one after the other.</summary>
    private void PlayEffectOnTargetsMoveChain(int controlId, EffectTrack track, SkillPrepareData data)
    {
        var duration = DurationOf(track, data);
        // Without targets the caster stands in, for the rotation alone; the copy then has one
        // place and does not travel.
        var first = data.targets.Length > 0 ? data.targets[0] : data.caster;
        var places = new List<Vector3> { FlatPosition(data.caster.GetPosition(track.hardPoint), track.depth) };
        for (var i = 0; i < data.targets.Length; i++)
            places.Add(FlatPosition(data.targets[i].GetPosition(track.hardPoint), track.depth));
        var copy = Spawn(controlId, track, track.Name + "MoveChain", places[0], DetermineRotation(track.rotationMode, data, first.position, first.root, 0));
        var way = Visit(controlId, track, copy, places, duration);
        var leaves = LeavesItself(track, duration);
        StartRoutine(leaves ? MoveAndLeave(controlId, copy, way) : way);
        // Counts one leg more than there are: three targets at 0.2 seconds take 0.6 to visit, and
        // the copy is let go after 0.8. With -1 no time is set, because MoveAndLeave gives the
        // copy back on arrival.
        DetermineRelease(controlId, leaves ? -1 : (data.targets.Length + 1) * duration, copy);
    }

    /// <param name="ratio">How far from the caster to the aimed point.</param>
    private void PlayEffectOnGroundCenter(int controlId, EffectTrack track, SkillPrepareData data, float ratio)
    {
        var moves = track.motion is Motion.Move or Motion.Jump;
        // Copies that move start at the caster, unless their delay is measured from the aimed
        // point. All others stand at the ratio: 0.25 is a quarter of the way.
        var from = moves && track.incrementDelayType != IncrementDelayType.DistanceFromGroundCenter
            ? data.caster.position
            : Vector3.Lerp(data.caster.position, data.position, ratio);
        var turn = DetermineRotation(track.rotationMode, data, from, null, 0);
        if (moves)
            Send(controlId, track, data, track.Name, from, data.position, turn);
        else
            DetermineRelease(controlId, DurationOf(track, data), Spawn(controlId, track, track.Name, FlatPosition(from, track.depth), turn));
    }

    private void PlayEffectOnCell(int controlId, EffectTrack track, SkillPrepareData data, Vector3[] cells, int index)
    {
        var name = track.Name + index.ToString("D4");
        var to = cells[index];
        if (track.motion is not (Motion.Move or Motion.Jump))
        {
            var copy = Spawn(controlId, track, name, FlatPosition(to, track.depth), DetermineRotation(track.rotationMode, data, to, null, 0));
            DetermineRelease(controlId, DurationOf(track, data), copy);
            return;
        }
        // In a chain cell 2 starts at cell 1, also when the track's location leaves cell 1 out,
        // since the index counts the whole array. Hops do not chain here.
        var from = track.motion == Motion.Move && track.moveChain && index > 0 ? cells[index - 1]
            : track.incrementDelayType == IncrementDelayType.DistanceFromGroundCenter ? data.position
            : data.caster.position;
        Send(controlId, track, data, name, from, to, track.motion == Motion.Move ? LookAlong(to - from) : DetermineRotation(track.rotationMode, data, from, null, 0));
    }

    /// <summary>A copy that flies or hops from one point to another.</summary>
    private void Send(int controlId, EffectTrack track, SkillPrepareData data, string name, Vector3 from, Vector3 to, Quaternion turn)
    {
        // Still below 0 if the cast's own is too; then a distance of 6 at speed 2 takes 3 seconds.
        var duration = DurationOf(track, data);
        (from, to) = (FlatPosition(from, track.depth), FlatPosition(to, track.depth));
        var copy = Spawn(controlId, track, name, from, turn);
        if (track.motion == Motion.Jump)
        {
            // JumpEffect returns the real time of the hop, also when it came from the speed.
            // Without either it is 0, and the copy stays until the cast is stopped.
            DetermineRelease(controlId, JumpEffect(copy, from, to, duration, track), copy);
            return;
        }
        var flight = MoveEffect(controlId, copy, from, to, duration, track.speed);
        var leaves = LeavesItself(track, duration);
        StartRoutine(leaves ? MoveAndLeave(controlId, copy, flight) : flight);
        // A timed flight is let go when its time is up; one that leaves by itself gets -1, so that
        // no second clock runs against it.
        DetermineRelease(controlId, leaves ? -1 : duration, copy);
    }

    /// <summary>
    /// Relies on PlayEffect, which has checked the template before the first item.
    /// </summary>
    private SceneObject Spawn(int controlId, EffectTrack track, string name, Vector3 place, Quaternion turn) =>
        GetObjectFromPool(controlId, track.template!, name, place, turn, track.forceDel ? ForceDelete : "");

    private static float DurationOf(BaseTrack track, SkillPrepareData data) => track.duration < 0 ? data.globalDuration : track.duration;

    /// <summary>A flight at a speed ends when it arrives.</summary>
    private static bool LeavesItself(EffectTrack track, float duration) => track.motion == Motion.Move && duration < 0 && track.speed > 0;

    /// <summary>
    /// Turns about the upright axis only, and height is ignored: +Z is no turn, +X a quarter turn.
    /// </summary>
    private static Quaternion LookAlong(Vector3 way) =>
        way.X == 0 && way.Z == 0 ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(way.X, way.Z));
}
