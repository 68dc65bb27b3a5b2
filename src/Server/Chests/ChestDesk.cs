using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Chests;

/// <summary>The chests that matches bring: a rack of four, and a queue that runs on one clock.</summary>
public sealed class ChestDesk
{
    private const int LongestQueue = 4;
    private const int QueueIsFull = 3;

    private readonly Realm _realm;

    public ChestDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_CHEST, Handle);
        realm.Events.Entered.Tell += Tell;
        realm.Events.NewDay.Tell += Tell;
        realm.Purse.SetGiver(GameDef.REWARD_TYPE_CHEST, GiveChest);
        realm.Purse.SetGiver(GameDef.REWARD_TYPE_CHEST_TIME, GiveTime);
    }

    /// <summary>The chest for a won match, the rarer the better; nothing where the tables have none.</summary>
    public Reward Draw()
    {
        var rows = ChestDataPacket.Instance.DataList;
        var lot = _realm.Chance.Next(rows.Sum(static row => row.Weight));
        return rows.Find(row => (lot -= row.Weight) < 0) is { } drawn ? new Reward(GameDef.REWARD_TYPE_CHEST, drawn.id, 1) : default;
    }

    private void Handle(Session from, FlashAsyncResponse body, Question question)
    {
        var player = from.Player!;
        int operation = body.ReadUInt8();
        // The price that the page has worked out counts for nothing.
        if (operation == CHEST_ACK.COST)
            body.ReadUInt8();
        switch (operation)
        {
            case CHEST_ACK.UNLOCK:
                Enqueue(player.State.Chests, body.ReadUInt8());
                break;
            case CHEST_ACK.OPEN or CHEST_ACK.COST:
                Open(player, body.ReadUInt8(), mayCost: operation == CHEST_ACK.COST);
                break;
            case CHEST_ACK.ADD_UNLOCK_SIZE:
                Refusal.If(player.State.Chests.QueueSize++ >= LongestQueue);
                _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, Price(UseNumGameData.USE_NUM_TYPE_CHEST_UNLOCK_SIZE_GOLD));
                break;
            default:
                throw new Refusal(Ack.BadData);
        }
        Tell(player);
        question.Reply(Ack.Done);
    }

    private void Enqueue(ChestRack rack, int place)
    {
        var type = rack.Won.ElementAtOrDefault(place);
        Refusal.If(type == 0, Ack.BadData);
        Refusal.If(rack.Queue.Count >= rack.QueueSize, QueueIsFull);
        rack.Won[place] = 0;
        rack.Queue.Add(type);
        rack.Done = Math.Max(rack.Done, _realm.Agenda.Seconds) + TimeOf(type);
    }

    private void Open(Player player, int place, bool mayCost)
    {
        // A client counts in fractions of a second, and may call a chest ready a moment early.
        const int grace = 1;
        var rack = player.State.Chests;
        Refusal.If(place >= rack.Queue.Count, Ack.BadData);
        var type = rack.Queue[place];
        var left = (int)Math.Clamp(SecondsLeft(rack) - rack.Queue.Skip(place + 1).Sum(TimeOf), 0, TimeOf(type));
        Refusal.Unless(mayCost || left <= grace, Ack.NotNow);
        var steps = mayCost ? (int)Math.Ceiling(left / (60.0 * Price(UseNumGameData.USE_NUM_TYPE_CHEST_UNLOCK_TIME))) : 0;
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, steps * Price(UseNumGameData.USE_NUM_TYPE_CHEST_UNLOCK_GOLD));
        rack.Queue.RemoveAt(place);
        rack.Done -= left;
        if (GameData.Instance.GetChestData(type) is { } row)
            _realm.Purse.Grant(player, RewardCause.Prize, new Reward(GameDef.REWARD_TYPE_DROP, row.Drop, 1));
        _realm.Deeds.Report(player, DeedKind.ChestOpened, type);
    }

    /// <summary>As many as find a free place.</summary>
    private List<Reward> GiveChest(Player player, Reward reward)
    {
        var won = player.State.Chests.Won;
        var places = Enumerable.Range(0, won.Length).Where(place => won[place] == 0).Take(reward.Count).ToList();
        if (places.Count == 0 || GameData.Instance.GetChestData(reward.Id) is null)
            return [];
        places.ForEach(place => won[place] = reward.Id);
        Tell(player);
        return [reward with { Count = places.Count }];
    }

    /// <summary>The count is seconds by which the queue is done sooner.</summary>
    private List<Reward> GiveTime(Player player, Reward reward)
    {
        player.State.Chests.Done -= reward.Count;
        Tell(player);
        return [reward];
    }

    private void Tell(Player player)
    {
        var rack = player.Glance.Chests;
        var message = new Parts(Protocol.PRT_CHEST).Add(1).I64(SecondsLeft(rack)).U8(rack.QueueSize).Add(2);
        Array.ForEach(rack.Won, type => message.U8(type));
        message.Add(3).U8(rack.Queue.Count);
        rack.Queue.ForEach(type => message.U8(type));
        player.Send(message);
    }

    private long SecondsLeft(ChestRack rack) => Math.Max(0, rack.Done - _realm.Agenda.Seconds);

    private int Price(int column) => _realm.Rules.GetPrice(column, 0);

    private static int TimeOf(int type) => ManagerChest.GetUnlockTime((byte)type);
}
