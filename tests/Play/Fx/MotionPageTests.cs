/*
 * Checks clipping, blur, reward cards and allocations of interface parts by stepping a small game
 * and reading what it draws. The constructor puts a copy of the motion gallery on a kit page, and
 * the Shown callback keeps the latest frame in one field. Tests change the scene through Game.In,
 * step or wait, and then look at that frame's batches and camera passes or at the scene's own
 * objects. A change has to be followed by a step before the frame can tell anything about it.
 */
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>The moving parts of the interface as the content makes them, by what they give to be drawn.</summary>
public sealed class MotionPageTests : IDisposable
{
    private readonly KitPage kit = new();
    private readonly SceneObject page;
    private Frame frame = null!;

    public MotionPageTests()
    {
        page = Place("gui/parts/gallery/motion");
        Game.Shown = shown => frame = shown;
        // The frame field stays null until a frame has been shown, so the first steps are taken
        // here, before a test reads it.
        Game.Step(3);
    }

    private GameRun Game => kit.Game;

    public void Dispose() => kit.Dispose();

    [Fact]
    public void Glints_are_cut_by_their_list_wherever_the_screen_goes_and_outlive_no_cell()
    {
        var list = page.Find("list")!.Get<UiPanel>()!;
        var glints = list.Object.GetBelow<ParticleSystem>()!;
        foreach (var x in (float[])[0, -200])
        {
            // Moving the page moves the list in the world, so a clip range worked out once would
            // be wrong at the second place.
            Game.In(() => page.LocalPosition = new Vector3(x, 0, 0));
            Game.Step(2);
            var range = glints.Material!.GetVector("_ClipRange0");
            var corner = Game.In(() => list.WorldCorners[2]);
            // The range holds an offset in X and Y and a scale in Z and W, which must take the
            // list's far corner to (1, 1). A list centred on 3 with half width 2 needs scale 0.5
            // and offset -1.5: its edge at 5 gives 2.5 - 1.5 = 1.
            Assert.Equal((1, 1), (MathF.Round(corner.X * range.Z + range.X, 3), MathF.Round(corner.Y * range.W + range.Y, 3)));
        }
        // The clipping shader belongs on this particle system's own material. On the shared one it
        // would reach whatever else uses it.
        Assert.Equal(("Hidden/particle add (World Clip)", "particle add"), (glints.Material!.Shader, glints.SharedMaterial!.Shader));
        Assert.Equal(15, glints.Material.GetVector("_ClipArgs0").Y, 0.01f);
        // Over the cells, under the next group.
        var at = frame.Batches.FindIndex(batch => batch.Material == glints.Material);
        Assert.Equal(Game.In(() => list.WorldClip), frame.Batches[..at].Last(static batch => batch.Clip.IsOn).Clip);

        var before = glints.Material.Version;
        Game.In(glints.Object.Parent!.Destroy);
        Game.Step();
        // The cell is gone by now, so moving the clip must leave its old material alone, which the
        // unchanged version shows.
        Game.In(() => list.ClipOffset = Vector2.One);
        Assert.Equal(before, glints.Material.Version);
    }

    [Fact]
    public void A_pop_up_takes_one_small_picture_of_what_lies_behind_it_at_each_opening()
    {
        var popup = page.Find("popup")!;
        var ground = popup.GetBelow<Picture>(true)!;
        var pictures = new HashSet<Texture>();
        // The second opening shows whether the texture is used again; the set holds one entry only
        // if both rounds gave the same one.
        for (var opening = 0; opening < 2; opening++)
        {
            Game.In(() => popup.Active = true);
            Game.Step();
            var taken = frame.Cameras.FindAll(static pass => pass.Target is not null);
            Assert.Equal((80, 142, 0), (taken[0].Target!.Width, taken[0].Target!.Height, ground.Alpha));
            // What lies behind is drawn twice, once into the picture and once on the screen, and
            // one batch comes on top. With 6 batches in the picture passes the frame has 13.
            Assert.Equal(frame.Batches.Count - 1, 2 * taken.Sum(static pass => pass.BatchCount));
            Game.Wait(0.2);
            Assert.Equal((taken[0].Target, 1, 720), (ground.Texture, ground.Alpha, ground.Width));
            Assert.DoesNotContain(frame.Cameras, static pass => pass.Target is not null);
            pictures.Add(ground.Texture!);
            Game.In(() => popup.Active = false);
        }
        Assert.Single(pictures);
    }

