/*
 * Lives four evenings for each of two seeds through Evenings.Live and fails with the fault text it
 * returns.
 */
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class EveningsTests
{
    /// <summary>The benchmark's "evenings 500" lives through many more.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void What_was_packed_fights_the_next_evening_whatever_happened_in_the_night(int seed)
    {
        var fault = Evenings.Live(seed, count: 4).Fault;
        Assert.True(fault is null, fault);
    }
}
