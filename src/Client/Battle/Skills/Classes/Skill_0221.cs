using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>A thrust that flies to the aimed cell and cuts through a fifth more of the armour.</summary>
public sealed class Skill_0221(CharObject actor) : SkillAction(actor)
{
    private const float Cut = 0.2f;

    public override void V_OnSkillStart() => _hurtDmg!.physicPenPer += Cut;

    protected internal override int[] FindHits(CharObject unit)
    {
        var hit = DamageGroup.CreateSkillDamageGroup(_skillData, Caster, unit);
        hit.physicPenPer += Cut;
        return [unit.CalTotalDamage(Caster, hit)];
    }

    public override IEnumerator Action()
    {
        var way = _targetPos - Caster.chessPosition;
        var flight = 0.15f * MathF.Sqrt(way.x * way.x + way.y * way.y);
        var prepare = PrepareEffect();
        if (prepare is not null)
            prepare.GlobalDuration = flight;
        PlayEffect(ConditionType.Start, prepare);
        PlayCastAnim();
        yield return new WaitForBattleTime(flight);
        PlayEffect(ConditionType.Hit, prepare);
        for (var i = _hurtList.Count - 1; i >= 0; i--)
            HitDirectly(_hurtList[i]);
        yield return new WaitForBattleTime(0.2f);
    }
}
