using Runemarch.Client.Battle.Flow;

namespace Runemarch.Client.Battle.Board;

public partial class CharObject
{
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
