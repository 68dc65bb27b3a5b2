using System.Globalization;
using System.Text.Json.Nodes;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Web;

namespace Runemarch.Server.Shop;

/// <summary>
/// Gold from the practice store. A trade only says what a client means to buy; gold is given for an order alone, which the store writes
/// here, and which is gone once it is credited.
/// </summary>
public sealed class StoreDesk
{
    private const double SettleSeconds = 180;
    private const int FirstPurchaseMail = 501;

    /// <summary>Of orders that wait, and of trades that a client may ask about again.</summary>
    private const int MostKept = 10;

    private readonly Realm _realm;

    /// <summary>A player waits for one settlement at a time.</summary>
    private readonly Dictionary<Player, (string Trade, Question Question)> _waiting = [];

    public StoreDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_CREATE_PAYMENT, Create);
        realm.Commands.OnAsk(Protocol.CMD_SETTLED_PAYMENT, AwaitSettlement);
        realm.Commands.OnTell(Protocol.CMD_UPDATE_ZELK_PAYMENT, (from, _) => Settle(from.Player!));
        realm.Web.OnAccount(PracticeStore.OrderPath, (player, call) =>
        {
            Refusal.Unless(TakeOrder(player, ProductOf(call)));
            return OrdersOf(player);
        });
        realm.Web.OnAccount(PracticeStore.WaitingPath, static (player, _) => OrdersOf(player));
        realm.Web.OnAccount(PracticeStore.OfferPath, (player, call) =>
            new JsonObject { ["opensIn"] = player.Glance.Today.StoreProducts.Contains(ProductOf(call)) ? (int)realm.Agenda.SecondsOfDayLeft + 1 : 0 });
        realm.Events.Entered.Tell += TellProducts;
        realm.Events.Closed += Forget;
    }

    private bool IsOpen => _realm.Options.HasPracticeStore;

    private IEnumerable<PayitemGameData> OnSale => PayitemDataPacket.Instance.DataList
        .Where(row => IsOpen && row.group == ManagerPayStore.PAYMENT_GROUP_MOBILE && (row.flag & PayitemGameData.PAYITEM_FLAG_ONSALE) != 0);

    /// <summary>The store's word that the player has taken a product, which each can do once a day. False when there is no order.</summary>
    public bool TakeOrder(Player player, int product)
    {
        var state = player.State;
        if (!IsOnSale(product) || state.Orders.Count >= MostKept || !state.Today.StoreProducts.Add(product))
            return false;
        state.Orders.Add(new StoreOrder { Id = NextNumber(player, 'O'), Product = product });
        return true;
    }

    private static int ProductOf(WebCall call) => int.TryParse(call["product"], CultureInfo.InvariantCulture, out var product) ? product : 0;

    private static JsonObject OrdersOf(Player player) => new() { ["orders"] = player.Glance.Orders.Count };

    private static string NextNumber(Player player, char kind) => $"{kind}{player.Id}-{++player.State.StoreNumber}";

    private static FlashBaseRequest Settled(Trade trade) => Question.Answer(Ack.Done).Text(trade.Id).Text(trade.Order).I32(trade.Product);

    private bool IsOnSale(int product) => OnSale.Any(row => row.id == product);

    private void TellProducts(Player player) => player.Send(
        new Parts(Protocol.PRT_PAY_STORE).Add((int)ManagerPayStore.eUpdateType.PAYSTORE_SUBDATA_DEFINE_PAY_ITEMID).Bits(OnSale.Select(static row => row.id)));

    /// <summary>A request that comes again after a lost connection finds its trade. The price that the client names doesn't count.</summary>
    private void Create(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, product) = (from.Player!, body.ReadUInt16());
        Refusal.Unless(IsOnSale(product), IsOpen ? Ack.BadData : Ack.NotNow);
        // An order whose trade was given up must not pay for the new one.
        Settle(player);
        var trades = player.State.Trades;
        trades.RemoveAll(trade => trade.Order.Length == 0 && trade.Product != product);
        if (!trades.Exists(static trade => trade.Order.Length == 0))
            trades.Add(new Trade { Id = NextNumber(player, 'T'), Product = product });
        trades.RemoveRange(0, Math.Max(0, trades.Count - MostKept));
        question.Reply(Question.Answer(Ack.Done).Text(trades[^1].Id));
    }

    /// <summary>It comes before the player has paid. After a lost connection it comes again, and the order may be there by then.</summary>
    private void AwaitSettlement(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, id) = (from.Player!, body.ReadString());
        var trade = player.State.Trades.Find(known => known.Id == id) ?? throw new Refusal(Ack.BadData);
        Settle(player);
        if (trade.Order.Length > 0)
        {
            question.Reply(Settled(trade));
            return;
        }
        // A player who cancels says nothing.
        if (_waiting.TryGetValue(player, out var earlier))
            earlier.Question.Reply(Ack.NotNow);
        question.Hold(SettleSeconds, () => question.Reply(Ack.NotNow));
        _waiting[player] = (id, question);
    }

    private void Settle(Player player)
    {
        var state = player.State;
        foreach (var order in state.Orders)
        {
            Credit(player, order);
            if (state.Trades.Find(open => open.Order.Length == 0 && open.Product == order.Product) is not { } trade)
                continue;
            trade.Order = order.Id;
            if (_waiting.TryGetValue(player, out var waiting) && waiting.Trade == trade.Id)
                waiting.Question.Reply(Settled(trade));
        }
        state.Orders.Clear();
    }

    private void Credit(Player player, StoreOrder order)
    {
        if (GameData.Instance.GetPayItemData(order.Product) is not { } product)
            return;
        if (!player.State.HasPaid)
            _realm.Mail.Send(player, FirstPurchaseMail);
        player.State.HasPaid = true;
        _realm.Purse.Give(player, new Reward(GameDef.REWARD_TYPE_STORE_GOLD, 0, product.count), Reward.Gold(product.totalcount - product.count));
    }

    private void Forget(Session closed)
    {
        if (closed.Player is { } player && _waiting.TryGetValue(player, out var waiting) && waiting.Question.From == closed)
            _waiting.Remove(player);
    }
}
