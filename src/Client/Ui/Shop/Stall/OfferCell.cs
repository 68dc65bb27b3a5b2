/*
 * Fills the widgets that shop cells have in common. A derived cell sets its picture and name and
 * calls ShowTerms, which stores the offer and then writes prices, ribbons and time; setting
 * IsSelect swaps the two backgrounds and calls the derived OnSelected. ShowPrices must run before
 * ShowRibbons, since a sale rewrites the diamond price.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>What every offer on the shelves shows: a picture, a name, its prices or a word instead, a ribbon, and the time it has left.</summary>
public abstract class OfferCell : Component
{
    private const int NewItem = 23;
    private const int HotItem = 27;

    public Sprite _spShopItemIcon = null!;
    public Label _lbShopItemName = null!;
    public Sprite _spSelect = null!;
    public Sprite _spBackBlack = null!;
    public Label _lbPriceMoney = null!;
    public Label _lbPriceDiamond = null!;
    public Label? _lbText;
    public Label? _lbEndTime;
    public SceneObject _ribbons = null!;
    public SceneObject _ribbonsLong = null!;
    public Label _lbSalePrice = null!;

    /// <summary>
    /// The places the price labels had before ShowPrices first moved them; a later offer would
    /// otherwise start from a shifted label.
    /// </summary>
    private (float Money, float Gold)? pricePlaces;

    public int nID => Offer?.nID ?? 0;

    public string ProductComment => Offer?.szComment ?? "";

    public bool IsSelect
    {
        get => _spSelect.Object.Active;
        set
        {
            _spSelect.Object.Active = value;
            _spBackBlack.Object.Active = !value;
            OnSelected(value);
        }
    }

    protected SingleOffer? Offer { get; private set; }

    /// <summary>
    /// Does nothing before an offer is shown; an empty time text hides the label.
    /// </summary>
    public void UpdateItemTime()
    {
        if (_lbEndTime is null || Offer is null)
            return;
        _lbEndTime.Text = Offer.szEndTimeTimeString;
        _lbEndTime.Object.Active = _lbEndTime.Text.Length > 0;
    }

    protected abstract void OnSelected(bool isSelected);

    protected void ShowTerms(SingleOffer offer)
    {
        Offer = offer;
        ShowPrices(offer);
        ShowRibbons(offer);
        UpdateItemTime();
    }

    /// <summary>A price that is alone stands in the middle.</summary>
    private void ShowPrices(SingleOffer offer)
    {
        var isText = offer.bIsShowTextItem;
        if (_lbText is not null)
            (_lbText.Object.Active, _lbText.Text) = (isText, offer.szDescription);
        var (hasMoney, hasGold) = (!isText && offer.nMoneyPrice > 0, !isText && offer.nGoldPrice > 0);
        var places = pricePlaces ??= (_lbPriceMoney.Object.LocalPosition.X, _lbPriceDiamond.Object.LocalPosition.X);
        // A price of 0 is hidden and leaves the middle to the other: 0 money and 300 gold puts the
        // gold label at x 0.
        Show(_lbPriceMoney, hasMoney, offer.nMoneyPrice, hasGold ? places.Money : 0);
        Show(_lbPriceDiamond, hasGold, offer.nGoldPrice, hasMoney ? places.Gold : 0);

        static void Show(Label label, bool isShown, int price, float x) =>
            (label.Object.Active, label.Text, label.Object.LocalPosition) = (isShown, price.ToText(), label.Object.LocalPosition with { X = x });
    }

    private void ShowRibbons(SingleOffer offer)
    {
        // New or hot wins over sale, and new wins over hot when both hold.
        _ribbons.Active = offer.bIsNewItem || offer.IsHotItem;
        _ribbonsLong.Active = !_ribbons.Active && offer.bIsSaleOffItem;
        if (_ribbons.Active && _ribbons.GetBelow<Label>() is { } word)
            word.Text = GameData.GetUIString(PanelUiDefine.PANEL_SHOP, offer.bIsNewItem ? NewItem : HotItem);
        _lbPriceDiamond.Effect = _ribbonsLong.Active ? TextEffect.Outline : TextEffect.None;
        if (!_ribbonsLong.Active)
            return;
        _lbSalePrice.Text = offer.nGoldPrice.ToText();
        // On sale the label that ShowPrices filled turns to nDataGoldPrice, coloured and struck
        // through, while _lbSalePrice shows nGoldPrice.
        _lbPriceDiamond.Text = $"[s][FCE225]{offer.nDataGoldPrice.ToText()}[-][/s]";
    }
}
