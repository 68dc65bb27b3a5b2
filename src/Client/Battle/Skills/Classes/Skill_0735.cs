using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Grabs the hit units and holds them in the caster's hand.</summary>
public sealed class Skill_0735(CharObject actor) : CarrySkill(actor)
{
    public override IEnumerator V_ProcessEffect()
    {
        yield return base.V_ProcessEffect();
        SkillEffects.Current.HoldInHand(Caster, _hurtList);
        Caster.SetOwnSkillParam(indexInChar, _hurtList);
    }
}
