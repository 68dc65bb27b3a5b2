using System.Diagnostics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Server.Web;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>What the way from the first picture to the lobby costs a player who has been there before.</summary>
internal static class Starts
{
    public static int Run(int rounds)
    {
        using var server = new TestServer();
        var folder = Directory.CreateTempSubdirectory("runemarch");
        Log.Output = static _ => { };
        for (var round = 1; round <= rounds; round++)
        {
            var before = Environment.CpuUsage.TotalTime;
            using var run = GameRun.Launch(new HeadlessDevice { DataFolder = folder.FullName }, HomeDoor.DoorOf(() => server.Game), static _ => ClientPrefs.IntroAnim = true);
            var toTitle = Measure(run, () => run.WaitUntil(() => run.Shows("btnGameStart"), 60));
            var toLobby = Measure(run, run.SignIn);
            Console.WriteLine($"{round}: to the title {toTitle}; to a lobby at rest {toLobby}; {(Environment.CpuUsage.TotalTime - before).TotalSeconds:0.00} s of processor");
        }
        folder.Delete(recursive: true);
        return 0;
    }

    /// <summary>A window waits for its next frame, and a slow frame makes the player wait.</summary>
    private static string Measure(GameRun run, Action way)
    {
        var (watch, began) = (Stopwatch.StartNew(), run.Host.Clock.RealNow);
        way();
        return $"{run.Host.Clock.RealNow - began:0.00} s of frames and {watch.Elapsed.TotalSeconds:0.00} s of work";
    }
}
