using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Bonuses;

/// <summary>The wheel of twelve prizes, new every day. One turn a day is free, and every eleventh wins one of the four best.</summary>
public sealed class WheelDesk
{
    private const int ChargeOfTurn = 10;

    private static readonly Tier top = new(Drop: 2101, Rate: 1, ChargedRate: 1);
    private static readonly Tier good = new(Drop: 2102, Rate: 4, ChargedRate: 1);
    private static readonly Tier small = new(Drop: 2103, Rate: 11, ChargedRate: 0);
    private static readonly Tier[] slots = [top, small, small, good, small, small, good, small, small, good, small, small];

    private readonly Realm _realm;

    public WheelDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_LOTTERY, Play);
        realm.Events.NewDay.Change += Renew;
        realm.Events.NewDay.Tell += Tell;
        realm.Events.Entered.Change += player =>
        {
            if (player.Glance.Wheel.Count == 0)
                Renew(player);
        };
        realm.Events.Entered.Tell += Tell;
    }

    private sealed record Tier(int Drop, int Rate, int ChargedRate);

    private static void Tell(Player player)
    {
        var state = player.Glance;
        if (state.Wheel.Count == 0)
            return;
        var message = new Parts(Protocol.PRT_LOTTERY).Add(1).I32(state.WheelCharge).I32(state.Today.WheelTurns).U8(state.Today.HadFreeTurn ? 0 : 1);
        foreach (var (slot, prize) in state.Wheel.Index())
            message.I32(prize.Type).I32(prize.Id).I32(prize.Count).I32(0).I32(0).I32(slot);
        player.Send(message);
    }

    private int PriceOf(int column) => _realm.Rules.GetPrice(column, 0);

    private void Renew(Player player)
    {
        if (GameData.Instance.GetDropData(top.Drop) is not null)
            player.State.Wheel = [.. slots.Select(tier => _realm.DrawFrom(tier.Drop, player.State))];
    }

    private void Play(Session from, FlashAsyncResponse body, Question question)
    {
        var (player, operation, currency) = (from.Player!, body.ReadUInt8(), body.ReadUInt8());
        Refusal.Unless(player.State.Features.Contains(FunctionStateManager.FUNCTION_TYPE_LOTTERY), Ack.NotNow);
        if (operation == LOTTERY_ACK.PICK)
        {
            PayTurn(player, currency);
            question.Reply(Turn(player));
            return;
        }
        Refusal.Unless(operation == LOTTERY_ACK.RESET, Ack.BadInput);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_RESET_GOLD));
        question.Reply(Ack.Done);
        Renew(player);
        Tell(player);
    }

    private void PayTurn(Player player, int currency)
    {
        var today = player.State.Today;
        Refusal.If(today.WheelTurns >= PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_LIMIT), MsgboxCase.ACK_TYPE_LOTTERY_LIMIT);
        switch (currency)
        {
            case GameDef.REWARD_TYPE_ENERGY when !today.HadFreeTurn:
                today.HadFreeTurn = true;
                break;
            case GameDef.REWARD_TYPE_ENERGY:
                _realm.Purse.Pay(player, currency, PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_ENERGY));
                break;
            case GameDef.REWARD_TYPE_GOLD:
                _realm.Purse.Pay(player, currency, PriceOf(UseNumGameData.USE_NUM_TYPE_ENERGY_REWARD_GOLD));
                break;
            default:
                throw new Refusal(Ack.BadInput);
        }
        today.WheelTurns++;
    }

    private FlashBaseRequest Turn(Player player)
    {
        var state = player.State;
        var isCharged = state.WheelCharge >= ManagerLottery.FullCharge;
        var slot = _realm.Chance.Weighted([.. slots.Select(tier => isCharged ? tier.ChargedRate : tier.Rate)]);
        state.WheelCharge = isCharged ? 0 : state.WheelCharge + ChargeOfTurn;
        var given = _realm.Purse.Give(player, state.Wheel[slot]);
        _realm.Deeds.Report(player, DeedKind.LotteryTurned);
        return Question.Answer(Ack.Done).U8(slot).U8(state.WheelCharge).U8(state.Today.WheelTurns).U8(state.Today.HadFreeTurn ? 0 : 1).Prize(given);
    }
}
