using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Strikes each unit and gives it the row's first buff before it strikes the next.</summary>
public sealed class Skill_2221(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        PlayCastAnim();
        yield return new WaitForBattleTime(0.5f);
        foreach (var unit in _hurtList)
        {
            var damage = Caster.DealDamage(unit, _hurtDmg!);
            if (_skillData.Buff.Length > 0)
                unit.AddBuff(_skillData.Buff[0], Caster);
            Record?.AddEvent(unit, HistoryCType.Damage, damage);
        }
    }
}
