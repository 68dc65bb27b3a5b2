using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A pop-up that is filled and run by whoever has opened it, and goes away when it is tapped.</summary>
public abstract class PrizePopUp : PanelAnimate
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

    /// <summary>Ends when the pop-up is gone. It closes by itself: whoever waits here may be hidden meanwhile, and stand still.</summary>
    protected IEnumerator coShowUntil(params SceneObject[] closeButtons)
    {
        foreach (var button in closeButtons)
            UIEvent(button).onClick = _ => ClosePanelAnimation(posCurve, scaleCurve);
        OpenPanelAnimation(posCurve, scaleCurve);
        while (IsActive)
            yield return null;
    }
}
