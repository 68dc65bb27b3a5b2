using Runemarch.Client.Data;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Data;

public class TableTests
{
    [Fact]
    public void A_price_repeats_or_ends_from_where_it_says_so()
    {
        using var world = new World().Enter();
        UseNumDataPacket.Fill(Enumerable.Range(0, UseNumGameData.MAX_USE_NUM).Select(static use =>
        {
            var row = new UseNumGameData { id = use };
            (row.value[2], row.value[4]) = use switch { 0 => (100, 50), 1 => (200, -2), 2 => (-1, 0), 3 => (500, 0), _ => (0, 0) };
            return row;
        }));
        int Price(int column, int use) => GameData.GetUseNumValue(column, use);

        Assert.Equal([100, 100, 200, 200, 200, 200], new[] { -5, 0, 1, 2, 3, 80 }.Select(use => Price(2, use)));
        Assert.Equal([50, UseNumGameData.ERROR_GOLD_USE_NUM], new[] { 0, 1 }.Select(use => Price(4, use)));
        Assert.Equal(UseNumGameData.ERROR_GOLD_USE_NUM, Price(58, 0));
    }

    [Fact]
    public void A_skill_takes_what_it_leaves_out_from_an_earlier_one()
    {
        using var world = new World().Enter();
        SkillDataPacket.Fill(
            new SkillGameData { id = 10, Name = "Strike", ColdDown = 5, Target = 3, Buff = [7], HitTime = 0.5f },
            new SkillGameData { id = 11, refID = 10, ColdDown = 2 },
            new SkillGameData { id = 12, refID = 11, AffectTarget = 8 });
        var last = GameData.Instance.GetSkillData(12)!;
        Assert.Equal(("Strike", 2, 3, 8, 0.5f), (last.Name, last.ColdDown, last.Target, last.AffectTarget, last.HitTime));
        Assert.Equal([7], last.Buff);
        Assert.Equal(3, GameData.Instance.GetSkillData(11)!.AffectTarget);
    }

    [Fact]
    public void Included_scripts_stand_in_their_place_and_a_circle_ends()
    {
        using var world = new World().Enter();
        MapEventGameData Line(int group, int type, int difficulty = 0, int arg = 0) =>
            new() { group_id = group, event_type = type, difficulty = difficulty, event_arg = [arg, 0, 0] };
        var table = MapEventDataPacket.Fill(
            Line(3, 1), Line(3, 99, arg: 7), Line(3, 2), Line(7, 4, difficulty: 1), Line(7, 5, difficulty: 2), Line(7, 99, arg: 3));
        Assert.Equal([1, 4, 2], table.GetMapEvent(3, 1).Select(static line => line.event_type));
        Assert.Equal([1, 5, 2], table.GetMapEvent(3, 2).Select(static line => line.event_type));
        Assert.Empty(table.GetMapEvent(8, 1));
    }

    [Fact]
    public void Of_two_rows_with_one_key_the_rules_say_which_counts()
    {
        using var world = new World().Enter();
        var skins = SkinDataPacket.Fill(
            new SkinGameData { id = 1, HeroID = 5 }, new SkinGameData { id = 2, HeroID = 5 }, new SkinGameData { id = 3, HeroID = -1 },
            new SkinGameData { id = 1201, HeroID = 8, IndexInHero = 2 });
        Assert.Equal([1, 1201, null, null], new[] { 0, -1201, 10, 1 }.Select(index => skins.GetHeroSkin(5, index)?.id));
        Assert.Equal([3], skins.GetOtherSkin().Select(static skin => skin.id));

        IconDefineDataPacket.Fill(
            new IconDefineGameData { icon = 3, no = 9, sprite = "first" }, new IconDefineGameData { icon = 3, no = 9, sprite = "second" });
        Assert.Equal("first", GameData.Instance.GetIconDefine(3, 9)!.sprite);

        BuffDataPacket.Fill(new BuffGameData { id = 4, Icon = 1 }, new BuffGameData { id = 4, Icon = 2 });
        Assert.Equal(2, GameData.Instance.GetBuffData(4)!.Icon);
    }

