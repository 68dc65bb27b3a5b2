using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Heals the caster by the damage that the row names, counted against the first hit unit.</summary>
public sealed class Skill_2631(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        if (_hurtList.Count > 0)
        {
            var packet = DamageGroup.CreateSkillDamageGroup(_skillData, Caster, _hurtList[0]);
            var healed = Caster.Heal(packet.GetBaseTotalDamage());
            Record?.AddEvent(Caster, HistoryCType.Heal, healed);
        }
        yield return ProcessDamageLogic();
    }
}
