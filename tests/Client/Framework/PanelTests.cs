using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

public sealed class PanelTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly TestScene scene;

    public PanelTests()
    {
        game.AddScene<TestScene>("lobby");
        game.GoTo("lobby");
        scene = (TestScene)SceneController.Instance.CurScene!;
        game.AddPanel<TestPanel>("Panel_a", 10, 12);
        game.AddPanel<TestPanel>("Panel_b", 5);
    }

    private static PanelManager Panels => PanelManager.Instance;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_panel_opens_redraws_once_a_frame_and_closes()
    {
        var panel = Show("Panel_a", 1);

        panel.MarkUIDirty();
        Panels.MarkPanelDirty("Panel_a");
        Panels.MarkActivePanelDirty();
        game.Step();
        panel.SetActive(true, 2);
        game.Step();
        panel.HideUI();
        panel.MarkUIDirty();
        game.Step();

        Assert.Equal(["awake", "show 1", "enable", "dirty", "dirty", "show 2", "hide", "disable"], panel.Calls);
        Assert.Same(scene.UICamera!.Object, panel.Object.Parent);
        Assert.Equal((Layers.UI, true, false), (panel.Object.Layer, Panels.PanelIsExist("Panel_a"), Panels.PanelIsActive("Panel_a")));
    }

    [Fact]
    public void Only_a_panel_that_was_created_can_be_shown_by_name()
    {
        Panels.SetPanelActive("Panel_a", true, 1);
        game.Step(5);
        Assert.False(Panels.PanelIsExist("Panel_a"));

        scene.CoroutineWorker.AddOrderedTask(scene.LoadPanel("Panel_a"));
        game.StepUntil(() => scene.CoroutineWorker.isIdle);
        Assert.False(Panels.PanelIsActive("Panel_a"));
        Panels.SetPanelActive("Panel_a", true, 2);
        game.Step();

        Assert.Contains("show 2", Panels.GetPanel<TestPanel>("Panel_a")!.Calls);
    }

    [Fact]
    public void The_last_word_counts_while_a_panel_loads()
    {
        var wait = scene.ShowPanel("Panel_a");
        Panels.SetPanelActive("Panel_a", false);
        WaitFor(wait);

        Assert.Equal((true, false), (Panels.PanelIsExist("Panel_a"), Panels.PanelIsActive("Panel_a")));
        Assert.Contains(game.Lines, line => line.EndsWith("panelState!"));
    }

    [Fact]
    public void One_panel_is_made_a_frame()
    {
        game.AddPanel<TestPanel>("Panel_c");
        foreach (var name in new[] { "Panel_a", "Panel_b", "Panel_c" })
            scene.ShowPanel(name);

        var counts = new List<int>();
        for (var i = 0; i < 3; i++)
        {
            game.Step();
            counts.Add(new[] { "Panel_a", "Panel_b", "Panel_c" }.Count(Panels.PanelIsExist));
        }

        Assert.Equal([1, 2, 3], counts);
    }

    [Fact]
    public void A_load_silences_the_scene_until_it_ends_also_without_a_template()
    {
        scene.Locks.Clear();

        WaitFor(scene.ShowPanel("Panel_missing"));

        Assert.Equal([true, false], scene.Locks);
        Assert.Null(Panels.GetPanel("Panel_missing"));
    }

    [Fact]
    public void A_top_panel_rises_above_the_one_shown_before()
    {
        var below = Show("Panel_a");
        var above = Show("Panel_b");
        above.SetActive(false);
        above.SetTopPanel(true);

        above.SetActive(true);
        below.SetActive(false);
        below.SetActive(true);

        Assert.Equal((13, 10), (above.Get<UiPanel>()!.Depth, below.Get<UiPanel>()!.Depth));
    }

    [Fact]
    public void A_panel_that_goes_away_gives_back_its_lock()
    {
        var panel = Show("Panel_a");
        foreach (var goAway in new Action[] { () => panel.SetActive(false), () => panel.Object.Parent!.Active = false, panel.Object.Destroy })
        {
            panel.Object.Parent!.Active = true;
            panel.SetActive(true);
            panel.SetColliderEnable(false);
            panel.SetColliderEnable(false);
            Assert.False(scene.TakesInput);

            goAway();
            game.Step();

            Assert.True(scene.TakesInput);
        }
        Assert.False(Panels.PanelIsExist("Panel_a"));

        var hidden = Show("Panel_b");
        hidden.SetActive(false);
        hidden.SetColliderEnable(false);
        hidden.Object.Destroy();
        game.Step();
        Assert.True(scene.TakesInput);
    }

    [Fact]
    public void Who_waits_for_a_panel_goes_on_when_it_is_gone()
    {
        var panel = Show("Panel_a");
        panel.CoroutineWorker.AddOrderedTask(new PyxWaitForSeconds(999));
        scene.CoroutineWorker.AddOrderedTask(new PyxWaitForCoroutine(panel.CoroutineWorker));

        panel.Object.Destroy();

        Assert.InRange(game.StepUntil(() => scene.CoroutineWorker.isDone), 1, 2);
    }

    [Fact]
    public void A_redraw_can_ask_for_the_next_one()
    {
        var panel = Show("Panel_a");
        panel.Calls.Clear();
        panel.Redraws = 2;
        panel.MarkUIDirty();
        game.Step();
        Assert.Single(panel.Calls);
        game.Step(5);

        Assert.Equal(["dirty", "dirty", "dirty"], panel.Calls);
    }

    [Fact]
    public void Panels_can_take_each_others_place()
    {
        TestPanel first = Show("Panel_a"), second = Show("Panel_b");
        Panels.SwitchPanel("Panel_a");
        Panels.SwitchPanel("Panel_b");
        game.Step();
        Panels.SwitchPanel("Panel_missing");

        Assert.Equal((false, true, second), (first.IsActive, second.IsActive, Panels.TopPanel));
        Assert.Contains(game.Lines, line => line.EndsWith("The panel(Panel_missing) was not loaded."));
    }

    [Fact]
    public void A_panel_that_shakes_again_keeps_its_place()
    {
        var panel = Show("Panel_a");
        panel.Object.LocalPosition = new Vector3(1, 2, 0);
        PanelBase.Shake("Panel_a", 0.3f, 10);
        game.Step(3);
        Assert.NotEqual(new Vector3(1, 2, 0), panel.Object.LocalPosition);
        PanelBase.Shake("Panel_a", 0.3f, 10);
        game.Step(10);

        Assert.Equal(new Vector3(1, 2, 0), panel.Object.LocalPosition);
    }

    [Fact]
    public void Widgets_are_deaf_while_their_panel_is_busy()
    {
        var panel = Show("Panel_a");
        var heard = new List<string>();
        IInputEvents first = Listen("first"), second = Listen("second"), plain = panel.UIEvent(new SceneObject("plain", panel.Object));
        ((PyxEventListener)plain).onClick = _ => heard.Add("plain");
        ((PyxEventListener)plain).runClick = _ => Run("not both");

        first.OnClick();
        second.OnClick();
        plain.OnClick();
        game.Step();
        Assert.Equal(["first"], heard);

        game.Step(3);
        panel.CoroutineWorker.AddParalleledTask(new PyxWaitForSeconds(99));
        plain.OnClick();
        second.OnClick();
        game.Step();
        Assert.Equal(["first", "plain", "second"], heard);

        PyxEventListener Listen(string name)
        {
            var listener = panel.UIEvent(new SceneObject(name, panel.Object));
            listener.runClick = _ => Run(name);
            return listener;
        }

        IEnumerator Run(string name)
        {
            heard.Add(name);
            yield return new PyxWaitForSeconds(0.1f);
        }
    }

    [Fact]
    public void A_listener_finds_the_panel_above_it()
    {
        var panel = Show("Panel_a");
        var clicks = 0;
        var inside = PyxEventListener.Get(new SceneObject("inside", new SceneObject("box", panel.Object)));
        var outside = PyxEventListener.Get(new SceneObject("outside"));
        inside.onClick = outside.onClick = _ => clicks++;
        game.Step();

        ((IInputEvents)inside).OnClick();
        ((IInputEvents)outside).OnClick();

        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Texts_of_the_panels_group_are_counted_from_one()
    {
        UiStringSource.GetStrings = static group => group == 1 ? ["{1} and {3}", null] : null;
        var panel = Show("Panel_a");
        panel.SetUIStringType(DayOfWeek.Monday);
        panel.SetUIStringType(DayOfWeek.Friday);

        Assert.Equal(["", "b and {3}", "", ""], Enumerable.Range(0, 4).Select(id => panel.GetUIString(id, "a", "b", "c")));
    }

    private TestPanel Show(string name, object? value = null)
    {
        WaitFor(scene.ShowPanel(name, value));
        return Panels.GetPanel<TestPanel>(name)!;
    }

    private void WaitFor(IEnumerator wait)
    {
        scene.CoroutineWorker.AddOrderedTask(wait);
        game.StepUntil(() => scene.CoroutineWorker.isDone);
    }
}
