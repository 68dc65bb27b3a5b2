using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

public sealed partial class ChessFactory
{
    private const int FarthestBounce = 8;

    private readonly MoveSearch _moveSearch;
    private readonly List<MapVector> _bounceCells = [];
    private readonly List<MapVector> _bounceFallback = [];

    public ChessFactory() => _moveSearch = new MoveSearch(_charList);

    /// <summary>The cells that a unit can reach from where it stands, the nearest first.</summary>
    public List<MapNode> FindMovePosition(CharObject obj, int moveSpeed) => FindMovePosition(obj, obj.chessPosition, moveSpeed, false, false);

    /// <summary>The same from another start. Cells that can only be crossed are marked; the start comes first.</summary>
    public List<MapNode> FindMovePosition(CharObject obj, MapVector start, int speed, bool forcePassEnemy, bool unlimitLength)
    {
        var cells = FindMoveCells(obj, start, speed, forcePassEnemy);
        var nodes = new List<MapNode>(cells.Length);
        foreach (var cell in cells)
            nodes.Add(new MapNode(cell.position, cell.distance) { isPassOnly = cell.isPassOnly });
        return nodes;
    }

    /// <summary>The same without any allocation. The answer holds until the next search on this board.</summary>
    public ReadOnlySpan<MoveCell> FindMoveCells(CharObject obj, MapVector start, int speed, bool forcePassEnemy) =>
        _moveSearch.Run(obj, start, speed, forcePassEnemy);

    /// <summary>Whether one cell lets a unit through.</summary>
    public MapNode CalMapNode(CharObject obj, MapVector pos, bool forcePassEnemy, int distance)
    {
        var (isPassOnly, isBlock) = MoveSearch.Look(_charList, obj, pos, forcePassEnemy);
        return new MapNode(pos, distance) { isPassOnly = isPassOnly, isBlock = isBlock };
    }

    public static MapNode? FindPosNode(List<MapNode> list, MapVector tPose)
    {
        foreach (var node in list)
        {
            if (node.position == tPose)
                return node;
        }
        return null;
    }

    /// <summary>Where a unit lands that is pushed off its place: the nearest free cells, behind it only when there is no other.</summary>
    public MapVector FindBouncePosition(CharObject obj, MapVector dir)
    {
        var (x, y) = (obj.chessPosition.x, obj.chessPosition.y);
        for (var i = 1; i <= FarthestBounce; i++)
        {
            _bounceCells.Clear();
            _bounceFallback.Clear();
            _bounceCells.Add(new MapVector(x, y + i));
            _bounceCells.Add(new MapVector(x, y - i));
            _bounceCells.Add(new MapVector(x + i, y));
            _bounceCells.Add(new MapVector(x - i, y));
            if (ChooseLanding(obj, dir) is { } straight)
                return straight;

            _bounceCells.Clear();
            for (var j = 1; j <= i; j++)
            {
                var rest = i + 1 - j;
                _bounceCells.Add(new MapVector(x + j, y + rest));
                _bounceCells.Add(new MapVector(x - j, y - rest));
                _bounceCells.Add(new MapVector(x + j, y - rest));
                _bounceCells.Add(new MapVector(x - j, y + rest));
            }
            if (ChooseLanding(obj, dir) is { } aside)
                return aside;
        }
        return obj.chessPosition;
    }

    /// <summary>Pushes units apart that stand on the same cells after one of them has arrived.</summary>
    public void CheckCharOverLap(CharObject target)
    {
        if (target.isDead || target.IsStatusNoCollision() || !target.chessPosition.isValid)
            return;
        // By index: a unit that is pushed may bring others onto the board.
        for (var i = 0; i < _charList.Count; i++)
        {
            var unit = _charList[i];
            if (unit == target || !unit.IsOnPosition(target) || unit.isDead || unit.curMoveAction is not null)
                continue;
            if (unit.isCharType(TARGET_TYPE.DEADBODY))
            {
                unit.SetRemoveTime(0);
                continue;
            }
            if (unit.IsStatusNoCollision() || (target.IsMagicCantBeMoved() && unit.IsMagicCantBeMoved()))
                continue;
            if (!GivesWay(unit, target))
            {
                target.GetBounced(unit.kineticDir);
                break;
            }
            unit.GetBounced(target.kineticDir);
            unit.ResetKinetic();
        }
        target.ResetKinetic();
    }

    // The one that stands there yields to a heavier unit, and to an equal one that comes with at least its momentum.
    private static bool GivesWay(CharObject standing, CharObject arriving)
    {
        if (arriving.IsMagicCantBeMoved())
            return true;
        if (standing.IsMagicCantBeMoved())
            return false;
        return arriving.weight > standing.weight
            || (arriving.weight == standing.weight && arriving.kineticPower >= standing.kineticPower);
    }

    // Looks at the cells from the last to the first; the order in which they stand decides what a draw means.
    private MapVector? ChooseLanding(CharObject obj, MapVector dir)
    {
        for (var i = _bounceCells.Count - 1; i >= 0; i--)
        {
            var cell = _bounceCells[i];
            if (!IsFreeFor(obj, cell))
            {
                _bounceCells.RemoveAt(i);
            }
            else if (MapVector.LineDirection(cell, obj.chessPosition) == dir)
            {
                _bounceCells.RemoveAt(i);
                _bounceFallback.Add(cell);
            }
        }
        var cells = _bounceCells.Count > 0 ? _bounceCells : _bounceFallback;
        return cells.Count switch
        {
            0 => null,
            1 => cells[0],
            _ => cells[SceneBattle.Instance.RandNum.Next(cells.Count)],
        };
    }

    // A large unit needs room for all its cells: at the edge it would land where it came from, and be pushed for ever.
    private bool IsFreeFor(CharObject obj, MapVector cell)
    {
        if (!cell.isValid || !(cell + (obj.volume - 1) * MapVector.one).isValid)
            return false;
        // Whom a push has just thrown onto a hidden unit knows better now; else two of them could play ball with it.
        var seesAll = obj.curMoveAction is MoveBounceAction;
        foreach (var unit in _charList)
        {
            if (unit != obj && unit.IsOnPosition(cell, obj.volume) && !unit.isDead && !unit.IsStatusNoCollision() && (seesAll || !unit.IsInvisible(obj, false)))
                return false;
        }
        return true;
    }
}
