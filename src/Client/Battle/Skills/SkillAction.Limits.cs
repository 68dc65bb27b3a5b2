using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>How many are hit: chance drops those above the largest number, chains fill up to it.</summary>
public partial class SkillAction
{
    /// <summary>The cells are the targets: blocked ones drop out, chance picks among too many.</summary>
    private static void KeepCells(List<MapNode> posList, List<CharObject> found, int limit)
    {
        var free = 0;
        foreach (var node in posList)
        {
            if (node.isPassOnly)
                node.isSkillUseable = false;
            else
                free++;
        }
        for (; free > limit; free--)
        {
            var node = FreeNode(posList, Random.Next(free));
            node.isPassOnly = true;
            node.isSkillUseable = false;
        }
        for (var i = found.Count - 1; i >= 0; i--)
        {
            if (!StandsOnHit(found[i], posList))
                found.RemoveAt(i);
        }
        foreach (var node in posList)
        {
            if (!node.isPassOnly)
                node.isSkillUseable = true;
        }
    }

    private static MapNode FreeNode(List<MapNode> posList, int index)
    {
        foreach (var node in posList)
        {
            if (!node.isPassOnly && index-- == 0)
                return node;
        }
        throw new ArgumentOutOfRangeException(nameof(index));
    }

    private static bool StandsOnHit(CharObject unit, List<MapNode> posList)
    {
        foreach (var node in posList)
        {
            if (node.isSkillUseable && unit.IsOnPosition(node.position))
                return true;
        }
        return false;
    }

    /// <summary>Chance drops units until the limit holds; only cells under the others stay hit.</summary>
    private static void KeepUnits(List<MapNode> posList, List<CharObject> found, int limit)
    {
        while (found.Count > limit)
            found.RemoveAt(Random.Next(found.Count));
        foreach (var node in posList)
        {
            if (!node.isPassOnly)
                node.isSkillUseable = false;
        }
        foreach (var unit in found)
        {
            foreach (var node in posList)
            {
                if (node.isPassOnly || node.isSkillUseable || !unit.IsOnPosition(node.position))
                    continue;
                node.isSkillUseable = true;
                if (unit.volume < 2)
                    break;
            }
        }
    }

    /// <summary>Jumps on from every hit cell to neighbouring units, straight on before sideways.</summary>
    private void Chain(List<MapNode> posList, List<CharObject> found, int limit)
    {
        var straight = new List<MapNode>();
        var side = new List<MapNode>();
        foreach (var node in posList)
        {
            if (node.isPassOnly || !node.isSkillUseable)
                continue;
            var ahead = node.position + MapVector.LineDirection(Caster.chessPosition, node.position);
            foreach (var cell in Caster.chessFactory.FindAttackPosition(node.position, 1, 4, 1, 1))
            {
                if (Holds(straight, cell) || Holds(side, cell) || Holds(posList, cell))
                    continue;
                (cell == ahead ? straight : side).Add(new MapNode(cell, node.distance + 1));
            }
        }
        if (straight.Count == 0 && side.Count == 0)
            return;
        ChainTo(straight, posList, found, limit);
        ChainTo(side, posList, found, limit);
        foreach (var node in posList)
            node.isPassOnly = false;
    }

    private void ChainTo(List<MapNode> next, List<MapNode> posList, List<CharObject> found, int limit)
    {
        if (next.Count == 0 || found.Count >= limit)
            return;
        foreach (var node in posList)
            node.isPassOnly = true;
        var count = posList.Count;
        posList.AddRange(next);
        var more = FindAffectTarget(posList, limit - found.Count);
        if (more.Count == 0)
            posList.RemoveRange(count, posList.Count - count);
        else
            found.AddRange(more);
    }

    private static bool Holds(List<MapNode> nodes, MapVector cell)
    {
        foreach (var node in nodes)
        {
            if (node.position == cell)
                return true;
        }
        return false;
    }
}
