/*
 * Pins down the order in which components, scenes and the host call their hooks. A Probe writes a
 * line to the trace at each hook, and Heard hands out the lines since the last call and empties
 * the list. The tests change objects between calls of host.Step and compare what was heard with
 * the exact expected order. The trace belongs to the host that is entered, so it has to be read
 * inside that host's scope.
 */
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Scene;

public sealed class HookTests
{
    /// <summary>
    /// One static field, but each host sees its own list, created on first use by the function
    /// given here.
    /// </summary>
    private static readonly WorldValue<List<string>> trace = new(() => []);

    private sealed class Probe : Component
    {
        public bool HidesItself;
        public bool Throws;

        protected override void OnCreated()
        {
            Say("created");
            // Runs inside the creation hook, before the object has been enabled, so a Probe that
            // hides itself never says "enabled" at that point.
            if (HidesItself)
                Object.Active = false;
        }

        protected override void OnEnabled() => Say("enabled");

        protected override void OnStart() => Say("started");

        protected override void OnFrame()
        {
            Say("frame");
            if (Throws)
                throw new InvalidOperationException("on purpose");
        }

        protected override void OnLateFrame() => Say("late");

        protected override void OnDisabled() => Say("disabled");

        protected override void OnDestroyed() => Say("destroyed");

        private void Say(string what) => trace.Value.Add($"{Name} {what}");
    }

    private static string[] Heard()
    {
        // Copies before clearing, because the list itself stays in use for the next hooks.
        var heard = trace.Value.ToArray();
        trace.Value.Clear();
        return heard;
    }

