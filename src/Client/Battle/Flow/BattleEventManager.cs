using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Flow;

/// <summary>The script of a stage, for one battle: it counts the turns, places units and decides the result.</summary>
public sealed partial class BattleEventManager(StageGameData stage)
{
    private readonly StageGameData _stage = stage;
    private int _currTurn = -1;
    private int _currSubTurn = -1;
    private int _currTurnDollar = stage.inc_money;

    /// <summary>0 is the turn in which the board is set up.</summary>
    public int GetTurnNumber() => _currTurn;

    /// <summary>Grows with every team's turn.</summary>
    public int GetSubTurnNumber() => _currSubTurn;

    public int GetTurnDollar() => _currTurnDollar;

    public bool IsResulted() => false;

    public void NextTurn()
    {
        _currTurn++;
        _currSubTurn++;
    }

    public void NextSubTurn() => _currSubTurn++;

    public void OnStartTurn()
    {
    }

    public void OnEndTurn()
    {
    }

    public void OnCharDie(CharObject obj)
    {
    }

    public void OnManaChanged(CharObject obj, int value)
    {
    }
}
