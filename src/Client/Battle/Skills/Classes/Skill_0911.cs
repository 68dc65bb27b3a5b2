using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Its hit effect stays until the turn or the caster's attacks end.</summary>
public sealed class Skill_0911(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        if (_skillData.Action != 0)
        {
            PlayCastAnim();
            yield return new WaitForBattleTime(_skillData.HitTime);
        }
        yield return new WaitForBattleTime(0.1f);
        var control = PlayEffect(ConditionType.Hit, prepare);
        yield return ProcessDamageLogic();
        yield return new WaitForBattleTime(0.1f);
        if (prepare is not null)
            SkillEffects.Current.StopOnCondition(control, IsOver(Caster));
    }

    private static Func<bool> IsOver(CharObject caster) => () =>
        SceneBattle.Instance?.isGamePlaying == true
        && (!BattleGlobal.Instance.IsMyTurn || !caster.CanActionAttack(false));
}
