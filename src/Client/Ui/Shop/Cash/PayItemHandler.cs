/*
 * Fills one cell of the gold shop's list from a product and shows whether it is chosen.
 * PanelShopCash calls SetItemInfo for a full refresh and sets IsSelect alone when only the choice
 * changes; nID tells it which product was touched.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>An amount of gold that the store sells.</summary>
public sealed class PayItemHandler : Component
{
    private const int PriceUnknown = 12;

    public Sprite _spPayItemIcon = null!;
    public Sprite _spSelect = null!;
    public Sprite _spBaclBack = null!;
    public Label _lbPayItemName = null!;
    public Label _lbPayItemDesc = null!;
    public Label _lbCashCount = null!;
    public Label _lbPrice = null!;

    private Pulse? pulse;
    private SceneObject? fxPayItemIcon;

    public SinglePayItemInfo? Info { get; private set; }

    /// <summary>
    /// 0 until SetItemInfo has run.
    /// </summary>
    public int nID => Info?.ID ?? 0;

    public bool IsSelect
    {
        get => _spSelect.Object.Active;
        // The two backgrounds are exact opposites. The pulse on the icon is created the first time
        // this is set, then reused.
        set
        {
            (_spSelect.Object.Active, _spBaclBack.Object.Active) = (value, !value);
            (pulse ??= new Pulse(_spPayItemIcon.Object)).Set(value);
        }
    }

    public void SetItemInfo(SinglePayItemInfo info, bool select)
    {
        (Info, IsSelect) = (info, select);
        PanelBase.SetUIIcon(_spPayItemIcon, IconDefineGameData.ICON_DEF_SHOP_AND_GASHA, info.Icon, resize: true);
        ShowEffect(info.Icon);
        _lbPayItemName.Text = GameData.Instance.GetRewardTypeName(GameDef.REWARD_TYPE_GOLD);
        (_lbPayItemDesc.Text, _lbPayItemDesc.Object.Active) = (info.Comment, info.Comment.Length > 0);
        // 100 with a bonus of 20 gives " 100 (+20)"; without a bonus it is just "100".
        _lbCashCount.Text = info.BonusCount >= 1 ? $" {info.Count} (+{info.BonusCount})" : $"{info.Count}";
        // The price is shown only if the store knows the product.
        _lbPrice.Text = info.TP_IsExist ? info.FormattedPrice : GameData.GetUIString(PanelUiDefine.PANEL_SHOP_CASH, PriceUnknown);
    }

    private void ShowEffect(int icon)
    {
        var name = icon.ToText();
        // The effect object carries its icon number as its name, so a refresh with the same icon
        // keeps the running effect instead of loading it again.
        if (fxPayItemIcon?.Name == name)
            return;
        fxPayItemIcon?.Destroy();
        // An icon without an effect entry, or whose asset does not load, leaves the field null,
        // and the steps below are skipped.
        fxPayItemIcon = GameData.Instance.GetIconDefine(IconDefineGameData.ICON_DEF_SHOP_FX, icon) is { } effect
            ? Host.Current.Assets.Load<SceneObject>(effect.atlas)?.Copy(_spPayItemIcon.Object)
            : null;
        fxPayItemIcon?.Name = name;
        fxPayItemIcon?.SetLayerBelow(Object.Layer);
    }
}
