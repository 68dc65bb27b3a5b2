using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A pop-up that is filled and run by whoever has opened it, and goes away when it is tapped.</summary>
public abstract class PrizePopUp : PanelAnimate
{
    protected abstract SceneObject[] CloseButtons { get; }

    /// <summary>The pop-up handles its own closing: the screen that opened it may be hidden by then, and do nothing.</summary>
    protected override void OnPanelAwake()
    {
        foreach (var button in CloseButtons)
            UIEvent(button).onClick = _ => ClosePanelAnimation(posCurve, scaleCurve);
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

    /// <summary>Ends when the pop-up is gone.</summary>
    protected IEnumerator coShowUntilClosed()
    {
        OpenPanelAnimation(posCurve, scaleCurve);
        while (IsActive)
            yield return null;
    }
}
