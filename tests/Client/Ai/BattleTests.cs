using Xunit;

namespace Runemarch.Tests.Client.Ai;

public class BattleTests
{
    private static readonly int[] heroes = [601, 602, 603, 604, 605, 606, 607, 608];

    [Fact]
    public void Heroes_that_weigh_everything_beat_those_that_only_run_and_strike()
    {
        const int battles = 120;
        var (won, decided) = (0, 0);
        for (var i = 0; i < battles; i++)
        {
            // Each draw of heroes is fought twice, with the sides changed.
            var drawn = (int[])heroes.Clone();
            new Random(i / 2).Shuffle(drawn);
            var simple = 1 + i % 2;
            using var battle = new Skirmish(i, drawn[..2], drawn[2..4], simple);
            var winner = battle.Play();
            if (winner != 0)
                decided++;
            if (winner == 3 - simple)
                won++;
        }
        Assert.True(decided > battles * 9 / 10, $"{decided} of {battles} battles were decided");
        Assert.True(won > battles * 8 / 10, $"{won} of {battles} battles were won");
    }
}
