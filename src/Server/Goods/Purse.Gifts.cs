using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

// How each type of reward is given.
public sealed partial class Purse
{
    // Material for what a player has already; weapons and runes give what breaking them would.
    private const int MaterialForHero = 300;
    private const int MaterialForSkin = 200;
    private const int MaterialForSkill = 100;

    /// <summary>Types that stand for any weapon or rune of a rarity.</summary>
    private static readonly Dictionary<int, Func<IEnumerable<Reward>>> pools = new()
    {
        [GameDef.REWARD_TYPE_RUNE_COMMON] = static () => RunesOf(GameDef.RUNE_RARITY_COMMON),
        [GameDef.REWARD_TYPE_RUNE_RARE] = static () => RunesOf(GameDef.RUNE_RARITY_RARE),
        [GameDef.REWARD_TYPE_RUNE_EPIC] = static () => RunesOf(GameDef.RUNE_RARITY_EPIC),
        [GameDef.REWARD_TYPE_WEAPON_COMMON] = static () => WeaponsOf(GameDef.WEAPON_RARITY_COMMON),
        [GameDef.REWARD_TYPE_WEAPON_RARE] = static () => WeaponsOf(GameDef.WEAPON_RARITY_RARE),
        [GameDef.REWARD_TYPE_WEAPON_EPIC] = static () => WeaponsOf(GameDef.WEAPON_RARITY_EPIC),
        [GameDef.REWARD_TYPE_WEAPON_UNIQUE] = static () => WeaponsOf(GameDef.WEAPON_RARITY_UNIQUE),
        [GameDef.REWARD_TYPE_WEAPON_UNIQUE2] = static () => WeaponsOf(GameDef.WEAPON_RARITY_UNIQUE),
    };

    /// <summary>
    /// Decides what is left to chance, without giving: which weapon or rune of a rarity, which prefix. Spare ones come only when the
    /// player has all of that rarity.
    /// </summary>
    public Reward Draw(Reward reward, PlayerState state)
    {
        if (pools.TryGetValue(reward.Type, out var pool) && pool().ToArray() is { Length: > 0 } all)
        {
            if (Array.FindAll(all, one => ItemRules.RoomFor(state, one) > 0) is { Length: > 0 } missing)
                all = missing;
            reward = all[realm.Chance.Next(all.Length)] with { Count = reward.Count };
        }
        if (reward.Type == GameDef.REWARD_TYPE_WEAPON && GameData.Instance.GetWeaponsData(reward.Id) is { } row && ItemRules.IsUnique(row))
            reward = reward with { Id = row.id + 1 + realm.Chance.Next(GameDef.WEAPON_PREFIX_NUM) };
        return reward;
    }

    private List<Reward> GiveOne(Player player, Reward reward, GoodsNews news)
    {
        if (reward.Type == GameDef.REWARD_TYPE_NONE || reward.Count <= 0)
            return [];
        if (reward.Type == GameDef.REWARD_TYPE_DROP || (pools.ContainsKey(reward.Type) && reward.Count > 1))
            return [.. Unpack(reward).SelectMany(part => GiveOne(player, part, news))];
        reward = Draw(reward, player.State);
        List<Reward> given = _givers.TryGetValue(reward.Type, out var giver) ? [.. giver(player, reward)] : Keep(player, reward, news);
        // What a feature's giver hands on to the purse is reported there.
        foreach (var one in given.Where(one => one.Type == reward.Type && one.InsteadCount == 0))
            realm.Deeds.Report(player, DeedKind.Gained, one.Type, one.Count, one.Id);
        return given;
    }

    private static IEnumerable<Reward> Unpack(Reward reward)
    {
        IEnumerable<Reward> parts = reward.Type != GameDef.REWARD_TYPE_DROP ? [reward with { Count = 1 }]
            : GameData.Instance.GetDropData(reward.Id) is { } drop ? Reward.Of(drop.itemtype, drop.itemid, drop.itemcount)
            : Unknown(reward);
        return Enumerable.Repeat(parts, reward.Count).SelectMany(static part => part);
    }

