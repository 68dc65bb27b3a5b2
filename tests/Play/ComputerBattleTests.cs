using Xunit;

namespace Runemarch.Tests.Play;

public sealed class ComputerBattleTests
{
    [Fact]
    public void The_same_battle_twice_ends_alike()
    {
        var pairing = new Pairing(10, 20, 7);
        Outcome Play()
        {
            using var run = new BattleRun(pairing);
            return run.Play(200_000);
        }
        var first = Play();
        Assert.Equal(first, Play());
        Assert.True(first.Frames < 200_000, $"{first}");
    }
}
