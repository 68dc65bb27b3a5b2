/*
 * Shows a StoreNotice: the product's icon, its amount of gold and the time until it can be taken
 * again. The notice arrives through OnSetActive and is drawn in OnPanelDirty. The button only
 * marks it as read; the sheet does not hide itself.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The practice store's own sheet, above the overlay that blocks the game meanwhile. It says when a product can be taken again.</summary>
public sealed class PanelStoreSheet : PanelBase
{
    private const int Amount = 202;
    private const int TakenToday = 210;
    private const int AsClock = 1;

    public Sprite spProduct = null!;
    public Label lbProduct = null!;
    public Label lbTerms = null!;
    public SceneObject btnComeAgain = null!;

    private StoreNotice? notice;

    protected override void OnPanelAwake()
    {
        // Borrows the text type of the gold shop, so the numbers above refer to that panel's
        // texts.
        SetUIStringType(PanelUiDefine.PANEL_SHOP_CASH);
        UIEvent(btnComeAgain).onClick = _ => notice?.IsRead = true;
    }

    protected override void OnPanelStart()
    {
    }

    /// <summary>
    /// Replaced on every call, also on hiding; a value of another type leaves no notice.
    /// </summary>
    protected override void OnSetActive(bool active, object? value) => notice = value as StoreNotice;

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
        // Without a notice the last texts stay as they are.
        if (notice is not { Product: var product, OpensIn: var opensIn })
            return;
        lbTerms.Text = GetUIString(TakenToday, PYXTimeCost.GetTimeString(opensIn, AsClock));
        SetUIIcon(spProduct, IconDefineGameData.ICON_DEF_SHOP_AND_GASHA, product.Icon);
        lbProduct.Text = GetUIString(Amount, product.Totalcount.ToText());
    }
}
