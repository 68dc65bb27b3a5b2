using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Moves the caster to the first hit cell in the way that the row names, then does what every kind does.</summary>
public sealed class DamageLogic0015(CharObject caster) : DamageLogicBase(caster)
{
    public enum eMoveType
    {
        JUMP = 1,
        NORMAL_MOVE = 2,
        TELEPORT = 3,
        SPRINT = 4,
        PASS_THROUGH = 5,
        DASH = 6,
        CHANGE = 7,
    }

    public override IEnumerator ProcessLogic(List<MapNode> hurtPos, List<CharObject> hurtTarget)
    {
        if (hurtPos.Count == 0)
            yield return PyxCoroutine.Break;
        var pos = hurtPos[0].position;
        var kind = (eMoveType)_skillData.SkillParam1;
        if (kind != eMoveType.CHANGE)
            yield return GetAction(kind, pos);
        else if (hurtTarget.Count > 0)
            yield return GetReplaceAction(hurtTarget[0]);
        yield return base.ProcessLogic(hurtPos, hurtTarget);
    }

    /// <summary>
    /// The cells from one cell toward another in one straight or diagonal direction, ending in the other's
    /// column or row, at the board's edge or after the distance.
    /// </summary>
    public static List<MapVector> GetLinePath(MapVector from, MapVector to, int distance)
    {
        var path = new List<MapVector>();
        var dir = MapVector.LineDirection(from, to);
        if (distance <= 0 || dir == MapVector.zero)
            return path;
        for (var cell = from + dir; cell.isValid; cell += dir)
        {
            path.Add(cell);
            if (dir.x != 0 && cell.x == to.x || dir.y != 0 && cell.y == to.y || path.Count >= distance)
                break;
        }
        return path;
    }

    /// <summary>Where a sprint, a pass-through or a dash ends.</summary>
    public MapVector GetMovedPos(eMoveType moveType, MapVector from, MapVector touch, int distance)
    {
        var dir = MapVector.LineDirection(from, touch);
        return moveType switch
        {
            eMoveType.DASH => DashEnd(from, dir, distance),
            eMoveType.PASS_THROUGH => dir == MapVector.zero ? from : touch + dir,
            eMoveType.SPRINT => dir == MapVector.zero ? from : touch - dir,
            _ => touch,
        };
    }

    private IEnumerator GetAction(eMoveType kind, MapVector pos) => kind switch
    {
        eMoveType.JUMP => GetJumpAction(pos),
        eMoveType.NORMAL_MOVE => GetMoveAction(pos),
        eMoveType.TELEPORT => Move(MoveType.Teleport, [pos]),
        eMoveType.SPRINT or eMoveType.PASS_THROUGH => GetRunAction(kind, pos),
        eMoveType.DASH => GetDashAction(pos),
        _ => PyxCoroutine.Break,
    };

    private IEnumerator GetJumpAction(MapVector pos) => Move(MoveType.Jump, [pos]);

    private IEnumerator GetMoveAction(MapVector pos) => Run(GetLinePath(_self.chessPosition, pos, int.MaxValue));

    private IEnumerator GetRunAction(eMoveType kind, MapVector pos)
    {
        var end = GetMovedPos(kind, _self.chessPosition, pos, 0);
        return end.isValid ? Run(GetLinePath(_self.chessPosition, end, int.MaxValue)) : PyxCoroutine.Break;
    }

    /// <summary>A dash that can't leave its cell is an empty move, which ends the cast.</summary>
    private IEnumerator GetDashAction(MapVector pos)
    {
        var end = GetMovedPos(eMoveType.DASH, _self.chessPosition, pos, _skillData.SkillParam2);
        if (!end.isValid)
            return PyxCoroutine.Break;
        return Move(MoveType.Dash, GetLinePath(_self.chessPosition, end, Math.Abs(_skillData.SkillParam2)).ToArray());
    }

    private IEnumerator GetReplaceAction(CharObject target)
    {
        if (target.IsStatusCantBeMoved() || target.IsMagicCantBeMoved())
            return GetJumpAction(_self.chessPosition);
        if (!_self.chessPosition.isValid || !target.chessPosition.isValid || _self.chessPosition == target.chessPosition)
            return PyxCoroutine.Break;
        var move = (MoveActionChange)MoveActionBase.GetMoveAction(MoveType.Change, _self);
        move.SetTarget(target);
        return Start(move, [target.chessPosition]);
    }

    private IEnumerator Run(List<MapVector> path) => path.Count == 0 ? PyxCoroutine.Empty : Move(MoveType.Dash, path.ToArray());

    private IEnumerator Move(MoveType type, MapVector[] path) => Start(MoveActionBase.GetMoveAction(type, _self), path);

    private IEnumerator Start(MoveActionBase move, MapVector[] path)
    {
        move.SetPath(path);
        move.executor = executor;
        return move.Start();
    }

    private MapVector DashEnd(MapVector from, MapVector dir, int distance)
    {
        if (distance < 0)
        {
            dir = -dir;
            distance = -distance;
        }
        var end = from;
        foreach (var cell in GetLinePath(from, from + dir * distance, distance))
        {
            if (_self.chessFactory.GetColliderChar(cell).Count > 0)
                break;
            end = cell;
        }
        return end;
    }
}
