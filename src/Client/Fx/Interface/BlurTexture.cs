using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>The soft ground of a pop-up: whenever it opens, one tiny picture of all that lies behind it, stretched over the window.</summary>
public sealed class BlurTexture : Component
{
    public const float animateTime = 0.15f;

    private const int Across = 80;

    /// <summary>The one on the same object unless set.</summary>
    public Picture? uiTexture;

    private Texture? rt;
    private Camera? cam;
    private bool isDue;

    private Picture Ground => uiTexture ??= Get<Picture>()!;

    public void SetAlpha(float val) => Ground.Alpha = val;

    public IEnumerator EnableRenderCamera()
    {
        if (Ground.Panel is not { } panel || ShownBy(panel) is not { } source)
            yield break;
        rt ??= NewPicture(Object.Host!.Screen);
        cam = cam.OrNull() ?? NewCamera();
        (cam.Object.Position, cam.Object.Rotation) = (source.Position, source.Object.Rotation);
        cam.CopyFrom(source);
        (cam.Target, cam.Behind) = (rt, panel);
        cam.DrawOnce();
        yield return WaitEndOfFrame.Instance;
        cam.Target = null;
        Cover();
        Ground.Texture = rt;
        SetAlpha(0);
        Ground.Enabled = true;
        Ground.FadeTo(1, animateTime);
    }

    protected override void OnCreated() => Ground.Enabled = false;

    // Not at once: a new pop-up is switched on before it hangs under its camera.
    protected override void OnEnabled() => isDue = true;

    protected override void OnLayout()
    {
        if (isDue)
        {
            isDue = false;
            StartRoutine(EnableRenderCamera());
        }
        else if (Ground.Enabled)
        {
            Cover();
        }
    }

    protected override void OnDisabled() => Ground.Enabled = false;

    protected override void OnDestroyed()
    {
        cam?.Object.Destroy();
        rt?.Destroy();
    }

    private static Camera? ShownBy(UiPanel panel) =>
        panel.AnchorCamera ?? (SceneController.IsTouched() ? SceneController.Instance.CurScene?.UICamera : null);

    private static Texture NewPicture(ScreenSpace screen)
    {
        var high = (int)Math.Round((double)screen.Height / screen.Width * Across) / 2 * 2;
        return Texture.ForCamera("blur", Across, Math.Max(2, high), isSoft: true);
    }

    private static Camera NewCamera() => (Camera)new SceneObject("TempCam").Add(new Camera { Enabled = false });

    /// <summary>The picture lies on what it shows, however the pop-up hops and whatever the window's size.</summary>
    private void Cover()
    {
        var (screen, place) = (Object.Host!.Screen, Ground.Object);
        Ground.SetSize((int)MathF.Ceiling(screen.Width * screen.PixelAdjustment), (int)MathF.Ceiling(screen.Height * screen.PixelAdjustment));
        if (place.Parent?.WorldScale is not { X: > 0, Y: > 0 } above || !cam.IsAlive())
            return;
        place.Position = cam.Position with { Z = place.Parent.Position.Z };
        place.LocalScale = new Vector3(1 / (above.X * ScreenSpace.UnitsPerWorld), 1 / (above.Y * ScreenSpace.UnitsPerWorld), 1);
    }
}
