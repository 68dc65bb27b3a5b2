using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Its follow-up comes when the cast and everything it set off have ended.</summary>
public sealed class Skill_2031(CharObject actor) : LineSkill(actor)
{
    protected override void Queue(SkillAction follow) => Caster.AddChainAction(executor, follow);
}
