/*
 * Checks how a unit's life bar is sized and filled: SetAnchor widens the sprites for a large unit,
 * and SetHP turns life and shield into fill amounts. Each test builds the bar by hand inside an
 * entered host and sets just the sprites that its call needs.
 */
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Hud;

public sealed class HPHandlerTests
{
    [Fact]
    public void A_large_units_bar_is_filled_from_end_to_end()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("bar");
        var bar = thing.Add<HPHandler>();
        (bar.hpRoot, bar.hpBar, bar.shieldBar) = (thing.Add<Sprite>(), new SceneObject("life", thing).Add<Sprite>(), new SceneObject("shield", thing).Add<Sprite>());
        bar.hpRoot.SetSize(88, 16);
        bar.hpBar.SetSize(82, 10);
        bar.shieldBar.SetSize(82, 10);

        bar.SetAnchor(new SceneObject("unit"), 2);

        // Twice the root's width less the 6 by which the root exceeds the bar: 2 × 88 - 6 = 170,
        // where doubling the bar itself would give 164.
        Assert.Equal((170, 170), (bar.hpBar.Width, bar.shieldBar.Width));
    }

    /// <summary>
    /// The shield's fill includes the life. 90 + 30 exceeds 100, so both are measured against 120:
    /// 90 / 120 = 0.75 and 1. A maximum of 0 gives 0.
    /// </summary>
    [Theory]
    [InlineData(100, 40, 30, 0.4f, 0.7f)]
    [InlineData(100, 90, 30, 0.75f, 1)]
    [InlineData(100, 0, 0, 0, 0)]
    [InlineData(0, 0, 0, 0, 0)]
    public void Life_and_shield_share_the_bar_when_they_are_more_than_it_holds(int max, int now, int shield, float life, float both)
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("bar");
        var bar = thing.Add<HPHandler>();
        bar.hpBar = new SceneObject("life", thing).Add<Sprite>();
        bar.shieldBar = new SceneObject("shield", thing).Add<Sprite>();

        bar.SetHP(max, now, shield);

        Assert.Equal((life, both), (bar.hpBar.fillAmount, bar.shieldBar.fillAmount));
    }
}
