/*
 * Shows a waiting text, taken from the request that comes along when the panel is switched on, and
 * calls SetColliderEnable with false while it is enabled and with true afterwards.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Lies over everything while the player has to wait, and says so.</summary>
public sealed class PanelLoadingBlock : PanelBase
{
    private const int PleaseWait = 76;

    public Label lbtip = null!;

    protected override void OnSetActive(bool active, object? value)
    {
        // Opening with any other value, or with null, empties the label just as closing does.
        if (!active || value is not LoadingBlockPram request)
        {
            lbtip.Text = "";
            return;
        }
        // An empty tip falls back to the common text.
        lbtip.Text = request.LoadingTip.Length > 0 ? request.LoadingTip : GameData.GetCommonString(PleaseWait);
        MarkUIDirty();
    }

    protected override void OnPanelEnable() => SetColliderEnable(false);

    protected override void OnPanelDisable() => SetColliderEnable(true);

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
