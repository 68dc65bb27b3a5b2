using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>
/// What a skill could do from any cell of the board as it stands now. A computer player asks about many cells for one
/// decision, so who can be aimed at and hit is worked out once. The answers are those of the cast's own ranges and
/// targets, in the same order.
/// </summary>
public sealed class SkillReach
{
    private readonly SkillAction action;
    private readonly SkillAction fire;
    private readonly List<Suspect> suspects = new(32);
    private readonly ulong castCells;
    private readonly ulong hitCells;
    private readonly RangeTable? useTable;
    private readonly RangeTable? fireTable;

    /// <param name="action">Prepared for evaluation: unit, row and attack type are set.</param>
    public SkillReach(SkillAction action)
    {
        this.action = action;
        fire = action.FollowFireRange();
        castCells = action.FindCastCells();
        fire.FindSuspects(suspects);
        foreach (var suspect in suspects)
            hitCells |= suspect.IsHit ? suspect.Cells : 0;
        useTable = action.HasOwnUseRange ? null : action.FindUseTable();
        fireTable = fire.FindFireTable();
    }

    /// <summary>False when there is surely nothing to aim at from here.</summary>
    public bool CanAim(MapVector from) => useTable is null || (useTable[from, from].Bits & castCells) != 0;

    /// <summary>The cells that can be aimed at from a cell.</summary>
    public void FindCastCells(MapVector from, List<MapVector> cells)
    {
        cells.Clear();
        if (useTable is null)
        {
            foreach (var node in action.GetCastRange(from, true))
                cells.Add(node.position);
            return;
        }
        var range = useTable[from, from];
        if ((range.Bits & castCells) == 0)
            return;
        foreach (var cell in range.Cells)
        {
            if ((castCells & CellBits.Of(cell)) != 0)
                cells.Add(cell);
        }
        action.KeepCastCells(from, cells);
    }

    /// <summary>The units that a cast from one cell at another could act on.</summary>
    public void FindHits(MapVector from, MapVector target, List<CharObject> units)
    {
        units.Clear();
        if (hitCells == 0)
            return;
        var free = fire.FindFireCells(fireTable, from, target);
        if ((free & hitCells) == 0)
            return;
        foreach (var suspect in suspects)
        {
            if ((free & suspect.Cells) == 0)
                continue;
            if (suspect.IsHit)
                units.Add(suspect.Unit);
            else
                free &= ~suspect.Cells;
        }
        fire.KeepHits(from, target, units);
    }

    /// <summary>Is there a cell to aim at from here, with somebody to hit?</summary>
    public bool HasTarget(MapVector from, List<MapVector> cells, List<CharObject> units)
    {
        FindCastCells(from, cells);
        foreach (var cell in cells)
        {
            FindHits(from, cell, units);
            if (units.Count > 0)
                return true;
        }
        return false;
    }

    /// <summary>Everybody who could be hit from here, in the order in which the cells reach them.</summary>
    public List<CharObject> FindTargets(MapVector from, bool shuffle)
    {
        var cells = new List<MapVector>();
        var hits = new List<CharObject>();
        var all = new List<CharObject>();
        FindCastCells(from, cells);
        foreach (var cell in cells)
        {
            FindHits(from, cell, hits);
            foreach (var unit in hits)
            {
                if (!all.Contains(unit))
                    all.Add(unit);
            }
        }
        return shuffle ? SkillAction.Shuffle(all) : all;
    }

    /// <summary>A unit that the cast would hit, or one that bars its cells.</summary>
    internal readonly record struct Suspect(CharObject Unit, ulong Cells, bool IsHit);
}
