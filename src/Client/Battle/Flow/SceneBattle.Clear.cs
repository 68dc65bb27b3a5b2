using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

public partial class SceneBattle
{
    /// <summary>Takes the battle down before the client leaves it.</summary>
    public void clearBattle()
    {
        _curState = PhaseState.Gameover;
        Map.Destory();
        BattleTime.Stop();
        chessFactory.RemoveAll();
        chessFactory.processor.Clear();
    }
}
