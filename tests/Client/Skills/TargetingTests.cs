using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

public class TargetingTests
{
    private const int Space = 1;

    [Theory]
    // Range code, distances, side of the caster, and the cells that can be aimed at. Slot 2 was last used at 4,4 from 1,1.
    [InlineData(-3, 0, 0, 1, "2,2")]
    [InlineData(-3, 0, 0, 2, "2,2 3,2 2,3 3,3")]
    [InlineData(2, 1, 1, 1, "1,2 3,2 2,1 2,3")]
    [InlineData(8, 0, 1, 1, "2,2 1,2 3,2 2,1 2,3")]
    [InlineData(2, 1, 1, 2, "1,2 1,3 4,2 4,3 2,1 3,1 2,4 3,4")]
    [InlineData(-4, 1, 15, 1, "0,7 5,7")]
    [InlineData(-12, 0, 2, 1, "4,4")]
    [InlineData(-13, 0, 2, 1, "1,1")]
    [InlineData(-12, 0, 0, 1, "2,2")]
    [InlineData(5, 1, 1, 1, "")]
    public void Every_range_code_names_its_cells(int code, int least, int most, int volume, string cells)
    {
        using var field = new CastField("2,2", volume);
        var row = field.Skill(row => (row.UseRange, row.MiniDistance, row.Distance) = (code, least, most));
        field.Learn(field.Skill(), 2);
        (field.Caster.GetOwnSkill(2)!.lastTargetPos, field.Caster.GetOwnSkill(2)!.lastCasterPos) = (new MapVector(4, 4), new MapVector(1, 1));
        foreach (var x in (int[])[0, 5])
            field.Battle.Battle.EventManager!.AddTagPosition(15, new MapVector(x, 7), 1);
        var range = field.Ask(row).GetAttackRange(field.Caster.chessPosition).Select(static node => node.position);
        Assert.Equal(cells.Split(' ', StringSplitOptions.RemoveEmptyEntries).Order(), range.Select(static cell => $"{cell.x},{cell.y}").Order());
    }

    [Theory]
    // Five enemies in the row 4, all in the area: cells, units hit, draws.
    [InlineData(0, 5, 0)]
    [InlineData(7, 5, 0)]
    [InlineData(2, 2, 3)]
    public void Chance_drops_units_above_the_largest_number(int most, int hit, int draws)
    {
        using var field = new CastField();
        var action = field.Ask(field.Skill(row => row.MaxAffectNum = most));
        for (var x = 0; x < 5; x++)
            field.Enemy($"{x},4");
        var area = Cells.Nodes("0,4=1 1,4=1 2,4=1 3,4=1 4,4=1 5,4=1");
        List<CharObject> found = [];
        Assert.Equal(draws, field.Battle.CountDraws(() => found = action.FindAffectTarget(area)));
        Assert.Equal(hit, found.Count);
        Assert.Equal(found.Select(CastField.At).Order(), area.Where(node => node.isSkillUseable).Select(node => Cells.Text([node])).Order());
    }

    [Fact]
    public void Cells_are_hit_nearest_first_and_equal_ones_are_drawn()
    {
        using var field = new CastField();
        var action = field.Ask(field.Skill(row => (row.FireRange, row.DamageDistance, row.DamageMiniDistance) = (2, 2, 0)));
        List<MapNode> area = [];
        // From the caster on 2,2: distances 0, then four times 1, then four times 2.
        Assert.Equal(6, field.Battle.CountDraws(() => area = action.FindAffectPos(new MapVector(2, 2))));
        Assert.Equal([0, 1, 1, 1, 1, 2, 2, 2, 2], area.Select(node => node.distance));
    }

    [Fact]
    public void A_large_unit_is_hit_once_and_marks_all_its_cells()
    {
        using var field = new CastField();
        var giant = field.Giant("2,4");
        var area = Cells.Nodes("2,4=1 3,4=1 4,4=1");
        Assert.Equal([giant], field.Ask(field.Skill()).FindAffectTarget(area));
        Assert.Equal([true, true, false], area.Select(node => node.isSkillUseable));
    }

