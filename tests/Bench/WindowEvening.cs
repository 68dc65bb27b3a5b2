using Raylib_cs;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>An evening in the real window, at a player's pace: what a page that opens first lets the player wait for, and what is done while nobody looks.</summary>
internal sealed class WindowEvening : IDisposable
{
    private const string Title = "Benchmark";
    private const double Frame = 1000 / 30.0;
    private const double LongestOpening = 100;
    private const int WarmRounds = 5;
    private const int Foes = 4;

    /// <summary>To see whether the game grows, one picture in so many will do.</summary>
    private const int FramesAPicture = 8;

    private readonly Window window = new(Title, Path.GetTempPath());
    private readonly GameRun game = new(server: static options => options with { PrepareNewcomer = Seeds.Busy });
    private readonly Party party;
    private double began;
    private double cost;
    private bool isKept = true;

    private WindowEvening() => party = new Party(game);

    public static int Run(int rounds)
    {
        Log.Output = static _ => { };
        using var evening = new WindowEvening();
        return evening.IsGood(rounds) ? 0 : 1;
    }

    public void Dispose()
    {
        game.Dispose();
        window.Dispose();
    }

    private bool IsGood(int rounds)
    {
        // The program has the first of these from its start on; a loading screen chooses one of the others by chance.
        var early = GameStart.EarlyPictures(game.Host.Assets).Select(static entry => entry.Asset)
            .Concat(Enumerable.Range(0, Backgrounds.Default + 1).Select(id => game.Host.Assets.Load<Texture>(Backgrounds.GetName(id)))).ToList();
        early.ForEach(asset => window.Prepare(asset as Texture ?? (asset as Atlas)?.Texture));
        window.WorkAhead = new WorkAhead(game.Host, window).DoNext;
        window.MayRest = () => game.In(static () => GameStart.IsInLobby);
        game.Stepping = () =>
        {
            window.BeginFrame(game.Host);
            began = ShownBattle.Now(ShownBattle.ThreadTime);
        };
        game.Shown = frame =>
        {
            window.EndFrame(game.Host, frame);
            cost = ShownBattle.Now(ShownBattle.ThreadTime) - began;
        };
        game.Wait(5);
        var openings = LobbyPages.Ways.Select(way => (Page: way.Shows, Milliseconds: Open(way.Button, way.Shows))).ToList();
        PutAway();
        Rest();
        Tell("Pictures unpacked inside a frame once the lobby stands", window.PicturesUnpackedInFrames, 0);
        Grow(rounds);
        GC.KeepAlive(early);
        var (page, longest) = openings.MaxBy(static opening => opening.Milliseconds);
        Console.WriteLine($"longest first opening: {page} {longest:0} ms");
        return isKept && longest <= LongestOpening;
    }

    /// <summary>Milliseconds from the release of the button to the first picture with the page in it.</summary>
    private double Open(string button, string page)
    {
        game.Await(button);
        var place = game.PlaceOf(button);
        game.Host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        game.Step();
        game.Host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
        var (took, isSeen) = (0.0, false);
        for (var frame = 0; !isSeen && frame < 60; frame++)
        {
            // A frame that is done early waits for the next.
            took += frame == 0 ? 0 : Math.Max(0, Frame - cost);
            var shown = window.ShownFrames;
            game.Step();
            took += cost;
            isSeen = window.ShownFrames > shown && game.Shows(page);
        }
        Console.WriteLine($"  {page,-24} {took,4:0} ms");
        game.Wait(1);
        LobbyPages.Leave(game);
        return took;
    }

    /// <summary>A battle goes on behind a window that is put away.</summary>
    private void PutAway()
    {
        game.EnterSkirmish();
        party.Begin();
        var desk = new WindowManager(Title);
        desk.PutAway();
        game.WaitUntil(static () => Raylib.IsWindowMinimized());
        var (shown, step) = (window.ShownFrames, game.In(static () => BattleTime.frameCount));
        game.Wait(5);
        Tell("Frames drawn while minimised", window.ShownFrames - shown, 0);
        Console.WriteLine($"  Steps of the battle meanwhile: {game.In(static () => BattleTime.frameCount) - step}");
        desk.BringBack();
        Party.Decide(game, game.In(static () => BattleGlobal.Instance.MyPlayerTeamID));
        party.Finish();
        game.WaitForLobby();
    }

    private void Rest()
    {
        window.RestAfter = 1;
        game.Wait(2);
        var shown = window.ShownFrames;
        game.Wait(10);
        Console.WriteLine($"  Frames a second of a lobby that only lies in view: {(window.ShownFrames - shown) / 10.0}");
        shown = window.ShownFrames;
        game.Host.Input.PointerMoved(Input.LeftButton, 1, 1);
        game.Step();
        Tell("Frames until the first input is seen", window.ShownFrames - shown, 1);
        window.RestAfter = double.PositiveInfinity;
    }

    private void Grow(int rounds)
    {
        var drawn = 0;
        game.Stepping = null;
        game.Shown = frame =>
        {
            if (drawn++ % FramesAPicture == 0)
                window.Draw(frame);
            else
                window.TakeSnapshots(frame);
        };
        var early = (Pictures: 0, Objects: 0);
        for (var round = 1; round <= rounds; round++)
        {
            game.EnterSkirmish(round % Foes, round % Foes);
            party.Fight();
            game.WaitUntil(static () => SceneGlobal.Instance.isMissionNoteEmpty(), 60);
            game.WaitForLobby();
            if (round == WarmRounds)
                early = Count();
        }
        if (rounds <= WarmRounds)
            return;
        var late = Count();
        Tell($"Pictures after round {rounds}", late.Pictures, early.Pictures);
        Tell($"Scene objects after round {rounds}", late.Objects, early.Objects);
    }

    /// <summary>Once the time is over for which the game keeps what it might need again: the grounds of the last battles, say.</summary>
    private (int Pictures, int Objects) Count()
    {
        game.Wait(PyxAssetData.DefaultTimeToLive / 1000 + 1);
        game.In(static () => PyxAssetManager.Instance.UnloadAssets());
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        game.Wait(20);
        return (window.PicturesHeld, game.In(() => game.Host.Roots.Sum(CountBelow)));
    }

    private static int CountBelow(SceneObject thing) => 1 + thing.Children.Sum(CountBelow);

    private void Tell(string what, int count, int wanted)
    {
        Console.WriteLine($"{(count == wanted ? "  " : "! ")}{what}: {count}{(count == wanted ? "" : $", not {wanted}")}");
        isKept &= count == wanted;
    }
}
