using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Shop;

/// <summary>Sells card packs, and opens those that are given elsewhere. A pack is drawn and credited before the player sees it.</summary>
public sealed class PackDesk : Counter<GashaponGameData>
{
    /// <summary>Of one reward; one message holds them.</summary>
    private const int MostPacks = 200;

    public PackDesk(Realm realm) : base(realm, Protocol.CMD_GASHA_BUY, Protocol.PRT_GASHA, SingleActivity.THENTYPE_GASHA_SALE) =>
        realm.Purse.SetGiver(GameDef.REWARD_TYPE_GASHA, GivePacks);

    protected override List<GashaponGameData> Rows => GashaponDataPacket.Instance.DataList;

    /// <summary>The cards of one pack; nothing is given. Each is drawn when it is asked for, so that the one before is owned by then.</summary>
    public IEnumerable<Reward> Draw(GashaponGameData row, PlayerState state) =>
        Enumerable.Range(1, row.Cards).Select(card => Realm.DrawFrom(card == row.Cards && row.LastDrop > 0 ? row.LastDrop : row.Drop, state));

    protected override void Hand(Player player, GashaponGameData row, FlashBaseRequest answer) => Open(player, row, row.Count, answer);

    protected override void Describe(Parts message, GashaponGameData row, bool isOpen) =>
        message.U8(isOpen ? 1 : 0).I32(row.Count).I32(MoneyOf(row)).I32(row.Price1).I32(GoldOf(row)).I32(row.Price2);

    private IEnumerable<Reward> GivePacks(Player player, Reward reward)
    {
        if (GameData.Instance.GetGashaponData(reward.Id) is not { } row)
            return [];
        var opened = new FlashBaseRequest(Protocol.PRT_GASHA_OPEN).U8(Ack.Done);
        Open(player, row, (int)Math.Min(MostPacks, (long)reward.Count * row.Count), opened);
        player.Send(opened);
        return [reward];
    }

    private void Open(Player player, GashaponGameData row, int count, FlashBaseRequest into)
    {
        var cards = Realm.Purse.Give(player, Enumerable.Range(0, count).SelectMany(_ => Draw(row, player.State)));
        Refusal.Unless(cards.Count == count * row.Cards, Ack.RewardFailed);
        Realm.Deeds.Report(player, DeedKind.PackOpened, row.id, count);
        into.U8(count);
        foreach (var pack in cards.Chunk(row.Cards))
        {
            into.U8(pack.Length);
            foreach (var card in pack)
                into.U8(card.Type).I32(card.Id).I32(card.Count).I32(card.InsteadCount);
        }
    }
}
