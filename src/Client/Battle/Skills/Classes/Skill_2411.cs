using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Lunges at the aimed cell; only the model moves.</summary>
public sealed class Skill_2411(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator V_ProcessEffect()
    {
        SkillEffects.Current.Lunge(Caster, _targetPos, _skillData.HitTime);
        return base.V_ProcessEffect();
    }
}
