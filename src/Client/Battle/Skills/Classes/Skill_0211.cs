using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Leaps onto the aimed cell and strikes; a stopped leap strikes nobody.</summary>
public sealed class Skill_0211(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        PlayCastAnim();
        var jump = MoveCaster(MoveType.Jump, _targetPos);
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        yield return jump;
        PlayEffect(ConditionType.Hit, prepare);
        for (var i = _hurtList.Count - 1; i >= 0; i--)
            HitDirectly(_hurtList[i]);
        yield return new WaitForBattleTime(0.2f);
    }
}
