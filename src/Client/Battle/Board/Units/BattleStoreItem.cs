namespace Runemarch.Client.Battle.Board;

public partial class CharObject
{
    /// <summary>One offer of a hero's store in battle.</summary>
    public sealed class BattleStoreItem
    {
        /// <summary>0: no offer.</summary>
        public int weaponID;
        public bool isBuy;
    }
}
