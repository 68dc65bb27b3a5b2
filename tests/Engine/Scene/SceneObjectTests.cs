/*
 * Covers scene objects as a tree: copying a template with its references, turning angles into
 * rotations and back, positions under a parent, and the search for components. Links and Row exist
 * for the copy test and hold one field for each case a copy has to tell apart, such as references
 * inside and outside the tree, arrays, lists of records, and private or excluded fields.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Scene;

public sealed class SceneObjectTests
{
    [SavedRecord]
    public sealed class Row
    {
        public SceneObject? Label;
        public int Number;
    }

    private sealed class Links : Component
    {
        public SceneObject? Inside;
        public SceneObject? Outside;
        public Links[] Others = [];
        public List<Row> Rows = [];

        /// <summary>
        /// The two attributes reverse the usual choice: this public field is left out of a copy,
        /// and the private caption below is taken along.
        /// </summary>
        [NotSaved]
        public int Counter;

        [Saved]
        private string caption = "";

        public string Caption
        {
            get => caption;
            set => caption = value;
        }
    }

    [Fact]
    public void A_copy_points_into_itself_and_leaves_the_template_alone()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var outside = new SceneObject("outside");
        var template = SceneObject.NewTemplate("root");
        var child = SceneObject.NewTemplate("child", template);
        var links = template.Add<Links>();
        links.Inside = child;
        links.Outside = outside;
        links.Others = [links];
        links.Rows = [new Row { Label = child, Number = 3 }];
        links.Counter = 7;
        links.Caption = "hello";

        var copy = template.Copy();
        var copied = copy.Get<Links>()!;
        // A reference into the template's own tree is turned to the matching object of the copy,
        // also within arrays and records. One that leads outside stays as it is.
        Assert.Same(copy.Children[0], copied.Inside);
        Assert.Same(outside, copied.Outside);
        Assert.Same(copied, copied.Others[0]);
        Assert.Same(copy.Children[0], copied.Rows[0].Label);
        // The counter is back at its initial 0 instead of the template's 7.
        Assert.Equal((0, "hello"), (copied.Counter, copied.Caption));
        // Rows are copied too, not shared: the 9 written to the copy leaves the template's 3
        // alone.
        copied.Rows[0].Number = 9;
        Assert.Equal(3, links.Rows[0].Number);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(30, 0, 0)]
    [InlineData(0, 200, 0)]
    [InlineData(10, 20, 30)]
    [InlineData(300, 45, 270)]
    public void Angles_come_back_as_they_were_set(float x, float y, float z)
    {
        var euler = new Vector3(x, y, z);
        // Compares plain numbers, so 300 has to come back as 300 and not as the equal angle -60.
        Assert.True(Vector3.Distance(euler, Angles.ToEuler(Angles.ToRotation(euler))) < 0.01f);
    }

    [Fact]
    public void Turning_is_clockwise_from_forward_seen_from_above()
    {
        // Forward is +Z. A quarter turn about Y must lead to +X, which fixes the sign of the
        // rotation.
        var turned = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, 90, 0)));
        Assert.True(Vector3.Distance(Vector3.UnitX, turned) < 0.0001f);
    }

    [Fact]
    public void A_parent_of_scale_0_breaks_no_position()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var anchor = new SceneObject("anchor") { LocalPosition = new Vector3(3, 4, 5), LocalScale = Vector3.Zero };
        var bar = new SceneObject("bar", anchor);
        bar.Position = new Vector3(9, 9, 9);
        // Under a scale of 0 every local position falls on the anchor, so the bar stays at (3, 4,
        // 5) whatever is set. Working out a local position for (9, 9, 9) would divide by 0, and
        // that must leave no NaN or infinity behind when the bar is detached.
        Assert.Equal(new Vector3(3, 4, 5), bar.Position);
        bar.SetParent(null);
        Assert.False(float.IsNaN(bar.Position.X) || float.IsInfinity(bar.LocalScale.X));
    }

    [Fact]
    public void Children_are_searched_last_to_first_and_trees_parent_first()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var root = new SceneObject("root");
        var first = new SceneObject("first", root).Add<Links>();
        var second = new SceneObject("second", root).Add<Links>();
        // The same tree gives different answers: GetOnChildren begins with the last child,
        // GetBelow with the first, and GetBelow passes over inactive objects unless told
        // otherwise.
        Assert.Same(second, root.GetOnChildren<Links>());
        Assert.Same(first, root.GetBelow<Links>());
        first.Object.Active = false;
        Assert.Same(second, root.GetBelow<Links>());
        Assert.Same(first, root.GetBelow<Links>(inactiveToo: true));
    }
}
