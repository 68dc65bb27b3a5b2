using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Its follow-up comes at once, and the cast waits for it.</summary>
public sealed class Skill_2032(CharObject actor) : LineSkill(actor)
{
    protected override void Queue(SkillAction follow) => Caster.AddExclusiveAction(follow);

    protected internal override int[] FindHits(CharObject unit) => [.. base.FindHits(unit).Reverse()];
}
