using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>More of them by hand: the benchmark program's "matches 5000 --seed 1".</summary>
public sealed class LockstepTests
{
    [Theory]
    [InlineData(100, 1, 0, 0)]
    [InlineData(200, 1, 0, 0.01)]
    [InlineData(300, 1, 1, 0.01)]
    [InlineData(400, 2, 0, 0.005)]
    public void Clients_that_share_only_commands_play_one_battle(int firstSeed, int humans, int computers, double breakRate)
    {
        for (var seed = firstSeed; seed < firstSeed + 25; seed++)
        {
            var plan = new MatchPlan(seed, humans, computers) { SleepRate = 0.02, SurrenderRate = 0.005 };
            using var match = new LockstepMatch(plan, breakRate);
            Assert.True(match.Play(), $"seed {seed}: no end after {match.Now} s");
            Assert.True(match.FindDifference().Length == 0, $"seed {seed}: {match.FindDifference()}");
        }
    }

    [Fact]
    public void A_client_that_draws_once_too_often_is_found_at_the_next_sync_point()
    {
        const int turn = 4;
        var isDone = false;
        using var match = new LockstepMatch(new MatchPlan(7));
        match.Stepped = client =>
        {
            if (isDone || client != match.Clients[1] || client.In(static () => BattleGlobal.Instance.CurSubTurnNumber) != turn)
                return;
            isDone = true;
            client.Scene.RandNum.Next();
        };
        Assert.True(match.Play());
        foreach (var client in match.Clients)
        {
            Assert.True(client.HasLeft && client.In(static () => NetManager.Instance.IsBlocking), "the report goes out, then the client leaves");
            Assert.InRange(client.In(static () => BattleGlobal.Instance.CurSubTurnNumber), turn, turn + 1);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_replay_comes_to_the_same_end_unit_for_unit(bool isAgainstComputer)
    {
        for (var seed = 1; seed <= 8; seed++)
        {
            using var match = new LockstepMatch(isAgainstComputer ? MatchPlan.AgainstComputer(seed) : new MatchPlan(seed));
            Assert.True(match.Play());
            var played = match.Clients[0];
            foreach (var (speed, frameLength) in new[] { (1f, 1 / 30.0), (2f, 1 / 60.0), (1f, 0.5) })
                Assert.Equal("", played.States.FindDifference(ReplayRun.Play(played.Replay!, speed, frameLength)));
        }
    }
}
