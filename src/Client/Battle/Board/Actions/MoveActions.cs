using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>Leaps to one cell.</summary>
public sealed class MoveActionJump : MoveActionBase
{
    protected override IEnumerator MoveAnim()
    {
        unit.BorderActive(false);
        MoveMotions.Jump(unit, path[0], moveTime);
        yield return new WaitForBattleTime(Math.Max(moveTime, MoveMotions.LEAP_TIME));
        unit.SetVisualPos(path[0], 0);
        unit.BorderActive(true);
    }
}

/// <summary>Rushes along a line, each step slower than the one before.</summary>
public sealed class MoveActionDash : MoveActionBase
{
    public MoveActionDash() => moveTime = 0.15f;

    protected override IEnumerator MoveAnim()
    {
        var share = (index + 1) / (float)path.Length;
        var time = moveTime * (share * share);
        MoveMotions.Slide(unit, path[index], time);
        yield return new WaitForBattleTime(time);
    }
}

/// <summary>Vanishes here and stands there.</summary>
public sealed class MoveActionTeleport : MoveActionBase
{
    internal static readonly MapVector offBoard = new(10, 10);

    public MoveActionTeleport() => moveTime = 0.05f;

    protected override IEnumerator MoveAnim()
    {
        unit.BorderActive(false);
        unit.SetVisualPos(offBoard, 0);
        yield return new WaitForBattleTime(moveTime);
        unit.SetVisualPos(path[0], 0);
        unit.BorderActive(true);
    }
}

/// <summary>Two units swap places.</summary>
public sealed class MoveActionChange : MoveActionBase
{
    private CharObject? _target;

    public void SetTarget(CharObject? target) => _target = target;

    protected override IEnumerator MoveAnim()
    {
        if (_target is not { } target)
        {
            Log.Error("MoveActionChange Target is NULL!!!");
            yield break;
        }

        // Beside the edge a large unit has no room where a small one stood.
        var (ownCell, targetCell) = (KeepOnBoard(unit.chessPosition, target.volume), target.chessPosition);
        LiftOff(unit);
        LiftOff(target);
        MoveMotions.Swap(unit, targetCell, moveTime);
        MoveMotions.Swap(target, ownCell, moveTime);
        yield return new WaitForBattleTime(MoveMotions.LEAP_TIME);

        unit.SetVisualPos(targetCell, 0);
        unit.BorderActive(true);
        target.SetVisualPos(ownCell, 0);
        target.SetPos(ownCell);
        target.BorderActive(true);
    }

    // Both leave the board first, so that neither pushes the other away.
    private static void LiftOff(CharObject who)
    {
        who.BorderActive(false);
        who.KillTween();
        who.SetPos(MoveActionTeleport.offBoard);
    }
}

/// <summary>Casts a skill after every step; the move waits until the cast has finished.</summary>
public sealed class MoveCastSkillAction : MoveActionBase
{
    private SkillSlot? _castSkillSlot;
    private MapVector _lockDir;

    public MoveCastSkillAction() => moveTime = 0.3f;

    public void SetCastSkill(int skillID) => _castSkillSlot = unit.GetSkillState(skillID);

    /// <summary>Where each cast aims, seen from the step's cell.</summary>
    public void SetDir(MapVector offset) => _lockDir = offset;

    protected override IEnumerator MoveAnim()
    {
        MoveMotions.Slide(unit, path[index], moveTime);
        yield return new WaitForBattleTime(moveTime);
    }

    /// <summary>A drawn way begins where the unit stands already: it casts there, and steps on nothing.</summary>
    protected override void EnterCell()
    {
        if (index > 0 || path[0] != unit.chessPosition)
            base.EnterCell();
        else if (path.Length == 1)
            OnMoveEnd();
    }

    protected override IEnumerator? AfterOneStep() => _castSkillSlot?.CanUseSkill() == true ? Cast(_castSkillSlot) : null;

    private IEnumerator Cast(SkillSlot slot)
    {
        // Felled on this step, and its revival is for sale: as in every death its cast ends.
        if (unit.isSoul && !unit.IsMagicReborn())
            yield break;
        slot.DeductSkillCost();
        if (slot.GetAction(AttackType.Skill) is { } cast)
        {
            unit.UseShiftSkill(cast, path[index] + _lockDir, unit, null);
            cast.SetRecordID(_recordID);
            unit.AddExclusiveAction(cast);
        }
        yield return null;
    }
}

/// <summary>Gives way to a unit that has landed on its cell.</summary>
public sealed class MoveBounceAction : MoveActionBase
{
    protected override IEnumerator MoveAnim()
    {
        unit.SetAnim(ANIM_DEF.KNOCKBACK, false, 1, false);
        MoveMotions.Bounce(unit, path[index], moveTime);
        yield return new WaitForBattleTime(moveTime);
    }
}

/// <summary>Flies through the air to one cell.</summary>
public sealed class MoveActionThrow : MoveActionBase
{
    public MoveActionThrow() => moveTime = 0.15f;

    protected override IEnumerator MoveAnim()
    {
        MoveMotions.Throw(unit, path[0], moveTime);
        yield return new WaitForBattleTime(moveTime);
        unit.SetVisualPos(path[0], 0);
    }
}
