/*
 * Checks a progress bar painted as a mesh along a path of points. Setting Value or Alpha takes
 * effect in the next game step, so each test steps before it reads the mesh, the colours or the
 * visibility.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Client.Framework;
using Xunit;

namespace Runemarch.Tests.Client.Kit;

public sealed class MeshProgressTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly MeshProgress bar;

    public MeshProgressTests()
    {
        var thing = new SceneObject("bar");
        bar = thing.Add<MeshProgress>();
        // The colours must differ, since the test counts the sections by colour.
        bar.less = Color.Black;
        bar.points = [.. Enumerable.Range(0, 3).Select(i => new SceneObject("point") { LocalPosition = new Vector3(i, 0, 0) })];
        bar.indicator = new SceneObject("indicator");
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// At 0.5 the middle one of 21 sections is near, with 10 on each side. Beyond either end none
    /// is near, while the indicator stops at the path's end.
    /// </summary>
    [Theory]
    [InlineData(-1, 0, 0, 21)]
    [InlineData(0.5, 10, 1, 10)]
    [InlineData(1.5, 21, 0, 0)]
    public void The_path_is_painted_up_to_the_value(float value, int less, int near, int greater)
    {
        bar.Value = value;
        game.Step();

        var mesh = bar.Get<MeshRenderer>()!.Mesh!;
        // 21 sections of two vertices; the 20 strips between them take two triangles each.
        Assert.Equal((42, 40 * 3), (mesh.VertexCount, mesh.IndexCount));
        var colors = Enumerable.Range(0, 21).Select(i => mesh.Vertices[2 * i].Color).ToArray();
        Assert.Equal((less, near, greater), (colors.Count(c => c == bar.less.Bits), colors.Count(c => c == bar.near.Bits), colors.Count(c => c == bar.greater.Bits)));
        Assert.Equal(2 * Math.Clamp(value, 0, 1), bar.indicator!.Position.X, 0.001f);
        Assert.Equal((-0.5f, 0.5f), (mesh.Vertices[0].Y, mesh.Vertices[1].Y));
    }

    [Fact]
    public void A_clear_bar_is_not_drawn()
    {
        // The first step creates the renderer that is looked at below.
        game.Step();
        bar.Alpha = 0;
        game.Step();
        Assert.False(bar.Get<MeshRenderer>()!.IsShown);
        bar.Alpha = 0.5f;
        game.Step();
        Assert.True(bar.Get<MeshRenderer>()!.IsShown);
    }
}
