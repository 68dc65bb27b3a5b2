/*
 * Measures the engine in separate scenarios and holds each figure against a fixed limit. A public
 * method builds or receives what it needs, warms it up where that matters, reduces many samples to
 * a least, middle or worst value, and passes text and verdict to Line, which prints them and folds
 * the verdict into IsKept. Tables gives a cold figure only when it runs before anything has loaded
 * the same tables or compiled that code. Several methods silence the global Log.Output and leave
 * it so for whatever runs after them.
 */
using System.Diagnostics;
using Raylib_cs;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Bench;

/// <summary>What the engine promises, measured in seconds: one line a promise.</summary>
internal sealed partial class Report
{
    /// <summary>
    /// Thirty frames a second. It is both the time that a step advances and the frame budget behind
    /// the drawing limit in ShownBattle.
    /// </summary>
    private const double FrameLength = 1 / 30.0;

    /// <summary>
    /// Line only ever ANDs into this, so one missed promise keeps it false for good.
    /// </summary>
    public bool IsKept { get; private set; } = true;

    /// <summary>The first load of a program's life: nothing is compiled yet and no file is open.</summary>
    public void Tables()
    {
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(ContentFolder.Find());
        // Passing true collects garbage first, so the difference between the two readings is what
        // the tables keep, not what loading threw away. Both collections lie outside the measured
        // time.
        var memory = GC.GetTotalMemory(true);
        var watch = Stopwatch.StartNew();
        // A single & runs the second load even when the first fails, so the time covers both.
        var isComplete = GameDataInternal.Instance.LoadDesignDataFromAsset("en") & GameData.Instance.LoadDesignDataFromBundle("en");
        var time = watch.Elapsed.TotalMilliseconds;
        memory = GC.GetTotalMemory(true) - memory;
        Line("All design tables", $"{time:0} ms from cold, {memory / 1e6:0.0} MB", isComplete && time < 100 && memory < 20e6);
    }

    public void Steps()
    {
        // The private overload disposes the host it is given, so each call needs a fresh one.
        // 500,000 steps a second leaves 2 microseconds a step, 50,000 leaves 20.
        Steps("Empty scene", Stages.Empty(), 500_000);
        Steps("300 idle widgets", Stages.Idle(300), 50_000);
    }

    /// <summary>Ten thousand chains that wait, half for a time and half for another chain.</summary>
    public void Tasks()
    {
        const int count = 10_000;
        using var scope = new World().Enter();
        var executer = new PyxCoroutineExecuter();
        executer.AddOrderedTask(new PyxWaitForSeconds(1e6f));
        for (var i = 0; i < count; i++)
            executer.AddParalleledTask(i % 2 == 0 ? new PyxWaitForSeconds(1e6f) : new PyxWaitForCoroutine(executer));
        // A warm-up: what the first updates cost in time or memory stays out of both measurements
        // below.
        for (var i = 0; i < 1000; i++)
            executer.Update();

        // The full capacity is reserved before the first memory reading. A list that grew inside
        // the loop would allocate and break the demand for exactly zero bytes.
        var times = new List<double>(1000);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1000; i++)
        {
            var start = Stopwatch.GetTimestamp();
            executer.Update();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        var middle = Middle(times);
        Line($"{count:N0} waiting tasks", $"{middle:0.000} ms a tick, {allocated} bytes", middle < 0.2 && allocated == 0);
    }

