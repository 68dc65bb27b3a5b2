using Runemarch.Client.Battle.Flow;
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

    [Theory]
    [InlineData(50, 60)]
    [InlineData(60, 50)]
    public void Heroes_have_steps_and_strikes_in_their_own_turns_only(int first, int second)
    {
        // Both slow the other, who gets faster again when a turn ends.
        using var run = new BattleRun(new Pairing(first, second, 7));
        while (run.Scene.CurBattleState > PhaseState.SetCamera)
        {
            run.Step();
            if (run.Scene.CurBattleState == PhaseState.Hero)
            {
                Assert.All(
                    run.Scene.chessFactory.CharList.Where(static unit => unit.isHero() && !unit.isDead && !unit.IsInTeam(BattleGlobal.Instance.CurTeamID)),
                    static unit => Assert.Equal((0, 0), (unit.moveSpeed, unit.GetAttackTime())));
            }
        }
    }

    [Fact]
    public void Crafty_players_beat_clumsy_ones()
    {
        const int battles = 30, clumsy = 4, crafty = 7;
        var won = 0;
        for (var i = 0; i < battles; i++)
        {
            // The same heroes twice, with the sides changed.
            var (first, second) = (10 * (1 + i / 2 % 11), 10 * (1 + i / 2 * 3 % 11));
            var side = 1 + i % 2;
            using var run = new BattleRun(side == 1 ? new Pairing(first + crafty, second + clumsy, i) : new Pairing(second + clumsy, first + crafty, i));
            if (run.Play().Winner == side)
                won++;
        }
        Assert.True(won > battles * 3 / 4, $"{won} of {battles} battles were won");
    }
}
