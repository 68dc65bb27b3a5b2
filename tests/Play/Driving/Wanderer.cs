using System.Diagnostics.CodeAnalysis;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>What came of a wander.</summary>
/// <param name="Fault">The first thing that went wrong, with the last steps before it; null when nothing did.</param>
public sealed record Wander(int Seed, string? Fault, bool IsStuck, IReadOnlyList<string> Steps, IReadOnlyList<string> Screens, IReadOnlySet<string> Seen);

/// <summary>
/// A whole client on a server of its own that clicks, drags, types and presses keys at random, while links are cut and days pass.
/// Now and then it must find the way home, and own there what the server says it owns.
/// </summary>
public sealed partial class Wanderer : IDisposable
{
    private const int StepsTold = 30;
    private const int FirstFrame = 180;

    private readonly int seed;
    private readonly Random chance;
    private readonly Turn? turn;
    private readonly List<string> steps = [];
    private readonly string[] screens;
    private readonly HashSet<string> seen = [];
    private GameRun game;
    private FingerFollower follower;
    private double timeBefore;
    private string? fault;
    private bool isStuck;

    private Wanderer(int seed, GameRun game, Turn? turn = null)
    {
        (this.seed, this.turn) = (seed, turn);
        chance = new Random(seed);
        screens = ScreensOf(game.Host);
        game.In(() => Log.Written += Hear);
        Use(game);
        ListenToServer();
    }

    private bool IsHasty => seed % 4 == 1;

    /// <summary>Links break under their requests again and again.</summary>
    private bool IsUnlucky => seed % 4 == 2;

    private double Now => timeBefore + game.Host.Clock.Now;

    public static Wander Walk(int seed, double minutes)
    {
        var kind = seed % (kinds.Length + 1);
        if (kind == kinds.Length)
            return WalkTogether(seed, minutes);
        var (width, height) = seed % 7 == 0 ? (1280, 720) : (720, 1280);
        using var wanderer = new Wanderer(seed, new GameRun(width, height, server: options => options with { Chance = new Random(seed), PrepareNewcomer = FirstOnly(kinds[kind]) }));
        return wanderer.Walk(minutes * 60);
    }

    /// <summary>Presses this and that in a game that somebody else goes on with, and leaves it at home: as it was, or started anew.</summary>
    public static GameRun Fiddle(GameRun game, int seed, int acts)
    {
        var wanderer = new Wanderer(seed, game);
        for (; acts > 0; acts--)
        {
            wanderer.ActAtRandom();
            game.Wait(0.4);
        }
        wanderer.GoHome();
        (wanderer.game.Stepping, wanderer.game.Shown) = (null, null);
        return wanderer.game;
    }

    /// <summary>The panels of other screens that are shown over the present one of the lobby.</summary>
    public static string Strays()
    {
        if (SceneLobby.Current is not { SubSceneName.Length: > 0 } lobby)
            return "";
        var own = (lobby.GetSubScene(lobby.SubSceneName) as LobbySubScene)?.PanelNames ?? [];
        return string.Join(", ", lobby.Object.GetAllBelow<LobbySubScene>(true).SelectMany(static scene => scene.PanelNames)
            .Except(own).Where(PanelManager.Instance.PanelIsActive));
    }

    public void Dispose() => game.Dispose();

    [MemberNotNull(nameof(game), nameof(follower))]
    private void Use(GameRun program)
    {
        game = program;
        follower = new FingerFollower(game) { MindsMissing = false };
        game.Stepping = Watch;
        game.Shown = _ => turn?.Pass();
    }

    private Wander Walk(double seconds)
    {
        // The way in takes a frame more or less.
        game.Step(Math.Max(0, FirstFrame - game.Host.Clock.Frame));
        var end = Now + seconds;
        try
        {
            while (Now < end && fault is null)
            {
                Roam(until: Math.Min(end, Now + chance.Next(40, 240)));
                GoHome();
                CompareBooks();
            }
        }
        catch (InvalidOperationException exception)
        {
            Fail(exception.ToString());
        }
        return new Wander(seed, fault, isStuck, [.. steps], screens, seen);
    }

