using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.State;

/// <summary>The records of what the player has.</summary>
public sealed class ManagerTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;

    public ManagerTests()
    {
        scope = host.Enter();
        HeroDataPacket.Fill([.. new[] { 3, 1, 50, 0, 4, 2, 5 }.Select(static (sort, i) => new HeroGameData { id = i + 1, Sort = sort })]);
        SkinDataPacket.Fill(
            new SkinGameData { id = 10, HeroID = 1 }, new SkinGameData { id = 11, HeroID = 1, IndexInHero = 1 }, new SkinGameData { id = 20, HeroID = 2 },
            new SkinGameData { id = 90 });
        HeadWeaponDataPacket.Fill([.. Enumerable.Range(1, 9).Select(static id => new HeadWeaponGameData { id = id })]);
        WeaponDataPacket.Fill(new WeaponGameData { id = 7, Rarity = 1 }, new WeaponGameData { id = 1000, Rarity = 4, Hero = 2 }, new WeaponGameData { id = 1020, Rarity = 3 });
        GameRuntime.OnGameDataLoad();
    }

    private static ManagerHero Heroes => ManagerHero.Instance;

    private static ManagerWeapon Weapons => ManagerWeapon.Instance;

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Heroes_stand_in_their_order_or_from_the_middle()
    {
        Assert.Equal([2, 6, 1, 5, 7, 3], Ids(Heroes.GetSortHeros(0, false, true)));
        Assert.Equal([1, 5, 6, 7], Ids(Heroes.GetSortHeros(2, false, false)));
        Heroes.GetItem(2)!.isBought = Heroes.GetItem(5)!.isBought = true;
        Heroes.GetItem(2)!.wins = 8;
        // Those without anything first: 6, 1, 7, then 5, then 2.
        Assert.Equal([5, 1, 6, 7, 2], Ids(Heroes.GetSortHeros(0, true, false)));
        Assert.Equal([7, 5, 2, 1, 3, 6], Ids(Heroes.GetSortHeros(0, true, true)));

        static int[] Ids(List<SingleHero> heroes) => [.. heroes.Select(static hero => hero.ID)];
    }

    [Fact]
    public void Every_skin_has_one_record_and_the_first_one_comes_with_its_hero()
    {
        Heroes.GetItem(1)!.isBought = true;
        Assert.Equal([10], Heroes.GetAllBoughtSkin().Select(static skin => skin.ID));
        Heroes.SetSkinBuy(new());
        Heroes.GetSkin(11)!.isBought = true;
        Assert.Equal([10, 11], Heroes.GetAllBoughtSkin().Select(static skin => skin.ID));
        Assert.NotNull(Heroes.GetSkin(90));
        Heroes.OnPlayerLogout();
        Assert.Null(Heroes.GetSkin(10));
    }

    [Theory]
    [InlineData(0, 505, "0345678")]
    [InlineData(9000, 8191, "0123456789101112")]
    [InlineData(507, 507, "01345678")]
    public void Some_rune_slots_are_always_open(int sent, int kept, string open)
    {
        Heroes.RuneSlotLimit = sent;
        Assert.Equal((kept, open), (Heroes.RuneSlotLimit, string.Concat(Enumerable.Range(0, 13).Where(Heroes.CheckSlotLimit))));
    }

    [Fact]
    public void A_unique_weapon_has_nine_variants()
    {
        Assert.Equal([7, .. Enumerable.Range(1001, 9), 1020], Weapons.GetItems().Select(static weapon => weapon.ID));
        Assert.Equal(0, Weapons.GetUniqueWeaponID(1000));
        Weapons.GetItem(1003)!.Count = Weapons.GetItem(1002)!.Count = 1;
        Assert.Equal(1002, Weapons.GetUniqueWeaponID(1000));
        Assert.Equal((true, false, false), (Weapons.isUniqueUseful(1002, 2), Weapons.isUniqueUseful(1002, 1), Weapons.isUniqueUseful(7, 1)));

        Weapons.GetItem(1002)!.IsSelected = Weapons.GetItem(7)!.IsSelected = true;
        Assert.Equal(1002, Assert.Single(Weapons.GetSelectWeaponList()).ID);
        Weapons.ClearSelectWeapon();
        Assert.Equal((false, true), (Weapons.GetItem(1002)!.IsSelected, Weapons.GetItem(7)!.IsSelected));
    }
}
