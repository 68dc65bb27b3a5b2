using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Its slot remembers the aimed cell. To swap a weapon it needs somebody who carries that one.</summary>
public sealed class Skill_2831(CharObject actor) : SkillAction(actor)
{
    private const int Reforge = 21;

    public override bool IsAffectTarget(CharObject obj) =>
        base.IsAffectTarget(obj) && (_skillData.DamageLogic != Reforge || DamageLogic0021.FindWeapon(_skillData, obj) is not null);

    public override IEnumerator Action()
    {
        Caster.SetOwnSkillParam(indexInChar, _targetPos);
        return base.Action();
    }
}
