using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Lets swallowed units go, never onto the far side of the caster.</summary>
public sealed class Skill_0732(CharObject actor) : CarrySkill(actor)
{
    protected internal override bool HasOwnUseCells => true;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate) =>
        KeepAim(chessPos, isSimulate, true);

    public override IEnumerator V_ProcessEffect()
    {
        yield return base.V_ProcessEffect();
        yield return Release();
    }
}
