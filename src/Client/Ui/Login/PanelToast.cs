/*
 * Shows a text and hides itself after three seconds. OnSetActive sets the text and starts coStay,
 * which waits and then calls HideUI; enabling the panel restarts its tweens.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>A short notice that goes by itself and takes no touch.</summary>
public sealed class PanelToast : PanelBase
{
    private const float Seconds = 3;

    public Label lbText = null!;

    protected override void OnSetActive(bool active, object? value)
    {
        // Stops an older wait. Otherwise a notice shown two seconds after another would be hidden
        // after one second.
        CoroutineWorker.Clear();
        if (!active)
            return;
        lbText.Text = value as string ?? "";
        CoroutineWorker.AddOrderedTask(coStay());
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => TweenComponent.RestartAll(Object);

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    private IEnumerator coStay()
    {
        yield return new PyxWaitForSeconds(Seconds);
        HideUI();
    }
}
