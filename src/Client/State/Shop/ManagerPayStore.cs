using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The player's gold, and the products by which the store sells more of it.</summary>
public sealed partial class ManagerPayStore
{
    public enum eUpdateType
    {
        PAYSTORE_SUBDATA_DEFINE_POINT = 1,
        PAYSTORE_SUBDATA_DEFINE_PAY_ITEMID = 2,

        /// <summary>What lies above it is one product.</summary>
        MAX_SUB_DIRTY_TYPE = 100,
    }

    public const int PAYMENT_GROUP_NONE = 1;
    public const int PAYMENT_GROUP_MOBILE = 200000001;
    public const int PAYMENT_GROUP_MYCARD = 200000002;
    public const int PAYMENT_GROUP_QQGAME = 200000003;
    public const int PAYMENT_GROUP_LINE_ANDOIRD = 200000004;
    public const int PAYMENT_GROUP_LINE_IOS = 200000005;
    public const int PAYMENT_GROUP_PYX_STEAM = 200000006;

    public const int SP_CDDE_NONE = 0;
    public const int SP_CDDE_FIRST_PAY = 1;
    public const int SP_CDDE_ACT = 100;

    private static readonly WorldValue<ManagerPayStore> _instance = new(static () => new ManagerPayStore());

    private readonly List<SinglePayItemInfo> _itemList = [];
    private List<SinglePayItemInfo> _sellList = [];
    private ServerBitArray _payItemOpenStatus = new();

    private ManagerPayStore() => Init();

    public static ManagerPayStore Instance => _instance.Value;

    public int PayItemGroup => PAYMENT_GROUP_MOBILE;

    public uint curPaymentType =>
        OperatingSystem.IsAndroid() ? PAYMENT_TYPE.PAYMENT_SOURCE_ON_MOBILE_DEVICE_GOOGLEPLAY
        : OperatingSystem.IsIOS() ? PAYMENT_TYPE.PAYMENT_SOURCE_ON_MOBILE_DEVICE_APPLESTORE
        : OperatingSystem.IsWindows() ? PAYMENT_TYPE.PAYMENT_SOURCE_ON_MOBILE_DEVICE_PYX_ZELK_TP
        : PAYMENT_TYPE.PAYMENT_SOURCE_ON_MOBILE_DEVICE_UNKNOW;

    /// <summary>Bought.</summary>
    public int nStorePoint { get; set; }

    /// <summary>Given by the game.</summary>
    public int nFreePoint { get; set; }

    /// <summary>What every price in gold is compared with.</summary>
    public int nTotalPoint => nStorePoint + nFreePoint;

    /// <summary>The player's first purchase is still to come.</summary>
    public bool bFirstPayState { get; set; }

    public int SpCode { get; set; }

    public void Init()
    {
        SpCode = SP_CDDE_NONE;
        _itemList.Clear();
        _itemList.AddRange(Enumerable.Range(1, PayitemDataPacket.Instance.GetMaxID())
            .Where(id => GameData.Instance.GetPayItemData(id)?.group == PayItemGroup)
            .Select(static id => new SinglePayItemInfo(id)));
    }

    public void Reload() => _itemList.ForEach(static item => item.Reload());

    public SinglePayItemInfo? GetItem(int id) => RecordList.Find(_itemList, id, static item => item.ID);

    public bool isOpen(int payItemID) => _payItemOpenStatus.GetBit(payItemID);

    public void SetOnSellPayItem(ServerBitArray onSale)
    {
        _payItemOpenStatus = onSale;
        UpdateSellList();
    }

    public void SetPayItemStatus(int payItemID, int status)
    {
        // The number comes from outside, and the set grows to hold it.
        if (GetItem(payItemID) is not null)
            _payItemOpenStatus.SetBit(payItemID, status > 0);
        UpdateSellList();
    }

    /// <summary>Of two products with one place the lower id is listed.</summary>
    public void UpdateSellList()
    {
        _sellList = [.. _itemList.Where(item => isOpen(item.ID)).DistinctBy(static item => item.ShowIndex).OrderBy(static item => item.ShowIndex)];
        UpdateTPProductInfo();
    }

    /// <summary>Asks the store what it calls the prices. Without one those of the table stand.</summary>
    public void UpdateTPProductInfo()
    {
        const string unknown = "-1";
        if (!Sdk<IStoreSdk>.IsThere)
            return;
        var store = GooglePlatform.Instance;
        foreach (var item in _sellList)
        {
            if (store.GetSkuFormatPrice(item.TProductID) is not (not unknown and var price))
                continue;
            (item.TP_FormattedPrice, item.TP_IsExist) = (price, true);
            (item.TP_Price, item.TP_PriceCurrencyCode) = (store.GetSkuPrice(item.TProductID), store.GetSkuCurrency(item.TProductID));
        }
    }

    public List<SinglePayItemInfo> GetSellTProductList() => [.. _sellList];

    /// <summary>The products to ask the store about; until it has answered none is known to it.</summary>
    public List<string> GetSellTProductIDs()
    {
        _sellList.ForEach(static item => item.TP_IsExist = false);
        return [.. _sellList.Select(static item => item.TProductID).Where(static id => id.Length > 0).Distinct()];
    }

    public SinglePayItemInfo? GetSellTProduct(int id) => _sellList.Find(item => item.ID == id && item.TP_IsExist);
}
