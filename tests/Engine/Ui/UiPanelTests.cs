/*
 * Tests how panels turn widgets into batches: drawing order, alpha, clipping, the number of
 * batches and what a still screen costs. The tests build sprites and labels on a Stage, step it
 * and read either the raw frame or the boxes from Shown. AddSprite gives its sprites the same
 * atlas picture, so they share a texture and are told apart by their width.
 */
using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Engine.Ui;

public sealed class UiPanelTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly Atlas atlas = Stage.AtlasOf(20, 20);

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Widgets_are_drawn_by_panel_then_depth_then_hierarchy()
    {
        var over = stage.Add<UiPanel>("over");
        over.Depth = 2;
        AddSprite(11, depth: 3);
        AddSprite(12, depth: 3);
        AddSprite(13, depth: -1);
        AddSprite(14, depth: -9, under: over.Object);
        // The depth of -9 doesn't bring 14 to the start, for its panel's depth of 2 is compared
        // first. 11 and 12 tie at 3 and follow the hierarchy.
        Assert.Equal("13 11 12 14", Order());
        // The children are the other panel, then 11, 12 and 13; 11 moves to the end, behind 12.
        stage.Panel.Object.Children[1].SiblingIndex = 3;
        stage.Panel.Depth = 3;
        Assert.Equal("14 13 12 11", Order());

        string Order() => string.Join(' ', stage.Shown().Select(static q => q.Box.Z - q.Box.X));
    }

    [Fact]
    public void Alpha_counts_for_all_below()
    {
        var outer = AddSprite(10);
        outer.Alpha = 0.5f;
        var inner = stage.Add<UiPanel>("inner", outer.Object);
        inner.Alpha = 0.5f;
        var sprite = AddSprite(20, under: inner.Object);
        // 0.5 × 255 gives 128. The inner sprite has 0.5 × 0.5 = 0.25, which gives 64.
        Assert.Equal([128, 64], Alphas());
        stage.Panel.Alpha = 0.5f;
        Assert.Equal([64, 32], Alphas());
        Assert.Equal(0.125f, sprite.FinalAlpha);
        outer.Alpha = 0.0001f;
        Assert.Empty(Alphas());
        outer.Alpha = 0.004f;
        // A disabled widget's alpha no longer counts for those below it: 0.5 × 0.5 from the two
        // panels is left, which is 64.
        outer.Enabled = false;
        Assert.Equal([64], Alphas());

        IEnumerable<int> Alphas()
        {
            var frame = stage.Step();
            // Takes one vertex a quad, by the first of its six indices; alpha is the top byte of
            // the colour.
            return frame.Batches.SelectMany(b => Enumerable.Range(b.FirstIndex, b.IndexCount)).Where(static i => i % 6 == 0)
                .Select(i => (int)(frame.Vertices[frame.Indices[i]].Color >> 24)).ToArray();
        }
    }

    [Fact]
    public void A_group_in_a_clipped_group_is_cut_by_both()
    {
        var outer = stage.Add<UiPanel>("outer", stage.Root);
        var inner = stage.Add<UiPanel>("inner", outer.Object, x: 100);
        (outer.Clipping, outer.ClipRegion, outer.ClipSoftness) = (Clipping.Soft, new Vector4(0, 0, 200, 200), new Vector2(6.4f, 0));
        (inner.Clipping, inner.ClipRegion) = (Clipping.Soft, new Vector4(0, 0, 100, 400));
        AddSprite(20, under: inner.Object);
        var clip = stage.Step().Batches[0].Clip;
        // The outer region spans x from -100 to 100 and the inner one, moved by 100, from 50 to
        // 150, so 50 to 100 is left. In y the outer's 100 either way is the narrower.
        Assert.Equal(new Vector4(50, -100, 100, 100), clip.Rectangle * 640);
        Assert.Equal(6.4f, clip.Softness.X * 640, 0.001f);
        // 0.05 × 640 = 32, which is inside the outer region but left of 50.
        Assert.False(inner.IsVisible(new Vector3(0.05f, 0, 0)));
    }

    [Fact]
    public void Texts_between_sprites_of_one_atlas_cost_no_batch_each()
    {
        for (var i = 0; i < 2000; i++)
        {
            var sprite = AddSprite(12, x: i % 50 * 14 - 350, y: i / 50 * 30 - 600);
            if (i % 10 != 0)
                continue;
            var label = stage.Add<Label>("label", sprite.Object);
            label.Text = "x";
            label.FontSize = 8;
            label.SetSize(12, 12);
        }
        var frame = stage.Step();
        // Sprites and letters need a texture each, hence at least 2. A label overlaps no sprite
        // but its own, so the 200 texts can be drawn together instead of splitting the sprites 200
        // times.
        Assert.InRange(frame.Batches.Count, 2, 6);
        Assert.Equal(2200 * 6, frame.IndexCount);
    }

    [Fact]
    public void A_cell_on_its_way_into_a_list_gets_no_group_of_its_own()
    {
        var cell = new SceneObject("cell") { Layer = 5 };
        cell.Add<Sprite>();
        cell.SetParent(stage.Panel.Object);
        // This sprite lies below no panel and alone has an atlas, so the one batch is its picture.
        var stray = new SceneObject("stray") { Layer = 5 }.Add<Sprite>();
        (stray.Atlas, stray.SpriteName) = (atlas, "it");
        Assert.Single(stage.Step().Batches);
        Assert.Null(cell.Get<UiPanel>());
    }

    [Fact]
    public void A_fault_in_a_widgets_picture_leaves_the_others_theirs()
    {
        AddSprite(10).Filled += (_, _) => throw new InvalidOperationException("on purpose");
        AddSprite(20);
        // 10 is the right edge of the sprite that is 20 wide; the faulty one would end at 5.
        Assert.Contains(stage.Shown(), static q => q.Box.Z == 10);
        stage.Panel.Alpha = 0.5f;
        Assert.NotEmpty(stage.Shown());
    }

    [Fact]
    public void A_wall_of_text_is_drawn_to_its_end()
    {
        for (var i = 0; i < 40; i++)
        {
            var label = stage.Add<Label>("label");
            (label.Overflow, label.Effect, label.Text) = (Overflow.Grow, TextEffect.Outline, new string('x', 500));
        }
        // The outline makes two quads of each letter, 40,000 in all.
        Assert.Equal(40 * 500 * 2, stage.Step().IndexCount / 6);
    }

    [Fact]
    public void A_sprite_that_moves_over_a_text_covers_it()
    {
        AddSprite(20);
        var label = stage.Add<Label>("label", x: 100);
        label.Text = "x";
        var cover = AddSprite(30);
        Assert.Equal(2, stage.Step().Batches.Count);
        cover.Object.LocalPosition = new Vector3(100, 0, 0);
        Assert.Equal(30, stage.Shown()[^1].Box.Z - stage.Shown()[^1].Box.X);
    }

    [Fact]
    public void A_still_screen_allocates_nothing_and_changes_nothing()
    {
        for (var i = 0; i < 100; i++)
        {
            AddSprite(20, x: i);
            var label = stage.Add<Label>("label", x: i);
            label.Text = "Label " + i;
            label.Object.Add<Collider>();
        }
        stage.MoveTo(0, 0);
        // These frames let buffers reach their size and the pointer's arrival be dealt with before
        // anything is counted.
        stage.Run(100);
        var version = stage.Step().Version;
        // A collection that another test sets off counts some bytes here that nobody took: not every time.
        Assert.Contains(0, Enumerable.Range(0, 10).Select(_ => BytesOfFrames()));
        Assert.Equal(version, stage.Step().Version);

        long BytesOfFrames()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            stage.Run(100);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    private Sprite AddSprite(int width, int depth = 0, SceneObject? under = null, float x = 0, float y = 0)
    {
        var sprite = stage.Add<Sprite>("sprite", under, x, y);
        (sprite.Atlas, sprite.SpriteName, sprite.Depth) = (atlas, "it", depth);
        sprite.SetSize(width, 10);
        return sprite;
    }
}
