using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Only the nearest target in each of the eight directions can be aimed at.</summary>
public sealed class Skill_0310(CharObject actor) : SkillAction(actor)
{
    protected internal override bool HasOwnUseRange => true;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate) =>
        KeepNearest(chessPos, base.V_CalcSkillUseRange(chessPos, isSimulate));

    internal static List<MapNode> KeepNearest(MapVector chessPos, List<MapNode> nodes)
    {
        Map.Instance.Sort(nodes, false);
        var taken = 0;
        foreach (var node in nodes)
        {
            if (!node.isSkillUseable) continue;
            var dir = MapVector.LineDirection(chessPos, node.position);
            var bit = 1 << (dir.x + 3 * dir.y + 4);
            if ((taken & bit) != 0) node.isSkillUseable = false;
            taken |= bit;
        }
        return nodes;
    }
}
