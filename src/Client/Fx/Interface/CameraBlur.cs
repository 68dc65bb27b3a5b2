using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>Softens what its camera has drawn while a message box is up, as much as that has faded in.</summary>
public sealed class CameraBlur : Component
{
    private const string BoxName = "Panel_Msgbox";
    private const float FullSize = 2.5f;

    private BlurEffect? blur;
    private UiPanel? panel;

    protected override void OnStart()
    {
        blur = Get<BlurEffect>();
        if (blur is null)
            return;
        blur.Enabled = false;
        Enabled = blur.IsSupported;
    }

    protected override void OnFrame()
    {
        if (blur is null)
            return;
        var box = PanelManager.IsTouched() ? PanelManager.Instance.GetPanel(BoxName) : null;
        if (box is not null && box.Object != panel?.Object)
            panel = box.Get<UiPanel>();
        blur.Size = FullSize * (panel.OrNull()?.Alpha ?? 1);
        blur.Enabled = box is { IsActive: true };
    }
}
