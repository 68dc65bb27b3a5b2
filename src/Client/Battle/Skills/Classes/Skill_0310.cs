using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Only the nearest target in each of the eight directions can be aimed at.</summary>
public class Skill_0310(CharObject actor) : PickySkill(actor)
{
    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate)
    {
        var nodes = base.V_CalcSkillUseRange(chessPos, isSimulate);
        Map.Instance.Sort(nodes, false);
        return nodes;
    }

    protected internal override void KeepCastCells(MapVector from, List<MapVector> cells)
    {
        SortByDistance(from, cells);
        var taken = 0;
        var kept = 0;
        for (var i = 0; i < cells.Count; i++)
        {
            var dir = MapVector.LineDirection(from, cells[i]);
            var bit = 1 << (dir.x + 3 * dir.y + 4);
            if ((taken & bit) == 0)
                cells[kept++] = cells[i];
            taken |= bit;
        }
        cells.RemoveRange(kept, cells.Count - kept);
    }

    private void SortByDistance(MapVector from, List<MapVector> cells)
    {
        for (var i = 1; i < cells.Count; i++)
        {
            var cell = cells[i];
            var distance = Caster.GetFinalDistance(cell, from);
            var at = i;
            for (; at > 0 && Caster.GetFinalDistance(cells[at - 1], from) > distance; at--)
                cells[at] = cells[at - 1];
            cells[at] = cell;
        }
    }
}
