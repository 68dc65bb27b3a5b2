using Runemarch.Desktop;
using Xunit;

namespace Runemarch.Tests.Desktop;

public sealed class SurroundingsTests
{
    /// <summary>The window library would crash there. Nobody listens at the first; the second is no name of a display.</summary>
    [Theory]
    [InlineData("127.0.0.1:987")]
    [InlineData("nonsense")]
    public void A_display_that_lets_nobody_in_is_named_before_a_window_is_tried(string display)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only there a display can refuse");
        var own = Environment.GetEnvironmentVariable("DISPLAY");
        Environment.SetEnvironmentVariable("DISPLAY", display);
        try
        {
            Assert.StartsWith("No window opens here: ", Surroundings.Obstacle(), StringComparison.Ordinal);
        }
        finally
        {
            Environment.SetEnvironmentVariable("DISPLAY", own);
        }
    }
}
