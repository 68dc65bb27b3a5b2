using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Takes only targets with a free cell behind them that don't carry its buff yet.</summary>
public sealed class Skill_1911(CharObject actor) : SkillAction(actor)
{
    protected internal override bool HasOwnUseRange => true;

    public override List<MapNode> V_CalcSkillUseRange(MapVector chessPos, bool isSimulate)
    {
        var nodes = base.V_CalcSkillUseRange(chessPos, false);
        foreach (var node in nodes)
        {
            if (!node.isSkillUseable) continue;
            var beyond = node.position + MapVector.LineDirection(chessPos, node.position);
            node.isSkillUseable = node.position != chessPos && beyond.isValid && HoldsTarget(node.position) && IsFree(beyond);
        }
        return nodes;
    }

    private bool HoldsTarget(MapVector cell)
    {
        foreach (var unit in Units)
        {
            if (unit.IsOnPosition(cell) && IsCastTarget(unit, false)
                && (_skillData.Buff.Length == 0 || !unit.ContainBuff(_skillData.Buff[0], 0))) return true;
        }
        return false;
    }

    private bool IsFree(MapVector cell)
    {
        foreach (var unit in Units)
        {
            if (!unit.isDead && unit.IsOnPosition(cell) && !unit.IsStatusNoCollision() && !unit.IsInvisible(Caster, false)) return false;
        }
        return true;
    }
}
