/*
 * Plays the opening film on a test server and photographs it at set seconds, counted from when its
 * close button first shows.
 */
using Runemarch.Server.Web;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Gallery;

/// <summary>The opening film, at the moments that matter.</summary>
internal sealed class FilmTour : Tour
{
    private static readonly double[] moments = [2.6, 6.5, 9.6, 12.4, 16.5, 19, 21.3, 26.9, 30.1, 31.1, 32.9, 35.5, 37.4, 39];

    protected override void Walk()
    {
        using var server = new TestServer();
        using var run = GameRun.Launch(Device(), HomeDoor.DoorOf(() => server.Game));
        run.WaitUntil(() => run.Shows("btnIntroAnimClose"), 60);
        var began = run.Host.Clock.Now;
        foreach (var moment in moments)
        {
            // Waits just for the remainder, so delays don't add up; 2.6 seconds is named 026.
            run.Wait(began + moment - run.Host.Clock.Now);
            Picture(run, $"{moment * 10:000}");
        }
    }
}
