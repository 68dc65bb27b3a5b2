using System.Numerics;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// The cells that a unit's skill could hit, as the bits of one number (column + 8 · row). Most skills reach the same cells
/// whoever stands on the board; those are worked out once a battle and looked up from then on.
/// </summary>
internal readonly struct ThreatRange
{
    private const int TAGGED_CELLS = -4;
    private const int LAST_TARGET = -12;
    private const int LAST_CASTER = -13;

    private static readonly WorldValue<Dictionary<(SkillGameData Row, int Volume), FixedCells?>> known = new(() => []);

    private readonly CharObject unit;
    private readonly SkillGameData row;
    private readonly FixedCells? fixedCells;

    public ThreatRange(CharObject unit, SkillGameData row)
    {
        this.unit = unit;
        this.row = row;
        var key = (row, unit.volume);
        if (!known.Value.TryGetValue(key, out fixedCells))
            known.Value[key] = fixedCells = IsFixed(CreateAction()) ? new FixedCells() : null;
    }

    /// <summary>From one cell, which may lie off the board.</summary>
    public ulong From(MapVector pos) => fixedCells is null || !pos.isValid ? Work(CreateAction(), pos) : Look(fixedCells, pos);

    /// <summary>From any of several cells, and from where a unit that has left the board is.</summary>
    public ulong FromAny(ulong cells)
    {
        var found = unit.chessPosition.isValid ? 0 : From(unit.chessPosition);
        var action = fixedCells is null ? CreateAction() : null;
        for (; cells != 0; cells &= cells - 1)
        {
            var bit = BitOperations.TrailingZeroCount(cells);
            var pos = new MapVector(bit & 7, bit >> 3);
            found |= fixedCells is null ? Work(action, pos) : Look(fixedCells, pos);
        }
        return found;
    }

    // Ranges that follow other units, earlier casts or the stage's places are asked for anew each time.
    private static bool IsFixed(SkillAction? action) => action is not null
        && IsInherited(action, nameof(SkillAction.V_CalcSkillUseRange))
        && action.SkillData.UseRange is not (TAGGED_CELLS or LAST_TARGET or LAST_CASTER)
        && action.FollowFireRange() is var last
        && IsInherited(last, nameof(SkillAction.V_CalcSkillFireRange))
        && last.SkillData.FireRange != TAGGED_CELLS;

    private static bool IsInherited(SkillAction action, string rule) => action.GetType().GetMethod(rule)!.DeclaringType == typeof(SkillAction);

    private ulong Look(FixedCells known, MapVector pos)
    {
        var index = pos.GetHashCode();
        if ((known.Worked >> index & 1) == 0)
        {
            known.From[index] = Work(CreateAction(), pos);
            known.Worked |= 1UL << index;
        }
        return known.From[index];
    }

    // An action that is only asked for its ranges, never started.
    private SkillAction? CreateAction()
    {
        var action = ChessFactory._CreateSkillObj(row.SkillLogic, unit);
        action?.SetSkillData(row);
        return action;
    }

    private ulong Work(SkillAction? action, MapVector pos)
    {
        if (SkillSimulation.FillActionData(action, unit, pos, null, null) is null)
            return 0;
        var cells = 0UL;
        foreach (var target in action!.GetAttackRange(pos))
        {
            foreach (var hit in action.GetSkillFireRange(pos, target.position))
                cells |= 1UL << hit.position.GetHashCode();
        }
        return cells;
    }

    private sealed class FixedCells
    {
        public readonly ulong[] From = new ulong[64];
        public ulong Worked;
    }
}
