/*
 * Measures in which frame a routine goes on after a wait. A Starter begins one routine in its
 * first frame hook, yields whatever Waits returns and then notes the frame number in WentOnIn,
 * which stays 0 if the routine never goes on. The tests step the host by 0.1 s and compare that
 * number.
 */
using System.Collections;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Scene;

/// <summary>When the routines of a component go on. A frame takes 0.1 s.</summary>
public sealed class RoutineTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;

    public RoutineTests() => scope = host.Enter();

    /// <summary>
    /// The number counts the frames from the one where the wait begins. For 0.25 s, two frames
    /// reach only 0.2 s, so the third lets it go on; the end of a frame still lies in the same one,
    /// hence 0.
    /// </summary>
    public static TheoryData<string, int> Waits => new()
    {
        { "frame", 1 },
        { "0 s", 1 },
        { "0.25 s", 3 },
        { "nested frames", 2 },
        { "end of frame", 0 },
        { "operation", 2 },
    };

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    [Theory]
    [MemberData(nameof(Waits))]
    public void A_wait_that_begins_in_a_frame_hook_takes_whole_frames(string what, int frames)
    {
        var starter = new SceneObject("starter").Add<Starter>();
        // Called only when the routine runs, so that Later counts from that frame and not from the
        // setup.
        starter.Waits = () => what switch
        {
            "frame" => null,
            "0 s" => new WaitSeconds(0),
            "0.25 s" => new WaitSeconds(0.25),
            "nested frames" => Frames(2),
            "end of frame" => WaitEndOfFrame.Instance,
            _ => new Later(2),
        };

        for (var i = 0; i < 5; i++)
            host.Step(0.1);

        // The routine begins in frame 1, so the 0.25 s wait, for example, goes on in frame 1 + 3 =
        // 4.
        Assert.Equal(1 + frames, starter.WentOnIn);
    }

    [Fact]
    public void A_routine_ends_with_its_object_and_not_with_its_components_flag()
    {
        var sleeping = new SceneObject("sleeping").Add<Starter>();
        var switchedOff = new SceneObject("off").Add<Starter>();
        var destroyed = new SceneObject("destroyed").Add<Starter>();
        host.Step(0.1);
        sleeping.Object.Active = false;
        sleeping.Object.Active = true;
        switchedOff.Enabled = false;
        new SceneObject("killer").Add<Killer>().Victim = destroyed.Object;

        host.Step(0.1);
        host.Step(0.1);

        // All three would go on in frame 2. Switching the object off ends the routine for good,
        // even when it is switched on again at once; switching off the component alone doesn't.
        // The killer strikes in the frame hooks of frame 2, before waiting routines go on.
        Assert.Equal((0, 2, 0), (sleeping.WentOnIn, switchedOff.WentOnIn, destroyed.WentOnIn));
    }

    private static IEnumerator Frames(int count)
    {
        for (var i = 0; i < count; i++)
            yield return null;
    }

    private sealed class Later(int frames) : IOperation
    {
        private readonly int due = Time.Frame + frames;

        public bool IsDone => Time.Frame >= due;
    }

    private sealed class Starter : Component
    {
        private bool hasStarted;

        public Func<object?> Waits { get; set; } = static () => null;

        public int WentOnIn { get; private set; }

        protected override void OnFrame()
        {
            // Stays set when the object is switched off and on, so a routine that was ended isn't
            // replaced by a new one.
            if (!hasStarted)
                StartRoutine(Run());
            hasStarted = true;
        }

        private IEnumerator Run()
        {
            yield return Waits();
            WentOnIn = Time.Frame;
        }
    }

    private sealed class Killer : Component
    {
        public SceneObject? Victim;

        protected override void OnFrame() => Victim?.Destroy();
    }
}
