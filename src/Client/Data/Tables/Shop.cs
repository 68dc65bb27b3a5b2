namespace Runemarch.Client.Data;

/// <summary>The terms on which the server sells an offer or a pack.</summary>
public abstract class OfferGameData : DesignDataItem
{
    public int Flag;

    /// <summary>In money and in gold; 0 where it isn't sold for that.</summary>
    public int Price1, Price2;

    /// <summary>The days of the week on which it is open, from 1 for Monday; none for all.</summary>
    public int[] Weekdays = [];

    /// <summary>How often a player may buy it, ever and on one day; 0 for no limit.</summary>
    public int Limit, DailyLimit;

    /// <summary>The row in whose place it is listed, or 0.</summary>
    public abstract int Replaces();
}

/// <summary>A card pack.</summary>
public class GashaponGameData : OfferGameData
{
    public const int GASHAPON_FLAG_NEW = 1;
    public const int GASHAPON_FLAG_HOT = 2;
    public const int GASHAPON_FLAG_SALEOFF = 4;
    public const int GASHAPON_FLAG_TOP = 8;
    public const int GASHAPON_FLAG_ACTIVITY = 256;
    public const int GASHAPON_FLAG_CLIENT_HIDE = 512;
    public const int GASHAPON_FLAG_SHOW_TEXT = 1024;
    public const int GASHAPON_FLAG_NO_SALE = 2048;
    public const int GASHAPON_FLAG_NO_ITEMPACK = 4096;
    public const int SHOP_FLAG_DAILY_SALE = 8192;

    public int Group, SortId;
    [DesignIcon(IconDefineGameData.ICON_DEF_SHOP_AND_GASHA)] public int Icon;
    /// <summary>Above 0: the row whose prices count.</summary>
    [DesignReference(typeof(GashaponDataPacket))] public int ShowID;
    [DesignText(IsRequired = true)] public string Name = "";
    [DesignText] public string Comment = "";
    [DesignText] public string Description = "";
    /// <summary>Packs in one purchase, and cards in each.</summary>
    public int Count, Cards;

    /// <summary>What the cards are drawn from; the last one from a better table, where there is one.</summary>
    [DesignReference(typeof(DropDataPacket))] public int Drop, LastDrop;

    public override int Replaces() => ShowID;
}

public sealed class GashaponDataPacket : DesignDataTable<GashaponDataPacket, GashaponGameData>;

/// <summary>An offer of the shop.</summary>
public class ShopGameData : OfferGameData
{
    public const int SHOP_FLAG_NEW = 1;
    public const int SHOP_FLAG_HOT = 2;
    public const int SHOP_FLAG_SALEOFF = 4;
    public const int SHOP_FLAG_TOP = 8;
    public const int SHOP_FLAG_ACTIVITY = 256;
    public const int SHOP_FLAG_CLIENT_HIDE = 512;
    public const int SHOP_FLAG_SHOW_TEXT = 1024;
    public const int SHOP_FLAG_NO_SALE = 2048;
    public const int SHOP_FLAG_DAILY_SALE = 8192;

    public int Group, SortId;
    [DesignIcon(IconDefineGameData.ICON_DEF_SHOP_AND_GASHA)] public int Icon;
    /// <summary>Above 0: the row whose prices count.</summary>
    [DesignReference(typeof(ShopDataPacket))] public int ShowID;
    [DesignText(IsRequired = true)] public string Name = "";
    [DesignText] public string Comment = "";
    [DesignText] public string Description = "";
    /// <summary>What it gives, as a reward.</summary>
    [DesignDataMapping(isRequired: true)] public int ProductType;
    public int ProductID, ProductCount;

    public override int Replaces() => ShowID;
}

public sealed class ShopDataPacket : DesignDataTable<ShopDataPacket, ShopGameData>;

/// <summary>A product that is sold for real money.</summary>
public class PayitemGameData : DesignDataItem
{
    public const int PAYITEM_FLAG_ONSALE = 1;
    public const int PAYITEM_FLAG_ACTIVITY = 2;

    [DesignIcon(IconDefineGameData.ICON_DEF_SHOP_AND_GASHA)] public int icon;
    public int group, showindex;
    [DesignText] public string comment = "";
    public int type;
    public int flag;
    public int count, bonus, totalcount;
    public int priceNT, price;
    public int spcheckcode;
    [DesignReference(typeof(MailRewardDataPacket))] public int mailreward;
    public string productid = "";
}

public sealed class PayitemDataPacket : DesignDataTable<PayitemDataPacket, PayitemGameData>;
