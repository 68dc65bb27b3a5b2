using Runemarch.Client.Data;
using Runemarch.Server.Messages;

namespace Runemarch.Server.People;

/// <summary>What a player pays with and earns. Nothing is taken unless all of it is there.</summary>
public static class Purse
{
    private const int MostOfAnything = 999_999_999;

    /// <summary>Material for a weapon or rune of which the player has all copies already.</summary>
    private const int MaterialForSpare = 10;

    public static bool TryPay(PlayerState state, int type, int price)
    {
        switch (type)
        {
            case GameDef.REWARD_TYPE_MONEY when price >= 0 && state.Money >= price:
                state.Money -= price;
                return true;
            case GameDef.REWARD_TYPE_CRAFTING when price >= 0 && state.Crafting >= price:
                state.Crafting -= price;
                return true;
            case GameDef.REWARD_TYPE_UPGRADE_STONE when price >= 0 && state.UpgradeStones >= price:
                state.UpgradeStones -= price;
                return true;
            case GameDef.REWARD_TYPE_GOLD:
                return TryPayGold(state, price);
            default:
                return price == 0;
        }
    }

    /// <summary>Free gold goes first.</summary>
    public static bool TryPayGold(PlayerState state, int price)
    {
        if (price < 0 || (long)state.FreeGold + state.BoughtGold < price)
            return false;
        var free = Math.Min(state.FreeGold, price);
        state.FreeGold -= free;
        state.BoughtGold -= price - free;
        return true;
    }

    /// <summary>Gives a reward and tells how to show it; null when there is nothing to give.</summary>
    public static Reward? Give(PlayerState state, int type, int id, int count)
    {
        if (type == GameDef.REWARD_TYPE_NONE || count <= 0)
            return null;
        switch (type)
        {
            case GameDef.REWARD_TYPE_MONEY:
                state.Money = Add(state.Money, count);
                break;
            case GameDef.REWARD_TYPE_GOLD:
                state.FreeGold = Add(state.FreeGold, count);
                break;
            case GameDef.REWARD_TYPE_CRAFTING:
                state.Crafting = Add(state.Crafting, count);
                break;
            case GameDef.REWARD_TYPE_UPGRADE_STONE:
                state.UpgradeStones = Add(state.UpgradeStones, count);
                break;
            case GameDef.REWARD_TYPE_ENERGY:
                state.Energy = Math.Min(ushort.MaxValue, state.Energy + count);
                break;
            case GameDef.REWARD_TYPE_EXP:
                state.Exp += count;
                break;
            default:
                state.Crafting = Add(state.Crafting, MaterialForSpare * count);
                return new Reward(type, id, count, GameDef.REWARD_TYPE_CRAFTING, 0, MaterialForSpare * count);
        }
        return new Reward(type, id, count);
    }

    private static int Add(int have, int more) => (int)Math.Min(MostOfAnything, (long)have + more);
}
