using System.Runtime.InteropServices;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Battle;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>A battle on the screen, played by hand: what each frame costs before the driver gets it, and until it is shown.</summary>
internal sealed class ShownBattle : IDisposable
{
    // Clocks that count only while this process, or this thread, works
    private const int ProcessTime = 2;
    public const int ThreadTime = 3;

    private readonly GameRun game = new();
    private readonly Window? window;
    private double before;

    /// <summary>Processor time of this thread: other work on the machine doesn't count.</summary>
    public List<double> Steps { get; } = [];

    /// <summary>Of all threads: a driver without a graphics card draws on several.</summary>
    public List<double> Draws { get; } = [];

    public int MostCalls { get; private set; }

    public int MostCorners { get; private set; }

    public ShownBattle(Window? window)
    {
        this.window = window;
        Log.Output = static _ => { };
        game.EnterSkirmish();
        game.WaitUntil(() => game.Shows("Btn_start"), 60);
        game.Wait(1);
        game.Click("Btn_start");
        game.WaitUntil(MousePlayer.MayAct, 60);
    }

    public void Dispose() => game.Dispose();

    /// <summary>Plays on, and lets much happen at once now and then.</summary>
    public void Play(int seconds)
    {
        var player = new MousePlayer(game);
        game.Stepping = () => before = Now(ThreadTime);
        game.Shown = Note;
        for (var second = 0; second < seconds && !game.Shows("Panel_battle_sub"); second++)
        {
            if (second % 5 == 0)
                game.In(Crowd);
            player.Act();
            game.Wait(1);
        }
        (game.Stepping, game.Shown) = (null, null);
    }

    /// <summary>A hit, a word and a text over every unit, and coins.</summary>
    private static void Crowd()
    {
        var display = PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!;
        var hero = SceneBattle.Instance.CurrentPlayer!;
        foreach (var unit in hero.chessFactory.CharList)
        {
            display.AddChat(unit, 0);
            EffectObject.PlayEffect(10, Map.Instance.MapToWorldPoint(unit.chessPosition, unit.volume), SceneBattle.Instance.Object);
            UIHUDManager.Instance.AddText(unit.chessPosition, 1, "-123", Color.White, UITextType.Damage);
        }
        display.PlayCoinFlyAnimation(hero, Map.Instance.MapToWorldPoint(new MapVector(1, 5), 1), 40, hero.Money, hero.Money);
        display.MarkUIDirty();
    }

    private void Note(Frame frame)
    {
        Steps.Add(Now(ThreadTime) - before);
        MostCalls = Math.Max(MostCalls, frame.Batches.Count);
        MostCorners = Math.Max(MostCorners, frame.VertexCount);
        if (window is null)
            return;
        var start = Now(ProcessTime);
        window.Draw(frame);
        Draws.Add(Now(ProcessTime) - start);
    }

    /// <summary>Milliseconds of work so far.</summary>
    public static double Now(int clock)
    {
        _ = clock_gettime(clock, out var time);
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Moment time);

    [StructLayout(LayoutKind.Sequential)]
    private struct Moment
    {
        public long Seconds;
        public long Nanoseconds;
    }
}
