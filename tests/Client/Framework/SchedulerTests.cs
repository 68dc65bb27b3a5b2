using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

/// <summary>
/// What small routines do, frame by frame. A routine writes a word whenever it runs; a bar ends each frame of 0.1 s.
/// </summary>
public sealed class SchedulerTests
{
    private static readonly (string What, string Expected, Action<Script> Start)[] traces =
    [
        ("ordered tasks follow each other within a frame", "a1|a2 b1|b2|",
            s => _ = s.Executer / s.Steps("a", 2) / s.Steps("b", 2)),
        ("chains run side by side", "a1 b1|a2 b2|",
            s => _ = s.Executer / s.Steps("a", 2) + s.Steps("b", 2)),
        ("a chain that is started by a routine runs in the same frame", "a1 b1 c1|",
            s => _ = s.Executer + s.Starts(s.Starts(s.Steps("c", 1), "b1"), "a1")),
        ("a nested routine starts and ends in the frames of its parent", "in n1|n2 out|",
            s => _ = s.Executer / s.Around(s.Steps("n", 2))),
        ("an empty routine takes no time", "in out|",
            s => _ = s.Executer / s.Around(PyxCoroutine.Empty)),
        ("any other value waits a frame", "in|out|",
            s => _ = s.Executer / s.Around(5)),
        ("a result ends the routine", "in x out|",
            s => _ = s.Executer / s.Around(s.Around(PyxCoroutine.Return(1), "x", "never"))),
        ("a break from the depth ends the whole chain, and only that", "in x b1|b2|",
            s => _ = s.Executer / s.Around(s.Around(PyxCoroutine.Break, "x", "never")) / s.Steps("never", 1) + s.Steps("b", 2)),

        ("a waiter goes on in the frame in which the other ends", "a1 b1|a2 b2 c1|",
            s => _ = (s.Lane() * s.Steps("a", 2) / s.Steps("c", 1)) + s.Steps("b", 2)),
        ("the own chain passes one post wait a frame", "a1 b1|c1|",
            s => _ = s.Executer * s.Steps("a", 1) * s.Steps("b", 1) / s.Steps("c", 1)),
        ("a chain beside passes several", "a1 b1 c1|",
            s => _ = s.Lane() * s.Steps("a", 1) * s.Steps("b", 1) / s.Steps("c", 1)),
        ("a waiter in front of its cause goes on in the same frame", "a1|a2 c1 d1|",
            s =>
            {
                PyxCoroutine last = s.Lane(), middle = s.Lane(), first = s.Lane();
                _ = last / new PyxWaitForCoroutine(middle) / s.Steps("d", 1);
                _ = middle / new PyxWaitForCoroutine(first) / s.Steps("c", 1);
                _ = first / s.Steps("a", 2);
            }),
        ("a wait that a later chain queues still ends in that frame", "in b1|out|",
            s => _ = s.Executer + s.Around(() =>
            {
                _ = s.Executer / new PyxWaitForCoroutine(s.Lane()) / s.Steps("b", 1);
                return null;
            })),
        ("a failed chain ends a plain wait", "x out|",
            s => _ = s.Executer / new PyxWaitForCoroutine(s.Lane() / s.Around(PyxCoroutine.Break, "x")) / s.Steps("out", 0)),
        ("a failed chain fails those that wait for its success", "x||",
            s => _ = s.Executer / new PyxWaitForComplete(s.Lane() / s.Around(PyxCoroutine.Break, "x")) / s.Steps("never", 0)),

        ("all: the longest counts, one frame at least", "in a1 b1|a2|out|",
            s => _ = s.Executer / s.Around(PyxCoroutine.WhenAll(s.Steps("a", 2), s.Steps("b", 1)))),
        ("all of nothing takes one frame", "in|out|",
            s => _ = s.Executer / s.Around(PyxCoroutine.WhenAll())),
        ("all: a failure counts when those before it have ended", "in a1 x|a2|a3||",
            s => _ = s.Executer / s.Around(PyxCoroutine.WhenAll(s.Steps("a", 3), s.Around(PyxCoroutine.Break, "x")))),
        ("all: a failure stops those behind it", "in x b1||",
            s => _ = s.Executer / s.Around(PyxCoroutine.WhenAll(s.Around(PyxCoroutine.Break, "x"), s.Steps("b", 9)))),
        ("any: the first one stops the others", "in a1 b1|a2 b2|out|",
            s => _ = s.Executer / s.Around(PyxCoroutine.WhenAny(s.Steps("a", 9), s.Steps("b", 2)))),
        ("any of nothing never ends", "in||||",
            s => _ = s.Executer / s.Around(PyxCoroutine.WhenAny())),

        ("a wait takes its time", "in|||out|",
            s => _ = s.Executer / s.Around(() => new PyxWaitForSeconds(0.25f))),
        ("a wait for no time takes a frame", "in|out|",
            s => _ = s.Executer / s.Around(() => new PyxWaitForSeconds(0))),
        ("a wait runs from the moment at which it was made", "a1|a2|a3|a4 in out|",
            s => _ = s.Executer / s.Steps("a", 4) / s.Around(new PyxWaitForSeconds(0.25f))),

        ("a task put in front runs first, then the other goes on", "a1|b1 a2|",
            s =>
            {
                _ = s.Executer / s.Steps("a", 2);
                s.After(1, () => s.Executer.InsertOrderedTask(s.Steps("b", 1)));
            }),
        ("a break put in front ends the chain, whatever it waits for", "in a1|a2|",
            s =>
            {
                _ = s.Executer / s.Around(new PyxWaitForCoroutine(s.Lane() / s.Steps("a", 2)));
                s.After(1, () => s.Executer.InsertOrderedTask(PyxCoroutine.Break));
            }),
        ("a routine that is no longer in its chain starts nothing", "a b1|b2|",
            s =>
            {
                _ = s.Executer / s.Around(() =>
                {
                    s.Executer.ClearTask();
                    _ = s.Executer + s.Steps("b", 2);
                    return s.Steps("never", 1);
                }, "a");
            }),
        ("clearing everything from inside leaves what is added afterwards", "a b1|b2|",
            s =>
            {
                _ = s.Executer + s.Around(() =>
                {
                    s.Executer.Clear();
                    _ = s.Executer + s.Steps("b", 2);
                    return null;
                }, "a") + s.Steps("never", 2);
            }),
    ];

