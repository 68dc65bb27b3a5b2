using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Covers a cell, whoever has left something there before.</summary>
public sealed class Skill_0814(CharObject actor) : SkillAction(actor)
{
    public override bool IsCastTarget(CharObject obj, bool isBuffTarget) => base.IsCastTarget(obj, isBuffTarget) || LiesOnGround(obj);

    public override bool IsAffectTarget(CharObject obj) => base.IsAffectTarget(obj) || LiesOnGround(obj);

    /// <summary>What lies there bars nothing, and is no prey either.</summary>
    protected internal override void KeepHits(MapVector from, MapVector target, List<CharObject> units) => units.RemoveAll(unit => !base.IsAffectTarget(unit));

    private static bool LiesOnGround(CharObject obj) => !obj.isDead && obj.IsStatusNoCollision() && !obj.IsStatusCantBeSkilled();
}
