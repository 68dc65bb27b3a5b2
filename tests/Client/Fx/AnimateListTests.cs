/*
 * Drives AnimateList through showing, hiding, expanding and folding, and checks what is visible,
 * movable and locked along the way. Button builds elements that fade and slide for 0.2 s, List
 * puts them under one root, and Look and Seen turn the outcome into short values to compare. Time
 * passes in Wait alone, so the waits are chosen to fall inside or just after an animation.
 * Changing a duration or delay in Button shifts what those waits see.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Tests.Client.Framework;
using Xunit;
using static Runemarch.Client.Fx.AnimateList.ElementAnimation;

namespace Runemarch.Tests.Client.Fx;

public sealed class AnimateListTests : FxTest
{
    private readonly SceneObject root;

    /// <summary>
    /// The base constructor has entered the host by now, so the root is created in that host's
    /// world.
    /// </summary>
    public AnimateListTests() => root = Put(new TestPanel()).Object;

    [Fact]
    public void What_comes_last_leaves_first()
    {
        // The late button moves from 0.3 s to 0.5 s. At 0.25 s the early one is therefore in place
        // while the late one is still clear and 50 too low, and the list stays locked until both
        // are done.
        var (early, late) = (Button(1), Button(1, delay: 0.3f));
        var list = List(early, late, Button(2));
        list.ShowGroupOnly(1);
        Wait(0.25);
        Assert.Equal(((1f, 0f), (0f, -50f), true), (Look(early), Look(late), list.Locked));
        Wait(0.3);
        Assert.Equal(("XX.", false, true), (Seen(list), list.Locked, late.trans.Get<Collider>()!.Enabled));
        list.ShowGroupOnly(2);
        // Hiding runs the delays backward: after 0.25 s the late button is gone and the early one,
        // which came first, has not begun to leave.
        Wait(0.25);
        Assert.Equal(((1f, 0f), "X.X"), (Look(early), Seen(list)));
        // Group 0 also reaches the button of group 2, so it stands for every group.
        list.HideGroup(0);
        Wait(0.3);
        Assert.Equal("...", Seen(list));
    }

    [Fact]
    public void Shown_again_on_its_way_out_it_stays_takes_touches_and_keeps_its_place()
    {
        var button = Button(1);
        // This offset has no begin and end values, so it moves from where the button is. Showing
        // again after a hide cut off halfway must still end at 50; adding the offset to the
        // current place would let it drift from round to round.
        button.showHideAnim[1] = new() { type = AnimationType.TranslateOffset, value = new Vector3(0, 50, 0), time = 0.2f };
        var list = List(button);
        for (var round = 0; round < 3; round++)
        {
            list.ShowGroup(1);
            Wait(0.5);
            Assert.Equal(((1f, 50f), "X", true), (Look(button), Seen(list), button.trans.Get<Collider>()!.Enabled));
            list.HideGroup(1);
            Wait(0.1);
        }
    }

    [Fact]
    public void An_element_opens_in_place_of_its_mates_and_deafens_the_list_meanwhile()
    {
        var head = Button(1);
        head.subGroup = 5;
        head.expandFoldAnim = [new() { type = AnimationType.Scale, value = new Vector3(2), time = 0.4f }];
        var list = List(head, Button(1), Button(5));
        // Callbacks that must not run add 100, so a single wrong one spoils the final count. The 4
        // comes from two toggles in the loop, one ShowAndExpandElement and the last
        // HideAndFoldGroup.
        var calls = 0;
        list.ShowGroup(1);
        // Refused because the group is still being shown.
        list.ExpandFoldElementById(0, () => calls += 100);
        Wait(0.3);
        list.ExpandFoldElementById(9, () => calls += 100);
        // The first toggle hides the mate, shows subgroup 5 and doubles the scale; the second
        // undoes it. The hide request 0.1 s into each falls within the 0.4 s animation and is
        // ignored.
        foreach (var (seen, scale) in new[] { ("X.X", 2), ("XX.", 1) })
        {
            list.ExpandFoldElement(head.trans, () => calls++);
            Wait(0.1);
            list.HideAndFoldGroup(0, () => calls += 100);
            Wait(1);
            Assert.Equal((seen, scale, false), (Seen(list), head.trans.LocalScale.X, list.Locked));
        }
        list.ShowAndExpandElement(0, () => calls++);
        Wait(1);
        // Unlike the toggle, this call leaves the mate visible beside the opened subgroup.
        Assert.Equal("XXX", Seen(list));
        list.HideAndFoldGroup(1, () => calls++);
        Wait(1);
        Assert.Equal(("...", 4, false), (Seen(list), calls, list.IsAnyElementExpanded()));
    }

    /// <summary>
    /// Matching looks for a part of the name and ignores case: Glow is found in btn_glow_01. No
    /// frame passes before the check, so a part that does fade is already at 0 when ShowGroup
    /// returns.
    /// </summary>
    [Theory]
    [InlineData("btn_glow_01", 1)]
    [InlineData("ShadowBack", 1)]
    [InlineData("btnFrame", 0)]
    public void What_is_named_as_left_out_does_not_fade(string name, float alpha)
    {
        var button = Button(1);
        button.excludedName = "Glow,Shadow";
        var part = new SceneObject(name, button.trans).Add<Widget>();
        List(button).ShowGroup(1);
        Assert.Equal(alpha, part.Alpha);
    }

    private static (float Alpha, float Y) Look(AnimateList.Element element) => (element.trans.Get<Widget>()!.Alpha, element.trans.LocalPosition.Y);

    private static string Seen(AnimateList list) => string.Concat(list.elements.Select(static element => element.trans.Active ? 'X' : '.'));

    private AnimateList List(params AnimateList.Element[] elements) => Put(new AnimateList { elements = elements }, root);

    private AnimateList.Element Button(int group, float delay = 0)
    {
        var thing = new SceneObject("button", root);
        thing.Add<Widget>();
        thing.Add<Collider>();
        return new()
        {
            group = group,
            trans = thing,
            showHideAnim =
            [
                new() { type = AnimationType.Fade, time = 0.2f, delay = delay },
                new() { type = AnimationType.TranslateOffset, time = 0.2f, delay = delay, useBeginToEndValue = true, beginValue = new Vector3(0, -50, 0), endValue = new Vector3(0, 50, 0) },
            ],
        };
    }
}
