using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Skills that strike the straight line from the caster to the aimed cell and cast their first follow-up there.</summary>
public abstract class LineSkill : SkillAction
{
    protected LineSkill(CharObject actor) : base(actor) => _reservedShiftSkill = 1;

    protected internal override bool HasOwnFireRange => true;

    /// <summary>Nothing for the caster's own cell and for diagonals.</summary>
    public override List<MapNode> V_CalcSkillFireRange(MapVector chessPos, MapVector targetPos)
    {
        var nodes = new List<MapNode>();
        var dir = MapVector.LineDirection(chessPos, targetPos);
        if (dir.magnitude != 1)
            return nodes;
        for (var cell = chessPos + dir; cell.isValid; cell += dir)
        {
            nodes.Add(new MapNode(cell, MapVector.MoveDistance(chessPos, cell)));
            if (cell == targetPos)
                break;
        }
        return nodes;
    }

    internal override ulong FindFireCells(RangeTable? table, MapVector from, MapVector target)
    {
        var cells = 0UL;
        var dir = MapVector.LineDirection(from, target);
        if (dir.magnitude != 1)
            return cells;
        for (var cell = from + dir; cell.isValid; cell += dir)
        {
            cells |= CellBits.Of(cell);
            if (cell == target)
                break;
        }
        return cells;
    }

    public override void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        _affectPos = V_CalcSkillFireRange(Caster.chessPosition, _targetPos);
        TakeTargets();
        _hurtList = [.. _affectObj];
    }

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        yield return ProcessDamageLogic();
        if (_skillData.ShiftSkill.Length == 0)
            yield break;
        if (Caster.GetSkillState(_skillData.ShiftSkill[0])?.GetAction(_hurtType) is not { } follow)
            yield break;
        follow.SetPos(_targetPos);
        follow.SetRecordID(_recordID);
        Queue(follow);
    }

    protected abstract void Queue(SkillAction follow);

    protected internal override int[] FindHits(CharObject unit)
    {
        var follow = _skillData.ShiftSkill.Length == 0 ? null : Caster.GetSkillState(_skillData.ShiftSkill[0])?.actionData;
        var isReached = follow?.IsAffectTarget(unit) == true && follow.V_CalcSkillFireRange(_targetPos, _targetPos).Exists(node => unit.IsOnPosition(node.position));
        return isReached ? [.. base.FindHits(unit), .. follow!.FindHits(unit)] : base.FindHits(unit);
    }
}
