using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Marches forward without looking at the units around it.</summary>
public sealed class ComAI_0099(CharObject unit) : ComAI_0004(unit, 2)
{
    protected override List<int> FindGoals(List<MapNode> moves)
    {
        var farthest = FindFarthest(moves);
        return farthest.Count > 0 ? farthest : base.FindGoals(moves);
    }

    protected override void LimitMoves(List<MapNode> moves)
    {
    }

    protected override void OnStrike(CharObject target)
    {
    }

    private List<int> FindFarthest(List<MapNode> moves)
    {
        var found = new List<int>();
        if (Char.ownTeamID is not (1 or 2))
            return found;
        var best = int.MaxValue;
        for (var i = moves.Count - 1; i >= 0; i--)
        {
            var rest = Char.ownTeamID == 1 ? MapVector.MAP_HEIGHT - 1 - moves[i].position.y : moves[i].position.y;
            if (moves[i].isPassOnly || rest > best)
                continue;
            if (rest < best)
                found.Clear();
            best = rest;
            found.Add(i);
        }
        return found;
    }
}
