using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Takes hostile buffs off the hit units.</summary>
public sealed class Skill_0018(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        foreach (var unit in _hurtList)
            unit.RemoveEnemyBuff(Caster.ownTeamID);
        yield return ProcessDamageLogic();
    }
}
