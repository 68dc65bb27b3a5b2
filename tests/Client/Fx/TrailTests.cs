/*
 * Checks the ribbons drawn behind moving objects: the rounding of their curve, their mesh, the
 * buffer class and the trails that follow particles. The tests place components with the Put of
 * their base class and pass time with Wait; Fly moves an AdvanceTrail so that it has points to
 * draw.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class TrailTests : FxTest
{
    private static readonly Color red = new(1, 0, 0);

    /// <summary>
    /// The expected place is the middle of the older leg, which would be (0.5, 0) without rounding.
    /// Halving the roundness halves the Bezier's offset, from -0.12375 to -0.061875.
    /// </summary>
    [Theory]
    [InlineData(AdvanceTrail.InterpolationMethod.Bezier, 1, 0.50000f, -0.12375f)]
    [InlineData(AdvanceTrail.InterpolationMethod.Bezier, 0.5f, 0.50000f, -0.061875f)]
    [InlineData(AdvanceTrail.InterpolationMethod.BSpline, 1, 0.50000f, -0.158125f)]
    [InlineData(AdvanceTrail.InterpolationMethod.AverageSlerp, 1, 0.5692f, -0.2672f)]
    public void A_corner_is_rounded_and_the_newest_place_comes_first(AdvanceTrail.InterpolationMethod method, float roundness, float x, float y)
    {
        var curve = new AdvanceTrail { interpolationMethod = method, roundness = roundness }.Interpolation([Vector3.Zero, Vector3.UnitX, new(1, 1, 0)], 2);
        // Two legs of two steps each, plus the end point, make 5; the given points stay on the
        // curve at every second index, in reverse order.
        Assert.Equal(5, curve.Length);
        Assert.Equal((new Vector3(1, 1, 0), Vector3.UnitX, Vector3.Zero), (curve[0], curve[2], curve[4]));
        Near(new Vector3(x, y, 0), curve[3]);
    }

    [Fact]
    public void A_ribbon_tapers_passes_its_middle_colour_and_is_gone_when_its_object_rests()
    {
        // The camera makes the ribbon seen; without one the trail keeps just its two ends, as the
        // flattening test shows.
        Put(new Camera { HalfHeight = 10 }).Position = new Vector3(0, 0, -5);
        var line = Put(new LineRenderer { SharedMaterial = new Material("particle") });
        var trail = Put(new AdvanceTrail { duration = 2, lifetime = 0.3f, startColorB = red, startWidth = 0.5f }, line.Object);
        // The flight takes 1 second, half of the duration of 2, which is when the newest end has
        // the colour startColorB.
        Fly(trail);
        var shown = trail.Get<MeshRenderer>()!;
        var (mesh, last) = (shown.Mesh!, shown.Mesh!.VertexCount - 1);
        // The trail takes over the line's material and switches the line off.
        Assert.Equal((red.Bits, false, line.SharedMaterial), (mesh.Vertices[0].Color, line.Enabled, shown.SharedMaterial));
        // Vertices are relative to the object: it is at x = 10 by now, yet the newest pair lies at
        // 0.
        Assert.Equal((0, 0.5f), (mesh.Vertices[0].X, MathF.Abs(mesh.Vertices[1].Y - mesh.Vertices[0].Y)));
        Assert.InRange(MathF.Abs(mesh.Vertices[last].Y - mesh.Vertices[last - 1].Y), 0.001f, 0.1f);
        // Longer than the lifetime of 0.3, so even the newest point has expired.
        Wait(0.35);
        Assert.Equal((0, 0), (trail.GetPoints().Length, mesh.IndexCount));
    }

    /// <summary>
    /// The object starts at height 0 and flies at 2. Min therefore gives 0 and Max 2, and Center
    /// gives 2 as well, not the mean of 1.
    /// </summary>
    [Theory]
    [InlineData(AdvanceTrail.FlattenPosition.Center, 2)]
    [InlineData(AdvanceTrail.FlattenPosition.Min, 0)]
    [InlineData(AdvanceTrail.FlattenPosition.Max, 2)]
    public void Unseen_it_keeps_its_ends_alone_and_lies_on_its_plane(AdvanceTrail.FlattenPosition plane, float y)
    {
        var trail = Put(new AdvanceTrail { flattenAxis = AdvanceTrail.FlattenAxis.Y, flattenPosition = plane });
        Fly(trail);
        Assert.All(trail.GetPoints(), point => Assert.Equal(y, point.Y, 0.001f));
        // Two vertices for each of the two ends.
        Assert.Equal(4, trail.Get<MeshRenderer>()!.Mesh!.VertexCount);
    }

    [Fact]
    public void A_buffer_grows_in_steps_and_forgives_a_wrong_index()
    {
        var buffer = new BufferArray<int>();
        buffer.Add(1);
        Assert.Equal(16, buffer.Capacity);
        // Sixteen more values make 17, one above the first capacity, which then grows from 16 to
        // 48. The 1 that was added first ends up last, at index 16.
        for (var i = 2; i <= 17; i++)
            buffer.AddAtFirst(i);
        // Index 17 is just past the end: the write is dropped, and reads outside the range give 0.
        buffer.Set(17, 99);
        Assert.Equal((48, 17, 1, 0, 0), (buffer.Capacity, buffer[0], buffer[16], buffer[17], buffer[-1]));
    }

    /// <summary>
    /// 0.125 × 4 = 0.5 goes to 0 and 0.375 × 4 = 1.5 to 2, the even neighbour both times. A share
    /// of 1 would give 4 and is held at the last index, 3.
    /// </summary>
    [Theory]
    [InlineData(0.125f, 0)]
    [InlineData(0.375f, 2)]
    [InlineData(1, 3)]
    public void A_share_chooses_among_four_templates(float share, int index) => Assert.Equal(index, ParticleTrail.GetIndexFrom01(share, 4));

    [Fact]
    public void Each_particle_has_a_trail_until_that_has_faded_behind_it()
    {
        var template = Put(new TrailRenderer { Lifetime = 0.3f }, SceneObject.NewTemplate("tail")).Object;
        var system = Put(new ParticleSystem { Rate = 0, StartLifetime = 0.5f });
        var trails = Put(new ParticleTrail { particle = system, templates = [template] });
        system.Emit(3);
        // The particles died at 0.5, but their tails need another 0.3 to fade; by 1.0 they are
        // gone.
        Wait(0.7);
        Assert.Equal(3, Tails());
        Wait(0.3);
        Assert.Equal(0, Tails());
        system.Emit(2);
        Wait(0.2);
        Assert.Equal(2, Tails());
        // Destroying the component removes the tails at once, though the particles would live for
        // another 0.3 seconds.
        trails.Destroy();
        Wait(0.05);
        Assert.Equal(0, Tails());

        int Tails() => Host.Roots.Count(static root => root.Name == "tail");
    }

    [Fact]
    public void Trails_that_are_set_up_wrongly_say_so_once()
    {
        var said = new List<string>();
        Log.Written += line => said.Add(line.Text);
        Put(new ParticleTrail());
        Put(new ParticleTrail { templates = [SceneObject.NewTemplate("bare")] });
        Put(new ParticleTrail { templates = [] });
        // Several frames pass, so a component that complained in each frame would break the count
        // of three.
        Wait(0.2);
        Assert.Collection(said,
            static line => Assert.EndsWith("Templates have null reference, disable ParticleTrail.", line),
            static line => Assert.EndsWith("Some templates don't have TrailRenderer, disable ParticleTrail.", line),
            static line => Assert.EndsWith("Fields haven't been setup yet, disable ParticleTrail.", line));
    }

    /// <summary>A second to the right, faster and faster.</summary>
    private void Fly(AdvanceTrail trail)
    {
        // Covers 10 units in 1 second; the steps grow from 1/40 to 39/40 of a unit.
        for (var i = 1; i <= 20; i++)
        {
            trail.Position = new Vector3(i * i / 40f, 2, 0);
            Wait(0.05);
        }
    }
}