    [Fact]
    public void All_under_a_message_box_is_blurred_while_it_is_up()
    {
        Assert.DoesNotContain(frame.Cameras, static pass => pass.Effects is not null);
        Game.In(static () => SceneGlobal.RequestMsgbox_YesNo("Well?"));
        Game.Wait(1);
        var blurring = frame.Cameras.FindIndex(static pass => pass.Effects is not null);
        Assert.Equal(2.5f, frame.Cameras[blurring].Effects![0].GetFloat("_Size"));
        // The pass after the blurring one has to draw something, as the box itself must stay
        // sharp.
        Assert.True(frame.Cameras[blurring + 1].BatchCount > 0);
        Game.Click("_yesnoPageBtnNo");
        Game.Wait(1);
        Assert.DoesNotContain(frame.Cameras, static pass => pass.Effects is not null);
    }

    [Fact]
    public void Effects_at_rest_and_those_that_loop_allocate_nothing()
    {
        foreach (var path in (string[])["asset/model/wren", "asset/model/nix", "prefabs/skill/arrow", "prefabs/skill/burst_fire", "prefabs/skill/burst_magic", "prefabs/skill/heal", "asset/effect/unique_weapon", "asset/effect/arrival"])
            Place(path);
        Game.In(() => page.Find("popup")!.Active = true);
        Game.Shown = null;
        // Gives effects that play once the time to come to rest before anything is measured.
        Game.Wait(20);
        var withEffects = Allocated();
        // With the root off, the same steps give the cost of the bare host, and the effects may
        // add nothing to it.
        Game.In(() => kit.Root.Active = false);
        Assert.Equal(Allocated(), withEffects);

        // The least of some rounds: a buffer may still grow for more sparks than ever before.
        long Allocated() => Enumerable.Range(0, 3).Min(_ =>
        {
            // The counter covers the current thread only, so the host is stepped directly here. A
            // round is 120 steps of 1/30 second, or 4 seconds of play.
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 120; i++)
                Game.Host.Step(1 / 30.0);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        });
    }

    [Theory]
    [InlineData(GameDef.REWARD_TYPE_GOLD, 0, "cardFront OtherReward")]
    [InlineData(GameDef.REWARD_TYPE_WEAPON, 9021, "WeaponCard")]
    [InlineData(GameDef.REWARD_TYPE_RUNE, 1, "cardFront RuneList")]
    [InlineData(GameDef.REWARD_TYPE_HERO, 3, "cardFront HeroBig")]
    public void A_plain_card_shows_one_thing(int type, int id, string shown)
    {
        var card = page.GetBelow<RewardHandler>()!;
        // The card is used once before the case under test, so parts left on from the first reward
        // would show up in the result.
        Game.In(() => card.SetInfo(GameDef.REWARD_TYPE_GOLD, 0, 500));
        Assert.Equal("Gold x 500", card.Label_name.Text);
        Game.In(() => card.SetInfo(type, id, 1));
        Assert.Equal(shown, Seen());
        Game.In(card.ShowCardBack);
        Assert.Equal("cardBack", Seen());

        // Joins the names of the active direct children in their order, so one part too many
        // changes the string.
        string Seen() => string.Join(' ', card.Object.Children.Where(static part => part.Active).Select(static part => part.Name));
    }

    private SceneObject Place(string path) => Game.In(() =>
    {
        var copy = Game.Host.Assets.Load<SceneObject>(path)!.Copy(kit.Root);
        copy.SetLayerBelow(Layers.UI);
        return copy;
    });
}
