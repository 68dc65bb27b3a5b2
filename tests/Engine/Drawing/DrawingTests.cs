using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Engine.Drawing;

public sealed class DrawingTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;
    private readonly Material red = new("sprite") { Name = "red" };
    private readonly Material blue = new("sprite") { Name = "blue" };

    public DrawingTests()
    {
        scope = host.Enter();
        var camera = new SceneObject("camera") { LocalPosition = new Vector3(0, 0, -10) };
        camera.Add<Camera>();
    }

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Neighbours_of_one_material_share_a_draw_call()
    {
        Quad(red, new Vector3(0, 0, 3));
        Quad(red, new Vector3(0, 0, 2));
        Quad(blue, new Vector3(0, 0, 1));
        Quad(red, new Vector3(0, 0, 0));

        var frame = host.Step(0.01);

        Assert.Equal([(red, 12), (blue, 6), (red, 6)], frame.Batches.Select(b => (b.Material, b.IndexCount)));
    }

    [Fact]
    public void Queue_comes_before_distance_and_distance_before_height()
    {
        var materials = Enumerable.Range(0, 5).Select(i => new Material("sprite") { Name = $"{i}" }).ToArray();
        materials[4].Queue = 2999;
        Quad(materials[3], new Vector3(0, -1, 1));
        Quad(materials[1], new Vector3(0, 0, 5));
        Quad(materials[2], new Vector3(0, 1, 1));
        Quad(materials[4], new Vector3(0, 0, 0));

        var frame = host.Step(0.01);

        Assert.Equal(["4", "1", "2", "3"], frame.Batches.Select(b => b.Material.Name));
    }

    [Fact]
    public void An_effect_with_the_number_of_an_interface_batch_comes_right_after_it()
    {
        var root = new SceneObject("root");
        root.Add<UiRoot>();
        var panel = new SceneObject("panel", root);
        panel.Add<UiPanel>();
        foreach (var name in new[] { "first", "second" })
        {
            var atlas = new Atlas(name, new Texture(name, 1, 1, new byte[4]), 1, 1, [new SpriteData { Name = "dot", Width = 1, Height = 1 }]);
            new SceneObject(name, panel).Add(new Sprite { Atlas = atlas, SpriteName = "dot" });
        }
        red.Queue = 3000;
        Quad(red, new Vector3(0, 0, 5));

        Assert.Equal(["first", "red", "second"], host.Step(0.01).Batches.Select(b => b.Material.Name));
    }

    [Fact]
    public void What_comes_back_is_drawn_anew_where_something_larger_has_stood()
    {
        var small = new[] { Quad(red, new Vector3(0, 0, 3)), Quad(blue, new Vector3(1, 0, 2)), Quad(red, new Vector3(2, 0, 1)) };
        float[] Places()
        {
            var frame = host.Step(0.01);
            return [.. frame.Indices.Take(frame.IndexCount).Select(index => frame.Vertices[index].X)];
        }
        var before = Places();
        var large = Quad(blue, new Vector3(9, 0, 0));
        var mesh = large.Get<MeshRenderer>()!.Mesh!;
        for (var i = 0; i < 4; i++)
            mesh.AddQuad(new Vertex(0, 0, 0, 0, 0, 0), new Vertex(0, 1, 0, 0, 0, 0), new Vertex(1, 1, 0, 0, 0, 0), new Vertex(1, 0, 0, 0, 0, 0));
        small[1].Active = small[2].Active = false;
        Places();
        large.Active = false;
        small[1].Active = small[2].Active = true;

        Assert.Equal(before, Places());
    }

    [Fact]
    public void A_still_screen_sends_nothing_and_allocates_nothing()
    {
        for (var i = 0; i < 50; i++)
            Quad(i % 2 == 0 ? red : blue, new Vector3(i, 0, i));
        for (var i = 0; i < 50; i++)
            host.Step(0.01);
        var version = host.Step(0.01).Version;

        // The runtime itself may allocate once in a while; a frame that does would do so in every round.
        var least = long.MaxValue;
        for (var round = 0; round < 3; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
                host.Step(0.01);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        Assert.Equal(0, least);
        Assert.Equal(version, host.Step(0.01).Version);
    }

    [Fact]
    public void Only_what_moved_is_written_again()
    {
        for (var i = 0; i < 10; i++)
            Quad(red, new Vector3(0, 0, 20 - i));
        var moved = host.Roots[4];
        var version = host.Step(0.01).Version;

        moved.LocalPosition += new Vector3(0.25f, 0, 0);
        var frame = host.Step(0.01);

        Assert.Equal(version + 1, frame.Version);
        Assert.Equal((12, 16), frame.ChangedVertices);
        Assert.Equal((0, 0), frame.ChangedIndices);
        Assert.Equal(-0.25f, frame.Vertices[12].X);
    }

    [Fact]
    public void More_corners_than_an_index_counts_go_into_further_batches()
    {
        var big = new Geometry();
        for (var i = 0; i < 10000; i++)
            big.AddQuad(new Vertex(i, 0, 0, 0, 0, 0), new Vertex(i, 1, 0, 0, 0, 0), new Vertex(i, 2, 0, 0, 0, 0), new Vertex(i, 3, 0, 0, 0, 0));
        for (var i = 0; i < 3; i++)
            new SceneObject("big") { LocalPosition = new Vector3(0, 0, 3 - i) }.Add(new MeshRenderer { Mesh = big, SharedMaterial = red });

        var frame = host.Step(0.01);

        Assert.Equal(3, frame.Batches.Count);
        foreach (var batch in frame.Batches)
        {
            var last = batch.FirstVertex + frame.Indices[batch.FirstIndex + batch.IndexCount - 1];
            Assert.Equal(9999, frame.Vertices[last].X);
        }
    }

    [Fact]
    public void A_fault_while_drawing_leaves_the_others_alone()
    {
        var errors = 0;
        Log.Written += line => errors += line.Type == LogType.Exception ? 1 : 0;
        new SceneObject("broken").Add<Broken>();
        Quad(red, default);

        Assert.Single(host.Step(0.01).Batches);
        Assert.Equal(1, errors);
    }

    [Fact]
    public void Things_that_stand_nowhere_leave_the_others_alone()
    {
        for (var i = 0; i < 40; i++)
            Quad(i % 3 == 0 ? red : blue, new Vector3(0, i % 5, i % 3 == 0 ? float.NaN : i % 7));

        Assert.Equal(240, host.Step(0.01).Batches.Sum(b => b.IndexCount));
    }

    [Fact]
    public void Layers_decide_which_camera_draws()
    {
        var second = new SceneObject("second").Add<Camera>();
        second.Depth = -1;
        second.Mask = 1 << 5;
        host.FindObject("camera")!.Get<Camera>()!.Mask = ~(1u << 5);
        Quad(red, default);
        Quad(blue, default).Layer = 5;

        var frame = host.Step(0.01);

        Assert.Equal([blue, red], frame.Batches.Select(b => b.Material));
        Assert.Equal([(0, 1), (1, 1)], frame.Cameras.Select(c => (c.FirstBatch, c.BatchCount)));
    }

    [Fact]
    public void Own_materials_and_overrides_leave_the_shared_one_as_it_is()
    {
        var shared = new Material("figure");
        var first = Quad(shared, new Vector3(0, 0, 2)).Get<MeshRenderer>()!;
        var second = Quad(shared, new Vector3(0, 0, 1)).Get<MeshRenderer>()!;

        first.Material!.SetFloat("_Opacity", 0.5f);
        second.Overrides.Set("_Opacity", 0.25f);
        var frame = host.Step(0.01);
        second.Overrides.Clear();

        Assert.Equal([0.5f, 0.25f], frame.Batches.Select(b => b.Material.GetFloat("_Opacity")));
        Assert.Equal(1, shared.GetFloat("_Opacity"));
        Assert.Same(shared, host.Step(0.01).Batches[1].Material);
    }

    private static SceneObject Quad(Material material, Vector3 place)
    {
        var mesh = new Geometry();
        mesh.AddQuad(new Vertex(-0.5f, -0.5f, 0, 0, 1, 0), new Vertex(-0.5f, 0.5f, 0, 0, 0, 0), new Vertex(0.5f, 0.5f, 0, 1, 0, 0), new Vertex(0.5f, -0.5f, 0, 1, 1, 0));
        var thing = new SceneObject("quad") { LocalPosition = place };
        thing.Add(new MeshRenderer { Mesh = mesh, SharedMaterial = material });
        return thing;
    }

    private sealed class Broken : Renderer
    {
        protected override void Draw(DrawList list, Camera camera) => throw new InvalidOperationException("broken");
    }
}
