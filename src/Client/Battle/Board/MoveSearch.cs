
namespace Runemarch.Client.Battle.Board;

/// <summary>One place that a unit can reach.</summary>
public readonly record struct MoveCell(MapVector position, int distance, bool isPassOnly);

/// <summary>
/// Where a unit can go: a search in layers of one step. Sets of cells are the bits of one number, so that a search
/// looks at every unit once and allocates nothing. The result holds until the next search.
/// </summary>
internal sealed class MoveSearch(List<CharObject> units)
{
    private static readonly MapVector[] Directions = [MapVector.up, MapVector.right, MapVector.down, MapVector.left];

    private readonly List<CharObject> units = units;
    private readonly MoveCell[] found = new MoveCell[MapVector.MAP_WIDTH * MapVector.MAP_HEIGHT + 1];
    private int count;

    // Cells where somebody stands in the way, or can be walked through.
    private ulong blocked;
    private ulong passOnly;

    // Results, and those of them on which the unit can stop.
    private ulong reached;
    private ulong open;

    // The unit's own other cells count as free until the search has taken them.
    private ulong own;

    public ReadOnlySpan<MoveCell> Result => found.AsSpan(0, count);

    public ReadOnlySpan<MoveCell> Run(CharObject obj, MapVector start, int speed, bool forcePassEnemy)
    {
        count = 0;
        reached = open = 0;
        own = CellBits.Of(start, obj.volume) & ~CellBits.Of(start);
        Add(start, 0, false);
        if (speed <= 0)
            return Result;

        FindObstacles(obj, forcePassEnemy);
        var layerStart = 0;
        for (var distance = 1; distance <= speed && layerStart < count; distance++)
        {
            var layerEnd = count;
            for (; layerStart < layerEnd; layerStart++)
            {
                foreach (var direction in Directions)
                    Visit(found[layerStart].position + direction, distance, obj.volume);
            }
        }
        return Result;
    }

    /// <summary>Whether one cell is in a unit's way: 0 free, else the two marks of a search node.</summary>
    public static (bool IsPassOnly, bool IsBlock) Look(List<CharObject> units, CharObject obj, MapVector pos, bool forcePassEnemy)
    {
        var isPassOnly = false;
        var isBlock = false;
        foreach (var unit in units)
        {
            if (unit == obj || !unit.IsOnPosition(pos) || unit.isDead || unit.IsInvisible(obj, false))
                continue;
            var obstacle = Judge(obj, unit, forcePassEnemy);
            isPassOnly |= obstacle == Obstacle.PassOnly;
            isBlock |= obstacle == Obstacle.Block;
            if (isBlock && (!obj.IsStatusWeightMove() || unit.IsStatusCantBePassed()))
                break;
        }
        return (isPassOnly, isBlock);
    }

    private static Obstacle Judge(CharObject obj, CharObject unit, bool forcePassEnemy)
    {
        if (unit.IsStatusCantBePassed())
            return Obstacle.Block;
        if (unit.IsStatusNoCollision())
            return Obstacle.None;
        if (obj.IsStatusWeightMove())
            return unit.weight < obj.weight ? Obstacle.None : unit.IsStatusCanBePassed() ? Obstacle.PassOnly : Obstacle.Block;
        if (unit.IsStatusCanBePassed())
            return Obstacle.PassOnly;
        var canPass = unit.IsInTeam(obj) ? !obj.IsMagicCantPassFriendly() : forcePassEnemy || obj.IsMagicCanPassEnemy();
        return canPass ? Obstacle.PassOnly : Obstacle.Block;
    }

    private void FindObstacles(CharObject obj, bool forcePassEnemy)
    {
        blocked = passOnly = 0;
        foreach (var unit in units)
        {
            var cells = CellBits.Of(unit.chessPosition, unit.volume);
            if (unit == obj || cells == 0 || unit.isDead || unit.IsInvisible(obj, false))
                continue;
            switch (Judge(obj, unit, forcePassEnemy))
            {
                case Obstacle.Block:
                    blocked |= cells;
                    break;
                case Obstacle.PassOnly:
                    passOnly |= cells;
                    break;
            }
        }
    }

    private void Visit(MapVector cell, int distance, int volume)
    {
        if (!cell.isValid || (reached & CellBits.Of(cell)) != 0 || IsBlocked(cell))
            return;
        var isPassOnly = IsPassOnly(cell);
        if (volume > 1 && !CheckRest(cell, volume, ref isPassOnly))
            return;
        own &= ~CellBits.Of(cell);
        Add(cell, distance, isPassOnly);
    }

    // The other cells of a large unit. Above a place where it can stop, the column is known to be free.
    private bool CheckRest(MapVector cell, int volume, ref bool isPassOnly)
    {
        for (var column = 0; column < volume; column++)
        {
            for (var row = column == 0 ? 1 : 0; row < volume; row++)
            {
                var part = new MapVector(cell.x + column, cell.y + row);
                if (!part.isValid)
                    return false;
                if ((open & CellBits.Of(part)) != 0)
                    break;
                if (IsBlocked(part))
                    return false;
                isPassOnly |= IsPassOnly(part);
            }
        }
        return true;
    }

    private bool IsBlocked(MapVector cell) => (blocked & ~own & CellBits.Of(cell)) != 0;

    private bool IsPassOnly(MapVector cell) => (passOnly & ~own & CellBits.Of(cell)) != 0;

    private void Add(MapVector cell, int distance, bool isPassOnly)
    {
        found[count++] = new MoveCell(cell, distance, isPassOnly);
        reached |= CellBits.Of(cell);
        if (!isPassOnly)
            open |= CellBits.Of(cell);
    }

    private enum Obstacle
    {
        None,
        PassOnly,
        Block,
    }
}
