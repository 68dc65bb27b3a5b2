using System.Collections;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Lets swallowed units go.</summary>
public sealed class Skill_0733(CharObject actor) : CarrySkill(actor)
{
    protected internal override bool HasOwnUseCells => true;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate) =>
        KeepAim(chessPos, isSimulate, false);

    public override IEnumerator V_ProcessEffect()
    {
        yield return base.V_ProcessEffect();
        yield return Release();
    }
}
