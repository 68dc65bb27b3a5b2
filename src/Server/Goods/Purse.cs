using Runemarch.Client.Data;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>Gives a reward of one type and tells what the player got. It sends the pushes of its own feature.</summary>
public delegate IEnumerable<Reward> Giver(Player player, Reward reward);

/// <summary>All giving and taking, to players who are connected or not, with the pushes and deeds that follow from it.</summary>
public sealed partial class Purse(Realm realm)
{
    private readonly Dictionary<int, Giver> _givers = [];

    /// <summary>For what a feature keeps itself: card packs, chests and their time, stages.</summary>
    public void SetGiver(int type, Giver giver) => _givers.Add(type, giver);

    /// <summary>How much of a currency, or how many of a weapon or rune, the player has now.</summary>
    public long Has(Player player, int type, int id = 0)
    {
        var state = player.Glance;
        return type switch
        {
            GameDef.REWARD_TYPE_ENERGY => EnergyRules.At(state, realm.Agenda.Seconds),
            GameDef.REWARD_TYPE_MONEY => state.Money,
            GameDef.REWARD_TYPE_GOLD => state.Gold,
            GameDef.REWARD_TYPE_STORE_GOLD => state.BoughtGold,
            GameDef.REWARD_TYPE_CRAFTING => state.Crafting,
            GameDef.REWARD_TYPE_UPGRADE_STONE => state.UpgradeStones,
            GameDef.REWARD_TYPE_WEAPON => state.Weapons.GetValueOrDefault(id),
            GameDef.REWARD_TYPE_RUNE => state.Runes.GetValueOrDefault(id),
            _ => 0,
        };
    }

    public bool CanPay(Player player, int type, int price, int id = 0) =>
        price is >= 0 and < UseNumGameData.ERROR_GOLD_USE_NUM && Has(player, type, id) >= price;

    /// <summary>Takes a price, or copies of a weapon or rune. Of gold the free goes first.</summary>
    /// <exception cref="Refusal">There isn't enough; its code says of what.</exception>
    public void Pay(Player player, int type, int price, int id = 0)
    {
        Refusal.Unless(CanPay(player, type, price, id), LackOf(type));
        if (price == 0)
            return;
        var news = new GoodsNews();
        Take(player, type, price, id, news);
        news.TellThings(player);
        news.TellBalances(player, realm);
        realm.Deeds.Report(player, DeedKind.Spent, type, price, id);
    }

    /// <summary>
    /// Gives without showing, for answers that carry the cards themselves. Tells what was given: drops unpacked, chance decided,
    /// and what came instead of things that the player can't hold.
    /// </summary>
    public List<Reward> Give(Player player, params IEnumerable<Reward> rewards) => Give(player, rewards, null);

    /// <summary>Gives and shows.</summary>
    public List<Reward> Grant(Player player, RewardCause cause, params IEnumerable<Reward> rewards) => Give(player, rewards, cause);

    private List<Reward> Give(Player player, IEnumerable<Reward> rewards, RewardCause? cause)
    {
        var exp = player.State.Exp;
        var level = realm.Rules.GetLevel(exp).Level;
        var news = new GoodsNews();
        var given = rewards.SelectMany(reward => GiveOne(player, reward, news)).ToList();
        news.TellThings(player);
        if (cause is { } shown && (given.Count > 0 || shown == RewardCause.Battle))
            player.Send(GoodsPushes.Rewards(given, shown, exp, level));
        news.TellBalances(player, realm);
        for (var reached = level + 1; reached <= realm.Rules.GetLevel(player.State.Exp).Level; reached++)
            realm.Deeds.Report(player, DeedKind.LevelReached, reached);
        return given;
    }

    private void Take(Player player, int type, int count, int id, GoodsNews news)
    {
        var state = player.State;
        switch (type)
        {
            case GameDef.REWARD_TYPE_WEAPON:
                Remove(state.Weapons, state.SpentWeapons, id, count);
                news.Weapons.Add(id);
                if (state.LentWeapon == id && !state.Weapons.ContainsKey(id))
                    StopLending(player, news);
                break;
            case GameDef.REWARD_TYPE_RUNE:
                Remove(state.Runes, state.SpentRunes, id, count);
                news.Runes.Add(id);
                break;
            case GameDef.REWARD_TYPE_GOLD:
                var free = Math.Min(state.FreeGold, count);
                Book(state, GameDef.REWARD_TYPE_GOLD, -free, news);
                Book(state, GameDef.REWARD_TYPE_STORE_GOLD, free - count, news);
                break;
            default:
                Book(state, type, -count, news);
                break;
        }
    }

    private void StopLending(Player player, GoodsNews news)
    {
        player.State.LentWeapon = 0;
        news.IsProfileNew = true;
        realm.Events.RaiseProfileChanged(player);
    }

    /// <summary>Changes a balance; false when the type is none.</summary>
    private bool Book(PlayerState state, int type, int by, GoodsNews news)
    {
        switch (type)
        {
            case GameDef.REWARD_TYPE_ENERGY:
                EnergyRules.Change(state, realm.Agenda.Seconds, by);
                break;
            case GameDef.REWARD_TYPE_MONEY:
                state.Money = Sum(state.Money, by);
                break;
            case GameDef.REWARD_TYPE_GOLD:
                state.FreeGold = Sum(state.FreeGold, by);
                break;
            case GameDef.REWARD_TYPE_STORE_GOLD:
                state.BoughtGold = Sum(state.BoughtGold, by);
                break;
            case GameDef.REWARD_TYPE_CRAFTING:
                state.Crafting = Sum(state.Crafting, by);
                break;
            case GameDef.REWARD_TYPE_UPGRADE_STONE:
                state.UpgradeStones = Sum(state.UpgradeStones, by);
                break;
            case GameDef.REWARD_TYPE_EXP:
                state.Exp += by;
                break;
            case GameDef.REWARD_TYPE_FRIEND_MAX:
                state.MoreFriendPlaces = Sum(state.MoreFriendPlaces, by);
                break;
            default:
                return false;
        }
        if (type is GameDef.REWARD_TYPE_GOLD or GameDef.REWARD_TYPE_STORE_GOLD)
            news.IsGoldNew = true;
        else
            news.IsProfileNew = true;
        return true;
    }

    private static void Remove(SortedDictionary<int, int> owned, SortedSet<int> spent, int id, int count)
    {
        if ((owned[id] -= count) > 0)
            return;
        owned.Remove(id);
        spent.Add(id);
    }

    private static int Sum(int have, int more) => (int)Math.Min(UseNumGameData.ERROR_GOLD_USE_NUM - 1, (long)have + more);

    private static int LackOf(int type) => type switch
    {
        GameDef.REWARD_TYPE_MONEY => Ack.NotEnoughMoney,
        GameDef.REWARD_TYPE_GOLD or GameDef.REWARD_TYPE_STORE_GOLD => Ack.NotEnoughGold,
        GameDef.REWARD_TYPE_ENERGY => Ack.NotEnoughEnergy,
        _ => Ack.Failed,
    };
}
