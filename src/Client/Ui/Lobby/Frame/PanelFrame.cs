using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// PENDING(lobby): the frame itself follows.
public sealed partial class PanelFrame : PanelBase
{
    public SceneObject BannerTop = null!;
    public SceneObject BannerBottom = null!;

    public int displayDiamond { get; private set; }

    public void UpdateDiamond(int value) => displayDiamond = value;

    public void CloseInvite() => MarkUIDirty();

    protected override void OnPanelAwake() { }
    protected override void OnPanelStart() { }
    protected override void OnPanelEnable() { }
    protected override void OnPanelDisable() { }
    protected override void OnPanelDestroy() { }

    private static IEnumerator CheckCurrentMode() { yield break; }
}
