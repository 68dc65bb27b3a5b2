using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Skills that work on the caster alone, and only while it is a soul.</summary>
public abstract class SoulSkill(CharObject actor) : SkillAction(actor)
{
    public override bool IsAffectTarget(CharObject obj) => obj == Caster && !obj.isDead && obj.isSoul;
}
