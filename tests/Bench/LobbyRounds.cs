/*
 * Measures in a running game how long lobby screens take to open and whether memory grows over
 * rounds of battle. Run opens each screen twice through Open, times the way into the lobby through
 * Enter, and then lets Evening play the rounds. All of them drive the same game in turn, so each
 * has to leave it in the lobby for the next. The exit code is 0 if the screens and the memory keep
 * their limits; the time of Enter is printed but not judged.
 */
using System.Diagnostics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>A screen opens within 100 ms the first time and by the frame after the click from then on; an evening of battles doesn't make the game grow.</summary>
internal static class LobbyRounds
{
    private const double FirstTime = 100;
    private const double Frame = 1000 / 30.0;
    private const int WarmRounds = 5;

    public static int Run(int rounds)
    {
        Log.Output = static _ => { };
        using var game = new GameRun(server: static options => options with { PrepareNewcomer = Seeds.Busy });
        var isKept = true;
        foreach (var (button, shows) in LobbyPages.Ways)
        {
            // The tuple is evaluated from left to right, so the first opening is the cold one.
            var (first, again) = (Open(game, button, shows), Open(game, button, shows));
            var isQuick = first.Milliseconds <= FirstTime && again is { Frames: <= 2, Work: <= Frame };
            Console.WriteLine($"{(isQuick ? "  " : "! ")}{shows,-24} first {first}, again {again}");
            isKept &= isQuick;
        }
        Console.WriteLine($"  {"The lobby itself",-24} {Enter(game)}");
        // Evening stands on the left so that it runs even if a screen was too slow.
        return Evening(game, rounds) && isKept ? 0 : 1;
    }

    /// <summary>From the release of the button to the first frame with the screen in it.</summary>
    private static Opening Open(GameRun game, string button, string shows)
    {
        game.Await(button);
        game.Wait(1);
        var place = game.PlaceOf(button);
        // Press and release are a frame apart, and the count starts after the release.
        game.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        game.Step();
        game.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
        var (frames, work, waited) = (0, 0.0, 0.0);
        // Starting with the cost of a full frame adds no waiting before the first one. Frames of
        // 10 and 5 ms give 15 ms of work and 23.3 ms of waiting, 38.3 ms in all. A screen that
        // doesn't show within 30 frames ends near 1,000 ms and so misses the limit.
        for (var cost = Frame; frames < 30 && !game.Shows(shows); frames++)
        {
            // A frame that is done early waits for the next.
            waited += Math.Max(0, Frame - cost);
            var before = ShownBattle.Now(ShownBattle.ThreadTime);
            game.Host.Step(Frame / 1000);
            work += cost = ShownBattle.Now(ShownBattle.ThreadTime) - before;
        }
        game.Wait(1);
        LobbyPages.Leave(game);
        return new Opening(work + waited, work, frames);
    }

    /// <summary>Behind the loading screen.</summary>
    private static Opening Enter(GameRun game)
    {
        var (before, first) = (ShownBattle.Now(ShownBattle.ThreadTime), game.In(static () => Time.Frame));
        game.In(static () => SceneController.Instance.SwitchScene("lobby", null, showLoading: false));
        game.WaitUntil(static () => !SceneController.Instance.isLoading);
        // Taken before WaitForLobby, so that this wait isn't counted.
        var entry = new Opening(0, ShownBattle.Now(ShownBattle.ThreadTime) - before, game.In(static () => Time.Frame) - first);
        game.WaitForLobby();
        // The larger of work and frame time: 12 frames with 250 ms of work count as 400 ms.
        return entry with { Milliseconds = Math.Max(entry.Work, entry.Frames * Frame) };
    }

    private static bool Evening(GameRun game, int rounds)
    {
        var party = new Party(game);
        var early = (Managed: 0.0, Whole: 0.0);
        for (var round = 1; round <= rounds; round++)
        {
            game.EnterSkirmish(round % 8, round % 4);
            party.Fight();
            game.WaitUntil(static () => Client.Boot.SceneGlobal.Instance.isMissionNoteEmpty(), 60);
            game.WaitForLobby();
            if (round == WarmRounds)
                early = Memory(round);
        }
        // With five rounds or fewer there is no later state to compare, and the answer is true.
        // Otherwise both figures may grow by a tenth since round 5.
        return rounds <= WarmRounds || (Memory(rounds) is var late && late.Managed <= 1.1 * early.Managed && late.Whole <= 1.1 * early.Whole);
    }

    private static (double Managed, double Whole) Memory(int round)
    {
        // Garbage is collected first, so that the figures show what is still held and not what
        // merely awaits collection.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        using var process = Process.GetCurrentProcess();
        var memory = (Managed: GC.GetTotalMemory(true) / 1e6, Whole: process.WorkingSet64 / 1e6);
        Console.WriteLine($"After {round} rounds: {memory.Managed:0.0} MB of objects, {memory.Whole:0} MB in all");
        return memory;
    }

    private readonly record struct Opening(double Milliseconds, double Work, int Frames)
    {
        public override string ToString() => $"{Milliseconds,4:0} ms ({Work:0} of work in {Frames} frames)";
    }
}
