using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Skills that surely take the unit they were aimed at, and fill up with others of their area.</summary>
public abstract class SequenceSkill(CharObject actor) : SkillAction(actor)
{
    protected internal override bool TakesAimed => true;

    /// <summary>Where the units stand that a cast at this cell may strike.</summary>
    protected abstract List<MapNode> FindArea(MapVector aimed);

    public override void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        _affectPos = FindArea(_targetPos);
        TakeAimedFirst();
    }

    private void TakeAimedFirst()
    {
        var aimed = _affectPos.FindIndex(node => node.position == _targetPos);
        if (aimed < 0 || _skillData.MaxAffectNum < 1)
        {
            _affectObj = FindAffectTarget(_affectPos);
        }
        else
        {
            OpenOnly(node => node == _affectPos[aimed]);
            _affectObj = FindAffectTarget(_affectPos);
            if (_affectObj.Count < _skillData.MaxAffectNum)
            {
                // A large unit stands on more cells than the aimed one: found again, it would take another's place.
                OpenOnly(node => node != _affectPos[aimed] && !_affectObj.Exists(unit => unit.IsOnPosition(node.position)));
                foreach (var unit in FindAffectTarget(_affectPos, _skillData.MaxAffectNum - _affectObj.Count))
                {
                    if (!_affectObj.Contains(unit))
                        _affectObj.Add(unit);
                }
            }
            OpenOnly(static _ => true);
        }
        _hurtPos = UsableCells(_affectPos);
        _hurtList = [.. _affectObj];
    }

    /// <summary>
    /// Strikes the targets one after another, showing each hit where a view is given, and steps onto the cell of the
    /// first one killed. A blow lands a frame after its damage step: only after the pause is it known who has fallen.
    /// </summary>
    protected IEnumerator StrikeInTurn(SkillCastView? shown)
    {
        var stepTo = MapVector.down;
        foreach (var unit in _hurtList)
        {
            var cell = unit.chessPosition;
            _affectObj = [unit];
            if (shown is not null)
                shown.Units = _affectObj;
            PlayEffect(ConditionType.Hit, shown);
            yield return ProcessDamageLogic();
            yield return new WaitForBattleTime(0.1f);
            if (stepTo == MapVector.down && unit.isDead)
                stepTo = cell;
        }
        if (stepTo != MapVector.down)
            yield return MoveCaster(MoveType.Normal, stepTo);
    }

    private void OpenOnly(Predicate<MapNode> open)
    {
        foreach (var node in _affectPos)
            node.isPassOnly = !open(node);
    }
}
