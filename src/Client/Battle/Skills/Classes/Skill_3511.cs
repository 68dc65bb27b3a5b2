using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Draws a line from the caster to its first target before the damage falls.</summary>
public sealed class Skill_3511(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        var prepare = PrepareEffect();
        var control = PlayEffect(ConditionType.Start, prepare);
        var wait = _skillData.HitTime;
        if (_skillData.Action != 0)
        {
            PlayCastAnim();
            if (wait == 0f)
                wait = 0.3f;
        }
        yield return null;
        yield return null;
        var line = DrawLine(control);
        yield return new WaitForBattleTime(wait);
        yield return ProcessDamageLogic();
        line?.FadeOut(5f);
        PlayEffect(ConditionType.Hit, prepare);
    }

    private ISkillLine? DrawLine(int control)
    {
        if (control < 0 || _hurtList.Count == 0)
            return null;
        var line = SkillEffects.Current.FindLine(control, "fxline");
        if (line is null)
            Log.Error("lineTrans not found. Is code not wait for effect spawn? Or effect doesn't have named with \"fxline\"?");
        line?.Grow(Caster, _hurtList[0], 0.3f, 10f);
        return line;
    }
}
