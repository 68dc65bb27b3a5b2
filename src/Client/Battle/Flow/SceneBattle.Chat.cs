using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

public partial class SceneBattle
{
    /// <summary>A living unit says one of the chat lines.</summary>
    public void ReceiveChat(uint send, int stringId, int objID)
    {
        if (chessFactory.GetObjectByID(objID) is CharObject { isDead: false } unit)
            BattleScreens.Instance.AddNewChat(unit, "", stringId);
    }
}
