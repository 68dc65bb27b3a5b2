using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Skills;
using Xunit;

namespace Runemarch.Tests.Client.Data;

/// <summary>Things that lie on the board do something for whoever steps onto them.</summary>
public class GroundTests
{
    private const int Corin = 602, Minion = 1113, Spring = 2116, Cordial = 2120;

    [Theory]
    [InlineData(Cordial, 1, 620, 0)]
    [InlineData(Cordial, 2, 620, 0)]
    [InlineData(Spring, 1, 650, 1)]
    [InlineData(Spring, 2, 500, 1)]
    public void Whoever_steps_onto_it_is_healed(int thing, int team, int life, int left)
    {
        using var set = new FirstSet();
        set.Place(thing, "2,3", 1);
        var hero = set.Place(Corin, "2,2", team);
        hero.hpBase = 500;
        hero.SetPos(new MapVector(2, 3));
        set.Run();
        set.Step();
        Assert.Equal(life, hero.hpBase);
        Assert.Equal(left, FirstSet.Board.CharList.Count(unit => unit.dataID == thing));
    }

    [Fact]
    public void A_minion_that_steps_in_first_leaves_the_spring_to_its_hero()
    {
        using var set = new FirstSet();
        set.Place(Spring, "2,3", 1);
        set.Place(Minion, "4,3", 1).SetPos(new MapVector(3, 3));
        set.Run();
        set.Step();
        var hero = set.Place(Corin, "2,2", 1);
        hero.hpBase = 500;
        hero.SetPos(new MapVector(2, 3));
        set.Run();
        set.Step();
        Assert.Equal(650, hero.hpBase);
    }

    [Fact]
    public void A_cordial_isnt_drunk_by_the_next_one()
    {
        using var set = new FirstSet();
        set.Place(Cordial, "2,3", 1);
        set.Place(Cordial, "3,3", 1).SetPos(new MapVector(2, 3));
        set.Run();
        set.Step();
        Assert.Equal(2, FirstSet.Board.CharList.Count(static unit => unit.dataID == Cordial));
    }

    [Fact]
    public void Whoever_looks_at_a_foe_sees_it_and_not_what_lies_under_it()
    {
        using var set = new FirstSet();
        var things = MonsterDataPacket.Instance.DataList.Where(static row => (row.flag & MonsterGameData.FLAG_NO_COLLIDER) != 0 && (row.flag & MonsterGameData.FLAG_INVISIBLE) == 0).ToList();
        Assert.NotEmpty(things);
        things.ForEach(thing => set.Place(thing.id, "2,3", 2));
        var foe = set.Place(Corin, "2,3", 2);
        SceneBattle.Instance.OnMapLongPress(foe.chessPosition);
        Assert.Same(foe, SceneBattle.Instance.CurrentEnemy);
    }
}
