using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// Hits the aimed unit first, then more of the use range, one after another, and steps onto the cell of the
/// first one killed.
/// </summary>
public sealed class Skill_0931(CharObject actor) : SequenceSkill(actor)
{
    protected override List<MapNode> FindArea(MapVector aimed) =>
        FindAffectPos(Caster.chessPosition, _skillData.UseRange, _skillData.Distance, _skillData.MiniDistance);

    public override IEnumerator Action()
    {
        var prepare = PrepareEffect();
        PlayEffect(ConditionType.Start, prepare);
        PlayCastAnim();
        yield return new WaitForBattleTime(_skillData.HitTime);
        yield return StrikeInTurn(prepare);
    }
}
