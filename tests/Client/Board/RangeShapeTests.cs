using Runemarch.Client.Battle.Board;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class RangeShapeTests
{
    [Theory]
    // Base only: the caster's own cells, or the aimed one.
    [InlineData(1, "2,2", "2,2", 2, 0, 0, "2,2 3,2 2,3 3,3")]
    [InlineData(1, "4,2", "2,2", 2, 0, 0, "4,2")]
    // Lines, rays, corners: outside cells are left out and the rest keeps its order.
    [InlineData(2, "0,0", "0,0", 1, 2, 1, "1,0 0,1 2,0 0,2")]
    [InlineData(2, "2,2", "2,2", 2, 1, 1, "1,2 4,2 2,1 2,4 1,3 4,3 3,1 3,4")]
    [InlineData(3, "2,2", "2,2", 1, 1, 1, "1,2 3,2 2,1 2,3 1,1 1,3 3,1 3,3")]
    [InlineData(7, "2,2", "2,2", 1, 2, 2, "0,0 0,4 4,0 4,4")]
    // Rings by king's moves and by steps.
    [InlineData(4, "2,2", "2,2", 1, 1, 1, "1,1 3,3 1,3 3,1 1,2 3,2 2,3 2,1")]
    [InlineData(8, "2,2", "2,2", 1, 2, 2, "0,2 4,2 2,0 2,4 1,1 3,1 1,3 3,3")]
    // A disc without its corners; a large caster's own cells come twice.
    [InlineData(9, "2,3", "2,3", 1, 2, 1, "1,1 2,1 3,1 0,2 1,2 2,2 3,2 4,2 0,3 1,3 3,3 4,3 0,4 1,4 2,4 3,4 4,4 1,5 2,5 3,5")]
    [InlineData(9, "0,0", "0,0", 2, 1, 0, "0,0 1,0 0,1 1,1 1,0 0,1 1,1")]
    // Beams: straight ones are as wide as the caster.
    [InlineData(11, "2,3", "2,2", 1, 3, 0, "2,3 2,4 2,5")]
    [InlineData(11, "3,3", "2,2", 1, 3, 0, "3,3 4,4 5,5")]
    [InlineData(11, "2,4", "2,2", 2, 2, 0, "2,4 3,4 2,5 3,5")]
    // A fan widens by a cell on each side.
    [InlineData(5, "2,3", "2,2", 1, 1, 0, "2,3 1,4 2,4 3,4")]
    [InlineData(5, "4,3", "2,2", 2, 1, 0, "4,2 4,3 5,1 5,2 5,3 5,4")]
    // Walls stand across the direction.
    [InlineData(13, "2,3", "2,2", 1, 3, 0, "2,3 1,3 3,3")]
    [InlineData(13, "2,3", "2,2", 1, 5, 0, "2,3 1,3 3,3 0,3 4,3")]
    [InlineData(13, "2,4", "2,2", 2, 3, 0, "2,4 3,4 1,4 4,4")]
    // No direction, or the wrong one: what was there stays.
    [InlineData(13, "3,3", "2,2", 1, 3, 0, "3,3")]
    [InlineData(5, "2,2", "2,2", 1, 2, 1, "")]
    public void Shapes_come_in_their_exact_order(int shape, string aimed, string caster, int volume, int maxRange, int minRange, string expected)
    {
        using var battle = new TestBattle();
        Assert.Equal(expected, Cells.Text(battle.Board.FindAttackPosition(Cells.Parse(aimed), Cells.Parse(caster), volume, shape, maxRange, minRange)));
    }

    [Fact]
    public void The_whole_board_leaves_out_the_caster()
    {
        using var battle = new TestBattle();
        var cells = battle.Board.FindAttackPosition(new MapVector(1, 1), 2, 6, 0, 1);
        Assert.Equal(44, cells.Count);
        Assert.Equal("0,0 0,1", Cells.Text(cells[..2]));
        Assert.DoesNotContain(new MapVector(2, 2), cells);
    }

    [Theory]
    [InlineData(11, 0, "1,1")]
    [InlineData(11, 1, "")]
    [InlineData(2, 1, "0,1 2,1 1,0 1,2")]
    public void Directed_shapes_need_a_direction(int shape, int minRange, string expected)
    {
        using var battle = new TestBattle();
        Assert.Equal(expected, Cells.Text(battle.Board.FindAttackPosition(new MapVector(1, 1), 1, shape, 1, minRange)));
    }
}
