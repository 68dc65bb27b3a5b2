using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Skills that take only some of the cells that they could be aimed at by their row.</summary>
public abstract class PickySkill(CharObject actor) : SkillAction(actor)
{
    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate)
    {
        var nodes = base.V_CalcSkillUseRange(chessPos, false);
        var cells = UsableCells(nodes);
        KeepCastCells(chessPos, cells);
        foreach (var node in nodes)
            node.isSkillUseable = cells.Remove(node.position);
        return nodes;
    }
}
