/*
 * Describes a product on sale, first from the design data and then with the store's own price
 * texts. The constructor sets only the ID; Reload has to run before the design values mean
 * anything, and it leaves the store's values alone.
 */
namespace Runemarch.Client.Data;

/// <summary>A product that is sold for real money.</summary>
public class SinglePayItemInfoBase(int payitemID)
{
    public int ID { get; set; } = payitemID;
    public int Icon { get; set; }
    public int PayGroup { get; set; }
    public int ShowIndex { get; set; }
    public string Comment { get; set; } = "";
    public int Type { get; set; }
    public int Flag { get; set; }
    public int Count { get; set; }
    public int BonusP { get; set; }
    public int Totalcount { get; set; }
    public int BonusCount { get; set; }
    public int PriceNT { get; set; }
    public int PriceUSD { get; set; }
    public int SpCheckCode { get; set; }
    public int MailReward { get; set; }
    public string TProductID { get; set; } = "";

    public void Reload()
    {
        // Without a row the earlier values stay, which for a new object are zeros and empty texts.
        if (GameData.Instance.GetPayItemData(ID) is not { } row)
            return;
        Icon = row.icon;
        PayGroup = row.group;
        ShowIndex = row.showindex;
        Comment = row.comment;
        Type = row.type;
        Flag = row.flag;
        Count = row.count;
        BonusP = row.bonus;
        Totalcount = row.totalcount;
        // The bonus is what the total has beyond the paid count: 120 in total with a count of 100
        // gives 20.
        BonusCount = row.totalcount - row.count;
        PriceNT = row.priceNT;
        PriceUSD = row.price;
        SpCheckCode = row.spcheckcode;
        MailReward = row.mailreward;
        TProductID = row.productid;
    }
}

/// <summary>With what the platform's store says about it.</summary>
public sealed class SinglePayItemInfo(int id) : SinglePayItemInfoBase(id)
{
    public string TP_FormattedPrice { get; set; } = "";
    public string TP_Price { get; set; } = "";
    public string TP_PriceCurrencyCode { get; set; } = "";
    public bool TP_IsExist { get; set; } = true;

    /// <summary>
    /// The store's text wins. Without one, PriceNT is shown with no decimals, in the current
    /// culture's currency format.
    /// </summary>
    public string FormattedPrice => TP_FormattedPrice.Length > 0 ? TP_FormattedPrice : $"{PriceNT:c0}";
}
