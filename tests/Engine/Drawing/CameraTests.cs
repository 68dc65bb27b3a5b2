using System.Numerics;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Engine.Drawing;

public sealed class CameraTests
{
    [Theory]
    [InlineData(720, 1280, 0, 0, 720, 1280)]
    [InlineData(1280, 720, 370, 0, 540, 720)]
    [InlineData(960, 1280, 0, 0, 960, 1280)]
    [InlineData(1080, 2400, 0, 240, 1080, 1920)]
    [InlineData(540, 1000, 0, 20, 540, 960)]
    public void The_interface_stands_in_a_column_of_any_window(int width, int height, float left, float bottom, float columnWidth, float columnHeight)
    {
        using var host = new Host { Device = new HeadlessDevice { Width = width, Height = height } };
        using var scope = host.Enter();
        var camera = new SceneObject("camera").Add<Camera>();
        camera.InColumn = true;

        host.Step(0.01);

        Assert.True(Vector4.Distance(new Vector4(left, bottom, columnWidth, columnHeight), camera.PixelViewport) < 0.01f);
        Assert.Equal(columnHeight / 2 + bottom, camera.WorldToScreen(Vector3.Zero).Y, 0.01);
        Assert.False(host.Screen.IsLong);

        // What lies around the column keeps its scale.
        var around = new SceneObject("around").Add<Camera>();
        around.AroundColumn = true;
        Assert.True(Vector3.Distance(camera.WorldToScreen(new Vector3(2, -1.5f, 1)), around.WorldToScreen(new Vector3(2, -1.5f, 1))) < 0.01f);
    }

    [Fact]
    public void What_lies_beside_a_narrow_picture_is_left_out()
    {
        var device = new HeadlessDevice { Width = 720, Height = 1280 };
        using var host = new Host { Device = device };
        using var scope = host.Enter();
        var table = new SceneObject("table", new SceneObject("beside"));
        table.Parent!.Add<WideWindow>();
        host.Step(0.01);
        Assert.False(table.Active);

        (device.Width, device.Height) = (1280, 720);
        host.Step(0.01);
        Assert.True(table.Active);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_seen_at_a_point_comes_back_to_it(bool orthographic)
    {
        using var host = new Host { Device = new HeadlessDevice { Width = 1000, Height = 800 } };
        using var scope = host.Enter();
        var camera = new SceneObject("camera") { LocalPosition = new Vector3(1, 2, 3), LocalEuler = new Vector3(20, 130, 5) }.Add<Camera>();
        (camera.Orthographic, camera.HalfHeight, camera.Viewport) = (orthographic, 4, new Vector4(0.25f, 0, 0.5f, 1));
        host.Step(0.01);
        var world = camera.Object.ToWorldPoint(new Vector3(0.5f, -1, 7));

        var screen = camera.WorldToScreen(world);
        var ray = camera.RayThrough(new Vector2(screen.X, screen.Y));

        Assert.True(screen.X > 500 && screen.Y < 400);
        Assert.Equal(7, screen.Z, 3);
        Assert.True(Vector3.Distance(world, camera.ScreenToWorld(screen)) < 0.001f);
        Assert.True(Vector3.Cross(ray.Direction, world - ray.Origin).Length() < 0.001f);
    }

    [Fact]
    public void The_board_lies_under_a_camera_that_looks_down()
    {
        using var host = new Host();
        using var scope = host.Enter();
        var camera = new SceneObject("front") { LocalPosition = new Vector3(-2.5f, 10, -3.35f), LocalEuler = new Vector3(90, 180, 0) }.Add<Camera>();
        camera.HalfHeight = 5.872f;

        // A cell is 109 units of a screen that is 1280 high, and raw cells count to the right and up.
        var (first, second) = (camera.WorldToScreen(new Vector3(0, 1, 0)), camera.WorldToScreen(new Vector3(-1, 1, -1)));

        Assert.Equal(109, second.X - first.X, 0.01);
        Assert.Equal(109, second.Y - first.Y, 0.01);
    }

    [Fact]
    public void A_changed_window_is_told_once_before_input()
    {
        var device = new HeadlessDevice();
        using var host = new Host { Device = device };
        var told = 0;
        host.Screen.Changed += () => told++;
        host.Step(0.01);

        device.Width = 900;
        host.Step(0.01);
        host.Step(0.01);

        Assert.Equal(1, told);
        Assert.Equal(900, host.Screen.Width);
    }
}
