using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Like 931, on the fire range: the targets are struck one after another, then the caster takes the first free place.</summary>
public sealed class Skill_1711(CharObject actor) : SequenceSkill(actor)
{
    protected override List<MapNode> FindArea(MapVector aimed) =>
        FindAffectPos(aimed, _skillData.FireRange, _skillData.DamageDistance, _skillData.DamageMiniDistance);

    public override IEnumerator Action()
    {
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        PlayCastAnim();
        PlayEffect(ConditionType.Hit, prepare);
        yield return StrikeInTurn(null);
    }
}
