using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Core;

public sealed class ClockTests
{
    [Fact]
    public void After_a_stall_animations_go_on_and_the_real_clock_is_right()
    {
        var clock = new Clock { Scale = 2 };

        clock.Advance(0.1);
        clock.Advance(3);

        Assert.Equal((0.7, 0.5, 3.1, 2), (Math.Round(clock.Now, 9), clock.Delta, clock.RealNow, clock.Frame));
    }

    [Fact]
    public void Ticks_wrap_and_their_differences_don_t()
    {
        var clock = new Clock { TicksAtStart = int.MaxValue - 100 };
        var before = clock.Ticks;

        clock.Advance(1);

        Assert.True(clock.Ticks < 0);
        Assert.Equal(1000, unchecked(clock.Ticks - before));
    }
}
