using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Skills;
using Xunit;

namespace Runemarch.Tests.Client.Ai;

public class RuleTreeTests
{
    private const int Corin = 602, Wren = 604, ClumsyWren = 654, CraftyWren = 684;

    private static void Rules(string rows)
    {
        // "group type value:parm flag weight"
        NodeaiDataPacket.Fill(rows.Split('/').Select(static text =>
        {
            var parts = text.Trim().Split(' ');
            var keys = parts[2].Split(':');
            return new NodeaiGameData
            {
                group = int.Parse(parts[0]),
                type = int.Parse(parts[1]),
                if_value = int.Parse(keys[0]),
                if_parm = keys.Length > 1 ? int.Parse(keys[1]) : 0,
                flag = int.Parse(parts[3]),
                imp = int.Parse(parts[4]),
                turn_e = 9999,
            };
        }));
    }

    private static CharObject Place(FirstSet set, int id, string cell, int mode, params int[] rules)
    {
        FirstSet.Change(id, row => (row.aimode, row.SimAI) = (mode, [.. rules, .. new int[5 - rules.Length]]));
        return set.Place(id, cell, 1);
    }

    private static int Act(FirstSet set, CharObject unit, int most = 30)
    {
        var acts = 0;
        for (; acts < most && unit.Think(); acts++)
            set.Run();
        return acts;
    }

    public static TheoryData<int> Beginners()
    {
        using var set = new FirstSet();
        const int firstSet = 21, lastSet = 29;
        return [.. MonsterDataPacket.Instance.DataList
            .Where(static row => row.SimAI is [>= firstSet and <= lastSet, ..] && row.Skill.Any(static id => id > 0)).Select(static row => row.id)];
    }

    [Theory]
    [MemberData(nameof(Beginners))]
    public void A_beginner_has_a_skill_for_the_wounded_hero_before_it(int id)
    {
        using var set = new FirstSet();
        const int someMana = 6;
        var unit = set.Place(id, "2,2", 1);
        var foe = set.Place(Corin, "2,3", 2);
        foe.hpBase /= 2;
        unit.SetMana(someMana);
        unit.isAIControl = true;
        var casts = 0;
        unit.onUseSkill += _ => casts++;
        Act(set, unit);
        Assert.NotEqual(0, casts);
    }

    /// <summary>Both skills take her to where the first foe falls.</summary>
    [Theory]
    [InlineData(Wren)]
    [InlineData(ClumsyWren)]
    [InlineData(CraftyWren)]
    public void Wren_does_not_cut_down_a_minion_to_stand_under_its_towers(int wren)
    {
        using var set = new FirstSet();
        const int tower = 2101;
        set.Place(tower, "1,7", 2);
        set.Place(tower, "3,7", 2);
        var unit = set.Place(wren, "2,3", 1);
        var minion = set.Foe("2,5");
        unit.isAIControl = true;
        unit.isActionMoved = true;
        Act(set, unit);
        Assert.Equal("2,3", CastField.At(unit));
        Assert.False(minion.isDead);
    }

    [Fact]
    public void It_goes_where_it_can_strike_best_and_strikes()
    {
        using var set = new FirstSet();
        Rules("1 0 0 2 100 / 1 200 4 18 100 / 1 204 4 0 100 / 1 202 4 0 1");
        var unit = Place(set, Wren, "2,2", 9, 1);
        var (minion, hero) = (set.Foe("2,3"), set.Place(Corin, "5,4", 2));
        Assert.Equal(2, Act(set, unit));
        Assert.True(hero.hpBase < hero.maxHp);
        Assert.Equal(minion.maxHp, minion.hpBase);
    }

    [Fact]
    public void A_skill_of_two_steps_finds_a_target_for_the_second()
    {
        using var set = new FirstSet();
        // Swallow whoever stands there; the second step counts by its own damage, whatever cell is free.
        Rules("1 0 0 2 100 / 1 200 2 18 100 / 1 221 2 0 100");
        var gorm = Place(set, 607, "2,2", 9, 1);
        var foe = set.Place(Corin, "2,3", 2);
        gorm.isActionMoved = true;
        Assert.True(Act(set, gorm) >= 1);
        Assert.NotEqual("2,3", CastField.At(foe));
        Assert.True(foe.hpBase < foe.maxHp);
    }

    [Fact]
    public void It_buys_what_it_wants_once_and_speaks_once_a_turn()
    {
        using var set = new FirstSet();
        Rules("1 100 101:0 0 50 / 1 100 103:0 0 80 / 1 103 101:0 0 0 / 1 300 3 2 90 / 1 310 3 0 100");
        var unit = Place(set, Corin, "2,2", 9, 1);
        unit.Money = 5000;
        unit.isActionMoved = true;
        var acts = Act(set, unit);
        Assert.Equal(3, acts);
        Assert.Equal([101, 103], unit.BuyWeaponList.Order());
        unit.AI!.Reset();
        Assert.Equal(1, Act(set, unit));
    }

