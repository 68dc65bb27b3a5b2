using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Puts the caster on a free cell of its own tag, unless it stands on one.</summary>
public sealed class Skill_0016(CharObject actor) : SkillAction(actor)
{
    public override bool IsAffectTarget(CharObject obj) =>
        base.IsAffectTarget(obj)
        && BattleGlobal.Instance.EventManager?.GetAllTagPosition(obj.chessTag, BattleEventTagMode.None) is { Count: > 0 } home
        && !home.Contains(obj.chessPosition);

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        var cell = BattleGlobal.Instance.GetTagPosition(Caster.chessTag, BattleEventTagMode.CantStop);
        if (cell.isValid)
            Caster.SetChessPos(cell);
    }
}
