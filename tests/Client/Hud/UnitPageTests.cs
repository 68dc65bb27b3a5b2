/*
 * Checks bar widths, where 790 stands for maximum plus shield: 300 of 400 with a shield of 100
 * gives 300/500 and 400/500.
 */
using Runemarch.Client.Ui.Battle;
using Xunit;

namespace Runemarch.Tests.Client.Hud;

public sealed class UnitPageTests
{
    /// <summary>
    /// A maximum of 0 gives no width, even with a shield of 50.
    /// </summary>
    [Theory]
    [InlineData(300, 400, 100, 474, 632)]
    [InlineData(400, 400, 0, 790, 790)]
    [InlineData(400, 400, 100, 632, 790)]
    [InlineData(0, 0, 50, 0, 0)]
    public void The_shield_lengthens_the_bar_behind_that_of_life(int life, int most, int shield, int lifeWidth, int shieldWidth) =>
        Assert.Equal((lifeWidth, shieldWidth), aGroupHeroInfo.BarWidths(life, most, shield));
}
