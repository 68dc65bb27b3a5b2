using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Skills that carry units from one cast of a slot to the next.</summary>
public abstract class CarrySkill(CharObject actor) : SkillAction(actor)
{
    /// <summary>The units that an earlier cast of this slot took along; none before one did.</summary>
    protected List<CharObject>? Carried => Caster.GetOwnSkillParam(indexInChar) as List<CharObject>;

    /// <summary>Moves a unit before anything else that it still has to do; the cast waits for it.</summary>
    protected void Send(CharObject unit, MoveActionBase move, MapVector cell, float seconds)
    {
        // A unit that can't move by itself can still be carried.
        move.SetMovedByOther(true);
        move.SetMoveTime(seconds);
        move.SetPath(cell);
        unit.AddExclusiveAction(move);
        executor?.AddOrderedTask(new PyxWaitForCoroutine(move.executor!));
    }

    /// <summary>Sends the carried units to the aimed cell, where the damage kind finds them.</summary>
    protected void LetGo(List<CharObject> units, MoveType type, float seconds)
    {
        for (var i = units.Count - 1; i >= 0; i--)
        {
            var unit = units[i];
            var move = MoveActionBase.GetMoveAction(type, unit);
            move.SetAnimType(4);
            Send(unit, move, _targetPos, seconds);
            // The unit was made small while it was held or swallowed: back to its own size.
            SkillEffects.Current.Scale(unit, 1f, 1.5f * seconds);
            if (IsAffectTarget(unit) && !_affectObj.Contains(unit))
                _affectObj.Add(unit);
        }
    }

    /// <summary>Lets swallowed units out. Measured in battle time, like the moves, so that everybody agrees.</summary>
    protected IEnumerator Release()
    {
        if (Carried is { } units)
            LetGo(units, MoveType.Dash, _skillData.HitTime);
        yield return new WaitForBattleTime(MathF.Max(_skillData.HitTime, 0.01f));
    }

    /// <summary>The cell aimed at before stays open, wherever the caster has gone since.</summary>
    protected List<MapNode> KeepAim(MapVector chessPos, bool isSimulate, bool dropBeyond)
    {
        var nodes = base.V_CalcSkillUseRange(chessPos, isSimulate);
        var aim = EarlierAim;
        if (!aim.isValid && isSimulate)
            aim = Caster.simulateSkillPos;
        if (!aim.isValid)
            return nodes;
        if (dropBeyond)
        {
            var away = MapVector.LineDirection(aim, chessPos);
            nodes.RemoveAll(node => MapVector.LineDirection(chessPos, node.position) == away);
        }
        var kept = nodes.Find(node => node.position == aim);
        if (kept is null)
            nodes.Add(kept = new MapNode(aim, 0));
        kept.isSkillUseable = true;
        return nodes;
    }
}
