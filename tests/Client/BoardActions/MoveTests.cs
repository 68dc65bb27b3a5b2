using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class MoveTests : IDisposable
{
    private readonly TestBattle battle = new();

    public void Dispose() => battle.Dispose();

    [Theory]
    // Battle frames from one cell to the next. Only the walk of a computer's minion is hurried.
    [InlineData(MoveType.Normal, false, "0,1 0,2 0,3", "4 4 4")]
    [InlineData(MoveType.Normal, true, "0,1 0,2 0,3", "2 2 2")]
    [InlineData(MoveType.Dash, true, "0,1", "3")]
    [InlineData(MoveType.Dash, true, "0,1 0,2 0,3 0,4", "1 1 2 3")]
    [InlineData(MoveType.Dash, true, "0,1 0,2 0,3 0,4 0,5 0,6", "1 1 1 2 2 3")]
    [InlineData(MoveType.Jump, true, "3,3", "9")]
    [InlineData(MoveType.Teleport, true, "3,3", "1")]
    [InlineData(MoveType.CastSkill, true, "0,1 0,2", "5 5")]
    [InlineData(MoveType.Bounce, true, "1,0", "4")]
    [InlineData(MoveType.Throw, true, "3,3", "3")]
    public void Every_kind_of_move_takes_its_frames(MoveType kind, bool isComputers, string path, string frames)
    {
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.isAIControl = isComputers;
        Move(unit, kind, path);

        var taken = new List<int>();
        var cell = unit.chessPosition;
        for (var frame = 0; !battle.Board.processor.isIdle; frame++)
        {
            battle.Run();
            if (unit.chessPosition == cell)
                continue;
            cell = unit.chessPosition;
            taken.Add(frame);
            frame = 0;
        }

        Assert.Equal(frames, string.Join(" ", taken));
        Assert.Equal(Cells.Parse(path.Split(' ')[^1]), unit.chessPosition);
    }

    [Fact]
    public void Steps_tell_where_they_came_from_and_the_last_one_says_so()
    {
        var unit = battle.Place(battle.Monster(), 0, 0);
        var other = battle.Place(battle.Monster(), 5, 5);
        var heard = new List<string>();
        unit.onSelfMove += from => heard.Add($"step {from}");
        unit.onSelfMoveEnd += from => heard.Add($"end {from}");
        other.onOtherMove += (who, from) => heard.Add($"other {from} to {who.chessPosition}");

        Move(unit, MoveType.Normal, "0,1 1,1");
        battle.RunToEnd();

        Assert.Equal(
            ["step [0, 0]", "other [0, 0] to [0, 1]", "step [0, 1]", "end [0, 1]", "other [0, 1] to [1, 1]"], heard);
        Assert.Equal(2, unit.Record.GetRecordData(RecordType.TotalMove));
    }

    [Fact]
    public void A_walk_that_may_not_go_on_ends_on_the_cell_it_had_passed()
    {
        var root = battle.Buff(new BuffGameData { Flag = BuffGameData.FLAG_NO_MOVE });
        var unit = battle.Place(battle.Monster(), 0, 0);
        var ends = new List<MapVector>();
        unit.onSelfMoveEnd += _ => ends.Add(unit.chessPosition);
        unit.onSelfMove += _ => unit.AddBuff(root.id, unit);

        Move(unit, MoveType.Normal, "0,1 0,2 0,3");
        battle.RunToEnd();

        Assert.Equal(new MapVector(0, 1), unit.chessPosition);
        Assert.Equal([new MapVector(0, 1)], ends);
        Assert.Equal(1, unit.Record.GetRecordData(RecordType.TotalMove));
        Assert.Null(unit.curMoveAction);
    }

    [Theory]
    // A push and a walk are held by different states; a forced move by none.
    [InlineData(BuffGameData.FLAG_NO_MOVE, false, false, false)]
    [InlineData(BuffGameData.FLAG_NO_MOVE, true, false, true)]
    [InlineData(BuffGameData.FLAG_CANT_BE_MOVED, false, false, true)]
    [InlineData(BuffGameData.FLAG_CANT_BE_MOVED, true, false, false)]
    [InlineData(BuffGameData.FLAG_CANT_BE_MOVED, true, true, true)]
    public void States_hold_a_unit(int state, bool isPushed, bool isForced, bool moves)
    {
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.AddBuff(battle.Buff(new BuffGameData { Flag = state }).id, unit);
        var move = Move(unit, MoveType.Dash, "0,1");
        move.SetMovedByOther(isPushed);
        move.SetForceMove(isForced);
        battle.RunToEnd();
        Assert.Equal(new MapVector(0, moves ? 1 : 0), unit.chessPosition);
    }

    [Fact]
    public void A_push_in_the_middle_of_a_walk_ends_the_walk()
    {
        var unit = battle.Place(battle.Monster(), 0, 0);
        var isCompleted = false;
        var walk = Move(unit, MoveType.Normal, "0,1 0,2 0,3");
        walk.executor!.AddOrderedTask(Note(() => isCompleted = true));
        unit.onSelfMove += from =>
        {
            if (from != MapVector.zero)
                return;
            var push = MoveActionBase.GetMoveAction(MoveType.Dash, unit);
            push.SetPath(new MapVector(3, 1));
            push.SetMovedByOther(true);
            unit.AddExclusiveAction(push);
        };

        battle.RunToEnd();

        Assert.Equal(new MapVector(3, 1), unit.chessPosition);
        Assert.False(isCompleted);
        Assert.True(unit.IsActionDone);
        Assert.Equal(2, unit.Record.GetRecordData(RecordType.TotalMove));
    }

    [Fact]
    public void Large_units_are_kept_on_the_board()
    {
        var unit = battle.Place(battle.Monster(volume: 2), 0, 0);
        Move(unit, MoveType.Jump, "5,7");
        battle.RunToEnd();
        Assert.Equal(new MapVector(4, 6), unit.chessPosition);
    }

    [Theory]
    [InlineData("1,1", 1, "1,1")]
    // Beside the edge a large one stands as near as it can.
    [InlineData("5,7", 2, "4,6")]
    public void Two_units_swap_places(string from, int volume, string expected)
    {
        var start = Cells.Parse(from);
        var caster = battle.Place(battle.Monster(), start.x, start.y);
        var target = battle.Place(battle.Monster(volume: volume), 3, 3, 2);
        var swap = (MoveActionChange)Move(caster, MoveType.Change, "3,3");
        swap.SetTarget(target);
        battle.Run();
        Assert.False(caster.chessPosition.isValid || target.chessPosition.isValid);
        battle.RunToEnd();
        Assert.Equal((new MapVector(3, 3), Cells.Parse(expected)), (caster.chessPosition, target.chessPosition));
    }

    [Fact]
    public void Whoever_lands_on_a_taken_cell_pushes_the_other_off_it()
    {
        var standing = battle.Place(battle.Monster(), 2, 2, 2);
        var coming = battle.Place(battle.Monster(), 0, 0);
        Move(coming, MoveType.Jump, "2,2");
        battle.RunToEnd();
        Assert.Equal(new MapVector(2, 2), coming.chessPosition);
        Assert.Equal(1, MapVector.MoveDistance(standing.chessPosition, coming.chessPosition));
    }

    [Fact]
    public void A_move_without_a_way_ends_what_is_queued_behind_it()
    {
        var unit = battle.Place(battle.Monster(), 0, 0);
        var isReached = false;
        Move(unit, MoveType.Dash, "").executor!.AddOrderedTask(Note(() => isReached = true));
        battle.RunToEnd();
        Assert.False(isReached);
        Assert.Null(unit.curMoveAction);
    }

    private static MoveActionBase Move(CharObject unit, MoveType kind, string path)
    {
        var move = MoveActionBase.GetMoveAction(kind, unit);
        move.SetPath(path.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Cells.Parse).ToArray());
        unit.AddExclusiveAction(move);
        return move;
    }

    private static System.Collections.IEnumerator Note(Action action)
    {
        action();
        yield break;
    }
}
