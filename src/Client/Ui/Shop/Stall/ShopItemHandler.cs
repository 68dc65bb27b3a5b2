/*
 * Draws one shop offer in a cell whose template may or may not have a big hero card, bundle cards
 * and grids. SetShopItem fills the bundle, then the picture, then name and terms, and sets the
 * selection last, because OnSelected needs the hero id and cards from the earlier steps. The ids
 * it leaves behind tell PanelShop which hero page a second touch opens.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

/// <summary>A hero, a look or a popular offer on the shelf. A bundle shows what it holds.</summary>
public sealed class ShopItemHandler : OfferCell
{
    /// <summary>
    /// Empty for a template that shows no bundles. Its length limits how many things of a bundle
    /// are shown.
    /// </summary>
    public RewardItemHandler[] _rewards = [];

    /// <summary>Takes the picture's place while a hero or look is chosen.</summary>
    public HeroBigHandler? _hero;
    public Grid? gridItem;

    /// <summary>For a template that sets something between the cards.</summary>
    public Grid? gridItemXForm;

    /// <summary>What the cell shows; 0 for none.</summary>
    public int nSkinID { get; private set; }

    /// <summary>
    /// For a look this is the hero it belongs to, as read from the big card. It stays 0 if the
    /// template has no such card.
    /// </summary>
    public int nHeroID { get; private set; }

    public void SetShopItem(SingleShopItemInfo info, bool select)
    {
        // The first price with a type above 0 decides which product id counts; without either
        // price the product is 0.
        var product = info.nPriceType1 > 0 ? info.nProductID1 : info.nPriceType2 > 0 ? info.nProductID2 : 0;
        var bundle = info.nProductType == GameDef.REWARD_TYPE_DROP ? GameData.Instance.GetDropData(product) : null;
        ShowBundle(bundle);
        ShowPicture(info, product, isBundle: bundle is not null && _rewards.Length > 0);
        _lbShopItemName.Text = info.szProductName;
        ShowTerms(info);
        IsSelect = select;
    }

    protected override void OnSelected(bool isSelected)
    {
        // The first touch, wherever it lands, chooses the bundle; the next one tells what a card is.
        foreach (var card in _rewards)
        {
            card.EnableCollider(isSelected);
            card.m_itemSprite?.Get<Collider>()?.Enabled = isSelected;
        }
        // Big card and icon trade places, but only for a hero or look. Otherwise the icon stays as
        // ShowPicture left it.
        if (_hero is not null && nHeroID > 0)
            (_hero.Object.Active, _spShopItemIcon.Object.Active) = (isSelected, !isSelected);
    }

    private void ShowPicture(SingleShopItemInfo info, int product, bool isBundle)
    {
        (nSkinID, nHeroID) = (0, 0);
        if (_hero is not null)
        {
            ShowHero(_hero, info.nProductType, product);
            // With a big card the icon shows only for a hero or look; without one it gives way to
            // the bundle's cards.
            _spShopItemIcon.Object.Active = nHeroID > 0;
        }
        else
        {
            _spShopItemIcon.Object.Active = !isBundle;
        }
        PanelBase.SetRewardIcon(_spShopItemIcon, info.nProductType, product);
    }

    private void ShowHero(HeroBigHandler card, int type, int product)
    {
        if (type == GameDef.REWARD_TYPE_SKIN)
        {
            card.SetSkin(product);
            (nSkinID, nHeroID) = (product, card.HeroID);
        }
        else if (type == GameDef.REWARD_TYPE_HERO)
        {
            card.SetHero(product, 0);
            nHeroID = product;
        }
        card.ShowName(false);
        // Filled but hidden until OnSelected shows it.
        card.Object.Active = false;
    }

    private void ShowBundle(DropGameData? drop)
    {
        // Gathers the filled slots, so gaps close up: with slots 0 and 2 filled and three cards,
        // cards 0 and 1 are shown and card 2 is hidden. A null drop passes no slot, which hides
        // the cards and keeps the drop! below from being reached.
        var slots = Enumerable.Range(0, DropGameData.MAX_ITEM_NUM).Where(slot => drop?.itemtype[slot] > 0).Take(_rewards.Length).ToList();
        for (var i = 0; i < _rewards.Length; i++)
        {
            _rewards[i].Object.Active = i < slots.Count;
            if (i < slots.Count)
                _rewards[i].SetInfo(drop!.itemtype[slots[i]], drop.itemid[slots[i]], drop.itemcount[slots[i]], LayoutSize.Big, active: true, resize: true);
        }
        LayCards(slots.Count, heroes: slots.Count(slot => drop!.itemtype[slot] is GameDef.REWARD_TYPE_HERO or GameDef.REWARD_TYPE_SKIN));
    }

    /// <summary>Heroes need more room than things.</summary>
    private void LayCards(int count, int heroes)
    {
        // Other counts keep the width the grid already has.
        if (count is 2 or 3)
            gridItemXForm?.cellWidth = count == 3 ? 445 : 650;
        gridItemXForm?.Reposition();
        if (gridItem is null)
            return;
        gridItem.Object.LocalPosition = new Vector3(count == 3 && heroes == 2 ? -50 : 12, -10, 0);
        // With fewer than two heroes the cells shrink as cards are added: 138 for two, 125 for
        // three. Two heroes alone get 250, and larger bundles with at least two heroes get 180.
        gridItem.cellWidth = heroes < 2 ? 164 - 13 * count : count == 2 ? 250 : 180;
        gridItem.Reposition();
    }
}
