using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class StoreTests : IDisposable
{
    private const int SWORD = 10, SHIELD = 11, BOOTS = 12, SANDALS = 13, POTION = 14, GREATSWORD = 15, RELIC = 20, HEIRLOOM = 30;

    private readonly TestBattle battle = new();
    private readonly Spy screens = new();
    private readonly CharObject hero;

    public StoreTests()
    {
        BattleScreens.Instance = screens;
        var strength = battle.Buff(new BuffGameData { VAttackDamage = 5 });
        Records.Current = new Armoury(
            new WeaponGameData { id = SWORD, Price = 100, Rarity = 1, Buff = [strength.id] },
            new WeaponGameData { id = SHIELD, Price = 80, Rarity = 2, InsteadSkill = 1 },
            new WeaponGameData { id = BOOTS, Price = 50, Rarity = 1, Flag = WeaponGameData.FLAG_SHOSE },
            new WeaponGameData { id = SANDALS, Price = 60, Rarity = 1, Flag = WeaponGameData.FLAG_SHOSE },
            new WeaponGameData { id = POTION, Price = 20, Rarity = 1, Flag = WeaponGameData.FLAG_CONSUMABLE, Buff = [strength.id] },
            new WeaponGameData { id = GREATSWORD, Price = 200, Rarity = 3, Units = [SWORD, SHIELD] },
            new WeaponGameData { id = RELIC, Price = 10, Rarity = 4, Hero = 9 },
            new WeaponGameData { id = HEIRLOOM, Price = 10, Rarity = 4, Hero = 5 });
        hero = battle.PlaceHero(0, 0);
        hero.heroID = 5;
        hero.Money = 1000;
        Offer(SWORD, SHIELD, BOOTS, SANDALS, POTION, GREATSWORD);
    }

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_crafted_weapon_takes_what_is_worn_and_buys_the_rest()
    {
        Assert.Equal(0, hero.BuyWeapon(SWORD, 0, -1));
        hero.ForceUpdateCharAbility();
        Assert.Equal(5, hero.physicalDamage);

        hero.Money = 279;
        Assert.False(hero.CheckCraftWeapon(GREATSWORD));
        hero.Money = 280;
        Assert.True(hero.CheckCraftWeapon(GREATSWORD));
        Assert.Equal(0, hero.BuyWeapon(GREATSWORD, 5, -1));
        hero.ForceUpdateCharAbility();

        Assert.Equal((0, 0), (hero.Money, hero.physicalDamage));
        Assert.Equal([GREATSWORD, 0, 0, 0, 0, 0], hero.equipWeapon);
        Assert.Equal([true, true, false, false, false, true], hero.storeWeapon.Take(6).Select(offer => offer.isBuy));
        Assert.Equal([SWORD, GREATSWORD], hero.BuyWeaponList);
    }

    [Theory]
    // Weapon, offer and slot asked for; the number of the refusal's text, or 0 for a purchase that goes out.
    [InlineData(SWORD, 13, -1, 13)]
    [InlineData(SWORD, 1, -1, 13)]
    [InlineData(GREATSWORD, 5, -1, 9)]
    [InlineData(SANDALS, 3, -1, 10)]
    [InlineData(SANDALS, 3, 0, 0)]
    [InlineData(SHIELD, 1, -1, 0)]
    public void A_purchase_that_can_not_be_says_why(int weapon, int offer, int slot, int text)
    {
        hero.BuyWeapon(BOOTS, 2, -1);
        hero.Money = 150;
        hero.RequestBuyWeapon(weapon, offer, slot);
        Assert.Equal(text == 0 ? [] : [$"18/{text}"], screens.Told);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_only_shops_has_not_let_the_turn_pass(bool buys)
    {
        hero.BuyWeapon(BOOTS, 2, -1);
        battle.Player.ownTeam!.ResetActionState();
        if (buys)
            hero.RequestBuyWeapon(SHIELD, 1, -1);
        else
            hero.RequestThrowWeapon(0);
        Assert.NotEqual(0, battle.Player.syncState & BattlePlayer.SYNC_STATE_C_ROPEBURN);
    }

    [Fact]
    public void Nothing_is_paid_for_what_is_not_on_offer()
    {
        Assert.Equal(-1, hero.BuyWeapon(SWORD, 1, -1));
        Assert.Equal(1000, hero.Money);

        // A full equipment is no reason to refuse: both store screens prevent it.
        Array.Fill(hero.equipWeapon, SHIELD);
        Assert.Equal(-1, hero.BuyWeapon(SWORD, 0, -1));
        Assert.Equal(900, hero.Money);
    }

    [Fact]
    public void The_computer_buys_for_an_absent_player_without_naming_an_offer()
    {
        hero.isAIControl = true;
        Assert.Equal(0, hero.BuyWeapon(SHIELD, 0, -1));
        Assert.Equal(920, hero.Money);
        Assert.DoesNotContain(hero.storeWeapon, offer => offer.isBuy);
    }

    [Fact]
    public void A_potion_is_drunk_and_a_thrown_weapon_is_gone()
    {
        Assert.Equal(-1, hero.BuyWeapon(POTION, 4, -1));
        hero.BuyWeapon(SWORD, 0, 2);
        hero.ForceUpdateCharAbility();
        Assert.Equal((10, 2), (hero.physicalDamage, hero.GetEquipWeapon(SWORD)));

        Assert.True(hero.RemoveEquipWeapon(2));
        Assert.Equal((5, 880), (hero.physicalDamage, hero.Money));
        Assert.False(hero.RemoveEquipWeapon(6));
    }

    [Theory]
    // Offers with their scores for attack and defence; hit points; the offer that is suggested.
    [InlineData("10:5:9 12:4:2", 100, 1)]
    [InlineData("10:5:1 12:4:2", 29, 0)]
    [InlineData("10:5:1 12:4:2", 30, 1)]
    [InlineData("10:4:9 12:4:9", 100, 0)]
    // A unique weapon goes before others, the hero's own before all.
    [InlineData("10:1:9 20:9:9", 100, 1)]
    [InlineData("30:9:9 20:1:9 10:1:9", 100, 0)]
    [InlineData("20:1:9 30:9:9", 100, 1)]
    [InlineData("15:1:1", 100, -1)]
    public void The_best_offer_is_suggested(string offers, int hp, int expected)
    {
        var parts = offers.Split(' ').Select(offer => offer.Split(':').Select(int.Parse).ToArray()).ToArray();
        Offer([.. parts.Select(offer => offer[0])]);
        for (var i = 0; i < parts.Length; i++)
            (hero.weaponScore[i, 0], hero.weaponScore[i, 1]) = (parts[i][1], parts[i][2]);
        hero.hpBase = hp;
        Assert.Equal(expected, hero.FindRecommendWeapon());
    }

    private void Offer(params int[] weapons)
    {
        for (var i = 0; i < hero.storeWeapon.Length; i++)
            hero.storeWeapon[i] = new CharObject.BattleStoreItem { weaponID = i < weapons.Length ? weapons[i] : 0 };
    }
}