    private void Roam(double until)
    {
        while (Now < until && fault is null)
        {
            losesNextAnswer |= IsUnlucky && chance.Next(10) == 0;
            if (chance.Next(ActsBetweenMishaps) == 0)
                MeetMishap();
            else if (!Play())
                ActAtRandom();
            if (game.Host.QuitRequested)
                StartAnew("the player has quit");
            // Mostly a glance, sometimes no look at all, seldom a long one.
            game.Step(chance.Next(20) switch { < 4 => 0, < 19 => chance.Next(4, 20), _ => chance.Next(30, 120) });
            LookForStrays();
        }
    }

    /// <summary>Chance alone would never end a lesson or a battle.</summary>
    private bool Play()
    {
        if (chance.Next(3) > 0 && Follow())
            return true;
        if (chance.Next(2) == 0 || !game.In(static () => MousePlayer.MayAct() && SceneBattle.Instance.CurrentPlayer is not null))
            return false;
        if (chance.Next(12) == 0 && !game.In(static () => BattleGlobal.Instance.IsTutorial || IsShared))
        {
            var winner = chance.Next(4) == 0 ? 2 : 1;
            Note($"team {winner} wins");
            Party.Decide(game, winner);
        }
        else if (game.Shows("UIBtnTurn"))
        {
            Note("a move");
            new MousePlayer(game).Act();
        }
        return true;
    }

    /// <summary>A panel of another screen would lie in those of the one that is shown. One that is on its way out may take a moment.</summary>
    private void LookForStrays()
    {
        if (game.In(Strays).Length == 0)
            return;
        game.Wait(0.5);
        if (game.In(Strays) is { Length: > 0 } strays)
            Fail($"{strays} over {game.In(Whereabouts)}");
    }

    /// <summary>Two clients must come to the end by themselves, or they would disagree about it.</summary>
    private static bool IsShared => ManagerMatch.Instance.GetPlayers().Count(static player => player.TeamID != 0) > 1;

    private bool Follow()
    {
        if (follower.Wanted is null)
            return false;
        Note("follow the finger");
        return follower.Act();
    }

    /// <summary>Before every frame. Few are drawn: that costs more than all the rest.</summary>
    private void Watch()
    {
        var frame = game.Host.Clock.Frame;
        game.Host.Drawing.IsWanted = frame % 60 == 0;
        if (frame % 8 == 0)
            game.In(() => seen.UnionWith(screens.Where(name => !seen.Contains(name) && IsSeen(name))));
        LoseAnswer();
    }

    /// <summary>A panel may also stand ready in the dark, behind the loading picture or beside the screen.</summary>
    private bool IsSeen(string name)
    {
        if (PanelManager.Instance.GetPanel(name) is not { IsActive: true } panel || (SceneController.Instance.isLoading && !name.StartsWith("Panel_loading", StringComparison.Ordinal)))
            return false;
        return panel.Object.GetAllBelow<Widget>().Exists(widget => widget.IsVisible
            && game.Host.Drawing.CameraOf(widget.Object.Layer)?.WorldToScreen(widget.WorldCenter) is { } place
            && place.X >= 0 && place.Y >= 0 && place.X < game.Host.Screen.Width && place.Y < game.Host.Screen.Height);
    }

    private void ListenToServer() => game.Server.Call(_ => Log.Written += Hear);

    private void Hear(LogLine line)
    {
        if (line.Type is LogType.Exception or LogType.Assert || (line.Type == LogType.Error && !IsRefusal(line.Text)))
            Fail($"{line.Text}\n{line.Trace}");
        else
            Note($"    log: {line.Text}");
    }

    private void Note(string step)
    {
        lock (steps)
            steps.Add($"{Now,7:0.0} s  {step}");
    }

    /// <summary>Also on the server's thread.</summary>
    private void Fail(string what)
    {
        lock (steps)
            fault ??= $"seed {seed}: {what.TrimEnd()}\nafter\n{string.Join('\n', steps.TakeLast(StepsTold))}";
    }

    private static string[] ScreensOf(Host host) =>
    [
        .. host.Assets.BuiltIn!.Entries.Select(static entry => entry.Name).Where(static name => name.StartsWith(PanelManager.PANELROOT + "/", StringComparison.Ordinal))
            .Select(static name => Path.GetFileName(name)).Except(outOfReach).Order(),
    ];
}
