/*
 * Checks how the actions of units are queued, interrupted and dropped. Noted makes an action that
 * writes its frame and name into log, with + at the start and - at the end, and Text joins the
 * entries for comparison. An action has its executor once it is added, so it must be added before
 * others are chained to it.
 */
using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class LaneTests
{
    private readonly List<string> log = [];

    /// <summary>
    /// The results fit frames of 0.0625 seconds with the first step as frame 1: 0.07 is more than
    /// one frame, takes two, and ends in frame 3.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.0625f, 2)]
    [InlineData(0.07f, 3)]
    [InlineData(0.25f, 5)]
    public void Waits_are_counted_in_battle_frames(float seconds, int frame)
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        var wait = new WaitAction(unit, seconds);
        unit.AddChainAction(null, wait);
        unit.AddChainAction(wait.executor, Noted(unit, "a", 0));
        battle.RunToEnd();
        Assert.Equal($"{frame}:a+ {frame}:a-", Text);
    }

    [Fact]
    public void An_exclusive_action_stops_the_others_in_the_middle()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.AddChainAction(null, Noted(unit, "walk", 4));
        battle.Run(2);
        // Comes after two steps, so it starts in frame 3 and lasts to 7; the walk alone would have
        // ended in 5.
        unit.AddExclusiveAction(Noted(unit, "shot", 4));
        Assert.False(unit.IsActionDone);
        battle.RunToEnd();
        // The walk's own wait is over long before the shot ends; it goes on in the step in which it does.
        Assert.Equal("1:walk+ 3:shot+ 7:shot- 7:walk-", Text);
        Assert.True(unit.IsActionDone);
    }

    [Fact]
    public void Whom_an_action_concerns_waits_for_it()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        var victim = battle.Place(battle.Monster(), 0, 1);
        victim.AddChainAction(null, Noted(victim, "own", 3));
        battle.Run();
        unit.AddChainAction(null, Noted(unit, "step", 1, () =>
        {
            var trap = Noted(unit, "trap", 4);
            unit.AddExclusiveAction(trap);
            victim.AddReferenceAction(trap);
            // Naming the same action twice mustn't make the victim wait longer. Its own action,
            // due in frame 4, ends with the trap in 6.
            victim.AddReferenceAction(trap);
        }));
        battle.RunToEnd();
        // The step's own wait begins only now.
        Assert.Equal("1:own+ 2:step+ 2:trap+ 6:trap- 6:own- 7:step-", Text);
    }

    [Fact]
    public void A_death_drops_what_was_queued_and_what_waited_for_it()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        var friend = battle.Place(battle.Monster(), 5, 0);
        var (first, second) = (Noted(unit, "first", 5), Noted(unit, "second", 1));
        unit.AddChainAction(null, first);
        unit.AddChainAction(first.executor, second);
        // Hangs on an action that won't start any more once the unit dies, and must come free all
        // the same.
        friend.AddChainAction(second.executor, Noted(friend, "friend", 1));
        battle.Run(2);
        unit.Dead(null, 0);
        battle.RunToEnd();
        battle.Run();
        Assert.Equal("1:first+", Text);
        Assert.True(friend.IsActionDone);
        Assert.DoesNotContain(unit, battle.Board.CharList);
        Assert.True(battle.Board.processor.isIdle);
    }

    /// <summary>
    /// Two tasks wait behind the same executor, one of each unit. Removing the first unit drops
    /// only its own task; 0.1 seconds take two frames, so the other runs in frame 3.
    /// </summary>
    [Fact]
    public void Nothing_runs_for_a_unit_that_was_deleted()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        var other = battle.Place(battle.Monster(), 1, 0);
        var wait = new WaitAction(other, 0.1f);
        other.AddChainAction(null, wait);
        wait.executor!.AddOrderedTask(Noted(unit, "gone", 0).Start());
        wait.executor.AddOrderedTask(Noted(other, "next", 0).Start());
        unit.RemoveModel();
        battle.RunToEnd();
        Assert.Equal("3:next+ 3:next-", Text);
    }

    [Fact]
    public void A_revived_unit_doesnt_finish_dying()
    {
        using var battle = new TestBattle();
        var unit = battle.Place(battle.Monster(), 0, 0);
        unit.Dead(null, 0);
        // Set before the dying has run to its end, so the removal that closes it must not happen.
        unit.isDead = false;
        battle.RunToEnd();
        Assert.False(unit.IsRemoved());

        unit.Dead(null, 0);
        Assert.Equal(5, battle.RunToEnd());
        Assert.True(unit.IsRemoved());
    }

    private string Text => string.Join(" ", log);

    private NotedAction Noted(CharObject unit, string name, int frames, Action? inside = null) => new(log, unit, name, frames, inside);

    /// <summary>Lasts some battle frames and notes when it starts and when it ends.</summary>
    private sealed class NotedAction(List<string> log, CharObject unit, string name, int frames, Action? inside) : QQObjectAction(unit)
    {
        public override void V_Start() => log.Add($"{BattleTime.frameCount}:{name}+");

        public override void V_Complete() => log.Add($"{BattleTime.frameCount}:{name}-");

        public override IEnumerator Action()
        {
            // Runs after the + is noted and before the wait, so an exclusive action added here
            // holds this one up at its start.
            inside?.Invoke();
            yield return new WaitForBattleTime(frames * BattleTime.deltaTime);
        }
    }
}
