using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Collects the places of a move list that come nearest to some goal.</summary>
/// <param name="moves">Where the unit can go.</param>
/// <param name="staysAnywhere">The unit's own place counts like any other, not only next to a goal.</param>
internal sealed class NearestPlaces(List<MapNode> moves, bool staysAnywhere)
{
    private int best = int.MaxValue;

    /// <summary>Once for every goal that the place is nearest to.</summary>
    public List<int> Found { get; } = [];

    public void Add(CharObject goal)
    {
        for (var i = moves.Count - 1; i >= 0; i--)
        {
            if (moves[i].isPassOnly)
                continue;
            var gap = goal.GetFinalDistance(moves[i].position);
            if (gap > best || gap >= 2 && moves[i].distance == 0 && !staysAnywhere)
                continue;
            if (gap < best)
                Found.Clear();
            best = gap;
            Found.Add(i);
        }
    }
}
