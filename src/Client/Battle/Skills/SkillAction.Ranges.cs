using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Ranges as bits, for questions about very many cells. They must agree with the lists that a cast uses.</summary>
public partial class SkillAction
{
    /// <summary>Where the step before this one is aimed: known only to the action that a person is aiming.</summary>
    protected MapVector EarlierAim { get; private set; } = MapVector.error;

    /// <summary>The unit that is aimed at is always struck, however many stand around it.</summary>
    protected internal virtual bool TakesAimed => false;

    /// <summary>The class decides for itself which cells of its use range can be aimed at.</summary>
    protected internal virtual bool HasOwnUseRange => HasOwnUseCells;

    /// <summary>Even the cells of the use range are of the class's own making.</summary>
    protected internal virtual bool HasOwnUseCells => false;

    /// <summary>The class has a fire range of its own making.</summary>
    protected internal virtual bool HasOwnFireRange => false;

    /// <summary>The cells that the skill could cover don't depend on the units on the board.</summary>
    internal bool HasFixedRange => FindUseTable() is not null && FollowFireRange() is { HasOwnUseCells: false } fire
        && fire._skillData.FireRange != RangeCode.Tag;

    /// <summary>This action for a person who has aimed the step before it. Casts, threats and computers know of no aim.</summary>
    internal SkillAction After(MapVector aim)
    {
        var action = CloneForCast();
        action.EarlierAim = aim;
        return action;
    }

    /// <summary>Takes out the cells that the class doesn't want to be aimed at, and puts the others into its order.</summary>
    protected internal virtual void KeepCastCells(MapVector from, List<MapVector> cells)
    {
    }

    /// <summary>Takes out the units that the class would spare, though they stand where the cast falls.</summary>
    protected internal virtual void KeepHits(MapVector from, MapVector target, List<CharObject> units)
    {
    }

    /// <summary>Every cell that a cast from here could cover, with or without a unit on it.</summary>
    internal ulong FindThreat(MapVector from)
    {
        var fire = FollowFireRange();
        var fireTable = fire.FindFireTable();
        var cells = 0UL;
        if (from.isValid && FindUseTable() is { } useTable)
        {
            foreach (var target in useTable[from, from].Cells)
                cells |= fire.FindFireCells(fireTable, from, target);
        }
        else
        {
            foreach (var target in V_CalcSkillUseRange(from, false))
                cells |= fire.FindFireCells(fireTable, from, target.position);
        }
        return cells;
    }

    internal virtual ulong FindFireCells(RangeTable? table, MapVector from, MapVector target)
    {
        if (table is not null && from.isValid && target.isValid)
            return table[target, from].Bits;
        // A skill without a shape falls on its caster, or on a unit that only the cast will know: until then the caster's own cells count.
        if (table is null && !HasOwnFireRange && _skillData.FireRange != RangeCode.Tag)
            return _skillData.FireRange == 0 ? 0 : CellBits.Of(from, Caster.volume);
        var cells = 0UL;
        foreach (var node in V_CalcSkillFireRange(from, target))
            cells |= CellBits.Of(node.position);
        return cells;
    }

    /// <summary>None when the cells depend on more than where the caster stands.</summary>
    internal RangeTable? FindUseTable() => _skillData.UseRange switch
    {
        _ when HasOwnUseCells => null,
        RangeCode.Tag or RangeCode.CasterOfSlot or RangeCode.TargetOfSlot => null,
        var code when RangeCode.IsOwnCell(code) => RangeTable.Get(RangeTable.BaseOnly, 0, 0, Caster.volume),
        1 or 5 or 11 or 13 => RangeTable.Get(RangeTable.BaseOnly, 0, _skillData.MiniDistance, 1),
        _ => RangeTable.Get(_skillData.UseRange, _skillData.Distance, _skillData.MiniDistance, Caster.volume),
    };

    internal RangeTable? FindFireTable() => _skillData.FireRange switch
    {
        _ when HasOwnFireRange => null,
        0 or RangeCode.Self or RangeCode.Shift or RangeCode.Trigger or RangeCode.Tag => null,
        _ => RangeTable.Get(_skillData.FireRange, _skillData.DamageDistance, _skillData.DamageMiniDistance, Caster.volume),
    };
}
