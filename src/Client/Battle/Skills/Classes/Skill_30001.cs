using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>A basic attack that sticks to the unit its owner chose.</summary>
public sealed class Skill_30001(CharObject actor) : SkillAction(actor)
{
    public override bool IsAffectTarget(CharObject obj) =>
        (Caster.GetOwnSkillParam(0) is not { } chosen || ReferenceEquals(chosen, obj)) && base.IsAffectTarget(obj);

    public override void V_OnSkillComplete()
    {
        base.V_OnSkillComplete();
        Caster.SetOwnSkillParam(0, null);
    }
}
