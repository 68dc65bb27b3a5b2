using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Walks a unit along a path, cell by cell. A step is shown, waits its battle frames, is checked once more and then
/// commits the cell, which is what traps, auras and passive skills react to. The newest move of a unit ends the older one.
/// </summary>
public class MoveActionBase : QQObjectAction
{
    private const int END_POINT_EFFECT = 4;

    public MoveType moveType;
    public bool animOnly;
    /// <summary>The cells to enter; only a drawn run begins with the unit's own.</summary>
    public MapVector[] path = [];
    /// <summary>Seconds a step.</summary>
    public float moveTime = 0.25f;
    public int animType;
    /// <summary>The step being played.</summary>
    public int index;

    protected bool _movedByOther;
    protected bool _forceMove;
    protected bool _isWeightMove;
    private EffectObject? _endPointEffect;
    private int stepsDone;

    protected MoveActionBase()
    {
    }

    protected CharObject unit => _actor!;

    /// <summary>A move that is now the unit's current one. The caller sets its path and queues it.</summary>
    public static MoveActionBase GetMoveAction(MoveType type, CharObject unit)
    {
        MoveActionBase action = type switch
        {
            MoveType.Jump => new MoveActionJump(),
            MoveType.Dash => new MoveActionDash(),
            MoveType.Teleport => new MoveActionTeleport(),
            MoveType.Change => new MoveActionChange(),
            MoveType.CastSkill => new MoveCastSkillAction(),
            MoveType.Bounce => new MoveBounceAction(),
            MoveType.Throw => new MoveActionThrow(),
            _ => new MoveActionBase(),
        };
        action.moveType = action.GetType() == typeof(MoveActionBase) ? MoveType.Normal : type;
        action.SetActor(unit);
        unit.curMoveAction?.OnMoveEnd();
        unit.curMoveAction = action;
        return action;
    }

    public void SetPath(MapVector[] path) => this.path = path;

    public void SetPath(Vector2[] path) => this.path = Array.ConvertAll(path, point => (MapVector)point);

    public void SetPath(MapVector cell) => path = [cell];

    public void SetMoveTime(float seconds) => moveTime = seconds;

    public void SetAnimType(int type) => animType = type;

    /// <summary>Only looks like a move: the unit keeps its cell.</summary>
    public void SetAnimOnly(bool only) => animOnly = only;

    /// <summary>Only death, a soul or a newer move stops it.</summary>
    public void SetForceMove(bool force) => _forceMove = force;

    /// <summary>A push: other states stop it than a move of the unit's own.</summary>
    public void SetMovedByOther(bool moved) => _movedByOther = moved;

    public override void V_Start()
    {
        base.V_Start();
        // The caller's array stays as it is: a command's path may be read again.
        path = Array.ConvertAll(path, cell => KeepOnBoard(cell, unit.volume));
        OnMoveStart();
    }

    public override IEnumerator Action()
    {
        while (index < path.Length)
        {
            unit.ForceUpdateIfNeedCharAbility();
            if (!MoveCheck())
                break;
            yield return MoveAnim();
            if (!MoveCheck())
                break;
            if (!animOnly)
                EnterCell();
            if (AfterOneStep() is { } afterwards)
                yield return afterwards;
            index++;
        }

        if (animOnly)
        {
            OnMoveEnd();
            yield break;
        }
        if (path.Length > 0 && index == path.Length)
            yield break;

        StopOnLastCell();
        yield return PyxCoroutine.Break;
    }

    protected virtual IEnumerator MoveAnim()
    {
        if (!unit.IsHiddenFromPlayer)
            unit.PlaySound(CharObject.CharSoundType.walkSound);
        unit.SetVisualPos(path[index], moveTime);
        yield return new WaitForBattleTime(moveTime);
        unit.SetVisualPos(path[index], 0);
    }

    protected virtual void OnMoveStart()
    {
        index = 0;
        stepsDone = 0;
        _isWeightMove = unit.IsStatusWeightMove();
        if (path.Length == 0)
            OnMoveEnd();
        if (unit.curMoveAction != this)
            return;

        var isHurried = moveType == MoveType.Normal && unit.isAIControl && unit.isNomalUnit();
        if (isHurried)
            moveTime *= 0.5f;
        unit.SetAnim(animType, true, isHurried ? 2 : 1, false);
        unit.KillTween();
        if (!unit.IsHiddenFromPlayer)
            _endPointEffect = EffectObject.PlayEffect(END_POINT_EFFECT, Map.Instance.MapToWorldPoint(path[^1], unit.volume), null);
    }

    /// <summary>Does nothing once a newer move has taken over.</summary>
    public virtual void OnMoveEnd()
    {
        if (unit.curMoveAction != this)
            return;
        unit.curMoveAction = null;
        if (!animOnly)
            unit.AddRecordData(RecordType.TotalMove, stepsDone);
        unit.SetAnim(animType, false, 1, false);
        _endPointEffect?.Destroy();
        _endPointEffect = null;
    }

    /// <summary>Ends a way on the cell that the unit has just entered. What waits for the move goes on, as after any other.</summary>
    public void EndOnThisStep()
    {
        if (index >= path.Length || unit.chessPosition != path[index])
            return;
        path = path[..(index + 1)];
        OnMoveEnd();
    }

    /// <summary>May the unit go on moving?</summary>
    protected virtual bool MoveCheck()
    {
        if (unit.isDead || unit.isSoul || unit.curMoveAction != this)
            return false;
        if (_forceMove)
            return true;
        return _movedByOther ? !unit.IsStatusCantBeMoved() && !unit.IsMagicCantBeMoved() : !unit.IsMagicNoMove();
    }

    protected virtual IEnumerator? AfterOneStep() => null;

    /// <summary>The nearest place at which all cells of a unit lie on the board.</summary>
    internal static MapVector KeepOnBoard(MapVector cell, int volume) => new(
        Math.Clamp(cell.x, 0, MapVector.MAP_WIDTH - volume),
        Math.Clamp(cell.y, 0, MapVector.MAP_HEIGHT - volume));

    protected virtual void EnterCell()
    {
        var cell = path[index];
        unit.kineticDir = MapVector.LineDirection(unit.chessPosition, cell);
        unit.kineticPower = MapVector.MoveDistance(unit.chessPosition, cell);
        stepsDone++;
        if (index < path.Length - 1)
        {
            unit.SetPassPos(cell, _isWeightMove);
            return;
        }
        unit.SetPos(cell);
        OnMoveEnd();
    }

    private void StopOnLastCell()
    {
        // The unit was only passing this cell. Now it stays there, which has the events of a last step.
        if (stepsDone > 0 && !unit.isDead && unit.chessPosition == path[index - 1])
            unit.SetChessPos(path[index - 1]);
        OnMoveEnd();
    }
}
