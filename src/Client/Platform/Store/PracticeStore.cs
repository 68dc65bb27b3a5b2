using System.Collections;
using System.Globalization;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>What the store's sheet shows of a product that was taken today.</summary>
/// <param name="opensIn">Seconds until it can be taken again.</param>
public sealed class StoreNotice(SinglePayItemInfo product, int opensIn)
{
    public SinglePayItemInfo Product { get; } = product;

    public int OpensIn { get; } = opensIn;

    public bool IsRead { get; set; }
}

/// <summary>
/// The store of a desktop. It takes no money and says so: what the player takes becomes an order at the server, which credits it when
/// the game asks. Each product can be taken once a day.
/// </summary>
public sealed class PracticeStore : IStoreSdk
{
    public const string SheetName = "Panel_store_sheet";
    public const string OrderPath = "/orders/take";
    public const string WaitingPath = "/orders/waiting";
    public const string OfferPath = "/orders/offer";

    /// <summary>The purchase must end while the server still waits for it.</summary>
    private const float SheetSeconds = 150;
    private const string Shelf = "Panel_shop_cash";
    private const int FreeText = 200;
    private const int TomorrowText = 212;
    private const int FailedText = 207;
    private const string FailureCode = "1";
    private const string Orders = "orders";
    private const string OpensIn = "opensIn";

    /// <summary>Runs until a product that its player has taken can be taken again.</summary>
    private readonly Dictionary<(string Player, int Product), PYXTimeCost> waits = [];

    /// <summary>A sheet that stayed would lie over the title screen.</summary>
    private static bool HasLoggedOut => SceneGlobal.LoginState == eLoginState.Account_Fail;

    public void InitGoogleIAB(string publicKey) => Answer(GooglePlatform.GOOGLE_PLATFORM_INIT_FINISHED_MSG, "1");

    public void DoPurchase(string designID)
    {
        if (int.TryParse(designID, CultureInfo.InvariantCulture, out var id) && ManagerPayStore.Instance.GetItem(id) is { } product)
            DeskSdk.Run(coSell(product));
        else
            Fail();
    }

    // An account has one player.
    public void DoPurchaseMultiChar(string designID, string serverID, string characterID) => DoPurchase(designID);

    public void RequestPYXOrderList() => DeskSdk.Run(coAsk(WaitingPath, new WebForm(), Orders, static orders =>
    {
        if (orders is { } count)
            TellOrders(count);
    }));

    public void RequestPYXOrderListMultiChar(string serverID, string characterID) => RequestPYXOrderList();

    public string GetSkuPrice(string sku) => Sells(sku) ? "0" : "-1";

    public string GetSkuCurrency(string sku) => Sells(sku) ? "" : "-1";

    /// <summary>The server is asked once, when the shelf is first seen.</summary>
    public string GetSkuFormatPrice(string sku)
    {
        if (PayitemDataPacket.Instance.DataList.Find(row => row.productid == sku)?.id is not { } product)
            return "-1";
        var isKnown = waits.TryGetValue((DeskAccounts.Instance.PlayerID, product), out var wait);
        if (!isKnown && PanelManager.Instance.PanelIsActive(Shelf))
        {
            KeepWait(product, 0);
            DeskSdk.Run(coLearnWait(product));
        }
        return GameData.GetUIString(PanelUiDefine.PANEL_SHOP_CASH, wait?.IsTimeUp() == false ? TomorrowText : FreeText);
    }

    /// <summary>Orders are used up by being credited.</summary>
    public void ConsumeAllForTest() => RequestPYXOrderList();

    private static bool Sells(string sku) => PayitemDataPacket.Instance.DataList.Exists(row => row.productid == sku);

    private static void Answer(string message, params string[] args) => Zelk.Answer(Zelk.PLATFORM_GOOGLE_AGENT, message, args);

    private static void TellOrders(int count) => Answer(GooglePlatform.GOOGLE_PLATFORM_SEND_PYX_ORDER_LIST, count.ToText());

    // The game says nothing of a failure: that is the store's to do.
    private static void Fail()
    {
        ZelkTools.SafeToast(GameData.GetUIString(PanelUiDefine.PANEL_SHOP_CASH, FailedText));
        Answer(GooglePlatform.GOOGLE_PLATFORM_PURCHASE_FAIL_MSG, FailureCode);
    }

    private IEnumerator coLearnWait(int product) => coAsk(OfferPath, Naming(product), OpensIn, seconds =>
    {
        KeepWait(product, seconds ?? 0);
        PanelManager.Instance.MarkPanelDirty(Shelf);
    });

    private void KeepWait(int product, int seconds)
    {
        var wait = new PYXTimeCost();
        wait.Start(seconds);
        waits[(DeskAccounts.Instance.PlayerID, product)] = wait;
    }

    private IEnumerator coSell(SinglePayItemInfo product)
    {
        int? opensIn = null;
        yield return coAsk(OfferPath, Naming(product.ID), OpensIn, seconds => opensIn = seconds);
        if (opensIn is null)
        {
            Fail();
            yield break;
        }
        if (opensIn > 0)
        {
            yield return coSayTaken(new StoreNotice(product, opensIn.Value));
            yield break;
        }
        yield return coAsk(OrderPath, Naming(product.ID), Orders, static orders =>
        {
            if (orders is not > 0)
            {
                Fail();
                return;
            }
            Answer(GooglePlatform.GOOGLE_PLATFORM_PURCHASE_FINISHED_MSG);
            TellOrders(orders.Value);
        });
        yield return coLearnWait(product.ID);
    }

    private static IEnumerator coSayTaken(StoreNotice notice)
    {
        DeskSdk.Show(SheetName, notice);
        for (var end = Time.Now + SheetSeconds; !notice.IsRead && Time.Now < end && !HasLoggedOut;)
            yield return null;
        DeskSdk.Hide(SheetName);
        Answer(GooglePlatform.GOOGLE_PLATFORM_CANCEL_PURCHASE_MSG);
    }

    private static WebForm Naming(int product) => new WebForm().Add("product", product.ToText());

    /// <param name="then">Gets the number that the answer has under that name; null without an answer.</param>
    private static IEnumerator coAsk(string path, WebForm form, string name, Action<int?> then)
    {
        var exchange = DeskAccounts.Instance.Ask(path, form);
        yield return exchange.GetEnumerator();
        then(exchange.Error.Length == 0 ? (int?)JsonMembers.Parse(exchange.Text)?.Number(name) : null);
    }
}
