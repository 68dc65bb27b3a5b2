using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Shop;

/// <summary>What offers and packs have in common: when one is open to a player, what it costs, and how the client hears of it.</summary>
public abstract class Counter<T> where T : OfferGameData
{
    /// <summary>Sales are activities to the client. Their ids lie above those of all quests.</summary>
    private const int SaleIds = 100_000;
    private const int DaysOfWeek = 7;

    private readonly uint _push;
    private readonly int _saleType;

    /// <param name="saleType">The outcome by which an activity names an offer of this kind.</param>
    protected Counter(Realm realm, uint command, uint push, int saleType)
    {
        (Realm, _push, _saleType) = (realm, push, saleType);
        realm.Commands.OnAsk(command, Buy);
        realm.Events.Entered.Tell += TellAll;
        realm.Events.NewDay.Tell += TellAll;
    }

    protected Realm Realm { get; }

    protected abstract List<T> Rows { get; }

    /// <summary>Gives what was paid for, and writes it into the answer.</summary>
    protected abstract void Hand(Player player, T row, FlashBaseRequest answer);

    protected abstract void Describe(Parts message, T row, bool isOpen);

    /// <summary>The currency of the first price; a gift is bought with no money.</summary>
    protected static int MoneyOf(T row) => row.Price1 > 0 || Has(row, ShopGameData.SHOP_FLAG_SHOW_TEXT) ? GameDef.REWARD_TYPE_MONEY : 0;

    protected static int GoldOf(T row) => row.Price2 > 0 ? GameDef.REWARD_TYPE_GOLD : 0;

    private static bool Has(T row, int flag) => (row.Flag & flag) != 0;

    // The first day of 1970 was a Thursday.
    private static bool IsOpenOn(T row, int day) => row.Weekdays.Length == 0 || row.Weekdays.Contains((day + 3) % DaysOfWeek + 1);

    private string KeyOf(T row) => $"{_saleType}/{row.id}";

    private bool IsOpen(PlayerState state, T row) =>
        !Has(row, ShopGameData.SHOP_FLAG_CLIENT_HIDE)
        && IsOpenOn(row, state.Today.Day)
        && (row.Limit == 0 || state.Purchases.GetValueOrDefault(KeyOf(row)) < row.Limit)
        && (row.DailyLimit == 0 || state.Today.Purchases.GetValueOrDefault(KeyOf(row)) < row.DailyLimit);

    private void Buy(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, id, count, currency) = (from.Player!, body.ReadUInt16(), body.ReadUInt16(), body.ReadUInt8());
        var state = player.State;
        Refusal.Unless(count == 1, Ack.BadInput);
        // A client that asks for the plain offer while a sale stands in its place gets the sale: that is the price that was shown.
        var row = Rows.Find(sale => id > 0 && sale.Replaces() == id && IsOpen(state, sale)) ?? Rows.Find(plain => plain.id == id) ?? throw new Refusal(Ack.BadData);
        Refusal.Unless(IsOpen(state, row) && !Has(row, ShopGameData.SHOP_FLAG_NO_SALE), Ack.NotNow);
        Refusal.Unless(currency > 0 && (currency == MoneyOf(row) || currency == GoldOf(row)), Ack.BadInput);
        Realm.Purse.Pay(player, currency, currency == GameDef.REWARD_TYPE_MONEY ? row.Price1 : row.Price2);
        var answer = Question.Answer(Ack.Done);
        Hand(player, row, answer);
        if (row.Limit + row.DailyLimit > 0)
            Count(player, row);
        question.Reply(answer);
    }

    private void Count(Player player, T row)
    {
        foreach (var counts in (ReadOnlySpan<SortedDictionary<string, int>>)[player.State.Purchases, player.State.Today.Purchases])
            counts[KeyOf(row)] = counts.GetValueOrDefault(KeyOf(row)) + 1;
        Tell(player, [row]);
    }

    private void TellAll(Player player)
    {
        if (Rows.Count == 0)
            return;
        Tell(player, Rows);
        TellSales(player);
    }

    private void Tell(Player player, List<T> rows)
    {
        var message = new Parts(_push);
        foreach (var row in rows)
            Describe(message.Add(row.id), row, IsOpen(player.Glance, row));
        player.Send(message);
    }

    /// <summary>How long the offers of some weekdays still last.</summary>
    private void TellSales(Player player)
    {
        var today = player.Glance.Today.Day;
        var message = new Parts(Protocol.PRT_ACTIVITY_EVENT);
        foreach (var row in Rows.Where(static row => Has(row, ShopGameData.SHOP_FLAG_ACTIVITY)))
        {
            var days = Enumerable.Range(today, DaysOfWeek).TakeWhile(day => IsOpenOn(row, day)).Count();
            message.Add(SaleIds * _saleType + row.id, isRemoved: days == 0);
            if (days == 0)
                continue;
            // No post and no condition; the first outcome names the offer.
            int[] fields = [0, 0, 0, 0, 0, _saleType, row.id, .. new int[15]];
            Array.ForEach(fields, message.WriteInt32);
            message.U8(1).U8(1).I32((int)(Realm.Agenda.StartOf(today + days) - Realm.Agenda.Seconds)).I32(0);
        }
        player.Send(message);
    }
}
