using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The practice store's own sheet, above the overlay that blocks the game meanwhile. It says that nothing is charged.</summary>
public sealed class PanelStoreSheet : PanelBase
{
    private const int Amount = 202;
    private const int Terms = 203;
    private const int TakenToday = 210;
    private const int AsClock = 1;

    public Sprite spProduct = null!;
    public Label lbProduct = null!;
    public Label lbTerms = null!;
    public SceneObject btnTakeGold = null!;
    public SceneObject btnLeaveGold = null!;

    /// <summary>Stands alone when there is nothing to take.</summary>
    public SceneObject btnComeAgain = null!;

    private StoreQuestion? question;

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_SHOP_CASH);
        UIEvent(btnTakeGold).onClick = _ => question?.IsTaken ??= true;
        UIEvent(btnLeaveGold).onClick = UIEvent(btnComeAgain).onClick = _ => question?.IsTaken ??= false;
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value) => question = value as StoreQuestion;

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (question is not { Product: var product, OpensIn: var opensIn })
            return;
        btnTakeGold.Active = btnLeaveGold.Active = opensIn == 0;
        btnComeAgain.Active = opensIn > 0;
        lbTerms.Text = opensIn > 0 ? GetUIString(TakenToday, PYXTimeCost.GetTimeString(opensIn, AsClock)) : GetUIString(Terms);
        SetUIIcon(spProduct, IconDefineGameData.ICON_DEF_SHOP_AND_GASHA, product.Icon);
        lbProduct.Text = GetUIString(Amount, product.Totalcount.ToText());
    }
}
