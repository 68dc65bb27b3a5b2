using System.Diagnostics;
using Xunit;

namespace Runemarch.Tests.Client.Board;

public class FightTests
{
    [Fact]
    public void Fights_end_their_turns_and_are_the_same_with_and_without_a_scene()
    {
        var first = int.Parse(Environment.GetEnvironmentVariable("FIGHT") ?? "1");
        var count = int.Parse(Environment.GetEnvironmentVariable("FIGHTS") ?? "5");
        var failures = new List<string>();
        for (var seed = first; seed < first + count; seed++)
        {
            try
            {
                Assert.Equal(Play(seed, false), Play(seed, true));
            }
            catch (Exception fault)
            {
                failures.Add($"seed {seed}: {fault.GetType().Name} {fault.Message.Split('\n')[0]}\n{string.Join("\n", fault.StackTrace!.Split('\n').Where(static line => line.Contains("Runemarch.Client")).Take(5))}");
            }
        }
        var kinds = failures.GroupBy(static text => text[(text.IndexOf(':') + 1)..]).Select(static kind => $"{kind.Count()}x {kind.First()}");
        Assert.True(failures.Count == 0, string.Join("\n", kinds));
    }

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
