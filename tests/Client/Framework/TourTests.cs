using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class TourTests
{
    [Fact]
    public void A_run_is_the_same_whether_anybody_looks_or_not()
    {
        using var unseen = new Tour();
        unseen.Host.Drawing.IsWanted = false;
        var expected = unseen.Run();
        using var seen = new Tour();
        var corners = 0;
        seen.Shown = frame => corners += frame.VertexCount;

        Assert.Equal(expected, seen.Run());
    }
}
