using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Some rounds in which much goes wrong. The benchmark's "rounds 1 --seed N" tells every step of one.</summary>
public sealed class RoundTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(9)]
    [InlineData(11)]
    public void Whatever_happens_around_a_match_all_come_home_and_client_and_server_agree(int seed)
    {
        var tale = Round.Play(seed);
        Assert.True((tale.Stuck ?? tale.Differs) is null, $"{tale.Kind}: {tale.Stuck ?? tale.Differs}\n{string.Join('\n', tale.Steps)}");
    }
}
