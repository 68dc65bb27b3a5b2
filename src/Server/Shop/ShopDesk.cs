using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Shop;

/// <summary>Sells heroes, looks, skills, stages and bundles.</summary>
public sealed class ShopDesk(Realm realm) : Counter<ShopGameData>(realm, Protocol.CMD_SHOP_BUY, Protocol.PRT_ITEMMALL_SHOPDATA, SingleActivity.THENTYPE_STORE_SALE)
{
    protected override List<ShopGameData> Rows => ShopDataPacket.Instance.DataList;

    protected override void Hand(Player player, ShopGameData row, FlashBaseRequest answer)
    {
        Refusal.If(Owns(player.State, row), Ack.AlreadyBought);
        var given = Realm.Purse.Give(player, new Reward(row.ProductType, row.ProductID, row.ProductCount));
        Refusal.If(given.Count == 0, Ack.RewardFailed);
        Realm.Deeds.Report(player, DeedKind.Bought, row.id);
        answer.U8(1).U8(given.Count);
        foreach (var one in given)
            answer.U8(one.Type).U16(one.Id).U16(ShownCount(one)).U8(one.InsteadType).U16(one.InsteadCount);
    }

    protected override void Describe(Parts message, ShopGameData row, bool isOpen) => message
        .I32(row.Group).U8(isOpen ? 1 : 0).I32(row.ProductType).I32(row.ProductCount)
        .I32(MoneyOf(row)).I32(row.Price1).I32(row.ProductID)
        .I32(GoldOf(row)).I32(row.Price2).I32(row.ProductID);

    private static bool Owns(PlayerState state, ShopGameData row) => row.ProductType switch
    {
        GameDef.REWARD_TYPE_HERO => state.OwnsHero(row.ProductID),
        GameDef.REWARD_TYPE_SKIN => state.Skins.Contains(row.ProductID),
        GameDef.REWARD_TYPE_SKILL => state.SummonSkills.Contains(row.ProductID),
        _ => false,
    };

    /// <summary>Of a look the client wants to hear its place among its hero's looks.</summary>
    private static int ShownCount(Reward one) =>
        one.Type == GameDef.REWARD_TYPE_SKIN ? GameData.Instance.GetSkinData(one.Id)!.IndexInHero : Math.Min(one.Count, ushort.MaxValue);
}
