using Runemarch.Client.Framework;

namespace Runemarch.Tests.Client.Framework;

internal sealed class TestPopup : PanelAnimate
{
    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
