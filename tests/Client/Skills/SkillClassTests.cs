using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>Classes with rules of their own about where they can be aimed, whom they hit and when.</summary>
public class SkillClassTests
{
    [Theory]
    // Units needed for a line, the aimed cell, who stands where, and who is hit.
    [InlineData(3, "2,2", "1,2 2,2 3,2 5,2", "1,2 2,2 3,2")]
    [InlineData(3, "4,4", "0,4 1,4 3,4 4,4 5,4", "3,4 4,4 5,4")]
    [InlineData(3, "1,4", "0,4 1,4 3,4 4,4 5,4", "")]
    [InlineData(1, "1,4", "0,4 1,4 3,4 1,5 1,7", "0,4 1,4 1,5")]
    [InlineData(2, "3,5", "3,5 3,6 4,4", "3,5 3,6")]
    [InlineData(2, "3,5", "2,5 4,5", "")]
    public void Some_hit_only_unbroken_lines(int needed, string aim, string units, string hit)
    {
        using var field = new CastField("0,0");
        var row = field.Skill(row => (row.SkillLogic, row.SkillParam1, row.DamageLogic, row.RealHurt) = (10001, needed, 1, 10));
        var all = units.Split(' ').Select(field.Enemy).ToList();
        field.Cast(row, aim);
        Assert.Equal(hit, string.Join(' ', all.FindAll(static unit => CastField.Lost(unit) > 0).Select(CastField.At)));
    }

    [Theory]
    // The caster stands on 2,2: who stands where, and which of them it can slip past.
    [InlineData("2,3 3,3", "2,3 3,3")]
    [InlineData("2,3 2,4", "")]
    [InlineData("3,3 4,4 1,2", "1,2")]
    public void Some_need_a_free_cell_behind_the_target(string units, string open)
    {
        using var field = new CastField();
        foreach (var unit in units.Split(' '))
            field.Enemy(unit);
        var row = field.Skill(static row => (row.SkillLogic, row.UseRange, row.MiniDistance, row.Distance) = (1911, 4, 1, 1));
        var range = field.Ask(row).GetCastRange(field.Caster.chessPosition, false);
        Assert.Equal(open, string.Join(' ', range.Select(static node => Cells.Text([node])).Order()));
    }

    [Theory]
    // Seconds until the hit, the animation, and the battle frames of 1/16 s that pass before it.
    [InlineData(0f, 6, 5)]
    [InlineData(0.6f, 6, 10)]
    [InlineData(0.6f, 0, 10)]
    public void A_hit_waits_for_its_moment(float hitTime, int animation, int frames) =>
        Assert.Equal(frames, CastTime(hitTime, animation) - CastTime(0, 0));

    private static int CastTime(float hitTime, int animation)
    {
        using var field = new CastField();
        field.Enemy("2,3");
        return field.Cast(field.Skill(row => (row.DamageLogic, row.RealHurt, row.HitTime, row.Action) = (1, 10, hitTime, animation)), "2,3");
    }

    [Fact]
    public void A_tenth_of_the_lost_life_comes_on_top()
    {
        using var field = new CastField();
        var (hurt, whole) = (field.Enemy("2,3"), field.Enemy("3,3"));
        hurt.hpBase = 455;
        field.Cast(field.Skill(static row => (row.SkillLogic, row.RealHurt, row.FireRange, row.DamageDistance) = (631, 10, 4, 1)), "2,3");
        Assert.Equal((455 - 64, 1000 - 10), (hurt.hpBase, whole.hpBase));
    }
}
