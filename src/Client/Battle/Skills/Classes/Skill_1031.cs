using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Hits in waves across the aiming direction.</summary>
public sealed class Skill_1031(CharObject actor) : SkillAction(actor)
{
    public override void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        _affectPos = FindAffectPos(_targetPos);
        var dir = MapVector.LineDirection(Caster.chessPosition, _targetPos);
        foreach (var node in _affectPos)
            node.distance = node.position.x * dir.y - node.position.y * dir.x;
        Map.Instance.Sort(_affectPos, false);
        TakeTargets();
    }

    public override IEnumerator Action()
    {
        PlayEffect(ConditionType.Start, PrepareEffect());
        yield return WaitForSkillAnimComplete();
        var cells = _affectPos;
        var units = _affectObj;
        for (var next = 0; next < cells.Count;)
        {
            next = TakeWave(cells, next, units);
            PlayEffect(ConditionType.Hit, PrepareEffect());
            yield return ProcessDamageLogic();
            yield return new WaitForBattleTime(0.05f);
        }
    }

    /// <summary>A large unit is hit by the first wave that reaches it.</summary>
    private int TakeWave(List<MapNode> cells, int next, List<CharObject> units)
    {
        var wave = cells[next].distance;
        _affectPos = [];
        _affectObj = [];
        for (; next < cells.Count && cells[next].distance == wave; next++)
        {
            var node = cells[next];
            _affectPos.Add(node);
            for (var i = 0; i < units.Count; i++)
            {
                if (!units[i].IsOnPosition(node.position))
                    continue;
                _affectObj.Add(units[i]);
                units.RemoveAt(i--);
            }
        }
        return next;
    }
}
