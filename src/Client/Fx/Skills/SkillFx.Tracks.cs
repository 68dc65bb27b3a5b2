/*
 * Runs a track as a routine: PlayEffect waits for the delay, then walks through the items that
 * ItemsOf makes from the track's location. Items follow one another after the increment, or each
 * gets its own wait by distance through DelayAction. An item holds only an action, which calls the
 * placement methods when its moment comes. Since a cast can be stopped during any wait, its
 * control object is looked for again before an effect appears. PlayAudio is simpler and repeats
 * one sound.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

// The course of one track: when and how often.
public sealed partial class SkillFx
{
    /// <summary>
    /// Compared with squared distances, so points less than 0.1 apart count as one cell.
    /// </summary>
    private const float SameCell = 0.01f;

    /// <summary>One appearance on a track.</summary>
    /// <param name="Distance">How far away, for tracks that spread like a wave.</param>
    private readonly record struct Item(float Distance, Action Play);

    private IEnumerator PlayEffect(int controlId, EffectTrack track, SkillPrepareData data)
    {
        yield return new WaitSeconds(track.delay < 0 ? data.globalDelay : track.delay);
        // Asked after the wait, in which the template may have been destroyed.
        if (!track.template.IsAlive())
            yield break;
        var increment = track.incrementDelay < 0 ? data.globalIncrementDelay : track.incrementDelay;
        foreach (var item in ItemsOf(controlId, track, data))
        {
            // The actions look the cast up in controlObjects to settle their release, so none may
            // run once it has gone.
            if (!ControlObjectExist(controlId))
                yield break;
            if (increment > 0 && track.incrementDelayType is IncrementDelayType.DistanceFromCaster or IncrementDelayType.DistanceFromGroundCenter)
            {
                // The loop does not wait here, so all delays count from the same moment: at 0.1
                // seconds a cell, an item 3 away appears after 0.3.
                StartRoutine(DelayAction(controlId, item.Play, increment * item.Distance));
                continue;
            }
            item.Play();
            // With an increment of 0 all items appear in the same frame.
            if (increment > 0 && track.incrementDelayType == IncrementDelayType.Default)
                yield return new WaitSeconds(increment);
        }
    }

    private IEnumerator DelayAction(int controlId, Action action, float seconds)
    {
        yield return new WaitSeconds(seconds);
        if (ControlObjectExist(controlId))
            action();
    }

    /// <summary>
    /// Made lazily: after a wait the next item is worked out from the data as it is then.
    /// </summary>
    private IEnumerable<Item> ItemsOf(int controlId, EffectTrack track, SkillPrepareData data)
    {
        // Measures from the aimed point for everything but DistanceFromCaster; the default type
        // does not use the result.
        Item At(Vector3 point, Action play) =>
            new(SkillFxUtility.GetDistance(track.incrementDelayType == IncrementDelayType.DistanceFromCaster ? data.caster.position : data.position, point), play);

        switch (track.location)
        {
            case Location.Caster:
                yield return new Item(0, () => PlayEffectOnCaster(controlId, track, data));
                break;
            // Must stand before the plain Target case, which would take these tracks too.
            case Location.Target when track.moveChain && track.motion is Motion.Move or Motion.Jump:
                yield return new Item(0, () => PlayEffectOnTargetsMoveChain(controlId, track, data));
                break;
            case Location.Target:
                for (var i = 0; i < data.targets.Length; i++)
                {
                    // A copy for the action to hold: the loop variable is shared, and a delayed
                    // action would find it already past the last target.
                    var target = i;
                    yield return At(data.targets[i].position, () => PlayEffectOnTarget(controlId, track, data, target));
                }
                break;
            case Location.GroundCenter:
                yield return new Item(0, () => PlayEffectOnGroundCenter(controlId, track, data, 1));
                break;
            case Location.DistanceToGroundCenter:
                var length = Vector3.Distance(FlatPosition(data.caster.position, track.depth), FlatPosition(data.position, track.depth));
                // Rounded up, with both ends included: a length of 3.4 gives 4 steps and five
                // items, at ratios 0, 0.25, 0.5, 0.75 and 1.
                var count = (int)MathF.Ceiling(length);
                for (var c = 0; c <= count; c++)
                {
                    // Caster and aimed point coincide when count is 0, and 0 / 0 would give no
                    // usable ratio.
                    var ratio = count == 0 ? 0 : (float)c / count;
                    yield return new Item(ratio * length, () => PlayEffectOnGroundCenter(controlId, track, data, ratio));
                }
                break;
            case Location.GroundGrid or Location.GroundGridExceptCaster or Location.GroundGridExceptCenter:
                for (var i = 0; i < data.positions.Length; i++)
                {
                    // The index still counts cells that are left out, so names and chains keep to
                    // the full array.
                    if (IsLeftOut(track.location, data, data.positions[i]))
                        continue;
                    var cell = i;
                    yield return At(data.positions[i], () => PlayEffectOnCell(controlId, track, data, data.positions, cell));
                }
                break;
            case Location.HurtPosition:
                for (var i = 0; i < data.hurtPositions.Length; i++)
                {
                    var cell = i;
                    yield return At(data.hurtPositions[i], () => PlayEffectOnCell(controlId, track, data, data.hurtPositions, cell));
                }
                break;
        }
    }

    private static bool IsLeftOut(Location location, SkillPrepareData data, Vector3 cell) => location switch
    {
        Location.GroundGridExceptCaster => Vector3.DistanceSquared(cell, data.caster.GetPosition(HardPointLocation.Root)) < SameCell,
        Location.GroundGridExceptCenter => Vector3.DistanceSquared(cell, data.position) < SameCell,
        _ => false,
    };

    private IEnumerator PlayAudio(int controlId, AudioTrack track, SkillPrepareData data)
    {
        if (track.audioId.Length == 0)
            yield break;
        // A delay below 0 means none here; the cast's own is not used.
        yield return new WaitSeconds(Math.Max(0, track.delay));
        if (!ControlObjectExist(controlId))
            yield break;
        // Once for each target or cell; locations not named here stay silent.
        var times = track.location switch
        {
            Location.Caster or Location.GroundCenter => 1,
            Location.Target => data.targets.Length,
            Location.GroundGrid or Location.GroundGridExceptCaster or Location.GroundGridExceptCenter => data.positions.Length,
            _ => 0,
        };
        for (; times > 0; times--)
        {
            (data.audioPlayer ?? data.audioPlayer1)?.Invoke(track.audioId, track.volume);
            // At 0 the sounds start together; -1 or less takes the cast's own increment.
            if (track.incrementDelay > 0)
                yield return new WaitSeconds(track.incrementDelay);
            else if (track.incrementDelay <= -1)
                yield return new WaitSeconds(data.globalIncrementDelay);
        }
    }
}
