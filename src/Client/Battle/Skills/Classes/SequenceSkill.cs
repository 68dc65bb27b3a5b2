using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Skills that surely take the unit they were aimed at, and fill up with others of their area.</summary>
public abstract class SequenceSkill(CharObject actor) : SkillAction(actor)
{
    protected void TakeAimedFirst()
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
                OpenOnly(node => node != _affectPos[aimed]);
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

    private void OpenOnly(Predicate<MapNode> open)
    {
        foreach (var node in _affectPos)
            node.isPassOnly = !open(node);
    }
}
