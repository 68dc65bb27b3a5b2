using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Takes only targets with a free cell behind them that don't carry its buff yet.</summary>
public sealed class Skill_1911(CharObject actor) : PickySkill(actor)
{
    protected internal override void KeepCastCells(MapVector from, List<MapVector> cells)
    {
        for (var i = cells.Count - 1; i >= 0; i--)
        {
            if (!CanSlipPast(from, cells[i]))
                cells.RemoveAt(i);
        }
    }

    private bool CanSlipPast(MapVector from, MapVector cell)
    {
        var beyond = cell + MapVector.LineDirection(from, cell);
        return cell != from && beyond.isValid && HoldsTarget(cell) && IsFree(beyond);
    }

    private bool HoldsTarget(MapVector cell)
    {
        foreach (var unit in Units)
        {
            if (unit.IsOnPosition(cell) && IsCastTarget(unit, false)
                && (_skillData.Buff.Length == 0 || !unit.ContainBuff(_skillData.Buff[0], 0)))
                return true;
        }
        return false;
    }

    private bool IsFree(MapVector cell)
    {
        foreach (var unit in Units)
        {
            if (!unit.isDead && unit.IsOnPosition(cell) && !unit.IsStatusNoCollision() && !unit.IsInvisible(Caster, false))
                return false;
        }
        return true;
    }
}
