using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>What an item of the shop and a card pack have in common: a design row, and two prices that the server sets.</summary>
public abstract class SingleOffer(int id)
{
    public const int NotSold = -1;

    public int nID { get; } = id;
    public int nGroup { get; set; }
    public int nSortID { get; set; }
    public int nIcon { get; set; }

    /// <summary>From 1 on: the offer in whose place this one is listed, and whose prices it shows as the old ones.</summary>
    public int nShowID { get; set; }
    public int nProductCount { get; set; }
    public string szName { get; set; } = "";
    public string szComment { get; set; } = "";
    public string szDescription { get; set; } = "";
    public int nFlag { get; set; }
    public int nDataPrice1 { get; set; }
    public int nDataPrice2 { get; set; }

    public bool bIsOpen { get; set; }
    public int nPriceType1 { get; set; }
    public int nPrice1 { get; set; }
    public int nPriceType2 { get; set; }
    public int nPrice2 { get; set; }

    public bool bIsNewItem => Has(ShopGameData.SHOP_FLAG_NEW);
    public bool IsHotItem => Has(ShopGameData.SHOP_FLAG_HOT);
    public bool bIsSaleOffItem => Has(ShopGameData.SHOP_FLAG_SALEOFF);
    public bool IsTop => Has(ShopGameData.SHOP_FLAG_TOP);
    public bool IsActivityOpen => Has(ShopGameData.SHOP_FLAG_ACTIVITY);
    public bool bIsShowTextItem => Has(ShopGameData.SHOP_FLAG_SHOW_TEXT);
    public bool bIsNoSale => Has(ShopGameData.SHOP_FLAG_NO_SALE);

    /// <summary>It counts on the shop's badges until the player has seen it.</summary>
    public bool IsAnnounced => bIsNewItem || IsHotItem || bIsSaleOffItem;

    public int nGoldPrice => InGold(nPrice1, nPrice2);
    public int nMoneyPrice => InMoney(nPrice1, nPrice2);
    public int nDataGoldPrice => InGold(nDataPrice1, nDataPrice2);
    public int nDataMoneyPrice => InMoney(nDataPrice1, nDataPrice2);

    /// <summary>The time that a campaign's offer has left; empty when it has no end.</summary>
    public string szEndTimeTimeString =>
        IsActivityOpen && Campaign is { InActivityTime: true, EndTime: > 0 } campaign ? campaign.EndTimeCost.GetTimeString(1) : "";

    /// <summary>The outcome by which an activity names offers of this kind.</summary>
    protected abstract int CampaignType { get; }

    private SingleActivity? Campaign => ManagerActivity.Instance.GetActivityImpactID(CampaignType, nID);

    /// <summary>Variants in the places of their offers, then by their order, those flagged top first.</summary>
    public static List<T> Arrange<T>(IEnumerable<T> offers) where T : SingleOffer
    {
        var isVariant = offers.ToLookup(static offer => offer.nShowID >= 1);
        var listed = isVariant[false].ToList();
        foreach (var variant in isVariant[true])
        {
            if (listed.FindIndex(offer => offer.nID == variant.nShowID) is >= 0 and var place)
                listed[place] = variant;
            else
                listed.Add(variant);
        }
        return [.. listed.OrderByDescending(static offer => offer.IsTop).ThenBy(static offer => offer.nSortID)];
    }

    /// <summary>Copies the design row; without one nothing changes.</summary>
    public abstract void Reload();

    internal void TakeTerms(SingleOffer pushed)
    {
        (bIsOpen, nProductCount) = (pushed.bIsOpen, pushed.nProductCount);
        (nPriceType1, nPrice1) = (pushed.nPriceType1, pushed.nPrice1);
        (nPriceType2, nPrice2) = (pushed.nPriceType2, pushed.nPrice2);
    }

    protected bool Has(int flag) => (nFlag & flag) != 0;

    private static bool IsGold(int type) => type is GameDef.REWARD_TYPE_GOLD or GameDef.REWARD_TYPE_STORE_GOLD;

    private int InGold(int first, int second) => IsGold(nPriceType1) ? first : IsGold(nPriceType2) ? second : NotSold;

    private int InMoney(int first, int second) =>
        nPriceType1 == GameDef.REWARD_TYPE_MONEY ? first : nPriceType2 == GameDef.REWARD_TYPE_MONEY ? second : NotSold;
}
