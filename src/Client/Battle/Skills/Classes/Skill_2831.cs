using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Its slot remembers the aimed cell.</summary>
public sealed class Skill_2831(CharObject actor) : SkillAction(actor)
{
    public override IEnumerator Action()
    {
        Caster.SetOwnSkillParam(indexInChar, _targetPos);
        return base.Action();
    }
}
