using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// PENDING(lobby): the home page itself follows.
public sealed partial class PanelLobby : PanelBase
{
    public SceneObject btnMenuEvent = null!;

    protected override void OnPanelAwake() { }
    protected override void OnPanelStart() { }
    protected override void OnPanelEnable() { }
    protected override void OnPanelDisable() { }
    protected override void OnPanelDestroy() { }
}
