using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Goods;

/// <summary>What a player owns, as the client wants to hear it. Only what the tables know goes out.</summary>
public static class GoodsPushes
{
    private static readonly OwnedHero notOwned = new();

    /// <summary>These heroes, with the skins and rune slots of all. During a login they wait: all follow the stored loadouts.</summary>
    public static void SendHeroes(this Player player, params IEnumerable<int> heroes)
    {
        if (player.Session is { HeroesDue: null })
            player.Send(Heroes(player.Glance, heroes));
    }

    public static FlashBaseRequest Runes(PlayerState state, IEnumerable<int> runes) =>
        Copies(Protocol.PRT_RUNE, state.Runes, state.LockedRunes, runes.Where(static id => GameData.Instance.GetRunesData(id) is not null));

    public static FlashBaseRequest Weapons(PlayerState state, IEnumerable<int> records) =>
        Copies(Protocol.PRT_WEAPON, state.Weapons, state.LockedWeapons, records.Where(static id => ItemRules.WeaponOf(id) is not null));

    public static FlashBaseRequest SummonSkills(IEnumerable<int> skills)
    {
        var message = new Parts(Protocol.PRT_PLAYERSKILL);
        foreach (var skill in skills.Where(static id => GameData.Instance.GetSkillData(id) is not null))
            message.Add(skill).U8(1);
        return message;
    }

    public static Parts Gold(PlayerState state) =>
        new Parts(Protocol.PRT_PAY_STORE).Add(1).I32(state.BoughtGold).I32(state.FreeGold).U8(state.HasPaid ? 0 : 1);

    public static FlashBaseRequest Choice(int drop) => new Parts(Protocol.PRT_REWARD_MODULE).Add(1).I32(drop);

    public static FlashBaseRequest Rewards(IReadOnlyList<Reward> rewards, RewardCause cause, long expBefore, int levelBefore)
    {
        var message = new FlashBaseRequest(Protocol.PRT_GAIN_REWARD_DATA)
            .I32((int)cause).I32(0).I32((int)expBefore).I32(levelBefore).I32(0).U8(cause == RewardCause.Battle ? 0 : 1).I32(rewards.Count);
        foreach (var reward in rewards)
            message.U8(reward.Type).I32(reward.Id).I32(reward.Count).U8(reward.InsteadType).I32(reward.InsteadId).I32(reward.InsteadCount);
        return message;
    }

    /// <summary>Skins stand first: a hero's loadout names one.</summary>
    private static Parts Heroes(PlayerState state, IEnumerable<int> heroes)
    {
        var message = new Parts(Protocol.PRT_HERO).Add(ManagerHero.SUB_TYPE_SKIN).Bits(state.Skins);
        foreach (var hero in heroes.Where(static id => GameData.Instance.GetHeroData(id) is not null))
        {
            var owned = state.Heroes.GetValueOrDefault(hero, notOwned);
            message.Add(hero).U8(owned.IsBought ? 1 : 0).U8(owned.IsBought ? 0 : owned.FreeUse).U8(owned.WeaponPages).U8(owned.RunePages);
            for (var page = 0; page < owned.WeaponPages; page++)
                message.U8(GameDef.MAX_HERO_WEAPON_NUM);
            message.I32(state.RuneSlots).I32(state.HeroWins.GetValueOrDefault(hero)).I32(0).I32(0);
        }
        return message;
    }

    private static Parts Copies(uint push, SortedDictionary<int, int> owned, SortedSet<int> locked, IEnumerable<int> ids)
    {
        var message = new Parts(push);
        foreach (var id in ids)
            message.Add(id).I32(owned.GetValueOrDefault(id)).U8(locked.Contains(id) ? 1 : 0);
        return message;
    }
}
