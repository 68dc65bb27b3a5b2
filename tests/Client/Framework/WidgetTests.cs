/*
 * Checks PanelBase and its neighbours on small scene objects that each test builds for itself. The
 * constructor registers two atlases and puts an Icons object into the static GameServices.Current,
 * where icon lookups then end. Some tests act once and compare, while those on scrolling, clips
 * and render queues need time and step the game. Recorder keeps the scroll positions it is sent,
 * so a whole movement can be judged afterwards.
 */
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Client.Framework;

/// <summary>What the framework does with widgets: icons, ranks, depths, scrolling.</summary>
public sealed class WidgetTests : IDisposable
{
    private readonly TestGame game = new();

    public WidgetTests()
    {
        // Both atlases hold the same sprite name, so grey and coloured icons differ by the atlas
        // name alone.
        game.AddAtlas("atlas/icons", "sword");
        game.AddAtlas("atlas/icons_gray", "sword");
        GameServices.Current = new Icons();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Icons_come_from_their_atlas_and_a_negative_number_makes_them_grey()
    {
        var icon = new SceneObject("icon").Add<Sprite>();

        PanelBase.SetUIIcon(icon, 4, 7);
        Assert.Equal(("icons", "sword"), (icon.Atlas!.Name, icon.SpriteName));
        PanelBase.SetUIIcon(icon, 4, -7);
        Assert.Equal("icons_gray", icon.Atlas!.Name);
        Assert.False(icon.Get<PyxAtlasLoader>()!.Enabled);
        // Icons answers null for id 8, and that must clear the sword left by the calls before.
        PanelBase.SetUIIcon(icon, 4, 8);
        Assert.Equal((null, ""), (icon.Atlas, icon.SpriteName));
        PanelBase.SetRewardIcon(icon, 3, 1);
        Assert.Equal("sword", icon.SpriteName);
    }

    /// <summary>
    /// With a limit of 150, 200 by 100 stays as it is although one side is over, while 200 by 200
    /// becomes 120 by 120.
    /// </summary>
    [Theory]
    [InlineData(200, 100, 200, 100)]
    [InlineData(200, 200, 120, 120)]
    public void A_large_icon_takes_the_set_size(int width, int height, int newWidth, int newHeight)
    {
        var icon = new SceneObject("icon").Add<Sprite>();
        icon.SetSize(width, height);

        PanelBase.SetUIIcon(icon, 4, 7, resize: false, changeSize: true, maxSize: 150, setSize: 120);

        Assert.Equal((newWidth, newHeight), (icon.Width, icon.Height));
    }

    /// <summary>
    /// Units fill the first sprite: 45 puts 5 at x 6 and 4 at -35, and 205 adds its hundreds at
    /// -75. A lone digit sits at -11. Rank 2 alone has its own picture, rank_2S, but the 2 in 205
    /// is the plain one.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(1000, "")]
    [InlineData(2, "rank_2S -11,0")]
    [InlineData(7, "rank_7 -11,-10")]
    [InlineData(45, "rank_5 6,-10 rank_4 -35,-10")]
    [InlineData(205, "rank_5 6,-10 rank_0 -35,-10 rank_2 -75,-10")]
    public void A_rank_is_drawn_in_digits(int rank, string expected)
    {
        var digits = new SceneObject("rank").Add<RankNum>();
        digits.spRank = [.. Enumerable.Range(0, 3).Select(_ => new SceneObject("digit", digits.Object).Add<Sprite>())];

        digits.SetInfo(rank);

        var shown = digits.spRank.Where(digit => digit.Object.Active)
            .Select(digit => $"{digit.SpriteName} {digit.Object.LocalPosition.X},{digit.Object.LocalPosition.Y}");
        Assert.Equal(expected, string.Join(' ', shown));
    }

    [Fact]
    public void Depths_shift_together()
    {
        var button = new SceneObject("button");
        // ToArray builds the widgets now and once; a lazy Select would leave the button empty when
        // SetDepth runs and make new widgets at each enumeration.
        var widgets = new[] { 5, 9 }.Select(depth =>
        {
            var widget = new SceneObject("part", button).Add<Widget>();
            widget.Depth = depth;
            return widget;
        }).ToArray();

        PanelBase.SetDepth(button, 20);

        // The lowest depth, 5, lands on 20 and the other keeps its distance of 4, so 9 becomes 24.
        Assert.Equal([20, 24], widgets.Select(widget => widget.Depth));
    }

    [Theory]
    [InlineData(0, 5, 10, 1)]
    [InlineData(0, 9, 10, 3)]
    [InlineData(0, 2, 3, 3)]
    [InlineData(1, 2, 2, 3)]
    public void A_list_scrolls_to_a_row_and_never_past_its_ends(int from, int to, int rows, float offset)
    {
        var view = new SceneObject("list").Add<Recorder>();
        var worker = new PyxCoroutineExecuter();
        worker.AddOrderedTask(PanelBase.LerpScrollPosition(view, 0.5f, from, to, rows, offset));

        // The worker is driven by hand: each check of the condition moves the coroutine on once.
        game.StepUntil(() =>
        {
            worker.Update();
            return worker.isIdle;
        });

        Assert.All(view.Places, place => Assert.InRange(place, 0, 1));
        Assert.Equal(rows > offset, view.Places.Count > 0);
        // Row 5 of 10 with offset 1 ends at 5 / 9.5, about 0.526. Row 9 with offset 3 gives 9 /
        // 7.3, which is cut to 1. A list no longer than its offset gets no call.
        if (rows > offset)
            Assert.Equal(Math.Min(1, to / (rows - offset * to / rows)), view.Places[^1], 0.0001f);
    }

    [Fact]
    public void A_state_called_like_its_clip_plays_again_and_again()
    {
        var figure = new SceneObject("figure");
        var motion = figure.Add<Motion>();
        (motion.Plays, motion.Text) = ("wave", AnimationTracks.Read("x 0,0 0.2,9")!);
        var animator = figure.Add<Animator>();
        figure.Add<ClipAutoReplay>();
        var latest = 0f;

        for (var i = 0; i < 30; i++)
        {
            game.Step();
            latest = Math.Max(latest, animator.NormalizedTime);
        }

        // The peak must reach 1, so the clip got to its end, and may not pass 1.6, which 30 frames
        // without a restart are meant to exceed.
        Assert.InRange(latest, 1, 1.6f);
    }

    [Fact]
    public void A_render_queue_of_its_own_leaves_the_shared_material_alone()
    {
        var shared = new Material("sprite");
        var renderer = new SceneObject("thing").Add<MeshRenderer>();
        renderer.SharedMaterial = shared;
        renderer.Object.Add<SetRenderQueue>().renderQueue = 3100;
        game.Step();
        // Taken before the renderer is destroyed, because the test asks afterwards whether this
        // copy went with it.
        var own = renderer.Material!;
        renderer.Object.Destroy();
        game.Step();

        Assert.Equal((3000, 3100, true, false), (shared.Queue, own.Queue, own.IsDestroyed, shared.IsDestroyed));
    }

    [Fact]
    public void A_hue_is_a_place_on_the_colour_circle()
    {
        // Red is 1 and not 0, and grey is 1 as well. The last colour lies at about 329.9 degrees
        // and comes out as 329, so degrees are cut to whole ones.
        Assert.Equal((1f, 120f / 360, 329f / 360), (ColorConversions.GetHue(255, 0, 0), ColorConversions.GetHue(0, 255, 0), ColorConversions.GetHue(255, 0, 128)));
        Assert.Equal(1, ColorConversions.GetHue(9, 9, 9));
        Assert.Equal(1, ColorConversions.GetLuminance(Color.White), 0.0001f);
    }

    [Fact]
    public void A_child_joins_its_parents_layer()
    {
        var parent = new SceneObject("parent") { Layer = Layers.UI };
        var child = new SceneObject("child") { LocalPosition = Vector3.One };
        // Inactive on purpose: the layer must reach sleeping descendants too.
        var below = new SceneObject("below", child) { Active = false };

        parent.AddChild(child);

        Assert.Equal((Layers.UI, Layers.UI, Vector3.Zero), (child.Layer, below.Layer, child.LocalPosition));
    }

    private sealed class Icons : IGameServices
    {
        /// <summary>
        /// Knows a single icon. The call with -7 finds it as well, so the sign has to be gone
        /// before the lookup.
        /// </summary>
        public IconEntry? GetIcon(int iconType, int id) => (iconType, id) == (4, 7) ? new IconEntry("atlas/icons", "sword") : null;

        public (int IconType, int Number)? GetRewardIcon(int rewardType, int rewardID) => (4, 7);
    }

    private sealed class Recorder : ScrollView
    {
        public List<float> Places { get; } = [];

        public override void SetDragAmount(float x, float y, bool updateScrollbars) => Places.Add(y);
    }
}
