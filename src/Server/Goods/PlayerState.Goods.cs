using Runemarch.Client.Data;
using Runemarch.Server.Goods;

namespace Runemarch.Server.People;

// What the player owns. Desks read it; only the purse adds to it and takes from it.
public sealed partial class PlayerState
{
    public long Exp { get; set; }
    public int Money { get; set; }
    public int BoughtGold { get; set; }
    public int FreeGold { get; set; }
    public int Crafting { get; set; }
    public int UpgradeStones { get; set; }
    public int Energy { get; set; }

    /// <summary>When <see cref="Energy"/> was right, in seconds since 1970; it has grown since.</summary>
    public long EnergyAt { get; set; }

    public int VipLevel { get; set; }

    /// <summary>Bought or won, besides those that everybody has.</summary>
    public int MoreFriendPlaces { get; set; }

    /// <summary>Gold was bought for real money at least once.</summary>
    public bool HasPaid { get; set; }

    public SortedDictionary<int, OwnedHero> Heroes { get; set; } = [];
    public SortedSet<int> Skins { get; set; } = [];

    /// <summary>A bit for each open slot, the same for all heroes.</summary>
    public int RuneSlots { get; set; } = GameDef.MIN_HERO_RUNE_SLOT;

    /// <summary>Copies by record: a unique weapon's is its row's id plus its prefix.</summary>
    public SortedDictionary<int, int> Weapons { get; set; } = [];
    public SortedDictionary<int, int> Runes { get; set; } = [];

    /// <summary>Records whose last copy has gone at some time. A login names them too: a client whose link was cut may still count one.</summary>
    public SortedSet<int> SpentWeapons { get; set; } = [];
    public SortedSet<int> SpentRunes { get; set; } = [];

    public SortedSet<int> SummonSkills { get; set; } = [];

    /// <summary>Drops of which the player may still choose a card, the oldest first.</summary>
    public List<int> Choices { get; set; } = [];

    public long Gold => (long)FreeGold + BoughtGold;

    public int FriendPlaces => ItemRules.FirstFriendPlaces + MoreFriendPlaces + ItemRules.VipExtra(this, UseNumGameData.USE_NUM_TYPE_VIP_EXTRA_FRIEND_NUM);

    /// <summary>The hero's entry, made when there is none.</summary>
    public OwnedHero HeroOf(int hero) => Heroes.TryGetValue(hero, out var owned) ? owned : Heroes[hero] = new OwnedHero();

    public bool OwnsHero(int hero) => Heroes.GetValueOrDefault(hero) is { IsBought: true };

    public bool MayPlay(int hero, bool isMatch) =>
        Heroes.TryGetValue(hero, out var owned)
        && (owned.IsBought || (owned.FreeUse & (isMatch ? SingleHero.HERO_FREE_STATE_PVP : SingleHero.HERO_FREE_STATE_PVE)) != 0);

    /// <summary>A hero's first look comes with the hero.</summary>
    public bool MayWear(SkinGameData skin) => Skins.Contains(skin.id) || (skin.IndexInHero == 0 && skin.HeroID > 0);
}
