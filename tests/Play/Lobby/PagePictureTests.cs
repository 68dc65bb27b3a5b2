/*
 * Plays through the lobby pages in LobbyPages.Ways and collects the pictures that frames draw
 * without their being in GameStart's early or page lists. The frame callback fills the set while
 * the loop clicks its way around, so the set is judged only after the last page.
 */
using Runemarch.Client.Boot;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class PagePictureTests
{
    /// <summary>
    /// A picture exactly 128 wide still passes; only wider ones are reported.
    /// </summary>
    private const int Tiny = 128;

    /// <summary>One that isn't lets the player wait before an old page: enter it in <see cref="GameStart"/>.</summary>
    [Fact]
    public void Every_picture_of_a_page_is_unpacked_before_the_page_opens()
    {
        using var game = new GameRun(server: static options => options with { PrepareNewcomer = Seeds.Busy });
        var ready = game.In(() => GameStart.EarlyPictures(game.Host.Assets).Concat(GameStart.PagePictures(game.Host.Assets)).Select(static entry => entry.Picture).ToHashSet());
        var late = new SortedSet<string>();
        // Hooked up before the first click, so the frames in which a page opens are examined too.
        game.Shown = frame => late.UnionWith(frame.Batches
            .Select(static batch => batch.Material.MainTexture)
            .OfType<Texture>()
            .Where(picture => picture is { Reader: not null, StartsEmpty: false, Width: > Tiny } && !ready.Contains(picture))
            .Select(static picture => picture.Name));

        foreach (var (button, page) in LobbyPages.Ways)
        {
            game.Await(button);
            game.Click(button);
            Assert.True(game.WaitUntil(() => game.Shows(page)));
            LobbyPages.Leave(game);
        }

        Assert.Empty(late);
    }
}
