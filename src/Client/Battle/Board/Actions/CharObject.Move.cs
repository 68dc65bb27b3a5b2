using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

public partial class CharObject
{
    public bool CanActionMove(int addSpeed) => !isDead && !isSoul && addSpeed + _remainMoveSpeed >= 1 && !IsMagicNoMove();

    /// <summary>
    /// Orders a move along a path that begins with the unit's own cell. A person's order comes back before anything moves;
    /// a computer's counts at once.
    /// </summary>
    public void RequestMove(IReadOnlyList<MapVector> path)
    {
        MapVector[] steps = [.. path.Skip(1)];
        if (isAIControl)
            SceneBattle.Instance.ReceiveMoveResponse(objID, steps);
        else
            SceneBattle.Instance.SendMoveRequest(objID, steps);
    }

    /// <summary>A move uses up all points, however short it is.</summary>
    public virtual MoveActionBase ResiveMoveInstruction(MapVector[] path)
    {
        var move = MoveActionBase.GetMoveAction(MoveType.Normal, this);
        move.SetAnimType(ANIM_DEF.WALK);
        move.SetPath(path);
        _remainMoveSpeed = 0;
        MarkMoveRangeDirty();
        return move;
    }

    /// <summary>Points are only given in the unit's own sub-turn; they can be taken at any time.</summary>
    public void AddMoveSpeed(int speed)
    {
        if (speed > 0 && !IsInTeam(BattleGlobal.Instance.CurTeamID))
            return;
        _remainMoveSpeed = AddClamped(_remainMoveSpeed, speed);
        BattlePanels.MarkDirty();
    }

    private static int AddClamped(int value, int change) => (int)Math.Clamp((long)value + change, 0, int.MaxValue);

    /// <summary>Settles on a cell: everybody hears of it, overlapping units part, the threat maps follow.</summary>
    public override void SetPos(MapVector cell)
    {
        var from = chessPosition;
        base.SetPos(cell);
        SceneBattle.Instance.OnCharMove(this, from, true);
        chessFactory.CheckCharOverLap(this);
        CacuAttackTable();
    }

    /// <summary>Passes over a cell.</summary>
    public void SetPassPos(MapVector cell, bool checkOverlap)
    {
        var from = chessPosition;
        base.SetPos(cell);
        SceneBattle.Instance.OnCharMove(this, from, false);
        if (checkOverlap)
            chessFactory.CheckCharOverLap(this);
    }

    /// <summary>Pushed off a shared cell, along the other unit's way.</summary>
    public void GetBounced(MapVector dir)
    {
        var cell = chessFactory.FindBouncePosition(this, dir);
        if (cell == chessPosition)
            return;
        var bounce = MoveActionBase.GetMoveAction(MoveType.Bounce, this);
        bounce.SetPath(cell);
        bounce.SetMovedByOther(true);
        bounce.SetForceMove(true);
        AddExclusiveAction(bounce);
    }
}