    [Fact]
    public void A_weapon_that_two_rows_want_has_its_rules_once()
    {
        double Want(string rows)
        {
            using var set = new FirstSet();
            Rules(rows + " / 1 104 101:0 0 75");
            set.Place(Corin, "5,5", 2);
            return new AITable(AIRuleSet.Load(1), 1, Place(set, Wren, "2,2", 9, 1)).GetMostWantWeapon(0)!.GetNormalValue(1);
        }
        Assert.Equal(0.75, Want("1 100 101:0 2 100"), 5);
        Assert.Equal(0.75, Want("1 100 101:0 2 100 / 1 100 101:0 2 100"), 5);
    }

    [Fact]
    public void Short_cuts_change_no_score_and_no_draw_whatever_the_rules()
    {
        int[] heroes = [602, 603, 604, 607, 609];
        for (var seed = 0; seed < 300; seed++)
        {
            var (plain, quick) = (Weigh(true), Weigh(false));
            Assert.True(plain.Count == quick.Count && plain.Zip(quick).All(static pair => Math.Abs(pair.First - pair.Second) < 1e-6), $"seed {seed}");

            List<double> Weigh(bool isPlain)
            {
                var chance = new Random(seed);
                using var set = new FirstSet(seed);
                Rules(DrawRules(chance));
                var unit = Place(set, heroes[seed % heroes.Length], "2,2", 9, 1);
                set.Foe($"{chance.Next(6)},3");
                set.Place(Corin, $"{chance.Next(6)},{chance.Next(4, 8)}", 2);
                var root = new AINode(1);
                new AITable(root.Rules, 1, unit, isPlain).AddMove(root, 0);
                return [.. root.AISubNode.Select(static step => step.GetNormalValue(1)), SceneBattle.Instance.RandNum.Next()];
            }
        }
    }

    private static string DrawRules(Random chance)
    {
        int[] flags = [0, 2, 8, 16, 18, 26];
        int[] slotRules = [202, 204, 204, 205, 209, 217, 220, 221, 236, 237];
        var rows = new List<string> { $"1 0 0 {flags[chance.Next(flags.Length)]} 100", $"1 {chance.Next(1, 7)} 0 0 {chance.Next(-50, 50)}" };
        for (var slot = 1; slot <= 4; slot++)
        {
            if (chance.Next(4) > 0)
                rows.Add($"1 200 {slot} {flags[chance.Next(flags.Length)]} {chance.Next(-100, 100)}");
            for (var left = chance.Next(3); left > 0; left--)
                rows.Add($"1 {slotRules[chance.Next(slotRules.Length)]} {slot} {flags[chance.Next(3)]} {chance.Next(-100, 100)}");
        }
        return string.Join('/', rows);
    }

    [Fact]
    public void Kind_10_strikes_from_its_place_only_once_it_has_moved()
    {
        using var set = new FirstSet();
        Rules("1 0 0 2 100 / 1 200 4 18 100 / 1 204 4 0 100");
        var unit = Place(set, Wren, "2,2", 10, 1);
        var hero = set.Place(Corin, "2,5", 2);
        Assert.False(unit.Think());
        unit.AI!.Reset();
        unit.AI.Reset();
        Act(set, unit);
        Assert.True(hero.hpBase < hero.maxHp);
    }

    [Fact]
    public void Triggers_change_the_rules_and_never_go_in_circles()
    {
        using var set = new FirstSet();
        Rules("1 0 0 2 100 / 1 3 0 0 100 / 2 0 0 2 100 / 2 3 0 0 -100");
        AIStateDataPacket.Fill(
            // Strong: chase. Below half its life: the second group, which runs away. The third row points back for ever.
            new AIStateGameData { group = 7, trigType = 1, trigValue1 = 50, trigValue2 = 100, actionValue = 1 },
            new AIStateGameData { group = 7, trigType = 1, trigValue2 = 49, changeType = 1, changeValue = 1 },
            new AIStateGameData { group = 7, smallGroupId = 1, trigType = 1, trigValue2 = 30, changeType = 1, changeValue = 0 },
            new AIStateGameData { group = 7, smallGroupId = 1, actionValue = 2 });
        var unit = Place(set, Wren, "2,3", 11, 7);
        var hero = set.Place(Corin, "2,7", 2);
        Act(set, unit, 1);
        Assert.Equal(1, unit.AI!.AIID);
        Assert.True(unit.GetFinalDistance(hero) < 4);

        unit.hpBase = unit.maxHp * 4 / 10;
        unit.isActionMoved = false;
        unit.AI.Reset();
        Act(set, unit, 1);
        Assert.Equal(2, unit.AI.AIID);

        unit.hpBase = unit.maxHp / 10;
        unit.AI.Reset();
        unit.Think();
        Assert.Equal(2, unit.AI.AIID);
    }

    [Theory]
    // Which of a row's sets a new unit can get, by its kind.
    [InlineData(9, "1 2 3 0 0", "1 2")]
    [InlineData(9, "1 0 0 0 0", "1")]
    [InlineData(10, "1 0 3 0 0", "1 3")]
    public void A_new_unit_draws_its_rules(int mode, string sets, string expected)
    {
        using var set = new FirstSet();
        var seen = new SortedSet<int>();
        for (var i = 0; i < 60; i++)
        {
            var unit = Place(set, Corin, "2,2", mode, [.. sets.Split(' ').Select(int.Parse)]);
            seen.Add(unit.AI!.AIID);
            unit.SetRemoveTime(0);
            set.Step();
        }
        Assert.Equal(expected, string.Join(' ', seen));
    }
}
