/*
 * Checks that BattleTime turns frames of any length into fixed steps of 0.0625 seconds, at most
 * one for each Update. Step advances the world's clock and reports whether that Update made a
 * step.
 */
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class ClockTests
{
    private readonly World world = new();

    [Fact]
    public void A_long_frame_is_made_up_one_step_a_frame()
    {
        using var scope = world.Enter();
        Assert.False(Step(1));
        BattleTime.Reset();
        // The list is evaluated in order: 0.2 seconds hold three whole steps, 0.1875 in all, and
        // the rest is too short for a fourth.
        Assert.Equal([true, true, true, false], [Step(0.2), Step(0), Step(0), Step(0)]);
        Assert.Equal((0.1875f, 3), (BattleTime.time, BattleTime.frameCount));

        // Stopped, time goes by; afterwards nothing is caught up.
        BattleTime.Stop();
        Assert.Equal((false, false), (Step(0.25), BattleTime.IsRunning()));
        BattleTime.Resume();
        // 0.05 alone is too short, but with 0.02 more it passes 0.0625.
        Assert.Equal([false, true, false], [Step(0.05), Step(0.02), Step(0.01)]);
    }

    [Fact]
    public void Half_the_speed_takes_twice_the_time()
    {
        using var scope = world.Enter();
        BattleTime.Reset();
        BattleTime.timeScale = 0.5f;
        var frames = 0;
        // The limit of 100 ends the loop if the clock stands still.
        while (BattleTime.frameCount < 16 && frames < 100)
        {
            Step(0.0625);
            frames++;
        }
        Assert.Equal(32, frames);
    }

    private bool Step(double seconds)
    {
        world.Clock.Advance(seconds);
        return BattleTime.Update();
    }
}
