using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Skills;
using Xunit;

namespace Runemarch.Tests.Client.Ai;

public class GreedyTests
{
    private const int Minion = TARGET_TYPE.MINION, Hero = TARGET_TYPE.HERO, Tower = TARGET_TYPE.TOWER;

    private static CharObject Place(CastField field, int kind, int mode, string cell, int team, int reach = 1, int speed = 2)
    {
        var row = field.Battle.Monster(kind);
        var strike = field.Skill(skill => (skill.UseRange, skill.MiniDistance, skill.Distance, skill.DamageLogic, skill.RealHurt, skill.Type)
            = (8, 1, reach, 1, 10, SkillGameData.FLAG_NORMALATTACK));
        (row.aimode, row.AttackSkill, row.Speed) = (mode, strike.id, speed);
        return field.Place(row, cell, team);
    }

    private static string Act(CastField field, CharObject unit)
    {
        unit.AI!.Reset();
        unit.AI.Reset();
        for (var i = 0; i < 10 && unit.Think(); i++)
            field.Battle.RunToEnd();
        return CastField.At(unit);
    }

    [Theory]
    // The unit stands on 2,2 and walks 2 cells; where it ends by its kind, with a tower on 2,7 and a hero on 5,3.
    [InlineData(5, "4,2 3,3 4,3")]
    [InlineData(4, "2,4")]
    [InlineData(7, "2,4")]
    [InlineData(99, "2,4")]
    [InlineData(6, "2,4")]
    public void Each_kind_has_its_own_goal(int mode, string ends)
    {
        using var field = new CastField("0,0");
        var unit = Place(field, Minion, mode, "2,2", 1);
        Place(field, Tower, 0, "2,7", 2);
        Place(field, Hero, 0, "5,3", 2);
        Assert.Contains(Act(field, unit), ends.Split(' '));
    }

    [Fact]
    public void A_minion_stays_in_its_lane_until_the_middle()
    {
        for (var x = 0; x < 6; x++)
        {
            using var field = new CastField("0,0");
            var unit = Place(field, Minion, 4, $"{x},1", 1);
            Place(field, Tower, 0, "2,7", 2);
            Assert.Equal($"{x},3", Act(field, unit));
        }
    }

    [Theory]
    // A minion beside it, a hero 3 steps away: who is struck first?
    [InlineData(4, Minion, false)]
    [InlineData(4, Tower, true)]
    [InlineData(5, Minion, true)]
    [InlineData(6, Minion, true)]
    public void Heroes_are_struck_first_or_last(int mode, int kind, bool heroFirst)
    {
        using var field = new CastField("0,0");
        var unit = Place(field, kind, mode, "2,2", 1, 3, 0);
        var (hero, minion) = (Place(field, Hero, 0, "2,5", 2), Place(field, Minion, 0, "2,3", 2));
        Act(field, unit);
        Assert.Equal((heroFirst ? 10 : 0, heroFirst ? 0 : 10), (CastField.Lost(hero), CastField.Lost(minion)));
    }

    [Fact]
    public void It_stops_where_it_can_strike_and_then_strikes()
    {
        using var field = new CastField("0,0");
        var unit = Place(field, Minion, 5, "2,0", 1, 2, 5);
        var hero = Place(field, Hero, 0, "2,6", 2);
        Assert.Equal("2,4", Act(field, unit));
        Assert.Equal(10, CastField.Lost(hero));
    }

    [Fact]
    public void New_units_wait_two_turns_but_kind_7_acts_at_once()
    {
        using var field = new CastField("0,0");
        Place(field, Hero, 0, "2,6", 2);
        Assert.False(Place(field, Minion, 5, "2,1", 1).Think());
        Assert.True(Place(field, Minion, 7, "3,1", 1).Think());
    }
}
