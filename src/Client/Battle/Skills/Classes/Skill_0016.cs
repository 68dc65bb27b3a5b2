using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Puts the caster on a free cell of its own tag, unless it stands on one or others have taken them all.</summary>
public sealed class Skill_0016(CharObject actor) : SkillAction(actor)
{
    public override bool IsAffectTarget(CharObject obj) =>
        base.IsAffectTarget(obj)
        && BattleGlobal.Instance.EventManager is { } events
        && !events.GetAllTagPosition(obj.chessTag, BattleEventTagMode.None).Contains(obj.chessPosition)
        && events.GetAllTagPosition(obj.chessTag, BattleEventTagMode.CantStop).Count > 0;

    public override IEnumerator Action()
    {
        yield return V_ProcessEffect();
        var cell = BattleGlobal.Instance.GetTagPosition(Caster.chessTag, BattleEventTagMode.CantStop);
        if (cell.isValid)
            Caster.SetChessPos(cell);
    }
}
