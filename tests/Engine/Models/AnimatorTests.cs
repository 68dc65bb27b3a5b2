using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Engine.Models;

public sealed class AnimatorTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly SceneObject figure;
    private readonly SceneObject arm;
    private readonly Animator animator = new();

    public AnimatorTests()
    {
        scope = host.Enter();
        figure = SceneObject.NewTemplate("figure");
        arm = SceneObject.NewTemplate("arm", SceneObject.NewTemplate("body", figure));
        arm.LocalPosition = new Vector3(3, 4, 0);
        figure.Add(animator);
        Motion("idle", "arm.x 0,0 2,2", loops: true);
        Motion("attack", "body/arm.y 0,0 1,1; arm.shown 0,1 0.5,0", loops: false);
        figure = figure.Copy();
        arm = figure.Find("arm")!;
        animator = figure.Get<Animator>()!;
    }

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    [Fact]
    public void A_new_state_shows_one_frame_after_it_is_played()
    {
        host.Step(0.5);
        animator.Play("attack");
        var before = animator.StateHash;
        host.Step(0.25);

        Assert.Equal(Animator.Hash("idle"), before);
        Assert.Equal((Animator.Hash("attack"), 0f), (animator.StateHash, animator.NormalizedTime));
        host.Step(0.25);
        Assert.Equal(0.25f, animator.NormalizedTime);
    }

    [Fact]
    public void A_figures_own_motion_replaces_the_shared_one_of_its_name()
    {
        Motion("idle", "arm.x 0,10 2,10", loops: true);
        animator.Rebind();
        host.Step(0.5);

        Assert.Equal((Animator.Hash("idle"), 10f), (animator.StateHash, arm.LocalPosition.X));
        Assert.Equal(["idle", "attack"], animator.Overrides.Select(static state => state.Base.Name));
    }

    [Fact]
    public void A_clip_that_ends_holds_its_pose_and_counts_on()
    {
        animator.Play("attack");
        for (var i = 0; i < 11; i++)
            host.Step(0.25);

        Assert.Equal(2.5f, animator.NormalizedTime);
        Assert.Equal(1, arm.LocalPosition.Y);
        Assert.False(arm.Active);
    }

    [Fact]
    public void What_the_new_clip_does_not_move_goes_back_to_its_template()
    {
        for (var i = 0; i < 4; i++)
            host.Step(0.25);
        var moved = arm.LocalPosition.X;
        animator.Play("attack");
        host.Step(0.25);

        Assert.NotEqual(3, moved);
        Assert.Equal(new Vector3(3, 0, 0), arm.LocalPosition);
    }

    [Fact]
    public void Speed_counts_and_a_pooled_copy_begins_anew()
    {
        animator.Speed = 4;
        for (var i = 0; i < 5; i++)
            host.Step(0.25);
        Assert.Equal(2.5f, animator.NormalizedTime);

        animator.Speed = 0;
        host.Step(0.25);
        Assert.Equal(2.5f, animator.NormalizedTime);

        animator.Enabled = false;
        animator.Enabled = true;
        Assert.Equal(2.5f, animator.NormalizedTime);

        figure.Active = false;
        figure.Active = true;
        Assert.Equal(0, animator.NormalizedTime);
    }

    [Fact]
    public void States_are_listed_with_their_clips()
    {
        Assert.Equal([("idle", 2f), ("attack", 1f)], animator.Overrides.Select(pair => (pair.Base.Name, pair.Clip!.Length)));
        animator.Play("dance");
        host.Step(0.25);
        Assert.Equal(Animator.Hash("idle"), animator.StateHash);
    }

    [Theory]
    [InlineData("arm.z")]
    [InlineData("arm.size 0,1")]
    [InlineData("arm.z none")]
    public void A_line_that_is_no_track_is_refused(string text) => Assert.Null(AnimationTracks.Read(text));

    [Fact]
    public void A_figure_is_drawn_in_one_piece_in_the_order_of_its_parts()
    {
        var atlas = new Atlas("parts", new Texture("parts", 1, 1, new byte[4]), 100, 100, [new SpriteData { Name = "square", Width = 100, Height = 100 }]);
        new SceneObject("camera") { LocalPosition = new Vector3(0, 0, -10) }.Add<Camera>();
        var body = figure.Find("body")!;
        body.Add(new FigurePart { Atlas = atlas, Sprite = "square", Color = Color.Black, Order = 1 });
        arm.Add(new FigurePart { Atlas = atlas, Sprite = "square", Size = new Vector2(2, 2), Pivot = new Vector2(0, 0) });
        var mesh = new SceneObject("mesh", figure).Add(new FigureMesh());
        figure.LocalPosition = new Vector3(1, 0, 0);
        animator.Enabled = false;
        arm.LocalPosition = new Vector3(3, 4, 0);

        var frame = host.Step(0.01);

        Assert.Equal((12, atlas.Texture), (Assert.Single(frame.Batches).IndexCount, frame.Batches[0].Material.MainTexture));
        Assert.Equal((4, 4, Color.White.Bits), (frame.Vertices[0].X, frame.Vertices[0].Y, frame.Vertices[0].Color));
        Assert.Equal((0.5f, -0.5f, Color.Black.Bits), (frame.Vertices[4].X, frame.Vertices[4].Y, frame.Vertices[4].Color));
        Assert.Equal(new Vector3(6, 6, 0), ((FigureMesh)mesh).Bounds.Max);

        arm.Active = false;
        Assert.Equal(6, host.Step(0.01).Batches[0].IndexCount);
    }

    private void Motion(string state, string tracks, bool loops) =>
        figure.Add(new Motion { Plays = state, Loops = loops, Text = AnimationTracks.Read(tracks)! });
}
