/*
 * Checks how presses, moves, taps and keys on a stage turn into events on its objects. Listen and
 * ListenToAll attach handlers that write into one shared list, the tests play input through the
 * stage or its Input, and Heard takes the list out and empties it. Each check therefore sees just
 * what came since the last one, and anything left over from an earlier step would make the next
 * check fail.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class InputTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly List<string> heard = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_click_reaches_what_is_drawn_last_and_shown_there()
    {
        var window = stage.Add<UiPanel>("window", stage.Root);
        // The window's panel depth of 1 puts its button above the stage's own widgets, although
        // that button has the depth -5.
        window.Depth = 1;
        window.Clipping = Clipping.Soft;
        window.ClipRegion = new Vector4(0, 0, 200, 200);
        Listen(stage.AddButton("low", 0, 0, 600, 600));
        Listen(stage.AddButton("high", 0, 0, 100, 100, depth: 9));
        // The button reaches from 50 to 350 in height, but the window cuts it off at 100. A click
        // at 75 therefore hits it, and one at 120 falls through to "low".
        Listen(stage.AddButton("in window", 0, 200, 100, 300, depth: -5, under: window.Object));
        // Its own depth counts only without widgets; else that of the highest below it.
        var group = stage.Add<Collider>("group");
        group.FollowsWidget = false;
        // The part's depth of 10 lifts the group above "high" with its 9.
        stage.Add<Widget>("part", group.Object).Depth = 10;
        Listen(group);
        stage.Step();

        Clicks(0, 75, "in window");
        Clicks(0, 120, "low");
        Clicks(0, 0, "group");
        group.Enabled = false;
        Clicks(0, 0, "high");
        stage.Camera.InputMask = 0;
        Clicks(0, 0, "");
    }

    [Fact]
    public void A_drag_ends_before_the_drop_and_the_release()
    {
        ListenToAll(stage.AddButton("a"));
        ListenToAll(stage.AddButton("b", 200));
        stage.MoveTo(0, 0);
        stage.Down(0, 0);
        // 3 pixels are still within the threshold, so nothing is heard. The move to 20 starts the
        // drag without reporting a distance, and the first distance counts from there: 30 - 20 =
        // 10.
        stage.MoveTo(3, 0);
        stage.MoveTo(20, 0);
        stage.MoveTo(30, 5);
        stage.MoveTo(200, 0);
        stage.Up(200, 0);
        Assert.Equal(
            [
                "a hover True", "a press True", "a select True", "a drag start", "a drag over", "a drag <10, 5>",
                "a drag <170, -5>", "a drag out", "b drag over", "b drag out", "a drag end", "b drop a", "a press False", "a hover False", "b hover True",
            ],
            heard);
    }

    [Fact]
    public void Clicks_drags_and_long_presses_never_come_from_one_touch()
    {
        var button = stage.AddButton("a");
        var listener = UIEventListener.Get(button);
        listener.onClick = _ => heard.Add("click");
        listener.onDoubleClick = _ => heard.Add("double");

        stage.Click(0, 0);
        // A second's pause keeps the first click out of the pair, so three clicks make one double
        // click, told after the click that completes it.
        stage.Step(1);
        stage.Click(0, 0);
        stage.Click(0, 0);
        Assert.Equal(["click", "click", "click", "double"], Heard());

        // Nobody takes drags or waits for long presses here, so both stay clicks.
        stage.Down(0, 0);
        stage.Step(1);
        stage.MoveTo(40, 0);
        stage.Up(40, 0);
        Assert.Equal(["click"], Heard());

        stage.Down(0, 0);
        // The rule belongs to the touch in progress, so it can be set only after the press. The
        // finger comes back to where it started, yet having moved on the way is enough to lose the
        // click.
        stage.Input.CurrentTouch.ClickRule = ClickRule.NotMoved;
        stage.MoveTo(40, 0);
        stage.Up(0, 0);
        Assert.Empty(Heard());

        listener.onLongPress = _ => heard.Add("long");
        stage.Down(0, 0);
        // Together the two steps hold the button for 0.6 seconds, which brings the long press; the
        // release must then not click as well.
        stage.Step(0.4);
        stage.Step(0.2);
        stage.Up(0, 0);
        Assert.Equal(["long"], Heard());

        // With a drag handler present the same move becomes a drag, which rules out both the long
        // press and the click, even after a further second.
        listener.onDrag = (_, _) => { };
        stage.Down(0, 0);
        stage.MoveTo(40, 0);
        stage.Step(1);
        stage.Up(0, 0);
        Assert.Empty(Heard());
    }

    /// <summary>
    /// The first tap always hits "ok"; then the screen changes, and a second tap follows after the
    /// pause. At 0.1 seconds a target that has just come up or been uncovered stays silent, while
    /// at 0.5 it is pressed. "ok" and "next", which were on show all along, answer at once.
    /// </summary>
    [Theory]
    [InlineData("closes", 0.1, "")]
    [InlineData("closes", 0.5, "below")]
    [InlineData("opens", 0.1, "")]
    [InlineData("opens", 0.5, "above")]
    [InlineData("asks again", 0.1, "")]
    [InlineData("stays", 0.1, "ok")]
    [InlineData("moves on", 0.1, "next")]
    public void The_second_tap_of_a_double_tap_presses_nothing_that_has_just_appeared_there(string what, double pause, string heardThen)
    {
        var box = stage.Add<UiPanel>("box", stage.Root);
        var page = stage.Add<UiPanel>("page", stage.Root);
        (box.Depth, page.Depth) = (1, 2);
        page.Object.Active = false;
        Listen(stage.AddButton("below"));
        Listen(stage.AddButton("above", under: page.Object));
        var ok = stage.AddButton("ok", under: box.Object);
        Listen(stage.AddButton("next", 80, under: box.Object));
        Listen(ok);
        stage.Step();
        Clicks(5, 5, "ok");

        if (what == "opens")
            page.Object.Active = true;
        else if (what == "moves on")
            ok.Object.LocalPosition = new Vector3(-80, 0, 0);
        else if (what != "stays")
            box.Object.Active = false;
        // The pause is split so that "asks again" has the box gone for one step before it returns;
        // its "ok" then counts as new.
        stage.Step(pause / 2);
        if (what == "asks again")
            box.Object.Active = true;
        stage.Step(pause / 2);
        // With "ok" moved to -80, the tap goes to 35, where "next" can be reached.
        Clicks(what == "moves on" ? 35 : 0, 0, heardThen);
    }

    /// <summary>
    /// A tap on the place of the vanished cross is swallowed for a while, near its edge at 45 as
    /// well as at 5. After a second, or at 90 and so beside it, the tap reaches "below".
    /// </summary>
    [Theory]
    [InlineData(5, 0.3, "")]
    [InlineData(45, 0.3, "")]
    [InlineData(5, 1, "below")]
    [InlineData(90, 0.3, "below")]
    public void Who_comes_too_late_for_what_went_by_itself_presses_nothing_below(int x, double pause, string heardThen)
    {
        Listen(stage.AddButton("below", width: 400));
        var cross = stage.AddButton("cross", depth: 5);
        Listen(cross);
        stage.Step();
        // Announcing that the cross will leave must not block it while it is still there, so the
        // click that follows has to arrive.
        stage.Input.Leave(cross.Object);
        Clicks(5, 0, "cross");
        // With the pause of 0.3 the next tap comes 0.8 seconds after this click, too late to be
        // stopped as a double tap; what stops it is the second call of Leave.
        stage.Step(0.5);
        stage.Input.Leave(cross.Object);
        cross.Object.Active = false;
        stage.Step(pause);
        Clicks(x, 0, heardThen);
    }

    [Fact]
    public void Other_mouse_buttons_click_only_while_a_game_controller_is_in_use()
    {
        Listen(stage.AddButton("a"));
        RightClicks("");
        stage.Input.ControllerUsed();
        RightClicks("a");
        RightClicks("a");
        // This ordinary click ends the use of the controller, so the right button is silent again
        // afterwards.
        Clicks(0, 0, "a");
        RightClicks("");
    }

    [Fact]
    public void Switched_off_colliders_hear_the_end_of_a_drag_and_nothing_else()
    {
        var button = stage.AddButton("a");
        ListenToAll(button);
        stage.Down(0, 0);
        stage.MoveTo(40, 0);
        button.Get<Collider>()!.Enabled = false;
        // Throws away the press and the start of the drag, so that the check covers only what
        // comes after the collider went off.
        Heard();
        stage.MoveTo(45, 0);
        stage.Up(45, 0);
        Assert.Equal(["a drag <5, 0>", "a drag end"], Heard());
    }

    [Fact]
    public void A_fault_in_one_handler_leaves_the_next_its_event()
    {
        var button = stage.AddButton("a");
        button.Object.Add<Faulty>();
        Listen(button);
        Clicks(0, 0, "a");
        // The second click shows that the fault did not cut the object off from later events.
        Clicks(0, 0, "a");
    }

    [Fact]
    public void A_button_shows_what_is_done_to_it_and_finds_its_own_look_again()
    {
        var face = stage.AddButton("a");
        var own = Color.FromBytes(200, 100, 50);
        face.Color = own;
        var button = face.Object.Add<Button>();
        button.HoverColor = Color.White;
        var clicks = 0;
        UIEventListener.Get(face).onClick += _ => clicks++;
        Assert.Equal(own, face.Color);
        stage.MoveTo(0, 0);
        Assert.Equal(Color.White, face.Color);
        stage.Down(0, 0);
        // The pressed look is worked out from the button's own colour, not from the white hover
        // colour it shows at that moment.
        Assert.Equal(own * new Color(0.8f, 0.8f, 0.8f), face.Color);
        stage.Up(0, 0);
        stage.MoveTo(300, 300);
        Assert.Equal(own, face.Color);

        // Switched off it looks so, keeps that look under a finger, and its object still hears of clicks.
        button.Enabled = false;
        stage.Click(0, 0);
        Assert.Equal((own * new Color(0.5f, 0.5f, 0.5f), 2), (face.Color, clicks));
        button.Enabled = true;
        Assert.Equal(own, face.Color);

        // A colour that the screen gives it while the pointer rests on it stays.
        stage.MoveTo(0, 0);
        face.Color = Color.Gray;
        face.Alpha = 0.5f;
        stage.MoveTo(300, 300);
        Assert.Equal(Color.Gray.WithAlpha(0.5f), face.Color);
    }

    [Fact]
    public void Letters_stay_in_the_text_that_is_being_written()
    {
        var input = stage.AddButton("name").Object.Add<TextInput>();
        // No key is released in this loop, so a right answer in later rounds also shows that keys
        // merely held from earlier rounds don't count.
        foreach (var (first, second) in new[] { (Key.C, Key.B), (Key.F1, Key.X), (Key.D, Key.Escape), (Key.Left, Key.Q) })
        {
            stage.Input.KeyDown(first);
            stage.Input.KeyDown(second);
            stage.Step();
            Assert.Equal(second, stage.Input.FirstKey);
        }
        stage.Click(0, 0);
        Assert.True(input.IsFocused);
        // B is still down from the loop and has to be let go first to make a fresh press.
        stage.Input.KeyUp(Key.B);
        stage.Input.KeyDown(Key.B);
        stage.Input.Typed("b");
        stage.Step();
        // While the field has the focus the letter goes into its text and is not reported as a
        // key; Return is still reported.
        Assert.Equal((Key.None, "b"), (stage.Input.FirstKey, input.Text));
        stage.Input.KeyDown(Key.Return);
        stage.Step();
        Assert.Equal(Key.Return, stage.Input.FirstKey);
    }

    private void Clicks(float x, float y, string expected)
    {
        stage.Click(x, y);
        Assert.Equal(expected, string.Join(' ', Heard()));
    }

    private void RightClicks(string expected)
    {
        stage.Input.PointerDown(Input.RightButton, 360, 640);
        stage.Input.PointerUp(Input.RightButton, 360, 640);
        stage.Step();
        Assert.Equal(expected, string.Join(' ', Heard()));
    }

    /// <summary>
    /// Copies before clearing, since the handlers keep writing into the same list.
    /// </summary>
    private List<string> Heard()
    {
        List<string> all = [.. heard];
        heard.Clear();
        return all;
    }

    private void Listen(Component thing) => UIEventListener.Get(thing).onClick += go => heard.Add(go.Name);

    private void ListenToAll(Component thing)
    {
        // Assigning replaces handlers set earlier on the same listener, whereas Listen adds to
        // them.
        var listener = UIEventListener.Get(thing);
        listener.onClick = go => heard.Add($"{go.Name} click");
        listener.onHover = (go, on) => heard.Add($"{go.Name} hover {on}");
        listener.onPress = (go, on) => heard.Add($"{go.Name} press {on}");
        listener.onSelect = (go, on) => heard.Add($"{go.Name} select {on}");
        listener.onDragStart = go => heard.Add($"{go.Name} drag start");
        listener.onDrag = (go, delta) => heard.Add($"{go.Name} drag {delta}");
        listener.onDragOver = go => heard.Add($"{go.Name} drag over");
        listener.onDragOut = go => heard.Add($"{go.Name} drag out");
        listener.onDragEnd = go => heard.Add($"{go.Name} drag end");
        listener.onDrop = (go, dropped) => heard.Add($"{go.Name} drop {dropped.Name}");
    }

    /// <summary>
    /// Added before the listener in its test, so that its exception comes up while the listener
    /// still waits for the click.
    /// </summary>
    private sealed class Faulty : Component, IInputEvents
    {
        void IInputEvents.OnClick() => throw new InvalidOperationException("on purpose");
    }
}
