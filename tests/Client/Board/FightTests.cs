/*
 * Plays twelve half-turns of a seeded random fight and compares the joined states, so that showing
 * a fight can't change how it goes.
 */
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class FightTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    public void A_fight_is_the_same_with_and_without_a_scene(int seed)
    {
        var unseen = Play(seed, false);
        Assert.Equal(unseen, Play(seed, true));
        // Without this, a State that stays the same whatever happens would pass too.
        Assert.NotEqual(unseen, Play(seed + 100, false));
    }

    /// <summary>The state after every half-turn.</summary>
    private static string Play(int seed, bool isShown)
    {
        using var fight = new RandomFight(seed, isShown);
        var states = new List<string>();
        for (var turn = 0; turn < 12; turn++)
        {
            fight.PlayHalfTurn();
            states.Add(fight.State);
        }
        return string.Join("\n\n", states);
    }
}
