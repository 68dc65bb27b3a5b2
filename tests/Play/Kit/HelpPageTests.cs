using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Tutorial;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class HelpPageTests : IDisposable
{
    private readonly KitPage page = new();

    public void Dispose() => page.Dispose();

    [Fact]
    public void A_chapter_shows_its_own_things_and_a_new_page_keeps_none_of_the_old()
    {
        var help = page.Add<InfoPageHandler>("infoPage");
        page.Game.In(() =>
        {
            help.SetInfo("Old", [new("Gone", "Gone")], [new(0, GameDef.REWARD_TYPE_GOLD, 0, 5, Vector2.Zero, 1)], null);
            help.SetInfo("Help", [new("One", "First text"), new("Two", "Second text")],
                [new(0, GameDef.REWARD_TYPE_GOLD, 0, 20, new Vector2(170, -200), 1)], [new(1, 103, "Lesson", "Watch it", new Vector2(0, -300), 1)]);
            help.Show();
        });
        page.Game.Wait(1);
        Assert.Equal(("First text", 1, 0), Seen());

        page.Game.Click(page.Game.Pixels(-230, 305));
        page.Game.Wait(0.5);
        Assert.Equal(("Second text", 0, 1), Seen());
        // The mark stands behind the chapter that was touched.
        Assert.Equal(-95, help.selectMenu.indicator.LocalPosition.Y);

        page.Game.Click("btnBack");
        page.Game.Wait(0.5);
        Assert.False(help.Object.Active);

        // The screen is left with its help open, and found without it.
        page.Game.In(() =>
        {
            help.Show();
            page.Root.Active = false;
            page.Root.Active = true;
        });
        Assert.False(help.Object.Active);

        (string, int, int) Seen() => page.Game.In(() => (help.labelContent.Text, help.Object.GetAllBelow<RewardItemHandler>(false).Count, help.Object.GetAllBelow<TutorialHandler>(false).Count));
    }
}
