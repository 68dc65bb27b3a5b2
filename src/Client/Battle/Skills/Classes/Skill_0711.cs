using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Leaps, strikes, then does what its damage kind says.</summary>
public sealed class Skill_0711(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        PlayCastAnim();
        yield return MoveCaster(MoveType.Jump, _targetPos);
        PlayEffect(ConditionType.Hit, prepare);
        foreach (var unit in _hurtList)
            HitDirectly(unit);
        yield return ProcessDamageLogic();
    }
}
