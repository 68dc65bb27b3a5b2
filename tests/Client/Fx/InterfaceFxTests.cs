/*
 * Checks the effects of the interface: flip books, sheets, running notices, banners, layouts, page
 * corners and the liquid gauge. Most tests build a component with Put, let a chosen time pass with
 * Wait and read the picture, place or state that results. Sample times often lie in the middle of
 * an animation frame, so that small rounding does not change the answer. Corner and Gauge build
 * the two components that need several others around them.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class InterfaceFxTests : FxTest
{
    /// <summary>
    /// Sorted by name the pictures run a, b, c at 0.1 s each. At 0.45 s the index is 4, which a
    /// loop wraps to 1, or b; without a loop the book stays on c and switches itself off.
    /// </summary>
    [Theory]
    [InlineData(true, 0.05, "a", true)]
    [InlineData(true, 0.25, "c", true)]
    [InlineData(true, 0.45, "b", true)]
    [InlineData(false, 0.45, "c", false)]
    public void A_flip_book_turns_by_name_and_by_the_time(bool loop, double seconds, string shown, bool runs)
    {
        var picture = Put(new Picture());
        var book = Put(new UITextureAnimation { uiTexture = picture, fps = 10, loop = loop, textures = Pictures("b", "a", "c") });
        Wait(seconds);
        Assert.Equal((shown, runs), (picture.Texture!.Name, book.Enabled));
    }

    /// <summary>
    /// Each pair is column and row. The row advances first and the column follows when the rows are
    /// used up, so two by two gives 00, 01, 10, 11 and starts over.
    /// </summary>
    [Theory]
    [InlineData(2, 2, "00 01 10 11 00")]
    [InlineData(1, 3, "00 01 02 00 01")]
    public void A_sheet_runs_up_its_columns(int across, int up, string cells)
    {
        var picture = Put(new Picture());
        Put(new UITextureSheetAnim { xCount = across, yCount = up }, picture.Object);
        Assert.Equal(cells, string.Join(' ', Enumerable.Range(0, 5).Select(second =>
        {
            // The first half second moves the samples to the middle of each cell's one second.
            Wait(second == 0 ? 0.5 : 1);
            return $"{picture.Part.X * across:0}{picture.Part.Y * up:0}";
        })));
    }

    [Fact]
    public void A_notice_runs_in_and_out_and_takes_its_bar_along()
    {
        // The bar sits two levels above the label, and its alpha must still fall to 0 when the
        // notice ends.
        var bar = Put(new UiPanel(), new SceneObject("runHorseLight"));
        var window = Put(new UiPanel(), new SceneObject("window", bar.Object));
        var label = Put(new Label { Width = 600 }, new SceneObject("notice", window.Object));
        var marquee = Put(new FlowwriterEffect(), label.Object);
        var ends = 0;
        marquee.SetFinishCallback(() => ends++);
        // Before its first frame it never loops.
        marquee.ReStart("Geese", true);
        Wait(0.25);
        Assert.Equal(("Geese", 0), (label.Text, label.Position.X));
        Host.Step(0.075);
        Assert.False(marquee.End());
        Wait(0.5);
        Assert.Equal((true, 1, 0), (marquee.End(), ends, bar.Alpha));
        // This time the loop holds: the count goes from 1 to 3, so the callback runs at the end of
        // every pass while End stays false.
        marquee.ReStart("More", true);
        Wait(0.8);
        Assert.Equal((false, 3), (marquee.End(), ends));
    }

    [Fact]
    public void A_banner_plays_at_every_showing_and_hides_itself()
    {
        var banner = new SceneObject("banner");
        var grow = Put(new TweenScale { from = Vector3.Zero, duration = 0.2f }, banner);
        Put(new PlayTween { time = 2 }, banner);
        for (var showing = 0; showing < 2; showing++)
        {
            banner.Active = true;
            // Read without a frame in between: the scale has to be 0 at once, or the banner would
            // flash at full size.
            Assert.Equal(0, banner.LocalScale.X);
            Wait(1.9);
            Assert.Equal((true, 1), (banner.Active, banner.LocalScale.X));
            // Leaves the tween partly run back when the banner hides at 2 s. The second showing
            // must therefore rewind it and play it forward again.
            grow.PlayBackward();
            Wait(0.15);
            Assert.False(banner.Active);
        }
    }

    /// <summary>
    /// Two colours share the factor equally: 0.25 x 2 = 0.5 is halfway from red to blue, and from
    /// 0.5 on the last colour stays.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.25f, 0.5f)]
    [InlineData(0.5f, 1)]
    [InlineData(1, 1)]
    public void An_outline_holds_its_last_colour(float factor, float blue)
    {
        var label = Put(new Label());
        Put(new TweenLabelEffectColor { colors = [new(1, 0, 0), new(0, 0, 1)] }, label.Object).OnUpdate(factor, false);
        Assert.Equal(new Color(1 - blue, 0, blue), label.EffectColor);
    }

    /// <summary>
    /// English switches both objects off and Chinese both on. Thai leaves them as they were, which
    /// is why one starts active and the other not.
    /// </summary>
    [Theory]
    [InlineData(VynGlobal.eLanguageMode.ENG, false, false)]
    [InlineData(VynGlobal.eLanguageMode.CHS, true, true)]
    [InlineData(VynGlobal.eLanguageMode.THAI, true, false)]
    public void Art_shows_in_its_languages(VynGlobal.eLanguageMode language, bool first, bool second)
    {
        // Set before the component wakes, since the result is read without a frame passing.
        VynGlobal.Instance.languageMode = language;
        SceneObject[] art = [new("shown"), new("hidden") { Active = false }];
        Put(new LangActiveObject { objects = art, English = false });
        Assert.Equal((first, second), (art[0].Active, art[1].Active));
    }

    /// <summary>
    /// The screen is 1000 high. Three blocks of 100 leave 700, or 175 for each of four gaps, so the
    /// first top edge is at 500 - 175 = 325 and the next 275 lower. Blocks of 400 are 200 too high
    /// together, the gaps become -50, and they overlap and stick out equally.
    /// </summary>
    [Theory]
    [InlineData(100, 325, 50, -225)]
    [InlineData(400, 550, 200, -150)]
    public void Blocks_share_the_free_height(float high, float first, float second, float third)
    {
        var screen = Put(new Camera { HalfHeight = 500 }).Object;
        var blocks = Enumerable.Range(0, 3).Select(_ => new VerticalLayout.Element { transform = new SceneObject("block", screen), size = new Vector2(100, high) }).ToArray();
        var layout = Put(new VerticalLayout { elements = blocks }, screen);
        Wait(0.05);
        Assert.Equal([first, second, third], blocks.Select(static block => block.transform!.LocalPosition.Y));
        // The layout places its blocks once and then switches itself off.
        Assert.False(layout.Enabled);
    }

    /// <summary>
    /// The back picture stops at frame 4 from half height on, and there the flap is hidden.
    /// </summary>
    [Theory]
    [InlineData(0.1f, 0, true)]
    [InlineData(0.4f, 3, true)]
    [InlineData(0.5f, 4, false)]
    [InlineData(1, 4, false)]
    public void A_corner_shows_its_height(float level, int frame, bool hasFlap)
    {
        var corner = Corner(Put(new UIPageView()));
        corner.SetFx(level);
        Assert.Equal(($"brownpaper_ltfx_back_0000{frame}", hasFlap), (corner.spriteBack.SpriteName, corner.spriteTop.Enabled));
    }

    [Fact]
    public void A_turning_page_flicks_its_corner_also_on_a_lifted_screen()
    {
        var pages = Put(new UIPageView(), Put(new UiPanel()).Object);
        var corner = Corner(pages);
        // Raised after the corner is built. The flick must lower it by 2 from this 131 to 129 and
        // give the same depth back, not return to 31.
        corner.panelCornerTop!.Depth += 100;
        pages.SetPage(1, 0);
        pages.GoNextPage(-1);
        Wait(0.05);
        Assert.Equal((false, 129), (corner.spriteTop.Enabled, corner.panelCornerTop.Depth));
        Wait(2);
        Assert.Equal(("brownpaper_ltfx_top_00000", true, 131), (corner.spriteTop.SpriteName, corner.spriteTop.Enabled, corner.panelCornerTop.Depth));
    }

    [Fact]
    public void A_gauge_runs_to_its_levels_and_sloshes_as_long_as_it_is_asked_to()
    {
        var gauge = Gauge();
        gauge.SetValue(0.8f);
        // Filling takes about a second for the whole range, so 0.65 s gives about 0.65.
        Wait(0.65);
        Assert.Equal(0.65f, gauge.GetProgress(), 0.02f);
        Wait(0.7);
        Assert.Equal((0.8f, UIEnergyWater.State.None), (gauge.GetProgress(), gauge.state));
        gauge.SetValue(0.2f);
        Wait(0.15);
        // Draining is faster: 0.15 s takes 0.8 down to 0.5, which is 2 a second.
        Assert.Equal(0.5f, gauge.GetProgress(), 0.001f);
        Wait(1);
        gauge.Shake(true);
        // The book does not loop, yet sloshing must outlast its frames until Shake(false). After
        // that the gauge comes to rest on j, the last of the ten pictures.
        Wait(3);
        Assert.Equal((0.2f, UIEnergyWater.State.Shake), (gauge.GetProgress(), gauge.state));
        gauge.Shake(false);
        Wait(1.2);
        Assert.Equal((UIEnergyWater.State.None, "j"), (gauge.state, gauge.Get<Picture>()!.CustomMaterial!.MainTexture!.Name));
    }

    /// <summary>
    /// The tilt is the angle of gravity within the screen: 0.1 to 1 gives 5.7 degrees. The 45
    /// degrees of the second case are held at 30. In the third gravity points mostly along z, as on
    /// a device lying flat, and the liquid stays level.
    /// </summary>
    [Theory]
    [InlineData(0.1f, -1, 0, 5.7f, false)]
    [InlineData(1, -1, 0, 30, true)]
    [InlineData(0.1f, -0.1f, -1, 0, false)]
    public void The_liquid_stays_level_and_a_sudden_turn_shakes_it(float x, float y, float z, float tilt, bool sloshes)
    {
        var (gauge, device) = (Gauge(), (HeadlessDevice)Host.Device);
        device.Motion = new DeviceMotion(-Vector3.UnitY, Vector3.Zero);
        // Lets the gauge settle upright first, so that a slosh seen later comes from the turn.
        Wait(1.5);
        device.Motion = new DeviceMotion(new Vector3(x, y, z), Vector3.Zero);
        Wait(0.05);
        Assert.Equal(sloshes, gauge.state == UIEnergyWater.State.Shake);
        Wait(2);
        Assert.Equal(tilt, gauge.Get<Picture>()!.CustomMaterial!.GetFloat("_Rotate"), 0.05f);
    }

    /// <summary>
    /// The tests compare names, so one pixel for each picture is enough.
    /// </summary>
    private static Texture[] Pictures(params string[] names) => Array.ConvertAll(names, static name => new Texture(name, 1, 1, new byte[4]));

    private static PaperCornerFx Corner(UIPageView pages) =>
        Put(new PaperCornerFx { pageView = pages, spriteBack = Put(new Sprite()), spriteTop = Put(new Sprite()), panelCornerTop = Put(new UiPanel { Depth = 31 }) });

    private static UIEnergyWater Gauge() => Put(
        new UIEnergyWater { textures = Pictures("a b c d e f g h i j".Split(' ')), fps = 10, loop = false, setValueFrames = new(5, 9), shakeFrames = new(0, 3) },
        Put(new Picture()).Object);
}
