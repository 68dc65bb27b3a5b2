/*
 * Tests the managers behind the shop, the waiting packs, the pay store and the card game against
 * small tables of data. The constructor enters a host, fills the tables, runs the load step of
 * GameRuntime and reloads the shop, in that order, so the managers work from these rows. Shop
 * tests then open offers with Open, which sends a server message through the network receiver
 * instead of calling the shop directly. The managers are reached through their Instance
 * properties, within the world entered by the scope.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;
using Xunit;
using static Runemarch.Client.Data.ShopGameData;
using static Runemarch.Client.State.SingleShopItemInfo;

namespace Runemarch.Tests.Client.State;

public sealed class ShopManagerTests : IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;

    public ShopManagerTests()
    {
        scope = host.Enter();
        // Id 3 is left out on purpose of the cases below, and id 5 is a sale that points to offer
        // 1 through ShowID.
        ShopDataPacket.Fill(
            new ShopGameData { id = 1, Group = SHOP_TYPE_HOT, SortId = 1, Price2 = 100 },
            new ShopGameData { id = 2, Group = SHOP_TYPE_HOT, SortId = 2, Flag = SHOP_FLAG_NEW },
            new ShopGameData { id = 4, Group = SHOP_TYPE_HOT, SortId = 9, Flag = SHOP_FLAG_TOP },
            new ShopGameData { id = 5, Group = SHOP_TYPE_HOT, SortId = 3, ShowID = 1, Flag = SHOP_FLAG_SALEOFF, Price2 = 70 });
        RunesDataPacket.Fill(new RunesGameData { id = 40, Rarity = GameDef.RUNE_RARITY_UNIQUE });
        GameRuntime.OnGameDataLoad();
        Shop.Reload();
    }

    private static ManagerShop Shop => ManagerShop.Instance;

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// In the first case 4 leads despite SortId 9 because it has the top flag. In the second, sale
    /// 5 takes the place of offer 1 and stands by its own SortId 3, after 2. In the last, 3 has no
    /// row and is still listed.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1, 2, 4 }, new[] { 4, 1, 2 })]
    [InlineData(new[] { 1, 2, 5 }, new[] { 2, 5 })]
    [InlineData(new[] { 5 }, new[] { 5 })]
    [InlineData(new[] { 4, 3, 2 }, new[] { 4, 3, 2 })]
    public void Open_offers_are_listed_top_ones_first_and_sales_instead_of_their_offers(int[] open, int[] listed)
    {
        Open(open);
        Assert.Equal(listed, Shop.GetLatestItemListByGroup(SHOP_TYPE_HOT).Select(static item => item.nID));
        // An offer hidden by its sale, such as 1 beside 5, can still be fetched by id.
        Assert.All(open, static id => Assert.Equal(id, Shop.GetItem(id)!.nID));
    }

    [Fact]
    public void Seen_offers_stay_seen_over_a_restart_and_sales_count_again_on_a_new_day()
    {
        ClientPrefs.SetNewProductsViewedInfo(5, [1, 2, 3], 3);
        Shop.InitNewItemsViewedList();
        Open(1, 2, 5);
        // Offers 2 (new) and 5 (sale) count, while 1 has neither flag. The sale costs 70, and its
        // 100 is the price of offer 1, to which it points.
        Assert.Equal((2, 70, 100, -1), (Shop.GetAllLatestNewItemsCount(), Shop.GetItem(5)!.nGoldPrice, Shop.GetItem(5)!.nDataGoldPrice, Shop.GetItem(5)!.nMoneyPrice));
        Shop.SetItemsViewedInfo(SHOP_TYPE_HOT);
        Shop.SaveItemsViewedInfo(5);
        // Loading the list again after the save stands for a restart: the count of 0 must come
        // from what was stored.
        Shop.InitNewItemsViewedList();
        Assert.Equal(0, Shop.GetAllLatestNewItemsCount());
        Shop.ResetItemsViewedInfo();
        // Only sale 5 counts again; offer 2 stays seen.
        Assert.Equal(1, Shop.GetAllLatestNewItemsCount());
    }

    [Fact]
    public void Waiting_packs_come_weapons_first_and_end_with_the_player()
    {
        var packs = ManagerGashapon.Instance;
        foreach (var type in (int[])[GameDef.REWARD_TYPE_RUNE, GameDef.REWARD_TYPE_MONEY, GameDef.REWARD_TYPE_WEAPON, GameDef.REWARD_TYPE_WEAPON])
            packs.AddWaitPlayGashaList([[new GashaBuyData(1, type, 1)]]);
        // The two weapon packs were added last and in separate calls, yet they come out together
        // and first.
        Assert.Equal([3, 3], packs.NextPlayPack().Select(static pack => pack[0].nType));
        Assert.True(packs.GashaWaitPlay);
        // Rune and money packs are still waiting here, so the empty result below shows that logout
        // drops them.
        GameRuntime.OnPlayerLogout();
        Assert.Empty(packs.NextPlayPack());
    }

    [Fact]
    public void Of_two_products_with_one_place_the_lower_id_is_sold()
    {
        // Products 1 and 2 share showindex 1, while 3 has index 0 and so leads the list.
        PayitemDataPacket.Fill(Enumerable.Range(1, 3).Select(static id => new PayitemGameData { id = id, group = ManagerPayStore.PAYMENT_GROUP_MOBILE, showindex = id == 3 ? 0 : 1 }));
        Runemarch.Client.Platform.DeskSdk.Install();
        var store = ManagerPayStore.Instance;
        store.Reload();
        // The last id has no row; giving it a status must add nothing to the list.
        foreach (var id in (int[])[1, 2, 3, int.MaxValue])
            store.SetPayItemStatus(id, 1);
        Assert.Equal([3, 1], store.GetSellTProductList().Select(static product => product.ID));
        // Product 2 lost its place to 1 and is not for sale, but its item remains known.
        Assert.Equal((null, 2), (store.GetSellTProduct(2), store.GetItem(2)!.ID));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void After_a_pick_every_other_card_lies_on_the_table_and_from_the_second_on_the_rarest_lies_beside_it(int picks, bool isNear)
    {
        var game = ManagerLoginBonusCard.Instance;
        // The number of each reward equals its card, so cards can be told apart later. Card 6 is
        // rune 40, the unique one, and thus the rarest.
        for (var card = 1; card <= 6; card++)
            game.SetBonusCard(card == 6 ? GameDef.REWARD_TYPE_RUNE : GameDef.REWARD_TYPE_MONEY, card == 6 ? 40 : 0, card, 0, -1);
        game.SetPlayerCardInit();
        game.SetPickCount(picks);
        game.SetPickIndex(2);
        game.PlayerPickCard(0);
        var table = Enumerable.Range(0, 6).Select(slot => game.GetCard(slot)!).ToList();
        Assert.Equal([1, 2, 3, 4, 5, 6], table.Select(static card => card.RewardNum).Order());
        // Pick index 2 turns up card 2 in the slot the player chose, slot 0.
        Assert.Equal((2, 0), (table[0].RewardNum, table[0].State));
        // Slots 1 and 3 are the ones that count as beside slot 0. With one pick the rarest card
        // must not lie in either.
        Assert.Equal(isNear, table.FindIndex(static card => card is { State: -2, RewardNum: 6 }) is 1 or 3);
    }

    /// <summary>An id that the table lacks comes with its group.</summary>
    private static void Open(params int[] ids)
    {
        // The fields must be written in the order the receiver reads them: two leading numbers,
        // the second being the count, then the same run of fields for each offer.
        var message = new FlashBaseRequest(Protocol.PRT_ITEMMALL_SHOPDATA);
        Write(0, ids.Length);
        foreach (var id in ids)
        {
            Write(id);
            message.WriteUInt8(0);
            Write(SHOP_TYPE_HOT);
            message.WriteUInt8(1);
            Write(GameDef.REWARD_TYPE_DROP, 1, 0, 0, 0, GameDef.REWARD_TYPE_GOLD, 70, id);
        }
        var push = new FlashResponseBase(message.GetBuffer(out var length), length);
        new NetReceiverGlobal().OnSvrNetEvent(push.prt, push);

        void Write(params int[] fields) => Array.ForEach(fields, message.WriteInt32);
    }
}
