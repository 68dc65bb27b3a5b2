using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine;

public sealed class LogTests
{
    [Theory]
    [InlineData("{0} {3}", "7 {3}")]
    [InlineData("{{{0}}} {3,4}", "{7} {3,4}")]
    [InlineData("{0,3}|{0:00}|{1}", "  7|07|{1}")]
    [InlineData("{ {0} {0,x} {99999999999}", "{ 7 {0,x} {99999999999}")]
    public void What_has_no_value_stays_and_the_rest_is_filled_in(string format, string text) => Assert.Equal(text, Log.Format(format, 7));
}