    /// <summary>
    /// The same computer battles again and again. What a step costs is the least it ever took: it is always the same step,
    /// and everything else that the machine did meanwhile only adds to it.
    /// </summary>
    public void Battles()
    {
        const int rounds = 8;
        Log.Output = static _ => { };
        var skins = Bench.Battles.Skins(everyLevel: true);
        var rate = 0.0;
        // Holds one entry for each decision of a round, in order: the shortest time seen for it in
        // any round so far.
        var thoughts = new List<double>();
        for (var round = 0; round < rounds; round++)
        {
            // The index starts again with each round, so that entry n means the same decision
            // every time. This needs battles that repeat exactly; a round with more decisions than
            // the first would run past the list's end.
            var (halfTurns, thought) = (0, 0);
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < 50; i++)
            {
                // The skins and the seed depend on i alone, so each round plays the same fifty
                // battles. With 10 skins, i = 3 pairs skins 3 and 1, since 21 % 10 is 1.
                using var battle = new BattleRun(new Pairing(skins[i % skins.Count], skins[i * 7 % skins.Count], i));
                battle.Think = hero =>
                {
                    var before = Stopwatch.GetTimestamp();
                    var acted = hero.Think();
                    var time = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
                    if (round == 0)
                        thoughts.Add(time);
                    else
                        thoughts[thought] = Math.Min(thoughts[thought], time);
                    thought++;
                    return acted;
                };
                halfTurns += battle.Play().SubTurns;
            }
            // The best round counts. Its time includes setting up and disposing the battles, not
            // just playing them.
            rate = Math.Max(rate, halfTurns / Stopwatch.GetElapsedTime(start).TotalSeconds);
        }
        var (middle, worst) = (Middle(thoughts), thoughts.Max());
        Line("A computer player's decision", $"{middle:0.000} ms in the middle, {worst:0.000} ms at worst", middle < 0.3 && worst < 2);
        Line("Whole battles", $"{rate:N0} half-turns a second", rate >= 2000);
    }

    /// <summary>What a step of a unit costs on a crowded board: heroes and minions of both sides weigh what they could do to each cell.</summary>
    public void ThreatMaps()
    {
        const int crowd = 30;
        Log.Output = static _ => { };
        var skins = Bench.Battles.Skins();
        using var battle = new BattleRun(new Pairing(skins[0], skins[1], 1));
        for (var i = 0; i < 100; i++)
            battle.Step();
        var board = battle.Scene.chessFactory;
        // Fills free cells row by row until the crowd is reached or the board ends. Cell 7 copies
        // the kind of unit 1 (7 % 6) and passes 2 as the side (1 + 7 % 2). The list must already
        // hold six units.
        for (var cell = 0; board.CharList.Count < crowd && cell < MapVector.MAP_WIDTH * MapVector.MAP_HEIGHT; cell++)
        {
            var pos = new MapVector(cell % MapVector.MAP_WIDTH, cell / MapVector.MAP_WIDTH);
            if (board.GetCharObjsByPos(pos).Count == 0)
                board.CreateComObject(board.CharList[cell % 6].dataID, pos, 1 + cell % 2, null);
        }
        foreach (var unit in board.CharList)
            unit.ForceUpdateCharAbility();

        var (worst, sum) = (0.0, 0.0);
        foreach (var unit in board.CharList)
        {
            // The least of 200 rebuilds stands for this unit, which filters out interruptions by
            // other work. The limit below applies to the costliest unit; the average is only
            // printed.
            var least = Enumerable.Range(0, 200).Min(_ =>
            {
                var start = Stopwatch.GetTimestamp();
                unit.CacuAttackTable();
                return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            });
            (worst, sum) = (Math.Max(worst, least), sum + least);
        }
        Line($"Threat maps among {board.CharList.Count} units", $"{sum / board.CharList.Count:0.0000} ms a rebuild, {worst:0.0000} ms at worst", worst < 0.3);
    }

    /// <summary>The engine's whole frame against a loop that only sends and draws the same corners, turn and turn about.</summary>
    public void Drawing(Window window)
    {
        foreach (var moves in new[] { false, true })
        {
            using var host = Stages.Crowd(2000, 200, moves);
            // The host takes the real window's size, so it lays out its frames for the screen they
            // are drawn on.
            host.Device = new HeadlessDevice { Width = Raylib.GetScreenWidth(), Height = Raylib.GetScreenHeight() };
            for (var i = 0; i < 60; i++)
                window.Draw(host.Step(FrameLength));
            var frame = host.Step(FrameLength);
            // Built once from a single frame, so the plain loop repeats the same corners while the
            // host goes on stepping.
            var plain = new HandWritten(frame);
            var (ours, least) = (new List<double>(), new List<double>());
            for (var round = 0; round < 20; round++)
            {
                // One sample averages 20 frames, and the two sides alternate so that a drift in
                // the machine's speed touches both. This side pays for the step as well as the
                // drawing: 2.5 ms against 2.0 ms gives 1.25 and passes.
                ours.Add(CpuSeconds(() => window.Draw(host.Step(FrameLength)), 20));
                least.Add(CpuSeconds(() =>
                {
                    Raylib.BeginDrawing();
                    plain.Draw();
                    Raylib.EndDrawing();
                }, 20));
            }
            var (a, b) = (Middle(ours), Middle(least));
            Line($"2000 {(moves ? "moving" : "still")} sprites, 200 labels", $"{frame.VertexCount} corners in {frame.Batches.Count} draw calls, {a * 1000:0.00} ms against {b * 1000:0.00} ms: {a / b:0.00} times", a / b <= 1.3);
        }
    }

    /// <summary>The busiest tenth of a battle's frames.</summary>
    public void ShownBattle(Window window)
    {
        using var battle = new ShownBattle(window);
        battle.Play(60);
        var (step, draw) = (Busiest(battle.Steps), Busiest(battle.Draws));
        Line("A busy battle", $"{step:0.0} ms a frame until the driver has it", step < 4);
        // Without a graphics card, on two cores.
        Line("A busy battle", $"{draw:0} ms of all cores to show a frame of {battle.MostCorners} corners in {battle.MostCalls} draw calls", draw < 2 * 1000 * FrameLength);
    }

    /// <summary>
    /// The value at nine tenths of the sorted list, not an average of what lies above. Of 60 times
    /// it takes index 54, with five after it. An empty list throws.
    /// </summary>
    private static double Busiest(List<double> times) => times.Order().ElementAt(times.Count * 9 / 10);

    private void Steps(string name, Host host, double promised)
    {
        using var running = host;
        // Half a second of unmeasured steps comes first, before the allocation count starts.
        Time(host, 0.5);
        var before = GC.GetAllocatedBytesForCurrentThread();
        // The fastest of five runs, as other work on the machine can only slow a run down.
        var rate = Enumerable.Range(0, 5).Max(_ => Time(host, 0.4));
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Line(name, $"{rate:N0} steps a second (promised {promised:N0})", rate >= promised);
        Line(name, $"{allocated / rate:0.000} bytes a frame", allocated / rate < 1);
    }

    /// <summary>
    /// Reads the clock once in a hundred steps, so that reading it hardly weighs on cheap steps.
    /// The loop overshoots the wanted time a little, so the rate divides by the time that really
    /// passed.
    /// </summary>
    private static double Time(Host host, double seconds)
    {
        var watch = Stopwatch.StartNew();
        var steps = 0;
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            for (var i = 0; i < 100; i++)
                host.Step(FrameLength);
            steps += 100;
        }
        return steps / watch.Elapsed.TotalSeconds;
    }

    /// <summary>Of all threads: a driver without a graphics card draws on several.</summary>
    private static double CpuSeconds(Action frame, int times)
    {
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        for (var i = 0; i < times; i++)
            frame();
        // Drops what the Process object has cached, so that the second reading is current.
        process.Refresh();
        return (process.TotalProcessorTime - before).TotalSeconds / times;
    }

    public void Shelves()
    {
        Log.Output = static _ => { };
        // The prefix is needed: inside this class, Shelves alone means the method.
        var costs = Bench.Shelves.Measure();
        var (middle, worst) = (Middle(costs), costs.Max());
        Line($"{costs.Count:N0} frames of leafing through full shelves", $"{middle:0.00} ms in the middle, {worst:0.00} ms at worst", worst < 4);
    }

    /// <summary>
    /// The upper of the two middle values when the count is even: of four values, the third
    /// smallest. An empty list throws.
    /// </summary>
    private static double Middle(List<double> values) => values.Order().ElementAt(values.Count / 2);

    private void Line(string name, string result, bool kept)
    {
        IsKept &= kept;
        Console.WriteLine($"{(kept ? "kept  " : "MISSED")} {name}: {result}");
    }
}
