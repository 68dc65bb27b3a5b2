/*
 * Turns what the battle tells of its skills into pictures: effect tracks go to the static SkillFx,
 * while glides, lunges, scaling and holding work on the units' root objects here. The component
 * makes itself SkillEffects.Current when enabled and puts NoSkillFx there when disabled. Play
 * first has Prepare translate the cast from board cells into world points. The unit methods change
 * the picture and never write chessPosition, so a lunging or held unit can be brought back to its
 * cell.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>In the battle's scene: shows what the rules tell of their skills.</summary>
public sealed class BattleSkillFx : Component, ISkillFx
{
    private const float StayAtTarget = 0.2f;
    private const float DropTime = 0.3f;
    /// <summary>
    /// Added to the world point of the cell, so that a lunging model stops a little above and
    /// before it.
    /// </summary>
    private static readonly Vector3 inFront = new(0, 1, -0.5f);

    public bool IsWatched => BoardScene.IsShown && !ClientPrefs.HighPerformanceMode;

    public void Preload(int skillID)
    {
        // A skill without a row, or with an effect number of 0 or less, has nothing to load.
        if (IsWatched && GameData.Instance.GetSkillData(skillID) is { SkillEffect: > 0 } row)
            SkillFx.PreloadAssets(row.SkillEffect);
    }

    public int Play(int effect, ConditionType part, SkillCastView cast) => SkillFx.Play(effect, part, Prepare(cast));

    public void StopOnCondition(int controlId, Func<bool> condition) => SkillFx.StopOnCondition(controlId, condition);

    /// <summary>
    /// Null when the cast has no object of that name or the object carries no FxLine, so callers
    /// must expect both.
    /// </summary>
    public ISkillLine? FindLine(int controlId, string name) =>
        SkillFx.FindControlledTransform(controlId, name)?.Get<FxLine>() is { } line ? new SkillLine(line) : null;

    public void Glide(CharObject unit, MapVector cell, float seconds)
    {
        if (unit.GetRoot().OrNull() is not { } root)
            return;
        // Earlier tweens go first, or two of them would pull the same root in different
        // directions.
        unit.KillTween();
        root.MoveTo(Map.Instance.MapToWorldPoint(cell, unit.volume), seconds).SetEase(Ease.OutQuart);
    }

    /// <summary>
    /// Takes twice the given seconds plus the stay: with 0.15 that is 0.15 + 0.2 + 0.15 = 0.5
    /// seconds.
    /// </summary>
    public void Lunge(CharObject unit, MapVector cell, float seconds)
    {
        if (unit.GetRoot().OrNull() is not { } root)
            return;
        unit.KillTween();
        // One time line on the root: whatever moves the model next finds it at home.
        var way = Host.Current.Tweens.Sequence();
        way.SetTarget(root);
        way.Append(root.MoveTo(Map.Instance.MapToWorldPoint(cell, unit.volume) + inFront, seconds).SetEase(Ease.OutQuart));
        way.AppendInterval(StayAtTarget);
        // The way home is worked out now, at the call; a chessPosition that changes during the
        // lunge is not followed.
        way.Append(root.MoveTo(Map.Instance.MapToWorldPoint(unit.chessPosition, unit.volume), seconds).SetEase(Ease.OutQuart));
    }

    public void Scale(CharObject unit, float scale, float seconds)
    {
        // A tween of the root itself would end with the unit's next step.
        if (unit.GetRoot().OrNull() is { } root)
        {
            // Bound to the unit and not to its root; the health display is marked at each step
            // because it has to follow the new size.
            Host.Current.Tweens.Value(unit, () => root.LocalScale, Resize, new Vector3(scale), seconds);
            void Resize(Vector3 size)
            {
                root.LocalScale = size;
                unit.MarkHpDirty();
            }
        }
    }

    public void HoldInHand(CharObject holder, List<CharObject> units)
    {
        // The 3D hand is preferred and the 2D one stands in for it; a holder with neither holds
        // nobody.
        if ((holder.GetEffectHP(EffectPositionType.LeftHand_3D) ?? holder.GetEffectHP(EffectPositionType.LeftHand_2D)) is { } hand)
            StartRoutine(Hold(holder, hand, units));
    }

    protected override void OnEnabled() => SkillEffects.Current = this;

    /// <summary>Effects of the board itself are lifted to the overlay layer too.</summary>
    protected override void OnFrame() => SkillFx.GenerateGameOverlayCamera();

    protected override void OnDisabled()
    {
        // Another component may have taken the place since, and must not be pushed out by this
        // one.
        if (SkillEffects.Current == this)
            SkillEffects.Current = NoSkillFx.Instance;
    }

    private static IEnumerator Hold(CharObject holder, SceneObject hand, List<CharObject> units)
    {
        // Goes on while at least one unit has a living root; single units that vanish are skipped
        // below. The list is the caller's own, so changes to it count from the next frame.
        while (!holder.isDead && hand.IsAlive() && units.Exists(static unit => unit.GetRoot().IsAlive()))
        {
            foreach (var unit in units)
            {
                if (unit.GetRoot().OrNull() is { } root)
                    root.Position = hand.Position;
            }
            yield return null;
        }
        // Still in the hand of somebody who fell: they drop back to where they stand.
        foreach (var unit in units)
            unit.SetVisualPos(unit.chessPosition, DropTime);
    }

    /// <summary>
    /// The start is the cell named by the cast, not where the caster's model happens to be. Every
    /// cell goes into positions, and those marked isSkillUseable also into hurtPositions.
    /// </summary>
    private static SkillPrepareData Prepare(SkillCastView cast)
    {
        var caster = cast.Caster;
        var from = Map.Instance.MapToWorldPoint(cast.From, caster.volume);
        var position = Map.Instance.MapToWorldPoint(cast.Target, 1);
        return new SkillPrepareData
        {
            ownPlayerID = caster.ownPlayerID,
            ownTeamID = caster.ownTeamID,
            caster = new HardPoints(from, caster.GetRoot()),
            targets = SkillFxUtility.GetTargets(cast.Units),
            position = position,
            positions = SkillFxUtility.GetPositions(cast.Cells.ConvertAll(static cell => cell.position)),
            hurtPositions = SkillFxUtility.GetPositions(cast.Cells.FindAll(static cell => cell.isSkillUseable).ConvertAll(static cell => cell.position)),
            direction = SkillFxUtility.GetDirection(from, position),
            globalDuration = cast.GlobalDuration,
            audioPlayer = CharObject.PlaySoundFx,
            audioPlayer1 = CharObject.PlaySoundFx,
        };
    }

    /// <summary>A line that grows from one unit to another.</summary>
    private sealed class SkillLine(FxLine line) : ISkillLine
    {
        private const float Height = 8;

        private Tween? growth;

        /// <summary>
        /// Does nothing when either root is gone. Both places are noted at the start, so the line
        /// grows towards a fixed point and is handed the two roots once it is complete.
        /// </summary>
        public void Grow(CharObject from, CharObject to, float seconds, float fadeSpeed)
        {
            if (from.GetRoot().OrNull() is not { } begin || to.GetRoot().OrNull() is not { } end)
                return;
            var (first, last) = (begin.Position, end.Position);
            line.SetFlattenHeight(Height);
            line.SetBeginPosition(first);
            // Begin and end coincide at first, so the line has no length until the tween draws it
            // out.
            line.SetEndPosition(first);
            line.FadeIn(fadeSpeed);
            growth = Host.Current.Tweens.Value(line, () => first, line.SetEndPosition, last, seconds).SetEase(Ease.Linear)
                .OnComplete(() => line.SetTransform(begin, end));
        }

        public void FadeOut(float speed)
        {
            // Growth is brought to its end first, so that it does not go on moving the line during
            // the fade. It is null if Grow never got as far as a tween.
            growth?.Complete();
            line.FadeOut(speed);
        }
    }
}
