/*
 * Checks when the lines of a stage's script fire and what their actions do to the battle. A test
 * collects lines with Line, hands them over with Begin, and then either moves the turns on so that
 * lines fire by themselves or calls Run for a single action. Begin puts a spare line at index 0
 * for Run to rewrite, so the order is Line, Begin, Run. Counting is an action too, so the array
 * from GetAllCounterData shows which lines ran; the tests use it from index 1.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Flow;

/// <summary>Scripts of stages. Most lines add 1 to a counter: what it holds tells how often they ran.</summary>
public sealed class ScriptTests : IDisposable
{
    /// <summary>
    /// Values of event_type, the occasion on which a line fires; event_arg narrows it down.
    /// </summary>
    private const int TurnStart = 1;
    private const int FreeDies = 3;
    private const int OwnedDies = 4;
    private const int TaggedDies = 5;
    private const int CounterCrosses = 6;
    private const int ManaCrosses = 7;

    /// <summary>
    /// Values of action_type, which decides how action_arg is read. For Count it is the amount,
    /// then the counter.
    /// </summary>
    private const int PlaceUnits = 1;
    private const int DefineTag = 4;
    private const int TeamWins = 5;
    private const int NobodyWins = 6;
    private const int TowersDecide = 7;
    private const int Money = 8;
    private const int Count = 9;
    private const int SetCounter = 10;
    private const int StartAgain = 11;

    /// <summary>
    /// Values of pos_type. Range reads pos_arg as two corners, x and y each, both included; Tag
    /// reads its first number as a tag.
    /// </summary>
    private const int Range = 1;
    private const int Tag = 3;

    private readonly TestBattle battle = new();
    private readonly List<MapEventGameData> lines = [];

    private BattleEventManager Script => battle.Battle.EventManager!;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Lines_run_at_the_turns_that_they_name()
    {
        // Turn, team, half-turn; 0 is any, and both 0 the turn in which the board is set up.
        int[][] turns = [[0, 0, 0], [0, 2, 0], [1, 1, 0], [2, 0, 0], [0, 0, 3]];
        for (var i = 0; i < turns.Length; i++)
            Line(TurnStart, turns[i], Count, [1, i + 1]);
        Begin();
        var seen = new List<string>();
        var before = new int[turns.Length];
        void Note()
        {
            var now = Script.GetAllCounterData()[1..(turns.Length + 1)];
            seen.Add(string.Concat(now.Select((count, i) => count > before[i] ? $"{i + 1}" : "")));
            before = now;
        }

        SceneBattle.PlaceUnits();
        Note();
        battle.Battle.OnEventNextTurn();
        for (var halfTurn = 1; halfTurn <= 4; halfTurn++)
        {
            battle.Battle.OnEventStartTurn();
            Note();
            battle.Battle.SwitchToNextTeam();
        }

        Assert.Equal(["1", "3", "2", "45", "24"], seen);
    }

    [Theory]
    // Upwards to the threshold of 5 or past it, exactly onto it, downwards to it or past it.
    [InlineData(0, "4>5 3>9", "5>6 6>4 5>5")]
    [InlineData(1, "4>5 9>5", "4>6 5>5 5>4")]
    [InlineData(2, "6>5 9>3", "5>4 4>6 5>5")]
    public void Thresholds_are_crossed_in_one_direction(int mode, string crossing, string others)
    {
        Line(CounterCrosses, [5, 3, mode], Count, [1, 1]);
        Line(ManaCrosses, [5, 1, mode], Count, [1, 2]);
        Begin();
        var unit = battle.Place(battle.Monster(), 0, 0);
        foreach (var (steps, count) in new[] { (crossing, 1), (others, 0) })
        {
            foreach (var step in steps.Split(' '))
            {
                var (from, to) = (step[0] - '0', step[2] - '0');
                // This is the live array: writing to it sets the start without firing a line, and
                // the lines' own counts can be read from it below.
                var counters = Script.GetAllCounterData();
                (counters[1], counters[2], counters[3]) = (0, 0, from);
                Run(Count, [to - from, 3]);
                // Setting mana is no crossing. In mode 0 the step 5>5 follows 6>4, so this call
                // goes from 4 up to 5 and still must not count.
                unit.SetMana(from);
                unit.AddMana(to - from);
                Assert.Equal((step, count, count), (step, counters[1], counters[2]));
            }
        }
    }

    [Fact]
    public void Deaths_are_told_by_owner_kind_and_tag()
    {
        var (pike, sling) = (battle.Monster(), battle.Monster());
        Line(FreeDies, [pike.id, 0], Count, [1, 1]);
        Line(FreeDies, [pike.id, 2], Count, [1, 2]);
        Line(OwnedDies, [0, 1], Count, [1, 3]);
        Line(TaggedDies, [77, 0], Count, [1, 4]);
        Begin();
        var hero = battle.PlaceHero(0, 0);
        var free = battle.Place(pike, 1, 0, 2);
        free.chessTag = 77;
        Script.OnCharDie(battle.Place(pike, 2, 0));
        Script.OnCharDie(battle.Place(sling, 3, 0, 2));
        Script.OnCharDie(free);
        Script.OnCharDie(hero);

        // Both pikes count in the first, only the one of team 2 in the second, the hero in the
        // third and the tagged pike in the fourth. The sling matches no line.
        Assert.Equal([2, 1, 1, 1], Script.GetAllCounterData()[1..5]);
    }

    /// <summary>
    /// The number of towers comes first: 300 and 10 beat a single 450. With equal numbers the sum
    /// decides, 300 against 450, and equal sums give 0.
    /// </summary>
    [Theory]
    [InlineData("1001:300 1002:10", "2001:450", 1)]
    [InlineData("1001:150 1002:150", "2001:200 2002:250", 2)]
    [InlineData("1001:200", "2002:200", 0)]
    // Towers of other tags belong to nobody's side.
    [InlineData("1001:100 5:900", "2001:101", 2)]
    public void More_towers_win_then_stronger_ones(string first, string second, int winner)
    {
        Begin();
        var x = 0;
        foreach (var (team, towers) in new[] { (1, first), (2, second) })
        {
            foreach (var tower in towers.Split(' ').Select(static text => text.Split(':')))
                battle.Place(battle.Monster(TARGET_TYPE.TOWER, int.Parse(tower[1])), x++, team, team).chessTag = int.Parse(tower[0]);
        }
        Run(TowersDecide, []);
        // The first result stands: this later win must not change the 2 or the 0 that some rows
        // expect.
        Run(TeamWins, [0, 1]);
        Assert.Equal((winner, true), (battle.Scene.CurBattleResult, Script.IsResulted()));
    }

    [Theory]
    [InlineData(NobodyWins)]
    [InlineData(0)]
    public void A_battle_without_winner_stays_undecided(int action)
    {
        battle.Stage.turn = 2;
        Line(TurnStart, [0, 1, 0], Count, [1, 1]);
        Begin();
        battle.Battle.OnEventNextTurn();
        battle.Battle.OnEventNextTurn();
        if (action != 0)
            Run(action, []);
        // Three half-turns from turn 2 on reach turn 3, past the stage's limit of 2. The counting
        // line runs once, for team 1 in turn 2, and not again in turn 3; after NobodyWins it
        // doesn't run at all.
        for (var halfTurn = 0; halfTurn <= battle.Stage.turn; halfTurn++)
        {
            battle.Battle.OnEventStartTurn();
            battle.Battle.SwitchToNextTeam();
        }
        Assert.Equal((-1, true, 0xFFFF), (battle.Scene.CurBattleResult, Script.IsResulted(), battle.Battle.CurSyncTurnNumber));
        Assert.Equal(action == 0 ? 1 : 0, Script.GetAllCounterData()[1]);
    }

    [Fact]
    public void Units_go_where_a_line_says_with_one_draw_for_each_choice()
    {
        var pike = battle.Monster();
        Begin();
        Assert.Equal((0, "3,4 team 2 tag 0"), Place(2, Range, 3, 4, 3, 4));
        // A single cell needs no draw, a single row one, and a block of two rows two.
        Assert.Equal(1, Place(0, Range, 0, 7, 5, 7).Draws);
        Assert.Equal(2, Place(0, Range, 0, 5, 5, 6).Draws);
        // The tag carries team 2, which the unit placed with team 0 takes over along with the tag.
        Run(DefineTag, [9, 2], Range, 1, 1, 1, 1);
        Assert.Equal((0, "1,1 team 2 tag 9"), Place(0, Tag, 9));
        // Taken, yet the only one.
        Assert.Equal("1,1 team 2 tag 9", Place(0, Tag, 9).Unit);
        // The only cell is taken, so the script finds none that is free, while the battle falls
        // back to the taken one.
        Assert.Equal(MapVector.error, battle.Battle.EventManager!.GetTagPosition(9, BattleEventTagMode.CantStop));
        Assert.Equal(MapVector.one, battle.Battle.GetTagPosition(9, BattleEventTagMode.CantStop));
        // Defining the tag again adds cells to it instead of replacing the first.
        Run(DefineTag, [9, 0], Range, 2, 1, 2, 2);
        Assert.Equal(1, Place(0, Tag, 9).Draws);
        Assert.Equal([new MapVector(1, 1), new MapVector(2, 1), new MapVector(2, 2)], Script.GetAllTagPosition(9, BattleEventTagMode.None));
        Assert.Single(Script.GetAllTagPosition(9, BattleEventTagMode.SameTag));

        (int Draws, string Unit) Place(int team, int kind, params int[] cells)
        {
            var draws = battle.CountDraws(() => Run(PlaceUnits, [pike.id, team, 1], kind, cells));
            // The newest unit is the last in the list.
            var unit = battle.Board.CharList[^1];
            return (draws, $"{unit.chessPosition.x},{unit.chessPosition.y} team {unit.ownTeamID} tag {unit.chessTag}");
        }
    }

    [Fact]
    public void A_level_that_begins_again_keeps_only_what_its_script_places()
    {
        var pike = battle.Monster();
        battle.Stage.inc_money = 50;
        Line(TurnStart, [0, 0, 0], PlaceUnits, [pike.id, 2, 2], Range, 0, 0, 5, 0);
        Line(TurnStart, [2, 1, 0], StartAgain, []);
        // Same turn as the restart but behind it, so its counter has to stay 0.
        Line(TurnStart, [2, 1, 0], Count, [1, 1]);
        Line(TurnStart, [1, 1, 0], Count, [1, 2]);
        Begin();
        battle.Scene.curState = PhaseState.Start;
        SceneBattle.PlaceUnits();
        battle.Battle.OnEventNextTurn();
        battle.Place(pike, 3, 3);
        battle.Player.syncTurn = 20;
        // The loss of 80 outweighs the stage's 50, and GetTurnDollar is expected to be 0, not
        // negative.
        Run(Money, [-80]);
        Run(SetCounter, [7, 5]);
        battle.Battle.OnEventNextTurn();

        battle.Battle.OnEventStartTurn();

        Assert.Equal((1, 1, -1), (battle.Battle.CurTurnNumber, battle.Battle.CurSubTurnNumber, battle.Player.syncTurn));
        // The two units of the setup line are placed afresh; the pike added by hand is gone.
        Assert.Equal(2, battle.Board.CharList.Count(static unit => !unit.IsRemoved()));
        // The line behind doesn't run; money and counters stay.
        Assert.Equal((0, 1, 7, 0), (Script.GetAllCounterData()[1], Script.GetAllCounterData()[2], Script.GetAllCounterData()[5], Script.GetTurnDollar()));
    }

    private void Line(int when, int[] whenArgs, int action, int[] args, int kind = 0, params int[] cells) => lines.Add(new MapEventGameData
    {
        group_id = 1,
        event_type = when,
        event_arg = Fill(whenArgs, 3),
        action_type = action,
        action_arg = Fill(args, 3),
        pos_type = kind,
        pos_arg = Fill(cells, 4),
    });

    /// <summary>
    /// Call this after the last Line, because the lines are handed over here, and before Run. A
    /// turn limit the test has set is kept; 0 becomes 30.
    /// </summary>
    private void Begin()
    {
        // The first line is for actions that a test runs by itself.
        lines.Insert(0, new MapEventGameData { group_id = 1, event_type = -1 });
        MapEventDataPacket.Fill(lines);
        battle.Stage.event_group = 1;
        battle.Stage.turn = battle.Stage.turn == 0 ? 30 : battle.Stage.turn;
        battle.Battle.BeginBattle(battle.Stage);
        battle.Battle.AddPlayer(battle.Player, 1, true);
    }

    private void Run(int action, int[] args, int kind = 0, params int[] cells)
    {
        // Changes the spare line in place, which works because the script reads the same object
        // that the list holds.
        var line = lines[0];
        (line.action_type, line.action_arg, line.pos_type, line.pos_arg) = (action, Fill(args, 3), kind, Fill(cells, 4));
        Script.DoEventAction(0);
    }

    /// <summary>
    /// Pads with zeros to the fixed length; more numbers than that throw, as the array's size would
    /// be negative.
    /// </summary>
    private static int[] Fill(int[] args, int length) => [.. args, .. new int[length - args.Length]];
}
