using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Adds a tenth of the life that each unit has lost as damage that nothing reduces.</summary>
public sealed class Skill_0631(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        for (var i = _hurtList.Count - 1; i >= 0; i--)
        {
            var unit = _hurtList[i];
            var bonus = FindBonus(unit);
            _hurtDmg!.trueDamage += bonus;
            HitDirectly(unit);
            _hurtDmg.trueDamage -= bonus;
        }
        yield return new WaitForBattleTime(0.3f);
    }

    protected internal override int[] FindHits(CharObject unit) => [base.FindHits(unit)[0] + FindBonus(unit)];

    private static int FindBonus(CharObject unit) => (unit.maxHp - unit.hpBase) / 10;
}
