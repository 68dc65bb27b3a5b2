using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Marches up its lane to the enemy's towers. A tower of this kind prefers heroes, everybody else strikes them last.</summary>
public class ComAI_0004 : GreedyAI
{
    public ComAI_0004(CharObject unit) : this(unit, 2) => Title = unit.name;

    protected ComAI_0004(CharObject unit, int cooldown) : base(unit, cooldown)
    {
    }

    protected override bool PrefersHeroes => Char.isTower();

    protected override List<int> FindGoals(List<MapNode> moves)
    {
        var towers = FindNearest(moves, TARGET_TYPE.TOWER);
        return towers.Count > 0 ? towers : FindNearest(moves, TARGET_TYPE.HERO);
    }

    protected override void LimitMoves(List<MapNode> moves) => KeepLane(moves);

    /// <summary>Everybody must know whom a tower has chosen; only who sees the tower gets its range shown.</summary>
    protected override void OnStrike(CharObject target)
    {
        if (!Char.isTower())
            return;
        Char.SetOwnSkillParam(0, target);
        if (!Char.IsInvisible(Char.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID), true))
            SceneBattle.Instance.showAttackRange.Add(Char);
    }

    /// <summary>In its own half a unit goes straight ahead; it may leave its column only as far on as it can get there.</summary>
    private void KeepLane(List<MapNode> moves)
    {
        var start = Char.chessPosition;
        var ahead = Char.ownTeamID == 1 ? 1 : -1;
        var middle = ahead > 0 ? 4 : 3;
        if ((middle - start.y) * ahead <= 0)
            return;
        var last = -1;
        for (var row = start.y + ahead; (middle - row) * ahead >= 0; row += ahead)
        {
            if (ChessFactory.FindPosNode(moves, new MapVector(start.x, row)) is not { } node)
                break;
            if (!node.isPassOnly)
                last = row;
        }
        if (last < 0)
            return;
        moves.RemoveAll(node =>
            (node.position.y - start.y) * ahead < 0
            || node.position.x != start.x && (node.position.y - last) * ahead < 0);
    }
}
