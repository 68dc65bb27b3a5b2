using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Towers first, then heroes, then the rest; it looks for them along its whole way.</summary>
public sealed class ComAI_0006(CharObject unit) : GreedyAI(unit, 2)
{
    /// <summary>The kinds in the order in which it goes for them.</summary>
    private static readonly Predicate<CharObject>[] wishes =
    [
        static unit => unit.isTower(),
        static unit => unit.isHero(),
        static unit => !unit.isTower() && !unit.isHero(),
    ];

    protected override bool PrefersHeroes => false;

    public override bool Think()
    {
        var factory = Char.chessFactory;
        var moves = factory.FindMovePosition(Char, Char.chessPosition, MayMove ? Char.moveSpeed : 0, false, false);
        if (FindPath(moves, FindGoals(moves)) is not { } path)
            return false;
        if (MayAttack && FindTarget(path, out var position) is { } target)
        {
            if (position == 0)
            {
                Strike(target);
                return true;
            }
            path.RemoveRange(position + 1, path.Count - position - 1);
        }
        if (path.Count < 2)
            return false;
        Walk(path);
        return true;
    }

    protected override List<int> FindGoals(List<MapNode> moves)
    {
        if (Char.attackAction is not { } attack)
            return [];
        foreach (var wish in wishes)
        {
            var places = new NearestPlaces(moves, true);
            foreach (var unit in Char.chessFactory.CharList)
            {
                if (wish(unit) && attack.IsCastTarget(unit, false))
                    places.Add(unit);
            }
            if (places.Found.Count > 0)
                return places.Found;
        }
        return [];
    }

    /// <summary>The best kind that can be struck from anywhere on the way, from as early as possible.</summary>
    private CharObject? FindTarget(List<MapNode> path, out int position)
    {
        var reach = new SkillReach(Char.attackAction!);
        var targets = new List<List<CharObject>>(path.Count);
        foreach (var node in path)
            targets.Add(node.isPassOnly ? [] : reach.FindTargets(node.position, true));
        foreach (var wish in wishes)
        {
            for (position = 0; position < path.Count; position++)
            {
                if (targets[position].Find(wish) is { } target)
                    return target;
            }
        }
        position = -1;
        return null;
    }
}