    private List<Reward> Keep(Player player, Reward reward, GoodsNews news)
    {
        var (state, tables, id) = (player.State, GameData.Instance, reward.Id);
        switch (reward.Type)
        {
            case GameDef.REWARD_TYPE_WEAPON when ItemRules.WeaponOf(id) is { } weapon:
                news.Weapons.Add(id);
                return Stack(state, state.Weapons, reward, ItemRules.RoomFor(state, weapon), weapon.Division, news);
            case GameDef.REWARD_TYPE_RUNE when tables.GetRunesData(id) is { } rune:
                news.Runes.Add(id);
                return Stack(state, state.Runes, reward, ItemRules.RoomFor(state, rune), rune.Division, news);
            case GameDef.REWARD_TYPE_HERO when tables.GetHeroData(id) is not null:
                var isNew = !state.OwnsHero(id);
                state.HeroOf(id).IsBought = true;
                news.Heroes.Add(id);
                return [isNew ? reward : Replace(state, reward, MaterialForHero, news)];
            case GameDef.REWARD_TYPE_SKIN when tables.GetSkinData(id) is not null:
                news.AreSkinsNew = true;
                return [state.Skins.Add(id) ? reward : Replace(state, reward, MaterialForSkin, news)];
            case GameDef.REWARD_TYPE_SKILL when realm.Rules.SummonSkills.Contains(id):
                news.Skills.Add(id);
                return [state.SummonSkills.Add(id) ? reward : Replace(state, reward, MaterialForSkill, news)];
            case GameDef.REWARD_TYPE_DROP_CHOICE when tables.GetDropData(id) is not null:
                state.Choices.AddRange(Enumerable.Repeat(id, reward.Count));
                player.Send(GoodsPushes.Choice(state.Choices[0]));
                return [reward];
            case GameDef.REWARD_TYPE_VIP:
                return RaiseVip(state, reward, news);
            default:
                return Book(state, reward.Type, reward.Count, news) ? [reward] : Unknown(reward);
        }
    }

    /// <summary>Copies that find room are one reward, those that turn into material another.</summary>
    private List<Reward> Stack(PlayerState state, SortedDictionary<int, int> owned, Reward reward, int room, int material, GoodsNews news)
    {
        var kept = Math.Min(room, reward.Count);
        List<Reward> given = [];
        if (kept > 0)
        {
            owned[reward.Id] = owned.GetValueOrDefault(reward.Id) + kept;
            given.Add(reward with { Count = kept });
        }
        if (reward.Count - kept is > 0 and var spare)
            given.Add(Replace(state, reward with { Count = spare }, Math.Max(1, material) * spare, news));
        return given;
    }

    private Reward Replace(PlayerState state, Reward reward, int material, GoodsNews news)
    {
        Book(state, GameDef.REWARD_TYPE_CRAFTING, material, news);
        return new Reward(reward.Type, reward.Id, reward.Count, GameDef.REWARD_TYPE_CRAFTING, 0, material);
    }

    /// <summary>The id is the new level; it never falls.</summary>
    private List<Reward> RaiseVip(PlayerState state, Reward reward, GoodsNews news)
    {
        if (reward.Id <= state.VipLevel)
            return [];
        // Energy has grown towards the old maximum until now.
        Book(state, GameDef.REWARD_TYPE_ENERGY, 0, news);
        state.VipLevel = reward.Id;
        news.IsVipNew = true;
        return [reward];
    }

    private static List<Reward> Unknown(Reward reward)
    {
        Log.Warn("nobody can give a reward of type {0} with id {1}", reward.Type, reward.Id);
        return [];
    }

    private static IEnumerable<Reward> RunesOf(int rarity) =>
        RunesDataPacket.Instance.DataList.Where(row => row.Rarity == rarity).Select(static row => new Reward(GameDef.REWARD_TYPE_RUNE, row.id, 1));

    private static IEnumerable<Reward> WeaponsOf(int rarity) =>
        WeaponDataPacket.Instance.DataList.Where(row => row.Rarity == rarity).Select(static row => new Reward(GameDef.REWARD_TYPE_WEAPON, row.id, 1));
}
