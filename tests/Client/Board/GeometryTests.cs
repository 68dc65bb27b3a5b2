/*
 * Checks the grid arithmetic beneath movement: cells and their rounding, world points, distances
 * between footprints, and paths traced back through a list of distance nodes. The lists are
 * written as text such as 1,0=1, a cell and its distance, which Cells turns into nodes. CountDraws
 * pins the number of random draws, as an extra one would shift the later results of the same
 * sequence.
 */
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class GeometryTests
{
    [Fact]
    public void Cells_know_the_board_and_round_like_the_world()
    {
        Assert.True(new MapVector(5, 7).isValid);
        Assert.All([new(6, 0), new(0, 8), new(-1, 3), MapVector.error], static (MapVector cell) => Assert.False(cell.isValid));
        // Halves go to the even number, 2.5 to 2 and 3.5 to 4, while the division below cuts
        // towards zero, -7 / 2 = -3.
        Assert.Equal(new MapVector(2, 4), (MapVector)new Vector2(2.5f, 3.5f));
        Assert.Equal(MapVector.zero, (MapVector)new Vector3(-0.5f, 0.5f, 9));
        Assert.Equal(new MapVector(-3, 1), new MapVector(-7, 3) / 2);
        Assert.True(new MapVector(2, 4).Equals(new Vector3(2.4f, 3.6f, 1)));
    }

    /// <summary>
    /// In view 1 cell 0,0 lies 5 and 7 cells off. A unit of volume 2 covers one more cell each way,
    /// so its point is one less, 4 and 6; in view 2 the volume changes nothing.
    /// </summary>
    [Theory]
    [InlineData(1, 1, "-5,1,-7")]
    [InlineData(1, 2, "-4,1,-6")]
    [InlineData(2, 1, "0,1,0")]
    [InlineData(2, 2, "0,1,0")]
    public void The_board_turns_with_the_viewers_side(int view, int volume, string expected)
    {
        // View 1: the local player is in team 2. View 2: in team 1, which sees the board turned.
        using var battle = new TestBattle();
        if (view == 1)
            battle.Battle.AddPlayer(new BattlePlayer(8, 0, "", 0), 2, true);
        var point = Map.Instance.MapToWorldPoint(MapVector.zero, volume);
        Assert.Equal(expected, $"{point.X},{point.Y},{point.Z}");
    }

    /// <summary>
    /// Steps add both axes, sight takes the longer one: 0,0 to 2,3 gives 5 and 3. With volume 2 the
    /// unit on 2,2 reaches to 3,3, so 4,4 is one column and one row away. The direction holds only
    /// the signs.
    /// </summary>
    [Theory]
    [InlineData("0,0", 1, "1,0", 1, 1, 1, "1,0")]
    [InlineData("0,0", 1, "2,3", 1, 5, 3, "1,1")]
    [InlineData("2,2", 2, "3,3", 1, 0, 0, "0,0")]
    [InlineData("2,2", 2, "4,4", 1, 2, 1, "1,1")]
    [InlineData("2,2", 2, "0,3", 2, 1, 1, "-1,0")]
    public void Distances_run_between_the_nearest_cells(string a, int aVolume, string b, int bVolume, int steps, int sight, string direction)
    {
        using var battle = new TestBattle();
        var first = new BaseObject(battle.Board, 1, Cells.Parse(a)) { volume = aVolume };
        var second = new BaseObject(battle.Board, 2, Cells.Parse(b)) { volume = bVolume };
        Assert.Equal((steps, sight, steps == 0), (first.GetFinalDistance(second), first.GetSightDistance(second), first.IsOnPosition(second)));
        Assert.Equal(Cells.Parse(direction), first.GetFinalDirection(second));
        // A bare cell carries no volume, so the overloads for positions agree only with a unit of
        // one cell.
        if (bVolume == 1)
            Assert.Equal((steps, Cells.Parse(direction)), (first.GetFinalDistance(second.chessPosition), first.GetFinalDirection(second.chessPosition)));
    }

    [Fact]
    public void Sorting_shuffles_equal_distances_with_one_draw_less_than_there_are()
    {
        using var battle = new TestBattle();
        var nodes = Cells.Nodes("0,0=2 1,0=1 2,0=0 3,0=1 4,0=2 5,0=1");
        Assert.Equal(0, battle.CountDraws(() => Map.Instance.Sort(nodes, false)));
        Assert.Equal("2,0 1,0 3,0 5,0 0,0 4,0", Cells.Text(nodes));
        // Groups of one, three and two equal cells cost 0 + 2 + 1 draws.
        Assert.Equal(3, battle.CountDraws(() => Map.Instance.Sort(nodes, true)));
        Assert.Equal([0, 1, 1, 1, 2, 2], nodes.Select(static node => node.distance));

        // Seed 0 gives 38, 7719, …: 38 % 3 = 2, 7719 % 2 = 1.
        battle.Scene.RandNum = new(0);
        var three = Cells.Nodes("0,0=1 1,0=1 2,0=1");
        Map.Instance.Sort(three, true);
        // The 2 swaps the third cell to the front, and the 1 then swaps the two behind it.
        Assert.Equal("2,0 0,0 1,0", Cells.Text(three));
    }

    /// <summary>
    /// The number passed is an index into the list, so 4 means 1,1. Both 0,1 and 1,0 lie one step
    /// nearer to the start; the later one wins unless one is drawn. 5,5 has no neighbour at
    /// distance 2, hence null. A single choice costs no draw.
    /// </summary>
    [Fact]
    public void A_path_goes_back_through_the_newest_neighbours_or_draws_one()
    {
        using var battle = new TestBattle();
        var unit = new BaseObject(battle.Board, 1, MapVector.zero);
        var range = Cells.Nodes("0,0=0 0,1=1 1,0=1 0,2=2 1,1=2 2,0=2 5,5=3");
        Assert.Equal("0,0 1,0 1,1", Cells.Text(unit.GetFinalPath(range, 4, false)!));
        Assert.Null(unit.GetFinalPath(range, 6, false));
        Assert.Equal(0, battle.CountDraws(() => Assert.Single(unit.GetFinalPath(range, 0, true)!)));
        Assert.Equal(1, battle.CountDraws(() => unit.GetFinalPath(range, 4, true)));
    }

    /// <summary>
    /// Two ways of equal length lead to 1,1, index 4, and equal values leave a draw between them.
    /// With 5 against 7 the way through 0,1 wins, but the draw disappears only when 0,0 has a value
    /// too.
    /// </summary>
    [Theory]
    // Without values every way is open; the first branch in the order up, right, down, left is taken.
    [InlineData("", "0,0 0,1 1,1", 1)]
    [InlineData("1,0=5", "0,0 1,0 1,1", 0)]
    [InlineData("1,0=5 0,1=5", "0,0 0,1 1,1", 1)]
    // A cell without a value of its own keeps its poorer branch too.
    [InlineData("1,0=5 0,1=7", "0,0 0,1 1,1", 1)]
    [InlineData("0,0=1 1,0=5 0,1=7", "0,0 0,1 1,1", 0)]
    public void A_scored_path_prefers_valuable_cells(string values, string expected, int draws)
    {
        using var battle = new TestBattle();
        var unit = new BaseObject(battle.Board, 1, MapVector.zero);
        var range = Cells.Nodes("0,0=0 0,1=1 1,0=1 0,2=2 1,1=2 2,0=2");
        foreach (var value in values.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            range.Find(node => node.position == Cells.Parse(value.Split('=')[0]))!.Attackvalue = int.Parse(value.Split('=')[1]);
        Assert.Equal(expected, Cells.Text(unit.GetFinalScorePath(range, 4, false)!));
        Assert.Equal(draws, battle.CountDraws(() => unit.GetFinalScorePath(range, 4, true)));
    }
}