    public static TheoryData<string> Cases => [.. traces.Select(trace => trace.What)];

    [Theory]
    [MemberData(nameof(Cases))]
    public void Runs_frame_by_frame(string what)
    {
        using var world = new World().Enter();
        var (_, expected, start) = traces.Single(trace => trace.What == what);
        var script = new Script();

        start(script);

        Assert.Equal(expected, script.Run(expected.Count(sign => sign == '|')));
    }

    [Fact]
    public void A_routine_that_throws_has_ended_and_holds_up_the_others_for_one_frame()
    {
        using var world = new World().Enter();
        var script = new Script();
        _ = script.Executer + script.Around(() => throw new InvalidOperationException(), "a") + script.Steps("b", 1);

        Assert.Throws<InvalidOperationException>(() => script.Run(1));

        Assert.Equal("b1|", script.Run(1));
        Assert.True(script.Executer.isIdle);
    }

    [Fact]
    public void Results_reach_those_who_wait()
    {
        using var world = new World().Enter();
        var script = new Script();
        var yes = script.Around(PyxCoroutine.Return(true));
        var slow = script.Steps("slow", 5);
        var any = PyxCoroutine.WhenAny(slow, yes, script.Steps("as fast", 1));
        var broken = script.Around(PyxCoroutine.Break);
        var wait = new PyxWaitForResult(script.Executer, yes);
        _ = script.Executer / yes + wait + any;
        var lane = script.Lane() / broken;

        script.Run(3);

        Assert.True(PyxCoroutine.GetResult<bool>(wait));
        Assert.Same(yes, PyxCoroutine.GetResult<IEnumerator>(any));
        Assert.Equal(7, PyxCoroutine.GetResult(yes, 7));
        Assert.Null(PyxCoroutine.GetResult<string>(slow));
        Assert.False(PyxCoroutine.GetResult<bool>(broken));
        Assert.True(lane.isBroken);
        Assert.False((lane / slow).isBroken);
    }

    [Fact]
    public void A_cleared_chain_counts_as_busy_until_the_next_tick()
    {
        using var world = new World().Enter();
        var script = new Script();
        var lane = script.Lane() / script.Steps("a", 5);

        lane.ClearTask();
        var before = script.Executer.isIdle;
        script.Run(1);

        Assert.False(before);
        Assert.True(script.Executer.isIdle);
    }

    [Fact]
    public void Waiting_allocates_nothing()
    {
        using var world = new World().Enter();
        var executer = new PyxCoroutineExecuter();
        for (var i = 0; i < 100; i++)
            _ = executer + new PyxWaitForSeconds(1000) + new PyxWaitForCoroutine(executer);
        _ = executer / new PyxWaitForSeconds(1000);
        executer.Update();

        // A collection that another test sets off counts some bytes here that nobody took: not every time.
        Assert.Contains(0, Enumerable.Range(0, 10).Select(_ =>
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
                executer.Update();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    }

    private sealed class Script
    {
        private const double FrameLength = 0.1;

        private readonly Dictionary<int, Action> afterFrame = [];
        private readonly List<string> words = [];

        public PyxCoroutineExecuter Executer { get; } = new();

        public PyxCoroutine Lane() => Executer.NewParalleledTask();

        public void After(int frame, Action action) => afterFrame.Add(frame, action);

        /// <summary>One word a frame, "a1", "a2" …; with no steps its name, once.</summary>
        public IEnumerator Steps(string name, int count)
        {
            words.Add(count == 0 ? name : name + 1);
            for (var i = 2; i <= count; i++)
            {
                yield return null;
                words.Add(name + i);
            }
        }

        public IEnumerator Around(object? yielded, string before = "in", string after = "out") => Around(() => yielded, before, after);

        public IEnumerator Around(Func<object?> yielded, string before = "in", string after = "out")
        {
            words.Add(before);
            yield return yielded();
            words.Add(after);
        }

        public IEnumerator Starts(IEnumerator other, string word)
        {
            words.Add(word);
            _ = Executer + other;
            yield break;
        }

        public string Run(int frames)
        {
            var trace = "";
            for (var i = 1; i <= frames; i++)
            {
                words.Clear();
                World.Current.Clock.Advance(FrameLength);
                Executer.Update();
                trace += string.Join(' ', words) + "|";
                if (afterFrame.Remove(i, out var action))
                    action();
            }
            return trace;
        }
    }
}