    [Fact]
    public void A_component_lives_through_its_hooks_in_one_order()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var thing = new SceneObject("a");
        thing.Add<Probe>();
        // Adding to an active object creates and enables at once; the start hook waits for the
        // first frame.
        Assert.Equal(["a created", "a enabled"], Heard());
        host.Step(0.1);
        Assert.Equal(["a started", "a frame", "a late"], Heard());
        host.Step(0.1);
        Assert.Equal(["a frame", "a late"], Heard());
        thing.Active = false;
        host.Step(0.1);
        Assert.Equal(["a disabled"], Heard());
        thing.Active = true;
        host.Step(0.1);
        // Enabling happens again after each return, but starting does not: "a started" is missing
        // here.
        Assert.Equal(["a enabled", "a frame", "a late"], Heard());
        thing.Destroy();
        // The object counts as dead and can't be found right after Destroy, before another frame
        // has run. Its last hooks are read only after the step.
        Assert.False(thing.IsAlive());
        Assert.Null(host.FindObject("a"));
        host.Step(0.1);
        Assert.Equal(["a disabled", "a destroyed"], Heard());
    }

    [Fact]
    public void A_placed_tree_is_created_whole_before_anything_in_it_is_enabled()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var template = SceneObject.NewTemplate("root");
        template.Add<Probe>();
        var shy = SceneObject.NewTemplate("shy", template);
        shy.Add<Probe>().HidesItself = true;
        SceneObject.NewTemplate("below", shy).Add<Probe>();
        SceneObject.NewTemplate("last", template).Add<Probe>();
        // Building a template runs no hooks, although components were added to it.
        Assert.Empty(Heard());
        template.Copy();
        // "shy" switches itself off while it is being created, so neither it nor "below" is
        // enabled, and "below" isn't even created. Its sibling "last" is still reached. Both
        // "enabled" lines come after the last "created".
        Assert.Equal(["root created", "shy created", "last created", "root enabled", "last enabled"], Heard());
    }

    [Fact]
    public void What_a_frame_hook_shows_runs_in_the_same_frame()
    {
        using var host = new Host();
        using var scope = host.Enter();
        // Inactive before the Probe is added, so even the creation hook waits until the object is
        // shown.
        var hidden = new SceneObject("panel") { Active = false };
        hidden.Add<Probe>();
        new SceneObject("opener").Add<Opener>().Opens = hidden;
        host.Step(0.1);
        // The panel is older than the opener that shows it, yet it still gets its whole first
        // frame within this one step.
        Assert.Equal(["panel created", "panel enabled", "panel started", "panel frame", "panel late"], Heard());
    }

    private sealed class Opener : Component
    {
        public SceneObject? Opens;

        protected override void OnFrame() => Opens!.Active = true;
    }

    [Fact]
    public void An_exception_in_one_hook_stops_nobody_else()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var lines = new List<LogLine>();
        Log.Written += lines.Add;
        new SceneObject("bad").Add<Probe>().Throws = true;
        new SceneObject("good").Add<Probe>();
        host.Step(0.1);
        // "good" was added after "bad", so hearing its frame shows that the exception didn't cut
        // the round of hooks short.
        Assert.Contains("good frame", Heard());
        Assert.Contains(lines, static line => line.Type == LogType.Exception && line.Text.Contains("on purpose"));
    }

    [Fact]
    public void A_scene_says_good_bye_before_the_next_is_created()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var battle = SceneObject.NewTemplate("battle");
        battle.Add<Probe>();
        host.Scenes.Source = name => name == "battle" ? battle : null;
        var kept = new SceneObject("kept") { Survives = true };
        host.Scenes.Load("battle");
        host.Step(0.1);
        // Sits two levels below the scene's root, so surviving has to work from deep inside a tree
        // that is being destroyed, not just for a root object like "kept".
        var placed = new SceneObject("placed", new SceneObject("between", host.FindObject("battle"))) { Survives = true };
        // Throws away the lines of the first load, so that the comparison below starts with the
        // second.
        Heard();
        var load = host.Scenes.Load("battle");
        host.Step(0.1);
        Assert.True(load!.IsDone);
        // Only the first four lines are compared, because the step that swaps the scenes may go on
        // to run the new scene's frame hooks.
        Assert.Equal(["battle disabled", "battle destroyed", "battle created", "battle enabled"], Heard()[..4]);
        Assert.True(kept.IsAlive() && placed.IsAlive());
        // The source answers null for an unknown name, and Load passes that on as null instead of
        // an operation.
        Assert.Null(host.Scenes.Load("nowhere"));
    }

    [Fact]
    public void A_scene_can_be_held_back_until_it_is_wanted()
    {
        using var host = new Host();
        using var scope = host.Enter();
        host.Scenes.Source = static name => SceneObject.NewTemplate(name);
        var load = host.Scenes.Load("next")!;
        load.AllowActivation = false;
        host.Step(0.1);
        host.Step(0.1);
        // Two frames go by and the old name still stands: a load that is held back neither
        // finishes nor changes the active scene.
        Assert.Equal((false, ""), (load.IsDone, host.Scenes.ActiveName));
        load.AllowActivation = true;
        host.Step(0.1);
        Assert.Equal((true, "next"), (load.IsDone, host.Scenes.ActiveName));
    }

    [Fact]
    public async Task A_text_from_another_thread_reaches_an_object_by_name_between_frames()
    {
        using var host = new Host();
        using var scope = host.Enter();
        // An inactive object of the same name, created first; the text has to reach the active one
        // all the same.
        new SceneObject("receiver") { Active = false }.Add<Receiver>();
        var receiver = new SceneObject("receiver").Add<Receiver>();
        await Task.Run(() => host.Send("receiver", "Take", "hello"), TestContext.Current.CancellationToken);
        // Send has returned, but nothing is delivered until a step runs.
        Assert.Equal("", receiver.Taken);
        // Entered anew for the step, as the code after an await may go on in a different thread.
        using (host.Enter())
            host.Step(0.1);
        Assert.Equal("hello", receiver.Taken);
    }

    private sealed class Receiver : Component
    {
        public string Taken { get; private set; } = "";

        /// <summary>
        /// Found by its name in the call of Send, so renaming it breaks the delivery without a
        /// compile error.
        /// </summary>
        private void Take(string text) => Taken = text;
    }

    [Fact]
    public void A_game_that_ends_says_so_before_anything_is_taken_down()
    {
        var host = new Host();
        var heard = new List<string>();
        using (host.Enter())
        {
            new SceneObject("last").Add<Probe>();
            // Takes the lines heard so far while the event runs. "created" and "enabled" therefore
            // land right behind "quitting", and the hooks of the teardown are left for the second
            // Heard.
            host.Quitting += () => heard.AddRange([$"quitting {host.IsShuttingDown}", .. Heard()]);
            // Disposed while still entered, so that the trace read next is still this host's.
            host.Dispose();
            heard.AddRange(Heard());
        }
        Assert.Equal(["quitting True", "last created", "last enabled", "last disabled", "last destroyed"], heard);
    }

    [Fact]
    public void Two_hosts_in_one_process_share_no_statics()
    {
        using var one = new Host();
        using var two = new Host();
        using (one.Enter())
            trace.Value.Add("mine");
        using (two.Enter())
            Assert.Empty(trace.Value);
    }
}
