/*
 * Holds what an offer sells and works out which of its two price slots names the product. Reload
 * copies the design row but not the price types, which have to be set before a product is looked
 * up.
 */
using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>One thing that a purchase has brought, and what came back in its place.</summary>
public sealed record ShopBuyData(int nID, int nType, int nCount, int nBackType = 0, int nBackNum = 0);

/// <summary>An offer of the shop: a hero, a look, a skill, a stage or a bundle.</summary>
public sealed class SingleShopItemInfo(int id) : SingleOffer(id)
{
    public const int SHOP_TYPE_HERO = 1;
    public const int SHOP_TYPE_SKIN = 2;
    public const int SHOP_TYPE_PACK = 3;
    public const int SHOP_TYPE_HOT = 4;
    public const int SHOP_TYPE_SKILL = 5;
    public const int SHOP_TYPE_STAGE = 6;
    public const int MAX_SHOP_NUM = 7;

    public int nProductType { get; set; }
    public int nProductID1 { get; set; }
    public int nProductID2 { get; set; }

    /// <summary>
    /// With no name of its own, the first price slot in use picks the product: price types 0 and 2
    /// lead to nProductID2.
    /// </summary>
    public string szProductName =>
        szName.Length > 0 ? szName
        : nPriceType1 > 0 ? GameData.GetRewardName(nProductType, nProductID1)
        : nPriceType2 > 0 ? GameData.GetRewardName(nProductType, nProductID2)
        : szName;

    protected override int CampaignType => SingleActivity.THENTYPE_STORE_SALE;

    /// <summary>
    /// A slot counts if it has both a price type and a product: types 1 and 1 with IDs 0 and 7 give
    /// 7.
    /// </summary>
    public int FindProductID() => nPriceType1 >= 1 && nProductID1 > 0 ? nProductID1 : nPriceType2 >= 1 && nProductID2 > 0 ? nProductID2 : 0;

    public override void Reload()
    {
        if (GameData.Instance.GetShopData(nID) is not { } row)
            return;
        (nGroup, nSortID, nFlag, nIcon, nShowID, nProductCount) = (row.Group, row.SortId, row.Flag, row.Icon, row.ShowID, row.ProductCount);
        (szName, szComment, szDescription) = (row.Name, row.Comment, row.Description);
        // A variant shows the prices of the offer it replaces, or its own when that row is
        // missing.
        var priced = (nShowID >= 1 ? GameData.Instance.GetShopData(nShowID) : null) ?? row;
        (nDataPrice1, nDataPrice2) = (priced.Price1, priced.Price2);
    }
}
