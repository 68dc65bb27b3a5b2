using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>All message boxes: one page for each kind, one at a time.</summary>
public sealed partial class PanelMsgbox : PanelAnimate, IMsgboxPanel
{
    // Texts of the panel's group
    private const int BuyText = 3;
    private const int YesText = 6;
    private const int NoText = 7;
    private const int AcceptText = 8;
    private const int RefuseText = 9;
    private const int DontAskText = 200;
    private const int OkText = 201;

    public PYXUIPlaysound seYesNO = null!;
    public PYXUIPlaysound seBuyOk = null!;

    /// <summary>Covers all beneath the boxes.</summary>
    public Sprite shade = null!;

    private float _shadeAlpha;

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_MSGBOX);
        _shadeAlpha = shade.Alpha;
        SetTexts(YesText, _yesnoPageBtnYes, _conformPageBtnYes, _DisassembleBtnYes, _friendPageBtnYes);
        SetTexts(NoText, _yesnoPageBtnNo, _DisassembleBtnNo, _friendPageBtnNo);
        SetTexts(BuyText, _buyEnergyButton, _payMoneyOrDiamondMoneyBtn, _payMoneyOrDiamondDiamondBtn);
        SetTexts(AcceptText, _InvitePageBtnYes);
        SetTexts(RefuseText, _InvitePageBtnNo);
        SetTexts(OkText, _inputPageBtnCheck);
        _buyEnergyTitle.Text = GetUIString(25);
        SetButtonText(_btnCheckSwitch, GetUIString(DontAskText));
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => CoroutineWorker.AddParalleledTask(coPanelUpdate());

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnSetActive(bool active, object? value) => SetTopPanel(true);

    private void SetTexts(int text, params SceneObject[] buttons)
    {
        foreach (var button in buttons)
            SetButtonText(button, GetUIString(text));
    }

    private static PyxReturnCoroutine Answer(MsgboxAck ack) => PyxCoroutine.Return(ack);

    /// <summary>The screen beneath waits for every page. Under one that goes by itself it's only tinted.</summary>
    private IEnumerator coOpen(SceneObject page, bool goesByItself = false)
    {
        page.Active = true;
        shade.Alpha = goesByItself ? _shadeAlpha / 3 : _shadeAlpha;
        return coPanelIn(Object, posCurve, scaleCurve);
    }

    private IEnumerator coClose(SceneObject page)
    {
        yield return coPanelOut(Object, posCurve, scaleCurve);
        page.Active = false;
        HideUI();
    }

    /// <summary>Shows a filled page until one of its buttons is clicked.</summary>
    private IEnumerator coAsk(SceneObject page, UIEventCollector buttons)
    {
        yield return coOpen(page);
        yield return buttons.WaitOnce(UIEventCollector.Trigger.Any);
        yield return coClose(page);
    }

    /// <summary>Shows a page that changes while it is open: <paramref name="refresh"/> runs every frame until a button is clicked.</summary>
    private IEnumerator coAsk(SceneObject page, UIEventCollector buttons, Action refresh)
    {
        refresh();
        yield return coOpen(page);
        buttons.Reset();
        while (!buttons.IsTriggered())
        {
            refresh();
            yield return null;
        }
        buttons.DetachAll();
        yield return coClose(page);
    }
}
