using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Data;

public class EquipmentTests
{
    private const int Hero = 2;

    [Fact]
    public void A_rune_page_takes_what_its_slots_points_and_rules_allow()
    {
        using var player = new TestPlayer { RuneSlots = 505 };
        RunesDataPacket.Fill(
            new RunesGameData { id = 1, Rarity = 4, HeroID = Hero, Cost = 4, pHp = 1 }, new RunesGameData { id = 2, Rarity = 4, Cost = 4, pHp = 2 },
            new RunesGameData { id = 3, Rarity = 1, Cost = 1, vHp = 5 }, new RunesGameData { id = 4, Rarity = 2, Cost = 2, vHp = 9 },
            new RunesGameData { id = 5, Rarity = 1, Cost = 26, vShield = 9 });
        HeroDataPacket.Fill(new HeroGameData { id = Hero });
        player.MakeRecords();
        TestPlayer.OpenFeatures(Enumerable.Range(1, 13));
        var page = new SingleEquipRune(1, Hero);

        // Slots 0 and 3 to 8 are open.
        Assert.False(page.SetRuneID(1, 3));
        Assert.False(page.SetRuneID(3, 2));
        Assert.True(page.SetRuneID(0, 1));
        Assert.All([3, 4, 5], slot => Assert.True(page.SetRuneID(slot, 3)));
        Assert.True(page.SetRuneID(-1, 4));
        Assert.Equal(4, page.GetRuneID(6));
        // The fifth rune with the same abilities, whatever its rarity, may only take one's place.
        Assert.False(page.SetRuneID(7, 4));
        Assert.True(page.SetRuneID(3, 4));
        Assert.Equal((26 - 4 - 2 - 1 - 1 - 2, 9 + 5 + 5 + 9), (page.EquipPonit, page.AbilityValue.Find(static line => line.AttrFlag == EnumSearchRuneFlags.vHp)!.AttrValue));
        Assert.False(page.SetRuneID(7, 5));

        // The player has one copy left of two.
        player.GetRune(3)!.Count = 1;
        player.GetRune(1)!.Count = player.GetRune(4)!.Count = 9;
        page.CheckEquipVaild();
        Assert.Equal((0, 3), (page.GetRuneID(4), page.GetRuneID(5)));
        page.ClearAllEquip();
        Assert.Equal((26, 0, 0), (page.EquipPonit, page.AbilityValue.Count, player.GetRune(4)!.GetEquipList().Count));
    }

    [Fact]
    public void A_weapon_page_loses_what_the_player_no_longer_has()
    {
        using var player = WithWeapons(
            new WeaponGameData { id = 1, Rarity = 1 }, new WeaponGameData { id = 2, Rarity = 1, Flag = WeaponGameData.FLAG_SHOSE }, new WeaponGameData { id = 3, Rarity = 1 });
        player.GetWeapon(1)!.Count = 5;
        player.GetWeapon(2)!.Count = 2;
        var page = new SingleEquipWeapon(1, Hero);
        page.EquipList.AddRange([1, 2, 1, 2, 1, 3, 99]);
        page.CheckEquippedList();
        Assert.Equal([1, 2, 1], page.EquipList);
        page.SlotLimit = 1;
        Assert.Equal([1], page.EquipList);
    }

    [Fact]
    public void The_automatic_page_has_shoes_suggestions_defence_and_the_best_of_the_rest()
    {
        using var player = WithWeapons(
            new WeaponGameData { id = 1, Rarity = 1, vAttackDamage = 5, Price = 10 }, new WeaponGameData { id = 2, Rarity = 1, vAttackDamage = 5, Price = 20 },
            new WeaponGameData { id = 3, Rarity = 2, vHp = 5, Price = 10 }, new WeaponGameData { id = 4, Rarity = 1, vMagicDamage = 5, Price = 99 },
            new WeaponGameData { id = 5, Rarity = 1, vSpeed = 1, Flag = WeaponGameData.FLAG_SHOSE }, new WeaponGameData { id = 6, Rarity = 3, vAttackDamage = 1, vMagicDamage = 1 });
        HeroDataPacket.Fill(new HeroGameData { id = Hero, EquipCase = [1, 0, 0] });
        AutoWeaponDataPacket.Fill(new AutoWeaponGameData { id = 1, Equip = [6, 0, 0, 0, 0], AtkParameters = [3, 9, 1], DefParameters = [1] });
        player.Weapons.ForEach(static weapon => weapon.Count = 3);
        var page = new SingleEquipWeapon(1, Hero) { SlotLimit = 7 };
        Assert.True(page.AutoEquip(0));
        // Magic isn't wanted, but a suggestion counts all the same; of equals the dearer one comes first.
        Assert.Equal([1, 2, 2, 3, 3, 5, 6], page.EquipList.Order());
        page.SlotLimit = 1;
        page.AutoEquip(0);
        Assert.Equal([5], page.EquipList);
    }

    [Theory]
    [InlineData("500", 500)]
    [InlineData(">500", 500, 700)]
    [InlineData("<500", 300, 500)]
    [InlineData("300~500", 300, 500)]
    [InlineData("abc~")]
    [InlineData("~500")]
    [InlineData("Odd 700", 700)]
    public void Weapons_are_found_by_name_and_price(string search, params int[] found)
    {
        using var player = WithWeapons(
            new WeaponGameData { id = 1, Name = "Odd spoon", Price = 300 }, new WeaponGameData { id = 2, Name = "Odd fork", Price = 500 },
            new WeaponGameData { id = 3, Name = "Odd knife", Price = 700 });
        Assert.Equal(found, player.Weapons.Where(weapon => weapon.IsMatch(search.Split(' '))).Select(static weapon => weapon.Price));
    }

    [Fact]
    public void A_share_has_its_sign_behind_the_number()
    {
        using var player = new TestPlayer();
        UiStringDataPacket.Fill(
            new UiStringGameData { ui = 1002, no = 1, text = "+{0}" }, new UiStringGameData { ui = 1002, no = 5, text = "Life {0}" },
            new UiStringGameData { ui = 1002, no = 21, text = "Reflection {0}%" });
        WeaponDataPacket.Fill(new WeaponGameData { id = 1, Rarity = 1, vHp = 40, vAttackReflect = 10 });
        player.MakeRecords();
        Assert.Equal("Life +40\nReflection +10%", player.GetWeapon(1)!.AbilityText);
    }

    private static TestPlayer WithWeapons(params WeaponGameData[] rows)
    {
        var player = new TestPlayer();
        WeaponDataPacket.Fill(rows);
        player.MakeRecords();
        return player;
    }
}
