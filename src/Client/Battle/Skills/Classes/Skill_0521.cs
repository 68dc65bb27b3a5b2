using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Also takes the targets of a second skill.</summary>
public sealed class Skill_0521(CharObject actor) : SkillAction(actor)
{
    public override bool IsCastTarget(CharObject obj, bool isBuffTarget) =>
        base.IsCastTarget(obj, isBuffTarget) || Second?.IsCastTarget(obj, isBuffTarget) == true;

    public override bool IsAffectTarget(CharObject obj) =>
        base.IsAffectTarget(obj) || Second?.IsAffectTarget(obj) == true;

    private SkillAction? Second => _skillData.SkillParam1 < 1 ? null : Caster.GetSkillState(_skillData.SkillParam1)?.actionData;
}
