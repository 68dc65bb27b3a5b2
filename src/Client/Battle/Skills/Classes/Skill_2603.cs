using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Brings the caster back from the soul state.</summary>
public sealed class Skill_2603(CharObject actor) : SoulSkill(actor)
{
    public override IEnumerator Action()
    {
        if (!Caster.isSoul)
            yield break;
        yield return V_ProcessEffect();
        Caster.isSoul = false;
        Caster.DisablePassiveSkill();
        Caster.EnablePassiveSkill();
        yield return ProcessDamageLogic();
        Caster.ForceUpdateCharAbility();
        Caster.chessFactory.CheckCharOverLap(Caster);
    }
}
