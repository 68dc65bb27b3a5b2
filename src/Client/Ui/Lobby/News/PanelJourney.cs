using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A page that is only looked at, under the top banner.</summary>
public sealed class PanelJourney : PanelBase
{
    public SceneObject btnBack = null!;

    protected override void OnPanelAwake() => UIEvent(btnBack).onClick = static _ => LobbyWays.BackOrHome();

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => PanelFrame.bannerTopActive = true;

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
