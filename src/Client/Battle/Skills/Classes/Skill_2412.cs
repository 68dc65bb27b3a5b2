using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Leaps onto the aimed cell.</summary>
public sealed class Skill_2412(CharObject actor) : SkillAction(actor)
{
    protected internal override bool HasOwnUseRange => EarlierAim.isValid;

    /// <summary>While a target is being aimed, the caster may also stay where it is.</summary>
    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate)
    {
        var nodes = base.V_CalcSkillUseRange(chessPos, false);
        if (EarlierAim.isValid && nodes.Find(node => node.position == Caster.chessPosition) is { } own)
            own.isSkillUseable = true;
        return nodes;
    }

    public override IEnumerator V_ProcessEffect()
    {
        SkillEffects.Current.Glide(Caster, _targetPos, _skillData.HitTime);
        Caster.SetPos(_targetPos);
        yield return base.V_ProcessEffect();
    }
}
