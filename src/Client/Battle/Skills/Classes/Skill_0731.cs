using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Swallows the hit units; the slot remembers them for the skill that lets them go.</summary>
public sealed class Skill_0731(CharObject actor) : CarrySkill(actor)
{
    public override IEnumerator V_ProcessEffect()
    {
        yield return base.V_ProcessEffect();
        for (var i = _hurtList.Count - 1; i >= 0; i--)
        {
            var unit = _hurtList[i];
            var slide = MoveActionBase.GetMoveAction(MoveType.Dash, unit);
            slide.SetAnimOnly(true);
            slide.SetAnimType(0);
            Send(unit, slide, Caster.chessPosition, _skillData.HitTime);
            SkillEffects.Current.Scale(unit, 0f, 1.5f * _skillData.HitTime);
            ComeOutAtTurnEnd(unit);
        }
        Caster.SetOwnSkillParam(indexInChar, _hurtList);
    }

    /// <summary>A swallowed unit never left its cell. If it isn't let go by the end of the turn, it is shown there again.</summary>
    private static void ComeOutAtTurnEnd(CharObject unit)
    {
        unit.onTurnEnd += ComeOut;

        void ComeOut()
        {
            unit.onTurnEnd -= ComeOut;
            unit.SetVisualPos(unit.chessPosition, 0);
            SkillEffects.Current.Scale(unit, 1f, 0.3f);
        }
    }
}
