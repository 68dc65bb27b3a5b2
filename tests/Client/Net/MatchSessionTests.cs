using Runemarch.Client.Net;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Net;

public sealed class MatchSessionTests : IDisposable
{
    private readonly Host _host = new();
    private readonly World.Scope _scope;

    public MatchSessionTests() => _scope = _host.Enter();

    public void Dispose()
    {
        _scope.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void Invitations_run_out_and_can_be_withdrawn()
    {
        var match = ManagerMatch.Instance;
        foreach (var (player, seconds) in new[] { (1u, 1f), (2u, 60f), (3u, 1f), (2u, 60f), (4u, 60f) })
        {
            var invite = new SingleInvite { PlayerID = player };
            invite.timer.Start(seconds);
            match.AddInvite(invite);
        }
        _host.Step(2);
        match.CancelInvite(2);
        Assert.Equal(4u, match.DeQueueInvite()!.PlayerID);
        Assert.False(match.IsGetInvite());
        Assert.Null(match.DeQueueInvite());
        Assert.Null(match.CurInvite);
    }

    [Fact]
    public void A_room_is_ready_when_it_is_full_and_locked()
    {
        var match = ManagerMatch.Instance;
        Assert.True(match.AllReady());
        match.MaxPlayerNum = 2;
        match.PlayerList.Add(new MatchPlayer { PlayerID = 1, isLock = true });
        Assert.False(match.AllReady());
        match.PlayerList.Add(new MatchPlayer { PlayerID = 2 });
        Assert.False(match.AllReady());
        match.PlayerList[1].isLock = true;
        match.PlayerList.Add(new MatchPlayer());
        Assert.True(match.AllReady());
    }

    [Theory]
    [InlineData(499, 0, 0, 0)]
    [InlineData(525, 1, 0, 0)]
    [InlineData(600, 4, 0, 1)]
    [InlineData(1000, 20, 1, 0)]
    [InlineData(2999, 99, 4, 4)]
    [InlineData(3000, 100, 5, 0)]
    [InlineData(3001, 100, 5, 0)]
    public void The_first_score_gives_rank_grade_and_level(int score, int rank, int grade, int level)
    {
        var standing = new PlayerRank { Rank = 0, Rank_Score = score };
        Assert.Equal((rank, grade, level), (standing.Rank, standing.Grade, standing.Level));
    }

    [Fact]
    public void A_rank_that_was_set_outlives_the_score()
    {
        var standing = new PlayerRank { Rank = 30, Rank_Score = 1000 };
        Assert.Equal((30, 1, 2), (standing.Rank, standing.Grade, standing.Level));
        Assert.Equal(0, PlayerRank.GetGrade(-25));
    }
}
