using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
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

    /// <summary>Ends when the pop-up is gone, also when somebody else has closed it.</summary>
    protected IEnumerator coShowUntil(params SceneObject[] closeButtons)
    {
        var clicks = new UIEventCollector(closeButtons);
        yield return coPanelIn(Object, posCurve, scaleCurve);
        while (IsActive && !clicks.IsTriggered())
            yield return null;
        clicks.DetachAll();
        yield return coPanelOut(Object, posCurve, scaleCurve);
        HideUI();
    }
}
