using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class ReplayTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(106)]
    [InlineData(15011)]
    public void A_replay_comes_to_the_same_end_unit_for_unit(int computersStage)
    {
        for (var seed = 1; seed <= 3; seed++)
        {
            using var match = new LockstepMatch(computersStage == 0 ? new MatchPlan(seed) : MatchPlan.AgainstComputer(seed, computersStage, screens: seed % 2));
            Assert.True(match.Play(), $"seed {seed}: no end after {match.Now} s");
            var played = match.Clients[0];
            foreach (var (speed, frameLength) in new[] { (1f, 1 / 30.0), (2f, 1 / 60.0), (1f, 0.5) })
                Assert.Equal("", played.States.FindDifference(ReplayRun.Play(played.Replay!, speed, frameLength)));
            if (seed <= 2)
                Assert.Equal("", played.States.FindDifference(ReplayRun.PlayOnScreen(played.Replay!, speed: seed)));
        }
    }

    [Fact]
    public void A_recording_that_breaks_off_comes_to_an_end()
    {
        using var match = new LockstepMatch(new MatchPlan(1));
        Assert.True(match.Play());
        var played = match.Clients[0];
        var cut = ReplayBlob.Unpack(played.Replay!)!;
        cut.Log.RemoveRange(cut.Log.Count / 2, cut.Log.Count - cut.Log.Count / 2);
        var seen = ReplayRun.Play(cut.Pack(), speed: 1, frames: 100_000);
        Assert.Equal(PhaseState.GameResult, seen.Phase);
        Assert.InRange(seen.LastTurn, 1, played.States.LastTurn - 1);
    }
}
