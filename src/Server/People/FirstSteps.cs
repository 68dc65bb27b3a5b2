using Runemarch.Client.Data;
using Runemarch.Server.Entry;
using Runemarch.Server.Goods;

namespace Runemarch.Server.People;

/// <summary>What a player begins with.</summary>
public static class FirstSteps
{
    private const int Money = 500;
    private const int Gold = 100;
    private const int Crafting = 100;
    private const int FirstHero = 2;

    /// <summary>So many fill the lobby's round of heroes; they can be tried in matches before they are bought.</summary>
    private const int HeroesToTry = 9;

    /// <summary>Those that the shop doesn't sell.</summary>
    private static readonly int[] firstSkills = [9, 15, 16, 22];

    public static PlayerState MakeState(RuleBook rules, long now)
    {
        var state = new PlayerState
        {
            Created = now,
            Money = Money,
            FreeGold = Gold,
            Crafting = Crafting,
            Energy = EnergyRules.Maximum,
            EnergyAt = now,
            SummonSkills = [.. firstSkills.Intersect(rules.SummonSkills)],
        };
        GiveHeroes(state, rules.Heroes.Take(HeroesToTry), SingleHero.HERO_FREE_STATE_PVP);
        GiveItems(state, GameDef.WEAPON_RARITY_COMMON, GameDef.RUNE_RARITY_COMMON);
        GuideDesk.Begin(state);
        return state;
    }

    /// <summary>All heroes to play, all features, skills, rune slots and runes, and all weapons but the unique ones.</summary>
    public static void GiveEverything(PlayerState state, RuleBook rules)
    {
        GiveHeroes(state, rules.Heroes, SingleHero.HERO_FREE_STATE_ALL);
        GiveItems(state, GameDef.WEAPON_RARITY_EPIC, GameDef.RUNE_RARITY_UNIQUE);
        state.SummonSkills.UnionWith(rules.SummonSkills);
        state.RuneSlots = GameDef.MAX_HERO_RUNE_SLOT;
        state.Features.UnionWith(Enumerable.Range(1, FunctionStateManager.FUNCTION_TYPE_CHALLENGE));
    }

    private static void GiveHeroes(PlayerState state, IEnumerable<int> heroes, byte freeUse)
    {
        foreach (var hero in heroes)
            state.HeroOf(hero).FreeUse = freeUse;
        state.HeroOf(FirstHero).IsBought = true;
    }

    private static void GiveItems(PlayerState state, int bestWeapons, int bestRunes)
    {
        foreach (var row in WeaponDataPacket.Instance.DataList.Where(row => row.Rarity <= bestWeapons))
            state.Weapons[row.id] = GameDef.WEAPON_COMMON_MAX_NUM;
        foreach (var row in RunesDataPacket.Instance.DataList.Where(row => row.Rarity <= bestRunes))
            state.Runes[row.id] = ItemRules.MostOf(row);
    }
}
