using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Hits the aimed unit first, then more of the use range, one after another, and steps onto the cell of the
/// first one killed.
/// </summary>
public sealed class Skill_0931(CharObject actor) : SequenceSkill(actor)
{
    public override void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        _affectPos = FindAffectPos(Caster.chessPosition, _skillData.UseRange, _skillData.Distance, _skillData.MiniDistance);
        TakeAimedFirst();
    }

    public override IEnumerator Action()
    {
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        PlayCastAnim();
        yield return new WaitForBattleTime(_skillData.HitTime);
        var stepTo = MapVector.down;
        for (var i = 0; i < _hurtList.Count; i++)
        {
            var unit = _hurtList[i];
            var cell = unit.chessPosition;
            _affectObj = [unit];
            if (prepare is not null)
                prepare.Units = _affectObj;
            PlayEffect(ConditionType.Hit, prepare);
            yield return ProcessDamageLogic();
            yield return new WaitForBattleTime(0.1f);
            if (stepTo == MapVector.down && unit.isDead)
                stepTo = cell;
        }
        if (stepTo != MapVector.down)
            yield return MoveCaster(MoveType.Normal, stepTo);
    }
}
