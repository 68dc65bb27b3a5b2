using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Like 310, with a line that grows from the caster to its target.</summary>
public sealed class Skill_0311(CharObject actor) : Skill_0310(actor)
{
    public override IEnumerator V_ProcessEffect()
    {
        var prepare = PrepareEffect();
        var control = PlayEffect(ConditionType.Start, prepare);
        yield return null;
        yield return null;
        PlayCastAnim();
        if (_hurtPos.Count == 0)
            yield break;
        var line = _hurtList.Count > 0 ? SkillEffects.Current.FindLine(control, "fxline") : null;
        line?.Grow(Caster, _hurtList[0], 0.25f, 5f);
        yield return new WaitForBattleTime(0.4f);
        PlayEffect(ConditionType.Hit, prepare);
        line?.FadeOut(5f);
    }
}
