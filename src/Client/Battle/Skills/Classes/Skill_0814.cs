using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Covers a cell, whoever has left something there before.</summary>
public sealed class Skill_0814(CharObject actor) : SkillAction(actor)
{
    public override bool IsCastTarget(CharObject obj, bool isBuffTarget) => base.IsCastTarget(obj, isBuffTarget) || LiesOnGround(obj);

    public override bool IsAffectTarget(CharObject obj) => base.IsAffectTarget(obj) || LiesOnGround(obj);

    private static bool LiesOnGround(CharObject obj) => !obj.isDead && obj.IsStatusNoCollision() && !obj.IsStatusCantBeSkilled();
}
