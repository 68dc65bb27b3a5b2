using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using static Runemarch.Client.State.ManagerLoginBonusCard;

namespace Runemarch.Server.Bonuses;

/// <summary>The card game of guild members: every seven hours, three times a day at most, one of six cards is free.</summary>
public sealed class CardTableDesk
{
    private const int PrizeDrop = 2111;
    private const int PlainDrop = 2112;

    private readonly Realm _realm;

    /// <summary>For players who are there: when their next game is dealt.</summary>
    private readonly Dictionary<Player, Appointment> _deals = [];

    public CardTableDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_LOGIN_BONUS, Play);
        realm.Events.Entered.Tell += Tell;
        realm.Events.NewDay.Tell += Tell;
        realm.Events.Left += player =>
        {
            if (!player.IsOnline && _deals.Remove(player, out var deal))
                deal.Cancel();
        };
    }

    private static int TakenOf(CardTable table) => table.Slots.Count(static slot => slot != CardTable.NotTaken);

    private static eBonusState StateOf(CardTable table) =>
        table.MayPick ? eBonusState.WaitForPick : TakenOf(table) < MAX_DAILY_BONUS_CARD_NUM ? eBonusState.WaitForGet : eBonusState.WaitForStart;

    /// <summary>A card that may be picked waits as long as it takes.</summary>
    private long SecondsLeft(PlayerState state)
    {
        var tomorrow = state.Today.CardGames < GamesADay ? 0 : _realm.Agenda.StartOf(state.Today.Day + 1);
        return TakenOf(state.CardTable) == 0 ? 0 : Math.Max(0, Math.Max(state.CardTable.NextGame, tomorrow) - _realm.Agenda.Seconds);
    }

    private bool DealIfDue(PlayerState state)
    {
        if (state.CardTable.MayPick || SecondsLeft(state) > 0 || state.Today.CardGames >= GamesADay)
            return false;
        state.CardTable = new CardTable
        {
            Cards = [.. Enumerable.Range(0, MAX_DAILY_BONUS_CARD_NUM).Select(card => _realm.DrawFrom(card == 0 ? PrizeDrop : PlainDrop, state))],
            Slots = [.. Enumerable.Repeat(CardTable.NotTaken, MAX_DAILY_BONUS_CARD_NUM)],
            MayPick = true,
        };
        return true;
    }

    private void Tell(Player player)
    {
        if (GameData.Instance.GetDropData(PrizeDrop) is null)
            return;
        var state = player.State;
        DealIfDue(state);
        var table = state.CardTable;
        var message = new Parts(Protocol.PRT_LOGIN_BONUS).Add(1).I32(TakenOf(table)).I32(state.Today.CardGames).I64(SecondsLeft(state));
        foreach (var (card, slot) in table.Cards.Zip(table.Slots))
            message.I32(card.Type).I32(card.Id).I32(card.Count).I32(slot).I32(0);
        player.Send(message.I32(TakenOf(table)).I32((int)StateOf(table)));
        AwaitNextGame(player);
    }

    // Never sooner than an animation lasts: the push would end it.
    private void AwaitNextGame(Player player)
    {
        const int soonest = 10;
        _deals.GetValueOrDefault(player)?.Cancel();
        if (player.IsOnline && !player.Glance.CardTable.MayPick)
            _deals[player] = _realm.Agenda.In(Math.Max(soonest, SecondsLeft(player.Glance) + 1), () => Tell(player));
    }

    private void Play(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, operation, slot) = (from.Player!, body.ReadUInt8(), body.ReadUInt8());
        Refusal.If(player.State.GuildId == 0, Ack.NotNow);
        question.Reply(operation switch
        {
            LOGINBONUS_ACK.PICK => Pick(player, slot),
            LOGINBONUS_ACK.RETRY => Retry(player),
            _ => throw new Refusal(Ack.BadInput),
        });
        AwaitNextGame(player);
    }

    /// <summary>Every card that is left is as likely as any other.</summary>
    private FlashBaseRequest Pick(Player player, int slot)
    {
        var state = player.State;
        var table = state.CardTable;
        Refusal.Unless(table.MayPick, Ack.NotNow);
        Refusal.If(slot >= MAX_DAILY_BONUS_CARD_NUM || table.Slots.Contains(slot), Ack.BadInput);
        if (TakenOf(table) == 0)
        {
            state.Today.CardGames++;
            table.NextGame = _realm.Agenda.Seconds + SecondsBetweenGames;
        }
        var left = Enumerable.Range(0, table.Cards.Count).Where(card => table.Slots[card] == CardTable.NotTaken).ToList();
        var place = _realm.Chance.Next(left.Count);
        (table.Slots[left[place]], table.MayPick) = (slot, false);
        var given = _realm.Purse.Give(player, table.Cards[left[place]]);
        return Question.Answer(Ack.Done).U8(place + 1).U8(TakenOf(table)).U8(state.Today.CardGames).Prize(given).I32((int)SecondsLeft(state));
    }

    private FlashBaseRequest Retry(Player player)
    {
        var table = player.State.CardTable;
        Refusal.Unless(StateOf(table) == eBonusState.WaitForGet, Ack.NotNow);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, _realm.Rules.GetPrice(UseNumGameData.USE_NUM_TYPE_LOGIN_BONUS_GOLD, TakenOf(table) - 1));
        table.MayPick = true;
        return Question.Answer(Ack.Done);
    }
}
