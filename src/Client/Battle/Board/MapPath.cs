using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

/// <summary>Ways through the result of a move search: the start first, then cells in order of distance.</summary>
internal static class MapPath
{
    private const int Cells = 64;

    // The order in which a fork lists its branches.
    private static readonly MapVector[] Directions = [MapVector.up, MapVector.right, MapVector.down, MapVector.left];

    /// <summary>Walks back from the end, one step nearer each time. Without shuffling nothing is drawn.</summary>
    public static List<MapNode>? Shortest(List<MapNode> path, int end, bool shuffle)
    {
        var way = new List<MapNode>(path[end].distance + 4) { path[end] };
        var j = end - 1;
        for (var distance = path[end].distance - 1; distance >= 0; distance--)
        {
            var known = way.Count;
            var last = way[^1].position;
            for (; j >= 0 && path[j].distance >= distance; j--)
            {
                if (path[j].distance == distance && MapVector.MoveDistance(path[j].position, last) == 1)
                    way.Add(path[j]);
            }
            var found = way.Count - known;
            if (found == 0)
                return null;
            if (found > 1)
            {
                way[known] = way[known + (shuffle ? SceneBattle.Instance.RandNum.Next(found) : 0)];
                way.RemoveRange(known + 1, found - 1);
            }
        }
        way.Reverse();
        return way;
    }

    /// <summary>Of all shortest ways one with the highest sum of cell values.</summary>
    public static List<MapVector>? BestScored(List<MapNode> path, int end, bool shuffle)
    {
        Span<int> score = stackalloc int[Cells];
        Span<byte> forward = stackalloc byte[Cells];
        score.Fill(int.MinValue);
        forward.Clear();

        var frontier = new List<MapVector> { path[end].position };
        score[Index(path[end].position)] = path[end].Attackvalue;
        var j = end;
        for (var distance = path[end].distance - 1; distance >= 0; distance--)
        {
            var known = frontier.Count;
            for (; j >= 0 && path[j].distance >= distance; j--)
            {
                if (path[j].distance == distance && Connect(path[j], frontier, known, score, forward))
                    frontier.Add(path[j].position);
            }
            if (frontier.Count == known)
                return null;
            frontier.RemoveRange(0, known);
        }
        WalkForward(frontier, forward, shuffle);
        return frontier;
    }

    // Links a cell to the best of the neighbours that are one step nearer to the end.
    private static bool Connect(MapNode node, List<MapVector> frontier, int count, Span<int> score, Span<byte> forward)
    {
        var isConnected = false;
        var cell = Index(node.position);
        for (var i = 0; i < count; i++)
        {
            var next = frontier[i];
            if (MapVector.MoveDistance(next, node.position) != 1)
                continue;
            isConnected = true;
            var reached = score[Index(next)];
            if (reached < score[cell])
                continue;
            score[cell] = unchecked(reached + node.Attackvalue);
            if (score[cell] != reached)
                forward[cell] = 0;
            forward[cell] |= (byte)(1 << Array.IndexOf(Directions, next - node.position));
        }
        return isConnected;
    }

    private static void WalkForward(List<MapVector> way, Span<byte> forward, bool shuffle)
    {
        Span<int> branches = stackalloc int[4];
        var cell = way[0];
        while (forward[Index(cell)] is not 0 and var bits)
        {
            var count = 0;
            for (var d = 0; d < Directions.Length; d++)
            {
                if ((bits >> d & 1) != 0)
                    branches[count++] = d;
            }
            cell += Directions[branches[shuffle && count > 1 ? SceneBattle.Instance.RandNum.Next(count) : 0]];
            way.Add(cell);
        }
    }

    private static int Index(MapVector cell) => cell.GetHashCode();
}
