using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Applies what a skill row asks for to the cells and units of one cast: the effect of its kind, then what
/// every kind does (money, mana, moves, attacks, follow-ups, buffs).
/// </summary>
public partial class DamageLogicBase(CharObject caster)
{
    /// <summary>The cast's lane; the waits for everything that takes time go behind it.</summary>
    public PyxCoroutine? executor;
    protected readonly CharObject _self = caster;
    protected CharObject? _trigTarget;
    protected CharObject? _shiftTarget;
    protected MapVector _targetPos;
    protected SkillGameData _skillData = null!;
    protected int _reservedShiftSkill;
    protected int _recordID = -1;
    protected AttackType _hurtType = AttackType.Skill;

    public void SetSkillData(SkillGameData row) => _skillData = row;
    public void SetTrigTarget(CharObject? unit) => _trigTarget = unit;
    public void SetShiftTarget(CharObject? unit) => _shiftTarget = unit;
    public void SetTargetPos(MapVector pos) => _targetPos = pos;
    public void SetReservedShiftSkill(int count) => _reservedShiftSkill = count;
    public void SetRecordID(int id) => _recordID = id;
    public void SetHurtType(AttackType type) => _hurtType = type;

    public virtual IEnumerator ProcessLogic(List<MapNode> hurtPos, List<CharObject> hurtTarget)
    {
        ApplyAll(hurtPos, hurtTarget);
        yield break;
    }

    /// <summary>The kind's effect on one hit cell; returns what the cast must wait for.</summary>
    public virtual PyxCoroutine? ProcessLogicPos(MapNode hurtPos) => null;

    /// <summary>The kind's effect on one affected unit; returns what the cast must wait for.</summary>
    public virtual PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget) => null;

    /// <summary>Casts one follow-up when the chain has ended; it costs nothing.</summary>
    public PyxCoroutine? DoShiftSkill(PyxCoroutine? actionChain, int skillID, MapVector pos, CharObject? shiftTarget, CharObject? trigTarget)
    {
        var slot = _self.GetSkillState(skillID);
        if (slot is null || !slot.CanUseSkill() || slot.GetAction(_hurtType) is not { } action)
            return actionChain;
        action.SetPos(pos);
        action.SetShiftTarget(shiftTarget);
        action.SetTriggerTarget(trigTarget);
        action.SetRecordID(_recordID);
        _self.AddChainAction(actionChain, action);
        return action.executor;
    }

    /// <summary>Queues an action that starts when the hit has spread from the aimed cell to the unit.</summary>
    protected PyxCoroutine RunAfterDistance(CharObject unit, QQObjectAction action)
    {
        var wait = new WaitAction(unit, SpreadTime(unit));
        _self.AddChainAction(null, wait);
        var lane = wait.executor!;
        action.executor = lane;
        lane.AddOrderedTask(action.Start());
        return lane;
    }

    protected float SpreadTime(CharObject unit) =>
        _skillData.DistanceDelay * MapVector.MoveDistance(unit.chessPosition, _targetPos);

    private void ApplyAll(List<MapNode> hurtPos, List<CharObject> hurtTarget)
    {
        var cells = (_skillData.AffectTarget & 1) != 0;
        var follows = !_skillData.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW);
        foreach (var node in hurtPos)
        {
            var chain = ProcessLogicPos(node);
            if (cells && follows)
                chain = FollowUp(chain, node.position, null);
            WaitFor(chain);
        }
        foreach (var unit in hurtTarget)
        {
            var chain = ProcessLogicTarget(unit);
            Reward(unit);
            if (!cells && follows)
                chain = FollowUp(chain, _targetPos, unit);
            WaitFor(chain);
            foreach (var buff in _skillData.Buff)
            {
                if (buff > 0)
                    unit.AddBuff(buff, _self);
            }
        }
    }

    private void Reward(CharObject unit)
    {
        if (_skillData.AffectCondition == 3)
            unit.RemoveBuff(_skillData.AffectArg1, _skillData.AffectArg2);
        unit.AddAttackTime(_skillData.AttackTimes);
        unit.AddMoveSpeed(_skillData.Speed);
        unit.AddMoney(_skillData.Dollor, true);
        unit.AddMana(_skillData.Mp);
    }

    private PyxCoroutine? FollowUp(PyxCoroutine? chain, MapVector pos, CharObject? unit)
    {
        for (var i = _reservedShiftSkill; i < _skillData.ShiftSkill.Length; i++)
        {
            if (_skillData.ShiftSkill[i] > 0)
                chain = DoShiftSkill(chain, _skillData.ShiftSkill[i], pos, unit, _trigTarget);
        }
        return chain;
    }

    private void WaitFor(PyxCoroutine? chain)
    {
        if (chain is not null)
            executor?.AddOrderedTask(new PyxWaitForCoroutine(chain));
    }
}
