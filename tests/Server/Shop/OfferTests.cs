/*
 * Checks what the shop and the packs sell, at what price, how often and with what contents. Most
 * tests go through Customer.Buy, with Shop or Packs as the command, and read the answer in wire
 * order; those about drawn cards call the PackDesk and the Purse directly. Limits and sales depend
 * on the day, so the tests move the clock with Home.Sleep, Home.Restart or ComeBackAfter, the last
 * of which also replaces Ada.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Shop;
using static Runemarch.Client.Data.GameDef;

namespace Runemarch.Tests.Server;

public sealed class OfferTests : Customer
{
    private const uint Shop = Protocol.CMD_SHOP_BUY;
    private const uint Packs = Protocol.CMD_GASHA_BUY;
    private const int Money = REWARD_TYPE_MONEY;
    private const int Gold = REWARD_TYPE_GOLD;

    /// <summary>
    /// The rows cover counts that are zero, negative, too large or at the ends of a short,
    /// currencies that the row does not sell for, ids without a row, and pack 8, which exists but
    /// is not on sale that day.
    /// </summary>
    [Theory]
    [InlineData(Shop, 1, Money, 0, Ack.BadInput)]
    [InlineData(Shop, 202, Money, 2, Ack.BadInput)]
    [InlineData(Shop, 202, Money, -1, Ack.BadInput)]
    [InlineData(Packs, 2, Gold, short.MaxValue, Ack.BadInput)]
    [InlineData(Packs, 2, Gold, short.MinValue, Ack.BadInput)]
    [InlineData(Packs, 2, Gold, 0, Ack.BadInput)]
    [InlineData(Shop, 101, Money, 1, Ack.BadInput)]
    [InlineData(Shop, 101, 0, 1, Ack.BadInput)]
    [InlineData(Packs, 9, Gold, 1, Ack.BadInput)]
    [InlineData(Packs, 2, REWARD_TYPE_ENERGY, 1, Ack.BadInput)]
    [InlineData(Shop, 0, Money, 1, Ack.BadData)]
    [InlineData(Packs, 999, Money, 1, Ack.BadData)]
    [InlineData(Packs, 8, Gold, 1, Ack.NotNow)]
    public void What_is_not_on_offer_is_refused_and_costs_nothing(uint command, int id, int currency, int count, int code) =>
        AssertRefused(code, () => Buy(command, id, currency, count));

    [Fact]
    public void Every_offer_and_pack_can_be_bought_on_some_day_for_its_price()
    {
        // Both tables are read as OfferGameData, each row with the command that buys it.
        var left = ShopDataPacket.Instance.DataList.Select(static row => (Command: Shop, Row: (OfferGameData)row))
            .Concat(GashaponDataPacket.Instance.DataList.Select(static row => (Command: Packs, Row: (OfferGameData)row))).ToList();
        for (var day = 0; day < 7; day++, Home.Sleep(TimeSpan.FromDays(1)))
        {
            // The predicate itself buys: what succeeds leaves the list, and what is refused is
            // tried again the next day.
            left.RemoveAll(offer =>
            {
                // An offer without a gold price is bought with money, and then the gold must not
                // change.
                var (currency, price) = offer.Row.Price2 > 0 ? (Gold, offer.Row.Price2) : (Money, 0);
                // Filled up before each purchase, so that earlier ones cannot make a later one
                // fail for lack of gold.
                var gold = State.FreeGold = 5_000;
                if (Buy(offer.Command, offer.Row.id, currency).ReadUInt8() != Ack.Done)
                    return false;
                Assert.Equal(gold - price, State.Gold);
                return true;
            });
        }
        // Compares ids so that a failure lists the offers that were never sold.
        Assert.Empty(left.Select(static offer => offer.Row.id));
    }

    [Theory]
    [InlineData(Shop, 1, Money, 1, Ack.AlreadyBought, false)]
    [InlineData(Shop, 101, Gold, 1, Ack.AlreadyBought, false)]
    [InlineData(Shop, 318, Money, 1, Ack.AlreadyBought, false)]
    [InlineData(Shop, 201, Gold, 1, Ack.NotNow, false)]
    [InlineData(Shop, 202, Money, 3, Ack.NotNow, true)]
    [InlineData(Shop, 203, Money, 1, Ack.NotNow, true)]
    [InlineData(Packs, 5, Money, 1, Ack.NotNow, true)]
    public void A_limit_holds_over_connections_and_a_daily_one_ends_with_the_day(uint command, int id, int currency, int limit, int code, bool isDaily)
    {
        for (var bought = 0; bought < limit; bought++)
            Assert.Equal(Ack.Done, Buy(command, id, currency).ReadUInt8());
        AssertRefused(code, () => Buy(command, id, currency));
        // A second login on the running server, without a restart, must not reset the limit.
        Ada = Home.Enter("ada");
        AssertRefused(code, () => Buy(command, id, currency));
        ComeBackAfter(TimeSpan.FromDays(-2));
        AssertRefused(code, () => Buy(command, id, currency));
        // Two days back and three forward end one day after the purchases, where only the daily
        // limits are lifted. Offer 201 answers NotNow like them, yet stays refused.
        ComeBackAfter(TimeSpan.FromDays(3));
        Assert.Equal(isDaily ? Ack.Done : code, Buy(command, id, currency).ReadUInt8());
    }

    [Fact]
    public void One_coin_less_than_the_price_buys_nothing()
    {
        var hero = GameData.Instance.GetShopData(1)!;
        (State.Money, State.FreeGold) = (hero.Price1 - 1, hero.Price2 - 1);
        AssertRefused(Ack.NotEnoughMoney, () => Buy(Shop, 1, Money));
        AssertRefused(Ack.NotEnoughGold, () => Buy(Shop, 1, Gold));
        // Now the money equals the price exactly, which must suffice and leave 0.
        State.Money++;
        Assert.Equal(Ack.Done, Buy(Shop, 1, Money).ReadUInt8());
        Assert.Equal((0, true), (State.Money, State.OwnsHero(1)));
    }

    [Fact]
    public void A_sale_stands_in_for_its_offer_until_it_is_used_up()
    {
        Home.Sleep(TimeSpan.FromDays(2));
        // The same request for pack 6 is charged at the price of row 8 first and at its own price
        // the second time.
        foreach (var sold in new[] { 8, 6 })
        {
            var gold = State.Gold;
            Buy(Packs, 6, Gold);
            Assert.Equal(gold - GameData.Instance.GetGashaponData(sold)!.Price2, State.Gold);
        }
    }

    [Fact]
    public void Who_logs_in_without_entering_does_not_keep_the_sale_of_an_earlier_day()
    {
        Home.Sleep(TimeSpan.FromDays(2));
        // The sale was there on the second day; three days later the player only logs in, and the
        // purchase must fail rather than use the old sale.
        Home.Restart(TimeSpan.FromDays(3));
        Ada = Home.Connect();
        Ada.LogIn("ada");
        AssertRefused(Ack.Failed, () => Buy(Packs, 6, Gold));
    }

    [Fact]
    public void A_pack_is_credited_before_its_answer_and_what_finds_no_room_becomes_material()
    {
        var (crafting, weapons) = (State.Crafting, State.Weapons.Values.Sum());
        var answer = Buy(Packs, 6, Gold);
        Assert.Equal((0, 5), (answer.ReadUInt8(), answer.ReadUInt8()));
        // Each pack starts with its number of cards, and each card has a type, an id, a count and
        // the material given instead. The query is lazy, so ToList is what reads the answer, in
        // this order.
        var instead = Enumerable.Range(0, 5).SelectMany(_ => Enumerable.Range(0, answer.ReadUInt8()).Select(_ =>
        {
            Assert.Equal(REWARD_TYPE_WEAPON, answer.ReadUInt8());
            Assert.NotNull(ItemRules.WeaponOf(answer.ReadInt32()));
            Assert.Equal(1, answer.ReadInt32());
            return answer.ReadInt32();
        })).ToList();
        // Five packs of five cards, with no byte left over.
        Assert.Equal((25, 0), (instead.Count, answer.Left));
        // Each card becomes either a weapon or material: if 3 of the 25 brought material, the
        // weapons grow by 22.
        Assert.Equal((crafting + instead.Sum(), weapons + instead.Count(static material => material == 0)), (State.Crafting, State.Weapons.Values.Sum()));
    }

    [Fact]
    public void Packs_that_are_given_come_before_the_pop_up_that_leads_to_them()
    {
        Home.Realm.Purse.Grant(Ada.Player, RewardCause.Prize, new Reward(REWARD_TYPE_GASHA, 3, 2));
        Home.Step();
        Assert.Equal([86, 372], Ada.HeardIds.Where(static id => id is 86 or 372));
        var opened = Ada.Take(Protocol.PRT_GASHA_OPEN);
        // After the code come two packs, five cards in the first, and the type of its first card.
        Assert.Equal((0, 2, 5, REWARD_TYPE_RUNE), (opened.ReadUInt8(), opened.ReadUInt8(), opened.ReadUInt8(), opened.ReadUInt8()));
    }

    [Fact]
    public void Cards_are_spare_only_when_their_rarity_is_complete()
    {
        var spares = 0;
        for (var bought = 0; bought < 100; bought++)
        {
            // Draws and credits directly, so neither price nor limit ends the hundred rounds.
            foreach (var card in Home.Realm.Purse.Give(Ada.Player, Home.Realm.Desk<PackDesk>().Draw(GameData.Instance.GetGashaponData(9)!, Ada.Player.State)))
            {
                var rarity = ItemRules.WeaponOf(card.Id)!.Rarity;
                var isComplete = WeaponDataPacket.Instance.DataList.Where(row => row.Rarity == rarity).All(row => ItemRules.RoomFor(Ada.Player.State, row) == 0);
                // This holds one way only: a card without material may itself have filled the last
                // room. The check comes after the whole pack is credited, when a rarity that was
                // complete still is.
                Assert.True(card.InsteadCount == 0 || isComplete, $"{card}");
                spares += card.InsteadCount > 0 ? 1 : 0;
            }
        }
        // Without a single spare the check above would have proved nothing.
        Assert.NotEqual(0, spares);
    }

    /// <summary>Percent of common, rare, epic and unique cards.</summary>
    [Theory]
    [InlineData(9, new[] { 68, 24, 7, 1 }, new[] { 0, 76, 20, 4 })]
    [InlineData(2, new[] { 0, 76, 20, 4 }, new[] { 0, 76, 20, 4 })]
    [InlineData(3, new[] { 64, 28, 6, 2 }, new[] { 0, 0, 92, 8 })]
    public void A_hundred_thousand_packs_have_the_rates_of_their_tables(int pack, int[] rates, int[] ratesOfLast)
    {
        const int packs = 100_000;
        var (desk, row) = (Home.Realm.Desk<PackDesk>(), GameData.Instance.GetGashaponData(pack)!);
        int[] cards = new int[4], lastCards = new int[4];
        for (var drawn = 0; drawn < packs; drawn++)
        {
            // The cards are drawn but not given, so the player's state stays the same through all
            // the draws.
            foreach (var (place, card) in desk.Draw(row, Ada.Player.State).Index())
            {
                // Runes and weapons keep their rarity in different tables. The last card of a pack
                // is counted apart because it has rates of its own.
                var rarity = card.Type == REWARD_TYPE_RUNE ? GameData.Instance.GetRunesData(card.Id)!.Rarity : ItemRules.WeaponOf(card.Id)!.Rarity;
                (place == row.Cards - 1 ? lastCards : cards)[rarity - 1]++;
            }
        }
        AssertRates(rates, cards);
        AssertRates(ratesOfLast, lastCards);

        // Six standard deviations: chance alone gets there in one run of a hundred million.
        static void AssertRates(int[] percent, int[] counts) => Assert.All(percent.Zip(counts), pair =>
        {
            var (share, all) = (pair.First / 100.0, counts.Sum());
            // For 76 percent of 100,000 last cards, 76,000 are expected, one deviation is about
            // 135 and the margin about 810. A rate of 0 leaves no margin, so a single such card
            // fails.
            Assert.InRange(Math.Abs(pair.Second - share * all), 0, 6 * Math.Sqrt(all * share * (1 - share)));
        });
    }
}
