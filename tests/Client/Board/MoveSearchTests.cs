/*
 * Checks which cells FindMovePosition reaches and where FindBouncePosition puts a unit that is
 * pushed away. The search returns nodes in the order found, each with its distance and an
 * isPassOnly mark for a cell that can be crossed but not ended on. Volume, flags, teams and states
 * decide about that, and a test that adds states runs one battle step before it searches again.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class MoveSearchTests
{
    /// <summary>
    /// The unit's own cell comes first, even with 0 steps. The second layer goes through the first
    /// in order and skips cells already found: 2,3 adds 2,4 3,3 1,3, then 3,2 adds 4,2 3,1.
    /// </summary>
    [Fact]
    public void Cells_come_in_layers_up_right_down_left()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 2, 2);
        Assert.Equal("2,2 2,3 3,2 2,1 1,2", Cells.Text(battle.Board.FindMovePosition(unit, 1)));
        Assert.Equal("2,2 2,3 3,2 2,1 1,2 2,4 3,3 1,3 4,2 3,1 2,0 1,1 0,2", Cells.Text(battle.Board.FindMovePosition(unit, 2)));
        Assert.Equal("2,2", Cells.Text(battle.Board.FindMovePosition(unit, 0)));
    }

    /// <summary>
    /// The unit covers 4,0 to 5,1, so a step right or down would put part of it outside.
    /// </summary>
    [Fact]
    public void A_large_unit_stays_on_the_board()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(volume: 2), 4, 0);
        Assert.Equal("4,0 4,1 3,0", Cells.Text(battle.Board.FindMovePosition(unit, 1)));
    }

    /// <summary>
    /// FLAG_CANT_PASS wins over FLAG_NO_COLLIDER, even within a team. The mover's weight of 5 is
    /// set in all rows, but without FLAG_MOVE_LOOK_WEIGHT it doesn't help, as the second row shows.
    /// </summary>
    [Theory]
    // Mover's flags, other's flags, other's team; then the cell of the other: free, through only, or blocked.
    [InlineData(0, 0, 1, "through")]
    [InlineData(0, 0, 2, "blocked")]
    [InlineData(0, MonsterGameData.FLAG_CAN_PASS, 2, "through")]
    [InlineData(0, MonsterGameData.FLAG_NO_COLLIDER, 2, "free")]
    [InlineData(0, MonsterGameData.FLAG_NO_COLLIDER | MonsterGameData.FLAG_CANT_PASS, 1, "blocked")]
    [InlineData(0, MonsterGameData.FLAG_INVISIBLE, 2, "free")]
    [InlineData(MonsterGameData.FLAG_MOVE_LOOK_WEIGHT, 0, 2, "free")]
    public void Other_units_stand_in_the_way(int moverFlags, int otherFlags, int otherTeam, string expected)
    {
        using var battle = new TestBattle();
        var heavy = battle.Monster(flag: moverFlags);
        heavy.weight = 5;
        var mover = battle.Place(heavy, 0, 0);
        battle.Place(battle.Monster(flag: otherFlags), 0, 1, otherTeam);

        // Too few steps to matter for 0,1 itself, but 0,2 behind it takes two through that cell
        // and four around it, by 1,0 1,1 1,2, so the last search gets 4.
        var reached = battle.Board.FindMovePosition(mover, 3);
        var cell = reached.Find(static node => node.position == new MapVector(0, 1));
        Assert.Equal(expected, cell is null ? "blocked" : cell.isPassOnly ? "through" : "free");
        // What lies behind is reached through the cell, or around it.
        Assert.Equal(expected == "blocked" ? 4 : 2, battle.Board.FindMovePosition(mover, 4).Find(static node => node.position == new MapVector(0, 2))!.distance);
    }

    [Fact]
    public void States_decide_about_friends_and_enemies()
    {
        using var battle = new TestBattle();
        var shy = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_CANT_PASS_FRIEND });
        var bold = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_CAN_PASS_ENEMY });
        var mover = battle.Place(battle.Monster(), 0, 0);
        battle.Place(battle.Monster(), 0, 1);
        battle.Place(battle.Monster(), 1, 0, 2);
        Assert.Equal("0,0 0,1", Cells.Text(battle.Board.FindMovePosition(mover, 1)));

        // The two states turn the result round: the friend now blocks, and the enemy's cell can be
        // crossed.
        mover.AddBuff(shy.id, mover);
        mover.AddBuff(bold.id, mover);
        battle.Run();
        var reached = battle.Board.FindMovePosition(mover, 1);
        Assert.Equal("0,0 1,0", Cells.Text(reached));
        Assert.True(reached[1].isPassOnly);
    }

    [Fact]
    public void A_large_unit_passes_where_its_whole_footprint_can()
    {
        // The 2×2 unit at 1,1; a friend on 1,3 can be walked over, an enemy on 3,2 not.
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(volume: 2), 1, 1);
        battle.Place(battle.Monster(), 1, 3);
        battle.Place(battle.Monster(), 3, 2, 2);
        // One step up, the unit would cover 1,2 to 2,3 with the friend in it; one step right, 2,1
        // to 3,2 with the enemy, so 2,1 is missing.
        var reached = battle.Board.FindMovePosition(unit, 1);
        Assert.Equal("1,1 1,2 1,0 0,1", Cells.Text(reached));
        Assert.Equal([false, true, false, false], reached.Select(static node => node.isPassOnly));
    }

    /// <summary>
    /// Nearness goes by the straight line: with both neighbours taken, 1,1 comes before 0,2 and
    /// 2,0, though all three are two steps away. Pushed by -1,0, the unit prefers 0,1, because the
    /// way back from 1,0 is -1,0 itself.
    /// </summary>
    [Theory]
    // Who stands around 0,0, the push, the landing cells that may be drawn, and the draws.
    [InlineData("", "0,1", "0,1 1,0", 1)]
    [InlineData("0,1", "0,1", "1,0", 0)]
    // Landing behind, where the way back is the push's own direction, only when there is nothing else as near.
    [InlineData("0,1", "-1,0", "1,0", 0)]
    [InlineData("", "-1,0", "0,1", 0)]
    [InlineData("0,1 1,0", "0,1", "1,1", 0)]
    [InlineData("0,1 1,0 1,1", "0,1", "0,2 2,0", 1)]
    public void A_pushed_unit_lands_on_the_nearest_free_cell(string taken, string push, string landings, int draws)
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        foreach (var cell in taken.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            battle.Place(battle.Monster(), Cells.Parse(cell).x, Cells.Parse(cell).y);
        Assert.Equal(draws, battle.CountDraws(() => battle.Board.FindBouncePosition(unit, Cells.Parse(push))));
        // The search doesn't move the unit, so it can be repeated; thirty calls make it all but
        // certain that both of two equal cells turn up.
        var found = Enumerable.Range(0, 30).Select(_ => battle.Board.FindBouncePosition(unit, Cells.Parse(push))).Distinct().OrderBy(static cell => cell.x);
        Assert.Equal(landings, Cells.Text(found));
    }

    [Fact]
    public void With_no_free_cell_a_unit_stays()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        var row = battle.Monster();
        // Fills the 6 by 8 board except cell 0, where the unit itself stands.
        for (var cell = 1; cell < 48; cell++)
            battle.Place(row, cell % 6, cell / 6);
        Assert.Equal(0, battle.CountDraws(() => Assert.Equal(MapVector.zero, battle.Board.FindBouncePosition(unit, MapVector.up))));
        Assert.Equal("0,0", Cells.Text(battle.Board.FindMovePosition(unit, 0)));
    }
}
