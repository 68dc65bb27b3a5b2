using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Data;

public class LoadoutTests
{
    private const int Hero = 7;

    /// <summary>But for one copy of weapon 5 and one of rune 4, which were broken since.</summary>
    [Fact]
    public void A_loadout_survives_every_order_in_which_a_login_brings_its_parts()
    {
        byte[] stored;
        using (var before = NewPlayer())
            stored = StoredLoadout(before);
        foreach (var order in Permutations(["heroes", "features", "weapons", "runes", "skills", "loadouts"]))
        {
            using var player = NewPlayer();
            // What this device remembers is older than what the server has.
            ClientPrefs.SetHeroEquipInfo(Hero, [2], 1);

            foreach (var part in order)
                Arrive(player, part, stored);

            var hero = player.GetHero(Hero)!;
            var text = string.Join(" ", order);
            Assert.True(hero.GetWeaponPage(1)!.EquipList is [5, 6], text);
            Assert.True(string.Join(' ', hero.GetRunePage(1)!.equipRuneID) == "3 3 3 3 0 4 4 4 0 0 0 0 0", text);
            Assert.True((hero.UseWeaponPage, hero.UseRunePage, hero.UseSkinIndex, hero.GetSummonSkill(1)) == (1, 1, 1, 22), text);
            Assert.True(player.Uploads is [Hero + 256], text);
        }
    }

    [Fact]
    public void A_hero_without_a_loadout_gets_one_when_everything_is_there()
    {
        using var player = NewPlayer();
        foreach (var part in new[] { "loadouts", "heroes", "weapons", "runes", "skills" })
            Arrive(player, part, null);
        Assert.Empty(player.Uploads);

        Arrive(player, "features", null);
        Assert.Equal([Hero + 256], player.Uploads);
        Assert.Equal((9, 15), (player.GetHero(Hero)!.GetSummonSkill(0), player.GetHero(Hero)!.GetSummonSkill(1)));
    }

    [Fact]
    public void A_damaged_loadout_costs_its_own_hero_only()
    {
        using var player = NewPlayer();
        TestPlayer.OpenFeatures(Enumerable.Range(1, 13));
        var whole = StoredLoadout(player);
        var hero = player.GetHero(Hero)!;
        // Inside a text, a list, a number, and just before the end.
        var cuts = new[] { 1, 3, 11, 30, 60, whole.Length - 1 };
        foreach (var length in cuts)
        {
            SyncValueSystem.SetHeroEquip(Hero, whole, length);
            hero.Load(true);
        }
        Assert.Equal(cuts.Length, player.Lines.Count(static line => line.Contains("damaged")));

        // Numbers from outside that name no page and no skin.
        whole[^3] = whole[^2] = whole[^1] = 200;
        SyncValueSystem.SetHeroEquip(Hero, whole, whole.Length);
        hero.Load(true);
        Assert.Equal((0, 0, 0), (hero.UseWeaponPage, hero.UseRunePage, hero.UseSkinIndex));
        Assert.Equal([5, 5, 6], hero.GetWeaponPage(1)!.EquipList);
    }

    private static TestPlayer NewPlayer()
    {
        var player = new TestPlayer();
        HeroDataPacket.Fill(new HeroGameData { id = Hero, EquipCase = [1, 0, 0] });
        SkinDataPacket.Fill(
            new SkinGameData { id = 70, HeroID = Hero, IndexInHero = 0 }, new SkinGameData { id = 71, HeroID = Hero, IndexInHero = 1 });
        WeaponDataPacket.Fill(new WeaponGameData { id = 5, Rarity = 1 }, new WeaponGameData { id = 6, Rarity = 1 });
        RunesDataPacket.Fill(
            new RunesGameData { id = 3, Rarity = 1, Cost = 2, vHp = 5 }, new RunesGameData { id = 4, Rarity = 1, Cost = 2, vAttackDamage = 5 });
        player.MakeRecords();
        return player;
    }

    private static byte[] StoredLoadout(TestPlayer player)
    {
        TestPlayer.OpenFeatures(Enumerable.Range(1, 13));
        Arrive(player, "heroes", null);
        var hero = player.GetHero(Hero)!;
        hero.SetSummonSkill(1, 22);
        hero.GetWeaponPage(1)!.EquipList.AddRange([5, 5, 6]);
        for (var slot = 0; slot < 8; slot++)
            hero.SetEquipRune(1, slot < 4 ? 3 : 4, slot);
        hero.UseWeaponPage = hero.UseRunePage = hero.UseSkinIndex = 1;
        hero.Save();
        return SyncValueSystem.GetHeroEquip(Hero)!;
    }

    private static void Arrive(TestPlayer player, string part, byte[]? stored)
    {
        var profile = PlayerGlobal.Instance;
        switch (part)
        {
            case "heroes":
                var hero = player.GetHero(Hero)!;
                hero.isBought = true;
                hero.SetWeaponPageCount(2);
                hero.RunePageCount = 2;
                hero.Load(false);
                profile.TouchServerModule(eServerModule.Hero);
                player.AutoEquip();
                break;
            case "features":
                TestPlayer.OpenFeatures(Enumerable.Range(1, 13));
                break;
            case "loadouts":
                if (stored is not null)
                    ClientPrefs.SetHeroEquipInfo(Hero, stored, stored.Length);
                SingleHero.OnSynchronised(stored is null ? [] : [Hero]);
                break;
            default:
                if (part == "weapons")
                    player.Weapons.ForEach(static weapon => weapon.Count = 1);
                else if (part == "runes")
                    player.Runes.ForEach(static rune => rune.Count = rune.ID == 3 ? 4 : 3);
                profile.TouchServerModule(part switch
                {
                    "weapons" => eServerModule.Weapon,
                    "runes" => eServerModule.Rune,
                    _ => eServerModule.Skill,
                });
                player.AutoEquip();
                break;
        }
    }

    private static IEnumerable<string[]> Permutations(string[] parts) => parts.Length <= 1
        ? [parts]
        : parts.SelectMany(first => Permutations([.. parts.Where(part => part != first)]).Select(rest => new[] { first }.Concat(rest).ToArray()));
}
