using System.Numerics;
using Runemarch.Desktop;
using Xunit;

namespace Runemarch.Tests.Desktop;

public sealed class WindowSizeTests
{
    /// <summary>The pointer's corners and its middle, in a window of 720 by 1280 units.</summary>
    [Theory]
    [InlineData(1, 0, 0, 0.5f, 1279.5f)]
    [InlineData(1, 719, 1279, 719.5f, 0.5f)]
    [InlineData(2, 0, 0, 0.5f, 2559.5f)]
    [InlineData(2, 360, 640, 720.5f, 1279.5f)]
    [InlineData(2, 719.5f, 1279.5f, 1439.5f, 0.5f)]
    public void The_pointer_is_on_the_dot_that_lies_under_it(float fineness, float across, float down, float x, float y) =>
        Assert.Equal(new Vector2(x, y), new WindowSize(720, 1280, fineness).DotAt(across, down));

    [Theory]
    [InlineData(1080, 0, 547, 972)]
    [InlineData(1080, 1920, 547, 972)]
    [InlineData(768, 0, 389, 691)]
    public void A_window_that_is_too_high_shrinks_to_the_middle_of_its_monitor(int monitorHeight, int left, int width, int height)
    {
        var place = WindowSize.Fit(720, 1280, (left, 0, 1920, monitorHeight))!.Value;
        Assert.Equal((width, height), (place.Width, place.Height));
        Assert.Equal(left + (1920 - width) / 2, place.Left);
        // Room for a title bar above and a task bar below.
        Assert.InRange(place.Top, monitorHeight / 25, monitorHeight - height);
    }

    [Theory]
    [InlineData(1440)]
    [InlineData(0)]
    public void A_window_that_fits_and_one_on_an_unknown_monitor_stay(int monitorHeight) =>
        Assert.Null(WindowSize.Fit(720, 1280, (0, 0, 2560, monitorHeight)));
}
