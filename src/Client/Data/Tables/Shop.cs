namespace Runemarch.Client.Data;

/// <summary>A card pack.</summary>
public class GashaponGameData : DesignDataItem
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
    public int Count;
    public int Flag;
    public int Price1, Price2;
}

public sealed class GashaponDataPacket : DesignDataTable<GashaponDataPacket, GashaponGameData>;

/// <summary>An offer of the shop.</summary>
public class ShopGameData : DesignDataItem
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
    public int ProductCount;
    public int Flag;
    public int Price1, Price2;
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
