/*
 * Checks two effects that work through materials. MaterialPropertyModifier must write to the
 * overrides of its own renderer and leave the shared material untouched, and FxDrawQuad must
 * attach itself to a camera that appears later. Both tests compare values at a known share of the
 * animation, so the waits and the durations belong together.
 */
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

public sealed class MaterialFxTests : FxTest
{
    /// <summary>It waits a second and runs for two, with a gap in the middle.</summary>
    [Theory]
    [InlineData(0.5, false, null)]
    [InlineData(1.5, true, 2.5f)]
    [InlineData(2, true, null)]
    [InlineData(2.5, true, 7.5f)]
    [InlineData(3.1, false, 9.75f)]
    public void A_value_moves_on_one_renderer_alone(double seconds, bool isShown, float? value)
    {
        var shared = new Material("figure");
        var mesh = Put(new MeshRenderer { SharedMaterial = shared });
        Put(new MaterialPropertyModifier
        {
            propertyName = "_Opacity",
            propertyType = MaterialPropertyModifier.PropertyType.Float,
            toFloat = 10,
            delay = 1,
            duration = 2,
            hideBeforeStarted = true,
            hideAfterFinished = true,
            enabled = new Curve(MaterialPropertyModifier.GetEnabledKey(0, true), MaterialPropertyModifier.GetEnabledKey(0.4f, false), MaterialPropertyModifier.GetEnabledKey(0.6f, true)),
        }, mesh.Object);
        Wait(seconds);
        Assert.Equal((isShown, 1), (mesh.IsShown, shared.GetFloat("_Opacity")));
        // A missing override counts as -1, outside the range of 0 to 10. One frame of 0.05 s moves
        // the value by 0.25, so the tolerance allows one frame.
        Assert.Equal(value ?? -1, mesh.Overrides.Get("_Opacity")?.X ?? -1, 0.26f);
    }

    [Fact]
    public void A_picture_effect_finds_the_board_s_camera_when_that_comes_and_draws_after_it()
    {
        var quad = Put(new MeshRenderer());
        var effect = Put(new FxDrawQuad
        {
            material = new Material("blur"),
            renderMeshMaterial = new Material("sprite"),
            renderMesh = quad,
            renderMeshTrans = quad.Object,
            scaleFactor = 2,
            anim = [new() { name = "_Size", duration = 2, x = Curve.Line(0, 0, 1, 4) }],
        });
        // The effect runs for half a second without a camera and must keep its clock going.
        Wait(0.5);
        var board = Put(new Camera { Depth = 3, HalfHeight = 6 }, new SceneObject("board") { Layer = Layers.Game, Tag = "MainCamera", Position = Vector3.One });
        Wait(0.45);
        var pass = Host.Step(0.05).Cameras[1];
        Assert.Equal((board.ViewProjection, board.Position), (pass.ViewProjection, effect.Position));
        // One second of two has passed since the start, so 4 x 0.5 = 2. A clock started by the
        // camera would give 1.
        Assert.Equal(2, pass.Effects![0].GetFloat("_Size"), 0.001f);
        // The scale factor of 2 goes to z unchanged and to x times 9 / 16, which is 1.125. The
        // quad must show the very texture that this pass keeps.
        Assert.Equal((new Vector3(1.125f, 1, 2), pass.Keeps!, true), (quad.Object.LocalScale, quad.Material!.MainTexture, quad.IsShown));
    }
}