    [Theory]
    [InlineData(3, "A", "B", "B before A")]
    [InlineData(2, "A", "B", "{3} stays")]
    [InlineData(1, "A", "B", "")]
    [InlineData(0, "A", "B", "")]
    [InlineData(9, "A", "B", "")]
    public void A_screen_text_is_filled_in_or_empty(int number, string first, string second, string expected)
    {
        using var world = new World().Enter();
        UiStringDataPacket.Fill(
            new UiStringGameData { ui = 12, no = 3, text = "{1} before {0}" }, new UiStringGameData { ui = 12, no = 2, text = "{3} stays" });
        Assert.Equal(expected, GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, number, first, second));
    }

    [Theory]
    [InlineData("x ab!", 3)]
    [InlineData("xab", -1)]
    [InlineData("xcdx", 2)]
    [InlineData("ab0cd", 3)]
    public void Banned_words_count_whole_or_anywhere(string text, int expected)
    {
        using var world = new World().Enter();
        StrFilterDataPacket.Fill(
            new StrFilterGameData { text = "ab", type = 3, flag = StrFilterGameData.FILTER_FLAG_COMPLETE }, new StrFilterGameData { text = "cd", type = 2 });
        Assert.Equal(expected, GameData.CheckStrFilterType(text));
    }

    [Fact]
    public void Computer_opponents_are_all_different_and_the_same_for_a_seed()
    {
        using var world = new World().Enter();
        AIPlayerDataPacket.Fill(new AIPlayerGameData { id = 1, AI = [10, 20, 30, 20, 0, 99] });
        var picks = GameData.Instance.GetAIs(1, 3, 77)!;
        Assert.Equal([10, 20, 30], picks.Order());
        Assert.Equal(picks, GameData.Instance.GetAIs(1, 3, 77));
        // More than there are: the pool, not an endless search.
        Assert.Equal(3, GameData.Instance.GetAIs(1, 8, 77)!.Length);
        Assert.Null(GameData.Instance.GetAIs(2, 1, 0));
    }

    [Fact]
    public void A_description_gets_the_numbers_of_the_skill_it_leans_on()
    {
        using var world = new World().Enter();
        SkillDataPacket.Fill(
            new SkillGameData { id = 1, Description = "{0}, {1} and {2}", RefFireRange = 2 },
            new SkillGameData { id = 2, RefFireRange = 3 },
            new SkillGameData { id = 3, RealHurt = 40, VAttackDamage = 7, PAttackDamage = 15 },
            new SkillGameData { id = 4, RefFireRange = 5 }, new SkillGameData { id = 5, RefFireRange = 4 });
        Assert.Equal("40, (7) and (50)", GameData.Instance.GetSkillFormatDes(1, new Stats { physicalDamage = 333 }));
        Assert.Equal("40, (7) and ", GameData.Instance.GetSkillFormatDes(1, null));
        Assert.Empty(GameData.Instance.FindSkillAbilityStr(4, null));
    }

    [Fact]
    public void Tables_of_another_version_of_the_game_can_be_read()
    {
        var bytes = DesignRows.Write(typeof(OtherWeapon), [new OtherWeapon { id = 7, Gone = [0.5f], Price = "much", Buff = [3, -1], Name = "Spoon" }, new OtherWeapon { id = 8 }]);
        var rows = DesignRows.Read<WeaponGameData>(bytes);
        Assert.Equal([(7, "Spoon", 0), (8, "", 0)], rows.Select(static row => (row.id, row.Name, row.Price)));
        Assert.Equal([3, -1], rows[0].Buff);
        Assert.Empty(rows[1].Buff);
    }

    private sealed class OtherWeapon : DesignDataItem
    {
        public float[] Gone = [];
        public string Price = "";
        public int[] Buff = [];
        public string Name = "";
    }

    private sealed class Stats : IAbilityValues
    {
        public int trueDamage => 0;
        public int maxHp => 0;
        public int hpBase => 0;
        public int physicalDamage { get; init; }
        public int physicalResist => 0;
        public int physicalPenetration => 0;
        public int magicDamage => 0;
        public int magicResist => 0;
        public int magicPenetration => 0;
        public int attackReflect => 0;
        public int shield => 0;
    }
}
