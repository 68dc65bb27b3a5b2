/*
 * Checks the shapes that sprites are cut into, by reading back what a stage draws. AddSprite shows
 * a made-up atlas picture at a given size; Across then writes out each piece's place on the screen
 * and its part of the picture, and Area adds up the triangles for shapes that aren't boxes. Both
 * draw anew, so each check sees the latest settings.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Engine.UIBasicSprite;

namespace Runemarch.Tests.Engine.Ui;

public sealed class SpriteTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The bar spans -100 to 100 with caps of 30. At 0.1 it is 20 long, too short for both caps, so
    /// each shows its outer 10. At 0.5 it is 100 long: two whole caps and 40 between them.
    /// Inverted, it grows from the right end, and a tenth of a pixel draws nothing.
    /// </summary>
    [Theory]
    [InlineData(0.1f, false, "-100..-90:0..10 -90..-80:90..100")]
    [InlineData(0.5f, false, "-70..-30:30..70 -100..-70:0..30 -30..0:70..100")]
    [InlineData(0.5f, true, "30..70:30..70 0..30:0..30 70..100:70..100")]
    [InlineData(0.0005f, false, "")]
    public void A_bar_keeps_the_shape_of_its_caps(float fill, bool inverted, string expected)
    {
        var bar = AddSprite(Stage.AtlasOf(100, 20, new Edges(30, 30, 0, 0)), 200, 20);
        bar.type = UIBasicSprite.Type.Filled;
        bar.fillDirection = FillDirection.HorizontalSliced;
        bar.fillInverted = inverted;
        bar.fillAmount = fill;
        Assert.Equal(expected, Across());
    }

    [Fact]
    public void Stretched_borders_leave_the_centre_its_size()
    {
        var frame = AddSprite(Stage.AtlasOf(40, 20, new Edges(10, 10, 0, 0)), 100, 20);
        frame.type = UIBasicSprite.Type.SlicedBorder;
        // The centre keeps its 20 pixels, and the two borders share the other 80. A plain sliced
        // sprite does the reverse.
        Assert.Equal("-50..-10:0..10 -10..10:10..30 10..50:30..40", Across());
        frame.type = UIBasicSprite.Type.Sliced;
        Assert.Equal("-50..-40:0..10 -40..40:10..30 40..50:30..40", Across());
        frame.SetSize(10, 20);
        // Borders of 10 each don't fit into a width of 10, so both shrink to 5 and the centre
        // drops out.
        Assert.Equal("-5..0:0..10 0..5:30..40", Across());
    }

    [Fact]
    public void A_portrait_larger_than_its_box_fills_it_around_its_inner_middle()
    {
        // The sprite is drawn 100 wide; its inner area, 50..100, has its middle at 75.
        var portrait = AddSprite(Stage.AtlasOf(100, 60, new Edges(50, 0, 0, 0)), 100, 60);
        portrait.type = UIBasicSprite.Type.SimpleCenter;
        // With 75 in the middle of the box, its left edge shows 25. The picture ends at 100, which
        // is 25 right of the middle, and the rest of the box stays empty.
        Assert.Equal("-50..25:25..100", Across());
        portrait.flip = Flip.Horizontally;
        Assert.Equal("-25..50:100..25", Across());
    }

    [Fact]
    public void Padding_keeps_a_cut_sprite_in_its_place()
    {
        var sprite = AddSprite(Stage.AtlasOf(40, 20, padding: new Edges(40, 20, 0, 0)), 200, 20);
        // With its padding the picture is 40 + 40 + 20 = 100 wide and is drawn twice as large. The
        // left padding takes 80 and the right 40, which leaves -20 to 60.
        Assert.Equal("-20..60:0..40", Across());
        sprite.type = UIBasicSprite.Type.Inner;
        Assert.Equal("-100..100:0..40", Across());
    }

    [Theory]
    [InlineData(FillDirection.Radial90)]
    [InlineData(FillDirection.Radial180)]
    [InlineData(FillDirection.Radial360)]
    public void A_clock_covers_the_share_that_it_shows(FillDirection direction)
    {
        var clock = AddSprite(Stage.AtlasOf(100, 100), 100, 100);
        clock.type = UIBasicSprite.Type.Filled;
        clock.fillDirection = direction;
        foreach (var inverted in new[] { false, true })
        {
            clock.fillInverted = inverted;
            clock.fillAmount = 0.5f;
            // Half of 100 × 100 pixels.
            Assert.Equal(5000, Area(), 1f);
            var before = 0f;
            for (var fill = 0.05f; fill <= 1; fill += 0.05f)
            {
                clock.fillAmount = fill;
                // Growth at every step catches a jump or a gap where the hand passes from one
                // corner or quarter to the next.
                Assert.True(Area() > before);
                before = Area();
            }
        }
    }

    [Fact]
    public void The_inner_middle_is_told_in_sprite_pixels()
    {
        var sprite = AddSprite(Stage.AtlasOf(100, 60, new Edges(10, 30, 0, 0)), 50, 50);
        // The inner area runs from 10 to 70, so its middle at 40 is 10 left of the sprite's at 50.
        // The drawn size of 50 doesn't enter into it.
        Assert.Equal(new Vector3(-10, 0, 0), sprite.GetInnerCenterOffset());
        sprite.Atlas = null;
        Assert.Equal(Vector3.Zero, sprite.GetInnerCenterOffset());
    }

    private Sprite AddSprite(Atlas atlas, int width, int height)
    {
        var sprite = stage.Add<Sprite>("sprite");
        sprite.SpriteName = "it";
        sprite.Atlas = atlas;
        sprite.SetSize(width, height);
        return sprite;
    }

    /// <summary>The pieces from left to right as "from..to:picture from..picture to".</summary>
    private string Across() => string.Join(' ', stage.Shown().Select(static q => $"{q.Box.X}..{q.Box.Z}:{q.Picture.X}..{q.Picture.Z}"));

    private float Area()
    {
        var frame = stage.Step();
        var area = 0f;
        for (var i = 0; i < frame.IndexCount; i += 3)
        {
            var (a, b, c) = (Corner(i), Corner(i + 1), Corner(i + 2));
            // Half the cross product of two sides is a triangle's area; the absolute value keeps
            // triangles that turn the other way from being subtracted.
            area += MathF.Abs((b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y)) / 2;
        }
        return area;

        Vector2 Corner(int index)
        {
            var vertex = frame.Vertices[frame.Indices[index]];
            // Vertices are in world units, and 640 turns them into pixels.
            return new Vector2(vertex.X, vertex.Y) * 640;
        }
    }
}
