using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;

namespace Runemarch.Client.Battle.Ai;

/// <summary>
/// Minions, towers and simple monsters: they strike what is in range, else they walk toward a goal and stop where
/// they could strike.
/// </summary>
public abstract class GreedyAI(CharObject unit, int cooldown) : BaseAI(unit)
{
    protected int _moveCooldown = cooldown;
    protected int _attackCooldown = cooldown;
    protected bool _attackUsed;

    /// <summary>Both teams' turns count, so a cooldown of one is over when the unit's own turn comes back.</summary>
    public override void Reset()
    {
        _moveCooldown--;
        _attackCooldown--;
        _attackUsed = false;
    }

    public override bool Think()
    {
        SkillReach? reach = null;
        if (MayAttack)
        {
            reach = new SkillReach(Char.attackAction!);
            var targets = reach.FindTargets(Char.chessPosition, true);
            if (targets.Count > 0)
            {
                Strike(ChooseTarget(targets));
                return true;
            }
        }
        if (!MayMove)
            return false;
        var moves = Char.chessFactory.FindMovePosition(Char, Char.moveSpeed);
        LimitMoves(moves);
        var path = FindPath(moves, FindGoals(moves));
        if (path is null)
            return false;
        if (reach is not null)
            StopInReach(path, reach);
        Walk(path);
        return true;
    }

    protected bool MayMove => !_attackUsed && _moveCooldown <= 0 && Char.CanActionMove(0);

    protected bool MayAttack => _attackCooldown <= 0 && Char.CanActionAttack(false);

    /// <summary>Heroes are struck first, or last.</summary>
    protected abstract bool PrefersHeroes { get; }

    /// <summary>The places in the move list to choose from; one that is named more often is likelier.</summary>
    protected abstract List<int> FindGoals(List<MapNode> moves);

    protected virtual void LimitMoves(List<MapNode> moves)
    {
    }

    protected virtual void OnStrike(CharObject target)
    {
    }

    protected void Strike(CharObject target)
    {
        if (Char.Attack(target) is { } attack)
        {
            Char.AddExclusiveAction(attack);
            target.AddReferenceAction(attack);
            OnStrike(target);
        }
        _attackUsed = true;
    }

    protected void Walk(List<MapNode> path)
    {
        Char.RequestMove(path.ConvertAll(static node => node.position));
        _moveCooldown = 1;
    }

    /// <summary>The places nearest to any unit of a kind on another side, dead or alive. The own place counts only next to one.</summary>
    protected List<int> FindNearest(List<MapNode> moves, int kind)
    {
        var places = new NearestPlaces(moves, false);
        foreach (var unit in Char.chessFactory.CharList)
        {
            if (unit.isCharType(kind) && !unit.IsInTeam(Char))
                places.Add(unit);
        }
        return places.Found;
    }

    protected List<MapNode>? FindPath(List<MapNode> moves, List<int> places) =>
        places.Count == 0 ? null : Char.GetFinalPath(moves, places[SceneBattle.Instance.RandNum.Next(places.Count)], true);

    private CharObject ChooseTarget(List<CharObject> targets)
    {
        // The order is no strict one, so every client must sort in the same way.
        for (var i = 1; i < targets.Count; i++)
        {
            var target = targets[i];
            var at = i;
            for (; at > 0 && Compare(target, targets[at - 1]) < 0; at--)
                targets[at] = targets[at - 1];
            targets[at] = target;
        }
        return targets[0];
    }

    private int Compare(CharObject a, CharObject b)
    {
        if (a.charType == b.charType)
            return Char.GetFinalDistance(a) - Char.GetFinalDistance(b);
        return PrefersHeroes ? b.isHero().CompareTo(a.isHero()) : Lateness(a) - Lateness(b);
    }

    private static int Lateness(CharObject unit) => unit.isHero() ? 2 : unit.isTower() ? 1 : 0;

    private static void StopInReach(List<MapNode> path, SkillReach reach)
    {
        var cells = new List<MapVector>();
        var hits = new List<CharObject>();
        for (var i = 1; i < path.Count; i++)
        {
            if (path[i].isPassOnly || !reach.HasTarget(path[i].position, cells, hits))
                continue;
            path.RemoveRange(i + 1, path.Count - i - 1);
            return;
        }
    }
}
