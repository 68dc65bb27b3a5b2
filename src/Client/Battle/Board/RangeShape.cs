using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// The cells of a range, in the order in which the rules walk them. It grows out of a base square: the caster's own
/// cells when it aims at itself, else the aimed cell.
/// </summary>
internal ref struct RangeShape
{
    private readonly List<MapVector> cells;
    private readonly MapVector start;
    private readonly MapVector origin;
    private readonly int volume;

    // From the caster toward the aimed cell.
    private readonly MapVector direction;
    private readonly int x;
    private readonly int y;
    private readonly int side;

    private RangeShape(List<MapVector> cells, MapVector start, MapVector origin, int volume)
    {
        this.cells = cells;
        this.start = start;
        this.origin = origin;
        this.volume = volume;
        direction = new Footprint(origin, volume).DirectionTo(start);
        var isOnCaster = direction == MapVector.zero;
        (x, y) = isOnCaster ? (origin.x, origin.y) : (start.x, start.y);
        side = isOnCaster ? volume : 1;
    }

    private readonly bool IsStraight => direction.magnitude == 1;

    /// <summary>Adds the cells of a shape to the list.</summary>
    public static void Fill(List<MapVector> cells, MapVector start, MapVector origin, int volume, int rangeType, int maxRange, int minRange)
    {
        var first = cells.Count;
        new RangeShape(cells, start, origin, volume).Add(rangeType, maxRange, minRange);
        KeepBoardCells(cells, first);
    }

    private static void KeepBoardCells(List<MapVector> cells, int first)
    {
        var kept = first;
        for (var i = first; i < cells.Count; i++)
        {
            if (cells[i].isValid)
                cells[kept++] = cells[i];
        }
        cells.RemoveRange(kept, cells.Count - kept);
    }

    private readonly void Add(int rangeType, int maxRange, int minRange)
    {
        var hasBase = minRange < 1;
        if (hasBase)
        {
            AddBase();
            minRange = 1;
        }
        switch (rangeType)
        {
            case 5:
                AddFan(maxRange, minRange, hasBase);
                break;
            case 6:
                AddBoard();
                break;
            case 9:
                AddDisc(maxRange, minRange);
                break;
            case 11:
                AddBeam(maxRange, minRange, hasBase);
                break;
            case 13:
                AddWall(maxRange, minRange, hasBase);
                break;
            default:
                for (var d = minRange; d <= maxRange; d++)
                    AddRing(rangeType, d);
                break;
        }
    }

    private readonly void Put(int cellX, int cellY) => cells.Add(new MapVector(cellX, cellY));

    private readonly void AddBase()
    {
        for (var i = 0; i < side; i++)
        {
            for (var j = 0; j < side; j++)
                Put(x + j, y + i);
        }
    }

    private readonly void AddRing(int rangeType, int d)
    {
        switch (rangeType)
        {
            case 2:
                AddLines(d);
                break;
            case 3:
                AddLines(d);
                AddCorners(d);
                break;
            case 4:
                AddSquare(d);
                break;
            case 7:
                AddCorners(d);
                break;
            case 8:
                AddLines(d);
                AddDiamond(d);
                break;
        }
    }

    private readonly int Left(int d) => x - d;

    private readonly int Right(int d) => x + side - 1 + d;

    private readonly int Bottom(int d) => y - d;

    private readonly int Top(int d) => y + side - 1 + d;

    private readonly void AddLines(int d)
    {
        for (var i = 0; i < side; i++)
        {
            Put(Left(d), y + i);
            Put(Right(d), y + i);
            Put(x + i, Bottom(d));
            Put(x + i, Top(d));
        }
    }

    private readonly void AddCorners(int d)
    {
        Put(Left(d), Bottom(d));
        Put(Left(d), Top(d));
        Put(Right(d), Bottom(d));
        Put(Right(d), Top(d));
    }

    private readonly void AddSquare(int d)
    {
        var length = side - 1 + 2 * d;
        for (var t = 0; t < length; t++)
        {
            Put(Left(d), Bottom(d) + t);
            Put(Right(d), Top(d) - t);
            Put(Left(d) + t, Top(d));
            Put(Right(d) - t, Bottom(d));
        }
    }

    private readonly void AddDiamond(int d)
    {
        for (var t = 1; t < d; t++)
        {
            Put(Left(d) + t, y - t);
            Put(Right(d) - t, y - t);
            Put(Left(d) + t, y + side - 1 + t);
            Put(Right(d) - t, y + side - 1 + t);
        }
    }

    private readonly void AddBoard()
    {
        for (var column = 0; column < MapVector.MAP_WIDTH; column++)
        {
            for (var row = 0; row < MapVector.MAP_HEIGHT; row++)
            {
                if (column < x || column >= x + side || row < y || row >= y + side)
                    Put(column, row);
            }
        }
    }

    private readonly void AddDisc(int maxRange, int minRange)
    {
        var far = (int)MathF.Floor((maxRange + 0.5f) * (maxRange + 0.5f));
        var near = (int)MathF.Floor((minRange - 0.5f) * (minRange - 0.5f));
        for (var dy = -maxRange; dy <= maxRange; dy++)
        {
            for (var dx = -maxRange; dx <= maxRange; dx++)
            {
                var square = dx * dx + dy * dy;
                if (near < square && square <= far)
                    Put(x + dx, y + dy);
            }
        }
    }

    // Widens by one cell on each side with every step.
    private readonly void AddFan(int maxRange, int minRange, bool hasBase)
    {
        if (!IsStraight)
        {
            LogDirection();
            return;
        }
        for (var d = GiveUpBase(minRange, hasBase); d <= maxRange; d++)
        {
            for (var t = -d; t < volume + d; t++)
            {
                if (direction.x != 0)
                    Put(x + d * direction.x, origin.y + t);
                else
                    Put(origin.x + t, y + d * direction.y);
            }
        }
    }

    // As wide as the caster, or one cell on a diagonal.
    private readonly void AddBeam(int maxRange, int minRange, bool hasBase)
    {
        if (direction == MapVector.zero)
        {
            LogDirection();
            return;
        }
        for (var d = GiveUpBase(minRange, hasBase); d < maxRange; d++)
        {
            if (!IsStraight)
            {
                Put(x + d * direction.x, y + d * direction.y);
                continue;
            }
            for (var i = 0; i < volume; i++)
            {
                if (direction.x != 0)
                    Put(x + d * direction.x, origin.y + i);
                else
                    Put(origin.x + i, y + d * direction.y);
            }
        }
    }

    // Stands across the direction, from the middle outward.
    private readonly void AddWall(int maxRange, int minRange, bool hasBase)
    {
        if (!IsStraight)
        {
            LogDirection();
            return;
        }
        var (middle, step) = direction.x != 0
            ? (new MapVector(start.x, origin.y), MapVector.up)
            : (new MapVector(origin.x, start.y), MapVector.right);
        if (volume >= 2 && hasBase)
        {
            DropBase();
            for (var k = 0; k < volume; k++)
                cells.Add(middle + k * step);
        }
        for (var k = (minRange + 1) / 2; k <= (maxRange - 1) / 2; k++)
        {
            cells.Add(middle - k * step);
            cells.Add(middle + (k + volume - 1) * step);
        }
    }

    // A wide shape covers the aimed cell with its own first row.
    private readonly int GiveUpBase(int minRange, bool hasBase)
    {
        if (volume < 2 || !hasBase)
            return minRange;
        DropBase();
        return minRange - 1;
    }

    private readonly void DropBase() => cells.RemoveRange(cells.Count - side * side, side * side);

    private static void LogDirection() => Log.Error("invalid range direction.");
}
