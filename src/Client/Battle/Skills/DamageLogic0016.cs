using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Pushes, throws, bounces or slides the affected units; the wave reaches near ones first.</summary>
public sealed class DamageLogic0016(CharObject caster) : DamageLogicBase(caster)
{
    public enum eMoveType
    {
        KONCK_BACK = 1,
        KNOCK = 2,
        BOUNCE = 3,
        DASH = 4,
    }

    public override PyxCoroutine? ProcessLogicTarget(CharObject hurtTarget)
    {
        if (hurtTarget.IsStatusCantBeMoved() || hurtTarget.IsMagicCantBeMoved())
            return null;
        return (eMoveType)_skillData.SkillParam1 switch
        {
            eMoveType.KONCK_BACK => GetKnockBackAction(hurtTarget),
            eMoveType.KNOCK => GetKnockAction(hurtTarget),
            eMoveType.BOUNCE => GetBounceAction(hurtTarget),
            eMoveType.DASH => GetDashAction(hurtTarget),
            _ => null,
        };
    }

    /// <summary>Away from the caster when it or the unit stands on the aimed cell, along a beam, else away from that cell.</summary>
    public MapVector GetLineDir(CharObject target)
    {
        if (_self.IsOnPosition(_targetPos) || target.IsOnPosition(_targetPos))
            return _self.GetFinalDirection(target);
        return _skillData.FireRange is 5 or 11 or 13 ? _self.GetFinalDirection(_targetPos) : -target.GetFinalDirection(_targetPos);
    }

    private PyxCoroutine? GetKnockBackAction(CharObject target)
    {
        var path = Line(target, GetLineDir(target), _skillData.SkillParam2);
        return path.Count == 0 ? null : Launch(target, MoveType.Dash, path.ToArray());
    }

    private PyxCoroutine? GetKnockAction(CharObject target)
    {
        if (_skillData.SkillParam2 < 1)
            return null;
        var path = Line(target, GetLineDir(target), _skillData.SkillParam2);
        return path.Count == 0 ? null : Launch(target, MoveType.Jump, [path[^1]]);
    }

    private PyxCoroutine GetBounceAction(CharObject target) =>
        Launch(target, MoveType.Bounce, [FindBouncePos(target.chessPosition, AwayFromAim(target))]);

    private PyxCoroutine? GetDashAction(CharObject target)
    {
        var path = Line(target, AwayFromAim(target), _skillData.SkillParam2);
        if (path.Count == 0)
            return null;
        // Nothing may be left of it: then the push ends at once, and with it what would follow.
        MapVector[] free = [.. path.TakeWhile(cell => _self.chessFactory.GetColliderChar(cell).Count == 0)];
        // But not the move by which somebody is making room for another.
        return free.Length == 0 && target.curMoveAction is MoveBounceAction ? null : Launch(target, MoveType.Dash, free);
    }

    /// <summary>Sideways first, then straight on, back, and to the corners; chance decides among equals.</summary>
    public MapVector FindBouncePos(MapVector cell, MapVector dir)
    {
        var nodes = BounceCells(cell, dir);
        Map.Instance.Sort(nodes, true);
        foreach (var node in nodes)
        {
            if (node.position.isValid && IsFree(node.position))
                return node.position;
        }
        return nodes[0].position;
    }

    private static List<MapNode> BounceCells(MapVector cell, MapVector dir)
    {
        if (dir == MapVector.zero)
        {
            MapVector up = MapVector.up, down = MapVector.down, right = MapVector.right, left = MapVector.left;
            return
            [
                new(cell + up, 0), new(cell + down, 0), new(cell + right, 0), new(cell + left, 0),
                new(cell + up + right, 1), new(cell + down + right, 1), new(cell + up + left, 1), new(cell + down + left, 1),
            ];
        }
        var side = new MapVector(-dir.y, dir.x);
        var a = MapVector.LineDirection(side, dir);
        var b = MapVector.LineDirection(-side, dir);
        return
        [
            new(cell + side, 0), new(cell - side, 0), new(cell + dir, 1), new(cell - dir, 2),
            new(cell - a, 3), new(cell - b, 3), new(cell + a, 3), new(cell + b, 3),
        ];
    }

    private bool IsFree(MapVector cell)
    {
        foreach (var unit in _self.chessFactory.CharList)
        {
            if (unit.IsOnPosition(cell) && !unit.IsStatusNoCollision() && !unit.IsInvisible(_self, false))
                return false;
        }
        return true;
    }

    private MapVector AwayFromAim(CharObject target)
    {
        var dir = MapVector.LineDirection(_targetPos, target.chessPosition);
        return dir == MapVector.zero ? MapVector.LineDirection(_self.chessPosition, target.chessPosition) : dir;
    }

    private static List<MapVector> Line(CharObject target, MapVector dir, int distance)
    {
        if (distance < 0)
        {
            dir = -dir;
            distance = -distance;
        }
        return DamageLogic0015.GetLinePath(target.chessPosition, target.chessPosition + dir * distance, distance);
    }

    private PyxCoroutine Launch(CharObject target, MoveType type, MapVector[] path)
    {
        var move = MoveActionBase.GetMoveAction(type, target);
        move.SetPath(path);
        move.SetMovedByOther(true);
        var wait = new WaitAction(target, SpreadTime(target));
        _self.AddChainAction(null, wait);
        target.AddChainAction(wait.executor, move);
        return move.executor!;
    }
}
