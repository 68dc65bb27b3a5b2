using System.Collections.Concurrent;
using System.Numerics;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// The cells that a unit's skill could hit, as the bits of one number (column + 8 · row). Most skills reach the same cells
/// whoever stands on the board; those are worked out once for the whole program and looked up from then on.
/// </summary>
internal readonly struct ThreatRange
{
    private static readonly WorldValue<Dictionary<(SkillGameData Row, int Volume), FixedCells?>> known = new(() => []);

    private static readonly ConcurrentDictionary<RangeKey, FixedCells> shared = new();

    private readonly CharObject unit;
    private readonly SkillGameData row;
    private readonly FixedCells? fixedCells;

    public ThreatRange(CharObject unit, SkillGameData row)
    {
        this.unit = unit;
        this.row = row;
        var key = (row, unit.volume);
        if (!known.Value.TryGetValue(key, out fixedCells))
            known.Value[key] = fixedCells = FindFixed(CreateAction(), unit.volume);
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
    private static FixedCells? FindFixed(SkillAction? action, int volume) =>
        action?.HasFixedRange == true ? shared.GetOrAdd(new RangeKey(action, action.FollowFireRange(), volume), static _ => new FixedCells()) : null;

    private ulong Look(FixedCells known, MapVector pos)
    {
        var index = pos.GetHashCode();
        if ((Volatile.Read(ref known.Worked) >> index & 1) == 0)
        {
            // Other battles may look at the same time: the cells stand there before the mark does.
            known.From[index] = Work(CreateAction(), pos);
            Interlocked.Or(ref known.Worked, 1UL << index);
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

    private ulong Work(SkillAction? action, MapVector pos) =>
        SkillSimulation.FillActionData(action, unit, pos, null, null)?.FindThreat(pos) ?? 0;

    /// <summary>Skills with equal ranges share their cells.</summary>
    private readonly record struct RangeKey(Type Use, Type Fire, (int, int, int) UseRange, (int, int, int) FireRange, int Volume)
    {
        public RangeKey(SkillAction use, SkillAction fire, int volume)
            : this(use.GetType(), fire.GetType(), UseOf(use.SkillData), FireOf(fire.SkillData), volume)
        {
        }

        private static (int, int, int) UseOf(SkillGameData row) => (row.UseRange, row.MiniDistance, row.Distance);

        private static (int, int, int) FireOf(SkillGameData row) => (row.FireRange, row.DamageMiniDistance, row.DamageDistance);
    }

    private sealed class FixedCells
    {
        public readonly ulong[] From = new ulong[64];
        public ulong Worked;
    }
}