    [Theory]
    // From the caster on 2,2 the first hit is on 2,3. Straight on comes before aside, and it stops where nobody stands.
    [InlineData(3, "2,4 3,4", "2,3 2,4 3,4")]
    [InlineData(2, "2,4 3,4", "2,3 2,4")]
    [InlineData(9, "2,5 4,3", "2,3")]
    [InlineData(9, "2,4 2,5 2,6", "2,3 2,4 2,5 2,6")]
    public void A_chain_jumps_on_from_unit_to_unit(int most, string others, string expected)
    {
        using var field = new CastField();
        field.Enemy("2,3");
        foreach (var other in others.Split(' '))
            field.Enemy(other);
        var action = field.Ask(field.Skill(row => (row.Type, row.MaxAffectNum) = (SkillGameData.FLAG_CHAIN, most)));
        var area = Cells.Nodes("2,3=1");
        Assert.Equal(expected.Split(' ').Order(), action.FindAffectTarget(area).Select(CastField.At).Order());
        Assert.Equal(expected.Split(' ').Length, area.Count(node => node.isSkillUseable));
    }

    [Theory]
    // Free cells for a skill that aims at the ground: 3,3 holds a friend that it can't use, 4,4 an enemy nobody sees.
    [InlineData("1,1", true)]
    [InlineData("3,3", false)]
    [InlineData("4,4", true)]
    public void The_ground_can_be_aimed_at_where_nobody_is_seen(string cell, bool free)
    {
        using var field = new CastField();
        field.Friend("3,3");
        field.Place(field.Battle.Monster(TARGET_TYPE.MINION, flag: MonsterGameData.FLAG_INVISIBLE), "4,4", 2);
        var action = field.Ask(field.Skill(row => (row.Target, row.AffectTarget) = (Space, Space)));
        Assert.Equal(free, action.IsCastPosition(Cells.Parse(cell)));
    }

    [Fact]
    public void A_skill_for_cells_leaves_out_taken_ones_and_draws_among_the_rest()
    {
        using var field = new CastField();
        field.Enemy("1,4");
        var action = field.Ask(field.Skill(row => (row.Target, row.AffectTarget, row.MaxAffectNum) = (Space, Space, 2)));
        var area = Cells.Nodes("0,4=1 1,4=1 2,4=1 3,4=1 4,4=1");
        Assert.Equal(2, field.Battle.CountDraws(() => Assert.Empty(action.FindAffectTarget(area))));
        Assert.Equal(2, area.Count(node => node.isSkillUseable));
        Assert.False(area[1].isSkillUseable);
    }

    [Theory]
    [InlineData(0, 1, 4, true)]
    [InlineData(1, 50, 0, false)]
    [InlineData(1, 49, 0, true)]
    [InlineData(2, 49, 0, true)]
    [InlineData(2, 48, 0, false)]
    public void Some_skills_look_at_the_life_that_is_left(int condition, int first, int second, bool hit)
    {
        using var field = new CastField();
        var enemy = field.Enemy("2,3");
        enemy.hpBase = 499;
        var action = field.Ask(field.Skill(row => (row.AffectCondition, row.AffectArg1, row.AffectArg2) = (condition, first, second)));
        Assert.Equal(hit, action.IsAffectTarget(enemy));
    }

    [Fact]
    public void A_borrowed_range_is_followed_to_its_end_and_never_in_a_circle()
    {
        using var field = new CastField();
        var wide = field.Skill(row => (row.FireRange, row.DamageDistance) = (4, 1));
        var row = field.Skill(row => row.RefFireRange = wide.id);
        Assert.Equal(9, field.Ask(row).GetSkillFireRange(new MapVector(0, 0), new MapVector(3, 3)).Count);
        Assert.Same(wide, SkillSimulation.FindRefSkillData(row));
        wide.RefFireRange = row.id;
        Assert.Same(wide, SkillSimulation.FindRefSkillData(row));
        Assert.Equal(9, field.Ask(row).GetSkillFireRange(new MapVector(0, 0), new MapVector(3, 3)).Count);
    }
}
